#include "engine/base/Task.h"

#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/App.h"
#include "engine/scene/Stages.h"

namespace engine {

const Wait& Task::Advance() {
    static const Wait finished;
    if (Finished()) return finished;
    promise_type& promise = handle.promise();
    promise.wait = {};
    while (!handle.done() && promise.wait.kind == Wait::Finished)  // parts begin and end without waiting
        (promise.leaf ? promise.leaf : handle).resume();
    if (handle.done() && promise.error) std::rethrow_exception(std::exchange(promise.error, nullptr));
    return promise.wait;
}

// Frame tasks --------------------------------------------------------------------------------------------------------

/// One running frame task with its owner; it is also what others wait for.
struct TaskHandle::State : Pending {
    Task task;
    Component* component = nullptr;  // null when the object itself owns it
    Object* object = nullptr;
    const Wait* wait = nullptr;
    double left = 0;        // seconds to wait
    int64_t since = 0;      // the frame in which it began to wait
    bool busy = false;      // runs, or tests its condition, right now
    bool stopping = false;  // to be cut as soon as it is no longer busy
    bool cut = false;

    bool Owned() const { return object->Alive() && object->Shown() && (!component || component->Alive()); }

    void Run() {
        Work([this] {
            wait = &task.Advance();
            left = wait->seconds;
            since = Clock::FrameCount();
            return wait->kind == Wait::Finished;
        });
    }

    /// Goes on if its wait is over in this frame.
    void Visit() {
        if (Done() || busy || (wait->kind != Wait::For && since == Clock::FrameCount())) return;
        if (wait->kind == Wait::For && wait->pending->Cancelled()) return Stop();
        if (IsDue()) Run();
    }

    void Stop() {
        if (Done()) return;
        stopping = true;
        if (!busy) End(true);
    }

private:
    bool IsDue() {
        switch (wait->kind) {
            case Wait::Seconds:
                left -= Clock::FrameTime();
                return left < 0.0001;  // sums of frame times are not exact
            case Wait::Until: {
                bool holds = false;
                Work([&] { return holds = wait->until(), false; });
                return holds && !Done();
            }
            case Wait::For:
                return wait->pending->Done();
            default:
                return true;
        }
    }

    /// Runs code of the task, which may end itself or its owner; `work` answers whether the task has returned.
    template <class Call>
    void Work(Call work) {
        bool returned = false, failed = false;
        busy = true;
        try {
            returned = work();
        } catch (...) {
            LogException();
            failed = true;
        }
        busy = false;
        if (returned || failed || stopping) End(!returned);
    }

    void End(bool early) {
        cut = early;
        busy = true;  // while its locals go
        task = {};
        busy = false;
        Finish();
    }
};

static std::vector<std::shared_ptr<TaskHandle::State>>& Running() {
    static auto& running = *new std::vector<std::shared_ptr<TaskHandle::State>>;
    return running;
}
static bool somethingFinished = false;

void Pending::Finish() {
    done = true;
    somethingFinished = true;
}

void Pending::Cancel() {
    cancelled = true;
    Finish();
}

template <class Call>
static void ForEach(Call call) {
    for (size_t i = 0; i < Running().size(); ++i) {  // new ones may come meanwhile
        auto state = Running()[i];
        call(*state);
    }
}

void FrameTasks::Run() {
    ForEach([](auto& state) { state.Visit(); });
    Wake();
    std::erase_if(Running(), [](const auto& state) { return state->Done(); });
}

void FrameTasks::Wake() {
    while (std::exchange(somethingFinished, false))
        ForEach([](auto& state) {
            if (!state.Done() && !state.busy && state.wait->kind == Wait::For) state.Visit();
        });
}

void FrameTasks::Orphan() {
    ForEach([](auto& state) {
        if (!state.Done() && !state.Owned()) state.Stop();
    });
}

void FrameTasks::Clear() {
    ForEach([](auto& state) { state.Stop(); });
    Running().clear();
}

TaskHandle FrameTasks::Start(Object* object, Component* component, Task task) {
    TaskHandle handle{std::make_shared<TaskHandle::State>()};
    TaskHandle::State& state = *handle.state;
    state.object = object;
    state.component = component;
    if (!object || !state.Owned()) {
        Log::Warning("A task was started on \"{0}\", which is hidden", object ? object->name : "");
        state.Stop();
        return handle;
    }
    state.task = std::move(task);
    object->ownsTasks = true;
    Running().push_back(handle.state);
    state.Run();
    return handle;
}

TaskHandle Start(Component* owner, Task task) {
    return FrameTasks::Start(owner ? owner->object : nullptr, owner, std::move(task));
}

TaskHandle Start(Object* owner, Task task) {
    return FrameTasks::Start(owner, nullptr, std::move(task));
}

void StopTasks(Component* owner) {
    ForEach([owner](auto& state) {
        if (!state.Done() && state.component == owner) state.Stop();
    });
}

bool TaskHandle::Running() const {
    return state && !state->Done();
}

bool TaskHandle::WasCut() const {
    return state && state->cut;
}

void TaskHandle::Stop() {
    if (auto kept = state) kept->Stop();
}

Task::promise_type::Pause Task::promise_type::await_transform(const TaskHandle& other) {
    if (!other.Running()) return {true};
    return Ask({.kind = Wait::For, .pending = other.state});
}

}  // namespace engine
