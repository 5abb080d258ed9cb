#include "server/Visitors.h"

std::shared_ptr<void> Visitors::Enter(const std::string& address) {
    int& count = (*counts)[address];
    if (count >= most) return nullptr;
    ++count;
    return {this, [counts = counts, address](void*) {
                if (--counts->at(address) == 0) counts->erase(address);
            }};
}

bool Allowance::Take(const std::string& address, engine::Date now) {
    if (now >= end) {
        end = now + engine::TimeSpan::Of(0, 1, 0, 0);
        taken.clear();
    }
    return taken[address]++ < most;
}
