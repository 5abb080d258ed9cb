/*
 * Ends squad battles of the campaign, challenge and arena modes on demand and checks the result
 * board that follows. A test opens the battle, writes rewards or ranks into the shared singletons
 * and then starts the result routine, which plays on as frames run. The singletons therefore have
 * to be filled before the routine starts. Many checks depend on the seconds run so far, because
 * the board goes through several stages.
 */
#include <cmath>

#include "account/ArenaInfo.h"
#include "data/GameInfo.h"
#include "data/TutorialStep.h"
#include "engine/base/Log.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "lobby/ArenaResult.h"
#include "lobby/CampaignResult.h"
#include "lobby/LobbyStand.h"
#include "lobby/UILobbyItemSlot.h"
#include "match/SquadBattle.h"
#include "match/ZKGameMission_Arena.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "support/LayoutFaults.h"

using engine::Object;
using Mode = GameInfo::Mode;

namespace {

/// A squad's battle that ends now.
struct EndedBattle : SquadBattle {
    explicit EndedBattle(Mode mode, ZKLocalization::Locale language = ZKLocalization::English) : SquadBattle(mode) {
        ZKLocalization::SetLanguage(language);
        TakeSquad({2, 5, 8}, 0.3f);
    }
    Object* Board() const { return Screen().resultUI; }
    static ZKUIEvent_GamePlay& Screen() { return *ZKScene_GamePlay::Screen(); }
    static const std::vector<ZKUnitEntity*>& Heroes() { return ZKGameWorld::Singleton()->TeamInfo()->contHero; }
    void Begin() {
        Open();
        Run(0.5f);
    }
    // Feeds the app fixed frames of 0.05 s. The margin of 0.001 absorbs float rounding, which
    // could otherwise add a frame: 0.1 runs with 0.1 and 0.05 left and stops near zero, after two
    // frames.
    void Run(float seconds) {
        for (float left = seconds; left > 0.001f; left -= 0.05f)
            app.Frame(0.05f);
    }
    void ShowCampaign(int clear) { engine::Start(ZKScene_GamePlay::Singleton(), Screen().ShowResultCampaign(clear)); }
    void ShowArena(int clear) { engine::Start(ZKScene_GamePlay::Singleton(), Screen().ShowResultArena(clear)); }
    // Sets up the rewards of a won battle, so it goes before ShowCampaign. The list must fit into
    // rewardItem; places beyond it keep what they held.
    void Win(std::initializer_list<uint32_t> items) {
        GameInfo::Result& result = GameInfo::Singleton()->result;
        result.Clear();
        result.rewardExp = 60, result.rewardGold = 420, result.currentExp = 300, result.currentNExp = 1500;
        auto place = DungeonManager::Singleton()->rewardItem.begin();
        for (const uint32_t code : items) {
            place->code = code;
            // Codes below 6 come in threes, others singly: {1101, 1, 1302} gives the counts 1, 3
            // and 1.
            place++->count = code < 6 ? 3 : 1;
        }
        DungeonManager::Singleton()->champReward = 7;
    }
    // Goes back to 1280 at the end, so later checks see the wide screen. It also moves time on by
    // 0.2 s, 0.1 for each width, which counts towards the stage the board has reached.
    void Look(const std::string& name) {
        for (const int width : {1280, 960}) {
            app.SetSize(width, 720);
            Run(0.1f);
            EXPECT_EQ(LayoutFaults(Board()), "") << name << width;
            if (std::getenv("SHOTS"))
                engine::Shot(std::string(std::getenv("SHOTS")) + "/" + name + "-" + std::to_string(width) + ".png",
                             width, 720);
        }
        app.SetSize(1280, 720);
    }
};

}  // namespace

