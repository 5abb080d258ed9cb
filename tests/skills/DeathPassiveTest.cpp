/*
 * Kills monsters that have a passive skill for their death and checks what becomes of them: a
 * slime is stunned and bursts later, a rocketeer rises once, and wisps leave parts. A test creates
 * its monsters with `Monster`, fells them with `Strike`, lets time pass with `Step` and counts
 * Red's survivors with `Living`. `Strike` does not step the world, so a blow and its outcome are
 * always separated by some steps. The last test repeats this over several waves, since units are
 * used again after their bodies have gone.
 */
#include <gtest/gtest.h>

#include <utility>

#include "ai/ZKComponent_AI.h"
#include "ai/ZKUnitBaseAI.h"
#include "combat/ZKAffect.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "match/Battlefield.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/ZKComponent_Skill.h"

using engine::Vector3;

namespace {

// `Monster` shifts these into the id it asks for: a slime gets 10 << 24 | 3 << 16, which is
// 0x0A030000.
constexpr uint32_t Boar = 5, Slime = 3, Rocketeer = 20, Wisp = 29, WispKing = 30;

/// Monsters of Red as the game has them. Nobody moves.
struct DeathPassives : testing::Test {
    // Members are initialised in this order, and each needs those above it: `killer` is made by
    // `Monster`, which already uses `world`.
    Battlefield field{std::make_unique<ZKGameMissionBase>()};
    ZKGameWorld& world = field.World();
    ZKGamePlay_TeamInfo& red = *world.GetTeamInfoByForce(GameTerms::Red);
    ZKUnitEntity* killer = Monster(Boar, {3, 0, 0}, GameTerms::Blue);

    ZKUnitEntity* Monster(uint32_t kind, Vector3 position = {}, GameTerms::Team force = GameTerms::Red) {
        ZKUnitEntity* unit = world.GenerateNonPlayerCharacter(10 << 24 | kind << 16, force);
        unit->SetPosWithRenderer(position);
        return unit;
    }
    // The amount is meant to exceed any life here, so whoever survives does so through its passive
    // skill. Criticals are left out to keep the blow the same each time.
    void Strike(ZKUnitEntity* victim) const {
        ZKAffect::ApplyAffect("Test", killer, victim,
                              ZKAffect::RESULT_PHYSICAL_DAMAGE | ZKAffect::RESULT_IGNORE_CRITICAL, 1'000'000);
    }
    // The computer is stopped anew before every step, because wisps' parts and other new units can
    // join the lists on the way.
    void Step(int count) {
        for (; count > 0; --count) {
            for (GameTerms::Team force : {GameTerms::Blue, GameTerms::Red})
                for (const ZKUnitEntity* unit : world.GetTeamInfoByForce(force)->ourUnitList)
                    unit->AI()->StopAI(true);
            field.fixture.Step();
        }
    }
    // Works on a copy, so the team's own list keeps its dead and callers may strike units while
    // they go through the result. Only Red is counted, never `killer`.
    std::vector<ZKUnitEntity*> Living() const {
        std::vector<ZKUnitEntity*> units = red.ourUnitList;
        std::erase_if(units, [](const ZKUnitEntity* unit) { return !unit->IsAlive(); });
        return units;
    }
};

}  // namespace

TEST_F(DeathPassives, ASlimeBurstsOnceHoweverOftenItIsStruckDown) {
    ZKUnitEntity* slime = Monster(Slime);
    ZKUnitEntity* near = Monster(Boar, {0, 0, 3.9f}, GameTerms::Blue);
    ZKUnitEntity* far = Monster(Boar, {0, 0, 4.1f}, GameTerms::Blue);
    Strike(slime);
    // Struck three times in all before it bursts. Were there a burst for each, `near` would lose
    // more than 3 * 50 = 150, beyond the 100 allowed below.
    Strike(slime);
    Step(30);
    Strike(slime);
    EXPECT_TRUE(slime->IsAlive());
    EXPECT_TRUE(slime->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::Stunned));
    Step(40);
    EXPECT_FALSE(slime->IsAlive());
    const float lost = near->LifePointMax() - near->LifePoint();
    EXPECT_GT(lost, 50);
    EXPECT_LE(lost, 100);
    EXPECT_TRUE(near->Buff()->IsBuffActive(ZKBuffDefine::SlowTarget));
    EXPECT_TRUE(near->Buff()->IsBuffActive(ZKBuffDefine::ChangeAttackSpeed));
    EXPECT_EQ(far->LifePoint(), far->LifePointMax());
}

