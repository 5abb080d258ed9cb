/*
 * Checks the battle buttons that give commands: portraits, attack, the way home, pings, automatic
 * play and upgrade slots. The tests open the real prefabs on a battle screen, click or tap them,
 * and read the effect from the match, the camera, the hero's AI or the button's own sprites.
 * Clicks act at once, while sprites and texts follow in the next frame, which is why
 * screen.Frame() stands between a change and a look at the button. The portraits' focus and the
 * time of the last ping are shared between buttons, and some tests are about just that sharing.
 */
#include <gtest/gtest.h>

#include "ai/ZKComponent_AI.h"
#include "ai/ZKPlayerControlAI.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "combat/buffs/ZKBuffTownPortal.h"
#include "data/FeatureInfo.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Clock.h"
#include "engine/system/Settings.h"
#include "hud/BattleScreen.h"
#include "hud/battle/UIButtonAttack.h"
#include "hud/battle/UIButtonAuto.h"
#include "hud/battle/UIButtonFeature.h"
#include "hud/battle/UIButton_Player.h"
#include "hud/battle/ZKUIButton_TownPortal.h"
#include "hud/input/ZKCameraManager.h"
#include "hud/input/ZKClickLandAndMove.h"
#include "hud/input/ZKTouchMaster.h"
#include "sim/Component_Feature.h"

using engine::Object;
using Basis = ZKBasisBuffDefine;

namespace {

// The base classes are constructed before the members, so the battle is there when the camera's
// rig is made.
struct CommandButtonTest : testing::Test, BattleScreen {
    ZKCameraManager* camera = Object::Make("Rig")->Add<ZKCameraManager>();

    // The eye looks straight down from a height of 10, so units at the origin are in view and one
    // at x 50 is not.
    CommandButtonTest() {
        Object* eye = Object::Make("Eye");
        eye->SetTag("MainCamera");
        eye->SetPosition({0, 10, 0});
        eye->SetEuler({90, 0, 0});
        eye->Add<engine::Camera>();
    }
    // The slot must be set before the first frame, after which the portrait knows its player.
    // Slots from 0 are the hero's side, slots from 10 the opponents'.
    UIButton_Player* Portrait(int slot) {
        Object* object = engine::Instantiate("Base/UI/Prefabs/Battle/Portrait", screen.root->object);
        auto* portrait = object->Get<UIButton_Player>();
        portrait->slot = slot;
        screen.Frame();
        return portrait;
    }
};

}  // namespace

TEST_F(CommandButtonTest, PortraitsShowWhoIsThere) {
    // Fetched before the portraits are made, because a portrait without a player hides itself, as
    // slots 1 and 11 show.
    ZKUnitEntity* enemy = match.Hero(GameTerms::Red);
    UIButton_Player* own = Portrait(0);
    UIButton_Player* other = Portrait(10);
    EXPECT_EQ(own->player, hero);
    EXPECT_EQ(other->player, enemy);
    EXPECT_FALSE(Portrait(1)->object->Visible()) << "nobody plays there";
    EXPECT_FALSE(Portrait(11)->object->Visible());

    // A quarter of the bar, as this champion has 1000 life points when full.
    enemy->Combat()->SetCurrentLifePoint(250);
    enemy->respawnTimer = 6.2f;
    screen.Frame();
    EXPECT_FLOAT_EQ(other->hp->fill, 0.25f);
    enemy->ChangeAliveState(false);
    screen.Frame();
    EXPECT_TRUE(other->portrait->grey);
    // The time is rounded up, so 6.2 seconds read 7.
    EXPECT_EQ(other->timer->text, "7");
    enemy->ChangeAliveState(true);
    screen.Frame();
    EXPECT_FALSE(other->portrait->grey);
    EXPECT_EQ(other->timer->text, "");
}

TEST_F(CommandButtonTest, OnlyWhoCanBeSeenAndHurtIsATarget) {
    ZKUnitEntity* enemy = match.Hero(GameTerms::Red);
    UIButton_Player* portrait = Portrait(10);
    EXPECT_TRUE(portrait->SetTarget());
    EXPECT_FALSE(Portrait(0)->SetTarget()) << "an ally";

    // Each state is removed before the next is tried, so that a refusal has a single cause.
    for (const Basis::Type state : {Basis::Invincible, Basis::Hide}) {
        const int buff = enemy->BasisBuff()->ApplyBasicBuff(state);
        EXPECT_FALSE(portrait->SetTarget()) << state;
        enemy->BasisBuff()->RemoveBuff(buff);
    }
    enemy->SetIsHideBush(true);
    EXPECT_FALSE(portrait->SetTarget());
    enemy->SetIsHideBush(false);
    enemy->SetPosWithRenderer({50, 0, 0});
    EXPECT_FALSE(portrait->SetTarget()) << "beside the screen";
    // Back into view, or the click below would be refused as well.
    enemy->SetPosWithRenderer({});

    portrait->OnClick();
    EXPECT_EQ(match.world.Target, enemy);
    screen.Frame();
    EXPECT_TRUE(portrait->blow->Visible() && portrait->arrow->Visible());
}

