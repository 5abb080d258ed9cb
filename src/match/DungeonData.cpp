/*
 * Describes the dungeon tables to the engine by field name, from a ground point up to a whole
 * dungeon, which is the type DungeonManager reads its list into with ReadRecord.
 */
#include "match/DungeonData.h"

#include "engine/scene/Values.h"

template <>
struct engine::EnumNames<StageData::Event::Type> {
    using Type = StageData::Event::Type;
    // Pairs every event type with its text. The order follows the enum, whose numbers
    // DungeonManager::UpdateInfo takes from the server: 3 is coin.
    static constexpr std::pair<std::string_view, Type> all[] = {{"none", Type::none},         {"drop", Type::drop},
                                                                {"dropRate", Type::dropRate}, {"coin", Type::coin},
                                                                {"exp", Type::exp},           {"energy", Type::energy}};
};

void RegisterDungeonData() {
    engine::Describe<StageData::GroundPoint>("GroundPoint")
        .Fields<&StageData::GroundPoint::x, &StageData::GroundPoint::z>();
    engine::Describe<StageData::Event>("Event")
        .Fields<&StageData::Event::type, &StageData::Event::start, &StageData::Event::end>();
    // The parsed drops and their flag are left out, because getDrops builds them from dropItems on
    // first use.
    engine::Describe<StageData>("StageData")
        .Fields<&StageData::map, &StageData::energy, &StageData::ticket, &StageData::dropItems, &StageData::champStone,
                &StageData::exp, &StageData::coin, &StageData::isBoss, &StageData::clear, &StageData::restCount,
                &StageData::initCount, &StageData::spawn, &StageData::eventType, &StageData::waveList,
                &StageData::levelList, &StageData::eliteLevelList, &StageData::spawnList, &StageData::events>();
    engine::Describe<DungeonData>("DungeonData")
        .Fields<&DungeonData::code, &DungeonData::name, &DungeonData::desc, &DungeonData::day, &DungeonData::isOpen,
                &DungeonData::clear, &DungeonData::stageList>();
}
