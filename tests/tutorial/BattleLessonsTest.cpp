/*
 * Plays the lessons for new players frame by frame and checks what they show, allow and leave
 * behind as stored progress. Each lesson opens its scene with the progress preset, and a Pupil
 * then follows the hand or touches the screen until a condition holds or its time is up. Commands
 * to the web server wait in a stand until a test answers them. Where a fight has to end a certain
 * way, the test kills through world events.
 */
#include <algorithm>
#include <functional>

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Combat.h"
#include "data/GameInfo.h"
#include "data/TutorialStep.h"
#include "engine/system/Settings.h"
#include "hud/Finger.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "lobby/LobbyStand.h"
#include "lobby/MatchRoom.h"
#include "match/SquadBattle.h"
#include "match/ZKGameMission_Campaign.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "sim/Component_Feature.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"
#include "support/Pupil.h"
#include "support/WebServerStand.h"
#include "ui/MessageBox.h"

using engine::Object;
using engine::Vector2;

namespace {

/// The battle that a new player begins with, up to the return to the lobby.
struct FirstBattleLesson : testing::Test {
    FirstBattleLesson() {
        MyInfo::Singleton()->tutorial = TutorialStep::FirstChampion;
        battle.TakeSquad({5}, 0);
        SquadBattle::Choose(6, 0);
        battle.Open();
        hero = ZKScene_GamePlay::OwnHero();
    }
    static Object* Part(const std::string& path) { return ZKScene_GamePlay::Screen()->GetBattleUI()->Find(path); }
    static auto& Enemies() { return ZKGameWorld::Singleton()->EnemyInfo()->ourUnitList; }
    static bool IsLeft() { return !ZKScene_GamePlay::Singleton(); }

    /// Until that holds, for some minutes at most.
    bool PlayUntil(const std::function<bool()>& holds) {
        // The condition is asked before each frame and again after the loop, so what comes true in
        // the last frame still counts. One that counts or acts must bear being asked twice in a
        // row.
        for (float left = 300; left > 0 && !holds(); left -= Pupil::FrameTime)
            pupil.Follow();
        return holds();
    }

    SquadBattle battle{SquadBattle::Mode::Campaign};
    WebServerStand client;
    Pupil pupil;
    ZKUnitEntity* hero = nullptr;
};

}  // namespace

TEST_F(FirstBattleLesson, IsLearnedByFollowingTheHandAndEndsInDefeat) {
    int frame = 0;
    const auto fights = [&] {
        if (IsLeft()) return true;
        // Only frames in which he has no life left are counted, so a count above zero proves that
        // he fell. The 1st, 9th, 17th and so on are kept.
        if (hero->LifePoint() <= 0 && ++frame % 8 == 1) pupil.Keep("fallen");
        return false;
    };
    EXPECT_TRUE(PlayUntil(fights));
    EXPECT_GT(frame, 0);
    EXPECT_EQ(MyInfo::Singleton()->tutorial, TutorialStep::FirstBattle) << "the server has never answered";
}

TEST_F(FirstBattleLesson, EndsWellForWhoBeatsTheLastWave) {
    const auto wins = [&] {
        // This condition also acts: in wave 2, outside the boss scene, it kills every living enemy
        // in the hero's name. Without a campaign mission the cast gives null and nobody dies.
        const auto* mission = dynamic_cast<ZKGameMission_Campaign*>(SquadBattle::Mission());
        if (mission && mission->wave == 2 && !mission->IsBossScene)
            for (ZKUnitEntity* enemy : Enemies())
                if (enemy->IsAlive()) ZKGameWorldEvent::Die(enemy, hero);
        return IsLeft();
    };
    EXPECT_TRUE(PlayUntil(wins));
    EXPECT_EQ(MyInfo::Singleton()->tutorial, TutorialStep::FirstBattle);
}

