#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <tuple>
#include <utility>
#include <variant>
#include <vector>

#include "engine/base/Math.h"

class ZKUnitEntity;

/// A piece of match logic that takes its time: it is stepped while it is active, and rests in the list of its match to
/// be used again.
class ZKEventUpdatorBase {
public:
    enum class Type : int {
        Invalid = -1,
        MoveToTargetDirection,
        CallbackSequency,
        ManageNeutralUnit,
        ManageSupplyItem,
        ResurrectHero,
        SpawnMinion,
        TranslateUnit,
        Kind,  // how many there are
    };
    using Callback = std::function<void()>;
    using Value = std::variant<int, uint32_t, float, bool, engine::Vector3, ZKUnitEntity*, Callback>;
    using Parameters = std::vector<Value>;  // each kind says what stands at which place

    virtual ~ZKEventUpdatorBase() = default;

    virtual void UpdateTime();
    virtual float CurrentElapsedTime() const { return currElapsedTime; }
    virtual void Initialize(const Parameters& parameters) = 0;  // begins anew
    virtual void Process() = 0;                                 // one step
    virtual void Activate() { activated = true; }
    virtual void Deactivate() { activated = false; }
    virtual bool ValidUpdate();  // false once its time is over, which ends it
    bool Activated() const { return activated; }

    Type type = Type::Invalid;
    float duration = 0;  // seconds, may be infinite
    bool activated = false;
    float currElapsedTime = 0;  // since it began: a sum of steps, which decides when waits end

protected:
    explicit ZKEventUpdatorBase(Type type) : type(type) {}

    /// The first values, when they are there and of those types: `Read<float, bool>(parameters)`.
    template <class... Types>
    static std::optional<std::tuple<Types...>> Read(const Parameters& parameters) {
        if (parameters.size() < sizeof...(Types)) return std::nullopt;
        return [&]<size_t... Place>(std::index_sequence<Place...>)->std::optional<std::tuple<Types...>> {
            if (!(std::holds_alternative<Types>(parameters[Place]) && ...)) return std::nullopt;
            return std::tuple<Types...>(std::get<Types>(parameters[Place])...);
        }
        (std::index_sequence_for<Types...>());
    }
};
