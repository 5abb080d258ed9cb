/*
 * Checks what skills share whatever their effect: values per level, mana and cool time, refusals,
 * aiming, waiting orders, and the component that turns buttons and events into uses. The fixture
 * gives one unit two probe skills, which count their uses, finished cool times and last event.
 * Most tests act on the skill directly, step the world and compare those counters. A use keeps the
 * unit busy for 0.5 s and the skill cooling for 1 s, so tests wait between uses where they want
 * neither to interfere.
 */
#include <gtest/gtest.h>

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/buffs/BuffReduceSkillCoolTime.h"
#include "skills/SkillWorld.h"

using Code = ZKBuffDefine::Code;
using engine::Vector3;

namespace {

/// A unit with two special skills, whose first level costs 30 mana and 1 s.
struct SkillTest : testing::Test {
    // The level number alone changes no values, so the first skill also gets the level's data
    // applied. The second has no level data and needs just a number above 0, since level 0 is
    // refused.
    SkillTest() {
        skill.currentSkillLevel = 1;
        skill.OnChangeLevel(1);
        other.currentSkillLevel = 1;
    }

    static SkillInfo Skills() {
        SkillInfo info = SkillWorld::Melee();
        SkillInfo::LevelInfo first, second;
        first.costMagicPoint = 30, first.range = 4, first.coolTime = 1;
        // The last entry matches no field and has to be passed over without harm to the others.
        first.propertyInfoList = {{"power", "0.35"}, {"pierces", "true"}, {"nonsense", "1"}};
        second.costMagicPoint = 40, second.range = 5, second.coolTime = 10;
        // Power isn't named here, so it must keep the value of the level before. The doubled entry
        // shows which one wins.
        second.propertyInfoList = {{"shots", "2"}, {"areaRad", "7"}, {"shots", "3"}};
        info.specialSkillList = {{"ProbeSkill", {first, second}}, {"SecondProbeSkill", {}}};
        return info;
    }

    std::shared_ptr<ZKBuffBase> Give(ZKUnitEntity* to, std::shared_ptr<ZKBuffBase> buff) {
        to->Buff()->ApplyBuff(buff, 1, to);
        return buff;
    }

    // The order of these members matters: the unit is made by the world, and both references are
    // taken from the unit's skills.
    SkillWorld world;
    ZKUnitEntity* unit = world.Fighter(GameTerms::Blue, {}, Skills());
    // The casts are unchecked. They hold because Skills() names the two probe skills in this order
    // and the second derives from the first.
    ProbeSkill& skill = static_cast<ProbeSkill&>(*unit->Skill()->specialAttack[0]);
    ProbeSkill& other = static_cast<ProbeSkill&>(*unit->Skill()->specialAttack[1]);
};

}  // namespace

TEST_F(SkillTest, LevelsSetItsValuesByName) {
    EXPECT_FLOAT_EQ(skill.power, 0.35f);
    EXPECT_TRUE(skill.pierces);
    // Still the default of the field, as the first level doesn't mention it.
    EXPECT_EQ(skill.shots, 1);
    EXPECT_EQ(skill.distance, 4);
    skill.LevelUP();
    EXPECT_EQ(skill.shots, 3);  // the later of two
    EXPECT_EQ(skill.areaRad, 7);
    EXPECT_EQ(skill.totalCoolTime, 10);
    EXPECT_FLOAT_EQ(skill.power, 0.35f);
    // Data exists for levels 1 and 2 only. Any other number must leave the values of level 2 in
    // place.
    for (const int without : {0, 3, 5, -1})
        skill.OnChangeLevel(without);
    EXPECT_EQ(skill.mpCost, 40);
}

