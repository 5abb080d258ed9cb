/*
 * Feeds small XML texts to the loaders of the settings, templates, maps, missions and upgrades,
 * and checks what they store and what they say about damaged input. Settings go into the global
 * game data, while templates, maps and missions fill tables that belong to the fixture. The
 * fixture hooks the log and gathers its lines in one string, which Fails searches after each
 * refused text. A load reports failure by returning false, and the log holds the reason.
 */
#include <gtest/gtest.h>

#include "data/FeatureInfo.h"
#include "data/GameTerms.h"
#include "data/RegisterData.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKResInfo_CachePrefab.h"
#include "data/ZKResInfo_Mission.h"
#include "data/ZKResInfo_TerrainMap.h"
#include "data/ZKResourceInfoLoader.h"
#include "engine/base/Log.h"
#include "support/TestContent.h"

/// Texts of single tables, read by their loaders.
struct TablesTest : testing::Test {
    TablesTest() {
        ZKBuildOptionDefine::useEncrypt = false;
        RegisterData();
        engine::Log::SetDebugLines(true);
        // The hook keeps a pointer to this fixture, so the destructor has to take it out before
        // log is gone.
        engine::Log::SetHook([this](const engine::LogEntry& entry) { log += entry.text + "\n"; });
    }
    ~TablesTest() override {
        engine::Log::SetHook(nullptr);
        engine::Log::SetDebugLines(false);
    }

    bool LoadSettings(const std::string& text) { return loader.infoLoader_GlobalSettings.LoadWithTextAsset(text); }
    bool LoadTemplates(const std::string& text) {
        return loader.infoLoader_CachePrefab.LoadWithTextAsset(text, &templates);
    }
    bool LoadMaps(const std::string& text) { return loader.infoLoader_TerrainMap.LoadWithTextAsset(text, &maps); }
    bool LoadMissions(const std::string& text) { return loader.infoLoader_Mission.LoadWithTextAsset(text, &missions); }
    static const ZKGameDataDefine::Settings& Settings() { return ZKGlobalData::Singleton()->gameData->settings; }

    struct Damage {
        std::string text, line;  // what is in the file, and what the log says to it
    };
    // Each case has to be refused and to leave a log that contains the given piece. The log is
    // cleared before each load so that a message of one case cannot satisfy the next. The checks
    // are EXPECTs, so one bad case does not hide those after it.
    template <class Load>
    void Fails(const std::vector<Damage>& cases, const Load& load) {
        for (const auto& [text, line] : cases) {
            log.clear();
            EXPECT_FALSE(load(text)) << line;
            EXPECT_NE(log.find(line), log.npos) << "expected " << line << ", found " << log;
        }
    }

    // An upgrades file whose step1 is never closed. It is given at the plain path and not in the
    // Encrypt folder, and the last test needs both facts.
    TestContent content{{"Base/DataScript/FeatureData.xml", "<FeatureInfo><step1>"}};
    const ZKResourceInfoLoader& loader = *ZKResourceInfoLoader::Singleton();
    ZKResInfoTable_CachePrefab templates;
    ZKResInfoTable_TerrainMap maps;
    ZKResInfoTable_Mission missions;
    std::string log;
};

