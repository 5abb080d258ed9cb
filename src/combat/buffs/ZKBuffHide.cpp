/*
 * Hides one part of the carrier's model and, for the other team, its selection plate too; its own
 * team gets a second part and smoke to see. The buff removes itself when life has dropped since
 * the last step, and the end switches the parts back.
 */
#include "combat/buffs/ZKBuffHide.h"

#include "combat/ZKComponent_Buff.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKMeshEffectWrapper.h"

static void Show(engine::Object* part, bool shown) {
    // A part that the model lacks comes as null and is passed over.
    if (part) part->SetVisible(shown);
}

void ZKBuffHide::OnBuffAffectStart() {
    ModifierBuff::OnBuffAffectStart();
    const engine::Object* unit = victim->object;
    obj34 = unit->Find("AnimationModel/Object034");
    obj35 = unit->Find("AnimationModel/Object035");
    Show(obj34, false);
    Show(obj35, victim->IsMyTeam());
    if (victim->IsMyTeam()) return;
    selectedPlate = unit->Find("SelectedPlate");
    Show(selectedPlate, false);
}

void ZKBuffHide::OnBuffAffectProcess() {
    // Compared with the last step, not with the start: healed from 500 to 600 and then down to 580
    // counts as hurt.
    const bool isHurt = victim->LifePoint() < heroHp;
    heroHp = victim->LifePoint();
    if (isHurt) parent->RemoveBuff(buffCode);
}

void ZKBuffHide::OnBuffAffectEnd() {
    Show(obj34, true);
    Show(obj35, false);
    Show(selectedPlate, true);
    ModifierBuff::OnBuffAffectEnd();
}

void ZKBuffHide::OnBuffVisualStart() {
    if (!victim->IsMyTeam()) return;
    buffEffect = HeldEffect::On(victim, victim->GetRenderingTransform(), "HIdeSmoke");
    if (buffEffect) buffEffect.Object()->Send("PlayAnimation");
}