TEST_F(FirstBattleLesson, IsReadByWhoHammersOnTheSword) {
    const auto strikes = [] { return ZKGameWorld::Singleton()->Target && Part("Skillbuttons/AttackButton")->Shown(); };
    ASSERT_TRUE(PlayUntil(strikes));
    // Opened on purpose: further down it must have gone once the lesson speaks.
    Part("SkillInfo")->SetVisible(true);
    const auto hammer = [](float seconds) {
        // One second gives four taps, with 1, 0.7, 0.4 and 0.1 left.
        for (; seconds > 0; seconds -= 0.3f) {
            Pupil::Tap(Pupil::PixelOf(Part("Skillbuttons/AttackButton")));
            Pupil::Wait();
        }
    };
    for (float left = 60; left > 0 && !Pupil::IsTold(); --left)
        hammer(1);
    const UITutorialPopup& popup = *UITutorialPopup::Instance();
    const int step = popup.Step();
    // Taps this early were meant for the sword, so they must neither turn the page nor fill in the
    // rest of the text. If he keeps hammering, they count, and the lesson moves on by exactly one
    // step.
    hammer(1.2f);
    EXPECT_EQ(popup.Step(), step);
    EXPECT_LT(popup.labelSpeech->text.size(), 40u) << "no tap has completed it";
    EXPECT_FALSE(Part("SkillInfo")->Shown()) << "he fights behind it";
    hammer(1.5f);
    EXPECT_EQ(popup.Step(), step + 1) << "he means it";
}

TEST_F(FirstBattleLesson, ShowsTheSwordAgainToWhoeverHasWalkedAway) {
    const auto strikes = [] { return ZKGameWorld::Singleton()->Target && Part("Skillbuttons/AttackButton")->Shown(); };
    ASSERT_TRUE(PlayUntil(strikes));
    const Vector2 thumb = Pupil::PixelOf(Part("VirtualPad"));
    // Finger 1 drags the pad 40 pixels along y and holds it for 1.5 seconds. The hand must be gone
    // when he lets go and back three seconds later.
    engine::Input::FeedTouchDown(1, thumb);
    engine::Input::FeedTouchMove(1, thumb + Vector2{0, 40});
    Pupil::Wait(1.5f);
    engine::Input::FeedTouchUp(1, false);
    EXPECT_FALSE(Pupil::IsShown());
    Pupil::Wait(3);
    EXPECT_TRUE(ZKGameWorld::Singleton()->Target);
    EXPECT_TRUE(Pupil::IsShown());
    pupil.Keep("again");
}

TEST_F(FirstBattleLesson, TakesTheFirstTapOnWhatItShows) {
    const Object *aim = Part("Skillbuttons/TargetButton1"), *sword = Part("Skillbuttons/AttackButton");
    // The button being taught is lifted to the message box layer, which tells the test that its
    // turn has come; the sword can't be used meanwhile.
    ASSERT_TRUE(PlayUntil([&] { return aim->Layer() == "UIMessageBox"; }));
    EXPECT_FALSE(sword->Get<engine::Button>()->usable);
    pupil.Keep("aim");
    Pupil::Tap(Pupil::PixelOf(aim));
    EXPECT_TRUE(ZKGameWorld::Singleton()->TargetNext);
    const auto isDone = [&] { return Pupil::IsShown() && sword->Get<engine::Button>()->usable; };
    EXPECT_TRUE(PlayUntil(isDone));
    Pupil::Wait(1);
    EXPECT_EQ(engine::GetAlpha(aim), 1) << "it blinks no more";
}

TEST_F(FirstBattleLesson, TakesADraggedSkillToo) {
    const Object* button = Part("Skillbuttons/SkillButton4");
    EXPECT_TRUE(PlayUntil([&] { return Pupil::IsShown() && button->Layer() == "UIMessageBox"; }));
    const ZKSkillScriptBase* skill = hero->Skill()->GetSkillBySlotType(4);
    const Vector2 from = Pupil::PixelOf(button);
    // The finger moves in three stages with a wait before each, so that the game sees a drag and
    // not a jump. For an offset of -200, 200 it passes -20, 20 and -100, 100 on its way.
    const auto drag = [&](Vector2 to) {
        engine::Input::FeedTouchDown(0, from);
        for (const float way : {0.1f, 0.5f, 1.0f}) {
            Pupil::Wait();
            engine::Input::FeedTouchMove(0, from + (to - from) * way);
        }
        Pupil::Wait();
        pupil.Keep("aims");
        engine::Input::FeedTouchUp(0, false);
        Pupil::Wait(1);
    };
    // Let go where nobody stands, the skill leaves the lesson where it was. The second drag ends
    // on the target, and the cooldown that then runs proves that the skill was cast.
    drag(from + Vector2{-200, 200});
    EXPECT_TRUE(Pupil::IsShown()) << "there was nobody";
    drag(Finger::PixelOf(ZKGameWorld::Singleton()->Target->Position() + engine::Vector3{0, 0.6f, 0}));
    EXPECT_FALSE(Pupil::IsShown());
    EXPECT_GT(skill->RemainingCoolTime(), 0);
}

