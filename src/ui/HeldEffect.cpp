#include "ui/HeldEffect.h"

#include "engine/scene/Object.h"
#include "skills/ZKMeshEffectContainer.h"

using engine::Vector3;

HeldEffect::HeldEffect() = default;
HeldEffect::HeldEffect(const HeldEffect&) = default;
HeldEffect& HeldEffect::operator=(const HeldEffect&) = default;
HeldEffect::~HeldEffect() = default;
HeldEffect::HeldEffect(ZKMeshEffectWrapper* started) : effect(started), start(started ? started->start : 0) {}

static void Start(ZKMeshEffectWrapper* effect, float seconds) {
    if (seconds > 0)
        effect->StartEffect(seconds);
    else
        effect->StartEffect();
}

HeldEffect HeldEffect::On(ZKUnitEntity* unit, engine::Object* point, const std::string& name, float seconds,
                          bool turns) {
    if (!point) return {};
    ZKMeshEffectWrapper* effect = ZKMeshEffectContainer::GetMeshEffect(name);
    if (!effect) return {};
    effect->SetToAttachOnTargetWithRotate(point, turns);
    if (unit) effect->SetEntity(unit);
    Start(effect, seconds);
    return effect;
}

HeldEffect HeldEffect::Below(ZKUnitEntity* unit, const std::string& name, float seconds, bool turns) {
    ZKMeshEffectWrapper* effect = ZKMeshEffectContainer::GetMeshEffect(name);
    if (!effect) return {};
    effect->SetToGroundOf(unit, turns);
    Start(effect, seconds);
    return effect;
}

HeldEffect HeldEffect::At(Vector3 position, const std::string& name, float seconds) {
    return At(position, engine::Zero, name, seconds);
}

HeldEffect HeldEffect::At(Vector3 position, Vector3 forward, const std::string& name, float seconds) {
    ZKMeshEffectWrapper* effect = ZKMeshEffectContainer::GetMeshEffect(name);
    if (!effect) return {};
    effect->meshEffect->SetPosition(position);
    if (!(forward == engine::Zero)) effect->meshEffect->SetForward(forward);
    Start(effect, seconds);
    return effect;
}

ZKMeshEffectWrapper* HeldEffect::Get() const {
    return effect && effect->start == start ? effect.Get() : nullptr;
}

engine::Object* HeldEffect::Object() const {
    return Get() ? Get()->meshEffect.Get() : nullptr;
}

void HeldEffect::Tell(const std::string& value) const {
    if (Object()) Object()->Send("OnCustomTriggerWithValue", value);
}

void HeldEffect::Dispose() {
    if (ZKMeshEffectWrapper* mine = Get()) mine->Dispose();
    effect = nullptr;
}