TEST_F(SkillTest, UseCostsManaAndTimeAndKeepsTheUnitBusy) {
    EXPECT_TRUE(skill.StartSkillProcessing());
    EXPECT_EQ(unit->MagicPoint(), 70);
    EXPECT_FALSE(skill.StartSkillProcessing());
    // The other skill isn't cooling; it is refused because the first still occupies the unit.
    EXPECT_FALSE(other.StartSkillProcessing());
    EXPECT_EQ(unit->MagicPoint(), 70);

    world.Step(16);
    EXPECT_TRUE(skill.IsSkillProcessing());
    world.Step();
    EXPECT_FALSE(skill.IsSkillProcessing());
    EXPECT_TRUE(other.StartSkillProcessing());
    other.SetSkillProcess(false);  // a sequence may end it early

    // The unit is free again, but this skill has been cooling for only 17 steps. 17 + 12 = 29
    // steps are one too few, and the thirtieth ends it.
    EXPECT_FALSE(skill.StartSkillProcessing());
    world.Step(12);
    EXPECT_EQ(skill.finished, 0);
    world.Step();
    EXPECT_EQ(skill.finished, 1);
    EXPECT_TRUE(skill.StartSkillProcessing());
}

TEST_F(SkillTest, CoolTimeIsShortenedByConcentrationAndOnceByTheBuff) {
    unit->Combat()->SetCurrentSkillCooldownTimeRate(0.9f);
    skill.LevelUP();
    Give(unit, std::make_shared<BuffReduceSkillCoolTime>(50.0f));
    unit->Skill()->normalAttack->target = unit;
    // A normal attack must not use up the buff, and being in the middle of one must not prevent
    // the skill below.
    EXPECT_TRUE(unit->Skill()->normalAttack->StartSkillProcessing());
    EXPECT_TRUE(unit->Buff()->IsBuffActive(Code::ReduceSkillCoolTime));
    EXPECT_TRUE(skill.StartSkillProcessing());
    // The second level cools for 10 s: times 0.9 makes 9, and half of that is 4.5. The use takes
    // the buff away, so the next one would pay in full.
    EXPECT_FLOAT_EQ(skill.RemainingCoolTime(), 4.5f);
    EXPECT_FALSE(unit->Buff()->IsBuffActive(Code::ReduceSkillCoolTime));
}

TEST_F(SkillTest, RefusalsSayWhy) {
    // A global switch that outlives the fixture, which is why the test turns it off again at its
    // end.
    ZKBuildOptionDefine::useDebugTracer = true;
    ZKUnitEntity* target = world.Fighter(GameTerms::Red, {1, 0, 0}, SkillWorld::Melee());
    const auto hold = [&](ZKUnitEntity* who, Code code) { return Give(who, std::make_shared<ZKBuffBase>(code)); };
    // Holds the number under which the stun was applied. The matching end needs it later, so both
    // lambdas work on this one variable.
    int stun = -1;
    // In the order in which they are asked: each stays until the next one has been looked at.
    const struct {
        std::string line;
        std::function<void()> begin, end;
    } cases[] = {
        {"\n =>ProbeSkill cool time! : 2", [&] { skill.SetRemainingCoolTime(2); },
         [&] { skill.SetRemainingCoolTime(0); }},
        {target->object->name + " target is hide!\n", [&] { skill.target = target, hold(target, Code::Hide); },
         [&] { skill.target = nullptr; }},
        {unit->object->name + " silence!\n", [&] { hold(unit, Code::Silence); },
         [&] { unit->Buff()->RemoveBuff(Code::Silence); }},
        {unit->object->name + " busy!\n", [&] { other.SetSkillProcess(true); }, [&] { other.SetSkillProcess(false); }},
        {unit->object->name + " more mp!\n", [&] { unit->Combat()->SetCurrentMagicPoint(29); },
         [&] { skill.toggleState = true; }},
        {unit->object->name + " stun!\n", [&] { stun = unit->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned); },
         [&] { unit->BasisBuff()->RemoveBuff(stun); }},
        {"level 0! \n", [&] { skill.currentSkillLevel = 0; }, [&] { skill.currentSkillLevel = 1; }},
        {"ProbeSkill locked!\n", [&] { skill.isEnable = false; }, [&] { skill.isEnable = true; }},
    };
    // No obstacle is cleared inside this loop, so every line has to appear although the earlier
    // obstacles still stand. The log is emptied before each check, or an old line could pass for a
    // new one.
    for (const auto& refusal : cases) {
        refusal.begin();
        ZKDebugTracer::logBuilder().clear();
        EXPECT_FALSE(skill.PrimaryConditionCheck());
        EXPECT_NE(ZKDebugTracer::logBuilder().find(refusal.line), std::string::npos) << ZKDebugTracer::logBuilder();
    }
    for (const auto& refusal : cases)
        refusal.end();
    // The mana was left at 29, one below the cost of 30. The end of that case sets the toggle
    // instead of refilling, so the use goes through and the mana stops at 0 rather than at -1.
    EXPECT_TRUE(skill.StartSkillProcessing());  // switched on: without enough mana
    EXPECT_EQ(unit->MagicPoint(), 0);
    ZKBuildOptionDefine::useDebugTracer = false;
}

