#pragma once

#include "combat/buffs/ModifierBuff.h"
#include "data/ZKSkillScriptDefine.h"

/// While it lasts, default attacks call their owner's final skill.
class BuffHelDarkFlow : public ModifierBuff {
public:
    BuffHelDarkFlow() : ModifierBuff(ZKBuffDefine::Hel_DarkFlow) {}

    void OnDefaultAttack(ZKUnitEntity* target) override { TellSkill(ZKSkillScriptDefine::SLOT_GUNG, target); }

protected:
    std::vector<Modifier> Modifiers() const override { return {{Type::LightningClub}}; }
};
