#pragma once

#include <array>
#include <cstdint>

/// A set of search nodes that gives out the cheapest one first. The smallest stands in slot 1, slot 0 stays empty.
class ZKHeapStack {
public:
    static constexpr int MAX_STACK_SIZE = 8192;

    enum class StackType { Invalid, Opened, Closed };

    /// A tile as the path search sees it.
    struct SingleNode {
        StackType stackType = StackType::Invalid;
        uint8_t curX = 0, curY = 0;
        SingleNode* parent = nullptr;  // where the way to it comes from
        float costFromStart = 0, costToEnd = 0;
        float totalCost = 0;
        uint32_t search = 0;  // in which the values above were set; those of older searches mean nothing
    };

    void Push(SingleNode* node);  // ignored when the heap is full
    SingleNode* Pop();            // only when something is stored
    void EmptyTheStack() { stackCount = 0; }
    int GetStackedCount() const { return stackCount; }

private:
    std::array<SingleNode*, MAX_STACK_SIZE> stackList{};
    int stackCount = 0;
};
