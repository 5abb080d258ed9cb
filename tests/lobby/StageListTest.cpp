/*
 * Plays through the stage list of the single mode inside a whole lobby, with clicks in the
 * player's place and a server that only collects requests. It runs as one sequence: the later
 * steps build on the dungeon, level and row chosen by the earlier ones, so their order matters.
 * The flags of the buttons and the visible parts of the rows tell what the player may do.
 */
#include "lobby/modes/UILobbyStage.h"

#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "engine/base/Text.h"
#include "lobby/LobbyStand.h"
#include "match/DungeonManager.h"
#include "support/LayoutFaults.h"
#include "support/Press.h"
#include "support/WebServerStand.h"
#include "ui/MessageBox.h"

using engine::Object;

TEST(StageList, OpensOneStageAfterTheOther) {
    LobbyStand stand;
    WebServerStand server;
    DungeonManager::Dispose();
    DungeonManager& dungeons = *DungeonManager::Singleton();
    MyInfo::Singleton()->energy = 50;
    LobbyManager& lobby = stand.Enter();
    // Emptied so that the size of 1 at the end counts the loot request alone.
    server.web.requestList.clear();
    auto* panel = engine::Instantiate("Lobby/SingleMode", lobby.object)->Get<UILobbySingleMode>();
    lobby.OpenPanel(panel);
    stand.Run(0.3f);
    auto* list = panel->object->Find("Stages")->Get<UILobbyStage>();
    const auto sees = [list](int row, const char* part) {
        return list->stageGrid->object->Child(row)->Find(part)->Visible();
    };
    EXPECT_TRUE(sees(0, "Star"));
    EXPECT_TRUE(sees(1, "Lock"));
    EXPECT_TRUE(list->goBtn->usable);
    EXPECT_FALSE(list->eliteBtn->usable);
    list->OnClickStage(list->stageGrid->object->Child(1));
    EXPECT_FALSE(list->goBtn->usable);
    EXPECT_FALSE(sees(0, "Select"));
    EXPECT_EQ(LayoutFaults(lobby.object), "");
    stand.Keep("StageList");

    StageData& boss = dungeons.getDungeon(1)->stageList[2];
    // The values go by level: 3 at index 0 opens the whole list on the normal level, while 0 at
    // index 1 still leaves row 1 locked once the level is 1.
    for (StageData& stage : dungeons.getDungeon(1)->stageList)
        stage.clear = {3, 0, 0};
    lobby.OnClickDungeon(panel->object->Find("Dungeons/List/Grid/1"));
    EXPECT_EQ(dungeons.Dungeon(), 1);
    EXPECT_TRUE(sees(14, "Star"));
    list->OnClickStage(list->stageGrid->object->Child(2));
    EXPECT_TRUE(PressPart(panel->object->Find("Stages/Eilte")));
    EXPECT_EQ(list->level, 1);
    EXPECT_TRUE(sees(1, "Lock"));
    EXPECT_FALSE(list->lootBtn->usable);
    EXPECT_TRUE(PressPart(panel->object->Find("Stages/Normal")));
    EXPECT_TRUE(list->lootBtn->usable);
    list->OnClickStage(list->stageGrid->object->Child(1));
    EXPECT_FALSE(list->lootBtn->usable) << "only a boss leaves spoils without a fight";
    list->OnClickStage(list->stageGrid->object->Child(2));
    boss.clear[0] = 3;
    list->OnClickLoot();
    ASSERT_EQ(server.web.requestList.size(), 1u);
    EXPECT_EQ(server.Sent()["loot"].Integer(), 1);
    EXPECT_TRUE(MessageBox::IsLock());
}
