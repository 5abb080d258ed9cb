#pragma once

#include "skills/monsters/MonsterSkill.h"

/// Devours an ally nearby and is whole again, or strikes its target wherever that is.
class Cerberus_skill1 : public MonsterSkill {
protected:
    Nature Describe() const override { return {SkillUseType::SingleTargeted, 2.83f}; }
    Task OnSkillSequence(Cast cast) override;

private:
    ZKUnitEntity* GetTarget(const Cast& cast) const;
    Task PushTarget(ZKUnitEntity* victim, engine::Vector3 way) const;
};

void RegisterCerberus_skill1();
