/*
 * Ties a part to its unit. On creation a part settles its type number, looks for its unit and
 * enters itself in the unit's table; on destruction it leaves the table. The names below translate
 * type numbers to text and back.
 */
#include "sim/ZKComponentBase.h"

#include <algorithm>

#include "sim/ZKUnitEntity.h"

// Indexed by type number, so the order must follow the constants in the header: "Inventory" is at
// 5, as `INVENTORY` is. The assertion notices a wrong count, but not two names that changed
// places.
static constexpr std::string_view Names[] = {
    "Base",        "StaticParts",     "SkinnedParts", "Animation",         "Action", "Inventory",
    "Achievement", "SelfTileUpdator", "Effect",       "SocketBone",        "Item",   "Combat",
    "Skill",       "InstantAffect",   "Network",      "BasisBuff",         "Buff",   "BaseAI",
    "AI",          "Pathfinding",     "MoveControl",  "VisualMoveControl", "InfoUI", "Feature",
    "Fog",
};
static_assert(std::size(Names) == ZKComponentBase::COMPONENT_MAX_COUNT);

/// Parts of a unit's model sit one level below the unit.
static ZKUnitEntity* FindUnit(const engine::Object* object) {
    if (auto* unit = object->Get<ZKUnitEntity>()) return unit;
    return object->Parent() ? object->Parent()->Get<ZKUnitEntity>() : nullptr;
}

void ZKComponentBase::OnCreate() {
    // Must come first: the type is the slot that is taken below.
    SetType();
    unitEntity = FindUnit(object);
    if (!unitEntity) return;
    unitEntity->SetComponent(type, this);
    // A part that joins a unit which is already initialized has to catch up at once.
    if (unitEntity->initialized) Initialize();
}

void ZKComponentBase::Destroyed() {
    // Another part of the same type may have taken the slot since; that one stays.
    if (unitEntity && unitEntity->ComponentList()[type] == this) unitEntity->SetComponent(type, nullptr);
}

std::string_view ZKComponentBase::ToString(int type) {
    return type >= 0 && type < COMPONENT_MAX_COUNT ? Names[type] : std::string_view();
}

int ZKComponentBase::ToType(std::string_view name) {
    const auto* found = std::ranges::find(Names, name);
    return found == std::end(Names) ? BASE : static_cast<int>(found - Names);
}
