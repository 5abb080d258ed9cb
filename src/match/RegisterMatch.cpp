#include "match/RegisterMatch.h"

#include "data/EnumNames.h"
#include "engine/Values.h"
#include "engine/Widgets.h"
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
    engine::Describe<Point>("GroundPoint").Field<&Point::x>("x").Field<&Point::z>("z");
    using Event = StageData::Event;
    engine::Describe<Event>("Event").Field<&Event::type>("type").Field<&Event::start>("start").Field<&Event::end>(
        "end");
    using Stage = StageData;
    engine::Describe<Stage>("StageData")
        .Field<&Stage::map>("map")
        .Field<&Stage::energy>("energy")
        .Field<&Stage::ticket>("ticket")
        .Field<&Stage::dropItems>("dropItems")
        .Field<&Stage::champStone>("champStone")
        .Field<&Stage::exp>("exp")
        .Field<&Stage::coin>("coin")
        .Field<&Stage::isBoss>("isBoss")
        .Field<&Stage::clear>("clear")
        .Field<&Stage::restCount>("restCount")
        .Field<&Stage::initCount>("initCount")
        .Field<&Stage::spawn>("spawn")
        .Field<&Stage::eventType>("eventType")
        .Field<&Stage::waveList>("waveList")
        .Field<&Stage::levelList>("levelList")
        .Field<&Stage::spawnList>("spawnList")
        .Field<&Stage::events>("events");
    using Data = DungeonData;
    engine::Describe<Data>("DungeonData")
        .Field<&Data::code>("code")
        .Field<&Data::name>("name")
        .Field<&Data::desc>("desc")
        .Field<&Data::day>("day")
        .Field<&Data::isOpen>("isOpen")
        .Field<&Data::clear>("clear")
        .Field<&Data::stageList>("stageList");

    engine::Describe<Dungeon>("Dungeon")
        .Field<&Dungeon::ambientLight>("ambientLight")
        .Field<&Dungeon::sunLight>("sunLight")
        .Field<&Dungeon::sunTurn>("sunTurn")
        .Field<&Dungeon::sky>("sky")
        .Field<&Dungeon::PositionA>("PositionA")
        .Field<&Dungeon::PositionB>("PositionB");
    engine::Describe<AbaddonScene>("AbaddonScene");
    engine::Describe<GargoyleScene>("GargoyleScene");
    engine::Describe<KhazhadScene>("KhazhadScene");
}

static void RegisterDevelopers() {
    engine::Describe<Cheat>("Cheat");
    engine::Describe<Console>("Console").Operation<&Console::OnClick>("OnClick");
    using Effects = EffectTestScene;
    engine::Describe<Effects>("EffectTestScene")
        .Field<&Effects::effectPrefabs>("effectPrefabs")
        .Operation<&Effects::LoadCaching>("LoadCaching")
        .Operation<&Effects::ShowEffect>("ShowEffect");
    engine::Describe<AnimationTest>("AnimationTest").Field<&AnimationTest::prefabs>("prefabs");
}

void RegisterMatch() {
    RegisterDungeons();
    RegisterDevelopers();
    using Scene = ZKScene_GamePlay;
    engine::Describe<Scene>("ZKScene_GamePlay")
        .Field<&Scene::changeMinionFlag>("changeMinionFlag")
        .Field<&Scene::respawnTimeInterval>("respawnTimeInterval");

    engine::Describe<Loading>("Loading")
        .Field<&Loading::panelLoading>("panelLoading")
        .Field<&Loading::Players>("Players")
        .Field<&Loading::UserPanel>("UserPanel")
        .Field<&Loading::ChampPortrait>("ChampPortrait")
        .Field<&Loading::ChampName>("ChampName")
        .Field<&Loading::UserName>("UserName")
        .Field<&Loading::LoadingLabel>("LoadingLabel")
        .Field<&Loading::UserIcon>("UserIcon")
        .Field<&Loading::TipLabel>("TipLabel")
        .Field<&Loading::ProgressObj>("ProgressObj")
        .Field<&Loading::ProgressBar>("ProgressBar")
        .Field<&Loading::progressLabel>("progressLabel");

    using Start = ZKStageInitializer;
    engine::Describe<Start>("ZKStageInitializer")
        .Field<&Start::gameMode>("gameMode")
        .Field<&Start::Dungeon>("Dungeon")
        .Field<&Start::Stage>("Stage")
        .Field<&Start::Level>("Level")
        .Field<&Start::Champ1>("Champ1")
        .Field<&Start::Champ2>("Champ2")
        .Field<&Start::Champ3>("Champ3")
        .Field<&Start::missionCode_High>("missionCode_High")
        .Field<&Start::missionCode_Middle>("missionCode_Middle")
        .Field<&Start::missionCode_Low>("missionCode_Low")
        .Field<&Start::myForce>("myForce")
        .Field<&Start::myCharacterForm>("myCharacterForm")
        .Field<&Start::enemyCharacterForm>("enemyCharacterForm");
}
