/*
 * Gives the engine the names and fields of a mission's records, from the parts up to the whole
 * mission that holds them in its lists.
 */
#include "data/MissionInfo.h"

#include "engine/scene/Values.h"

// C++ wants a specialization declared before anything instantiates the template for this type, so
// it stands above the descriptions.
template <>
struct engine::EnumNames<MissionInfo::Type> {
    using Type = MissionInfo::Type;
    // Each value of `Type` is paired with its name as text; a new value needs its own pair here.
    static constexpr std::pair<std::string_view, Type> all[] = {
        {"Practice", Type::Practice}, {"Campaign", Type::Campaign}, {"PvP", Type::PvP}, {"Custom", Type::Custom}};
};

// The name given to each record is a plain text next to the type, so renaming a struct doesn't
// change it.
void RegisterMissionInfo() {
    engine::Describe<MissionInfo::TurretInfo>("TurretInfo")
        .Fields<&MissionInfo::TurretInfo::tier, &MissionInfo::TurretInfo::code, &MissionInfo::TurretInfo::posIndex>();
    engine::Describe<MissionInfo::ForceInfo>("ForceInfo")
        .Fields<&MissionInfo::ForceInfo::oddWaveMinionCodeList, &MissionInfo::ForceInfo::evenWaveMinionCodeList,
                &MissionInfo::ForceInfo::turretInfoList>();
    engine::Describe<MissionInfo::NeutralUnitInfo>("NeutralUnitInfo")
        .Fields<&MissionInfo::NeutralUnitInfo::code, &MissionInfo::NeutralUnitInfo::posIndex,
                &MissionInfo::NeutralUnitInfo::respawnTime, &MissionInfo::NeutralUnitInfo::group>();
    engine::Describe<MissionInfo>("MissionInfo")
        .Fields<&MissionInfo::type, &MissionInfo::name, &MissionInfo::code, &MissionInfo::mapCode,
                &MissionInfo::startMoney, &MissionInfo::entkingSpawnTime, &MissionInfo::entkingRewpawnTime,
                &MissionInfo::minionSpawnTime, &MissionInfo::minionRespawnTime, &MissionInfo::forceInfo,
                &MissionInfo::neutralUnitInfoList>();
}
