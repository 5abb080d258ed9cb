/*
 * Checks the tips that a match gives when something happens for the first time. The fixture opens
 * a match for a player whose lessons are done; which tips he has had is stored as bits, in one
 * setting for each map. Await leaves a single tip open, and TellsEach then brings about its
 * occasion, compares the text and closes it. The other tests cover when tips stop the match, what
 * closes them, and how an online match shows cards instead.
 */
#include <gtest/gtest.h>

#include "RegisterRooms.h"
#include "account/MyInfo.h"
#include "combat/ZKComponent_Combat.h"
#include "data/GameTerms.h"
#include "data/TutorialStep.h"
#include "data/ZKGlobalData.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/system/Settings.h"
#include "hud/battle/UIOptionPopup.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/input/UIJoystick.h"
#include "hud/input/ZKInputEvent_GamePlay.h"
#include "match/TrialMatch.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "sim/ZKComponent_Achievement.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"
#include "support/Pupil.h"

namespace {

using Form = ZKGameDataDefine::EntityForm;
using BridgeTip = TutorialManager::DivineBridgeTip;
using ArenaTip = TutorialManager::DivineArenaTip;

/// A match of somebody who is past all lessons.
struct MatchTips : testing::Test {
    explicit MatchTips(GameTerms::Map map = GameTerms::Bridge) : mode(map == GameTerms::Bridge ? 0 : 1) {
        RegisterRooms();
        TrialMatch{.map = map}.Open();
        MyInfo::Singleton()->tutorial = TutorialStep::Done;
        while (!ZKScene_GamePlay::LoadingIsComplete())
            Pupil::Wait();
        world = ZKGameWorld::Singleton();
        hero = ZKScene_GamePlay::OwnHero();
    }
    // Bit n of the stored number stands for tip n.
    int Stored() const { return engine::Settings::Int(TutorialManager::keyTip[mode]); }
    static const UITutorialPopup& Popup() { return *UITutorialPopup::Instance(); }
    static bool IsCardShown() { return Popup().tipCard->Shown(); }
    static void Tap() { Pupil::Tap(Pupil::PixelOf(Popup().panelSpeech->Find("Board"))); }
    static void TapBattle() { Pupil::Tap({640, 400}); }
    void Read() const {
        // A fresh tip ignores taps for a while; after this wait one tap on its board must close
        // it.
        Pupil::Wait(1.1f);
        Tap();
        EXPECT_FALSE(Pupil::IsTold());
    }

    /// He attacks that one, who comes close enough to be seen.
    std::function<void()> Attack(ZKUnitEntity* unit) const {
        // The closure runs later, once a frame, and puts the unit back beside the hero each time.
        return [this, unit] {
            unit->SetPosWithRenderer(hero->Position() + engine::Vector3{2, 0, 2});
            world->Target = unit;
        };
    }
    /// Only that tip is left to be told, and nothing has happened yet.
    void Await(int tip) const {
        // Each occasion is undone before the manager starts again, or one left from the case
        // before could bring up a tip at once.
        world->Target = nullptr;
        hero->experience = 0;
        hero->level = 1;
        hero->Achievement()->KillCount = 0;
        hero->Combat()->usedSupplyItemCount = 0;
        hero->Combat()->SetCurrentLifePoint(hero->LifePointMax());
        hero->Skill()->specialAttack[0]->isSkillProcessing = false;
        hero->SetIsHideBush(false);
        TutorialManager* manager = TutorialManager::Singleton();
        const int last = mode == 0 ? static_cast<int>(BridgeTip::Complete) : static_cast<int>(ArenaTip::Complete);
        // Marks all tips from 1 up to the one before Complete as told, except the awaited one. If
        // last were 5 and tip 2, 32 - 2 gives 30, binary 11110, and taking out bit 2 leaves 26,
        // binary 11010.
        engine::Settings::SetInt(TutorialManager::keyTip[mode], ((1 << last) - 2) & ~(1 << tip));
        mode == 0 ? manager->StartDivineBridgeTip() : manager->StartDivineArenaTip();
        Pupil::Wait();
        EXPECT_FALSE(Pupil::IsTold()) << tip;
    }
    template <class Tip>
    struct Case {
        Tip tip;
        std::function<void()> happens;
    };
    template <class Tip>
    void TellsEach(const std::vector<Case<Tip>>& cases) {
        for (const auto& [tip, happens] : cases) {
            const int number = static_cast<int>(tip);
            Await(number);
            // The occasion may be brought about up to ten times, so it has to set values and not
            // add to them. A failed ASSERT further down leaves only this function, and the test
            // goes on.
            for (int frame = 0; frame < 10 && !Pupil::IsTold(); ++frame, Pupil::Wait())
                happens();
            EXPECT_TRUE(Stored() & (1 << number)) << number;
            ASSERT_TRUE(Pupil::IsTold()) << number;
            // Mode 0 and tip 3 give the key InstanceTip003.
            EXPECT_EQ(Popup().labelSpeech->text,
                      ZKLocalization::getString(engine::Format("InstanceTip{0}{1:D2}", mode, number)));
            pupil.Keep("tip" + std::to_string(mode * 100 + number));
            EXPECT_FALSE(TutorialManager::IsCompleteTip(mode));
            Read();
        }
    }