TEST_F(FirstBattleLesson, LetsHimFightOnWhenItCannotGoOn) {
    EXPECT_TRUE(PlayUntil([] { return TutorialManager::isPlayTutorial(); }));
    // With this button disabled the lesson has no way forward. It must end by itself within the
    // limit of PlayUntil, and hidden controls, immunity and a halted clock must end with it.
    Part("Skillbuttons/TargetButton1")->Get<engine::Button>()->usable = false;
    EXPECT_TRUE(PlayUntil([] { return !TutorialManager::isPlayTutorial(); }));
    for (const char* part : {"VirtualPad", "Skillbuttons/SkillButton1", "OptionButton"})
        EXPECT_TRUE(Part(part)->Shown()) << part;
    EXPECT_FALSE(hero->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::ImmuneToPhysicalDamage));
    const float now = ZKFixedUpdator::currentTime();
    Pupil::Wait(1);
    EXPECT_GT(ZKFixedUpdator::currentTime(), now);
}

// The practice match -------------------------------------------------------------------------------------------------

TEST(RoomLesson, EndsWithReadyAndARefusalLetsHimTryAgain) {
    LobbyStand stand;
    WebServerStand server;
    Pupil pupil;
    MyInfo::Singleton()->tutorial = TutorialStep::RubyBook;
    GameInfo& game = *GameInfo::Singleton();
    game.mode = GameInfo::Mode::NormalMatch;
    game.map = GameInfo::Arena;
    game.match = GameInfo::Three;
    engine::LoadScene("MatchRoom");
    stand.Run(0.1f);
    const auto part = [](const char* path) { return MatchRoom::Singleton()->object->Find(path); };
    // The exit is hidden while the lesson runs; its return further down shows that the room is
    // free again.
    EXPECT_FALSE(part("Room/Exit")->Shown());
    for (int i = 0; i < 200 && !Pupil::IsShown(); ++i)
        pupil.Follow();
    for (const char* button : {"Room/Champions/List/14", "Room/Info/Skill1"}) {
        EXPECT_TRUE(PressPart(part(button))) << button;
        stand.Run(1);
    }
    EXPECT_TRUE(part("Skills")->Shown());
    PressKey(engine::Key::Escape);
    stand.Run(1);
    EXPECT_FALSE(part("Skills")->Shown());
    for (int i = 0; i < 400 && server.web.requestList.empty(); ++i)
        pupil.Follow();
    EXPECT_EQ(game.champs[0], TutorialManager::GetMainChamp());
    ASSERT_FALSE(server.web.requestList.empty());
    EXPECT_EQ(server.web.requestList.front()->command, WebServerRequest::game_start);
    // Give is not used here: the packet is only marked as answered, and the frames that follow
    // pick it up.
    server.web.requestList.front()->response = *engine::Json::Parse(R"({"code": 500})");
    server.web.requestList.front()->state = 1;
    stand.Run(0.5f);
    MessageBox::Close();
    stand.Run(0.2f);
    EXPECT_FALSE(MessageBox::Current());
    EXPECT_FALSE(TutorialManager::isPlayTutorial());
    EXPECT_TRUE(part("Room/Exit")->Shown());
    // Emptied so that whatever is found after the tap on Ready is a new command.
    server.web.requestList.clear();
    Pupil::Tap(Pupil::PixelOf(part("Room/Ready")));
    EXPECT_FALSE(server.web.requestList.empty());
}

