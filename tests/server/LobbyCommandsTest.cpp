/*
 * Sends lobby commands from the client to the server and looks at the reply as well as at what the
 * client then holds. A call on client.web only queues a request; Talk carries the queue over and
 * gives a status such as 200 or Refusal::Failed, so MyInfo, DungeonManager and the others are
 * worth reading only after it. A test that changes account or saves rows calls Become or Enter
 * before it sends anything, as the client learns of them there.
 */
#include <algorithm>
#include <functional>

#include "LobbyGuest.h"
#include "account/AchieveManager.h"
#include "account/CampaignRules.h"
#include "account/ChampInfo.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/QuestManager.h"
#include "account/states/EventStates.h"
#include "data/GameInfo.h"
#include "data/RoomInfo.h"
#include "data/ZKGlobalData.h"
#include "match/DungeonManager.h"
#include "server/Diary.h"
#include "server/games/CampaignRecord.h"
#include "server/games/GameRecord.h"
#include "server/games/GameServer.h"
#include "ui/MessageBox.h"

using LobbyCommands = LobbyGuest;

TEST_F(LobbyCommands, ANewPlayerFindsMailEventsAndGiftsOnce) {
    account.level = 8;  // the first one with gifts for each day
    Become();
    WebServerRequest& web = client.web;
    MyInfo& me = *MyInfo::Singleton();
    web.PostboxList();
    web.CheckinInfo();
    web.UserQuestList();
    web.UserEventList();
    EXPECT_EQ(Talk(), 200);
    PostState& box = *PostState::Singleton();
    ASSERT_EQ(box.PostList.size(), 3u);
    EXPECT_EQ(box.noticeCount, 1);
    EXPECT_FALSE(EventState::Singleton()->EventList.empty());
    EXPECT_EQ(AchieveManager::Singleton()->GetAchieveData(101)->state, AchieveData::STATE::Process);
    EXPECT_FALSE(MonthlyState::Singleton()->isCheck);

    // Each gift is asked for as many times as it is given, then once more, which must be refused:
    // adverts three times and a fourth in vain, a count of 0 at the first try.
    const struct {
        const char* what;
        std::function<void()> ask;
        int times;  // that it is given
    } gifts[] = {
        {"mail", [&] { web.PostboxAccept(box.PostList.back()->id); }, 1},
        {"scroll", [&] { web.PostboxAccept(box.PostList[1]->id); }, 1},
        {"day of the month", [&] { web.Checkin(MonthlyState::Daily); }, 1},
        {"day of the first week", [&] { web.UserCheckin7(); }, 1},
        {"adverts", [&] { web.PostAD(); }, 3},
        {"chest without keys", [&] { web.QuestKeyReward(1); }, 0},
        {"event without progress", [&] { web.UserEventReward(EventData::UseRuby, 100); }, 0},
        {"achievement too early", [&] { web.UserQuestReward(801); }, 0},
        {"quest too early", [&] { web.QuestReward(QuestData::CampaignNormal); }, 0},
    };
    for (const auto& gift : gifts) {
        for (int i = 0; i < gift.times; ++i) {
            // Coins, rubies and the number of item entries are added up, since the sum only has to
            // grow. A gift that did nothing but add to an entry already there wouldn't show.
            const int worth = me.coin + me.ruby + static_cast<int>(me.Inven->items.size());
            gift.ask();
            EXPECT_EQ(Talk(), 200) << gift.what;
            EXPECT_GT(me.coin + me.ruby + static_cast<int>(me.Inven->items.size()), worth) << gift.what;
        }
        gift.ask();
        EXPECT_EQ(Talk(), Refusal::Failed) << gift.what;
    }
}

