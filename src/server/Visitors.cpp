/*
 * Bounds what a single address can take from the server: places held at a time, working time, and
 * tries within an hour. Share::Wait reads the debt that Count builds up, and a Work object adds to
 * it as it ends.
 */
#include "server/Visitors.h"

#include <algorithm>

std::shared_ptr<void> Visitors::Enter(const std::string& address) {
    int& count = (*counts)[address];
    if (count >= most) return nullptr;
    ++count;
    // The deleter holds the map itself, so a place can still be given back after the Visitors are
    // gone.
    return {this, [counts = counts, address](void*) {
                if (--counts->at(address) == 0) counts->erase(address);
            }};
}

Share::Clock::duration Share::Wait(const std::string& address, Clock::time_point now) const {
    constexpr std::chrono::seconds atOnce{1};
    const auto found = ends.find(address);
    return found == ends.end() ? Clock::duration::zero() : std::max<Clock::duration>(found->second - now - atOnce, {});
}

void Share::Count(const std::string& address, Clock::time_point now, Clock::duration work) {
    constexpr int share = 5;
    constexpr size_t many = 1000;
    if (ends.size() > many) std::erase_if(ends, [now](const auto& entry) { return entry.second <= now; });
    Clock::time_point& end = ends[address];
    // Half a second of work moves the end 2.5 seconds on, and Wait lets one of them pass.
    end = std::max(end, now) + share * work;
}

Share::Work::~Work() {
    const std::chrono::duration<double> work(static_cast<double>(std::clock() - begin) / CLOCKS_PER_SEC);
    share.Count(address, Clock::now(), std::chrono::duration_cast<Clock::duration>(work));
}

bool Allowance::Take(const std::string& address, engine::Date now) {
    constexpr auto hour = engine::TimeSpan::Of(0, 1, 0, 0);
    if (now >= end || now + hour < end) {  // the clock may have been ahead
        end = now + hour;
        taken.clear();
    }
    return taken[address]++ < most;
}
