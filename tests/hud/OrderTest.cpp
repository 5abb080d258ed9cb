/*
 * Plays a match in small steps of time, gives a champion orders by fingers, keys or direct calls,
 * and checks whom he means, what he casts and where he ends up. The usual path is to set places,
 * life, mana and cooldowns, run until the units are seen, give the order, run on, and read the
 * outcome from the world's target, the cooldowns and the positions. The world is one shared
 * singleton, so loops put back what the pass before has changed. The waits are part of the tests:
 * an order may have to outlast a walk, a stun or another skill.
 */
#include <gtest/gtest.h>

#include "ai/ZKPlayerControlAI.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "combat/buffs/BuffRidicule.h"
#include "combat/buffs/BuffStun.h"
#include "combat/buffs/ZKBuffBaseBurns.h"
#include "combat/buffs/ZKBuffSilenceTarget.h"
#include "engine/draw/Camera.h"
#include "engine/system/Input.h"
#include "hud/PlayedMatch.h"
#include "hud/battle/UIButtonAuto.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/input/PlayerOrder.h"
#include "map/ZKComponent_Pathfinder.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"

using engine::Vector3;

namespace {

/// Agni on open ground, with every skill. The enemies stand still.
struct OrderTest : testing::Test, PlayedScreen {
    using PlayedMatch::Run;
    // The base classes are built before these members, so the match is there when they ask for its
    // world and its teams.
    ZKGameWorld& world = *ZKGameWorld::Singleton();
    ZKUnitEntity *enemy = world.EnemyInfo()->contHero[0], *other = world.EnemyInfo()->contHero[1];

    OrderTest() {
        for (const int slot : {1, 2, 3, 4})
            hero->Skill()->IncreaseSkillLevel(slot);
        // The stun is what keeps them still, so a unit stays where Place has put it and the
        // distances in the tests hold.
        for (ZKUnitEntity* each : world.EnemyInfo()->contHero)
            each->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
        hero->SetPosWithRenderer({0, 0, 22});
        ZKCameraManager::SetCameraType(ZKCameraManager::State::FollowTarget);
        Run(0.2f);
    }
    ZKSkillScriptBase& Skill(int slot) const { return *hero->Skill()->GetSkillBySlotType(slot); }
    // Counts from where the hero stands at this moment, negative to the left, so move the hero
    // first. Life is filled but a dead unit isn't revived; loops that kill call ChangeAliveState
    // themselves.
    void Place(ZKUnitEntity* unit, float right) const {
        unit->Combat()->SetCurrentLifePoint(unit->LifePointMax());
        unit->SetPosWithRenderer(hero->position + Vector3{right, 0, 0});
        unit->isInSantuaryArea = false;  // as his side notices within a second
    }
    /// Whether a tap on its button casts a skill that has waited long enough.
    bool Casts(int slot, int finger = 0) {
        // A running skill would delay the new one, and missing mana or a cooldown would forbid it.
        // All three are ruled out before the tap, so that a refusal can only come from the target
        // or the reach.
        while (hero->Skill()->IsSkillInProcess())
            Run(0.1f);
        hero->Combat()->SetCurrentMagicPoint(hero->MagicPointMax());
        Skill(slot).SetRemainingCoolTime(0);
        Run(0.2f);  // until whoever has been placed is seen
        Press("Skillbuttons/SkillButton" + std::to_string(slot), finger);
        Run(0.3f);
        // The cooldown was set to zero above, so anything more proves a cast. A skill for which he
        // must walk longer than the 0.3 seconds counts as not cast.
        return Skill(slot).RemainingCoolTime() > 0;
    }
    // The finger leaves the button by way of the hero, then aims, and lifting it gives the order.
    // Both pixels are worked out just before each move, because the camera follows the hero.
    void Drag(int slot, Vector3 place, int finger = 0) {
        Down(PixelOfPart(Part("Skillbuttons/SkillButton" + std::to_string(slot))), finger);
        Move(PixelOf(hero->position), finger);
        Move(PixelOf(place), finger);
        Up(finger);
    }
};

}  // namespace

TEST_F(OrderTest, TappedSkillsAreCastWhileThePadIsHeld) {
    HoldPad({-1, 0});
    // Shifts the tap by 0, 2, 4 and so on up to 10 frames, so that it meets the turn at six
    // different moments.
    for (int frames = 0; frames < 12; frames += 2) {  // a turn
        Frames(frames);
        // The held pad has walked him off, so he is brought back before the enemy is placed beside
        // him.
        hero->SetPosWithRenderer({0, 0, 22});
        Place(enemy, 3);
        EXPECT_TRUE(Casts(1, 1)) << frames;
        EXPECT_EQ(world.Target, enemy);
    }
    Run(1);
    const float x = hero->position.x;
    hero->Combat()->SetCurrentMagicPoint(hero->MagicPointMax());
    // Two units beyond the reach, and the pad leads the other way, so the gap only grows.
    Place(enemy, Skill(1).distance + 2);
    EXPECT_FALSE(Casts(1, 1));
    EXPECT_TRUE(IsNoTargetShown()) << "out of reach";
    EXPECT_LT(hero->position.x, x - 0.5f) << "he walks on";
    EXPECT_NE(hero->PlayerAgent()->commandTargetValue, enemy) << "and attacks nobody";

    Place(enemy, Skill(1).distance + 2);
    // With one enemy out of reach and another three units away, the skill must pass over the
    // first.
    Place(other, -3);
    EXPECT_TRUE(Casts(1, 1)) << "whoever is beside him is meant";
    EXPECT_EQ(world.Target, other);
}

TEST_F(OrderTest, WhoHasPulledBackFightsOnAfterEverySkill) {
    for (const int slot : {1, 3, 4}) {  // a unit, a place, a direction
        Place(enemy, 3);
        Run(0.2f);
        // The sword is tapped with the second finger, as the first one is about to hold the pad.
        Press("Skillbuttons/AttackButton", 1);
        HoldPad({-1, 0});
        Run(0.1f);
        // Lets go of the pad. He now stands without any command, which the assertion below makes
        // sure of; otherwise a chase that had never stopped would pass for one that was taken up
        // again.
        Up();
        Run(0.3f);
        ASSERT_EQ(hero->PlayerAgent()->LatestCommand(), ZKPlayerControlAI::Command::Invalid);
        EXPECT_TRUE(Casts(slot, 1));
        Run(1);
        EXPECT_EQ(hero->PlayerAgent()->LatestCommand(), ZKPlayerControlAI::Command::ChaseTarget) << slot;
    }
}

TEST_F(OrderTest, WhoHasFledIsForgottenForWhoeverIsInReach) {
    for (const auto& [ahead, beside, victim] :
         {std::tuple(2.0f, true, enemy), {6.5f, true, other}, {6.5f, false, enemy}}) {
        hero->SetPosWithRenderer({0, 0, 22});
        Place(enemy, -Skill(1).distance - ahead);
        Place(other, beside ? 3 : 40);
        Run(0.2f);
        world.Target = enemy;
        Casts(1);
        EXPECT_EQ(world.Target, victim) << ahead << beside;
        // A move to where he already stands ends the chase, so the next row starts from rest.
        PlayerOrder::Move(*hero, hero->position, true);
    }
}

