/*
 * Reads the text of a design into a flat plan of nodes, then runs that plan for one agent. Plans
 * are kept and shared by all trees of the same design, while each tree holds its own node states
 * and handler table. A tick goes down from node 0 and calls the agent's handlers through that
 * table; a node that runs keeps its state for the next tick, and one that ends is reset together
 * with its children. The node's text and number reach a handler through the active fields.
 */
#include "ai/BehaviourTree.h"

#include <algorithm>
#include <charconv>
#include <map>
#include <sstream>

#include "ai/BLUnitAI.h"
#include "engine/base/Log.h"

using Handlers = ZKAIBase::Handlers;
using Result = BehaviourTree::Result;

// Reading designs ----------------------------------------------------------------------------------------------------

void BehaviourTree::AddNodes(Plan& plan, const BTDesign& design, int above) {
    // A word that is not in this table leaves the node an action, and the word is then looked up
    // as the action's name.
    static constexpr std::pair<std::string_view, Kind> kinds[] = {
        {"sequence", Kind::Sequence}, {"selector", Kind::Selector}, {"parallel", Kind::Parallel},
        {"while", Kind::While},       {"tree", Kind::Reference},
    };
    std::vector<std::pair<size_t, int>> open{{0, above}};  // indentation and node of all parents of the present line
    std::istringstream lines{std::string(design.nodes)};
    for (std::string line; std::getline(lines, line);) {
        const size_t indentation = line.find_first_not_of(' ');
        if (indentation == line.npos) continue;
        // Parents are stored with their indentation plus one. After a line indented by 4, another
        // one at 4 finds 5 on top, which is greater, and removes it, so the two become siblings; a
        // line at 5 or more becomes its child. The first entry always stays, as the parent of the
        // outermost line.
        while (open.size() > 1 && open.back().first > indentation)
            open.pop_back();
        const int parent = open.back().second;

        std::istringstream words(line);
        Node node;
        std::string name, word;
        words >> node.number >> name;
        for (const auto& [text, kind] : kinds)
            if (text == name) node.kind = kind;
        // These two kinds carry a second name: the decorator to ask, or the design to insert.
        if (node.kind == Kind::While || node.kind == Kind::Reference) words >> name;
        if (node.kind == Kind::While || node.kind == Kind::Action) node.id = BLUnitAI::FindAction(name);
        // The remaining words may come in any order. `all` and `Success` are the defaults: they
        // reach the number parser, which leaves the value alone when it finds no number. A quoted
        // text must not contain blanks, since the line is split at them.
        while (words >> word) {
            if (word == "inverted")
                node.inverted = true;
            else if (word == "any")
                node.any = true;
            else if (word == "Failure")
                node.completion = Result::Failure;
            else if (word.front() == '"')
                node.text = word.substr(1, word.size() - 2);
            else
                std::from_chars(word.data(), word.data() + word.size(), node.value);
        }

        const int index = static_cast<int>(plan.nodes.size());
        // The parent is addressed by index because adding nodes may move the whole vector.
        if (parent >= 0) plan.nodes[static_cast<size_t>(parent)].children.push_back(index);
        if (node.id >= 0) plan.ids.push_back(node.id);
        const BTDesign* reference = node.kind == Kind::Reference ? BLUnitAI::FindDesign(name) : nullptr;
        plan.nodes.push_back(std::move(node));
        open.emplace_back(indentation + 1, index);
        // The nodes of the other design go below this one, so its root becomes child 0, the one
        // that `TickNode` runs. Designs must not refer to each other in a circle, or this would
        // not end.
        if (reference) AddNodes(plan, *reference, index);
    }
}

const BehaviourTree::Plan& BehaviourTree::PlanOf(const BTDesign& design) {
    static std::map<const BTDesign*, Plan> plans;  // designs never change
    // Entries of a map stay where they are when others are added, so trees can keep a pointer to
    // their plan.
    Plan& plan = plans[&design];
    if (!plan.nodes.empty()) return plan;
    AddNodes(plan, design, -1);
    // Sorted and without duplicates, the ids can be searched by halves, and a position in them is
    // also the position in each tree's `forwards`. Ids 30, 12, 30 become 12, 30, and both nodes
    // with 30 get forward 1.
    std::sort(plan.ids.begin(), plan.ids.end());
    plan.ids.erase(std::unique(plan.ids.begin(), plan.ids.end()), plan.ids.end());
    for (Node& node : plan.nodes)
        if (node.id >= 0)
            node.forward = static_cast<int>(std::ranges::lower_bound(plan.ids, node.id) - plan.ids.begin());
    return plan;
}