// Aiming -------------------------------------------------------------------------------------------------------------

TEST_F(SkillTest, TakesTheWorldsTargetInsteadOfAiming) {
    ZKUnitEntity* enemy = world.Fighter(GameTerms::Red, {3, 0, 4}, SkillWorld::Melee());
    ZKGameWorld::Singleton()->Target = enemy;
    skill.isDirect = true;
    skill.DirectionInfoCollect();
    // The enemy is 5 away and the range is 4, yet a skill that only needs a direction is used. (3,
    // 0, 4) divided by 5 gives the direction below.
    EXPECT_EQ(skill.uses, 1);
    EXPECT_FALSE(skill.isDirect || skill.isSkillUIOnCollectingStage);
    EXPECT_EQ(skill.dir, (Vector3{0.6f, 0, 0.8f}));

    // Sixty steps outlast both the busy time and the cool time, so only the aim can decide the
    // next use.
    world.Step(60);
    skill.distance = 5;
    skill.isDirect = true;
    skill.AreaInfoCollect(false);
    EXPECT_EQ(skill.areaPos, enemy->Position());

    world.Step(60);
    enemy->ChangeAliveState(false);
    skill.isDirect = true;
    skill.SingleUnitInfoCollect();
    // The dead target is refused although mana is left for a third use, and the world forgets it.
    EXPECT_EQ(skill.uses, 2);
    EXPECT_EQ(ZKGameWorld::Singleton()->Target, nullptr);
}

TEST_F(SkillTest, AimsAtNoStructureAndNobodyHidden) {
    ZKUnitEntity* hidden = world.Fighter(GameTerms::Red, {1, 0, 0}, SkillWorld::Melee());
    ZKUnitEntity* seen = world.Fighter(GameTerms::Red, {1, 0, 0}, SkillWorld::Melee());
    Give(hidden, std::make_shared<ZKBuffBase>(Code::Hide));
    const auto aimAt = [&](ZKUnitEntity* target) {
        ZKGameWorld::Singleton()->Target = target;
        skill.isDirect = true;
        skill.SingleUnitInfoCollect();
        return skill.target;
    };
    EXPECT_EQ(aimAt(world.Structure(GameTerms::Red)), nullptr);
    EXPECT_EQ(aimAt(hidden), nullptr);
    // A stale choice must not block the new one: with a hidden target still set, the skill would
    // be refused.
    skill.target = hidden;  // chosen before it hid
    EXPECT_EQ(aimAt(seen), seen);
    EXPECT_EQ(skill.uses, 1);
}

TEST_F(SkillTest, OnlineItWaitsForItsTurn) {
    GameTerms::Current()->mode = GameTerms::Mode::RankMatch;
    ZKGameWorld::Singleton()->Target = world.Fighter(GameTerms::Red, {1, 0, 0}, SkillWorld::Melee());
    // The press is accepted, but neither it nor the aim may use the skill or set its target here.
    // No step follows, so nothing else has had a chance to act.
    EXPECT_TRUE(unit->Skill()->TryUsingSkill(1, false));
    skill.isDirect = true;
    skill.SingleUnitInfoCollect();
    EXPECT_EQ(skill.uses, 0);
    EXPECT_EQ(skill.target, nullptr);
}