TEST_F(OrderTest, NothingIsSpentWhereNobodyBurns) {
    // Near enough, but without a burn on him, and the second skill needs one. Being in reach isn't
    // sufficient.
    Place(enemy, 3);
    EXPECT_FALSE(Casts(2));
    EXPECT_TRUE(IsNoTargetShown());
    // Casts has filled the mana before the tap, so a full bar here means that the refusal cost
    // nothing.
    EXPECT_EQ(hero->MagicPoint(), hero->MagicPointMax());
}

TEST_F(OrderTest, WhoWalksAwayStillReachesTheEdge) {
    HoldPad({-1, 0});
    // He walks left while the aim lies to the right, so the distance grows until the order is
    // carried out. Half a unit too far is still accepted, 2.5 units are not.
    for (const auto& [beyond, casts] : {std::pair(0.5f, true), {2.5f, false}}) {
        Drag(3, hero->position + Vector3{Skill(3).distance + beyond, 0, 0}, 1);
        Run(0.3f);
        EXPECT_EQ(Skill(3).RemainingCoolTime() > 0, casts) << beyond;
        Run(1);
        Skill(3).SetRemainingCoolTime(0);
    }
}

TEST_F(OrderTest, WhoAttacksATurretCastsAtWhoDefendsIt) {
    ZKUnitEntity* turret = world.EnemyInfo()->contTurret[0];
    hero->SetPosWithRenderer(turret->position + Vector3{-5, 0, 0});
    Run(0.5f);
    world.Attack(turret);
    Run(0.2f);
    ASSERT_EQ(world.Target, turret);
    // The turret is the target and in front of him, but this skill isn't for turrets; the tap must
    // neither be spent nor change whom he attacks.
    EXPECT_FALSE(Casts(1)) << "there is nobody";
    EXPECT_EQ(world.Target, turret);
    Press("Skillbuttons/AttackButton");
    EXPECT_EQ(world.Target, turret) << "there is still nobody";
    Place(enemy, -3);
    EXPECT_TRUE(Casts(1));
    EXPECT_EQ(Skill(1).target, enemy);
    // Goes back to the turret on purpose: the first press of the sword has to move him from it to
    // the enemy, and the second must not move him back.
    world.Attack(turret);
    Press("Skillbuttons/AttackButton");
    EXPECT_EQ(world.Target, enemy);
    Press("Skillbuttons/AttackButton");
    EXPECT_EQ(world.Target, enemy) << "until he falls";

    DeviceOptions::Singleton()->virtualPad = true;
    Place(enemy, -6);
    Run(0.2f);
    // Ends the fight, and the target is cleared after it, so that the skill has to pick somebody
    // by itself.
    PlayerOrder::Move(*hero, hero->position, true);
    world.Target = nullptr;
    EXPECT_TRUE(Casts(1)) << "the turret is nearer";
    EXPECT_EQ(Skill(1).target, enemy);
}

TEST_F(OrderTest, SmokeHidesFromBlowsAndWhoFoughtTurnsToTheNext) {
    // Measures only the life lost in the last 1.5 seconds, after a second's grace. It takes 2.5
    // seconds in all, in which the fight goes on.
    const auto isStruck = [this](const ZKUnitEntity* unit) {
        Run(1);  // a blow that has begun still lands
        const float life = unit->LifePoint();
        Run(1.5f);
        return unit->LifePoint() < life;
    };
    Place(enemy, 3);
    Place(other, 40);
    Run(1.5f);  // until he counts as out of his sanctuary
    Press("Skillbuttons/AttackButton");
    ASSERT_TRUE(isStruck(enemy));
    enemy->RoninSkill3_Hide = true;
    EXPECT_FALSE(isStruck(enemy));
    enemy->RoninSkill3_Hide = false;
    EXPECT_TRUE(isStruck(enemy)) << "there was nobody else";

    Place(other, -4);
    // Pointers to the two flags let both ways of being out of reach run through the same steps.
    // Only the first is cleared at the start of a pass, so the enemy is still in smoke when the
    // loop ends.
    for (bool ZKUnitEntity::*refuge : {&ZKUnitEntity::isInSantuaryArea, &ZKUnitEntity::RoninSkill3_Hide}) {
        enemy->isInSantuaryArea = false;
        world.Attack(enemy);
        Run(1.5f);
        enemy->*refuge = true;
        EXPECT_TRUE(isStruck(other));
        EXPECT_EQ(world.Target, other);
    }
    // The enemy is hidden here, left so by the loop, and the button for the next target must not
    // choose him.
    world.TargetNext = nullptr;
    Press("Skillbuttons/TargetButton1");
    EXPECT_NE(world.TargetNext, enemy);
    Place(other, 40);
    hero->PathAISystem()->Stop();
    // With no target and the other one 40 units away, the hidden enemy is the only one near. The
    // sword has to find nobody, while a skill does find him.
    world.Target = nullptr;
    Press("Skillbuttons/AttackButton");
    EXPECT_EQ(world.Target, nullptr);
    DeviceOptions::Singleton()->virtualPad = true;
    EXPECT_TRUE(Casts(1)) << "skills still find him";
    EXPECT_EQ(Skill(1).target, enemy);
}

