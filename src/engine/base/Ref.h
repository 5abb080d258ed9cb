#pragma once

#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

namespace engine {

/// What is left of a thing that references may outlive: whether it still counts as there.
struct Life {
    unsigned holders = 0;
    bool alive = true;
};

/// Base of everything that a `Ref` can point at. Used on the main thread only.
class Referable {
public:
    Referable() = default;
    Referable(const Referable&) {}
    Referable& operator=(const Referable&) { return *this; }
    virtual ~Referable() {
        EndLife();
        Release(life);
    }

    bool Alive() const { return !ended; }
    void EndLife() {  // every `Ref` reads as none from now on
        ended = true;
        if (life) life->alive = false;
    }

    Life* TakeLife() const {
        if (!life) life = new Life{1, !ended};
        return life;
    }
    static void Release(Life* life) {
        if (life && --life->holders == 0) delete life;
    }

private:
    mutable Life* life = nullptr;
    bool ended = false;
};

/// Points at an object, component or other `Referable` and reads as none once that is destroyed.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) { *this = target; }
    Ref(const Ref& other) : target(other.target), life(other.life) {
        if (life) ++life->holders;
    }
    Ref(Ref&& other) noexcept
        : target(std::exchange(other.target, nullptr)), life(std::exchange(other.life, nullptr)) {}
    template <class U>
    requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>) Ref(const Ref<U>& other)
        : Ref(static_cast<T*>(other.Get())) {}
    ~Ref() { Referable::Release(life); }

    Ref& operator=(Ref other) noexcept {
        std::swap(target, other.target);
        std::swap(life, other.life);
        return *this;
    }
    Ref& operator=(T* next) {
        Life* nextLife = next ? static_cast<const Referable*>(next)->TakeLife() : nullptr;
        if (nextLife) ++nextLife->holders;
        Referable::Release(life);
        target = next;
        life = nextLife;
        return *this;
    }
    Ref& operator=(std::nullptr_t) { return *this = static_cast<T*>(nullptr); }

    T* Get() const { return life && life->alive ? target : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    operator T*() const { return Get(); }
    explicit operator bool() const { return Get() != nullptr; }

private:
    T* target = nullptr;
    Life* life = nullptr;
};

/// Told when the application object ends; the newest is dropped first.
void DropWithApp(std::function<void()> drop);
/// Drops every `Single` value, the newest first. The application object calls it last; tests without one may too.
void DropSingles();

/// A process-wide value: made at first use, dropped when the application object ends, so that every test starts
/// clean. Declare it `static` or `inline` at namespace or class scope: `inline engine::Single<ZKThing> thing;`
template <class T>
class Single {
public:
    T& Get() {
        if (!value) {
            value = std::make_unique<T>();
            DropWithApp([this] { value.reset(); });
        }
        return *value;
    }
    T& operator*() { return Get(); }
    T* operator->() { return &Get(); }
    bool Made() const { return value != nullptr; }
    void Drop() { value.reset(); }

private:
    std::unique_ptr<T> value;
};

}  // namespace engine