TEST_F(CommandButtonTest, TheCameraFollowsOneAlly) {
    ZKUnitEntity* ally = match.Hero(GameTerms::Blue);
    UIButton_Player *first = Portrait(0), *second = Portrait(1);
    // The focus is the slot of the ally being followed, or -1 for none.
    EXPECT_EQ(UIButton_Player::GetFocus(), -1);
    // The second click takes the focus from the first portrait, whose mark is gone after the next
    // frame.
    first->OnClick();
    second->OnClick();
    screen.Frame();
    EXPECT_EQ(camera->followingTarget, ally);
    EXPECT_EQ(UIButton_Player::GetFocus(), 1);
    EXPECT_FALSE(first->blow->Visible());

    // A click on the portrait that has the focus gives it up and leaves the camera free to be
    // dragged.
    second->OnClick();
    EXPECT_EQ(camera->currentState, ZKCameraManager::State::MoveWithDragging);
    EXPECT_EQ(UIButton_Player::GetFocus(), -1);

    ally->ChangeAliveState(false);
    second->OnClick();
    EXPECT_EQ(UIButton_Player::GetFocus(), -1) << "the dead are not followed";

    // From here on the camera is changed behind the portraits' backs; they find out in the next
    // frame and give up the focus by themselves.
    first->OnClick();
    ZKCameraManager::SetCameraType(ZKCameraManager::State::MoveWithDragging);
    screen.Frame();
    EXPECT_EQ(UIButton_Player::GetFocus(), -1) << "the player has dragged the camera away";
    EXPECT_FALSE(first->blow->Visible());

    // Alive again first, since a click on a dead ally gives no focus.
    ally->ChangeAliveState(true);
    second->OnClick();
    ZKCameraManager::SetFollowingTarget(hero);  // as when the champion is back in the match
    screen.Frame();
    EXPECT_EQ(UIButton_Player::GetFocus(), -1) << "the camera has gone to somebody else";
    EXPECT_FALSE(second->blow->Visible());
}

TEST_F(CommandButtonTest, AReleaseOverAPortraitCountsOnceWhileASkillIsAimed) {
    ZKGlobalData::Singleton()->gameData = std::make_shared<ZKGameDataDefine>(ZKGameDataDefine::Settings());
    ZKUnitEntity* enemy = match.Hero(GameTerms::Red);
    UIButton_Player* ally = Portrait(0);
    UIButton_Player* other = Portrait(10);
    // Moved aside so that the two portraits do not overlap; the ally's stays in the middle, where
    // the tap lands.
    other->object->SetLocalPosition({200, 0, 0});
    scene->object->Add<ZKTouchMaster>();
    scene->object->Add<ZKClickLandAndMove>();
    screen.Frame();
    ZKClickLandAndMove::SetPriorityTouchActive(false);

    // A second click would take the focus away again, so a tap counted twice would show here as no
    // focus at all.
    screen.Tap({0, 0});
    EXPECT_TRUE(ally->isFocus) << "as a button, not once more as the end of a touch";

    // Starts beside both portraits and ends on the enemy's. Moving there sets just the skill's
    // target; the lasting target waits for the release.
    screen.Down({-200, 0});
    screen.Move({200, 0});
    EXPECT_EQ(match.world.SkillTarget, enemy) << "the aim locks onto whose portrait is below the finger";
    EXPECT_EQ(match.world.Target, nullptr);
    screen.Up();
    EXPECT_EQ(match.world.Target, enemy);
}

TEST_F(CommandButtonTest, TheWayHomeIsACommandOfItsOwn) {
    // The hero needs the player's control, as the commands are read from PlayerControlAI().
    hero->AI()->SetAIType(ZKComponent_AI::AIType::Player);
    Open<ZKUIButton_TownPortal>("ReturnButton");
    // Something for the button to clear: going home must drop the target that was to come next.
    match.world.TargetNext = match.Hero(GameTerms::Red);
    // Taps, then takes the command out and leaves Invalid in its place, so a second call cannot
    // mistake the first tap's command for its own.
    const auto isSent = [&] {
        screen.Tap({0, 0});
        using Command = ZKPlayerControlAI::Command;
        return std::exchange(hero->AI()->PlayerControlAI()->newCommand, Command::Invalid) == Command::TownPortal;
    };
    EXPECT_TRUE(isSent());
    EXPECT_EQ(match.world.TargetNext, nullptr);
    hero->Buff()->ApplyBuff(std::make_shared<ZKBuffTownPortal>(), 1, hero);
    EXPECT_FALSE(isSent()) << "already on its way";
}