TEST_F(OrderTest, EachTapFindsWhomThePlayerMeans) {
    // Powers of two, so that states can be joined: Fought with InSmoke is 5, Fought with OffScreen
    // is 33. A failed check prints this sum.
    enum : int { Absent = 0, Fought = 1, Marked = 2, InSmoke = 4, Dead = 8, Far = 16, OffScreen = 32 };
    ZKUnitEntity *turret = world.EnemyInfo()->contTurret[0], *monster = world.NeutralTeamInfo()->ourUnitList[0];
    ZKUnitEntity* const nobody = nullptr;  // the button says so, or without the pad an aim opens
    monster->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    struct Row {
        int state;             // of the enemy
        ZKUnitEntity* beside;  // who else is there
        // Whom the sword means, and a skill: with the pad, tapped in time or while he was stunned, and without it.
        std::array<ZKUnitEntity*, 5> meant;
    };
    // The five columns are the taps 0 to 4: the sword, a skill with the pad, the same during a
    // stun, a skill without the pad, the same during a stun. In the row Fought and Far the enemy
    // is 11.5 units away and the other one 3.5, so the sword stays with the first and each skill
    // goes to the second.
    const Row table[] = {
        {Absent, other, {other, other, other, nobody, other}},
        {Absent, turret, {turret, nobody, nobody, nobody, nobody}},
        {Absent, monster, {monster, monster, monster, nobody, monster}},
        {Fought, other, {enemy, enemy, enemy, enemy, enemy}},
        {Fought | OffScreen, turret, {enemy, enemy, enemy, enemy, enemy}},
        {Fought | Far, other, {enemy, other, other, other, other}},
        {Fought | Dead, other, {other, other, other, other, other}},
        {Fought | InSmoke, other, {other, other, other, other, other}},
        {Fought | InSmoke, turret, {enemy, enemy, enemy, enemy, enemy}},
        {Fought | InSmoke, monster, {enemy, enemy, enemy, enemy, enemy}},
        {Marked, other, {enemy, enemy, enemy, enemy, enemy}},
        {Marked | Dead, other, {other, other, other, nobody, other}},
        {Marked | InSmoke, other, {other, enemy, enemy, enemy, enemy}},
        {Marked | InSmoke, turret, {enemy, enemy, enemy, enemy, enemy}},
    };
    const Vector3 start = hero->position;
    Place(enemy, 3);
    Place(other, -3);
    Run(1.5f);  // until they count as out of their sanctuary
    for (const auto& [state, beside, meant] : table)
        for (size_t tap = 0; tap < meant.size(); ++tap) {
            // Taps 2 and 4 are the late ones, 1 and 2 have the pad. The sword, tap 0, is tried
            // without it.
            const bool isSword = tap == 0, isLate = tap == 2 || tap == 4;
            DeviceOptions::Singleton()->virtualPad = tap == 1 || tap == 2;
            hero->SetPosWithRenderer(start);
            // Sends everybody 40 units away except the one named in the row: a turret goes 11
            // units to the left, anyone else 3.5. The fought enemy is put back afterwards unless
            // he is to be absent.
            for (const auto& side : hero->GetEnemyList())
                for (ZKUnitEntity* each : side)
                    Place(each, each != beside ? 40 : each == turret ? -11 : -3.5f);
            if (state != Absent) Place(enemy, state & Far ? 11.5f : 3);
            // The tap before may have killed him, and filling his life in Place doesn't bring him
            // back.
            enemy->ChangeAliveState(true);
            enemy->RoninSkill3_Hide = false;
            ZKCameraManager::SetCameraType(ZKCameraManager::State::FollowTarget);
            // Replaces whatever command the tap before has left. The targets are cleared after it,
            // so nothing of the last fight decides the next choice.
            PlayerOrder::Move(*hero, start);
            world.Target = world.TargetNext = Skill(1).target = nullptr;
            world.AutoTarget = false;
            hero->Combat()->SetCurrentMagicPoint(hero->MagicPointMax());
            Skill(1).SetRemainingCoolTime(0);
            Run(0.3f);  // until everybody is seen
            // The states come only after everybody has been seen. Death and smoke follow the
            // attack, because the row is about somebody who was already being fought when he fell
            // or vanished.
            if (state & Fought) world.Attack(enemy);
            if (state & Marked) world.TargetNext = enemy;
            if (state & Dead) ZKGameWorldEvent::ForceDie(enemy, hero);
            enemy->RoninSkill3_Hide = state & InSmoke;
            if (state & OffScreen) {
                ZKCameraManager::SetCameraType(ZKCameraManager::State::MoveWithDragging);
                // The turret stands 11 units to the left in this row and the camera looks 6
                // further, 17 from the hero, so that the fought enemy is no longer in view.
                ZKCameraManager::SetCameraToPosition(turret->position + Vector3{-6, 0, 0});
            }
            if (isLate) {
                const auto stun = std::make_shared<BuffStun>();
                // The tap comes 0.1 seconds after this, while the stun lasts, and the 0.3 seconds
                // that follow are enough for it to end and the order to be carried out.
                stun->totalDuration = 0.2f;
                hero->Buff()->ApplyBuff(stun, 1, other);
            }
            Run(0.1f);
            Press(isSword ? "Skillbuttons/AttackButton" : "Skillbuttons/SkillButton1");
            Run(0.3f);
            EXPECT_EQ(isSword ? world.Target : Skill(1).target, meant[tap]) << state << ", tap " << tap;
            // In these rows nobody may be chased: he has to wait near the start instead of running
            // after smoke or towards a turret that the skill can't use.
            if (state & InSmoke || (beside == turret && !isSword)) {
                EXPECT_LT(engine::Distance(hero->position, start), 0.5f) << state << ", tap " << tap;
            }
            // Closes the aim that a tap without a target may have opened; left open, it would
            // change what the next tap does.
            hero->Skill()->TurnOffAllSkillUI();
            while (hero->Skill()->IsSkillInProcess())
                Run(0.1f);
        }
}

TEST_F(OrderTest, WhoeverFightsGoesOnBesideHimAndWhoeverWalksIsNotTurnedBack) {
    using Command = ZKPlayerControlAI::Command;
    ZKUnitEntity* turret = world.EnemyInfo()->contTurret[0];
    enum Case { Stays, LooksAway, Walks };
    for (const Case how : {Stays, LooksAway, Walks})
        for (const bool isAnyoneLeft : {true, false}) {
            hero->SetPosWithRenderer({0, 0, 22});
            enemy->ChangeAliveState(true);
            ZKCameraManager::SetCameraType(ZKCameraManager::State::FollowTarget);
            Place(enemy, 3);
            // At 4 units he is there to be fought next, at 40 he counts as gone.
            Place(other, isAnyoneLeft ? 4 : 40);
            Place(turret, -11);
            Run(1.5f);
            world.Attack(enemy);
            Run(0.3f);
            if (how == LooksAway) {
                ZKCameraManager::SetCameraType(ZKCameraManager::State::MoveWithDragging);
                // Turns the view towards the turret and away from the fight. It must still not be
                // chosen: the target is the other enemy, or null when he is away.
                ZKCameraManager::SetCameraToPosition(turret->position + Vector3{-8, 0, 0});
            } else if (how == Walks) {
                // Even an enemy who is marked as the next target must not call him back from the
                // walk that the tap on the ground begins.
                world.TargetNext = isAnyoneLeft ? other : nullptr;
                Tap(hero->position + Vector3{-3, 0, -3});
            }
            Run(0.1f);
            // Another unit is named as the killer, so the target is lost without the hero having
            // struck the last blow.
            ZKGameWorldEvent::ForceDie(enemy, other);
            Run(0.5f);
            EXPECT_EQ(world.Target, isAnyoneLeft && how != Walks ? other : nullptr) << how;
            EXPECT_EQ(hero->PlayerAgent()->LatestCommand() == Command::Move, how == Walks) << how;
        }
}

