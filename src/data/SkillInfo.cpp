/*
 * Describes the skill data to the engine's registry, so that its fields can be reached by name at
 * run time. The two tables give the enum values of a passive their texts, and `RegisterSkillInfo`
 * then lists the fields of each struct, the parts before the whole that holds them. The figures
 * shown to players depend on this: `SkillNumbers` looks up "LevelInfo" and "PassiveInfo" in the
 * registry, so the registration has to have run before.
 */
#include "data/SkillInfo.h"

#include "engine/scene/Values.h"

// Stands ahead of `RegisterSkillInfo` because C++ wants a specialization declared before the first
// use that would instantiate the template, and `PassiveInfo` has a field of this type.
template <>
struct engine::EnumNames<ZKSkillScriptDefine::SkillPassiveTrigger> {
    using Trigger = ZKSkillScriptDefine::SkillPassiveTrigger;
    // The pairs are written by hand, so a new trigger needs a line here as well as in the enum.
    // "Invalid" is included because it is the value that a fresh `PassiveInfo` starts with.
    static constexpr std::pair<std::string_view, Trigger> all[] = {{"Invalid", Trigger::Invalid},
                                                                   {"ChangedStatus", Trigger::ChangedStatus},
                                                                   {"CoolTime", Trigger::CoolTime},
                                                                   {"AfterNormalAttack", Trigger::AfterNormalAttack},
                                                                   {"CountNormalAttack", Trigger::CountNormalAttack},
                                                                   {"AfterSkill", Trigger::AfterSkill},
                                                                   {"Custom", Trigger::Custom},
                                                                   {"Death", Trigger::Death},
                                                                   {"Alive", Trigger::Alive},
                                                                   {"CountSkillAttack", Trigger::CountSkillAttack},
                                                                   {"LevelUP", Trigger::LevelUP}};
};

// The same for what a passive does once triggered; it too has to precede the description of
// `PassiveInfo`.
template <>
struct engine::EnumNames<ZKSkillScriptDefine::SkillPassiveEffect> {
    using Effect = ZKSkillScriptDefine::SkillPassiveEffect;
    // Text and enumerator are separate: renaming the enumerator alone changes the right half and
    // leaves the text as it was.
    static constexpr std::pair<std::string_view, Effect> all[] = {{"Invalid", Effect::Invalid},
                                                                  {"ChangeStatus", Effect::ChangeStatus},
                                                                  {"DefToAD", Effect::DefToAD},
                                                                  {"BuffToTarget", Effect::BuffToTarget},
                                                                  {"BuffToRandomTarget", Effect::BuffToRandomTarget},
                                                                  {"BuffToMe", Effect::BuffToMe},
                                                                  {"Custom", Effect::Custom}};
};

void RegisterSkillInfo() {
    // A field that is added to one of these structs is not described until it is also listed here.
    engine::Describe<SkillInfo::DefaultMeleeInfo>("DefaultMeleeInfo")
        .Fields<&SkillInfo::DefaultMeleeInfo::totalProcessTime, &SkillInfo::DefaultMeleeInfo::areaRad,
                &SkillInfo::DefaultMeleeInfo::distance, &SkillInfo::DefaultMeleeInfo::animationName,
                &SkillInfo::DefaultMeleeInfo::attackSound, &SkillInfo::DefaultMeleeInfo::hitSound,
                &SkillInfo::DefaultMeleeInfo::hitEffect, &SkillInfo::DefaultMeleeInfo::attackEffect,
                &SkillInfo::DefaultMeleeInfo::damageHitTime>();
    engine::Describe<SkillInfo::DefaultRangeInfo>("DefaultRangeInfo")
        .Fields<&SkillInfo::DefaultRangeInfo::totalProcessTime, &SkillInfo::DefaultRangeInfo::areaRad,
                &SkillInfo::DefaultRangeInfo::distance, &SkillInfo::DefaultRangeInfo::animationName,
                &SkillInfo::DefaultRangeInfo::firingSound, &SkillInfo::DefaultRangeInfo::hitSound,
                &SkillInfo::DefaultRangeInfo::firingEffect, &SkillInfo::DefaultRangeInfo::hitEffect,
                &SkillInfo::DefaultRangeInfo::projectileName, &SkillInfo::DefaultRangeInfo::projectileLifeTime,
                &SkillInfo::DefaultRangeInfo::speed, &SkillInfo::DefaultRangeInfo::fireTime,
                &SkillInfo::DefaultRangeInfo::rad, &SkillInfo::DefaultRangeInfo::isLookAtTarget>();
    // `SkillNumbers` finds this kind by the text "PassiveInfo" and its fields by their names, as
    // in "paramFloat.1". With another name the lookup would yield nothing, and the player would
    // see the bare place in braces.
    engine::Describe<SkillInfo::PassiveInfo>("PassiveInfo")
        .Fields<&SkillInfo::PassiveInfo::trigger, &SkillInfo::PassiveInfo::effect,
                &SkillInfo::PassiveInfo::triggerConditionValue, &SkillInfo::PassiveInfo::paramInt,
                &SkillInfo::PassiveInfo::paramFloat, &SkillInfo::PassiveInfo::numbers>();
    // Name and value are both texts, whatever type the skill's own field has; `SkillNumbers` reads
    // the value as a number only when it needs a figure.
    engine::Describe<SkillInfo::LevelInfo::PropertyInfo>("PropertyInfo")
        .Fields<&SkillInfo::LevelInfo::PropertyInfo::name, &SkillInfo::LevelInfo::PropertyInfo::value>();
    // Found by the text "LevelInfo" when neither the level's property list nor the skill's class
    // knows a name. That is how "coolTime" and "costMagicPoint" reach the line of costs.
    engine::Describe<SkillInfo::LevelInfo>("LevelInfo")
        .Fields<&SkillInfo::LevelInfo::requiredUnitLevel, &SkillInfo::LevelInfo::duration,
                &SkillInfo::LevelInfo::costMagicPoint, &SkillInfo::LevelInfo::range, &SkillInfo::LevelInfo::coolTime,
                &SkillInfo::LevelInfo::propertyInfoList>();
    engine::Describe<SkillInfo::Occasion>("Occasion")
        .Fields<&SkillInfo::Occasion::attacks, &SkillInfo::Occasion::damage, &SkillInfo::Occasion::lifePercent>();
    // Uses both `LevelInfo` and `Occasion`, which are described above.
    engine::Describe<SkillInfo::SpecialSkillInfo>("SpecialSkillInfo")
        .Fields<&SkillInfo::SpecialSkillInfo::skillType, &SkillInfo::SpecialSkillInfo::levelInfoList,
                &SkillInfo::SpecialSkillInfo::numbers, &SkillInfo::SpecialSkillInfo::usedAfter>();
    // The first three are shared pointers and may be null, for a unit without that attack or
    // passive; the special skills are held by value, and their order is the slot order.
    engine::Describe<SkillInfo>("SkillInfo")
        .Fields<&SkillInfo::defaultMelee, &SkillInfo::defaultRange, &SkillInfo::passiveSkill,
                &SkillInfo::specialSkillList>();
}
