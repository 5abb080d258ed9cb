/*
 * Turns tree types and names into behaviour trees and designs, and translates between the names
 * and numbers of actions and decorators. The reader of designs in `BehaviourTree` uses these
 * lookups to resolve the names it meets.
 */
#include "ai/BLUnitAI.h"

// The order must match `TreeType`, because a type is turned into a position here; a new design
// needs its place in both.
static constexpr const BTDesign* Designs[] = {&BTChaseAndAttack,
                                              &BTChaseAndAttackBackUp,
                                              &BTChaseAndAttackOnlyInSight,
                                              &BTChaseAndAttackOnlyInSightHero,
                                              &BTHero,
                                              &BTKelberos,
                                              &BTMinion,
                                              &BTMonster,
                                              &BTMoveListOfPath,
                                              &BTPlayerControl,
                                              &BTTower,
                                              &BTUnitBase};

std::unique_ptr<BehaviourTree> BLUnitAI::InstantiateTree(TreeType type, ZKAIBase* agent) {
    // This check keeps the index below within the table: type 5 takes entry 4, `BTHero`, while 0
    // and 13 give null.
    if (type < AICollection_ChaseAndAttack || type >= Unknown) return nullptr;
    return std::make_unique<BehaviourTree>(*Designs[type - AICollection_ChaseAndAttack], agent);
}

const BTDesign* BLUnitAI::FindDesign(std::string_view name) {
    for (const BTDesign* design : Designs)
        if (design->name.substr(design->name.find('/') + 1) == name) return design;
    return nullptr;
}

// Actions ------------------------------------------------------------------------------------------------------------

static constexpr std::pair<std::string_view, int> Actions[] = {
#define ACTION(name, id) {#name, id},
#define DECORATOR(name, id) {#name, id},
#include "ai/ActionTypes.def"
#undef DECORATOR
#undef ACTION
};

int BLUnitAI::FindAction(std::string_view name) {
    for (const auto& action : Actions)
        if (action.first == name) return action.second;
    return -1;
}

std::string_view BLUnitAI::NameOfAction(int id) {
    for (const auto& action : Actions)
        if (action.second == id) return action.first;
    return "";
}
