/*
 * Declares the catalogue of trees, actions and decorators that the behaviour trees draw on.
 * `InstantiateTree` makes a running tree for an agent, while the other lookups serve the reading
 * of designs and error messages.
 */
#pragma once

#include <memory>

#include "ai/BehaviourTree.h"

/// The behaviour trees of this game.
class BLUnitAI {
public:
    enum TreeType : int {
        // Counting starts at 1, so a zero type yields no tree. The order is that of the `Designs`
        // table.
        AICollection_ChaseAndAttack = 1,
        AICollection_ChaseAndAttackBackUp,
        AICollection_ChaseAndAttackOnlyInSight,
        AICollection_ChaseAndAttackOnlyInSightHero,
        AICollection_Hero,
        AICollection_Kelberos,
        AICollection_Minion,
        AICollection_Monster,
        AICollection_MoveListOfPath,
        AICollection_PlayerControl,
        AICollection_Tower,
        AICollection_UnitBase,
        Unknown,
    };

    enum class ActionType : int {
#define ACTION(name, id) name = id,
// Decorators expand to nothing, so they get no enumerator here, though `FindAction` knows them.
#define DECORATOR(name, id)
#include "ai/ActionTypes.def"
#undef DECORATOR
#undef ACTION
        Unknown = 124,
    };

    static std::unique_ptr<BehaviourTree> InstantiateTree(TreeType type, ZKAIBase* agent);  // null for `Unknown`
    static const BTDesign* FindDesign(std::string_view name);                               // "ChaseAndAttack"
    // Of actions and decorators.
    static int FindAction(std::string_view name);  // -1 for another name
    static std::string_view NameOfAction(int id);  // empty for another number
};

// Constants are local to their source file by default; this `extern` lets other files link to
// them.
extern const BTDesign BTChaseAndAttack, BTChaseAndAttackBackUp, BTChaseAndAttackOnlyInSight,
    BTChaseAndAttackOnlyInSightHero, BTHero, BTKelberos, BTMinion, BTMonster, BTMoveListOfPath, BTPlayerControl,
    BTTower, BTUnitBase;
