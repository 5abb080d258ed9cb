#pragma once

/// The primitive modifiers of units: control states and changes of one stat.
struct ZKBasisBuffDefine {
    enum Type : int {
        Invalid = -1,
        // Control states, counted.
        Stunned,
        CannotUseSkill,
        AvoidColliding,
        Invincible,
        ImmuneToPhysicalDamage,
        ImmuneToMagicalDamage,
        OpticalInvisibility,
        ReflectPhysicalDamage,
        ThreeHitsDyingDesease,
        Silence,
        Vampiric,
        Hide,
        Sign,
        Overlap,
        LightningClub,
        MaxControlCount,
        // Stat modifiers, summed.
        ChangeHealthPoint,
        ChangeMagicPoint,
        ChangeIntelligence,
        ChangeAttackSpeed,
        ChangePhysicalDefence,
        ChangeMagicalDefence,
        ChangeMoveSpeed,
        ChangeLucky,
        ChangeCritical,
        ChangeFlee,
        ChangeHPRecoveryRate,
        ChangeMPRecoveryRate,
        ChangePhysicalDamage,
        ChangeMagicalDamage,
        ChangeConcentration,
        ChangeAttackRange,
    };

    /// How a stat modifier's value counts; only `AddConstant` and `AddPercent` change anything.
    enum class ValueType {
        Invalid = -1,
        OnOff,
        AddConstant,
        AddPercent,
        StaticAbility,
        StaticConstant,
        StaticPercent,
        DeterminedCalculation,
    };
};