    engine::App app{{.headless = true}};
    Pupil pupil;
    int mode;
    ZKGameWorld* world = nullptr;
    ZKUnitEntity* hero = nullptr;
};
struct MatchTipsOnTheArena : MatchTips {
    MatchTipsOnTheArena() : MatchTips(GameTerms::Arena) {}
};

}  // namespace

TEST_F(MatchTips, AreToldWhenTheyFirstMatter) {
    // The minion is spawned while the list is being built, before the first Await; only the attack
    // itself waits for its turn.
    const ZKGamePlay_TeamInfo& enemy = *world->EnemyInfo();
    TellsEach<BridgeTip>({
        {BridgeTip::MinionTarget, Attack(ZKGameWorldEvent::SpawnSuperMinion(GameTerms::Red, 0))},
        {BridgeTip::Reawrd, [&] { hero->experience = 1; }},
        {BridgeTip::LevelUp, [&] { hero->level = 2; }},
        {BridgeTip::UseSkill, [&] { hero->Skill()->specialAttack[0]->isSkillProcessing = true; }},
        {BridgeTip::ChampTarget, Attack(enemy.contHero[0])},
        {BridgeTip::FirstKill, [&] { hero->Achievement()->KillCount = 1; }},
        {BridgeTip::TowerTarget, Attack(enemy.contTurret.front())},
        {BridgeTip::LowHP, [&] { hero->Combat()->SetCurrentLifePoint(hero->LifePointMax() * 0.28f); }},
        {BridgeTip::GetItem, [&] { hero->Combat()->usedSupplyItemCount = 1; }},
    });
    Pupil::Wait(10);
    EXPECT_TRUE(TutorialManager::IsCompleteTip(0));
    EXPECT_FALSE(TutorialManager::IsCompleteTip(1));
}

TEST_F(MatchTipsOnTheArena, AreToldWhenTheyFirstMatter) {
    const auto aim = [&](Form form) {
        const uint32_t code = ZKGlobalData::ConvertBasicEntityFromForm(form);
        return Attack(world->GenerateNonPlayerCharacter(code, GameTerms::Neutral));
    };
    // ImpTarget is in twice: Await opens it again, so each of the two forms must bring it up by
    // itself.
    TellsEach<ArenaTip>({
        {ArenaTip::Bush, [&] { hero->SetIsHideBush(true); }},
        {ArenaTip::ImpTarget, aim(Form::Neutral_Imp)},
        {ArenaTip::ImpTarget, aim(Form::Neutral_ImpKing)},
        {ArenaTip::ElementalTarget, aim(Form::Neutral_Elemental)},
        {ArenaTip::RedDevilTarget, aim(Form::Neutral_RedDevil)},
        {ArenaTip::UpoTarget, aim(Form::Neutral_SoulEnt)},
        {ArenaTip::LowHP, [&] { hero->Combat()->SetCurrentLifePoint(hero->LifePointMax() * 0.28f); }},
        {ArenaTip::GetItem, [&] { hero->Combat()->usedSupplyItemCount = 1; }},
    });
    Pupil::Wait(10);
    EXPECT_TRUE(TutorialManager::IsCompleteTip(1));
}

