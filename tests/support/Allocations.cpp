/*
 * Counts allocations through the hooks of the sanitizer runtime, which has to be linked in.
 */
#include "support/Allocations.h"

#include <cstddef>
#include <cstdlib>

extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*allocated)(const volatile void*, size_t),
                                                         void (*freed)(const volatile void*));

static int count = 0;
static void CountOne(const volatile void*, size_t) {
    ++count;
}

int AllocationCount() {
    // Being static, this installs the hooks once, on the first call.
    static const bool installed = __sanitizer_install_malloc_and_free_hooks(CountOne, [](const volatile void*) {});
    if (!installed) std::abort();
    return count;
}
