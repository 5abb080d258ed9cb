/*
 * Checks the buttons for a champion's skills by touching them as a player would: tap, drag, second
 * finger, lost finger. A probe skill counts how often it was aimed and cast, so a test can tell
 * the two outcomes of a touch apart. The button shows the skill's state (mana, cooldown, level)
 * when a frame runs, which is why tests change the skill, run a frame and then read the widgets.
 * Tests of dragging also add a ZKTouchMaster, which takes over the aim once the finger has left
 * the button.
 */
#include <gtest/gtest.h>

#include "combat/ZKComponent_Combat.h"
#include "data/DeviceOptions.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/interface/Widgets.h"
#include "hud/BattleScreen.h"
#include "hud/battle/UIButtonPassive.h"
#include "hud/battle/UIButtonSkill.h"
#include "hud/input/ZKTouchMaster.h"
#include "sim/ZKEventObject.h"
#include "skills/SkillPassiveDefault.h"

using engine::Object;

namespace {

struct SkillButtonTest : testing::Test, BattleScreen {
    // Member initializers run before the constructor's body, so skill and button exist when the
    // body picks the mode without the pad and draws the first frame.
    ButtonProbeSkill* skill = Skill(1);
    UIButtonSkill* button = Open<UIButtonSkill>("SkillButton");

    SkillButtonTest() {
        DeviceOptions::Singleton()->virtualPad = false;
        screen.Frame();
    }
    bool Shown(const char* part) const { return button->object->Find(part)->Visible(); }
    // One sign for a light in the order of the children, so a skill at level two of four reads
    // "**..".
    std::string Lights() const {
        std::string lights;
        for (const Object* light : button->object->Find("Level")->Children())
            lights += light->Visible() ? '*' : '.';
        return lights;
    }
};

}  // namespace

TEST_F(SkillButtonTest, ATapCastsAtTheTargetOrAims) {
    screen.Tap({0, 0});
    EXPECT_EQ(skill->aims, 1);
    screen.Tap({0, 0});
    EXPECT_FALSE(skill->isSkillUIOnCollectingStage) << "a second tap takes the aim back";

    // A target decides what the tap does: with one the skill is cast at once, without one the
    // player has to aim.
    match.world.Target = match.Hero(GameTerms::Red);
    screen.Tap({0, 0});
    EXPECT_EQ(skill->casts, 1);

    match.world.Target = nullptr;
    DeviceOptions::Singleton()->virtualPad = true;
    screen.Tap({0, 0});
    EXPECT_EQ(skill->aims, 1) << "the pad's player has no free finger to aim";
}

TEST_F(SkillButtonTest, AFingerThatLeavesAimsAndItsReleaseGoesToTheBattlefield) {
    auto* touches = scene->object->Add<ZKTouchMaster>();
    Object* icon = button->object->Find("Icon");
    const engine::Vector3 home = icon->LocalPosition();

    match.app.SetSize(3840, 2160);  // a finger wobbles by more pixels here
    screen.Frame();
    screen.Down({0, 0});
    // The drag begins between 19 and 21 units from the press; anything shorter still counts as
    // part of a tap. Moving on after that does not count as a second aim.
    screen.Move({19, 0});
    EXPECT_EQ(skill->aims, 0);
    screen.Move({21, 0});
    screen.Move({-200, 100});
    EXPECT_EQ(skill->aims, 1);
    EXPECT_TRUE(touches->LandTouchHandler().IsControlMoving());
    // The icon follows the finger sideways but is held below it: the finger is at 100, the icon
    // under 50.
    EXPECT_NEAR(icon->LocalPosition().x, -200, 1);
    EXPECT_LT(icon->LocalPosition().y, 50) << "what it aims at stays free";

    // The release puts the icon back and frees the widget but casts nothing; the skill goes on
    // waiting for its aim.
    screen.Up();
    EXPECT_TRUE(icon->LocalPosition() == home);
    EXPECT_TRUE(skill->isSkillUIOnCollectingStage) << "the battlefield answers the aim";
    EXPECT_FALSE(touches->touchOnWidget);
    EXPECT_EQ(skill->casts, 0);
}

TEST_F(SkillButtonTest, TheFingerThatAimsAnswersWhoeverElseTouchesItsButton) {
    auto* touches = scene->object->Add<ZKTouchMaster>();
    screen.Down({0, 0});
    screen.Move({100, 0});
    screen.Frame();
    // The second argument is the finger. Finger 0 began the drag, so its release ends it although
    // finger 1 still rests on the button, and the release of finger 1 must not count as a tap.
    screen.Down({0, 0}, 1);
    screen.Up();
    EXPECT_FALSE(touches->touchOnWidget);
    EXPECT_FALSE(button->isDrag);
    screen.Up(1);
    EXPECT_EQ(skill->aims, 1);
}

TEST_F(SkillButtonTest, ALostFingerCastsNothing) {
    screen.Down({0, 0});
    // The true marks a touch that was lost instead of lifted, so this press is no tap.
    screen.Up(0, true);
    EXPECT_EQ(skill->aims, 0);

    screen.Down({0, 0});
    screen.Move({100, 0});
    // A lost drag takes its aim back and leaves the button ready. That drag was aim one, so the
    // tap below makes it two.
    screen.Up(0, true);
    EXPECT_FALSE(skill->isSkillUIOnCollectingStage);
    EXPECT_FALSE(button->isDrag);
    EXPECT_TRUE(button->Get<engine::Sprite>()->Enabled());

    screen.Tap({0, 0});
    EXPECT_EQ(skill->aims, 2) << "the next press works";
}