BehaviourTree::BehaviourTree(const BTDesign& design, ZKAIBase* agent)
    : design(&design), plan(&PlanOf(design)), states(plan->nodes.size()), forwards(plan->ids.size()), agent(agent) {
    ReflectForwards(agent);
}

// Handlers -----------------------------------------------------------------------------------------------------------

void BehaviourTree::ReflectForwards(const ZKAIBase* target) {
    if (!target) return;
    for (size_t i = 0; i < forwards.size(); ++i) {
        const Handlers found = target->FindHandlers(plan->ids[i]);
        // Only handlers that were found replace the bound ones, so binding a further target keeps
        // what that target lacks.
        if (found.init) forwards[i].init = found.init;
        if (found.tick) forwards[i].tick = found.tick;
        if (found.reset) forwards[i].reset = found.reset;
        if (!forwards[i].tick)
            engine::Log::Error("{0}: no handler for {1}", Name(), BLUnitAI::NameOfAction(plan->ids[i]));
    }
}

int BehaviourTree::FindForward(int id) const {
    const auto found = std::ranges::lower_bound(plan->ids, id);
    // The search stops at the first id that is not smaller, which may be a different one, hence
    // the comparison.
    return found == plan->ids.end() || *found != id ? -1 : static_cast<int>(found - plan->ids.begin());
}
Handlers* BehaviourTree::HandlersOf(int id) {
    const int forward = FindForward(id);
    return forward >= 0 ? &forwards[static_cast<size_t>(forward)] : nullptr;
}

bool BehaviourTree::SetInitForward(int id, ZKAIBase::Handler handler) {
    Handlers* forward = HandlersOf(id);
    if (forward) forward->init = handler;
    return forward;
}
bool BehaviourTree::SetTickForward(int id, ZKAIBase::Handler handler) {
    Handlers* forward = HandlersOf(id);
    if (forward) forward->tick = handler;
    return forward;
}
bool BehaviourTree::SetResetForward(int id, ZKAIBase::ResetHandler handler) {
    Handlers* forward = HandlersOf(id);
    if (forward) forward->reset = handler;
    return forward;
}

void BehaviourTree::SetActive(int id, std::string_view text, float number) {
    activeId = id;
    // This is a view of the caller's text, not a copy, so it is cleared once the handler has
    // returned.
    activeString = text;
    activeFloat = number;
}

Result BehaviourTree::TickAgent(int id, bool init, std::string_view text, float number) {
    const int forward = FindForward(id);
    if (forward >= 0) return TickForward(forward, init, text, number);
    engine::Log::Error("Tree evaluation error: Invalid ID: {0}", id);
    return Result::Failure;
}
Result BehaviourTree::TickForward(int forward, bool init, std::string_view text, float number) {
    const Handlers& handlers = forwards[static_cast<size_t>(forward)];
    SetActive(plan->ids[static_cast<size_t>(forward)], text, number);
    Result result = Result::Failure;
    // An init that fails skips the tick and makes the whole result Failure; with any other outcome
    // the tick follows at once.
    if (!init || !handlers.init || (agent->*handlers.init)(*this) != Result::Failure)
        result = handlers.tick ? (agent->*handlers.tick)(*this) : agent->Tick(*this);
    SetActive(-1, "", 0);
    return result;
}

void BehaviourTree::ResetAgent(int id, std::string_view text, float number) {
    const int forward = FindForward(id);
    // An id that the tree lacks is passed over silently here, whereas `TickAgent` logs an error.
    if (forward >= 0) ResetForward(forward, text, number);
}
void BehaviourTree::ResetForward(int forward, std::string_view text, float number) {
    const Handlers& handlers = forwards[static_cast<size_t>(forward)];
    SetActive(plan->ids[static_cast<size_t>(forward)], text, number);
    if (handlers.reset)
        (agent->*handlers.reset)(*this);
    else
        agent->Reset(*this);
    SetActive(-1, "", 0);
}

// Running ------------------------------------------------------------------------------------------------------------

