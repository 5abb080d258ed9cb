/*
 * Exercises the game manager inside a headless game that has just a handful of XML texts for
 * content. The fixture registers two prefab codes, and the tests ask the manager for templates,
 * lead it between scenes, or feed it log lines and analytics calls. Scene changes and log entries
 * are judged after frames have been run, so a test acts, runs the app and then looks. Much of the
 * state lies in singletons and static options, which is why tests set the values they depend on
 * first.
 */
#include "match/ZKGameManager.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "RegisterRooms.h"
#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKResInfo_CachePrefab.h"
#include "engine/base/Log.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/Scene.h"
#include "engine/system/Services.h"
#include "support/TestContent.h"
#include "ui/MessageBox.h"

namespace {

struct GameManagerTest : testing::Test {
    TestContent content{{"Scenes/Title.xml", "<Scene/>"},
                        {"Scenes/Lobby2020.xml", "<Scene/>"},
                        {"Unit/Golem.xml", "<Object name='Golem'/>"},
                        {"MessageBox.xml",
                         "<Sprite name='MessageBox'><MessageBox descLabel='Part' waiting='Part' button2='Part'/>"
                         "<Label name='Part'><Sprite/><Button/></Label></Sprite>"}};
    // Members are built in this order, so the manager is fetched once the content and its app
    // exist.
    ZKGameManager* root = ZKGameManager::Singleton();

    GameManagerTest() {
        RegisterRooms();
        const auto& table = ResourceInfoManager::Singleton()->infoTable_CachePrefab;
        table->Add(10000001, std::make_shared<ZKResInfo_CachePrefab>(10000001, "Unit/Golem"));
        // A code that is in the table although content holds no such file; this differs from a
        // code the table does not know.
        table->Add(10000002, std::make_shared<ZKResInfo_CachePrefab>(10000002, "Unit/Nobody"));
    }
    // One frame is enough for a requested scene to become the current one.
    std::string SceneAfterFrame() {
        content.app.Run(1, 0.02f);
        return engine::Scene::Current()->name;
    }
    // Compares whole messages, so "Analytics: user " does not match "Analytics: user Mina".
    int CountMessages(const std::string& text) const {
        return static_cast<int>(std::count_if(root->debugMsgList.begin(), root->debugMsgList.end(),
                                              [&](const auto& entry) { return entry.message == text; }));
    }
};

}  // namespace

TEST_F(GameManagerTest, NamesOfTemplatesAreWithoutFolders) {
    // The name is what follows the last slash of either kind; a path ending in one gives an empty
    // name.
    const std::pair<const char*, const char*> names[] = {{"A/B/C", "C"}, {"A\\C", "C"}, {"A/", ""}, {"C", "C"}};
    for (const auto& [path, name] : names)
        EXPECT_EQ(ZKGameManager::GetPrefabName(path), name);
}

TEST_F(GameManagerTest, TemplatesComeByCode) {
    const engine::Object* golem = root->LoadPrefab(10000001);
    ASSERT_TRUE(golem);
    EXPECT_EQ(golem->name, "Golem");
    // The first golem still exists here, so a second load must have made another object.
    EXPECT_NE(root->LoadPrefab(10000001), golem);
    // Emptied first, so that the size counts just the two calls below: the code without a file
    // adds nothing, which leaves 1.
    root->RemoveAllCachePrefab();
    root->AddCachePrefab(10000001);
    root->AddCachePrefab(10000002);
    EXPECT_EQ(root->contCachePrefab.size(), 1u);

    // Codes unknown to the table answer null quietly: no box is open afterwards for Close() to
    // find.
    EXPECT_EQ(root->LoadPrefab(9999999), nullptr);
    EXPECT_EQ(root->LoadPrefab(10000003), nullptr);
    EXPECT_FALSE(MessageBox::Close());
    engine::Object::Make("UI Root")->Add<engine::Root>();
    EXPECT_EQ(root->LoadPrefab(10000002), nullptr);
    EXPECT_FALSE(content.app.Quitting());
    EXPECT_TRUE(MessageBox::Close());  // a game whose files are missing ends with its notice
    EXPECT_TRUE(content.app.Quitting());
}

TEST_F(GameManagerTest, LeadsToTheLobbyAndBackToTheTitle) {
    GameInfo::Singleton()->mode = GameInfo::Mode::NormalMatch;
    // A won result, so that the -2 read later can only be the reset on the way to the lobby.
    GameInfo::Singleton()->result.victory = 1;
    ZKGlobalData::Singleton()->isStartedFromIntro = true;
    root->ReturnToLobby(true);
    EXPECT_FALSE(MessageBox::IsLock());
    EXPECT_EQ(SceneAfterFrame(), "Lobby2020");
    EXPECT_EQ(GameInfo::Singleton()->result.victory, -2);
    EXPECT_EQ(GameInfo::Singleton()->mode, GameInfo::Mode::NormalMatch);

    MyInfo::Singleton()->ruby = 5;
    root->Restart();
    EXPECT_EQ(SceneAfterFrame(), "Title");
    EXPECT_EQ(MyInfo::Singleton()->ruby, 0);
    // The manager outlives the restart, so pointers to it stay good across scenes.
    EXPECT_EQ(ZKGameManager::Singleton(), root);
}

TEST_F(GameManagerTest, KeepsTheLogForDevelopersAndRepeatsErrorsOnce) {
    ZKBuildOptionDefine::useDebugLog = true;
    engine::Log::Error("broken");
    engine::Log::Warning("odd");
    // Two frames, as an error repeated in each of them would be counted twice.
    content.app.Run(2, 0.02f);
    EXPECT_EQ(CountMessages("broken"), 1);
    EXPECT_EQ(CountMessages("odd"), 1);
    EXPECT_EQ(root->debugMsgList.size(), 2u);
}

TEST_F(GameManagerTest, TellsAnalyticsOnlyOnceItIsReady) {
    engine::Log::SetDebugLines(true);
    ZKBuildOptionDefine::useTracking = true;
    MyInfo::Singleton()->user->nickname = "Mina";
    MyInfo::Singleton()->user->level = 7;
    // Comes before InitSDK and must leave no entry: with the call after the token, the count below
    // would otherwise be 2.
    root->TrackingLevelUp();
    root->InitSDK();
    content.app.Run(1, 0.02f);
    engine::Analytics::GiveToken("abc");
    EXPECT_EQ(root->token, "abc");
    root->TrackingLevelUp();
    root->TrackingSetUser();
    // Without a nickname the second call must write nothing, not a line with an empty name.
    MyInfo::Singleton()->user->nickname.clear();
    root->TrackingSetUser();
    content.app.Run(1, 0.02f);
    EXPECT_EQ(CountMessages("Analytics: level_up level=7"), 1);
    EXPECT_EQ(CountMessages("Analytics: user Mina"), 1);
    EXPECT_EQ(CountMessages("Analytics: user "), 0);
    // The option is static and would outlast the fixture into the tests that follow.
    ZKBuildOptionDefine::useTracking = false;
}
