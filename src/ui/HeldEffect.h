#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Ref.h"

class ZKMeshEffectWrapper;
class ZKUnitEntity;
namespace engine {
class Object;
}

/// An effect that somebody started and will end. Once it has gone back to its pool by itself it belongs to its next
/// user, and ending it does nothing. Empty where nothing is shown: every caller goes on without.
///
/// Whoever comes back into a match sees none until he has caught up with it. Those that are still held then begin.
class HeldEffect {
public:
    using Change = std::function<void(ZKMeshEffectWrapper&)>;

    HeldEffect() = default;
    HeldEffect(ZKMeshEffectWrapper* started);

    /// Follows a point of the unit, hides with the unit, and ends by itself after `seconds`, if any.
    static HeldEffect On(ZKUnitEntity* unit, engine::Object* point, const std::string& name, float seconds = 0,
                         bool turns = false);
    /// Marks the ground on which the unit stands, which its picture may have been pushed off.
    static HeldEffect Below(ZKUnitEntity* unit, const std::string& name, float seconds = 0, bool turns = false);
    static HeldEffect At(engine::Vector3 position, const std::string& name, float seconds = 0);
    static HeldEffect At(engine::Vector3 position, engine::Vector3 forward, const std::string& name, float seconds = 0);

    static void CaughtUp();  // shows what has begun unseen

    /// What is done to it once, as soon as it is seen.
    const HeldEffect& Do(const Change& change) const;
    ZKMeshEffectWrapper* Get() const;  // null once it has ended
    explicit operator bool() const { return Get() != nullptr; }
    engine::Object* Object() const;
    void Tell(const std::string& value) const;  // "OnCustomTriggerWithValue": how effects hear of their last moments
    void Dispose();

private:
    struct Use;

    static HeldEffect Start(const std::string& name, float seconds, const Change& place);
    static HeldEffect StartUnseen(const std::string& name, float seconds, const Change& place);

    std::shared_ptr<Use> use;  // shared by all who hold it
    static inline engine::Single<std::vector<std::weak_ptr<Use>>> unseen;
};
