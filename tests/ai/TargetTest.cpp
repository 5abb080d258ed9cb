/*
 * Calls the target searches and single tree actions of a unit's agent directly, mostly without
 * ticking the world. Searches look at distance, sight, states, tiers and kind, and return a unit
 * or null. Actions work on onTargetUnit, normalAttackCount and AccuDamage, which the tests set by
 * hand, and answer with a Result. The tree made in the fixture is there to be passed to these
 * actions.
 */
#include <gtest/gtest.h>

#include "ai/AgentWorld.h"
#include "ai/BLUnitAI.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "data/ZKUniqueCodeInfo.h"
#include "match/ZKGamePlay_TeamInfo.h"

using Basis = ZKBasisBuffDefine;
using Form = ZKGameDataDefine::EntityForm;
using Result = ZKAIBase::Result;

namespace {

struct Targets : testing::Test {
    AgentWorld world;
    ZKUnitEntity* unit = world.Armed(world.Minion(GameTerms::Blue), AgentWorld::Type::Minion);
    ZKUnitBaseAI* agent = unit->AI()->UnitAI();
    std::unique_ptr<BehaviourTree> tree = BLUnitAI::InstantiateTree(BLUnitAI::AICollection_MoveListOfPath, agent);
};

}  // namespace

TEST_F(Targets, TheNearestIsChosenAndOfEqualsTheFirst) {
    EXPECT_EQ(agent->GetAll(100), nullptr);
    // At 40 it is outside what the unit can see, so a range of 100 doesn't help.
    world.Minion(GameTerms::Red, {40, 0, 0});
    EXPECT_EQ(agent->GetAll(100), nullptr) << "too far, whatever the range";
    EXPECT_EQ(agent->GetHeroLast(100), nullptr);
    ZKUnitEntity* first = world.Minion(GameTerms::Red, {6, 0, 0});
    // Both stand 6 away, so the order in which they were made decides.
    world.Minion(GameTerms::Red, {-6, 0, 0});
    EXPECT_EQ(agent->GetAll(100), first);
    // Distance is measured between edges: 6 between the centres less 0.75 for both bodies is 5.25.
    // A range of exactly that much still reaches.
    EXPECT_EQ(agent->GetAll(5), nullptr) << "5.25 from edge to edge";
    EXPECT_EQ(agent->GetAll(5.25f), first);

    ZKUnitEntity* hero = world.Hero(GameTerms::Red, {1, 0, 0});
    EXPECT_EQ(agent->GetAll(100), hero);
    // The nearer hero is chosen by GetHeroLast just when no one else is in reach, as with a range
    // of 2, where the minions at 6 drop out.
    EXPECT_EQ(agent->GetHeroLast(100), first);
    EXPECT_EQ(agent->GetHeroLast(2), hero);
}

TEST_F(Targets, WhoCannotBeFoughtIsPassedOver) {
    ZKUnitEntity* enemy = world.Minion(GameTerms::Red, {3, 0, 0});
    for (const Basis::Type state : {Basis::Invincible, Basis::Hide}) {
        const int id = enemy->BasisBuff()->ApplyBasicBuff(state);
        EXPECT_EQ(agent->GetAll(8), nullptr);
        EXPECT_EQ(agent->GetHeroLast(8), nullptr);
        // The state is taken off by its id, so each round tests one state alone and the checks
        // below start with a plain enemy.
        enemy->BasisBuff()->RemoveBuff(id);
    }
    enemy->SetIsHideBush(true);
    EXPECT_EQ(agent->GetAll(8), nullptr);
    enemy->SetIsHideBush(false);
    EXPECT_EQ(agent->GetAll(8), enemy);
    enemy->ChangeAliveState(false);
    EXPECT_EQ(agent->GetAll(8), nullptr);

    // It stands where the dead enemy was. A plain minion passes it over, and having a summoner is
    // what makes it a target.
    ZKUnitEntity* monster = world.Monster({3, 0, 0});
    EXPECT_EQ(agent->GetAll(8), nullptr);
    EXPECT_EQ(agent->GetHeroLast(8), nullptr);
    unit->Summoner = world.Hero(GameTerms::Blue);
    EXPECT_EQ(agent->GetHeroLast(8), monster) << "who was summoned fights monsters too";
}

TEST_F(Targets, StructuresOpenTierByTier) {
    ZKUnitEntity* turret = world.Structure(GameTerms::Red, {3, 0, 0});
    turret->SetDestructableTier(1);
    // Nearer than the turret, so a search that wasn't limited to structures would return it.
    world.Minion(GameTerms::Red, {1, 0, 0});
    EXPECT_EQ(agent->GetStructureOnly(8), nullptr);
    // It is the attacker's team whose tier rises. The turret of tier 1 stays as it is and comes
    // within what the team may destroy.
    unit->TeamInfo()->IncreaseDestrctableTier();
    EXPECT_EQ(agent->GetStructureOnly(8), turret);
}

TEST_F(Targets, SomeMonstersFallUponTheWeakest) {
    world.Minion(GameTerms::Red, {1, 0, 0});
    ZKUnitEntity* weak = world.Minion(GameTerms::Red, {5, 0, 0});
    weak->Combat()->SetCurrentLifePoint(10);
    unit->formCode = Form::Monster;
    // Being a monster isn't enough: the choice still falls on the nearer one until the entity code
    // below is set.
    EXPECT_NE(agent->GetAll(8), weak);
    unit->entityCode = ZKUniqueCodeInfo::MakeUniqueCode(3, 38, 0);
    EXPECT_EQ(agent->GetAll(8), weak);
}

