/*
 * Builds a `ZKResInfo_UnitStatus` from each unit that `ReadUnits` delivers and adds it to the
 * table. All kinds get base stats, type bits and rewards; merchants and crystals go without growth
 * and skills, and heroes alone get AI and ratings. The lambda returns an empty string for an
 * accepted unit and the cause of the error otherwise. After a successful read the number of heroes
 * is published in `ZKGlobalData`.
 */
#include "data/UnitStatus.h"
#include "data/ZKGlobalData.h"
#include "data/ZKResInfo_UnitStatus.h"
#include "data/ZKResourceInfoLoader.h"

using Define = ZKGameDataDefine;
using UnitType = UnitStatus::Type;

// Merchants and crystals go without the physical attack bit. Monsters get the same bits as
// minions, so `typeInfo` alone can't tell these two apart. A number outside the cases ends as
// ENTITYTYPE_INVALID.
static uint32_t TypeBits(UnitType type) {
    switch (type) {
        case UnitType::Hero:
            return Define::ENTITYTYPE_HERO | Define::ENTITYTYPE_PHYSICAL_ATTACKTYPE;
        case UnitType::Minion:
        case UnitType::Monster:
            return Define::ENTITYTYPE_MINION | Define::ENTITYTYPE_PHYSICAL_ATTACKTYPE;
        case UnitType::Neutral:
            return Define::ENTITYTYPE_NEUTRAL | Define::ENTITYTYPE_PHYSICAL_ATTACKTYPE;
        case UnitType::Merchant:
            return Define::ENTITYTYPE_HEROITEM_SELLER;
        case UnitType::Crystal:
            return Define::ENTITYTYPE_STRUCTURE;
        case UnitType::Nexus:
        case UnitType::Tower:
            return Define::ENTITYTYPE_STRUCTURE | Define::ENTITYTYPE_PHYSICAL_ATTACKTYPE;
    }
    return Define::ENTITYTYPE_INVALID;
}

// Only monsters take their sight from the data. Minions, merchants and crystals see 6 far; heroes,
// neutrals, towers and nexuses reach the default of 9, as would a kind added to the enum later.
static float Sight(const UnitStatus& unit) {
    switch (unit.type) {
        case UnitType::Monster:
            return unit.status.Sight;
        case UnitType::Minion:
        case UnitType::Merchant:
        case UnitType::Crystal:
            return 6;
        default:
            return 9;
    }
}

/// What grows with the level too.
static void SetCommon(ZKStatusData& stats, const UnitStatus::state& from) {
    // Used for the stats at level 1 and again for the growth per level, so a stat belongs here
    // only if it has both. Speed, attack range and sight are set by `Read` on `status` alone.
    constexpr int part = ZKStatusData::VALUETYPE_CONSTANT;
    stats.SetLife(part, from.Health);
    stats.SetRegenerateLife(part, from.HealthRegen);
    stats.SetMagic(part, from.Mana);
    stats.SetRegenerateMagic(part, from.ManaRegen);
    stats.SetPhysicalDamage(part, from.AttackDamage);
    stats.SetPhysicalDefence(part, from.Armor);
    stats.SetMagicalDefence(part, from.MagicResist);
    stats.SetAttackSpeed(part, from.AttackSpeed);
}

/// Everything that merchants and crystals lack.
static void SetFull(ZKResInfo_UnitStatus& record, const UnitStatus& unit) {
    // For merchants and crystals this never runs, so their `lvUpStatus` stays as constructed and
    // their `skillInfo` stays null.
    SetCommon(record.lvUpStatus, unit.lvupStatus);
    record.skillInfo = unit.skillInfo;
    record.gradeHP = unit.gradeHP;
    record.gradeAD = unit.gradeAD;
    record.gradeAP = unit.gradeAP;
    record.levelHP = unit.levelHP;
    record.levelAD = unit.levelAD;
    record.levelAP = unit.levelAP;
}

bool ZKResInfoLoader_UnitStatus::Read(ZKResInfoTable_UnitStatus& table, const std::string& document,
                                      std::string& error) const {
    // Counted inside the lambda by reference, over the units of this one document.
    int heroes = 0;
    const bool isRead = ReadUnits(document, error, [&](const UnitStatus& unit) -> std::string {
        constexpr int part = ZKStatusData::VALUETYPE_CONSTANT;
        auto record = std::make_shared<ZKResInfo_UnitStatus>();
        record->entityCode = unit.code;
        record->Name = unit.name;
        record->typeInfo = TypeBits(unit.type);
        record->compensationExperience = unit.rewardExp;
        record->compensationMoney = unit.rewardGold;
        record->hasBossMusic = unit.hasBossMusic;
        SetCommon(record->status, unit.status);
        record->status.SetMoveSpeed(part, unit.status.MovementSpeed);
        record->status.SetAttackRange(part, unit.status.Range);
        record->status.SetSenseEnemyRange(part, Sight(unit));
        if (unit.type != UnitType::Merchant && unit.type != UnitType::Crystal) SetFull(*record, unit);
        // For other kinds `aiFeatureBuild` stays null and `summary` stays all zeros.
        if (unit.type == UnitType::Hero) {
            ++heroes;
            record->aiFeatureBuild = unit.aiFeature;
            record->summary = unit.summary;
        }
        if (const auto other = table.Find(unit.code)) return unit.name + " has the code of " + other->Name;
        table.Add(unit.code, std::move(record));
        return "";
    });
    // A failed read leaves the former count standing. A successful one replaces it instead of
    // adding to it.
    if (isRead) ZKGlobalData::Singleton()->maxChamp = heroes;
    return isRead;
}