TEST_F(MatchTips, StopTheMatchOneAfterTheOtherUntilATap) {
    auto* pad = ZKScene_GamePlay::Singleton()->inputEvent->JoyStick();
    const engine::Vector2 thumb = Pupil::PixelOf(pad->object);
    // Finger 1 holds the pad from here to the end; tips and the taps of another finger must not
    // break its hold.
    engine::Input::FeedTouchDown(1, thumb);
    Pupil::Wait();
    engine::Input::FeedTouchMove(1, thumb + engine::Vector2{60, 0});
    // Two tips become due while the options are open, and neither may begin. Once they are closed,
    // the bit of LevelUp is stored as soon as that tip starts.
    ZKScene_GamePlay::Screen()->optionPopup->OnClick();
    hero->experience = 1;
    hero->level = 2;
    Pupil::Wait(0.3f);
    EXPECT_EQ(Stored(), 0) << "he is at the options";
    ZKScene_GamePlay::Screen()->optionPopup->OnClickClose();
    Pupil::Wait(0.2f);
    EXPECT_EQ(Stored(), 1 << static_cast<int>(BridgeTip::LevelUp)) << "the higher one; its match has begun it";

    // Neither a tap nor the back key closes a tip this early, and the clock stands still until it
    // is read.
    const float now = ZKFixedUpdator::currentTime();
    Tap();
    ZKScene_GamePlay::Screen()->OnClickBack();
    Pupil::Wait(0.5f);
    EXPECT_TRUE(Pupil::IsTold()) << "nobody reads so fast";
    EXPECT_EQ(ZKFixedUpdator::currentTime(), now);
    // Shown long enough, it closes by a tap on its board but not by one on the battle.
    Pupil::Wait(1);
    TapBattle();
    EXPECT_TRUE(Pupil::IsTold()) << "he is still fighting";
    Read();
    Pupil::Wait(0.5f);
    EXPECT_GT(ZKFixedUpdator::currentTime(), now);
    EXPECT_GT(pad->position.x, 0) << "his thumb has never left the pad";

    // The tip that had to stand back comes later by itself; after three more seconds a tap on the
    // battle closes it too.
    Pupil::Wait(10);
    EXPECT_TRUE(Stored() & (1 << static_cast<int>(BridgeTip::Reawrd)));
    EXPECT_TRUE(Pupil::IsTold());
    Pupil::Wait(3.2f);
    TapBattle();
    EXPECT_FALSE(Pupil::IsTold()) << "taps count everywhere by now";

    hero->Combat()->SetCurrentLifePoint(1);
    Pupil::Wait(0.2f);
    EXPECT_TRUE(Pupil::IsTold()) << "this can't wait";
    Pupil::Wait(1);
    ZKScene_GamePlay::Screen()->OnClickBack();
    Pupil::Wait();
    EXPECT_FALSE(Pupil::IsTold());
    EXPECT_FALSE(ZKScene_GamePlay::Screen()->IsCovered()) << "the back key has closed the tip alone";
}

TEST_F(MatchTips, LeaveAnOnlineMatchFree) {
    // Changed once the match is loaded. From here on a tip comes as a card, the clock runs on, and
    // touches still reach the pad and the slot.
    GameTerms::Current()->mode = GameTerms::Mode::RankMatch;
    const auto* pad = ZKScene_GamePlay::Singleton()->inputEvent->JoyStick();
    const float now = ZKFixedUpdator::currentTime();
    hero->experience = 1;
    Pupil::Wait(0.5f);
    ASSERT_TRUE(IsCardShown());
    pupil.Keep("online");
    EXPECT_GT(ZKFixedUpdator::currentTime(), now);
    EXPECT_FALSE(Pupil::IsTold() || Popup().IsTouchBlock());
    for (const engine::Object* part : {pad->object, ZKScene_GamePlay::Screen()->GetBattleUI()->Find("TrainSlot/Slot1")})
        EXPECT_EQ(engine::Touches::ObjectUnder(Pupil::PixelOf(part)), part);
    EXPECT_FALSE(engine::Touches::ObjectUnder({640, 360}));
    Pupil::Wait(13);
    EXPECT_FALSE(IsCardShown()) << "it leaves by itself";

    // The next card gets nine seconds to appear, and this one goes by a tap on its board.
    hero->level = 2;
    Pupil::Wait(9);
    ASSERT_TRUE(IsCardShown());
    Pupil::Tap(Pupil::PixelOf(Popup().tipCard->Find("Side/Board")));
    Pupil::Wait(0.5f);
    EXPECT_FALSE(IsCardShown());

    hero->Combat()->SetCurrentLifePoint(1);
    Pupil::Wait(1);
    ASSERT_TRUE(IsCardShown()) << "he is weak";
    hero->Combat()->SetCurrentLifePoint(hero->LifePointMax());
    Pupil::Wait(0.5f);
    EXPECT_FALSE(IsCardShown()) << "he was";

    hero->Achievement()->KillCount = 1;
    Pupil::Wait(9);
    ASSERT_TRUE(IsCardShown());
    // Stopping the match also takes away a card that nobody has closed.
    world->isGamePlayStarted = false;
    Pupil::Wait(0.5f);
    EXPECT_FALSE(IsCardShown()) << "the match is over";
}
