/*
 * Checks a champion whose skills lean on each other: a blast leaves a mark, a second skill strikes
 * those who bear it, a third is a toggle that takes her under the floor and up again, and a fourth
 * spreads damage from a struck unit. Most tests cast through the world and then step it, while a
 * few call a skill's own methods to reach a moment directly. Much of the care goes to the toggle,
 * whose buffs, visibility, cooldown and lock on other skills must all be undone by whatever ends
 * it. The gate reference stays on the same skill object throughout a test.
 */
#include "skills/heroes/Hel.h"

#include <gtest/gtest.h>

#include "ai/ZKComponent_AI.h"
#include "combat/buffs/ZKBuffIgnoDamage.h"
#include "skills/ChampionWorld.h"
#include "skills/ZKComponent_Animation.h"

namespace {

struct Hel : testing::Test {
    static bool IsMarked(const ZKUnitEntity* unit) { return unit->Buff()->IsBuffActive(ZKBuffDefine::Hel_Sign); }
    // Gives the mark without a blast, so that no damage is mixed into the test. The duration is
    // set by hand, long enough to outlast the steps that follow.
    void Mark(ZKUnitEntity* unit) {
        auto sign = std::make_shared<BuffHelSign>();
        sign->totalDuration = 60;
        unit->Buff()->ApplyBuff(sign, 1, hel);
    }
    // Asks the basis buffs, a component apart from the one that IsMarked asks; a state in one does
    // not show in the other.
    bool HasBasis(ZKBasisBuffDefine::Type type) const { return hel->BasisBuff()->IsBuffActive(type); }
    bool IsSeen() const { return hel->AnimComponent()->animationObject->Visible(); }

    ChampionWorld world{12};
    ZKUnitEntity* hel = world.champion;
    // Bound to the skill inside world, so it has to be declared after it.
    Hel_Skill3& gate = world.Skill<Hel_Skill3>(3);
};

}  // namespace

TEST_F(Hel, MarksWhomSheBlasts) {
    // The blast is centred on x = 5: edge lies exactly 2 away and is hit, outside lies 2.01 away
    // and is not. The tower at the very centre is spared for its type.
    ZKUnitEntity* edge = world.Enemy({5, 0, 2});
    ZKUnitEntity* outside = world.Enemy({5, 0, -2.01f});
    ZKUnitEntity* tower = world.Enemy({5, 0, 0}, ZKGameDataDefine::ENTITYTYPE_STRUCTURE);
    EXPECT_TRUE(world.UseAt(1, {5, 0, 0}));
    EXPECT_EQ(world.StepsToHit(edge), 9);
    EXPECT_EQ(ChampionWorld::Lost(edge), 65 + 60);
    EXPECT_TRUE(IsMarked(edge));
    EXPECT_FALSE(IsMarked(outside) || IsMarked(tower));
    EXPECT_EQ(ChampionWorld::Lost(outside) + ChampionWorld::Lost(tower), 0);
    world.Step(60);
    EXPECT_TRUE(world.UseAt(1, {5, 0, 0}));  // the mark begins anew
    // The first mark would now be 180 steps old, the renewed one about 111, counting 9 steps for
    // the blast to land. Twenty steps later even the renewed one, at about 131, must have run out,
    // so a mark that is still there here was renewed.
    world.Step(120);
    EXPECT_TRUE(IsMarked(edge));
    world.Step(20);
    EXPECT_FALSE(IsMarked(edge));
}

