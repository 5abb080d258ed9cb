/*
 * Drives the battle's popups (buying features, voting on surrender, options) with taps, packets
 * and direct calls, and checks what they show and what they change in the match. The shared
 * fixture sets up the game data and starts the clock at 100; a test then opens a popup by name,
 * taps at screen coordinates and reads widgets or match state back. Vote deadlines hang on the
 * tick clock, so tests move it with At and let a frame react. Room, game state and settings live
 * in singletons, so a step works on what earlier steps left there.
 */
#include <gtest/gtest.h>

#include "account/MyInfo.h"
#include "data/DeviceOptions.h"
#include "data/FeatureInfo.h"
#include "data/GameInfo.h"
#include "data/RoomInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKLocalization.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/Physics.h"
#include "engine/system/Settings.h"
#include "hud/BattleScreen.h"
#include "hud/battle/UIFeaturePopup.h"
#include "hud/battle/UIOptionPopup.h"
#include "hud/battle/UIVotePopup.h"
#include "hud/input/ZKTouchMaster.h"
#include "match/ZKGameManager.h"
#include "match/developer/Console.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/game/Packets.h"
#include "sim/Component_Feature.h"
#include "sim/ZKComponent_Inventory.h"
#include "ui/MessageBox.h"

namespace {

struct PopupTest : testing::Test, BattleScreen {
    // The game data has to be in place before the first frame, which At(100) runs at the end.
    // Deadlines expected in the tests count from that 100.
    PopupTest() : BattleScreen(std::make_unique<ZKGameMissionBase>()) {
        ResourceInfoManager::Singleton()->featureInfo = FeatureInfo::Load();
        ZKGameDataDefine::Settings settings;
        settings.inPlayMoneyRealMax = 9999;
        settings.tapSenseRangeLand = 30;
        settings.checkTapJitterTimeLand = 0.4f;
        ZKGlobalData::Singleton()->gameData = std::make_shared<ZKGameDataDefine>(settings);
        At(100);
    }
    // The clock is set before the frame, so the popups see the new time in it; the frame itself
    // adds no time of its own.
    void At(double time) {
        engine::Clock::SetTickTime(time);
        screen.Frame(0);
    }
    /// Blue's players in a match of friends.
    static RoomInfo& Seat(size_t players) {
        RoomInfo& room = *GameInfo::Singleton()->room;
        // All slots are emptied first, so a later call with fewer players leaves nobody behind.
        // Blue sits on the even slots: three players take 0, 2 and 4.
        room.userList.assign(RoomInfo::Slots, nullptr);
        for (size_t i = 0; i < players; ++i)
            (room.userList[2 * i] = std::make_shared<UserInfo>())->state = UserInfo::GamePlay;
        return room;
    }
};

}  // namespace

TEST_F(PopupTest, TheSecondTapBuysWhenTheMoneySuffices) {
    auto* popup = Open<UIFeaturePopup>("UpgradePopup");
    const int cost = ResourceInfoManager::Singleton()->featureInfo->GetFirst(0)->cost;
    hero->Inventory()->SetMoneyReal(static_cast<float>(cost) - 1);
    popup->OpenWithInitList(2, -1, 1);
    popup->OpenWithInitList(0, -1, 1);  // another slot, without closing
    // The first tap selects the top row and the second would buy it. With the money one short of
    // the cost the row stays selected and no step is gained.
    screen.Tap({0, 134});
    screen.Tap({0, 134});
    EXPECT_EQ(hero->Feature()->GetStep(0), 0);
    EXPECT_EQ(popup->selectedIndex, 0);
    EXPECT_FALSE(popup->buyButton->Visible());
    EXPECT_TRUE(popup->object->Find("TooDear")->Visible());

    // No frame runs before the check, so the button has to react to the change of money itself.
    // The row is still selected from the earlier taps, which is why a single tap then buys.
    hero->Inventory()->AddMoney(1);
    EXPECT_TRUE(popup->buyButton->Visible()) << "the price has been reached while it was open";
    EXPECT_FALSE(popup->object->Find("TooDear")->Visible());
    screen.Tap({0, 134});
    EXPECT_EQ(hero->Feature()->GetStep(0), 1);
    EXPECT_EQ(hero->Feature()->GetFeature(0, 1), 0);

    popup->ClosePopup();
    // Hidden by hand, so that a popup still listening after its closing would give itself away by
    // showing the button again.
    popup->buyButton->SetVisible(false);
    hero->Inventory()->AddMoney(1000);
    EXPECT_FALSE(popup->buyButton->Visible()) << "closed, it no longer watches the money";
}

