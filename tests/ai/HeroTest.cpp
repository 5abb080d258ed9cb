/*
 * Checks how a champion played by the computer learns and casts skills, goes home when weak, and
 * deals with turrets, waves and fights that lead too far. The fixture puts one armed hero at the
 * origin, with four skills that count their casts. Some tests call single actions, with the spare
 * tree only as their sender, so the world stands still; others advance whole steps and read
 * positions. Thirty steps make a second and units walk 3 units a second, so 90 steps cover 9
 * units, and many bounds follow from that.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "ai/AgentWorld.h"
#include "ai/BLUnitAI.h"
#include "ai/ZKKelberosAI.h"
#include "combat/ZKAffect.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "match/ZKGameManager.h"
#include "match/ZKGamePlay_TeamInfo.h"

using engine::Vector3;
using Result = ZKAIBase::Result;
using Type = AgentWorld::Type;

namespace {

/// A champion of Blue that the computer plays, 30 units from home.
struct Heroes : testing::Test {
    static constexpr Vector3 home{-30, 0, 0};
    // Members are built in this order: the hero needs the world, and the agent and the tree need
    // the hero.
    AgentWorld world{Terrain()};
    ZKUnitEntity* hero = world.Armed(world.Hero(GameTerms::Blue), Type::Hero);
    ZKKelberosAI* agent = static_cast<ZKKelberosAI*>(hero->AI()->HeroAI());
    std::unique_ptr<BehaviourTree> tree = BLUnitAI::InstantiateTree(BLUnitAI::AICollection_MoveListOfPath, agent);
    std::array<Special*, 4> skills{};

    Heroes() {
        for (size_t i = 0; i < skills.size(); ++i) {
            hero->Skill()->specialAttack[i] = skills[i] = engine::Object::Make("Skill", hero->object)->Add<Special>();
            skills[i]->parent = hero->Skill();
        }
    }
    static std::unique_ptr<ZKTerrainMap> Terrain() {
        auto terrain = std::make_unique<ZKTerrainMap>();
        terrain->baseInfo_Blue = std::make_unique<ZKTerrainMap::Base>();
        terrain->baseInfo_Blue->posHero[0] = home;
        return terrain;
    }
    bool IsRecalling() const { return hero->Buff()->IsBuffActive(ZKBuffDefine::TownPortalBuff); }
    /// Of the enemy, reaching 6 units far.
    ZKUnitEntity* Turret(Vector3 position) {
        world.structures->status.SetAttackRange(0, 6);
        ZKUnitEntity* turret = world.Structure(GameTerms::Red, position);
        turret->TeamInfo()->contTurret.push_back(turret);
        return turret;
    }
};

}  // namespace

TEST_F(Heroes, LearnTheirSkillsLevelByLevel) {
    const auto levels = [this] {
        std::vector<int> all;
        for (const Special* skill : skills)
            all.push_back(skill->currentSkillLevel);
        return all;
    };
    for (const GameTerms::Mode mode : {GameTerms::Mode::Campaign, GameTerms::Mode::Challenge}) {
        GameTerms::Current()->mode = mode;
        agent->UseUpAllSkillPoint();
    }
    EXPECT_EQ(levels(), (std::vector{0, 0, 0, 0})) << "squads learn otherwise";
    GameTerms::Current()->mode = GameTerms::Mode::NormalMatch;
    // The hero's own level is the counter, with one call per level from 0. Three skill levels are
    // learned by level 2 (2 + 1) and fifteen by level 15 (5 + 4 + 4 + 2).
    for (hero->level = 0; hero->level <= 15; ++hero->level) {
        agent->UseUpAllSkillPoint();
        if (hero->level == 2) {
            EXPECT_EQ(levels(), (std::vector{2, 1, 0, 0}));
        }
    }
    EXPECT_EQ(levels(), (std::vector{5, 4, 4, 2}));
}

TEST_F(Heroes, TryOneRandomSkillBeforeABlow) {
    ZKUnitEntity* enemy = agent->onTargetUnit = world.Minion(GameTerms::Red, {1, 0, 0});
    for (Special* skill : skills)
        skill->currentSkillLevel = 1;
    ZKGameManager* manager = ZKGameManager::Singleton();
    // Calls UseSkill a hundred times from a fixed seed and tells which skills were cast. After a
    // first blow the answer has to be true even if nothing could be cast.
    const auto castsIn100 = [&](int blows) {
        manager->InitializeRandomNumber(7);
        std::vector<bool> used;
        for (Special* skill : skills)
            skill->casts = 0;
        for (int i = 0; i < 100; ++i)
            EXPECT_EQ(agent->UseSkill(blows), blows > 0);
        const int next = manager->RandomInt(0, 1000);
        manager->InitializeRandomNumber(7);
        // Replays the seed with a hundred plain draws. The next number is sure to match if each
        // UseSkill drew once, also when it cast nothing, so later draws do not depend on which
        // skills were ready.
        for (int i = 0; i < 100; ++i)
            manager->RandomInt(0, 4);
        EXPECT_EQ(next, manager->RandomInt(0, 1000)) << "one draw each";
        for (const Special* skill : skills)
            used.push_back(skill->casts > 0);
        return used;
    };
    EXPECT_EQ(castsIn100(1), (std::vector{true, true, true, true}));
    EXPECT_EQ(castsIn100(0), (std::vector{false, false, false, false})) << "not before the first blow";
    skills[0]->isSensible = skills[2]->isSensible = false;
    EXPECT_EQ(castsIn100(1), (std::vector{false, true, false, true})) << "what no player would do";
    skills[2]->isForPlayers = true;  // its draws go to the second
    skills[3]->isEnable = false;
    EXPECT_EQ(castsIn100(1), (std::vector{false, true, false, false}));
    // Each of the four slots gets about 25 of the 100 draws. With the third's share the second
    // comes to about 50, so more than 40 shows that those draws were passed on.
    EXPECT_GT(skills[1]->casts, 40);
    // Undone here, so that cost, cool time and the structure flag below are each tested alone.
    skills[0]->isSensible = skills[2]->isSensible = skills[3]->isEnable = true;
    skills[2]->isForPlayers = false;

    const std::vector nothing{false, false, false, false};
    for (Special* skill : skills)
        skill->mpCost = 101;
    EXPECT_EQ(castsIn100(1), nothing);
    for (Special* skill : skills) {
        skill->mpCost = 0;
        skill->SetRemainingCoolTime(1);
    }
    EXPECT_EQ(castsIn100(1), nothing);
    for (Special* skill : skills)
        skill->SetRemainingCoolTime(0);
    enemy->typeCode |= ZKGameDataDefine::ENTITYTYPE_STRUCTURE;
    EXPECT_EQ(castsIn100(1), nothing);
}

TEST_F(Heroes, KeepTheirSkillsForTheRivalBesideAMinion) {
    agent->onTargetUnit = world.Minion(GameTerms::Red, {1, 0, 0});
    ZKUnitEntity* rival = world.Hero(GameTerms::Red, {0, 0, 4});
    // Returns the target of the skill cast in this one call, or null if there was none. The counts
    // are cleared first, so that earlier calls do not show.
    const auto victimWithReach = [&](float reach) {
        for (Special* skill : skills) {
            skill->currentSkillLevel = 1;
            skill->distance = reach;
            skill->casts = 0;
        }
        agent->UseSkill(1);
        const auto used = std::ranges::find(skills, 1, &Special::casts);
        return used == skills.end() ? nullptr : (*used)->target;
    };
    // The minion stands 1 unit away and the rival 4, so a reach of 2 leaves only the minion, while
    // 5 allows both and the rival is preferred.
    EXPECT_EQ(victimWithReach(2), agent->onTargetUnit);
    EXPECT_EQ(victimWithReach(5), rival);
    rival->ChangeAliveState(false);
    EXPECT_EQ(victimWithReach(5), agent->onTargetUnit);
}

TEST_F(Heroes, GoHomeWeakAndComeBackHealthy) {
    hero->Combat()->SetCurrentLifePoint(250);
    world.Step(30);
    EXPECT_EQ(hero->Position(), Vector3()) << "a quarter is not too little";

    hero->Combat()->SetCurrentLifePoint(249);
    hero->AI()->SetAIType(Type::Hero, true);
    world.Step(90);
    EXPECT_FALSE(IsRecalling());
    world.Step(1);
    EXPECT_TRUE(IsRecalling()) << "three seconds without enemies";
    EXPECT_NEAR(hero->Position().x, -9, 1);
    // 300 is above the quarter that sent it home, yet the recall goes on. Passing that mark does
    // not end the retreat, so the hero also stays home with a minion in sight.
    hero->Combat()->SetCurrentLifePoint(300);  // it recovers a little meanwhile
    world.Step(155);
    EXPECT_EQ(hero->Position(), home);
    world.Minion(GameTerms::Red, home + Vector3{5, 0, 0});
    world.Step(60);
    EXPECT_EQ(hero->Position(), home) << "until it is healthy";
    hero->Combat()->SetCurrentLifePoint(1000);
    world.Step(30);
    EXPECT_NE(hero->Position(), home);
}

TEST_F(Heroes, TryAgainWhenTheirRecallIsBroken) {
    hero->Combat()->SetCurrentLifePoint(200);
    while (!IsRecalling())
        world.Step();
    // The hit breaks the recall, but its source is 60 units away, so no enemy nearby holds up the
    // second try.
    ZKUnitEntity* archer = world.Minion(GameTerms::Red, {0, 0, 60});  // out of sight
    ZKAffect::ApplyAffect("Test", archer, hero, ZKAffect::RESULT_PHYSICAL_DAMAGE, 10);
    world.Step(2);
    ASSERT_FALSE(IsRecalling());
    world.Step(300);
    EXPECT_EQ(hero->Position(), home);
}

TEST_F(Heroes, WalkOnWhileEnemiesAreNear) {
    hero->Combat()->SetCurrentLifePoint(200);
    ZKUnitEntity* enemy = world.Minion(GameTerms::Red, {5, 0, 0});
    agent->TickSetBaseAsDestinationAction(*tree);
    // The world is not stepped, so the enemy stays 5 units away: ten seconds' worth of ticks do
    // not end the walk.
    for (int tick = 0; tick < 300; ++tick)
        ASSERT_EQ(agent->TickMoveToBaseAction(*tree), Result::Running) << tick;
    enemy->SetPosition({50, 0, 0});
    int ticks = 1;
    while (agent->TickMoveToBaseAction(*tree) == Result::Running)
        ++ticks;
    // The count includes the last call: 90 ticks without enemies still answer Running and the 91st
    // does not.
    EXPECT_EQ(ticks, 91);

    EXPECT_EQ(agent->TickTryTownPortalAction(*tree), Result::Running);
    EXPECT_TRUE(IsRecalling());
    enemy->SetPosition({5, 0, 0});
    // An enemy in sight has to end the recall by the 31st call, after about one second.
    for (ticks = 1; agent->TickTryTownPortalAction(*tree) == Result::Running; ++ticks)
        ASSERT_LT(ticks, 31);
    EXPECT_FALSE(IsRecalling());
}

TEST_F(Heroes, RunAwayWithoutTheBlowThatTheyHaveBegun) {
    engine::Clips* clips = world.Animated(hero);
    for (const char* clip : {"Run", "Attack1", "Idle"})  // one gives way to the next
        clips->CrossFade(clip);
    agent->TickSetBaseAsDestinationAction(*tree);
    EXPECT_TRUE(clips->Playing("Run"));
    EXPECT_FALSE(clips->Playing("Attack1")) << "it would cover the run";
}

TEST_F(Heroes, DoNotTakeACrowdForHome) {
    std::vector<ZKUnitEntity*> crowd;
    // A grid of 3 by 3 with a spacing of 0.75, whose middle at (0.375, -0.375) is left free for
    // the hero.
    for (int i = 0; i < 9; ++i)
        if (i != 4)
            crowd.push_back(world.Minion(GameTerms::Red, {static_cast<float>(i % 3 - 1) * 0.75f + 0.375f, 0,
                                                          static_cast<float>(i / 3 - 1) * 0.75f - 0.375f}));
    hero->SetPosition({0.375f, 0, -0.375f});
    hero->Combat()->SetCurrentLifePoint(200);
    world.Step(60);
    ASSERT_LT(hero->Position().Length(), 1) << "hemmed in";
    // This one stands at (-0.375, -0.375), on the side towards home. Its death opens the way, and
    // the hero walks on only if being stuck was not taken for having arrived.
    crowd[3]->ChangeAliveState(false);
    world.Step(60);
    EXPECT_LT(hero->Position().x, -3);
}

TEST_F(Heroes, GoHomeFromTheLaneWhenTheyAreWeak) {
    const ZKUnitBaseAI::Lane lane{{{0, 0, 0}, 900}, {{20, 0, 0}, 400}, {{40, 0, 0}, 0}};
    hero->AI()->UnitAI()->listOfPath = &lane;
    world.Step(30);
    const float reached = hero->Position().x;
    ASSERT_GT(reached, 1);
    hero->Combat()->SetCurrentLifePoint(200);
    world.Step(60);
    // The lane leads towards larger x and home lies at -30, so a smaller x means that weakness
    // outranks the lane.
    EXPECT_LT(hero->Position().x, reached);
}

TEST_F(Heroes, GiveUpFightsThatLeadThemAway) {
    ZKUnitEntity* enemy = world.Hero(GameTerms::Red, {5, 0, 0});
    float farthest = 0;
    for (int step = 0; step < 600; ++step) {
        world.Step();
        const float x = hero->Position().x;
        // Falling back by more than one unit means that the chase is over. The enemy then goes out
        // of sight, and at x = 100 the line with the limit of 50 no longer moves it.
        if (x < farthest - 1) enemy->SetPosition({100, 0, 0});
        farthest = std::max(farthest, x);
        if (enemy->Position().x < 50) enemy->SetPosition({x + 5, 0, 0});  // it runs ahead
    }
    EXPECT_GE(farthest, 9);
    EXPECT_LT(farthest, 10.5f);
    EXPECT_LT(hero->Position().Length(), 1);
    EXPECT_FALSE(agent->isGoneTooFar);
}

TEST_F(Heroes, FightOnWhenABlindingEnds) {
    ZKUnitEntity* minion = world.Armed(world.Minion(GameTerms::Blue, {0, 0, 20}), Type::Minion);
    for (const ZKUnitEntity* unit : {hero, minion}) {
        ZKUnitEntity* enemy = world.Minion(GameTerms::Red, unit->Position() + Vector3{2, 0, 0});
        for (int tick = 0; tick < 300; ++tick) {  // at whatever moment of a blow
            // Sight drops to 0.5 in every seventh tick, which hides the enemy 2 units away. The
            // last tick, 299, sets 8, so the unit can see in the steps after the loop.
            unit->Combat()->originalStatus->SetSenseEnemyRange(0, tick % 7 ? 8 : 0.5f);
            // The minion decides only in every third step. Tick runs up to that step, so each
            // change of sight meets a decision.
            unit == hero ? world.Step() : world.Tick();
            // Healed each time, so that only blows after the loop can explain lost life.
            enemy->Combat()->SetCurrentLifePoint(1000);
        }
        world.Step(60);
        EXPECT_LT(enemy->LifePoint(), 1000) << (unit == hero ? "champion" : "minion");
    }
}

TEST_F(Heroes, KeepOutOfTheRangeOfTurretsThatHurt) {
    ZKUnitEntity* turret = Turret({5, 0, 0});
    world.Minion(GameTerms::Blue, {5, 0, 3});
    const auto hit = [&] {
        ZKAffect::ApplyAffect("Test", turret, hero, ZKAffect::RESULT_PHYSICAL_DAMAGE, 10);
        world.Step(15);
    };
    world.Step(30);
    hit();
    EXPECT_GT(hero->Position().x, 0) << "healthy ones do not mind";
    hero->Combat()->SetCurrentLifePoint(450);
    const float before = hero->Position().x;
    hit();
    EXPECT_LT(hero->Position().x, before);
    float nearest = 100;
    for (int step = 0; step < 100; ++step) {
        world.Step();
        nearest = std::min(nearest, hero->Position().x);
    }
    // The reach of 6 from x = 5 ends at -1, and two more units make -3.
    EXPECT_LT(nearest, -2.9f) << "two units beyond its range";
}

TEST_F(Heroes, LetMinionsGoFirstBelowATurret) {
    const ZKUnitBaseAI::Lane lane{{{0, 0, 0}, 900}, {{20, 0, 0}, 400}, {{40, 0, 0}, 0}};
    hero->AI()->UnitAI()->listOfPath = &lane;
    const ZKUnitEntity* turret = Turret({20, 0, 0});
    world.Step(300);
    // The turret's 20 less its reach of 6 less 2 gives 12. Ten seconds allow 30 units, more than
    // enough to get there.
    EXPECT_NEAR(hero->Position().x, 12, 0.3f) << "two units beyond its range";
    ZKUnitEntity* minion = world.Minion(GameTerms::Blue, {20, 0, 3});
    world.Step(150);
    EXPECT_LT(turret->LifePoint(), turret->LifePointMax());
    minion->ChangeAliveState(false);
    world.Step(150);
    EXPECT_NEAR(hero->Position().x, 12, 0.3f) << "unhurt, but alone";
}

TEST_F(Heroes, MeetTheWaveThatTheyWaitFor) {
    const ZKUnitBaseAI::Lane lane{{{-20, 0, 0}, 900}, {{20, 0, 0}, 400}, {{40, 0, 0}, 0}};
    hero->AI()->UnitAI()->listOfPath = &lane;
    const ZKUnitEntity* turret = Turret({20, 0, 0});
    world.Step(150);
    ASSERT_NEAR(hero->Position().x, 12, 0.3f);
    // The hero waits at 12 and the minion starts at -15. At equal speed they would meet around
    // -1.5, hence the bounds of 4 and -4.
    world.Armed(world.Minion(GameTerms::Blue, {-15, 0, 0}), Type::Minion)->AI()->UnitAI()->listOfPath = &lane;
    float back = 12;
    for (int step = 0; step < 600; ++step) {
        world.Step();
        back = std::min(back, hero->Position().x);
    }
    EXPECT_LT(back, 4);
    EXPECT_GT(back, -4) << "they come towards each other";
    EXPECT_LT(turret->LifePoint(), turret->LifePointMax());
}

TEST_F(Heroes, ForgetTurretsThatNoLongerReachThem) {
    const ZKUnitBaseAI::Lane lane{{{0, 0, 0}, 900}, {{20, 0, 0}, 400}, {{40, 0, 0}, 0}};
    hero->AI()->UnitAI()->listOfPath = &lane;
    hero->Combat()->SetCurrentLifePoint(450);
    // Made without Turret(), so its reach is 2, and it stands 50 units away. At 450 life a hit
    // from a turret in reach drives the hero back, but here it has to walk on along the lane.
    ZKUnitEntity* turret = world.Structure(GameTerms::Red, {0, 0, 50});
    ZKAffect::ApplyAffect("Test", turret, hero, ZKAffect::RESULT_PHYSICAL_DAMAGE, 10);
    world.Step(60);
    EXPECT_GT(hero->Position().x, 3);
}