TEST_F(Hel, ReapsOnlyTheMarkedNearHer) {
    ZKUnitEntity* marked = world.Enemy({9.9f, 0, 0});
    ZKUnitEntity* far = world.Enemy({0, 0, 10.1f});
    ZKUnitEntity* free = world.Enemy({2, 0, 0});
    const float mana = hel->MagicPoint();
    // Only the unit beyond reach is marked at first, which must not be reason enough to cast: the
    // attempt below costs no mana.
    Mark(far);
    world.Step(3);
    EXPECT_FALSE(world.Skill<Hel_Skill2>(2).MakesSenseNow());
    hel->Skill()->TryUsingSkill(2, false);
    EXPECT_EQ(hel->MagicPoint(), mana);
    Mark(marked);
    EXPECT_TRUE(world.Use(2, nullptr));
    EXPECT_EQ(world.StepsToHit(marked), 1 + 10 + 4);  // wind-up and flight
    // The strike uses up the mark of the one it hits, while the marked unit out of reach keeps its
    // own.
    EXPECT_FALSE(IsMarked(marked));
    EXPECT_TRUE(marked->Buff()->IsBuffActive(ZKBuffDefine::SlowTarget));
    EXPECT_TRUE(marked->Buff()->IsBuffActive(ZKBuffDefine::ChangeAttackSpeed));
    EXPECT_EQ(ChampionWorld::Lost(far) + ChampionWorld::Lost(free), 0);
    EXPECT_TRUE(IsMarked(far));
}

TEST_F(Hel, ReapsWhomAnEarlierSkillIsAboutToMark) {
    ZKSkillScriptBase& blast = world.Skill<ZKSkillScriptBase>(1);
    // The cast below takes the skill itself and no place, so the place is set on it beforehand.
    blast.areaPos = {3, 0, 0};
    world.Enemy(blast.areaPos);
    EXPECT_TRUE(world.Use(blast));
    // Nobody is marked yet, since the blast needs 9 steps to land. The request must be kept until
    // then; a running cooldown after 15 steps proves that the skill did start.
    hel->Skill()->TryUsingSkill(2, false);
    world.Step(15);
    EXPECT_GT(world.Skill<Hel_Skill2>(2).RemainingCoolTime(), 0);
}

TEST_F(Hel, WaitsUnderTheFloorUntilSheIsCalled) {
    ZKSkillScriptBase& blast = world.Skill<ZKSkillScriptBase>(1);
    EXPECT_TRUE(world.Use(gate));
    EXPECT_LT(hel->MagicPoint(), hel->MagicPointMax());
    world.Step();
    EXPECT_TRUE(HasBasis(ZKBasisBuffDefine::Invincible) && IsSeen());
    world.Step(13);
    // Taken at step 14, still on the way down, and compared at step 16, when she is below: being
    // there must not make her slower.
    const float speed = hel->MoveSpeed();
    world.Step(2);
    EXPECT_FALSE(HasBasis(ZKBasisBuffDefine::Invincible) || IsSeen());
    EXPECT_TRUE(HasBasis(ZKBasisBuffDefine::Silence));
    EXPECT_GE(hel->MoveSpeed(), speed);
    // Going down costs mana but starts no cooldown; that waits until she comes up.
    EXPECT_EQ(gate.RemainingCoolTime(), 0);
    blast.areaPos = {3, 0, 0};
    EXPECT_FALSE(world.Use(blast));

    // With no mana left, the second use has to succeed all the same, so coming up is free.
    hel->Combat()->SetCurrentMagicPoint(0);
    // Calls the skill directly, as its second use. It finishes within the call, but visibility and
    // silence are looked at one step later.
    EXPECT_TRUE(gate.StartSkillProcessing());
    EXPECT_GT(gate.RemainingCoolTime(), 10);
    EXPECT_FALSE(gate.IsSkillProcessing());
    world.Step();
    EXPECT_TRUE(IsSeen());
    EXPECT_FALSE(HasBasis(ZKBasisBuffDefine::Silence));
    EXPECT_TRUE(hel->Buff()->IsBuffActive(ZKBuffDefine::ChangeAttackSpeed));
    EXPECT_TRUE(world.Use(blast));
}