TEST_F(PopupTest, UpgradesAreTakenBackAndATapOnTheGroundIsEnough) {
    auto* popup = Open<UIFeaturePopup>("UpgradePopup");
    scene->uiEvent->featureUpgradePopup = popup;
    scene->object->Add<ZKTouchMaster>();
    // Slot 0 gets feature 2 at step 1, so the first tap has something to take back. Taking it back
    // also closes the popup, unlike the same tap on the emptied slot below.
    hero->Feature()->SetFeature(0, 1, 2);
    scene->uiEvent->OpenFeatureUpgradePopup(0);
    screen.Tap({0, -178});
    EXPECT_EQ(hero->Feature()->GetStep(0), 0);
    EXPECT_FALSE(popup->IsOpened());

    scene->uiEvent->OpenFeatureUpgradePopup(0);
    screen.Tap({0, -178});
    EXPECT_TRUE(popup->IsOpened()) << "an empty slot has nothing to take back";
    // A tap on the ground needs a tagged floor with a collider and a main camera to look through.
    // The eye stands 20 above the floor and is pitched by 90 degrees, so it looks straight down on
    // it.
    engine::Object* floor = engine::Object::Make("Floor");
    floor->SetTag("Floor");
    floor->Add<engine::BoxCollider>()->size = {400, 1, 300};
    engine::Object* eye = engine::Object::Make("Eye");
    eye->SetTag("MainCamera");
    eye->SetPosition({0, 20, 0});
    eye->SetEuler({90, 0, 0});
    eye->Add<engine::Camera>();
    screen.Tap({0, 0});
    EXPECT_TRUE(popup->IsOpened()) << "the board itself is no ground";
    // Far enough to the side to miss the popup, so the tap goes through to the floor.
    screen.Tap({400, 0});
    EXPECT_FALSE(popup->IsOpened());
}

TEST_F(PopupTest, ShoesAreSoldOnce) {
    auto* popup = Open<UIFeaturePopup>("UpgradePopup");
    // One sign for a row in list order, so a failed comparison shows at once which row differs.
    const auto rows = [&] {
        std::string shown;
        for (const auto& row : popup->list)
            shown += row.transform->Visible() ? '#' : '.';
        return shown;
    };
    popup->OpenWithInitList(0, -1, 1);
    EXPECT_EQ(rows(), "#####");
    // Slot 0 now owns feature 4, the last in the list, so the same list opened for slot 1 lacks
    // its fifth row.
    hero->Feature()->SetFeature(0, 1, 4);
    popup->OpenWithInitList(1, -1, 1);
    EXPECT_EQ(rows(), "####.");
    popup->OpenWithInitList(0, 4, 4);
    EXPECT_EQ(rows(), ".....");
}

