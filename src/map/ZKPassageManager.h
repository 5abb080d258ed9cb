#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/scene/Object.h"

/// A point of a lane.
class ZKPassageNode : public engine::Component {
public:
    void Loaded() override { selfPosition = object->Position(); }

    int index = -1;                // in the manager's list
    engine::Vector3 selfPosition;  // nodes never move
    float radius = 2;
};

/// The lanes of the present battlefield.
class ZKPassageManager : public engine::Component {
public:
    static constexpr const char* GAMEOBJECT_NAME_PASSAGEMANAGER = "PassageManager";

    static ZKPassageManager* Singleton();  // null on a battlefield without lanes
    /// Whether the agents have read the present battlefield's lanes.
    static bool& isPathSearched() { return *searched; }

    ZKPassageNode* GetPassageNode(int index) const;                  // null outside
    ZKPassageNode* GetPassageNode(std::string_view nodeName) const;  // the first of that name

    void Loaded() override;
    void Destroyed() override;

    std::vector<engine::Ref<ZKPassageNode>> contPassageNode;  // some may be missing

private:
    static inline engine::Single<engine::Ref<ZKPassageManager>> s_Instance;
    static inline engine::Single<bool> searched;
};

/// Nodes that belong together: the children of its object.
class ZKPassageGroup : public engine::Component {
public:
    ZKPassageNode* FindNearstPassageNode(engine::Vector3 position) const;  // null without nodes
    ZKPassageNode* FindNearstPassageNode(float x, float y, float z) const {
        return FindNearstPassageNode(engine::Vector3{x, y, z});
    }

    int16_t idxPassage = 0;
};

void RegisterZKPassageManager();
