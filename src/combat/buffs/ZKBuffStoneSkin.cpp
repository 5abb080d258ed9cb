#include "combat/buffs/ZKBuffStoneSkin.h"

#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKComponent_Animation.h"
#include "skills/ZKMeshEffectWrapper.h"

void ZKBuffStoneSkin::OnBuffVisualStart() {
    floorEffect = HeldEffect::On(victim, victim->GetRenderingTransform(), "Allen_StoneSkinFloor");
    if (!changingBodyTex || !changingHairTex) return engine::Log::Debug("cannot find stoneSkin texture");
    const ZKComponent_Animation* animation = victim->AnimComponent();
    const engine::Object* skin =
        animation && animation->animationObject ? animation->animationObject->FindDeep("Skin") : nullptr;
    originRenderer = skin ? skin->Get<engine::Renderer>() : nullptr;
    if (!originRenderer || originRenderer->materials.size() < 2) return;
    originBodyTex = originRenderer->materials[0]->texture;
    originHairTex = originRenderer->materials[1]->texture;
    Wear(changingBodyTex, changingHairTex);
}

void ZKBuffStoneSkin::OnBuffVisualEnd() {
    floorEffect.Dispose();
    buffEffect.Dispose();
    Wear(originBodyTex, originHairTex);
}

void ZKBuffStoneSkin::Wear(const std::shared_ptr<engine::Texture>& body,
                           const std::shared_ptr<engine::Texture>& hair) const {
    if (!originRenderer || originRenderer->materials.size() < 2) return;
    originRenderer->materials[0]->texture = body;
    originRenderer->materials[1]->texture = hair;
}