TEST_F(OrderTest, WhoHasWalkedOnAfterASkillDoesNotRunBackToTheFight) {
    Place(enemy, Skill(1).distance + 2);
    // At 6.5 units he is near enough to tempt the hero back once the first enemy is dead, which is
    // what the last checks rule out.
    Place(other, 6.5f);
    Run(0.2f);
    world.Target = enemy;
    const Vector3 goal = hero->position + Vector3{-3, 0, 0};
    Tap(goal);
    Run(0.2f);
    Press("Skillbuttons/SkillButton1");
    // Long enough to walk up for the skill, cast it and return to the goal, as the skill's target
    // stands two units beyond its reach.
    Run(5);
    EXPECT_GT(Skill(1).RemainingCoolTime(), 0);
    ASSERT_LT(engine::Distance(hero->position, goal), 1) << "he walks on";
    ZKGameWorldEvent::ForceDie(enemy, other);
    Run(2);
    EXPECT_EQ(world.Target, nullptr);
    EXPECT_LT(engine::Distance(hero->position, goal), 1);
}

TEST_F(OrderTest, WhoTurnsFromSmokeDoesNotRunToWhereThePlayerLooks) {
    ZKUnitEntity* turret = world.EnemyInfo()->contTurret[0];
    Place(enemy, 3);
    Place(other, 4);
    Place(turret, -12);
    Run(1.5f);
    world.Attack(enemy);
    ZKCameraManager::SetCameraType(ZKCameraManager::State::MoveWithDragging);
    ZKCameraManager::SetCameraToPosition(turret->position + Vector3{-6, 0, 0});
    Run(0.2f);
    // Makes sure of the setting: if the other enemy were in view, the test would prove nothing
    // about where the player looks.
    ASSERT_FALSE(engine::Camera::Main()->Shows(other->position));
    enemy->RoninSkill3_Hide = true;
    Run(3);
    EXPECT_EQ(world.Target, other);
    // Being the target isn't enough; the lost life shows that he was really attacked.
    EXPECT_LT(other->LifePoint(), other->LifePointMax());
}

TEST_F(OrderTest, WhoIsAtHomeIsLeftForWhatStandsBeforeIt) {
    ZKUnitEntity* turret = world.EnemyInfo()->contTurret[0];
    hero->SetPosWithRenderer(turret->position + Vector3{-5, 0, 0});
    Place(enemy, -3);
    Run(1.5f);
    world.Target = enemy;
    // Set by hand after the wait and used at once, because his side checks about once a second and
    // would clear it again.
    enemy->isInSantuaryArea = true;
    Press("Skillbuttons/AttackButton");
    EXPECT_EQ(world.Target, turret);
    Run(1.5f);
    EXPECT_LT(turret->LifePoint(), turret->LifePointMax());
}

TEST_F(OrderTest, ASkillIsForWhoeverIsNotAtHome) {
    DeviceOptions::Singleton()->virtualPad = true;
    Place(enemy, 2);
    Place(other, -3.5f);
    Run(1.5f);
    // The enemy two units away is nearer, but at home, so the skill has to go to the one at 3.5.
    enemy->isInSantuaryArea = true;
    EXPECT_TRUE(Casts(1));
    EXPECT_EQ(Skill(1).target, other);
}

TEST_F(OrderTest, SkillsTappedDuringAnotherFollowIt) {
    Place(enemy, 3);
    Run(0.2f);
    world.Target = enemy;
    auto burns = std::make_shared<ZKBuffBaseBurns>();  // the second one is for who burns
    // Long enough for the burn to outlast the first skill, after which the second is cast.
    burns->totalDuration = 60;
    enemy->Buff()->ApplyBuff(burns, 1, hero);
    for (const char* button : {"Skillbuttons/SkillButton1", "Skillbuttons/SkillButton2", "Skillbuttons/SkillButton3"})
        Press(button);
    // The first tap starts a skill at once and the other two have to wait for it. The zero shows
    // that the second hasn't broken in.
    EXPECT_EQ(Skill(2).RemainingCoolTime(), 0) << "not yet";
    Run(2);
    for (const int slot : {1, 2, 3})
        EXPECT_GT(Skill(slot).RemainingCoolTime(), 0) << slot;
}

TEST_F(OrderTest, SkillsOrderedWhileHeIsHeldUpFollow) {
    constexpr float seconds = 1.5f;
    const auto stun = [] { return std::make_shared<BuffStun>(); };
    const auto silence = [] { return std::make_shared<ZKBuffSilenceTarget>(); };
    const auto taunt = [] { return std::make_shared<BuffRidicule>(); };
    // Holds functions rather than buffs, so that each pass applies a new one instead of one that
    // has already run out.
    for (const std::function<std::shared_ptr<ZKBuffBase>()>& hold :
         std::initializer_list<std::function<std::shared_ptr<ZKBuffBase>()>>{stun, silence, taunt}) {
        const std::shared_ptr<ZKBuffBase> buff = hold();
        hero->SetPosWithRenderer({0, 0, 22});
        Place(enemy, 3);
        Run(0.2f);
        world.Target = enemy;
        hero->Combat()->SetCurrentMagicPoint(hero->MagicPointMax());
        buff->totalDuration = seconds;
        hero->Buff()->ApplyBuff(buff, 1, enemy);
        // Both orders are given while he is held: one names a unit, the other a place, and neither
        // may push the other out.
        Press("Skillbuttons/SkillButton1");
        const Vector3 place = hero->position + Vector3{-2, 0, 2};
        Drag(3, place);
        // About a second of the 1.5 has passed at the first check, so he is still held. The 1.5
        // seconds after it cover the rest of the buff and both skills.
        Run(seconds - 0.5f);
        for (const int slot : {1, 3})
            EXPECT_EQ(Skill(slot).RemainingCoolTime(), 0) << slot << " during " << buff->buffCode;
        Run(1.5f);
        for (const int slot : {1, 3})
            EXPECT_GT(Skill(slot).RemainingCoolTime(), 0) << slot << " after " << buff->buffCode;
        // The place was chosen before the buff ended and has to be kept as it was dragged, not
        // aimed anew at the enemy.
        EXPECT_LT(engine::Distance(Skill(3).areaPos, place), 0.3f);
        for (const int slot : {1, 3})
            Skill(slot).SetRemainingCoolTime(0);
    }
}

