#include "data/UnitStatus.h"

#include "engine/scene/Values.h"

template <>
struct engine::EnumNames<UnitStatus::Type> {
    using Type = UnitStatus::Type;
    static constexpr std::pair<std::string_view, Type> all[] = {
        {"Hero", Type::Hero},         {"Minion", Type::Minion},   {"Neutral", Type::Neutral},
        {"Merchant", Type::Merchant}, {"Crystal", Type::Crystal}, {"Monster", Type::Monster},
        {"Nexus", Type::Nexus},       {"Tower", Type::Tower}};
};

void RegisterUnitStatus() {
    engine::Describe<UnitStatus::state>("state")
        .Fields<&UnitStatus::state::Health, &UnitStatus::state::HealthRegen, &UnitStatus::state::Mana,
                &UnitStatus::state::ManaRegen, &UnitStatus::state::AttackDamage, &UnitStatus::state::Armor,
                &UnitStatus::state::MagicResist, &UnitStatus::state::AttackSpeed, &UnitStatus::state::MovementSpeed,
                &UnitStatus::state::Range, &UnitStatus::state::Sight, &UnitStatus::state::Exp>();
    engine::Describe<UnitStatus>("UnitStatus")
        .Fields<&UnitStatus::type, &UnitStatus::name, &UnitStatus::code, &UnitStatus::maxLevel, &UnitStatus::rewardExp,
                &UnitStatus::rewardGold, &UnitStatus::status, &UnitStatus::lvupStatus, &UnitStatus::gradeHP,
                &UnitStatus::gradeAD, &UnitStatus::gradeAP, &UnitStatus::levelHP, &UnitStatus::levelAD,
                &UnitStatus::levelAP, &UnitStatus::formCode, &UnitStatus::linkedPrefabID, &UnitStatus::ai,
                &UnitStatus::art, &UnitStatus::skillInfo, &UnitStatus::aiFeature>();
}
