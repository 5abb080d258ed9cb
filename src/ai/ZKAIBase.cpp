#include "ai/ZKAIBase.h"

#include "ai/BLUnitAI.h"

ZKAIBase::ZKAIBase() = default;
ZKAIBase::~ZKAIBase() = default;

void ZKAIBase::SetTree(std::unique_ptr<BehaviourTree> tree) {
    baseTree = std::move(tree);
}

void ZKAIBase::Process() {
    if (baseTree) baseTree->Tick();
}

ZKAIBase::Result ZKAIBase::TickTree() {
    return baseTree ? baseTree->Tick() : Failure;
}

void ZKAIBase::ResetTree() {
    if (baseTree) baseTree->Reset();
}

const ZKAIBase::Action* ZKAIBase::FindIn(std::span<const Action> actions, std::string_view name) {
    for (const Action& action : actions)
        if (action.name == name) return &action;
    return nullptr;
}

const ZKAIBase::Action* ZKAIBase::FindAction(std::string_view name) const {
    static const Action actions[] = {
        {"AlwaysRunning", &ZKAIBase::TickAlwaysRunningAction}, {"BooleanTrue", &ZKAIBase::TickBooleanTrueAction},
        {"BooleanFalse", &ZKAIBase::TickBooleanFalseAction},   {"Printf", &ZKAIBase::TickPrintfAction},
        {"StartLoop", &ZKAIBase::TickStartLoopAction},         {"EndLoop", &ZKAIBase::TickEndLoopAction},
        {"WhileLoop", &ZKAIBase::TickWhileLoopDecorator},
    };
    return FindIn(actions, name);
}

// Loops --------------------------------------------------------------------------------------------------------------

ZKAIBase::Loop* ZKAIBase::FindLoop(int key) {
    for (Loop& loop : whileLoopDic)
        if (loop.key == key) return &loop;
    return nullptr;
}

ZKAIBase::Result ZKAIBase::TickStartLoopAction(const BTParameters& loop) {
    Loop* found = FindLoop(loop.number);
    if (!found) found = FindLoop(0);  // a free place: no loop has the key 0
    if (!found) return Failure;
    *found = {loop.number, true};
    return Success;
}

ZKAIBase::Result ZKAIBase::TickEndLoopAction(const BTParameters& loop) {
    if (Loop* found = FindLoop(loop.number)) found->runs = false;
    return Success;
}

ZKAIBase::Result ZKAIBase::TickWhileLoopDecorator(const BTParameters& loop) {
    const Loop* found = FindLoop(loop.number);
    return !found ? Failure : found->runs ? Running : Success;
}
