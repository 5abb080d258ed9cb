/*
 * Plays the tutorial with a simulated player who follows the hand and the texts of the lessons, in
 * a lobby with a server behind it. NewPlayer::Follow drives it: each pass checks the end
 * condition, then answers a message box, a gift, a level-up or else the lesson itself. Tests of
 * single lessons set level, progress and belongings before Begin opens the lobby. WholeWay starts
 * from nothing and does its own acting inside the end condition, which is why that condition has
 * to run on every pass. Refused commands, lost answers and restarts are mixed in to show that the
 * lessons recover.
 */
#include <algorithm>
#include <set>

#include "LobbyVisit.h"
#include "account/AdmobManager.h"
#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "account/QuestManager.h"
#include "account/ServerClock.h"
#include "ai/ZKComponent_AI.h"
#include "data/GameInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKLocalization.h"
#include "engine/base/Clock.h"
#include "lobby/MatchRoom.h"
#include "lobby/UILevelUpPopup.h"
#include "lobby/UILobbyCommonRewardPopup.h"
#include "lobby/champions/UILobbyChampPopup.h"
#include "lobby/items/UILobbyItemListPopup.h"
#include "lobby/shop/UILobbyGetChampEffectPopup.h"
#include "match/DungeonManager.h"
#include "match/ZKGameManager.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "match/ZKScene_GamePlay.h"
#include "server/Diary.h"
#include "server/Goods.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKComponent_Skill.h"
#include "support/Pupil.h"

namespace {

/// A new player in the lobby, who does what he is told.
struct NewPlayer : LobbyVisit {
    NewPlayer() {
        engine::Clock::SetNow(engine::Date(2027, 3, 4, 12).ticks);  // no new day begins meanwhile
        account.level = 1;
    }
    // The progress has to be in the account before the lobby opens, as it decides where the
    // lessons go on: the tests use 0 for the first champion, 6 for the armor and 8 for the reward.
    LobbyManager& Begin(int progress) {
        account.tutorial = progress;
        return Enter();
    }
    /// Until the lesson of that number runs and speaks, or nothing more is asked.
    bool Follow(const std::function<bool()>& end, float patience = 60) {
        // Patience shrinks by one frame time per pass, however long a branch waits, so it limits
        // passes rather than exact seconds. The condition is asked before each pass and once more
        // for the result, so one with side effects must bear a further call.
        for (; patience > 0 && !end(); patience -= Pupil::FrameTime) {
            // A locked box takes no answer from the player, so the other branches go on beneath
            // it.
            if (const MessageBox* box = MessageBox::Current(); box && !MessageBox::IsLock()) {
                pupil.Keep("-box");
                // The order is the choice: the single button first, then the third, then the
                // second, and the first one shown is pressed. At least one of them has to be
                // shown.
                const engine::Object* answers[] = {box->BtnOne, box->button3->object, box->button2->object};
                Press(*std::ranges::find_if(answers, [](const auto* button) { return button && button->Shown(); }));
            } else if (IsOpen(LobbyManager::GetChampEffectPopup()) || IsOpen(LobbyManager::GetCommonRewardPopup())) {
                Pupil::Wait(1.5f);  // he looks at it
                // While a gift is on the screen, no lesson may speak or point over it.
                EXPECT_FALSE(Pupil::IsTold() || Pupil::IsShown()) << Lesson();
                pupil.Keep("-gift");
                Pupil::Tap({static_cast<float>(app.Width()) / 2, static_cast<float>(app.Height()) / 2});
                // Fetched again after the tap, which may have closed the popup already; only one
                // that is still open is closed through its handler.
                if (UILobbyCommonRewardPopup* reward = LobbyManager::GetCommonRewardPopup(); IsOpen(reward))
                    reward->OnClickCloseRewardPopup();
            } else if (UILevelUpPopup::IsOpen()) {
                pupil.Keep("-level");
                UILevelUpPopup::OnClickBack();
                Pupil::Wait();
            } else {
                pupil.Follow();
            }
        }
        return end();
    }
    static void Press(const engine::Object* part) { Pupil::Tap(Pupil::PixelOf(part)); }
    static bool IsOpen(const UILobbyPopup* popup) { return popup && popup->IsOpen(); }
    static bool IsFree() { return !TutorialManager::isPlayTutorial(); }
    static int Lesson() { return static_cast<int>(TutorialManager::Singleton()->currentTutorial); }

