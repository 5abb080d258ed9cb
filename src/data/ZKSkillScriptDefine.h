#pragma once

/// The words of the skill framework: slots, identities, ways of use, triggers and messages.
struct ZKSkillScriptDefine {
    static constexpr int SLOT_INVALID = -1;
    static constexpr int PASSIVE = 0;
    static constexpr int SLOT_SPECIAL_ATTACK = 1;  // the first of four
    static constexpr int SLOT_GUNG = 4;            // the final skill
    static constexpr int SLOT_NORMAL_ATTACK = 5;

    enum class SkillUseType { Invalid = -1, Self, SingleTargeted, AreaSelecting, DirectionGiven, Passive };

    enum class SkillPassiveTrigger {
        Invalid = -1,
        ChangedStatus,
        CoolTime,
        AfterNormalAttack,
        CountNormalAttack,
        AfterSkill,
        Custom,
        Death,
        Alive,
        CountSkillAttack,
        LevelUP,
    };

    enum class SkillPassiveEffect {
        Invalid = -1,
        ChangeStatus,
        DefToAD,
        BuffToTarget,
        BuffToRandomTarget,
        BuffToMe,
        Custom,
    };

    enum class SkillLevelUpRestrictionType { Invalid, RegularSkill, FinalSkill };

    enum class Message {
        Invalid = -1,
        NormalAttack,
        ProjectileLaunch,
        Skill_Buff_Use,
        Skill_Projectile_Fire,
        Skill_Hit,
        AnimationEnd,
        SomethingAdded,
    };

    /// Whether a skill may reach the level: counts all points earned so far, not the free ones.
    static bool CheckSkillUpIsAvailable(SkillLevelUpRestrictionType restriction, int totalSkillPoint, int level);

    enum Identifier : int;  // of a skill class: see `data/SkillIdentifiers.h`
};