TEST_F(LobbyCommands, StagesArePaidWonAndRewardedInTheirOrder) {
    WebServerRequest& web = client.web;
    MyInfo& me = *MyInfo::Singleton();
    DungeonManager& dungeons = *DungeonManager::Singleton();
    GameInfo::Singleton()->champs[0] = 1;
    // Stages count from 0 here, so this is the second one, and nobody has won the first.
    dungeons.SetStage(1);
    web.DungeonStart();
    EXPECT_EQ(Talk(), Refusal::Failed) << "the first one comes first";

    for (int stage = 0; stage < 3; ++stage) {
        const int coins = me.coin, energy = me.energy;
        dungeons.SetStage(stage);
        web.DungeonStart();
        ASSERT_EQ(Talk(), 200);
        EXPECT_EQ(me.energy, energy - dungeons.getStage()->energy);
        // Kept so that the finished game can be reported again below; the server must pay for one
        // game just once.
        const std::string game = web.GameID;
        dungeons.SetResult(3);
        web.DungeonFinish();
        EXPECT_EQ(Talk(), 200);
        EXPECT_GT(me.coin, coins);
        EXPECT_EQ(dungeons.MaxStage(), stage + 1);
        web.GameID = game;
        web.DungeonFinish();
        EXPECT_EQ(Talk(), Refusal::Failed) << "one reward for each";
    }
    // Only the client's own count is set by hand. The reward is granted because the server saw
    // three stages won.
    QuestManager::Singleton()->Set(QuestData::CampaignNormal, 3);
    web.QuestReward(QuestData::CampaignNormal);
    EXPECT_EQ(Talk(), 200) << "the server has counted the stages itself";
    EXPECT_EQ(me.mkey, 15);
}

TEST_F(LobbyCommands, AStageThatTheServerCountsAsLostCanBePlayedAgain) {
    DungeonManager& dungeons = *DungeonManager::Singleton();
    GameInfo::Singleton()->champs[0] = 1;
    dungeons.SetStage(0);
    client.web.DungeonStart();
    ASSERT_EQ(Talk(), 200);
    dungeons.SetResult(3);
    // The client reports 3, but the referee's word is what counts, and the client has to take over
    // the 0.
    guest.referee = [](const WebQuery&) { return engine::Json::Object({{"clear", 0}}); };
    client.web.DungeonFinish();
    EXPECT_EQ(Talk(), 200);
    EXPECT_EQ(dungeons.Result(), 0) << "the screen doesn't speak of a victory";
    EXPECT_EQ(dungeons.getStage()->clear[0], 0);
    EXPECT_EQ(dungeons.MaxStage(), 0);
}

TEST_F(LobbyCommands, BossesAreSweptAndElitePlaysRunOut) {
    account.maxstg = 15;
    account.level = CampaignRules::LevelOfGoblin;
    account.vip = 5;
    account.energy = 1000;
    // Records count stages from 1 and SetStage from 0, so the boss of record 15 is reached with
    // SetStage(14) below.
    for (const int stage : {3, 6, 9, 12, 15}) {
        StageRecord boss{.usn = account.usn, .stage = stage, .normal = 3, .elite = 3};
        server.database.Save(boss);
    }
    Become();
    WebServerRequest& web = client.web;
    DungeonManager& dungeons = *DungeonManager::Singleton();
    dungeons.SetStage(14);
    dungeons.SetLevel(1);
    web.DungeonLoot(3);
    EXPECT_EQ(Talk(), Refusal::Failed) << "no tickets";
    web.PostboxList();
    Talk();
    for (int day = 0; day < 2; ++day) {
        web.PostboxAccept(PostState::Singleton()->PostList.back()->id);
        Talk();
    }
    const int stones = MyInfo::Singleton()->getChamp(1)->stone;
    web.DungeonLoot(3);
    EXPECT_EQ(Talk(), 200);
    const auto& sweeps = dungeons.sweepResultList;
    EXPECT_EQ(sweeps.size(), 3u);
    // Each sweep may bring a stone for some champion, so what champion 1 gains depends on the
    // draw: if two of three name him, he has two more.
    const auto won = std::count_if(sweeps.begin(), sweeps.end(), [](const auto& one) { return one.champCode == 1; });
    EXPECT_EQ(MyInfo::Singleton()->getChamp(1)->stone, stones + won);
    // Three sweeps have used up the elite plays of this stage. DungeonStart is therefore refused
    // further down, until DungeonInit brings back three.
    EXPECT_EQ(dungeons.getStage()->restCount, 0);
    EXPECT_EQ(MyInfo::Singleton()->Inven->FindItem(ItemInfo::Ticket), nullptr) << "no place is taken by nothing";
    GameInfo::Singleton()->campainCompleteCount = 0;  // the game begins anew
    web.UserInfo();
    Talk();
    EXPECT_EQ(GameInfo::Singleton()->campainCompleteCount, 3) << "the goblin doesn't forget";
    web.DungeonStart();
    EXPECT_EQ(Talk(), Refusal::Failed);
    web.DungeonInit();
    EXPECT_EQ(Talk(), 200);
    EXPECT_EQ(dungeons.getStage()->restCount, 3);
}

