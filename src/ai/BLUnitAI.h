#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "ai/ZKAIBase.h"

/// A behaviour tree as it was designed. One node a line, its children below it:
///     12 sequence                 every child in turn, until one fails
///     21 selector                 every child in turn, until one succeeds
///     17 parallel all Success     all at once; it counts how many end so: `all` of them or `any`
///     22 while WhileLoop 9911     its child again and again, as long as the agent's handler says so
///     25 PlayAnim "Die"           an action: the agent's handler of that name
///     16 tree ChaseAndAttack      another tree in this place
/// `inverted` swaps Success and Failure of a node's result.
struct BTDesign {
    std::string_view name, nodes;
};

/// A tree that runs for one agent. Ticking it takes no memory.
class BehaviourTree {
public:
    using Result = ZKAIBase::Result;

    Result Tick();
    void Reset();  // asked for while it is being ticked, it happens after that
    std::string_view Name() const { return design->name; }

private:
    friend class BLUnitAI;
    enum class Kind : uint8_t { Sequence, Selector, Parallel, While, Action, Reference };

    /// What a design says of a node, shared by all trees of that design.
    struct Node {
        int number = 0;
        Kind kind = Kind::Action;
        bool inverted = false, any = false;
        Result completion = Result::Success;
        BTParameters parameters;
        std::string text;  // the parameters point here
        int parent = -1;
        std::vector<int> children;
    };
    struct State {
        uint8_t index = 0;
        bool init = true, visited = false;
        uint32_t completed = 0;  // children of a parallel
        const ZKAIBase::Action* action = nullptr;
    };
    struct Plan {
        const BTDesign* design = nullptr;
        std::vector<Node> nodes;  // parents first
    };

    static const Plan& PlanOf(const BTDesign& design);
    static void AddNodes(Plan& plan, const BTDesign& design, int parent);

    Result TickNode(int node);
    Result TickComposite(const Node& node, State& state);
    Result TickParallel(const Node& node, State& state);
    Result TickWhile(const Node& node, State& state);
    Result Ask(const Node& node, const State& state);
    Result Finish(int node, Result result);
    void ResetNode(int node);

    const BTDesign* design = nullptr;
    const std::vector<Node>* nodes = nullptr;
    std::vector<State> states;
    ZKAIBase* agent = nullptr;
    bool isTicking = false, isResetAsked = false;
};

/// Makes behaviour trees.
class BLUnitAI {
public:
    enum TreeType : int {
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

    /// Binds the agent's handlers by name; an action that it doesn't handle is an error line now, not in play.
    static std::unique_ptr<BehaviourTree> InstantiateTree(TreeType type, ZKAIBase* agent);  // null for `Unknown`
};

extern const BTDesign BTUnitAIT0, BTUnitAIT1, BTUnitAIT2, BTUnitAIT3, BTUnitAIT4, BTUnitAIT5, BTUnitAIT6, BTUnitAIT7,
    BTUnitAIT8, BTUnitAIT9, BTUnitAIT10, BTUnitAIT11;