TEST(ResultBoard, ABossStageEndsWithStarsAndRewards) {
    EndedBattle battle(Mode::Campaign);
    battle.Choose(0, 4);
    MyInfo::Singleton()->tutorial = TutorialStep::Done;
    // Set after Choose, which picks the stage, and before Begin opens the battle.
    DungeonManager::Singleton()->getStage()->isBoss = true;
    battle.Begin();
    battle.Win({1101, 1, 1302});
    battle.ShowCampaign(3);
    const auto& heroes = EndedBattle::Heroes();
    // Stops the test on a wrong count, because places below has three entries and is indexed by
    // hero.
    ASSERT_EQ(heroes.size(), 3u);
    battle.Run(2);
    battle.Look("CampaignPose");
    for (const ZKUnitEntity* enemy : ZKGameWorld::Singleton()->EnemyInfo()->ourUnitList)
        EXPECT_FALSE(enemy->isUIVisible) << "nobody hangs in the sky";
    const float places[] = {0, -2.5f, 2.5f};
    for (size_t i = 0; i < heroes.size(); ++i)
        EXPECT_NEAR(heroes[i]->object->Position().x, places[i], 0.01f);
    const auto* board = battle.Board()->Get<CampaignResult>();
    // About 2.2 s have run since ShowCampaign, 2 from Run and 0.2 from Look. By the next check of
    // isBack it is 2.2 + 3 + 0.2 + 4 = 9.4 s.
    EXPECT_FALSE(board->isBack);
    battle.Run(3);
    battle.Look("CampaignStars");
    battle.Run(4);
    EXPECT_TRUE(board->isBack);
    battle.Look("CampaignBoard");
    const Object* items = battle.Board()->Find("Board/RewardItem/Border/ItemPosition");
    // Three items from Win and one place more, which matches the champReward it sets.
    ASSERT_EQ(items->ChildCount(), 4);
    EXPECT_EQ(items->Child(3)->LocalPosition().x, 270);
    EXPECT_TRUE(battle.Board()->Find("Board/ButtonRetry")->Visible());

    auto* held = items->Child(0)->Get<UILobbyItemSlot>();
    held->Press();
    battle.Look("CampaignToolTip");
    const Object* tip = held->object->Find("ToolTip_Item");
    ASSERT_TRUE(tip);
    EXPECT_TRUE(tip->Visible());
    EXPECT_NEAR(tip->Scale().x, tip->GetAbove<engine::Root>()->object->Scale().x, 0.001f) << "readable beside any slot";
    held->Release();
    EXPECT_FALSE(tip->Visible());
    EXPECT_TRUE(PressPart(battle.Board()->Find("Board/ButtonRetry")));
    EXPECT_TRUE(DungeonManager::Singleton()->IsRetry());
}

TEST(ResultBoard, AChallengeShowsItsSquad) {
    EndedBattle battle(Mode::Challenge);
    battle.Choose(7, 0);
    battle.Begin();
    battle.Win({1, 2, 3, 4, 5, 101, 102, 103, 104, 105});
    battle.ShowCampaign(1);
    battle.Run(9);
    LobbyStand::Keep("ChallengeBoard");
    EXPECT_FALSE(battle.Board()->Find("Board/RewardExpGold")->Visible());
    // Ten items and one more for champReward.
    EXPECT_EQ(battle.Board()->Find("Board/RewardItem/Border/ItemPosition")->ChildCount(), 11);
}

TEST(ResultBoard, ADefeatNamesWaysToBecomeStronger) {
    for (int language = ZKLocalization::Korean; language <= ZKLocalization::Japanease; ++language) {
        EndedBattle battle(Mode::Campaign, static_cast<ZKLocalization::Locale>(language));
        battle.Choose(1, 2);
        battle.Begin();
        // A clear of 0 is the defeat. Win is not called, so no rewards are set up here.
        battle.ShowCampaign(0);
        battle.Run(3);
        battle.Look("Defeat" + ZKLocalization::LocaleString());
    }
}

TEST(ResultBoard, TheArenaTellsThePlaceThatWasReached) {
    // The text in up is the old rank minus the new one: 120 - 95 = 25 and 50 - 48 = 2. From 50 to
    // 50 nothing is gained, and the empty text means that the part must be hidden. The best mark
    // belongs to the first row, where the best goes from 0 to 95; a climb to 48 leaves a best of
    // 10 alone.
    static constexpr struct {
        int rank, best, newRank, newBest;
        bool isBest;
        const char* up;
    } cases[] = {{120, 0, 95, 95, true, "25"}, {50, 10, 50, 10, false, ""}, {50, 10, 48, 10, false, "2"}};
    for (const auto& each : cases) {
        EndedBattle battle(Mode::Arena);
        battle.Begin();
        // A cast to a reference throws if the mission is of another type, which ends the test
        // before anything is written.
        auto& mission = dynamic_cast<ZKGameMission_Arena&>(*ZKGameWorld::Singleton()->Mission());
        // The mission holds the standing from before the fight and the account the one after it.
        // Both are needed before ShowArena, as the board tells the difference.
        mission.rank = each.rank, mission.recode = each.best;
        if (!MyInfo::Singleton()->arena) MyInfo::Singleton()->arena = std::make_shared<ArenaInfo>();
        MyInfo::Singleton()->arena->rank = each.newRank;
        MyInfo::Singleton()->arena->recode = each.newBest;
        battle.ShowArena(1);
        battle.Run(7);
        battle.Look("Arena" + std::to_string(each.newRank));
        const Object* rank = battle.Board()->Find("Board/Rank");
        EXPECT_EQ(rank->Find("Rank/Best")->Visible(), each.isBest);
        EXPECT_EQ(rank->Find("Up")->Visible(), each.up[0] != 0);
        const std::string places = rank->Find("Up")->Get<engine::Label>()->text;
        EXPECT_TRUE(!each.up[0] || places == each.up) << places;
        EXPECT_TRUE(PressPart(battle.Board()->Find("Board/ButtonNext")));
    }
}
