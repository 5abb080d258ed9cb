#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <string_view>
#include <utility>

namespace engine {

class Component;
class Object;
class TaskHandle;

/// Waits until the next frame; in a match task, until the next step.
struct NextFrame {};

/// Waits the given time: frame time in frame tasks, simulated time in match tasks. 0 is the next frame or step.
struct WaitForSeconds {
    float seconds = 0;
};

/// Waits until the condition holds; it is tested at once and then every frame. A lambda with captures is made a named
/// local first: `auto open = [this] { return isOpen; }; co_await WaitUntil(open);`
struct WaitUntil {
    explicit WaitUntil(std::function<bool()> holds) : holds(std::move(holds)) {}
    std::function<bool()> holds;
};

/// Something that finishes by itself: a load, a transfer, another task. Whoever finishes it calls `Finish`, which wakes
/// the tasks that wait for it in the same frame. `Cancel` says that it never will: then they end where they wait.
class Pending {
public:
    virtual ~Pending() = default;
    bool Done() const { return done; }
    bool Cancelled() const { return cancelled; }
    void Finish();
    void Cancel();

private:
    bool done = false, cancelled = false;
};

/// The same with a value for whoever waits: `const int answer = co_await reply;`
template <class Value>
class Reply : public Pending {
public:
    void Give(Value given) {
        value = std::move(given);
        Finish();
    }
    const Value& Result() const { return value; }  // once it is done

private:
    Value value{};
};

/// What a task asked for when it stopped running.
struct Wait {
    enum Kind { Finished, Next, Seconds, Until, For } kind = Finished;
    float seconds = 0;
    std::function<bool()> until{};
    std::shared_ptr<Pending> pending{};
};

/// The one coroutine type. `co_return` takes nothing; arguments go by value, and no capturing lambda is a coroutine.
/// A task that is awaited directly becomes a part of the one that awaits it.
class [[nodiscard]] Task {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    struct promise_type {
        Handle parent;              // of an awaited part: who goes on when it returns
        promise_type* root = this;  // the outermost task, which is what a scheduler holds
        Handle leaf;                // of the root: the innermost part, which runs next
        Wait wait;                  // of the root
        std::exception_ptr error;

        Task get_return_object() { return Task(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        struct Final {
            bool await_ready() noexcept { return false; }
            void await_suspend(Handle self) noexcept {
                promise_type& p = self.promise();
                if (p.parent) p.root->leaf = p.parent;
            }
            void await_resume() noexcept {}
        };
        Final final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { error = std::current_exception(); }

        struct Pause {
            bool ready;
            bool await_ready() noexcept { return ready; }
            void await_suspend(Handle) noexcept {}
            void await_resume() noexcept {}
        };
        Pause await_transform(NextFrame) { return Ask({.kind = Wait::Next}); }
        Pause await_transform(WaitForSeconds w) { return Ask({.kind = Wait::Seconds, .seconds = w.seconds}); }
        Pause await_transform(WaitUntil w) {
            if (w.holds()) return {true};
            return Ask({.kind = Wait::Until, .until = std::move(w.holds)});
        }
        template <class P>
        requires std::is_base_of_v<Pending, P> Pause await_transform(std::shared_ptr<P> p) {
            if (!p || (p->Done() && !p->Cancelled())) return {true};
            return Ask({.kind = Wait::For, .pending = std::move(p)});
        }
        template <class Value>
        struct PauseFor : Pause {
            std::shared_ptr<Reply<Value>> reply;
            Value await_resume() { return reply ? reply->Result() : Value(); }
        };
        template <class Value>
        PauseFor<Value> await_transform(std::shared_ptr<Reply<Value>> reply) {
            return {await_transform(std::shared_ptr<Pending>(reply)), std::move(reply)};
        }
        Pause await_transform(const TaskHandle& other);

        struct Part;
        Part await_transform(Task part);

    private:
        Pause Ask(Wait next) {
            root->wait = std::move(next);
            return {false};
        }
    };

    Task() = default;
    Task(Task&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
    Task& operator=(Task&& other) noexcept {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Task() {
        if (handle) handle.destroy();
    }

    /// Runs to the next wait and answers what the task waits for; `Finished` when it has returned. An exception that
    /// leaves the task comes out here, once, and the task is finished.
    const Wait& Advance();
    bool Finished() const { return !handle || handle.done(); }
    explicit operator bool() const { return static_cast<bool>(handle); }

private:
    explicit Task(Handle handle) : handle(handle) {}
    Handle handle;
};

struct Task::promise_type::Part {
    Task task;

    bool await_ready() noexcept { return task.Finished(); }
    void await_suspend(Handle outer) noexcept {
        promise_type& p = task.handle.promise();
        p.parent = outer;
        p.root = outer.promise().root;
        p.root->leaf = task.handle;
    }
    void await_resume() {
        if (task.handle && task.handle.promise().error) std::rethrow_exception(task.handle.promise().error);
    }
};

inline Task::promise_type::Part Task::promise_type::await_transform(Task part) {
    return Part{std::move(part)};
}

/// A running frame task, seen from outside. Copies mean the same task.
class TaskHandle {
public:
    bool Running() const;
    bool WasCut() const;  // ended before it returned: stopped, or its owner was hidden or destroyed
    void Stop();          // destroys its locals now, or at its next wait when it is running itself

    struct State;
    std::shared_ptr<State> state;
};

/// Starts a task that belongs to a component or object: it runs to its first wait inside this call and ends with its
/// owner, or when that is hidden. On a hidden owner it does not run.
TaskHandle Start(Component* owner, Task task);
TaskHandle Start(Object* owner, Task task);
void StopTasks(Component* owner);

}  // namespace engine