TEST_F(OrderTest, WhatWasPressedWhileHeIsHeldUpIsAimedAtWhoIsThereThen) {
    const auto pressKey = [](engine::Key key) {
        engine::Input::FeedKey(key, true);
        Frames();
        engine::Input::FeedKey(key, false);
        Frames();
    };
    for (const bool byKey : {false, true})
        for (const bool isAnyoneLeft : {true, false}) {
            // The enemy is in reach when the button is pressed and 40 units away when the stun
            // ends, so the choice must be made then and not at the press.
            Place(enemy, 3);
            Place(other, isAnyoneLeft ? -3 : -40);
            hero->Combat()->SetCurrentMagicPoint(hero->MagicPointMax());
            Skill(1).SetRemainingCoolTime(0);
            Run(0.2f);
            world.Target = enemy;
            const auto stun = std::make_shared<BuffStun>();
            stun->totalDuration = 1;
            hero->Buff()->ApplyBuff(stun, 1, enemy);
            byKey ? pressKey(engine::Key::Q) : Press("Skillbuttons/SkillButton1");
            Place(enemy, 40);
            world.Target = isAnyoneLeft ? other : nullptr;
            Run(1.5f);
            EXPECT_EQ(Skill(1).RemainingCoolTime() > 0, isAnyoneLeft) << byKey;
            // Holds in the passes without anybody left, too: no skill is cast there, so the target
            // of the pass before remains.
            EXPECT_EQ(Skill(1).target, other) << byKey;
            EXPECT_FALSE(hero->Skill()->IsSkillUIActive()) << "nobody has asked for an aim";
            EXPECT_EQ(IsNoTargetShown(), !isAnyoneLeft) << byKey;
            Run(1);
        }
    Skill(1).SetRemainingCoolTime(0);
    // Without a target and without a stun the key opens an aim, and the same key closes it again.
    world.Target = nullptr;
    pressKey(engine::Key::Q);
    EXPECT_TRUE(hero->Skill()->IsSkillUIActive()) << "as a tap does where there is no target";
    pressKey(engine::Key::Q);
    EXPECT_FALSE(hero->Skill()->IsSkillUIActive());
    DeviceOptions::Singleton()->virtualPad = true;
    // An enemy stands in reach here, so the zero cooldown can only mean that the key no longer
    // casts.
    Place(enemy, 3);
    Run(0.2f);
    pressKey(engine::Key::Q);
    EXPECT_EQ(Skill(1).RemainingCoolTime(), 0) << "the keys steer the stick now";
}

TEST_F(OrderTest, WhoHasRunAwayMeanwhileDoesNotComeBackForASkill) {
    for (const bool runs : {true, false}) {
        // Right at the edge of the reach, so a few steps away are enough to make the skill fall
        // short.
        Place(enemy, Skill(1).distance);
        Run(0.2f);
        world.Target = enemy;
        const auto silence = std::make_shared<ZKBuffSilenceTarget>();
        silence->totalDuration = 1;
        hero->Buff()->ApplyBuff(silence, 1, enemy);
        Press("Skillbuttons/SkillButton1");
        // Ordered while the silence lasts, after the tap on the skill. The later order wins: when
        // the silence ends, the skill is dropped with a message instead of bringing him back.
        if (runs) PlayerOrder::Move(*hero, hero->position + Vector3{-8, 0, 0}, false);
        Run(1.5f);
        EXPECT_EQ(Skill(1).RemainingCoolTime() > 0, !runs);
        EXPECT_EQ(IsNoTargetShown(), runs);
        Run(1);
    }
}

TEST_F(OrderTest, WhatWasTappedDuringASkillIsNotSpentOnWhomItHasFelled) {
    Place(enemy, 3);
    Run(1.5f);
    Press("Skillbuttons/AttackButton");
    Run(0.3f);
    // One point of life is left, so the first of the two skills is sure to kill and the second
    // finds nobody.
    enemy->Combat()->SetCurrentLifePoint(1);
    Press("Skillbuttons/SkillButton4");
    Press("Skillbuttons/SkillButton3");
    ASSERT_TRUE(enemy->IsAlive() && hero->Skill()->IsSkillInProcess());
    constexpr float slowFrame = 1.0f / 15;  // in which the skill ends and he turns to his target again
    // Thirty frames of a fifteenth of a second make two seconds. Each is as long as four usual
    // ones, so several things that normally fall into separate frames happen in the same one.
    app.Run(30, slowFrame);
    ASSERT_TRUE(enemy->IsDead());
    EXPECT_GT(Skill(4).RemainingCoolTime(), 0);
    EXPECT_EQ(Skill(3).RemainingCoolTime(), 0);
}

TEST_F(OrderTest, ASkillMayBeDraggedWhileAnotherOneRuns) {
    Place(enemy, 3);
    Run(0.2f);
    world.Target = enemy;
    // The enemy is within reach, so this skill starts at once and the drag falls into its run.
    Press("Skillbuttons/SkillButton1");
    ASSERT_TRUE(hero->Skill()->IsSkillInProcess());
    const Vector3 place = hero->position + Vector3{-2, 0, 2};
    Drag(3, place);
    Run(1);
    EXPECT_GT(Skill(3).RemainingCoolTime(), 0);
    // The skill that ran first was aimed at the enemy on the right; the waiting one must keep its
    // own place on the left.
    EXPECT_LT(engine::Distance(Skill(3).areaPos, place), 0.3f);
}

TEST_F(OrderTest, NothingOpensOnceTheMatchHasEnded) {
    const engine::Object* board = Part("ScoreBoard");
    Press("StatusButton");
    EXPECT_TRUE(board->Visible());
    Press("StatusButton");
    // The board has been opened and closed before, so the button is known to work, and only this
    // call can be the reason that the third press does nothing.
    ZKScene_GamePlay::Screen()->CantTouchScreen();
    Press("StatusButton");
    EXPECT_FALSE(board->Visible());
}

TEST_F(OrderTest, OnlyTheFingerThatDragsASkillAimsIt) {
    const ZKSkillScriptBase& skill = Skill(3);
    Place(enemy, -3);
    Run(0.1f);
    const engine::Vector2 button = PixelOfPart(Part("Skillbuttons/SkillButton3"));
    // Three spots for the finger that merely rests: a button, a portrait and open ground. None of
    // them may take the aim from the second finger.
    const engine::Vector2 resting[] = {PixelOfPart(Part("Skillbuttons/AttackButton")),
                                       PixelOfPart(Part("EnemyInfo/Player1")),
                                       PixelOf(hero->position + Vector3{-2, 0, -3})};
    for (const engine::Vector2 place : resting) {
        Skill(3).SetRemainingCoolTime(0);
        hero->Combat()->SetCurrentMagicPoint(hero->MagicPointMax());
        Down(place, 0);
        Run(0.1f);
        Down(button, 1);
        // Sixty pixels take the finger off the button and begin the drag; the next move carries it
        // to the goal.
        Move(button - engine::Vector2{60, 0}, 1);
        const Vector3 goal = hero->position + Vector3{3, 0, 2};
        Move(PixelOf(goal), 1);
        // A third finger taps another skill in the middle of the drag. That may neither release
        // the one being aimed nor be cast itself, which is checked further down.
        Press("Skillbuttons/SkillButton1", 2);
        EXPECT_EQ(skill.RemainingCoolTime(), 0);
        Move(PixelOf(goal), 1);
        Up(1);
        Run(0.1f);
        EXPECT_GT(skill.RemainingCoolTime(), 0) << "before the other finger lifts";
        EXPECT_LT(engine::Distance(skill.areaPos, goal), 0.5f);
        EXPECT_EQ(Skill(1).RemainingCoolTime(), 0);
        // Lifted only after the checks, so the skill can't have waited for this finger.
        Up(0);
        Run(1.5f);
    }

    // The first finger rests on the map of the screen while the second taps the ground, and that
    // tap must still be taken as an order to walk.
    Down(PixelOfPart(Part("MiniMap")), 0);
    const Vector3 goal = hero->position + Vector3{0, 0, -4};
    Tap(goal, 1);
    Up(0);
    Run(2);
    EXPECT_LT(engine::Distance(hero->position, goal), 0.8f) << "another one may rest on the screen's parts";
}