    Pupil pupil;
};

}  // namespace

// The choice of champion is refused at first, so the battle is reached only if the lesson recovers
// from that. Both the stored progress and the champion set for the match are checked.
TEST_F(NewPlayer, IsGivenAChampionAndLedIntoTheFirstBattle) {
    about = "user_tutorial_choice";
    refusal = 400;  // his choice is asked for again
    Begin(0);
    EXPECT_TRUE(Follow([] { return ZKScene_GamePlay::Singleton() != nullptr; }, 120));
    EXPECT_EQ(Held().tutorial, TutorialStep::FirstChampion);
    EXPECT_EQ(GameInfo::Singleton()->champs[0], 5u);
}

namespace {

/// He also does what no hand can show him: he walks, chooses and fights, a little faster than others.
struct WholeWay : NewPlayer {
    // Called once per pass, and acts by place: it picks a champion in the match room, fights in a
    // battle, and starts a quick match from the lobby when no lesson runs. In room and battle it
    // holds back while a lesson speaks, points or blocks touches.
    void Act() {
        using Type = TutorialManager::TutorialType;
        if (const MatchRoom* room = MatchRoom::Singleton()) {
            // Zero means that nobody is chosen yet, so the champion is pressed only until the
            // choice has arrived.
            if (IsWaiting() && GameInfo::Singleton()->champs[0] == 0)
                Press(room->object->Find("Room/Champions/List/5"));
        } else if (ZKScene_GamePlay::Singleton()) {
            ZKUnitEntity* hero = ZKScene_GamePlay::OwnHero();
            const Type lesson = TutorialManager::Singleton()->currentTutorial;
            if (!hero || !ZKScene_GamePlay::LoadingIsComplete() || !IsWaiting()) return;
            if (lesson == Type::Tutorial8 && HasLearned(*hero)) {
                // Once the first point is spent the lesson has what it wants, so the enemy citadel
                // falls by the hero's hand instead of after a long fight.
                ZKGameWorldEvent::Die(ZKGameWorld::Singleton()->EnemyInfo()->citadel, hero);
            } else if (lesson == Type::Tutorial9_1) {
                hero->AI()->SetAIType(ZKComponent_AI::AIType::Hero, true);
                // Leaves only when the game itself knows of the progress and nothing has been
                // asked for more than eight seconds. That is longer than the three after which the
                // restart test breaks off this battle, so the restart comes first.
                if (MyInfo::Singleton()->tutorial == TutorialStep::Campaign && rest > 8)
                    ZKGameManager::Singleton()->ReturnToLobby(false);
            }
        } else if (const LobbyManager* lobby = LobbyManager::Singleton(); lobby && IsFree()) {
            const engine::Object* start = lobby->object->Find("QuickMatch/Start");
            if (start && start->Shown()) Press(start);
        }
    }
    /// His first point is spent.
    static bool HasLearned(const ZKUnitEntity& hero) {
        // The total must be above zero, since before the first point is given none is available
        // either: 0 of 0 is not learned, 1 of 1 is not, 0 left of 1 is.
        return hero.Skill()->TotalSkillPoint() > 0 && hero.Skill()->AvailableSkillPoint() == 0;
    }
    static bool IsWaiting() {
        return !Pupil::IsTold() && !Pupil::IsShown() && !TutorialManager::Singleton()->IsTouchBlock();
    }
    /// He closes the game and starts it again.
    void StartAgain() {
        // The steps build on each other: the old game is closed and gets a frame to end, then what
        // it leaves behind is cleared, and only then does the new one enter.
        ZKGameManager::Singleton()->Restart();
        app.Frame(0);
        client.web.requestList.clear();
        // A champion left over from the last match would keep Act from choosing one, as it presses
        // only while the first entry is zero.
        GameInfo::Singleton()->Reset();
        // The new game begins with the progress that is stored, not with the one that the test had
        // set at the start.
        account = Held();
        Enter();
    }
    // Plays from no champion to the end of the tutorial and then starts once more. The function
    // passed in runs on each pass after Act and may tap or restart the game.
    void Learn(const std::function<void()>& disturb = {}) {
        ZKGlobalData::Singleton()->isStartedFromIntro = true;
        AdmobManager::Singleton()->Init();
        AdmobManager::Singleton()->Request();
        // Without this the count of three at the end would not prove that the lessons gave the
        // champions.
        server.database.Run("DELETE FROM champions WHERE usn = ?", account.usn);
        Begin(0);
        int progress = 0;
        const auto isThrough = [&] {
            if (const int now = Held().tutorial; now != progress) {
                // Progress may skip a step between two passes, but it must not fall back, not even
                // after a restart or a refusal.
                EXPECT_GT(now, progress);
                progress = now;
            }
            // Counted before Act and the disturbance, as both read it. Anything asked sets it back
            // to zero.
            rest = IsWaiting() ? rest + Pupil::FrameTime : 0;
            Act();
            if (disturb) disturb();
            // Stored progress alone is not the end: the last lesson must have left the screen too.
            return progress == TutorialStep::Done && IsFree();
        };
        EXPECT_TRUE(Follow(isThrough, 1800)) << Lesson();
        const auto& champions = MyInfo::Singleton()->champs;
        // An entry may be null or have grade zero; neither counts as owned.
        const auto isOwned = [](const auto& champion) { return champion && champion->grade > 0; };
        EXPECT_EQ(std::ranges::count_if(champions, isOwned), 3);
        EXPECT_EQ(Held().level, 3);

        StartAgain();
        EXPECT_TRUE(IsFree() && Lesson() == 0) << "he knows it all";
    }

