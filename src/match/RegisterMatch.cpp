#include "match/RegisterMatch.h"

#include "data/EnumNames.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/Values.h"
#include "match/Dungeon.h"
#include "match/DungeonData.h"
#include "match/Loading.h"
#include "match/ZKScene_GamePlay.h"
#include "match/ZKStageInitializer.h"
#include "match/bosses/AbaddonScene.h"
#include "match/bosses/GargoyleScene.h"
#include "match/bosses/KhazhadScene.h"
#include "match/developer/AnimationTest.h"
#include "match/developer/Cheat.h"
#include "match/developer/Console.h"
#include "match/developer/EffectTestScene.h"

template <>
struct engine::EnumNames<StageData::Event::Type> {
    using Type = StageData::Event::Type;
    static constexpr std::pair<std::string_view, Type> all[] = {{"none", Type::none},         {"drop", Type::drop},
                                                                {"dropRate", Type::dropRate}, {"coin", Type::coin},
                                                                {"exp", Type::exp},           {"energy", Type::energy}};
};

static void RegisterDungeons() {
    using Point = StageData::GroundPoint;
    engine::Describe<Point>("GroundPoint").Fields<&Point::x, &Point::z>();
    using Event = StageData::Event;
    engine::Describe<Event>("Event").Fields<&Event::type, &Event::start, &Event::end>();
    using Stage = StageData;
    engine::Describe<Stage>("StageData")
        .Fields<&Stage::map, &Stage::energy, &Stage::ticket, &Stage::dropItems, &Stage::champStone, &Stage::exp,
                &Stage::coin, &Stage::isBoss, &Stage::clear, &Stage::restCount, &Stage::initCount, &Stage::spawn,
                &Stage::eventType, &Stage::waveList, &Stage::levelList, &Stage::spawnList, &Stage::events>();
    using Data = DungeonData;
    engine::Describe<Data>("DungeonData")
        .Fields<&Data::code, &Data::name, &Data::desc, &Data::day, &Data::isOpen, &Data::clear, &Data::stageList>();

    engine::Describe<Dungeon>("Dungeon")
        .Fields<&Dungeon::ambientLight, &Dungeon::sunLight, &Dungeon::sunTurn, &Dungeon::sky, &Dungeon::PositionA,
                &Dungeon::PositionB>();
    engine::Describe<AbaddonScene>("AbaddonScene");
    engine::Describe<GargoyleScene>("GargoyleScene");
    engine::Describe<KhazhadScene>("KhazhadScene");
}

static void RegisterDevelopers() {
    engine::Describe<Cheat>("Cheat");
    engine::Describe<Console>("Console").Operations<&Console::OnClick>();
    using Effects = EffectTestScene;
    engine::Describe<Effects>("EffectTestScene")
        .Fields<&Effects::effectPrefabs>()
        .Operations<&Effects::LoadCaching, &Effects::ShowEffect>();
    engine::Describe<AnimationTest>("AnimationTest").Fields<&AnimationTest::prefabs>();
}

void RegisterMatch() {
    RegisterDungeons();
    RegisterDevelopers();
    using Scene = ZKScene_GamePlay;
    engine::Describe<Scene>("ZKScene_GamePlay").Fields<&Scene::changeMinionFlag, &Scene::respawnTimeInterval>();

    engine::Describe<Loading>("Loading")
        .Fields<&Loading::panelLoading, &Loading::Players, &Loading::UserPanel, &Loading::ChampPortrait,
                &Loading::ChampName, &Loading::UserName, &Loading::LoadingLabel, &Loading::UserIcon, &Loading::TipLabel,
                &Loading::ProgressObj, &Loading::ProgressBar, &Loading::progressLabel>();

    using Start = ZKStageInitializer;
    engine::Describe<Start>("ZKStageInitializer")
        .Fields<&Start::gameMode, &Start::Dungeon, &Start::Stage, &Start::Level, &Start::Champ1, &Start::Champ2,
                &Start::Champ3, &Start::missionCode_High, &Start::missionCode_Middle, &Start::missionCode_Low,
                &Start::myForce, &Start::myCharacterForm, &Start::enemyCharacterForm>();
}
