#include "combat/buffs/ZKBuffChiwooStormPower.h"

#include "engine/draw/Renderer.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKComponent_Animation.h"
#include "ui/ZKSoundContainer.h"

ZKBuffChiwooStormPower::~ZKBuffChiwooStormPower() = default;

void ZKBuffChiwooStormPower::OnBuffVisualStart() {
    ModifierBuff::OnBuffVisualStart();
    if (victim->VisibleToCamera()) buffSound = ZKSoundContainer::PlaySound("Chiyou_Skill4", victim, 0, true, 0);
}

void ZKBuffChiwooStormPower::OnBuffAffectEnd() {
    ModifierBuff::OnBuffAffectEnd();
    // The skill that began the storm has made the body glow.
    const ZKComponent_Animation* animation = victim->AnimComponent();
    if (!animation || !animation->animationObject) return;
    for (engine::Renderer* renderer : animation->animationObject->GetAllBelow<engine::Renderer>())
        for (const auto& material : renderer->materials)
            if (material && material->look == "Custom/ChiwooRim") material->SetLook("Custom/HalfLambertDiffuse");
}

void ZKBuffChiwooStormPower::OnBuffVisualEnd() {
    buffEffect.Tell("EndEvent");
    ModifierBuff::OnBuffVisualEnd();
    if (!buffSound) return;
    buffSound->Stop();
    buffSound->Dispose();
    buffSound = nullptr;
}