TEST_F(PopupTest, WhoDoesNotVoteFightsOn) {
    auto* vote = Open<UIVotePopup>("VotePopup");
    At(100);
    // Of three players one is away, which leaves two voters: the marks at 0 and 1 are in use and
    // the one at 2 stays empty.
    Seat(3).userList[0]->isAway = true;
    vote->StartVote(false);
    EXPECT_NE(vote->voteSpr[1]->sprite, "");
    EXPECT_EQ(vote->voteSpr[2]->sprite, "") << "the others vote";
    // The vote began at 100, so another is possible 80 later.
    EXPECT_EQ(match.world.Mission()->time_NextVote, 180);
    // The time to vote is 20: at 119.5 the player can still choose, at 120.1 he counts as having
    // voted.
    At(119.5);
    EXPECT_FALSE(vote->isVote);
    At(120.1);
    EXPECT_TRUE(vote->isVote);
    EXPECT_TRUE(vote->miniVoteObject->Shown());
    At(122.1);
    EXPECT_FALSE(vote->object->Visible()) << "no result has come";

    vote->EndVote(true);
    // The result sets the wait anew, to 60 from its arrival: 122.1 + 60 = 182.1. Its display runs
    // from the same moment, so it is up at 123 and gone at 125.
    EXPECT_EQ(match.world.Mission()->time_NextVote, 182.1f);
    At(123);
    EXPECT_TRUE(vote->miniVoteObject->Shown()) << "a late result is still shown";
    At(125);
    EXPECT_FALSE(vote->object->Visible());

    vote->StartVote(true);
    EXPECT_TRUE(vote->isVote) << "who asks has voted";
    // The marks fill in the order of the calls. The second of the five is the one refusal and so
    // lands at index 1, while the third, a consent, lands at index 2.
    for (int i = 0; i < 5; ++i)
        vote->Vote(1, i != 1);
    EXPECT_EQ(vote->voteSpr[1]->sprite, "Ui_gauge_surrender_2");
    EXPECT_EQ(vote->miniVoteSpr[2]->sprite, "Ui_gauge_surrender_1");
}

TEST_F(PopupTest, WhoHasVotedKeepsASmallView) {
    auto* vote = Open<UIVotePopup>("VotePopup");
    vote->StartVote(false);
    At(100.1);
    // 19.9 are left of the 20, and the label drops the fraction.
    EXPECT_EQ(vote->timerLabel->text, engine::Format(ZKLocalization::getString("Vote1"), 19));
    // Hits one of the two vote buttons; either way the choice is over, so the board fades to alpha
    // 0 and the small view remains.
    screen.Tap({104, -60});
    EXPECT_TRUE(vote->isVote);
    EXPECT_FALSE(vote->noButton->Visible());
    EXPECT_EQ(vote->voteFrameSprite->color.a, 0);
    screen.Tap({0, 124});
    EXPECT_EQ(vote->voteFrameSprite->color.a, 1) << "a tap brings the board back";
    EXPECT_FALSE(vote->yesButton->Visible()) << "nobody votes twice";
    vote->EndVote(false);
    screen.Frame(0);
    EXPECT_EQ(vote->miniVoteTimer->text, ZKLocalization::getString("Vote5"));
}

TEST_F(PopupTest, WhoeverGivesUpIsNamed) {
    auto* vote = Open<UIVotePopup>("VotePopup");
    scene->uiEvent->votePopup = vote;
    ZKGlobalData::Singleton()->gameState = ZKGlobalData::GameState::GameEnd;  // only what is said
    GameInfo& game = *GameInfo::Singleton();
    // The popup is hidden before the packet goes out, so if it is visible afterwards the packet
    // has shown it. An empty text stands for nothing said.
    const auto says = [&](bool isRed, size_t players) {
        game.team = GameInfo::Blue;
        Seat(players);
        vote->object->SetVisible(false);
        NetworkManager::Singleton()->gameServer->Dispatch(
            MakePacket(MsgSC_GiveUpVoteAns{.m_bGiveUp = true, .m_bRed = isRed}));
        screen.Frame(0);
        return vote->object->Visible() ? vote->timerLabel->text : "";
    };
    EXPECT_EQ(says(false, 2), ZKLocalization::getString("Vote4"));
    EXPECT_EQ(says(true, 2), ZKLocalization::getString("Vote6"));
    // Alone in his team, the player must be the one who gave up, so no message appears.
    EXPECT_EQ(says(false, 1), "") << "he knows";
}