TEST_F(SkillTest, OrdersThatFindTheUnitBusyFollow) {
    const auto order = [](ProbeSkill& which) { which.SkillPerfectlyPreparedWithPrimaryCheck(); };
    // The first order is carried out at once and the second waits. The repeats must not add
    // further uses, neither of the running skill nor of the waiting one.
    for (ProbeSkill* each : {&skill, &other, &skill, &other})
        order(*each);
    EXPECT_EQ(skill.uses, 1);
    EXPECT_EQ(other.uses, 0) << "not yet";
    world.Step(20);
    EXPECT_EQ(other.uses, 1);
    world.Step(60);
    EXPECT_EQ(skill.uses + other.uses, 2) << "nobody means the same skill twice";

    // 1.5 s are about 45 steps, so the waiting order must survive 40 steps without being used and
    // come within the next 30.
    skill.totalProcessTime = 1.5f;
    order(skill);
    order(other);
    world.Step(40);
    EXPECT_EQ(skill.uses, 2);
    EXPECT_EQ(other.uses, 1);
    world.Step(30);
    EXPECT_EQ(other.uses, 2) << "however long it takes";
}

TEST_F(SkillTest, WhatWaitsGivesWayToLaterOrders) {
    // The reach of a waiting order is judged from the chosen place, so the skill has to be one
    // that selects an area.
    skill.useType = ZKSkillScriptDefine::SkillUseType::AreaSelecting;
    // Gives an order under silence so that it has to wait, lets something happen, then lifts the
    // silence and returns how often the skill was used. Cool time and mana are reset first, so
    // they can't be the reason for a 0. Twenty steps also outlast the 17 of a use, which leaves
    // the unit free for the next call.
    const auto used = [&](float away, const std::function<void()>& later) {
        const int before = skill.uses;
        skill.SetRemainingCoolTime(0);
        unit->Combat()->SetCurrentMagicPoint(unit->MagicPointMax());
        const auto silence = Give(unit, std::make_shared<ZKBuffBase>(Code::Silence));
        skill.areaPos = unit->Position() + Vector3{away, 0, 0};
        skill.SkillPerfectlyPreparedWithPrimaryCheck();
        later();
        unit->Buff()->RemoveBuff(Code::Silence);
        world.Step(20);
        EXPECT_FALSE(unit->Skill()->IsOrderWaiting());
        return skill.uses - before;
    };
    const auto walk = [&] { unit->Skill()->WalkAway(); };
    // Beyond the range of 4, but he wasn't told to walk away, so he still carries it out.
    EXPECT_EQ(used(9, [] {}), 1);
    EXPECT_EQ(used(skill.distance, walk), 1);
    EXPECT_EQ(used(skill.distance + skill.areaRad, walk), 1) << "its area still covers the place";
    EXPECT_EQ(used(9, walk), 0) << "he doesn't run back for it";
    EXPECT_EQ(used(1, [&] { Give(unit, std::make_shared<ZKBuffBase>(Code::TownPortalBuff)); }), 0);
    unit->Buff()->RemoveBuff(Code::TownPortalBuff);
    world.Step();
    unit->ChangeAliveState(false);
    world.Step();
    // The order is given while he is dead and he is revived before the silence ends. Being alive
    // again must not bring it back.
    EXPECT_EQ(used(1, [&] { unit->ChangeAliveState(true); }), 0) << "ordered in an earlier life";
}

TEST_F(SkillTest, TheVeryEdgeOfItsRangeIsInReach) {
    skill.areaPos = {4.005f, 0, 0};
    // Makes the range the custom condition, so a use shows that the place counted as reached. With
    // a range of 4, 4.005 passes and 4.02 does not.
    skill.condition = [&] { return skill.CheckAreaInDistance(); };
    skill.GoToDestinationUntilItsInDistance();
    EXPECT_EQ(skill.uses, 1);
    world.Step(60);
    skill.areaPos = {4.02f, 0, 0};
    skill.GoToDestinationUntilItsInDistance();
    EXPECT_EQ(skill.uses, 1);
}

// The component ------------------------------------------------------------------------------------------------------