TEST_F(OrderTest, AutomaticPlayObeys) {
    GameTerms::Current()->mode = GameTerms::Mode::Challenge;
    UIButtonAuto* button = Part("AutoButton")->Get<UIButtonAuto>();
    ZKScene_GamePlay::Screen()->autoButton = button;
    button->object->SetVisible(true);
    DeviceOptions::Singleton()->virtualPad = true;
    Run(0.1f);
    button->OnClick();
    Run(0.3f);
    // Without a player's agent the computer leads him. The agent comes back for as long as an
    // order of the player is being carried out.
    const auto isPlayers = [&] { return hero->PlayerAgent() != nullptr; };
    ASSERT_FALSE(isPlayers());

    Place(enemy, 3);
    EXPECT_TRUE(Casts(1));
    EXPECT_EQ(Skill(1).target, enemy);
    // A skill is done in passing: two seconds later the computer must still be in charge.
    Run(2);
    EXPECT_FALSE(isPlayers());

    const Vector3 goal = hero->position + Vector3{-8, 0, 0};
    // Eight units take longer than the 1.3 seconds below, so the first check falls into the walk.
    PlayerOrder::Move(*hero, goal);
    Run(1.3f);
    EXPECT_TRUE(isPlayers()) << "until he is there";
    // Has no limit of its own and ends only when the computer takes over again, which it may not
    // do before he has arrived.
    while (isPlayers())
        Run(0.1f);
    EXPECT_LT(engine::Distance(hero->position, goal), 0.8f);

    Place(enemy, 3);
    Run(0.3f);
    world.Attack(enemy);
    Run(0.2f);
    EXPECT_TRUE(isPlayers());
    // The attack had given him back to the player, and the death of its target is what ends that
    // order.
    ZKGameWorldEvent::ForceDie(enemy, hero);
    Run(0.2f);
    EXPECT_FALSE(isPlayers()) << "the fight is over";
    Place(other, 4);
    Run(0.5f);
    EXPECT_FALSE(isPlayers()) << "the computer finds the next one by itself";
}

TEST_F(OrderTest, WhoIsToldToAttackWhileHeIsSilencedDoesSoAfterwards) {
    const auto attacks = [&] {
        return hero->PlayerAgent()->currentActiveCommand == ZKPlayerControlAI::Command::ChaseTarget;
    };
    enum After { Stays, TapsGround, HoldsPad };
    for (const bool byTap : {true, false})
        for (const After after : {Stays, TapsGround, HoldsPad}) {
            // The passes with a tap come first, so the pad is held only in the very last one, and
            // five of the six combinations are played.
            if (after == HoldsPad && byTap) continue;  // the last one: he never lets go
            hero->SetPosWithRenderer({0, 0, 22});
            Place(enemy, 3);
            // The number names this one silence and is needed to lift it below, at a moment that
            // the test chooses.
            const int silence = hero->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Silence);
            Run(0.2f);
            // Half a unit above his feet, so the finger points at the figure and not at the ground
            // under it.
            byTap ? Tap(enemy->position + Vector3{0, 0.5f, 0}) : Press("Skillbuttons/AttackButton");
            if (after == TapsGround) Tap(hero->position + Vector3{-3, 0, -3});
            if (after == HoldsPad) HoldPad({-1, 0});
            Run(0.3f);
            EXPECT_FALSE(attacks());
            hero->BasisBuff()->RemoveBuff(silence);
            Run(0.3f);
            // The attack has waited for the silence to end, unless a walk was ordered in the
            // meantime. The target stays marked in both cases.
            EXPECT_EQ(attacks(), after == Stays) << byTap << after;
            EXPECT_EQ(world.Target, enemy);
            PlayerOrder::Move(*hero, hero->position, true);
        }
}

TEST_F(OrderTest, HammeringOnTheSwordCallsOffNoSkill) {
    // Two units too far, so he has to walk up first, and the five taps on the sword fall into that
    // walk.
    Place(enemy, Skill(1).distance + 2);
    Run(0.2f);
    world.Attack(enemy);
    Press("Skillbuttons/SkillButton1");
    for (int taps = 0; taps < 5; ++taps)
        Press("Skillbuttons/AttackButton");
    Run(1);
    EXPECT_GT(Skill(1).RemainingCoolTime(), 0);
    EXPECT_EQ(hero->PlayerAgent()->LatestCommand(), ZKPlayerControlAI::Command::ChaseTarget) << "and he fights on";
}

TEST_F(OrderTest, TwoSkillsThatAreOutOfReachAreBothUsed) {
    for (const auto& [first, second] : {std::pair(1, 3), {3, 1}}) {
        hero->SetPosWithRenderer({0, 0, 22});
        hero->Combat()->SetCurrentMagicPoint(hero->MagicPointMax());
        // Three units beyond the longer of the two reaches, so neither skill can be used from
        // where he stands.
        Place(enemy, std::max(Skill(1).distance, Skill(3).distance) + 3);
        Run(0.2f);
        world.Attack(enemy);
        // Each is tapped twice and in turn: a repeated tap must neither replace the other waiting
        // skill nor push it out.
        for (const int slot : {first, second, first, second}) {
            Skill(slot).SetRemainingCoolTime(0);
            Press("Skillbuttons/SkillButton" + std::to_string(slot));
        }
        EXPECT_FALSE(hero->Skill()->IsSkillInProcess()) << "he is on his way";
        Run(4);
        EXPECT_GT(Skill(1).RemainingCoolTime(), 0) << first;
        EXPECT_GT(Skill(3).RemainingCoolTime(), 0) << first;
        Run(2);
    }
}

TEST_F(OrderTest, ASkillThatIsAimedOutOfReachIsUsedThoughTheTargetFalls) {
    Place(enemy, 3);
    Place(other, 4);
    Run(1.5f);
    Press("Skillbuttons/AttackButton");
    // Aimed to the left, two units beyond the reach, while the fight is on the right. He has to
    // leave his target to get there.
    Drag(3, hero->position + Vector3{-Skill(3).distance - 2, 0, 0});
    Run(0.1f);
    ASSERT_TRUE(hero->PlayerAgent()->ComesForSkill());
    // The skill was aimed at a place and not at a unit, so this death must not cancel it.
    ZKGameWorldEvent::ForceDie(world.Target, hero);
    Run(1.5f);
    EXPECT_GT(Skill(3).RemainingCoolTime(), 0);
    EXPECT_TRUE(world.Target && world.Target->IsAlive()) << "then he fights on";
}

