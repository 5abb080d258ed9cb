/*
 * Starts named mesh effects and hands out handles that share one `Use` per effect. On, Below and
 * At wrap their placing in a function for Start, which begins the effect at once or, during a
 * rejoin, leaves it to StartUnseen. What was put off waits in `unseen` for CaughtUp, which has to
 * run after `isRejoining` is cleared because it goes through Start again. Do, Tell, Object and
 * Dispose all ask Get whether the effect is still the holder's own.
 */
#include "ui/HeldEffect.h"

#include <utility>
#include <vector>

#include "data/ZKGlobalData.h"
#include "engine/scene/Object.h"
#include "sim/ZKFixedUpdator.h"
#include "skills/ZKMeshEffectContainer.h"

using engine::Vector3;

struct HeldEffect::Use {
    engine::Ref<ZKMeshEffectWrapper> effect;
    // The wrapper's own `start` at the time it was taken. Get treats a different number on the
    // wrapper as a sign that it now serves somebody else.
    int start = 0;

    // Of one that has begun unseen.
    std::function<HeldEffect()> show;
    std::vector<Change> changes;
};

HeldEffect::HeldEffect(ZKMeshEffectWrapper* started) {
    if (started) use = std::make_shared<Use>(Use{started, started->start, {}, {}});
}

// Starting -----------------------------------------------------------------------------------------------------------

HeldEffect HeldEffect::Start(const std::string& name, float seconds, const Change& place) {
    if (!ZKMeshEffectContainer::Singleton()) return {};
    if (ZKGlobalData::Singleton()->isRejoining) return StartUnseen(name, seconds, place);
    ZKMeshEffectWrapper* effect = ZKMeshEffectContainer::GetMeshEffect(name);
    if (!effect) return {};
    place(*effect);
    if (seconds > 0)
        effect->StartEffect(seconds);
    else
        effect->StartEffect();
    return effect;
}

HeldEffect HeldEffect::StartUnseen(const std::string& name, float seconds, const Change& place) {
    const float end = ZKFixedUpdator::currentTime() + seconds;
    HeldEffect held;
    held.use = std::make_shared<Use>();
    held.use->show = [=] {
        const float left = end - ZKFixedUpdator::currentTime();
        // Asked for at 10 with 5 seconds, it ends at 15: caught up at 12 it runs for 3, at 16 it
        // stays empty. With `seconds` at 0 there is no end, so `left` does not count.
        return seconds > 0 && left <= 0 ? HeldEffect() : Start(name, seconds > 0 ? left : 0, place);
    };
    // Sweeps just when the list would have to grow, so entries without holders do not pile up and
    // not every start pays for a sweep.
    if (unseen->size() == unseen->capacity()) std::erase_if(*unseen, [](const auto& each) { return each.expired(); });
    unseen->push_back(held.use);
    return held;
}

void HeldEffect::CaughtUp() {
    for (const auto& each : std::exchange(*unseen, {})) {
        const std::shared_ptr<Use> use = each.lock();
        if (!use || !use->show) continue;
        const HeldEffect seen = use->show();
        // Moved out first, since the next line overwrites the whole Use. Writing into the shared
        // Use, not swapping the pointer, lets every holder see the effect.
        const auto changes = std::move(use->changes);
        *use = seen ? *seen.use : Use();
        for (const Change& change : changes)
            if (use->effect) change(*use->effect);
    }
}

HeldEffect HeldEffect::On(ZKUnitEntity* unit, engine::Object* point, const std::string& name, float seconds,
                          bool turns) {
    if (!point) return {};
    return Start(name, seconds, [unit, turns, point = engine::Ref(point)](ZKMeshEffectWrapper& effect) {
        effect.SetToAttachOnTargetWithRotate(point, turns);
        if (unit) effect.SetEntity(unit);
    });
}

HeldEffect HeldEffect::Below(ZKUnitEntity* unit, const std::string& name, float seconds, bool turns) {
    return Start(name, seconds, [=](ZKMeshEffectWrapper& effect) { effect.SetToGroundOf(unit, turns); });
}

HeldEffect HeldEffect::At(Vector3 position, const std::string& name, float seconds) {
    return At(position, engine::Zero, name, seconds);
}

HeldEffect HeldEffect::At(Vector3 position, Vector3 forward, const std::string& name, float seconds) {
    return Start(name, seconds, [=](ZKMeshEffectWrapper& effect) {
        effect.meshEffect->SetPosition(position);
        if (!(forward == engine::Zero)) effect.meshEffect->SetForward(forward);
    });
}

// Holding ------------------------------------------------------------------------------------------------------------

const HeldEffect& HeldEffect::Do(const Change& change) const {
    // Changes to an effect that still waits are queued in order; for one that has ended they are
    // dropped.
    if (ZKMeshEffectWrapper* mine = Get())
        change(*mine);
    else if (use && use->show)
        use->changes.push_back(change);
    return *this;
}

ZKMeshEffectWrapper* HeldEffect::Get() const {
    return use && use->effect && use->effect->start == use->start ? use->effect.Get() : nullptr;
}

engine::Object* HeldEffect::Object() const {
    return Get() ? Get()->meshEffect.Get() : nullptr;
}

void HeldEffect::Tell(const std::string& value) const {
    if (Object()) Object()->Send("OnCustomTriggerWithValue", value);
}

void HeldEffect::Dispose() {
    if (ZKMeshEffectWrapper* mine = Get()) mine->Dispose();
    // This clears `show` as well, so CaughtUp skips an effect that was disposed of while it
    // waited.
    if (use) *use = {};  // for the others who hold it, too
    use = nullptr;
}
