#include "engine/base/Ref.h"

#include <vector>

namespace engine {

static std::vector<std::function<void()>>& Drops() {
    static std::vector<std::function<void()>> drops;
    return drops;
}

void DropWithApp(std::function<void()> drop) {
    Drops().push_back(std::move(drop));
}

void DropSingles() {
    auto& drops = Drops();
    while (!drops.empty()) {  // one that goes may use another, which is made anew and goes next
        auto drop = std::move(drops.back());
        drops.pop_back();
        drop();
    }
}

}  // namespace engine
