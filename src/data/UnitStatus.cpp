/*
 * Reads a document of units into records and hands them, with the table's `add`, to
 * `AddTableRecords`. `ReadUnits` keeps the parsed list after a first success, so that a second
 * call with the same text fills its table without parsing again; the list serves for one reuse.
 * The name table and `RegisterUnitStatus` tell the engine which names and fields belong to
 * `UnitStatus`.
 */
#include "data/UnitStatus.h"

#include <utility>
#include <vector>

#include "data/TableRecords.h"
#include "engine/base/Ref.h"
#include "engine/scene/Values.h"

template <>
struct engine::EnumNames<UnitStatus::Type> {
    using Type = UnitStatus::Type;
    static constexpr std::pair<std::string_view, Type> all[] = {
        {"Hero", Type::Hero},         {"Minion", Type::Minion},   {"Neutral", Type::Neutral},
        {"Merchant", Type::Merchant}, {"Crystal", Type::Crystal}, {"Monster", Type::Monster},
        {"Nexus", Type::Nexus},       {"Tower", Type::Tower}};
};

bool ReadUnits(const std::string& document, std::string& error,
               const std::function<std::string(const UnitStatus&)>& add) {
    struct File {
        std::string document;
        std::vector<UnitStatus> units;
    };
    static engine::Single<File> firstRead;
    // Taking the list out leaves the store empty, so neither a failed read nor a second one keeps
    // anything. Successful calls with the same text thus alternate: parse, reuse, parse.
    File file = std::exchange(*firstRead, {});
    // An empty list never counts as a first read: a document without units is parsed at each call.
    const bool isSecond = !file.units.empty() && file.document == document;
    if (!isSecond) {
        // Also drops units taken over from a different document.
        file = {document, {}};
        if (!engine::ReadRecord(document, file.units, &error)) return false;
    }
    if (!AddTableRecords(document, file.units, error, add)) return false;
    if (!isSecond) *firstRead = std::move(file);
    return true;
}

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
                &UnitStatus::levelAP, &UnitStatus::summary, &UnitStatus::hasBossMusic, &UnitStatus::formCode,
                &UnitStatus::linkedPrefabID, &UnitStatus::ai, &UnitStatus::art, &UnitStatus::skillInfo,
                &UnitStatus::aiFeature>();
}
