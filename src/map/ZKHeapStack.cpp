/*
 * A binary min-heap in an array: the children of slot n are slots 2n and 2n + 1, so halving a slot
 * number gives its parent.
 */
#include "map/ZKHeapStack.h"

void ZKHeapStack::Push(SingleNode* node) {
    if (stackCount >= MAX_STACK_SIZE - 1) return;
    auto slot = static_cast<std::size_t>(++stackCount);
    for (; slot > 1 && node->totalCost < stackList[slot / 2]->totalCost; slot /= 2)
        stackList[slot] = stackList[slot / 2];
    stackList[slot] = node;
}

ZKHeapStack::SingleNode* ZKHeapStack::Pop() {
    SingleNode* smallest = stackList[1];
    // The last node fills the gap at the top: cheaper children move up until it fits below them.
    SingleNode* moved = stackList[static_cast<std::size_t>(stackCount--)];
    const auto count = static_cast<std::size_t>(stackCount);
    std::size_t slot = 1;
    for (std::size_t child = 2; child <= count; child = slot * 2) {
        if (child < count && stackList[child]->totalCost > stackList[child + 1]->totalCost) ++child;
        if (moved->totalCost <= stackList[child]->totalCost) break;
        stackList[slot] = stackList[child];
        slot = child;
    }
    stackList[slot] = moved;
    return smallest;
}