namespace {

struct PracticeLesson : testing::Test {
    explicit PracticeLesson(GameInfo::Map map = GameInfo::Arena) {
        RegisterRooms();
        TrialMatch{.map = map, .champions = {5, 1, 3, 4, 2, 6}}.Open();
        // Progress and intro flag are in place before the wait for loading; teams and hero are
        // fetched only after it.
        MyInfo::Singleton()->tutorial = TutorialStep::RubyBook;
        ZKGlobalData::Singleton()->isStartedFromIntro = true;
        while (!ZKScene_GamePlay::LoadingIsComplete())
            Pupil::Wait();
        own = ZKGameWorld::Singleton()->TeamInfo();
        enemy = ZKGameWorld::Singleton()->EnemyInfo();
        hero = ZKScene_GamePlay::OwnHero();
    }
    static bool IsStunned(const ZKUnitEntity* unit) {
        return unit->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::Stunned);
    }
    /// Until he has spent his first point.
    void Learn() {
        const ZKComponent_Skill& skill = *hero->Skill();
        // Having no points left is not enough, since that also holds before he has earned one: 0
        // earned and 0 left goes on, 1 and 1 too, 1 and 0 ends it. After 200 seconds it gives up
        // silently.
        for (float left = 200; left > 0 && (skill.TotalSkillPoint() == 0 || skill.AvailableSkillPoint() > 0);
             left -= Pupil::FrameTime)
            pupil.Follow();
    }

    engine::App app{{.headless = true}};
    WebServerStand client;
    Pupil pupil;
    ZKGamePlay_TeamInfo *own = nullptr, *enemy = nullptr;
    ZKUnitEntity* hero = nullptr;
};
// GoogleTest builds fixtures without arguments, so another map takes a type of its own.
struct PracticeOnTheBridge : PracticeLesson {
    PracticeOnTheBridge() : PracticeLesson(GameInfo::Bridge) {}
};

}  // namespace

TEST_F(PracticeLesson, LeavesTheFirstTowerToThePlayerAndEndsWithTheMatch) {
    Pupil::Wait(0.5f);
    // During the lesson his companion and his rival are stunned, the rival has half his usual
    // life, and the enemy citadel 30 percent of its own: for a maximum of 1000, 299 to 301 pass.
    EXPECT_TRUE(IsStunned(own->contHero[1]) && IsStunned(enemy->contHero[0]));
    const ZKComponent_Combat& rival = *enemy->contHero[0]->Combat();
    EXPECT_NEAR(rival.CurrentLifePointMax(), rival.originalStatus->LifeReal() / 2, 1);
    EXPECT_NEAR(enemy->citadel->LifePoint(), enemy->citadel->LifePointMax() * 0.3f, 1);
    Learn();
    EXPECT_EQ(hero->Feature()->GetStep(0), 1) << "he has bought his first upgrade";
    EXPECT_EQ(hero->Skill()->TotalSkillPoint(), 1);
    EXPECT_EQ(hero->Skill()->AvailableSkillPoint(), 0);
    EXPECT_TRUE(IsStunned(own->contHero[1]) && IsStunned(enemy->contHero[0]));
    EXPECT_FALSE(own->contHero[1]->isUIVisible);

    // The experience comes before the tower falls, so that he is ahead when the others wake: the
    // companion is raised to his level, the rival stays at 1.
    ZKGameWorldEvent::RewardExperience(hero, 1000);
    ZKGameWorldEvent::Die(enemy->contTurret.front(), hero);
    Pupil::Wait(0.5f);
    EXPECT_GT(hero->level, 2);
    EXPECT_EQ(own->contHero[1]->level, hero->level);
    EXPECT_EQ(enemy->contHero[0]->level, 1);
    EXPECT_FALSE(IsStunned(own->contHero[1]) || IsStunned(enemy->contHero[0]));
    EXPECT_TRUE(own->contHero[1]->isUIVisible);
    pupil.Keep("free");
    // He dies on purpose. Being alive again is not enough, as the immunity must come with his
    // return; 600 frames are the limit.
    ZKGameWorldEvent::Die(hero, enemy->contHero[0]);
    const auto isShielded = [this] {
        return hero->IsAlive() && hero->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::ImmuneToPhysicalDamage);
    };
    for (int i = 0; i < 600 && !isShielded(); ++i)
        Pupil::Wait();
    EXPECT_TRUE(isShielded()) << "he has come back";

    ZKGameWorldEvent::Die(enemy->citadel, hero);
    for (int i = 0; i < 600 && ZKScene_GamePlay::Singleton(); ++i)
        if (!pupil.Follow() && i % 100 == 60) pupil.Keep("end");
    EXPECT_FALSE(ZKScene_GamePlay::Singleton());
    EXPECT_EQ(MyInfo::Singleton()->tutorial, TutorialStep::Practice);
    EXPECT_FALSE(engine::Settings::Has(TutorialManager::keyTip[1])) << "tips have disturbed the lesson";
}