    float rest = 0;  // seconds in which nothing has been asked of him
};

}  // namespace

TEST_F(WholeWay, LeadsFromNothingToThreeChampionsAndTheMail) {
    Learn();
}

TEST_F(WholeWay, IsFoundAgainAfterEachRefusalLostLineAndRestart) {
    // Each command that the lessons send starts at zero here. The end demands more than four for
    // each, so a command that was hardly disturbed fails the test.
    for (const char* command :
         {"user_tutorial_choice", "user_tutorial_state_update", "item_gachar", "game_campaign_start",
          "item_relic_equip", "item_champ_lvup", "user_mission_reward", "user_postbox_accept"})
        troubled[command] = 0;
    app.SetSize(960, 720);  // where parts stand closest
    ZKLocalization::SetLanguage(ZKLocalization::Korean);
    constexpr int middle = 3;  // so many things have been asked of him
    constexpr auto freeBattle = static_cast<int>(TutorialManager::TutorialType::Tutorial9_1);
    std::set<int> left;  // lessons
    int lesson = 0, begun = 0, strayed = 0;
    Learn([&] {
        // The exchange gives the lesson of the last pass. When it differs from the present one,
        // counting starts anew: a lesson that begins at 12 things done is left at 15.
        if (std::exchange(lesson, Lesson()) != Lesson()) begun = pupil.done;
        // One stray tap for each thing asked, at a place that looks random but repeats in every
        // run: after 10 things done it is 470, 590.
        if (Pupil::IsShown() && std::exchange(strayed, pupil.done) != pupil.done)
            Pupil::Tap({static_cast<float>(pupil.done * 47 % 960), static_cast<float>(pupil.done * 131 % 720)});
        // The free battle asks for nothing, so counting would not reach its middle; three quiet
        // seconds stand for it there.
        const bool isMiddle = lesson == freeBattle ? rest > 3 : !IsFree() && pupil.done - begun >= middle;
        // The insertion succeeds only the first time. Otherwise a lesson that begins again after
        // the restart would be left again and again.
        if (isMiddle && left.insert(lesson).second) StartAgain();
    });
    EXPECT_EQ(left.size(), 14u);
    for (const auto& [command, times] : troubled)
        EXPECT_GT(times, 4) << command;
}

TEST_F(NewPlayer, WinsTheFirstStageOfTheCampaign) {
    // A fresh manager, so that the stage checked below was chosen in this run.
    DungeonManager::Dispose();
    ZKGlobalData::Singleton()->isStartedFromIntro = true;
    Begin(5);
    const auto hero = [] { return ZKScene_GamePlay::Singleton() ? ZKScene_GamePlay::OwnHero() : nullptr; };
    ASSERT_TRUE(Follow([&] { return hero() != nullptr; }));
    EXPECT_EQ(DungeonManager::Singleton()->StageID(), 1);
    EXPECT_TRUE(IsFree()) << "he fights as he likes";
    hero()->AI()->SetAIType(ZKComponent_AI::AIType::Hero, true);
    EXPECT_TRUE(Until([this] { return Held().tutorial == TutorialStep::Campaign; }, 400));
    EXPECT_EQ(Held().level, 2);
    // The stored account changes first and the game learns of it through the answer, hence a short
    // wait of its own.
    EXPECT_TRUE(Until([] { return MyInfo::Singleton()->tutorial == TutorialStep::Campaign; }, 5));
    EXPECT_TRUE(IsFree());
}

