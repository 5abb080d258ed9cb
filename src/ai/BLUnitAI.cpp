#include "ai/BLUnitAI.h"

#include <array>
#include <charconv>
#include <map>
#include <sstream>

#include "engine/Log.h"

using Result = BehaviourTree::Result;

static constexpr std::array<const BTDesign*, 12> Designs{&BTUnitAIT0, &BTUnitAIT1, &BTUnitAIT2,  &BTUnitAIT3,
                                                         &BTUnitAIT4, &BTUnitAIT5, &BTUnitAIT6,  &BTUnitAIT7,
                                                         &BTUnitAIT8, &BTUnitAIT9, &BTUnitAIT10, &BTUnitAIT11};

// Reading designs ----------------------------------------------------------------------------------------------------

static const BTDesign* FindDesign(std::string_view name) {
    for (const BTDesign* design : Designs)
        if (design->name.substr(design->name.find('/') + 1) == name) return design;
    return nullptr;
}

void BehaviourTree::AddNodes(Plan& plan, const BTDesign& design, int above) {
    std::vector<std::pair<size_t, int>> open{{0, above}};  // indentation and node of all parents of the present line
    std::istringstream lines{std::string(design.nodes)};
    for (std::string line; std::getline(lines, line);) {
        const size_t indentation = line.find_first_not_of(' ');
        if (indentation == line.npos) continue;
        while (open.size() > 1 && open.back().first > indentation)
            open.pop_back();

        std::istringstream words(line);
        Node node;
        std::string kind, word, reference;
        words >> node.number >> kind;
        node.parent = open.back().second;
        if (kind == "sequence")
            node.kind = Kind::Sequence;
        else if (kind == "selector")
            node.kind = Kind::Selector;
        else if (kind == "parallel")
            node.kind = Kind::Parallel;
        else if (kind == "tree")
            node.kind = Kind::Reference;
        else if (kind == "while")
            node.kind = Kind::While;
        else
            node.text = kind;
        if (node.kind == Kind::While) words >> node.text;
        if (node.kind == Kind::Reference) words >> reference;

        std::string quoted;
        while (words >> word) {
            if (word == "inverted")
                node.inverted = true;
            else if (word == "any")
                node.any = true;
            else if (word == "Failure")
                node.completion = Result::Failure;
            else if (word.front() == '"')
                quoted = word.substr(1, word.size() - 2);
            else
                std::from_chars(word.data(), word.data() + word.size(), node.parameters.number);
        }
        if (!quoted.empty()) node.text += "\"" + quoted;

        const int index = static_cast<int>(plan.nodes.size());
        if (node.parent >= 0) plan.nodes[static_cast<size_t>(node.parent)].children.push_back(index);
        plan.nodes.push_back(std::move(node));
        open.emplace_back(indentation + 1, index);
        if (!reference.empty()) AddNodes(plan, *FindDesign(reference), index);
    }
}

const BehaviourTree::Plan& BehaviourTree::PlanOf(const BTDesign& design) {
    static std::map<const BTDesign*, Plan> plans;  // designs never change
    Plan& plan = plans[&design];
    if (plan.design) return plan;
    plan.design = &design;
    AddNodes(plan, design, -1);
    for (Node& node : plan.nodes) {
        const std::string_view text = node.text;
        const size_t quote = text.find('"');
        node.parameters.name = text.substr(0, quote);
        if (quote != text.npos) node.parameters.text = text.substr(quote + 1);
    }
    return plan;
}

std::unique_ptr<BehaviourTree> BLUnitAI::InstantiateTree(TreeType type, ZKAIBase* agent) {
    if (type < 1 || type >= Unknown) return nullptr;
    const BTDesign& design = *Designs[static_cast<size_t>(type) - 1];
    auto tree = std::make_unique<BehaviourTree>();
    tree->design = &design;
    tree->nodes = &BehaviourTree::PlanOf(design).nodes;
    tree->states.resize(tree->nodes->size());
    tree->agent = agent;
    for (size_t i = 0; i < tree->states.size(); ++i) {
        const std::string_view name = (*tree->nodes)[i].parameters.name;
        if (name.empty()) continue;
        tree->states[i].action = agent->FindAction(name);
        if (!tree->states[i].action) engine::Log::Error("{0}: no handler for {1}", design.name, name);
    }
    return tree;
}

// Running ------------------------------------------------------------------------------------------------------------

Result BehaviourTree::Tick() {
    isTicking = true;
    const Result result = TickNode(0);
    isTicking = false;
    if (isResetAsked) Reset();
    return result;
}

void BehaviourTree::Reset() {
    isResetAsked = isTicking;
    if (!isTicking) ResetNode(0);
}

Result BehaviourTree::TickNode(int index) {
    const Node& node = (*nodes)[static_cast<size_t>(index)];
    State& state = states[static_cast<size_t>(index)];
    state.visited = true;
    Result result = Result::Running;
    switch (node.kind) {
        case Kind::Action:
            result = Ask(node, state);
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
    return result == Result::Running ? result : Finish(index, result);
}

/// A sequence goes on after successes, a selector after failures; both stay with a child that runs.
Result BehaviourTree::TickComposite(const Node& node, State& state) {
    const Result goesOn = node.kind == Kind::Sequence ? Result::Success : Result::Failure;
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
        if (state.completed >> i & 1) continue;
        const Result result = TickNode(node.children[i]);
        if (result == node.completion)
            state.completed |= 1u << i;
        else if (result != Result::Running)
            failed = true;  // the others still get their turn
    }
    if (failed) return Result::Failure;
    const bool done = node.any ? state.completed != 0 : state.completed == (1u << node.children.size()) - 1;
    return done ? Result::Success : Result::Running;
}

Result BehaviourTree::TickWhile(const Node& node, State& state) {
    const Result again = Ask(node, state);
    if (again == Result::Failure) return Result::Success;
    const int child = node.children[0];
    const Result result = TickNode(child);
    if (again == Result::Success && result != Result::Running) return result;
    if (result != Result::Running) ResetNode(child);  // it begins anew next time
    state.init = false;
    return Result::Running;
}

Result BehaviourTree::Ask(const Node& node, const State& state) {
    if (!state.action) return Result::Success;
    if (state.init && state.action->init && (agent->*state.action->init)(node.parameters) == Result::Failure)
        return Result::Failure;
    return (agent->*state.action->tick)(node.parameters);
}

Result BehaviourTree::Finish(int index, Result result) {
    ResetNode(index);
    if (!(*nodes)[static_cast<size_t>(index)].inverted) return result;
    return result == Result::Success ? Result::Failure : Result::Success;
}

void BehaviourTree::ResetNode(int index) {
    State& state = states[static_cast<size_t>(index)];
    if (!state.visited) return;
    state.init = true;
    state.index = 0;
    state.completed = 0;
    for (const int child : (*nodes)[static_cast<size_t>(index)].children)
        ResetNode(child);
    state.visited = false;
}