TEST_F(PopupTest, LeavingIsAskedFor) {
    engine::Settings::SetText("GameRoom", "7");
    auto* options = Open<UIOptionPopup>("OptionPopup");
    // The ASSERT leaves just this lambda, not the whole test, and needs it to return nothing. The
    // tap has to close the options and bring up the question before either answer can be given.
    const auto answer = [&](int yes) {
        options->object->SetVisible(true);
        screen.Frame();
        screen.Tap({0, -134});
        EXPECT_FALSE(options->object->Visible());
        ASSERT_TRUE(MessageBox::Current());
        yes ? MessageBox::Current()->OnClickButton2() : MessageBox::Current()->OnClickClose();
        screen.Frame();
    };
    answer(0);
    EXPECT_TRUE(engine::Settings::Has("GameRoom"));
    // A known value is planted so that leaving shows up as a change of it.
    GameInfo::Singleton()->result.victory = 1;
    answer(1);
    EXPECT_FALSE(engine::Settings::Has("GameRoom"));
    EXPECT_NE(GameInfo::Singleton()->result.victory, 1) << "on the way to the lobby";
}

TEST_F(PopupTest, OptionsWaitInSinglePlayOnly) {
    auto* options = Open<UIOptionPopup>("OptionPopup");
    options->OnClick();
    const auto speed = [&] { return match.updator.customTime->timeSpeed; };
    // At 100 this is still 75 away, yet in single play the surrender button is usable without the
    // wait.
    match.world.Mission()->time_NextVote = 175;
    options->OnClick();
    screen.Frame(0);
    EXPECT_EQ(speed(), 0);
    EXPECT_TRUE(options->surrender->usable);
    options->OnClickClose();
    EXPECT_EQ(speed(), 1);

    ZKGlobalData::Singleton()->gameState = ZKGlobalData::GameState::GameEnd;
    // The speed is set to 0 by hand, so closing the options after the end of the game would be
    // noticed if it set the speed back to 1.
    match.updator.ChangeTimeSpeed(0);
    options->OnClick();
    EXPECT_FALSE(options->object->Visible()) << "the citadel has fallen";
    options->OnClickClose();
    EXPECT_EQ(speed(), 0);
    ZKGlobalData::Singleton()->gameState = ZKGlobalData::GameState::GamePlaying;
    match.updator.ChangeTimeSpeed(1);

    GameInfo::Singleton()->mode = GameInfo::Mode::RankMatch;
    options->OnClick();
    // 175 - 99.9 = 75.1 seconds remain, shown without the fraction as 01 : 15. In a ranked match
    // the game runs on behind the options.
    At(99.9);
    EXPECT_EQ(speed(), 1);
    EXPECT_FALSE(options->surrender->usable);
    EXPECT_EQ(options->timer->text, "01 : 15");
    // With 0.9 left no whole second remains, and the button is usable already.
    At(174.1);
    EXPECT_TRUE(options->surrender->usable);
}

TEST_F(PopupTest, DevelopersOpenTheLogFromTheOptions) {
    const auto* console = ZKGameManager::Singleton()->Get<Console>();
    for (const bool isForDevelopers : {false, true}) {
        // Has to be set before the popup opens, since the button's visibility is checked without a
        // frame in between.
        engine::Log::SetDebugLines(isForDevelopers);
        const auto* options = Open<UIOptionPopup>("OptionPopup");
        EXPECT_EQ(options->console->Visible(), isForDevelopers);
        screen.Frame(0.3f);
        screen.Tap({0, -260});
        EXPECT_EQ(console->show, isForDevelopers);
    }
}

TEST_F(PopupTest, SwitchesAreKept) {
    DeviceOptions::Singleton()->virtualPad = true;
    Open<UIOptionPopup>("OptionPopup");
    screen.Tap({0, -30});
    screen.Tap({0, 98});
    // Drops the object that holds the values in memory, so the next Singleton() must get them from
    // where they were kept.
    MyInfo::Dispose();
    EXPECT_FALSE(MyInfo::Singleton()->VirtualPad());
    EXPECT_FALSE(MyInfo::Singleton()->PlaySoundBGM());
    // Not tapped, so it shows that a switch changes no neighbour.
    EXPECT_TRUE(MyInfo::Singleton()->PlaySoundFX());
}