TEST_F(Targets, ChecksHappenOnTheFirstTickAndEverySixth) {
    agent->onTargetUnit = world.Minion(GameTerms::Red, {1, 0, 0});
    agent->InitSetTrueWhenTargetOnAttackRangeAction(*tree);
    std::vector<int> checked;
    // The target is in range all the time, so Success shows that a check took place on that tick.
    // Starting from the first, they come six apart: 1, 7, 13.
    for (int tick = 1; tick <= 13; ++tick)
        if (agent->TickSetTrueWhenTargetOnAttackRangeAction(*tree) == Result::Success) checked.push_back(tick);
    EXPECT_EQ(checked, (std::vector<int>{1, 7, 13}));
}

TEST_F(Targets, LostTargetsAreDropped) {
    ZKUnitEntity* enemy = world.Minion(GameTerms::Red, {1, 0, 0});
    EXPECT_EQ(agent->TickIsTargetAliveAction(*tree), Result::Failure);
    EXPECT_EQ(agent->TickSetTrueWhenTargetIsDeadAction(*tree), Result::Success) << "nobody is as good as dead";
    for (bool ZKUnitEntity::*gone : {&ZKUnitEntity::RoninSkill3_Hide, &ZKUnitEntity::isInSantuaryArea}) {
        // Set anew in each round, because the failing check doesn't just answer, it also clears
        // the target.
        agent->onTargetUnit = enemy;
        EXPECT_EQ(agent->TickIsTargetAliveAction(*tree), Result::Success);
        enemy->*gone = true;
        EXPECT_EQ(agent->TickIsTargetAliveAction(*tree), Result::Failure);
        EXPECT_EQ(agent->onTargetUnit, nullptr);
        enemy->*gone = false;
    }
}

TEST_F(Targets, MonstersCastWhenTheirTimeHasCome) {
    // Rows come mostly in pairs on both sides of a limit: kind 11 doesn't cast after 5 blows and
    // does after 6, kind 12 needs 700 damage however many blows there were. A limit given in the
    // row replaces that of the kind: with 3 attacks even 999 damage isn't enough, and with 50
    // damage 99 blows aren't. A life percentage of 10 means 100 of 1000 life.
    static constexpr struct {
        uint8_t kind;
        int blows;
        float damage;  // of 1000 life
        bool casts;
        SkillInfo::Occasion row{};
    } cases[] = {
        {11, 5, 9999, false},
        {11, 6, 0, true},
        {26, 6, 0, false},
        {26, 7, 0, true},
        {12, 99, 699, false},
        {12, 0, 700, true},
        {14, 0, 799, false},
        {14, 0, 800, true},
        {28, 0, 149, false},
        {28, 0, 150, true},
        {40, 0, 299, false},
        {41, 0, 300.5, true},
        {99, 99, 199, false},
        {99, 0, 200, true},
        {99, 2, 999, false, {.attacks = 3}},
        {99, 3, 0, true, {.attacks = 3}},
        {11, 99, 49, false, {.damage = 50}},
        {11, 0, 50, true, {.damage = 50}},
        {41, 0, 299, true, {.lifePercent = 10}},
    };
    auto* special = engine::Object::Make("Special", unit->object)->Add<Special>();
    unit->Skill()->specialAttack[0] = special;
    special->parent = unit->Skill();
    unit->formCode = Form::Monster;
    agent->onTargetUnit = world.Minion(GameTerms::Red, {1, 0, 0});
    for (const auto& each : cases) {
        // Made new for each row, so no limit is carried over from the row before.
        auto info = std::make_shared<SkillInfo::SpecialSkillInfo>();
        info->usedAfter = each.row;
        special->SetSkillInfoData(info);
        unit->entityCode = ZKUniqueCodeInfo::MakeUniqueCode(3, each.kind, 0);
        agent->normalAttackCount = each.blows;
        unit->Combat()->AccuDamage = each.damage;
        special->casts = 0;
        agent->InitNormalAttackAction(*tree);
        EXPECT_EQ(special->casts, each.casts) << int{each.kind} << ", " << each.blows << ", " << each.damage;
        // After a cast the counts start again, so the second call mustn't cast. For the other rows
        // it shows that beginning a blow doesn't itself add to the count: 5 blows stay short of 6.
        agent->InitNormalAttackAction(*tree);
        EXPECT_EQ(special->casts, each.casts) << "it counts anew";
    }
}

TEST_F(Targets, SilencedUnitsLetTheirBlowsPass) {
    agent->onTargetUnit = world.Minion(GameTerms::Red, {1, 0, 0});
    const int silence = unit->BasisBuff()->ApplyBasicBuff(Basis::Silence);
    agent->InitNormalAttackAction(*tree);
    // Success lets the tree go on as if the blow were done, but it isn't counted. Without the
    // silence the same call is Running and counts one.
    EXPECT_EQ(agent->TickNormalAttackAction(*tree), Result::Success);
    EXPECT_EQ(agent->normalAttackCount, 0);
    unit->BasisBuff()->RemoveBuff(silence);
    EXPECT_EQ(agent->TickNormalAttackAction(*tree), Result::Running);
    EXPECT_EQ(agent->normalAttackCount, 1);
}