TEST_F(Hel, LeavesTheFloorWithHerLife) {
    // The id is kept so that just this silence can be removed later. The gate must take off its
    // own silence on death and leave this one alone.
    const int slow =
        hel->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Silence);  // of somebody else: ids are used again
    for (const int after : {5, 30}) {                                  // on her way, or down there
        EXPECT_TRUE(world.Use(gate));
        world.Step(after);
        hel->ChangeAliveState(false);
        // The skill's handler is called by hand right after the change of life state, for both
        // moments of dying.
        gate.OnUnitDeath();
        world.Step(20);
        EXPECT_TRUE(IsSeen());
        EXPECT_FALSE(gate.toggleState || gate.IsSkillProcessing());
        // Death ends the stay without charging a cooldown, unlike coming up by choice.
        EXPECT_EQ(gate.RemainingCoolTime(), 0);
        EXPECT_TRUE(world.Skill<ZKSkillScriptBase>(1).isEnable);
        EXPECT_FALSE(HasBasis(ZKBasisBuffDefine::Invincible));
        EXPECT_TRUE(HasBasis(ZKBasisBuffDefine::Silence));
        hel->ChangeAliveState(true);
    }
    hel->BasisBuff()->RemoveBuff(slow);
    // With the foreign silence gone nothing may remain, which shows that neither of the two rounds
    // left one of the gate's behind.
    EXPECT_FALSE(HasBasis(ZKBasisBuffDefine::Silence));
}

TEST_F(Hel, ComesUpForTheComputerAsSoonAsSheCan) {
    EXPECT_TRUE(world.Use(gate));
    world.Step(30);
    // Stunned before the computer takes over; otherwise she could come up at once and the wait
    // would not be seen.
    const int stun = hel->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    hel->AI()->SetAIType(ZKComponent_AI::AIType::Hero, true);
    world.Step(5);
    EXPECT_FALSE(IsSeen());
    hel->BasisBuff()->RemoveBuff(stun);
    world.Step(2);
    EXPECT_TRUE(IsSeen());
    EXPECT_FALSE(HasBasis(ZKBasisBuffDefine::Silence));
    EXPECT_GT(gate.RemainingCoolTime(), 10);
}

TEST_F(Hel, StunnedOnHerWayDownSheStays) {
    EXPECT_TRUE(world.Use(gate));
    world.Step(5);
    const int stun = hel->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    world.Step(10);
    EXPECT_TRUE(IsSeen());
    // A stun on the way down calls the whole thing off: the toggle falls back and the other skills
    // are open again.
    EXPECT_FALSE(gate.toggleState || gate.IsSkillProcessing());
    EXPECT_TRUE(world.Skill<ZKSkillScriptBase>(1).isEnable);
    hel->BasisBuff()->RemoveBuff(stun);
}

TEST_F(Hel, DarknessLeapsToChampionsFirst) {
    constexpr uint32_t minion = ZKGameDataDefine::ENTITYTYPE_MINION;
    auto& flow = world.Skill<Hel_Skill4>(4);
    ZKUnitEntity* struck = world.Enemy({3, 0, 0});
    // minions[1] and champions[1] are equally far from struck, at 2 on opposite sides, so when
    // only one of them is hit, distance cannot be the reason.
    ZKUnitEntity* minions[] = {world.Enemy({3, 0, 1}, minion), world.Enemy({3, 0, 2}, minion)};
    ZKUnitEntity* champions[] = {world.Enemy({3, 0, -1}), world.Enemy({3, 0, -2})};
    ZKUnitEntity* edge = world.Enemy({7, 0, 0});
    EXPECT_TRUE(world.Use(4, nullptr));
    world.Step();
    EXPECT_TRUE(hel->Buff()->IsBuffActive(ZKBuffDefine::Hel_DarkFlow));
    // Plays the blow by hand: the target is set and the event fired, without waiting for an
    // attack. The skill must clear the target afterwards.
    flow.target = struck;
    flow.OnEvent(0);
    EXPECT_EQ(flow.target, nullptr);
    // The struck one and three more are hit. Both champions go ahead of the second minion, and
    // edge, 4 away, is not among them.
    for (const ZKUnitEntity* unit : {struck, minions[0], champions[0], champions[1]})
        EXPECT_GT(ChampionWorld::Lost(unit), 30) << unit->Position().z;
    EXPECT_EQ(ChampionWorld::Lost(minions[1]) + ChampionWorld::Lost(edge), 0);
}