Result BehaviourTree::Tick() {
    isTicking = true;
    const Result result = TickNode(0);
    isTicking = false;
    // A handler may have asked for a reset during the tick. It waits until here, so that no state
    // is cleared while nodes above still use it.
    if (isResetAsked) Reset();
    return result;
}

void BehaviourTree::Reset() {
    // One assignment does both jobs: during a tick it notes the request, and outside one it clears
    // it.
    isResetAsked = isTicking;
    if (!isTicking) ResetNode(0);
}

Result BehaviourTree::TickNode(int index) {
    const Node& node = plan->nodes[static_cast<size_t>(index)];
    State& state = states[static_cast<size_t>(index)];
    state.visited = true;
    Result result = Result::Running;
    switch (node.kind) {
        case Kind::Action:
            result = TickForward(node.forward, state.init, node.text, node.value);
            // While the action runs, later ticks skip its init.
            state.init = result != Result::Running;
            break;
        case Kind::Sequence:
        case Kind::Selector:
            result = TickComposite(node, state);
            break;
        case Kind::Parallel:
            result = TickParallel(node, state);
            break;
        case Kind::While:
            result = TickWhile(node, state);
            break;
        case Kind::Reference:
            result = TickNode(node.children[0]);
            break;
    }
    // Running is passed up as it is, so `inverted` affects only final results.
    return result == Result::Running ? result : Finish(index, result);
}

/// A sequence goes on after successes, a selector after failures; both stay with a child that runs.
Result BehaviourTree::TickComposite(const Node& node, State& state) {
    const Result goesOn = node.kind == Kind::Sequence ? Result::Success : Result::Failure;
    // The index outlasts the tick: if the second of three children runs, the next tick resumes
    // there without ticking the first again.
    while (state.index < node.children.size()) {
        const Result result = TickNode(node.children[state.index]);
        if (result != goesOn) return result;
        ++state.index;
    }
    return goesOn;
}

Result BehaviourTree::TickParallel(const Node& node, State& state) {
    bool failed = false;
    for (size_t i = 0; i < node.children.size(); ++i) {
        // Bit i stands for child i, which is left alone once it has ended as wanted. The mask has
        // 32 bits, so a parallel should have no more than 31 children.
        if (state.completed >> i & 1) continue;
        const Result result = TickNode(node.children[i]);
        if (result == node.completion)
            state.completed |= 1u << i;
        else if (result != Result::Running)
            failed = true;  // the others still get their turn
    }
    // A failure outweighs completion in the same tick, even with `any`.
    if (failed) return Result::Failure;
    // With three children, `all` needs the mask to be (1 << 3) - 1 = 7.
    const bool done = node.any ? state.completed != 0 : state.completed == (1u << node.children.size()) - 1;
    return done ? Result::Success : Result::Running;
}

Result BehaviourTree::TickWhile(const Node& node, State& state) {
    const Result again = TickForward(node.forward, state.init, node.text, node.value);
    // The handler is asked before every tick of the child. Its Failure ends the loop as a Success,
    // its Success lets the child's final result end the loop, and its Running repeats the child
    // however that ended.
    if (again == Result::Failure) return Result::Success;
    const int child = node.children[0];
    const Result result = TickNode(child);
    if (again == Result::Success && result != Result::Running) return result;
    if (result != Result::Running) ResetNode(child);  // it begins anew next time
    state.init = false;
    return Result::Running;
}

Result BehaviourTree::Finish(int index, Result result) {
    // The reset comes before the result is handed up, so the node starts afresh if its parent
    // ticks it again.
    ResetNode(index);
    if (!plan->nodes[static_cast<size_t>(index)].inverted) return result;
    return result == Result::Success ? Result::Failure : Result::Success;
}

void BehaviourTree::ResetNode(int index) {
    const Node& node = plan->nodes[static_cast<size_t>(index)];
    State& state = states[static_cast<size_t>(index)];
    // A child is ticked only after its parent was marked, so below an unvisited node there is
    // nothing to reset. This also keeps reset handlers to one call per visit.
    if (!state.visited) return;
    // The state is cleared first, then the node's own reset handler runs, and those of its
    // children follow.
    state = {};
    if (node.forward >= 0) ResetForward(node.forward, node.text, node.value);
    for (const int child : node.children)
        ResetNode(child);
}
