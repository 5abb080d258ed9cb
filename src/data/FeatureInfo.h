#pragma once

#include <array>
#include <memory>

/// The upgrades that a hero buys with money of the match: five at first, and five more on each of two further tiers for
/// every first choice.
class FeatureInfo {
public:
    static constexpr int MAX_TYPE = 5;

    enum class FeatureType {
        AttackDamage,
        AbilityPower,
        HealthPoint,
        ManaPoint,
        MovementSpeed,
        CriticalHitRate,
        AttackSpeed,
        HPSteal,
        AmorPenetration,
        SkillVampiric,
        CooldownReduction,
        MagicPenetration,
        HealthRegen,
        Defense,
        MagicResist,
        ManaRegen,
    };

    struct Item {
        FeatureType type = FeatureType::AttackDamage;
        int value = 0;
        int cost = 0;
    };

    struct Type {
        std::array<Item, MAX_TYPE> item;
    };

    /// Null when there is no such table, and when it is damaged, which `isDamaged` then tells.
    static std::shared_ptr<const FeatureInfo> Load(bool* isDamaged = nullptr);

    // Indexes run from 0 to 4; null outside.
    const Item* GetFirst(int i) const;
    const Item* GetSecond(int firstIdx, int i) const;
    const Item* GetThird(int firstIdx, int i) const;
    const Item* GetItem(int step, int firstIdx, int i) const;  // of the third tier for steps other than 1 and 2

    Type step1;
    std::array<Type, MAX_TYPE> step2, step3;
};

void RegisterFeatureInfo();