TEST_F(SkillTest, ButtonsStartAimsAndTakeThemBack) {
    ZKComponent_Skill& skills = *unit->Skill();
    // The unit has two special skills, so the third button has nothing behind it.
    EXPECT_FALSE(skills.TryUsingSkill(3, false));
    skill.isEnable = false;
    EXPECT_FALSE(skills.TryUsingSkill(1, false));
    skill.isEnable = true;
    skill.IsSkillAvailable = false;
    EXPECT_FALSE(skills.TryUsingSkill(1, false)) << "as its button";
    skill.IsSkillAvailable = true;
    other.isSkillUIOnCollectingStage = true;
    EXPECT_TRUE(skills.TryUsingSkill(1, false));  // closes the other aim
    EXPECT_EQ(skill.uses, 1);
    EXPECT_FALSE(other.isSkillUIOnCollectingStage);
    skill.isSkillUIOnCollectingStage = true;
    // Pressing the button of a skill that is being aimed takes the aim back and uses nothing.
    EXPECT_FALSE(skills.TryUsingSkill(1, false));
    EXPECT_FALSE(skill.isSkillUIOnCollectingStage);
}

TEST_F(SkillTest, PointsAreSpentByTheRules) {
    ZKComponent_Skill& skills = *unit->Skill();
    // Sends the event of the button and returns the level afterwards; an unchanged level means the
    // point was refused.
    const auto raise = [&](int slot) {
        ZKEventObject event;
        event.eventType = ZKEventDefine::IncreaseSkillLevel;
        event.intArg[1] = slot;
        skills.OnEvent(event);
        return skills.GetSkillBySlotType(slot)->CurrentSkillLevel();
    };
    EXPECT_EQ(raise(1), 2);
    EXPECT_EQ(raise(1), 2);  // no point left
    skills.SetTotalSkillPoint(5);
    EXPECT_EQ(raise(1), 3);
    EXPECT_EQ(raise(1), 3);  // the fourth level needs six points
    // Two of the five points are spent. The refusal above therefore comes from the rule and not
    // from a lack of points.
    EXPECT_EQ(skills.AvailableSkillPoint(), 3);
    skills.specialAttack = {nullptr, nullptr, &other, &skill};  // some slots are empty yet
    skill.currentSkillLevel = 0;
    // A total of 5 doesn't open the fourth slot and 6 does, but for one level only.
    EXPECT_EQ(raise(4), 0);
    skills.SetTotalSkillPoint(6);
    EXPECT_EQ(raise(4), 1);
    EXPECT_EQ(raise(4), 1);
    // The first slot is empty now, and asking about it must simply give no.
    EXPECT_FALSE(skills.IsSkillUpAvailable(1));
    EXPECT_EQ(skills.GetSkillSlotNumber(skill.identifier), 3);  // both are nameless: the first one
}

TEST_F(SkillTest, EventsNameASkillByItsIdentifier) {
    other.identifier = ZKSkillScriptDefine::Tao_Skill2;
    ZKEventObject event;
    event.eventType = ZKEventDefine::SkillEvent;
    event.intArg = {7, ZKSkillScriptDefine::Tao_Skill2};
    unit->Skill()->OnEvent(event);
    EXPECT_EQ(other.lastEvent, 7);
    EXPECT_EQ(skill.lastEvent, 0);
    // An event for a skill that the unit doesn't have must pass without effect.
    event.intArg[1] = ZKSkillScriptDefine::Tao_Skill3;  // nobody's
    unit->Skill()->OnEvent(event);
}

TEST_F(SkillTest, OneSkillShortensTheCoolTimeOfTheOthers) {
    // The second round leaves both skills with the same invalid identifier. The caller must still
    // spare itself and shorten the other, so the identifier alone can't tell them apart.
    for (const auto identifier : {ZKSkillScriptDefine::Tao_Skill2, ZKSkillScriptDefine::Invalid}) {
        skill.identifier = identifier;
        skill.SetRemainingCoolTime(5);
        other.SetRemainingCoolTime(1.5f);
        skill.ReduceCoolTime(2);
        world.Step();
        EXPECT_NEAR(skill.RemainingCoolTime(), 5 - 0.033f, 0.001f);
        // 1.5 s less 2 s would fall below zero; the rest is held at 0.01 s instead. The caller has
        // lost only the one step of 0.033 s.
        EXPECT_EQ(other.RemainingCoolTime(), 0.01f);
    }
    ZKEventObject event;
    event.eventType = ZKEventDefine::RecoverSkillCoolTime;
    unit->Skill()->OnEvent(event);
    EXPECT_EQ(skill.RemainingCoolTime(), 0);
}
