#pragma once

#include <string_view>

#include "data/ZKBuffDefine.h"
#include "engine/scene/Object.h"
#include "skills/ZKSkillScriptBase.h"

class SkillPassiveDefault;

/// Describes a skill's class by its name in the unit data, to be followed by the fields that level data may set:
///     DescribeSkill<Agni_Skill1>("Agni_Skill1").Fields<&Agni_Skill1::apToDamageRatio>();
/// Include "engine/scene/Values.h" where this is used.
template <class T>
engine::Describe<T> DescribeSkill(std::string name) {
    engine::Describe<T> description(std::move(name));
    description.template Base<ZKSkillScriptBase>();
    return description;
}

/// What a passive does whose data say that it gives a buff.
struct PassiveGift {
    void (*give)(SkillPassiveDefault& passive, ZKUnitEntity& target);  // its owner or whom he has struck, as data say
    size_t numbers;                                                    // that it reads out of `paramFloat`
};
/// The data name it by the buff's code:
///     DescribePassive(ZKBuffDefine::Hel_Sign, Hel_Passive);
void DescribePassive(ZKBuffDefine::Code code, decltype(PassiveGift::give) give, size_t numbers = 0);
const PassiveGift* FindPassive(ZKBuffDefine::Code code);  // null when nobody has described it

/// Puts a new skill of the named class on an object. Null, with a log line, when there is no such class.
ZKSkillScriptBase* AddSkill(engine::Object* object, std::string_view skillType);

/// Sets a tuning field, an inherited one too, from the text in the level data. False, with a log line, when the skill
/// has no such field or the text does not fit.
bool SetSkillField(ZKSkillScriptBase& skill, std::string_view name, std::string_view value);