TEST_F(CommandButtonTest, SilenceLocksAttackAndOpponents) {
    match.Hero(GameTerms::Red);
    // The index in PlayerInfo is not the slot: the portrait of slot 10 stands at 3.
    UIButton_Player* enemy = scene->uiEvent->PlayerInfo[3] = Portrait(10);
    auto* button = Open<UIButtonAttack>("AttackButton");
    const int silence = hero->BasisBuff()->ApplyBasicBuff(Basis::Silence);
    screen.Frame();
    // Joined by "and" here and by "or" below, so that both locks must show and later both must be
    // gone.
    EXPECT_TRUE(button->lockSprite->Visible() && enemy->lockSprite->Visible());
    hero->BasisBuff()->RemoveBuff(silence);
    screen.Frame();
    EXPECT_FALSE(button->lockSprite->Visible() || enemy->lockSprite->Visible());
}

TEST_F(CommandButtonTest, PingsOfAllButtonsWaitForEachOther) {
    auto* ping = Open<UIButtonPing>("PingButton");
    auto* help = Open<UIButtonPing>("PingButton");
    constexpr struct {
        double time;
        bool first, sent;
    } taps[] = {{10, true, true}, {11.9, true, false}, {11.9, false, false}, {12, false, true}};
    // Pings must lie two seconds apart, whichever button sends them. After the one at 10, both
    // buttons are refused at 11.9 and the second succeeds at 12. The refused taps do not start the
    // wait anew, or 12 would be too early.
    for (const auto& tap : taps) {
        engine::Clock::SetTickTime(tap.time);
        const float before = UIButtonPing::lastPing();
        (tap.first ? ping : help)->OnClick();
        // A ping that was sent shows by the shared time having changed.
        EXPECT_EQ(UIButtonPing::lastPing() != before, tap.sent) << tap.time;
    }
}

TEST_F(CommandButtonTest, AutomaticPlayLeavesASecondToThePlayer) {
    GameTerms::Current()->mode = GameTerms::Mode::Challenge;
    auto* button = Open<UIButtonAuto>("AutoButton");
    // The hero has a PlayerControlAI just while the player is in command, so a null here means
    // automatic play.
    const auto isPlayers = [&] { return hero->AI()->PlayerControlAI() != nullptr; };
    button->OnClick();
    EXPECT_FALSE(isPlayers());
    EXPECT_EQ(engine::Settings::Int("ChallengeModeAuto"), 1);

    // Lends the hero to the player for a second without switching automatic play off.
    button->SetTempCommand();
    screen.Frame(0.2f);
    EXPECT_TRUE(isPlayers());
    for (int i = 0; i < 3; ++i)
        screen.Frame(0.2f);
    // This comes 0.8 s after the first call. Two frames later 1.2 s have passed since that one but
    // 0.4 s since this, so the player still being in command proves the restart. Four more frames
    // make 1.2 s, and automatic play is back.
    button->SetTempCommand();  // counts anew
    screen.Frame(0.2f);
    screen.Frame(0.2f);
    EXPECT_TRUE(isPlayers());
    for (int i = 0; i < 4; ++i)
        screen.Frame(0.2f);
    EXPECT_FALSE(isPlayers());

    // Unlike the loan above, a click is a lasting choice and is written to the settings.
    button->OnClick();
    EXPECT_TRUE(isPlayers());
    EXPECT_EQ(engine::Settings::Int("ChallengeModeAuto"), 0);
}

TEST_F(CommandButtonTest, UpgradeSlotsTellWhenMoneySuffices) {
    ResourceInfoManager::Singleton()->featureInfo = FeatureInfo::Load();
    const FeatureInfo& info = *ResourceInfoManager::Singleton()->featureInfo;
    auto* slot = Open<UIButtonFeature>("UpgradeSlot");
    // More than enough money, so the refusal can come from the lock alone.
    EXPECT_FALSE(slot->CheckUpgradeAvailable(9999)) << "locked";
    slot->Unlock();
    // The cheapest choice of the first step is the exact limit: that sum is enough and one less is
    // not.
    int cheapest = 9999;
    for (const auto& item : info.step1.item)
        cheapest = std::min(cheapest, item.cost);
    EXPECT_TRUE(slot->CheckUpgradeAvailable(cheapest));
    EXPECT_FALSE(slot->CheckUpgradeAvailable(cheapest - 1));
    EXPECT_EQ(slot->price->text, engine::ToText(cheapest));
    EXPECT_TRUE(slot->price->object->Shown());

    // Fills the three steps of slot 0 directly in the hero's features, past the button, which is
    // then told to read them again.
    for (const int step : {1, 2, 3})
        hero->Feature()->SetFeature(0, step, 1);
    slot->UpdateData();
    EXPECT_EQ(slot->State(), UIButtonFeature::SlotState::IsSet);
    EXPECT_EQ(slot->icon[0]->sprite, "training_02");
    EXPECT_TRUE(slot->icon[2]->object->Visible());
    EXPECT_FALSE(slot->CheckUpgradeAvailable(9999)) << "nothing is left to buy";
    EXPECT_FALSE(slot->price->object->Shown());
}
