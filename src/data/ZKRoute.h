#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/GameTerms.h"
#include "engine/base/Ref.h"

class ZKPassageNode;

/// A named path along a lane: the names come with the terrain table, the nodes from the scene of the present match.
class ZKPathData {
public:
    enum UseType : int {
        Invalid = -1,
        Hero_Attack,
        Hero_RetreatForDefence,
        Hero_RetreatForRecover,
        Minion_Attack,
        Minion_RetreatForDefence,
        Kind,  // number of uses
    };

    ZKPathData() = default;
    ZKPathData(UseType useType, int size)
        : useType(useType), pathNodeList(size > 0 ? size : 0), pathNameList(size > 0 ? size : 0) {}

    UseType useType = Invalid;
    std::vector<engine::Ref<ZKPassageNode>> pathNodeList;  // as long as the names
    std::vector<std::string> pathNameList;
};

/// One lane of a team with its paths.
class ZKRoute {
public:
    using Path = std::shared_ptr<ZKPathData>;

    ZKRoute() = default;
    explicit ZKRoute(GameTerms::Team force) : availableForce(force) {}

    bool AddPath(Path data);  // false for null
    Path GetPath(int index) const;
    std::vector<Path> GetPathList(ZKPathData::UseType type) const;  // empty when there is none
    int PathDataSize() const { return static_cast<int>(pathContainer.size()); }
    GameTerms::Team AvailableForce() const { return availableForce; }

    GameTerms::Team availableForce = GameTerms::Neutral;
    std::vector<Path> pathContainer;
};
