#pragma once

#include <cstdint>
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

    BehaviourTree(const BTDesign& design, ZKAIBase* agent);  // designs are constants; binds the agent's handlers

    std::string_view Name() const { return design->name; }
    Result Tick();
    void Reset();  // asked for while it is being ticked, it happens after that

    /// Binds what the target's class has for the actions of this tree. What it lacks is an error line now; in play the
    /// agent's `Tick` stands in for it.
    void ReflectForwards(const ZKAIBase* target);
    // Other handlers of the agent; false for an action or decorator that this tree does not have.
    bool SetInitForward(int id, ZKAIBase::Handler handler);
    bool SetTickForward(int id, ZKAIBase::Handler handler);
    bool SetResetForward(int id, ZKAIBase::ResetHandler handler);

    Result TickAgent(int id, bool init, std::string_view text, float number);
    void ResetAgent(int id, std::string_view text, float number);

    // What the node says whose handler runs.
    int activeId = -1;
    std::string_view activeString;
    float activeFloat = 0;

private:
    enum class Kind : uint8_t { Sequence, Selector, Parallel, While, Action, Reference };

    struct Node {
        int number = 0;
        Kind kind = Kind::Action;
        bool inverted = false, any = false;
        Result completion = Result::Success;
        int id = -1;       // of its action or decorator
        int forward = -1;  // and where the tree keeps that one's handlers
        std::string text;
        float value = 0;
        std::vector<int> children;
    };
    struct State {
        uint8_t index = 0;
        bool init = true, visited = false;
        uint32_t completed = 0;  // children of a parallel
    };
    /// What a design says, shared by all its trees.
    struct Plan {
        std::vector<Node> nodes;  // parents first
        std::vector<int> ids;     // of its actions and decorators, in rising order
    };

    static const Plan& PlanOf(const BTDesign& design);
    static void AddNodes(Plan& plan, const BTDesign& design, int parent);

    Result TickNode(int node);
    Result TickComposite(const Node& node, State& state);
    Result TickParallel(const Node& node, State& state);
    Result TickWhile(const Node& node, State& state);
    Result Finish(int node, Result result);
    void ResetNode(int node);
    int FindForward(int id) const;  // -1 when no node has it
    ZKAIBase::Handlers* HandlersOf(int id);
    Result TickForward(int forward, bool init, std::string_view text, float number);
    void ResetForward(int forward, std::string_view text, float number);
    void SetActive(int id, std::string_view text, float number);

    const BTDesign* design;
    const Plan* plan;
    std::vector<State> states;                 // of its nodes
    std::vector<ZKAIBase::Handlers> forwards;  // of its ids
    ZKAIBase* agent;
    bool isTicking = false, isResetAsked = false;
};