TEST_F(SkillButtonTest, DeathEndsTheAimForGood) {
    screen.Tap({0, 0});
    ZKEventObject death;
    death.eventType = ZKEventDefine::OnDeath;
    // If the aim outlived the death, the next tap would take it back and the count would stay at
    // 1.
    skills->OnEvent(death);
    screen.Tap({0, 0});
    EXPECT_EQ(skill->aims, 2) << "back in the match the first tap aims";
}

TEST_F(SkillButtonTest, WhatCannotBeUsedCannotBePressed) {
    // More than the champion's mana, so neither a tap nor a drag gets through.
    skill->mpCost = 101;
    screen.Frame();
    EXPECT_TRUE(Shown("ManaLock"));
    screen.Tap({0, 0});
    screen.Down({0, 0});
    screen.Move({100, 0});
    screen.Up();
    EXPECT_EQ(skill->aims, 0);

    // The cost is still 101, so it is the toggle alone that lifts the lock.
    skill->toggleState = true;
    screen.Frame();
    EXPECT_FALSE(Shown("ManaLock")) << "what is on can always be switched off";
}

TEST_F(SkillButtonTest, CoolDownCountsWholeSecondsUpwards) {
    skill->totalCoolTime = 8;
    auto* label = button->object->Find("CoolTime")->Get<engine::Label>();
    auto* veil = button->object->Find("Icon/Foreground")->Get<engine::Sprite>();
    // The label shows the whole part plus one, not the value rounded up: exactly 2 gives "3", and
    // 0.01 gives "1". The veil keeps the fraction, so 2 of 8 fills a quarter.
    constexpr struct {
        float left;
        const char* text;
    } cases[] = {{8, "9"}, {2.3f, "3"}, {2, "3"}, {0.01f, "1"}};
    for (const auto& each : cases) {
        skill->remainingCoolTime = each.left;
        screen.Frame();
        EXPECT_EQ(label->text, each.text) << each.left;
        EXPECT_FLOAT_EQ(veil->fill, each.left / 8);
    }
    skill->remainingCoolTime = 0;
    screen.Frame();
    EXPECT_FALSE(Shown("CoolTime"));
    EXPECT_EQ(veil->fill, 0);
}

TEST_F(SkillButtonTest, PointsAreSpentOnTheButton) {
    EXPECT_EQ(Lights(), "*...");
    EXPECT_TRUE(Shown("SkillUp"));
    // The tap only asks for the level; the match has to step before the skill has it, and a frame
    // has to run before the lights show it.
    screen.Tap({-24, 46});
    match.Step(2);
    screen.Frame();
    EXPECT_EQ(Lights(), "**..");
    EXPECT_FALSE(Shown("SkillUp")) << "no point is left";
    screen.Tap({-24, 46});
    match.Step(2);
    EXPECT_EQ(skill->CurrentSkillLevel(), 2);

    skills->SetTotalSkillPoint(2);
    screen.Frame();
    EXPECT_TRUE(Shown("SkillUp"));
    // Not learned yet, so its level is no obstacle. A point is free, as the other button has just
    // shown, but the total of 2 still holds the final skill back.
    Skill(4)->currentSkillLevel = 0;
    auto* final = Open<UIButtonSkill>("FinalSkillButton");
    screen.Frame();
    EXPECT_FALSE(final->IsLevelUp()) << "the final skill waits for the sixth point";
    skills->SetTotalSkillPoint(6);
    screen.Frame();
    EXPECT_TRUE(final->IsLevelUp());
}

TEST_F(SkillButtonTest, ThePassiveWaitsVisiblyAndDescribesAllSkills) {
    // Both buttons answer a tap at the centre, so the first one has to go.
    button->object->Destroy();
    auto* passive = Open<UIButtonPassive>("PassiveButton");
    passive->InfoView = Open<engine::Sprite>("SkillInfo")->object;
    passive->InfoView->SetVisible(false);
    screen.Tap({0, 0});
    EXPECT_FALSE(passive->InfoView->Visible()) << "the champion has no passive yet";

    auto* rule = Object::Make("Passive", hero->object)->Add<SkillPassiveDefault>();
    rule->triggerType = SkillPassiveDefault::Trigger::CoolTime;
    rule->triggerConditionValue = 8;
    skills->passiveSkill = rule;
    hero->entityCode = ZKUniqueCodeInfo::MakeUniqueCode(ZKUniqueCodeDefine::HighCode_Hero, 2, 0);
    screen.Frame();
    EXPECT_FALSE(passive->foregroundObject->Visible());
    // This time counts up, unlike the remaining time of a skill: after 2 of 8 the veil covers 1 -
    // 2/8 = 0.75.
    rule->elapsedCoolTime = 2;
    screen.Frame();
    EXPECT_TRUE(passive->foregroundObject->Visible());
    EXPECT_FLOAT_EQ(passive->sprForeground->fill, 0.75f);

    screen.Tap({0, 0});
    EXPECT_TRUE(passive->InfoView->Visible());
    const auto* name = passive->InfoView->Find("Scroll View/Table/Slot4/Label - Name")->Get<engine::Label>();
    EXPECT_EQ(name->text, ZKHeroDataDefine::HeroSkillName(2, 4));
}