TEST_F(DeathPassives, ARocketeerRisesOnce) {
    ZKUnitEntity* rocketeer = Monster(Rocketeer);
    Strike(rocketeer);
    Step(2);
    EXPECT_TRUE(rocketeer->IsAlive());
    EXPECT_NEAR(rocketeer->LifePoint(), rocketeer->LifePointMax() / 2, 1);
    Strike(rocketeer);
    Step(2);
    EXPECT_FALSE(rocketeer->IsAlive());
}

TEST_F(DeathPassives, WispsSplitButTheirPartsDoNot) {
    const struct {
        uint32_t kind;
        size_t parts;
        float size;
    } Cases[] = {{Wisp, 2, 0.8f}, {WispKing, 1, 1}};
    for (const auto& each : Cases) {
        // Both cases share one world, so the count left by the first has to be cleared.
        world.Mission()->RedCount = 0;
        ZKUnitEntity* wisp = Monster(each.kind, {1, 0, 1});
        wisp->SetFacingDirection(engine::Forward);
        // An unusual level, so that parts which inherit it can be told from newly made ones.
        wisp->level = 7;
        Strike(wisp);
        Step(5);
        const auto parts = Living();
        // Has to stop the test on failure, as `parts[0]` and `parts.back()` need at least one
        // part.
        ASSERT_EQ(parts.size(), each.parts);
        EXPECT_EQ(world.Mission()->RedCount, static_cast<int>(each.parts));
        EXPECT_EQ(parts[0]->Position(), (Vector3{1, 0, 1}));
        // The second part stands 2 beside the first. A lone part is both first and last, hence the
        // same place as above.
        EXPECT_EQ(parts.back()->Position(), (Vector3{each.parts > 1 ? 3.0f : 1.0f, 0, 1}));
        for (ZKUnitEntity* part : parts) {
            EXPECT_EQ(part->level, 7);
            EXPECT_EQ(part->LifePoint(), part->LifePointMax());
            EXPECT_EQ(part->object->LocalScale().x, each.size);
            Strike(part);
        }
        Step(5);
        EXPECT_TRUE(Living().empty());
    }
}

TEST_F(DeathPassives, OthersDieWhateverTheirDataSay) {
    ZKUnitEntity* boar = Monster(Boar);
    // Changes only the data, to show that a death trigger alone does not keep a boar alive.
    boar->Skill()->passiveSkill->triggerType = SkillPassiveDefault::Trigger::Death;
    Strike(boar);
    Step(2);
    EXPECT_FALSE(boar->IsAlive());
}

TEST_F(DeathPassives, ThoseOfALaterWaveRiseAndSplitLikeTheFirst) {
    const struct {
        uint32_t kind;
        size_t left;  // after the first blow
    } Cases[] = {{Rocketeer, 1}, {Wisp, 2}};
    for (const auto& each : Cases)
        for (int wave = 0; wave < 3; ++wave) {
            ZKUnitEntity* monster = Monster(each.kind);
            // Parts of a wisp are shrunk to 0.8, which must not stick to a unit that is used
            // again.
            EXPECT_EQ(monster->object->LocalScale().x, 1);
            // Leaves `killer` behind on purpose while checking that the value before it was null.
            // If the unit comes back in the next wave, it must have forgotten him.
            EXPECT_FALSE(std::exchange(monster->AI()->UnitAI()->abusedAllyHero, killer)) << "whom it was angry with";
            Strike(monster);
            Step(5);
            EXPECT_EQ(Living().size(), each.left) << "monster " << each.kind << " of wave " << wave;
            for (ZKUnitEntity* unit : Living())
                Strike(unit);
            Step(200);  // until their bodies have gone, to be used again
        }
}