TEST_F(OrderTest, AnAreaThatIsTappedOnSomebodyOutOfReachIsForHim) {
    for (const bool falls : {true, false}) {
        Place(enemy, Skill(3).distance + 3);
        Run(0.2f);
        world.Target = enemy;
        Press("Skillbuttons/SkillButton3");
        // Checks that he is on his way; had the skill been cast already, neither the fall nor the
        // move of the enemy could matter.
        ASSERT_TRUE(hero->PlayerAgent()->ComesForSkill());
        const Vector3 start = hero->position;
        if (falls)
            ZKGameWorldEvent::ForceDie(enemy, other);
        else
            enemy->SetPosWithRenderer(enemy->position + Vector3{0, 0, 4});
        Run(2);
        EXPECT_EQ(Skill(3).RemainingCoolTime() > 0, !falls);
        if (falls)
            EXPECT_LT(engine::Distance(hero->position, start), 0.5f) << "nobody is there any more";
        else
            EXPECT_LT(enemy->LifePoint(), enemy->LifePointMax()) << "wherever he has gone";
        // Revives him for the next pass, as Place only fills his life.
        enemy->ChangeAliveState(true);
    }
    Skill(3).SetRemainingCoolTime(0);
    Place(enemy, Skill(3).distance + 5);
    Run(0.2f);
    Press("Skillbuttons/SkillButton3");
    Run(0.1f);
    // Halts the walk five units short. Standing still must not be taken for having arrived, or the
    // skill would be cast from too far away.
    hero->PathAISystem()->Stop();
    Run(0.1f);
    EXPECT_EQ(Skill(3).RemainingCoolTime(), 0) << "he hasn't got there";
}

TEST_F(OrderTest, NobodyRunsIntoASanctuary) {
    // Taken before anything is moved: the enemy's first position is his home, to which he is sent
    // back below.
    const Vector3 start = hero->position, home = enemy->position;
    for (const int slot : {0, 1, 3}) {  // a blow, a unit, a place
        hero->SetPosWithRenderer(start);
        Place(enemy, 11);
        Run(1.5f);  // until he counts as out of it
        world.Target = enemy;
        slot == 0 ? world.Attack(enemy) : Press("Skillbuttons/SkillButton" + std::to_string(slot));
        Run(0.1f);
        // The chase must have begun while he was still a fair target, otherwise staying near the
        // start would prove nothing.
        ASSERT_EQ(hero->PlayerAgent()->onTargetUnit, enemy);
        enemy->SetPosWithRenderer(home);  // his portal was faster
        Run(4);
        // He stood 11 units away. The limit of 8 allows the steps already taken towards him but
        // not a run to his home.
        EXPECT_LT(engine::Distance(hero->position, start), 8) << slot;
        EXPECT_TRUE(slot == 0 || Skill(slot).RemainingCoolTime() == 0);
    }
    PlayerOrder blow(*hero, ZKTurnEventDefine::UseSkillOnTarget, enemy);  // no button gives this order
    blow.skill = ZKSkillScriptDefine::SLOT_NORMAL_ATTACK;
    blow.Give();
    // Place had filled his life, so the full bar afterwards shows that the blow didn't land on him
    // at home.
    Run(1);
    EXPECT_EQ(enemy->LifePoint(), enemy->LifePointMax());
}

TEST_F(OrderTest, WhoIsOnHisWaySomewhereGetsThereThoughTheTargetOfHisSkillFalls) {
    Place(enemy, Skill(1).distance + 3);
    Place(other, -3);
    Run(1.5f);
    const Vector3 goal = hero->position + Vector3{0, 0, -4};
    Tap(goal);
    Run(0.2f);
    // Given directly, so that the order alone names the enemy and the world's target isn't set by
    // the test.
    PlayerOrder order(*hero, ZKTurnEventDefine::UseSkillOnTarget, enemy);
    order.skill = 1;
    order.Give();
    Run(0.2f);
    ASSERT_TRUE(hero->PlayerAgent()->ComesForSkill());
    ZKGameWorldEvent::ForceDie(enemy, other);
    Run(3);
    EXPECT_LT(engine::Distance(hero->position, goal), 1);
    // This enemy stands three units from where the hero set out. He is unharmed, so the hero
    // hasn't started a fight of his own when the skill fell away.
    EXPECT_EQ(other->LifePoint(), other->LifePointMax());
}

TEST_F(OrderTest, ADragThatEndsBesideAnEnemyMeansHim) {
    const engine::Vector2 button = PixelOfPart(Part("Skillbuttons/SkillButton1"));
    // Offsets in pixels from the enemy: right on him and 40 to the left still mean him, 90 to the
    // right doesn't, and then nothing is cast.
    for (const auto& [beside, casts] : {std::pair(engine::Vector2{0, 0}, true), {{-40, 0}, true}, {{90, 0}, false}}) {
        Place(enemy, 3);
        Run(0.2f);
        Down(button, 1);
        Move(button - engine::Vector2{60, 0}, 1);
        Move(PixelOf(enemy->position) + beside, 1);
        Up(1);
        Run(0.3f);
        EXPECT_EQ(Skill(1).RemainingCoolTime() > 0, casts) << beside.x;
        Run(1);
        Skill(1).SetRemainingCoolTime(0);
    }
}

namespace {

/// Hades, whose second skill takes no time.
struct QuickCasterTest : testing::Test, PlayedMatch {
    using PlayedMatch::Run;
    ZKUnitEntity* enemy = nullptr;

    // The number picks the champion for the first place, the hero's. A default lets TEST_F build
    // the fixture without arguments, while derived fixtures pass their own.
    explicit QuickCasterTest(uint32_t champion = 16) : PlayedMatch({.champions = {champion, 1, 3, 4, 5, 6}}) {
        Run(1);
        enemy = ZKGameWorld::Singleton()->EnemyInfo()->contHero[0];
        enemy->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
        hero->SetPosWithRenderer({0, 0, 22});
        for (const int slot : {2, 3, 4})
            hero->Skill()->IncreaseSkillLevel(slot);
    }
    // Gives the order without fingers, so no button, aim or camera has a say in it. The place
    // matters for skills on the ground; the enemy is named in any case.
    void Use(int slot, ZKTurnEventDefine::TurnEvent how, Vector3 place = {}) const {
        PlayerOrder order(*hero, how, enemy);
        order.skill = static_cast<uint8_t>(slot);
        order.destnation = place;
        order.Give();
    }
    bool HasUsed(int slot) const { return hero->Skill()->GetSkillBySlotType(slot)->RemainingCoolTime() > 0; }
};

/// Xingtian, whose second skill takes no time either, but stops his feet.
struct HaltingCasterTest : QuickCasterTest {
    HaltingCasterTest() : QuickCasterTest(13) {}
};

}  // namespace

