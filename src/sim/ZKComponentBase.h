#pragma once

#include <string_view>

#include "engine/scene/Object.h"

class ZKEventObject;
class ZKUnitEntity;

/// A part of a unit. Its type number is also its slot in the unit's table.
class ZKComponentBase : public engine::Component {
public:
    static constexpr int BASE = 0;
    static constexpr int STATIC_PARTS = 1;
    static constexpr int SKINNED_PARTS = 2;
    static constexpr int ANIMATION = 3;
    static constexpr int ACTION = 4;
    static constexpr int INVENTORY = 5;
    static constexpr int ACHIEVEMENT = 6;
    static constexpr int SELF_TILE_UPDATOR = 7;
    static constexpr int EFFECT = 8;
    static constexpr int SOCKET_BONE = 9;
    static constexpr int ITEM = 10;
    static constexpr int COMBAT = 11;
    static constexpr int SKILL = 12;
    static constexpr int INSTANT_AFFECT = 13;
    static constexpr int NETWORK = 14;
    static constexpr int BASIS_BUFF = 15;
    static constexpr int BUFF = 16;
    static constexpr int BASE_AI = 17;
    static constexpr int AI = 18;
    static constexpr int PATHFINDING = 19;
    static constexpr int MOVE_CONTROL = 20;
    static constexpr int VISUAL_MOVE_CONTROL = 21;
    static constexpr int INFO_UI = 22;
    static constexpr int FEATURE = 23;
    static constexpr int FOG = 24;
    static constexpr int COMPONENT_MAX_COUNT = 25;

    /// Finds the unit on the own object or its parent and takes the slot there.
    virtual void OnCreate();
    virtual void SetType() { type = BASE; }
    virtual bool Initialize() { return true; }
    virtual void UpdateStep(float) {}
    virtual void LateUpdateStep(float) {}
    virtual void Reset() {}  // whenever the unit is activated again
    virtual void OnEvent(ZKEventObject&) {}

    void Loaded() override { OnCreate(); }
    void Destroyed() override;  // leaves the slot

    int Type() const { return type; }
    static std::string_view ToString(int type);  // "" outside
    static int ToType(std::string_view name);    // `BASE` for an unknown name

    int type = BASE;
    ZKUnitEntity* unitEntity = nullptr;
};
