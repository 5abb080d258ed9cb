#include "engine/base/Post.h"

#include <algorithm>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

namespace engine {

namespace {

using Work = std::function<void()>;

struct Later {
    float due;  // by `Clock::Time`
    Work work;
};

std::mutex lock;
std::vector<Work> posted;    // guarded by `lock`
std::vector<Later> waiting;  // main thread only, the earliest first

}  // namespace

void Post(Work work) {
    const std::lock_guard hold(lock);
    posted.push_back(std::move(work));
}

void PostAfter(float seconds, Work work) {
    const float due = Clock::Time() + seconds;
    const auto place = std::ranges::upper_bound(waiting, due, {}, &Later::due);
    waiting.insert(place, {due, std::move(work)});
}

void RunPosted() {
    const auto notDue = std::ranges::upper_bound(waiting, Clock::Time(), {}, &Later::due);
    std::vector<Work> now;
    {
        const std::lock_guard hold(lock);
        now.swap(posted);  // what these post runs in the next frame
    }
    for (auto each = waiting.begin(); each != notDue; ++each)
        now.push_back(std::move(each->work));
    waiting.erase(waiting.begin(), notDue);
    for (const Work& work : now)
        Guarded(work);
}

void DropPosted() {
    std::vector<Work> dropped;  // goes after the lock: what it owns may post again
    const std::vector<Later> droppedLater = std::exchange(waiting, {});
    const std::lock_guard hold(lock);
    dropped.swap(posted);
}

}  // namespace engine