TEST_F(TablesTest, SettingsStandAnywhereAndTheLastCounts) {
    ASSERT_TRUE(LoadSettings("<GameStatus/>"));
    EXPECT_EQ(Settings().enableGetExperienceLengthForMinionSQR2, 0);
    // Known names are found at any depth, spaces around a number are dropped, and unknown names
    // are passed over. Where a name comes twice the later one wins: TapSenseRange_Land is 7, and
    // InPlayMoneyMax is 99999 in spite of the earlier -5.
    ASSERT_TRUE(LoadSettings(R"(<GameStatus> <Other>1</Other>
        <a><b><ClientLevelMax> 14 </ClientLevelMax></b></a> <TapSenseRange_Land>5</TapSenseRange_Land>
        <EnableGetExperienceLengthForMinion>12.5</EnableGetExperienceLengthForMinion>
        <InPlayMoneyMax>-5</InPlayMoneyMax> <GameMoneyMax>3000000000</GameMoneyMax>
        <ChampRewardGold>300.9</ChampRewardGold> <ChampRewardEXP>-2.5</ChampRewardEXP>
        <GainInPlayMoneyPerTick>-1</GainInPlayMoneyPerTick> <TapSenseRange_Land>7</TapSenseRange_Land>
        <InPlayMoneyMax>99999</InPlayMoneyMax> <GameCashMax>-5</GameCashMax> </GameStatus>)"));
    EXPECT_EQ(Settings().clientLevelMax, 14);
    EXPECT_EQ(Settings().tapSenseRangeLand, 7);
    // The file gives a length and the settings keep its square: 12.5 * 12.5 = 156.25.
    EXPECT_EQ(Settings().enableGetExperienceLengthForMinionSQR2, 156.25f);
    EXPECT_EQ(Settings().inPlayMoneyRealMax, 99999.0f);
    // Numbers outside the range are moved to its nearest end here, 3000000000 to the greatest int
    // and -5 to 0. Fractions are cut toward zero, so 300.9 becomes 300 and -2.5 becomes -2.
    EXPECT_EQ(Settings().gameMoneyMax, 2147483647);
    EXPECT_EQ(Settings().GAME_CASH_MAX, 0);
    EXPECT_EQ(Settings().champRewardGold, 300);
    EXPECT_EQ(Settings().champRewardEXP, -2);
    EXPECT_EQ(Settings().gainInPlayMoneyPerTick, 0);

    // Other settings refuse what does not fit instead of moving it: 128, 40000 and 3e9 each fail
    // the load. A child element in place of a number, an unclosed element and an empty text fail
    // as well.
    Fails({{"<a>\n<ClientLevelMax>128</ClientLevelMax></a>", "GlobalSettings.xml: line 2: ClientLevelMax cannot be"},
           {"<a><TapSenseRange_Object>40000</TapSenseRange_Object></a>", "TapSenseRange_Object cannot be \"40000\""},
           {"<a><ChampRewardGold>3e9</ChampRewardGold></a>", "out of range"},
           {"<a><CameraZoomSpeed><b>1</b></CameraZoomSpeed></a>", "CameraZoomSpeed cannot be \"<b>1</b>\""},
           {"<a><CameraZoomSpeed>1</a>", "line 1: "},
           {"", "there is no element"}},
          [this](const std::string& text) { return LoadSettings(text); });
    EXPECT_EQ(Settings().clientLevelMax, 14) << "a failed load publishes nothing";
}

TEST_F(TablesTest, OfTemplatesWithOneCodeTheFirstCounts) {
    // Four Data elements give two entries. A and B share a code, and A comes first; C and the
    // empty one have no code and both count as -1. The order of the fields inside an element does
    // not matter, nor does the Group around it.
    ASSERT_TRUE(LoadTemplates(R"(<Templates>
        <Data><DEFCode> 20000002 </DEFCode><FilePath>A</FilePath></Data> <Data><FilePath>C</FilePath></Data>
        <Group><Data><FilePath>B</FilePath><DEFCode>20000002</DEFCode></Data></Group> <Data/></Templates>)"));
    EXPECT_EQ(templates.contResourceInfo.size(), 2u);
    EXPECT_EQ(templates.Find(20000002)->filePath, "A");
    EXPECT_EQ(templates.Find(-1)->filePath, "C");
    Fails({{"<a>\n\n<Data><DEFCode>2O</DEFCode></Data></a>", "CachePrefab.xml: line 3: DEFCode cannot be \"2O\""}},
          [this](const std::string& text) { return LoadTemplates(text); });
}

TEST_F(TablesTest, MapsTakeNumberedElementsInOrder) {
    // The number in an element's name decides its place, not the order in the file, so Route2 may
    // come before Route1. Size gives the length of the list, and places that no element fills stay
    // empty.
    ASSERT_TRUE(LoadMaps(R"(<Maps><Data>
        <DEFCode>7</DEFCode> <Name>Arena</Name> <AppSceneFileName>Stage1</AppSceneFileName>
        <TileMapData><FilePath>Tiles</FilePath><Row>100</Row><Column>250</Column></TileMapData>
        <RouteInformation>
            <RouteList Size="3" AvailableForce="Blue">
                <Route0><Path Type="Minion_Attack" Size="2"><Point0>A</Point0><Point1>B</Point1></Path></Route0>
                <Route2/> <Route1><Path Type="Hero_Attack" Size="0"/></Route1>
            </RouteList>
            <RouteList Size="2" AvailableForce="Neutral"><Route0/></RouteList>
            <RouteList Size="0" AvailableForce="Red"><Route0/></RouteList>
        </RouteInformation>
        <Base>
            <PositionObject>Positions</PositionObject>
            <Direction Force="Neutral"><PositionObject>Wrong</PositionObject><Citadel>Wrong</Citadel></Direction>
            <Direction Force="Red">
                <Citadel>Castle</Citadel> <Hero>Start</Hero> <HeroItemSellerRotation>-90.5</HeroItemSellerRotation>
                <SpawnMinion Size="3">
                    <SpawnMinion0><PositionObject>Gate</PositionObject><TargetRoute>1</TargetRoute></SpawnMinion0>
                </SpawnMinion>
                <Turret Size="2"><Turret0>T0</Turret0><Turret1>T1</Turret1></Turret>
            </Direction>
        </Base>
        <NeutralUnitInfoList Size="2">
            <NeutralUnitInfo0><Rotation>45</Rotation><PositionObject>Camp</PositionObject></NeutralUnitInfo0>
        </NeutralUnitInfoList>
        </Data> <Data/></Maps>)"))
        << log;
    const auto map = maps.Find(7);
    ASSERT_TRUE(map && maps.Find(-1));
    EXPECT_EQ(map->stageName, "Stage1");
    EXPECT_EQ(map->tileMapDataPath, "Tiles");
    EXPECT_EQ(map->tileColumnCount, 250);
    EXPECT_EQ(map->positionObjectName, "Positions");
    // Blue has no Direction, and the one for Neutral is passed over together with its Wrong names.
    EXPECT_FALSE(map->GetBaseInfo(GameTerms::Blue) || map->GetBaseInfo(GameTerms::Neutral));

    EXPECT_EQ(map->GetRouteSize(GameTerms::Blue), 3);
    ASSERT_TRUE(map->GetRoute(GameTerms::Blue, 0) && map->GetRoute(GameTerms::Blue, 1));
    // Route2 holds no Path and 3 is past the end, yet GetRouteSize still says 3. Whoever walks the
    // routes has to expect null among them.
    EXPECT_FALSE(map->GetRoute(GameTerms::Blue, 2) || map->GetRoute(GameTerms::Blue, 3));
    const auto path = map->GetRoute(GameTerms::Blue, 0)->GetPath(0);
    EXPECT_EQ(path->pathNameList, (std::vector<std::string>{"A", "B"}));
    EXPECT_EQ(path->pathNodeList.size(), 2u);
    EXPECT_EQ(map->GetRoute(GameTerms::Blue, 1)->GetPath(0)->useType, ZKPathData::Hero_Attack);
    // A route list of Size 0 does not fail the map, even with a Route0 inside. The log tells that
    // no routes were made for the side.
    EXPECT_EQ(map->GetRouteSize(GameTerms::Red), 0);
    EXPECT_NE(log.find("Red에 대하여 행로(way route) 목록을 생성하지 못함"), log.npos);

    const ZKResInfo_TerrainMap::Base* base = map->GetBaseInfo(GameTerms::Red);
    ASSERT_TRUE(base);
    EXPECT_EQ(base->ForceCode(), GameTerms::Red);
    EXPECT_EQ(base->posCitadelName, "Castle");
    EXPECT_EQ(base->heroItemSellerSpawnningAxisZ, -90.5f);
    ASSERT_EQ(base->contSpawnMinionInfo.size(), 3u);
    EXPECT_EQ(base->contSpawnMinionInfo[0]->idxTargetRoute, 1);
    EXPECT_FALSE(base->contSpawnMinionInfo[1] || base->contSpawnMinionInfo[2]);
    EXPECT_EQ(base->contSpawnTurretInfo, (std::vector<std::string>{"T0", "T1"}));
    ASSERT_EQ(map->contNeutralUnitInfo.size(), 2u);
    EXPECT_EQ(map->contNeutralUnitInfo[0].positionName, "Camp");
    EXPECT_EQ(map->contNeutralUnitInfo[0].startDegree_Y, 45);
}

TEST_F(TablesTest, DamagedMapsFail) {
    const auto data = [](const std::string& inside) { return "<Maps>\n<Data>" + inside + "</Data></Maps>"; };
    const auto route = [&](const std::string& path) {
        return data("<RouteInformation><RouteList Size=\"1\" AvailableForce=\"Red\"><Route0>" + path +
                    "</Route0></RouteList></RouteInformation>");
    };
    const auto base = [&](const std::string& inside) {
        return data("<Base><Direction Force=\"Red\">" + inside + "</Direction></Base>");
    };
    ASSERT_TRUE(LoadMaps(data("<DEFCode>3</DEFCode>")));
    // Size may be from 0 to 1000, and a numbered element needs a number below it: with Size 1
    // there is room for Point0 but not for Point1. Map codes have to be unique, unlike template
    // codes, and two maps without a code clash because both get -1.
    Fails({{"<a>\n<Data/>\n<Data/></a>", "TerrainMap.xml: line 3: there is another map with the code -1"},
           {data("<DEFCode>x</DEFCode>"), "line 2: DEFCode cannot be \"x\""},
           {data("<RouteInformation><RouteList Size=\"1\" AvailableForce=\"Green\"/></RouteInformation>"), "\"Green\""},
           {data("<RouteInformation><RouteList AvailableForce=\"Red\"/></RouteInformation>"), "no attribute \"Size\""},
           {route("<Path Type=\"Attack\" Size=\"1\"/>"), "Type cannot be \"Attack\""},
           {route("<Path Type=\"Hero_Attack\" Size=\"1\"><Point0/><Point1/></Path>"), "Point1 has no place in Size 1"},
           {route("<Path Type=\"Hero_Attack\" Size=\"-1\"><Point0/></Path>"), "Point0 has no place"},
           {route("<Path Type=\"Hero_Attack\" Size=\"1001\"/>"), "Size 1001 is above 1000"},
           {base("<SpawnMinion Size=\"-1\"/>"), "Size -1 is below 0"},
           {base("<SpawnMinion Size=\"0\"><SpawnMinion0/></SpawnMinion>"), "SpawnMinion0 has no place"},
           {base("<Turret Size=\"1\"><Turret0/><Turret1/></Turret>"), "Turret1 has no place"},
           {base("<Turret Size=\"2000000000\"/>"), "is above 1000"},
           {data("<NeutralUnitInfoList Size=\"0\"><NeutralUnitInfo0/></NeutralUnitInfoList>"), "has no place"}},
          [this](const std::string& text) { return LoadMaps(text); });
}

TEST_F(TablesTest, MissionsGiveEachSideItsMinionsAndTurrets) {
    // The order of the ForceInfo elements gives the side, first blue and then red. The times for
    // minions stand in the mission itself and are passed on to the info of the side.
    ASSERT_TRUE(LoadMissions(R"(<ArrayOfMissionInfo>
        <MissionInfo><code>5</code><name>Arena</name><mapCode>100</mapCode><startMoney>550</startMoney>
            <minionSpawnTime>12</minionSpawnTime><minionRespawnTime>25</minionRespawnTime>
            <forceInfo>
                <ForceInfo><oddWaveMinionCodeList><unsignedInt>8</unsignedInt><unsignedInt>9</unsignedInt></oddWaveMinionCodeList>
                    <turretInfoList><TurretInfo><tier>1</tier></TurretInfo><TurretInfo><tier>3</tier><code>4</code>
                    <posIndex>6</posIndex></TurretInfo><TurretInfo><tier>2</tier></TurretInfo></turretInfoList></ForceInfo>
                <ForceInfo/>
            </forceInfo>
            <neutralUnitInfoList><NeutralUnitInfo><code>9</code><posIndex>2</posIndex><respawnTime>60</respawnTime>
                <group>1</group></NeutralUnitInfo></neutralUnitInfoList>
        </MissionInfo><MissionInfo><code>6</code></MissionInfo></ArrayOfMissionInfo>)"))
        << log;
    const auto mission = missions.Find(5);
    EXPECT_EQ(mission->linkedMapCode, 100);
    EXPECT_EQ(mission->givenMoneyAtStarted, 550.0f);
    const auto& blue = mission->GetSpawningInfo(GameTerms::Blue);
    EXPECT_EQ(blue.forceCode, GameTerms::Blue);
    EXPECT_EQ(blue.time_WaitForSpawnMinion, 12);
    EXPECT_EQ(blue.spawningTimeInterval, 25);
    EXPECT_EQ(blue.oddWaveList, (std::vector<uint32_t>{8, 9}));
    // The citadel comes one tier after the highest turret: the tiers 1, 3 and 2 give 4. Red has no
    // turrets and gets 1.
    EXPECT_EQ(blue.turretArrangementInfo.citadelTier, 4);
    EXPECT_EQ(blue.turretArrangementInfo.contArrangementInfo[1].idxPosition, 6);
    // Asking for Neutral gives red's info here, not null as GetBaseInfo does for maps.
    EXPECT_EQ(mission->GetSpawningInfo(GameTerms::Neutral).forceCode, GameTerms::Red);
    EXPECT_EQ(mission->GetSpawningInfo(GameTerms::Red).turretArrangementInfo.citadelTier, 1);
    ASSERT_EQ(mission->contNeutralUnit.size(), 1u);
    EXPECT_EQ(mission->contNeutralUnit[0].idxPositionObject, 2);
    EXPECT_EQ(mission->contNeutralUnit[0].rouletteType, ZKUtility::RouletteType::Random);
    EXPECT_TRUE(missions.Find(6)->GetSpawningInfo(GameTerms::Blue).oddWaveList.empty()) << "without forceInfo";

    const auto table = [](const std::string& inside) {
        return "<ArrayOfMissionInfo>\n" + inside + "</ArrayOfMissionInfo>";
    };
    // A mission may leave out forceInfo, as mission 6 above does, but if it is there it needs an
    // entry for both sides. The root's name counts here too, whereas settings, templates and maps
    // read on under a root called a.
    Fails({{table("<MissionInfo><name>A</name><forceInfo><ForceInfo/></forceInfo></MissionInfo>"),
            "Mission2.xml: line 2: A has no forceInfo for each side"},
           {table("<MissionInfo/>\n<MissionInfo><name>B</name></MissionInfo>"),
            "line 3: B has the code of another mission"},
           {table("<MissionInfo><type>pvp</type></MissionInfo>"), "type cannot be \"pvp\""},
           {table("<MissionInfo><code>-1</code></MissionInfo>"), "code cannot be \"-1\""},
           {"<Missions/>", "expected \"ArrayOfMissionInfo\", found \"Missions\""}},
          [this](const std::string& text) {
              // Missions left from an earlier load could be met as holders of the same code and
              // bring up the wrong message.
              missions.contResourceInfo.clear();
              return LoadMissions(text);
          });
}

TEST_F(TablesTest, DamagedUpgradesAreNotTakenForMissingOnes) {
    // Load returns false for a damaged file and for a missing one; isDamaged tells them apart.
    bool isDamaged = false;
    EXPECT_FALSE(FeatureInfo::Load(&isDamaged));
    EXPECT_TRUE(isDamaged);
    EXPECT_NE(log.find("FeatureData.xml: line 1: element \"step1\" is not closed"), log.npos) << log;

    isDamaged = false;
    // The loader now looks in the Encrypt folder, where the test content has no file, so this load
    // stands for a missing one.
    ZKBuildOptionDefine::useEncrypt = true;
    EXPECT_FALSE(FeatureInfo::Load(&isDamaged));
    EXPECT_FALSE(isDamaged);
    EXPECT_NE(log.find("Cannot find Base/DataScript/Encrypt/FeatureData"), log.npos) << log;
}