TEST_F(HaltingCasterTest, ComesNearerForASkillThoughAnotherHaltsHim) {
    using enum ZKTurnEventDefine::TurnEvent;
    // Both passes start five units beyond this reach, so the third skill always needs a walk that
    // can be interrupted.
    const float reach = hero->Skill()->GetSkillBySlotType(3)->distance;
    for (const auto how : {UseSkillOnTarget, UseSkillOnGround}) {
        hero->SetPosWithRenderer({0, 0, 22});
        enemy->SetPosWithRenderer({reach + 5, 0, 22});
        const float life = enemy->LifePoint();
        for (const int slot : {2, 3})
            hero->Skill()->GetSkillBySlotType(slot)->SetRemainingCoolTime(0);
        Use(3, how, enemy->position);
        Run(0.3f);
        Use(2, UseSkillOnSelf);
        Run(0.1f);
        // Proves that the interruption came in time: the second skill is used while the third is
        // still waiting. Only then does its later use show that the walk was taken up again.
        ASSERT_TRUE(HasUsed(2) && !HasUsed(3));
        Run(4);
        EXPECT_TRUE(HasUsed(3));
        EXPECT_LT(enemy->LifePoint(), life) << "he has jumped on him";
    }
}

TEST_F(HaltingCasterTest, DoesNotFollowWhoRunsHome) {
    const Vector3 home = enemy->position, start = home + Vector3{-5.5f, 0, 0};
    for (int tries = 0; tries < 5; ++tries) {
        hero->SetPosWithRenderer(start);
        // Hero and enemy stand 2.9 units apart, the enemy nearer to his home.
        enemy->SetPosWithRenderer(home + Vector3{-2.6f, 0, 0});
        // A try takes 1.2 seconds here and 2 in the loop below, 3.2 in all. Against a check once a
        // second that shifts each try by 0.2, so five tries cover the second.
        Run(1.2f);  // each time the sanctuary looks, once a second, at another moment of his run
        ZKGameWorld::Singleton()->Attack(enemy);
        for (int frame = 0; frame < 120; ++frame) {
            // Four units a second, or eight over the 120 frames, which takes him from the edge
            // well into his home.
            enemy->SetPosWithRenderer(enemy->position + Vector3{4 * FrameTime, 0, 0});
            hero->Combat()->SetCurrentLifePoint(hero->LifePointMax());  // there are turrets, too
            Frames();
        }
        ASSERT_TRUE(hero->IsAlive()) << tries;
        EXPECT_GT(engine::Distance(hero->position, start), 0.5f) << "he has set out";
    }
}

/// Master Wong and Mi Ho.
struct Leaper : QuickCasterTest {
    static constexpr uint32_t All[] = {10, 17};
    using QuickCasterTest::QuickCasterTest;
    // Makes the fixture a complete class, as testing::Test leaves this function pure. The tests
    // below can then build one for each champion in a loop.
    void TestBody() override {}
};

TEST(LeapTest, NobodyLeapsAfterWhomAPortalTakesHome) {
    for (const uint32_t champion : Leaper::All) {
        Leaper match(champion);
        ZKUnitEntity* enemy = match.enemy;
        const Vector3 home = enemy->position, start = match.hero->position;
        enemy->SetPosWithRenderer(start + Vector3{3, 0, 0});
        match.Use(4, ZKTurnEventDefine::UseSkillOnTarget);
        // Waits for the skill to begin, at most a second, because the enemy has to vanish during
        // the leap and not before it.
        for (int frame = 0; frame < 60 && !match.hero->Skill()->IsSkillInProcess(); ++frame)
            match.Frames();
        enemy->SetPosWithRenderer(home);
        for (int frame = 0; frame < 60; ++frame) {
            match.Frames();
            // Checked in every frame, so a leap to his home and back wouldn't go unnoticed either.
            ASSERT_LT(engine::Distance(match.hero->position, start), 8) << champion;
        }
        EXPECT_TRUE(match.HasUsed(4)) << champion;
    }
}

TEST(LeapTest, ALeapAtSomebodyWhoIsAtHomeAlreadyIsNotSpentForNothing) {
    for (const uint32_t champion : Leaper::All) {
        Leaper match(champion);
        ZKUnitEntity* enemy = match.enemy;
        const Vector3 gate{81, 0, 0};
        // Outside first, at x 73, then inside at 83, each until his flag agrees. The flag has then
        // only just changed, and nearly a second passes before the next check.
        for (const bool isAtHome : {false, true}) {  // his sanctuary has looked just now, and does so once a second
            enemy->SetPosWithRenderer(gate + Vector3{isAtHome ? 2.0f : -8.0f, 0, 0});
            for (int frame = 0; frame < 120 && enemy->isInSantuaryArea != isAtHome; ++frame)
                match.Frames();
        }
        // At x 79.4, which is 3.6 units from the enemy at 83.
        match.hero->SetPosWithRenderer(gate - Vector3{1.6f, 0, 0});
        const float life = enemy->LifePoint();
        match.Use(4, ZKTurnEventDefine::UseSkillOnTarget);
        bool isStruck = false;
        for (int frame = 0; frame < 60; ++frame) {
            match.Frames();
            // Kept once it is true, so life that is regained later in the second doesn't hide the
            // blow.
            isStruck |= enemy->LifePoint() < life;
        }
        EXPECT_TRUE(isStruck) << champion;
    }
}

TEST_F(HaltingCasterTest, TheSwordFindsWhoIsInTheAir) {
    enemy->SetPosWithRenderer(hero->position + Vector3{3, 0, 0});
    Run(0.5f);
    enemy->SetPosition(enemy->position + Vector3{0, 3, 0});  // something throws him up
    ZKGameWorld* world = ZKGameWorld::Singleton();
    // Null leaves the choice to the world. The enemy is 3 units away along the ground but 4.2 in a
    // straight line, and his height must not keep him from being found.
    world->Attack(nullptr);
    EXPECT_EQ(world->Target, enemy);
}

TEST_F(QuickCasterTest, WalksOnAfterTwoSkillsThatWereOutOfReach) {
    enemy->SetPosWithRenderer({hero->Skill()->GetSkillBySlotType(2)->distance + 3, 0, 22});
    const Vector3 goal{-4, 0, 22};
    PlayerOrder::Move(*hero, goal);
    // The skills lie to the right, this one four units behind the enemy, and the goal lies to the
    // left. He has to turn back twice over before the walk ordered first can be finished.
    Use(4, ZKTurnEventDefine::UseSkillOnGround, enemy->position + Vector3{4, 0, 0});
    Use(2, ZKTurnEventDefine::UseSkillOnTarget);
    Run(8);
    EXPECT_TRUE(HasUsed(2) && HasUsed(4));
    EXPECT_LT(engine::Distance(hero->position, goal), 1);
}

TEST_F(QuickCasterTest, WastesNoSkillOnWhomTheOneBeforeHasFelled) {
    enemy->SetPosWithRenderer({3, 0, 22});
    enemy->Combat()->SetCurrentLifePoint(1);
    // Both orders are given before either is carried out, so the second one still names a living
    // enemy and must be dropped when its turn comes.
    for (const int slot : {3, 2})
        Use(slot, ZKTurnEventDefine::UseSkillOnTarget);
    Run(1.5f);
    EXPECT_TRUE(enemy->IsDead());
    EXPECT_TRUE(HasUsed(3));
    EXPECT_FALSE(HasUsed(2));
}
