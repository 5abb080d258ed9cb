/*
 * Drives one owned behaviour tree and answers the nodes that agents of different kinds share.
 * Process, TickTree and ResetTree pass through to that tree and put up with its absence. Loops
 * work by a key: the start action marks it as running, the decorator stays Running while the mark
 * holds, and the end action takes it away.
 */
#include "ai/ZKAIBase.h"

#include "ai/BLUnitAI.h"
#include "ai/HandlersByName.h"
#include "engine/base/Log.h"

ZKAIBase::ZKAIBase() = default;
ZKAIBase::~ZKAIBase() = default;

ZKAIBase::Result ZKAIBase::Tick(BehaviourTree& sender) {
    if (engine::Log::DebugLines()) engine::Log::Error("Tick: {0}", BLUnitAI::NameOfAction(sender.activeId));
    return Success;
}

void ZKAIBase::Process() {
    if (baseTree) baseTree->Tick();
}

ZKAIBase::Handlers ZKAIBase::FindHandlers(int id) const {
    return HandlersByName<ZKAIBase>(id);
}

void ZKAIBase::SetTree(std::unique_ptr<BehaviourTree> tree) {
    baseTree = std::move(tree);
}

ZKAIBase::Result ZKAIBase::TickTree() {
    return baseTree ? baseTree->Tick() : Failure;
}

void ZKAIBase::ResetTree() {
    if (baseTree) baseTree->Reset();
}

// Loops --------------------------------------------------------------------------------------------------------------

static int LoopKey(const BehaviourTree& sender) {
    // The node's number loses its fraction, so 2.0 and 2.9 would mean the same loop.
    return static_cast<int>(sender.activeFloat);
}

ZKAIBase::Loop* ZKAIBase::FindLoop(int key) {
    for (Loop& loop : whileLoopDic)
        if (loop.key == key) return &loop;
    return nullptr;
}

ZKAIBase::Result ZKAIBase::TickStartLoopAction(BehaviourTree& sender) {
    Loop* found = FindLoop(LoopKey(sender));
    if (!found) found = FindLoop(0);  // a free place: no loop has the key 0
    if (!found) return Failure;
    *found = {LoopKey(sender), true};
    return Success;
}

ZKAIBase::Result ZKAIBase::TickEndLoopAction(BehaviourTree& sender) {
    // Only the flag falls; the key keeps its place for the next start. So eight different keys
    // fill the array, and starting a ninth fails.
    if (Loop* found = FindLoop(LoopKey(sender))) found->runs = false;
    return Success;
}

ZKAIBase::Result ZKAIBase::TickWhileLoopDecorator(BehaviourTree& sender) {
    const Loop* found = FindLoop(LoopKey(sender));
    // A key that was never started fails, while one that has ended succeeds.
    return !found ? Failure : found->runs ? Running : Success;
}
