#pragma once

/// How often memory has been taken since the first call.
int AllocationCount();

/// How often the call takes memory.
template <class Call>
int AllocationsIn(Call&& call) {
    const int before = AllocationCount();
    call();
    return AllocationCount() - before;
}