TEST_F(LobbyCommands, ChallengesAndExpeditionsPay) {
    WebServerRequest& web = client.web;
    MyInfo& me = *MyInfo::Singleton();
    DungeonManager& dungeons = *DungeonManager::Singleton();
    GameInfo::Singleton()->champs = {1, 2, 3};
    for (const int dungeon : {7, 8}) {
        dungeons.SetDungeon(dungeon);
        dungeons.SetStage(0);
        web.ChallengeModeInfo();
        web.ChallengeModeStart();
        EXPECT_EQ(Talk(), 200);
        dungeons.SetResult(1);
        web.ChallengeModeFinish({1, 1, 1, 0, 0});
        EXPECT_EQ(Talk(), 200);
        EXPECT_GT(dungeons.rewardItem[0].count, 0);
    }
    EXPECT_EQ(me.gloryCount, 4);
    EXPECT_EQ(me.crytalCaveCount, 4);
    EXPECT_GT(me.Inven->GetCount(ItemInfo::EnchantStone), 0);

    web.ExpeditionStart(2);
    EXPECT_EQ(Talk(), 200);
    web.ExpeditionStart(1);
    EXPECT_EQ(Talk(), Refusal::Failed) << "one at a time";
    web.ExpeditionComplete(2, false);
    EXPECT_EQ(Talk(), Refusal::Failed) << "not back yet";
    const int coins = me.coin;
    // With true the advert brings them back at once, where false was just refused. It works once a
    // day, so the next expedition can't be shortened.
    web.ExpeditionComplete(2, true);
    EXPECT_EQ(Talk(), 200);
    EXPECT_EQ(me.coin, coins + 30000);
    web.ExpeditionStart(2);
    Talk();
    web.ExpeditionComplete(2, true);
    EXPECT_EQ(Talk(), Refusal::Failed);
    EXPECT_GT((me.expeditionADTime - engine::Date::Now()).TotalHours(), 23) << "the next advert comes tomorrow";
}

TEST_F(LobbyCommands, NobodyIsAskedBackIntoAMatchThatEndedWithTheServer) {
    // A match that the database calls running, with 5 energy paid by the player, and after it the
    // room that the client remembers.
    Game match{.begun = engine::Date::Now(), .isRunning = true};
    server.database.Save(match);
    GamePart part{.game = match.id, .usn = account.usn, .state = GamePart::Playing, .energy = 5};
    server.database.Save(part);
    GameInfo& game = *GameInfo::Singleton();
    game.mode = GameInfo::Mode::RankMatch;
    game.map = GameInfo::Bridge;
    game.match = GameInfo::Three;
    game.room = std::make_unique<RoomInfo>();
    game.room->gameid = match.id;
    ZKGlobalData::Singleton()->SaveRoomInfo();
    const int energy = MyInfo::Singleton()->energy;
    // The order matters: first the match still runs and he is asked whether to return; then a new
    // GameServer on the same database ends it and gives back the energy, so the second visit asks
    // nothing.
    for (const bool isRunning : {true, false}) {
        if (!isRunning) GameServer(server.database);
        Enter();
        Run(1);
        const MessageBox* box = MessageBox::Current();
        EXPECT_EQ(box && box->buttonMode == MessageBox::MB_YESNO, isRunning);
        EXPECT_EQ(MyInfo::Singleton()->energy, energy + (isRunning ? 0 : 5)) << "what it has cost comes back";
        // Closed, so that the second round doesn't find the question of the first.
        MessageBox::Close();
    }
}