TEST_F(PracticeLesson, ShowsTheWayToWhoeverStandsAbout) {
    Learn();
    ZKGameWorld::Singleton()->Target = enemy->citadel;  // far away
    Pupil::Wait(6);
    EXPECT_TRUE(UITutorialPopup::Instance()->pointing->Visible());
    pupil.Keep("way");
}

TEST_F(PracticeLesson, TellsOnceWhyATowerStrikesHim) {
    Learn();
    const ZKUnitEntity* tower = enemy->contTurret.front();
    // Each try starts from full life, three units from the tower, and waits at most 50 frames for
    // the popup. The second try, further down, must come to nothing.
    const auto isTold = [&] {
        hero->Combat()->SetCurrentLifePoint(hero->LifePointMax());
        hero->SetPosition(tower->Position() + engine::Vector3{0, 0, 3});
        for (int i = 0; i < 50 && hero->IsAlive() && !Pupil::IsTold(); ++i)
            Pupil::Wait();
        return Pupil::IsTold();
    };
    ASSERT_TRUE(isTold());
    const float life = hero->LifePoint();
    EXPECT_GT(life, 0);
    EXPECT_LT(life, hero->LifePointMax());
    // He still stands by the tower, so life that stays the same for five seconds shows that the
    // match has stopped.
    Pupil::Wait(5);
    EXPECT_EQ(hero->LifePoint(), life) << "it waits while he reads";
    pupil.Keep("tower");
    while (Pupil::IsTold())
        pupil.Follow();
    EXPECT_FALSE(isTold());
    EXPECT_TRUE(TutorialManager::isPlayTutorial());
}

TEST_F(PracticeOnTheBridge, SendsNobodyAheadOfHisMinionsAndIsOverWithTheMatch) {
    Learn();
    const ZKUnitEntity* tower = *std::ranges::min_element(
        enemy->contTurret, {}, [](const ZKUnitEntity* each) { return each->Position().SqrLength(); });
    // A vector of length 1 from the tower towards his own citadel, so 13 and 20 are distances in
    // units. At 13 the hand stays away, at 20 it shows.
    const engine::Vector3 back = (own->citadel->Position() - tower->Position()).Normalized();
    hero->SetPosition(tower->Position() + back * 13);
    Pupil::Wait(5);
    EXPECT_FALSE(Pupil::IsShown()) << "the tower would shoot at him";
    hero->SetPosition(tower->Position() + back * 20);
    Pupil::Wait(5);
    EXPECT_TRUE(Pupil::IsShown());
    ZKGameWorldEvent::Die(own->citadel, enemy->contHero[0]);
    // He only waits here and follows nothing. Between the end of the match and the end of its
    // scene, no frame may show the hand.
    for (int i = 0; i < 600 && ZKScene_GamePlay::Singleton(); ++i) {
        Pupil::Wait();
        EXPECT_FALSE(Pupil::IsShown() && !ZKGameWorld::Singleton()->isGamePlayStarted) << "frame " << i;
    }
    EXPECT_FALSE(ZKScene_GamePlay::Singleton());
    EXPECT_EQ(MyInfo::Singleton()->tutorial, TutorialStep::Practice);
}