TEST_F(NewPlayer, EquipsAndRaisesHisChampion) {
    account.level = 2;
    Item armor{.usn = account.usn, .code = 2101};
    server.database.Save(armor);
    about = "item_relic_equip";
    refusal = 400;
    Begin(6);
    EXPECT_TRUE(Follow([] { return Lesson() != static_cast<int>(TutorialManager::TutorialType::Tutorial10); }));
    // Set only after the first lesson is over, so that the trouble now meets the second command.
    // Its answer is lost, and the level of exactly 2 shows that asking again does not raise the
    // champion twice.
    about = "item_champ_lvup";
    lostAnswers = 1;
    const auto champion = [] { return MyInfo::Singleton()->getChamp(5); };
    EXPECT_TRUE(champion()->getEquip(1));
    EXPECT_TRUE(Follow([] { return Lesson() != static_cast<int>(TutorialManager::TutorialType::Tutorial11); }));
    EXPECT_EQ(champion()->level, 2);
    EXPECT_EQ(Held().tutorial, TutorialStep::Level);
}

TEST_F(NewPlayer, FindsTheHandOnTheRowThatItMeansHoweverLongTheList) {
    account.level = 2;
    for (int level = 9; level >= 0; --level) {  // the strongest come first, and he can't wear those yet
        // Gives levels 19 down to 11 and last a 1, ten pieces in all. Only the last fits a player
        // of level 2, and the long list puts its row far from the top.
        Item armor{.usn = account.usn, .code = 2101, .level = level > 0 ? 10 + level : 1};
        server.database.Save(armor);
    }
    const LobbyManager& lobby = Begin(6);
    const engine::Object& list = *lobby.itemListPopup->itemTable->object;
    ASSERT_TRUE(Follow([&] { return list.Shown() && Pupil::IsShown(); }));
    // Taken before the list is disturbed; a list that moved would leave the hand on another row.
    const engine::Vector2 hand = Pupil::PixelOf(UITutorialPopup::Instance()->pointing);
    const engine::Vector3 before = list.Position();
    engine::Input::FeedTouchDown(0, hand);
    Pupil::Wait();
    engine::Input::FeedTouchMove(0, hand + engine::Vector2{0, 200});
    Pupil::Wait();
    engine::Input::FeedTouchUp(0, false);
    // The pointer is laid on the list first, so that the wheel would turn it if the lesson did not
    // hold it.
    engine::Input::FeedMouseMove(hand);
    engine::Input::FeedWheel(3);
    Pupil::Wait(0.5f);
    EXPECT_EQ(list.Position(), before);
    pupil.Keep("-row");
    EXPECT_TRUE(Follow([] { return MyInfo::Singleton()->getChamp(5)->getEquip(1) != nullptr; }));
    EXPECT_TRUE(lobby.itemListPopup->itemTable->drag) << "later he looks through it himself";
}

TEST_F(NewPlayer, TakesHisRewardAndHisMail) {
    account.level = 2;
    account.tutorial = TutorialStep::Level;
    // The diary must carry the present day, which the clock set in the constructor keeps the same.
    // One champion raised makes the mission's reward ready to take.
    Diary diary{.usn = account.usn, .day = ServerClock::Morning(engine::Date::Now())};
    diary.steps[QuestData::ChampLevelUp] = 1;
    server.database.Save(diary);
    about = "user_mission_reward";
    refusal = 400;
    Begin(8);
    EXPECT_TRUE(Follow([] { return Lesson() == static_cast<int>(TutorialManager::TutorialType::Tutorial13); }));
    EXPECT_EQ(Held().level, 3);
    about = "user_postbox_accept";
    refusal = 400;
    EXPECT_TRUE(Follow([] { return IsFree(); }));
    EXPECT_EQ(Held().tutorial, TutorialStep::Done);
    EXPECT_EQ(MyInfo::Singleton()->tutorial, TutorialStep::Done);
}

// Lets three seconds pass without a tap. The text must still be there, although answers for the
// lobby come in meanwhile.
TEST_F(NewPlayer, ReadsInPeaceWhileTheLobbyFetchesItsLists) {
    Begin(9);
    Run(3);
    EXPECT_TRUE(Pupil::IsTold());
}
