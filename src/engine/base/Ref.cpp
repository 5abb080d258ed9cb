#include "engine/base/Ref.h"

#include <mutex>
#include <vector>

namespace engine {

namespace {

/// Other threads make process-wide values, too: servers that run beside their game, as tests have them.
struct Drops {
    std::mutex lock;
    std::vector<std::function<void()>> waiting;
};

Drops& All() {
    static Drops drops;
    return drops;
}

}  // namespace

void DropWithApp(std::function<void()> drop) {
    const std::lock_guard hold(All().lock);
    All().waiting.push_back(std::move(drop));
}

/// None when there is no more.
static std::function<void()> TakeNewest() {
    const std::lock_guard hold(All().lock);
    auto& waiting = All().waiting;
    if (waiting.empty()) return nullptr;
    auto drop = std::move(waiting.back());
    waiting.pop_back();
    return drop;
}

void DropSingles() {
    while (const auto drop = TakeNewest())  // one that goes may use another, which is made anew and goes next
        drop();
}

}  // namespace engine
