/*
 * Checks the special skills of monsters, each cast by a fresh neutral fighter whose skill is
 * looked up by name. Cast fills in the target data, levels the skill and starts it; the test then
 * advances the world to just around the expected blows and reads life, height, position and stun
 * of the heroes. Fields of a skill are changed after Cast and before the first step. Two tests
 * also run frames after the steps, because they look at ground marks and pictures rather than at
 * the units alone.
 */
#include <gtest/gtest.h>

#include "combat/ZKComponent_BasisBuff.h"
#include "data/ZKUniqueCodeInfo.h"
#include "skills/SkillWorld.h"
#include "skills/ZKMeshEffectContainer.h"

using Basis = ZKBasisBuffDefine;
using engine::Vector3;

namespace {

/// A neutral monster at the field's middle that looks to the right, and strikes with 100 damage.
struct MonsterSkills : testing::Test {
    /// Casts at a unit as its AI does.
    ZKSkillScriptBase& Cast(const std::string& name, ZKUnitEntity* target, Vector3 position = {}) {
        // Each call makes another monster and lets the member monster point to it. Earlier ones
        // stay in the world, so a test that still needs one has to keep its own pointer.
        SkillInfo info = SkillWorld::Melee();
        info.specialSkillList = {{name, {{}}}};
        world.status.SetPhysicalDamage(0, 100);
        monster = world.Fighter(GameTerms::Neutral, position, info, ZKGameDataDefine::ENTITYTYPE_NEUTRAL);
        monster->SetFacingDirection(engine::Right);
        ZKSkillScriptBase& skill = *monster->Skill()->specialAttack[0];
        // Without a target, the skill's target, place and direction stay as they were, and the
        // monster merely looks to the right.
        if (target) {
            skill.target = target;
            skill.areaPos = target->Position();
            skill.dir = (target->Position() - position).Normalized();
        }
        // Levelled before it is started, and after the target data are in place.
        skill.LevelUP();
        skill.StartSkillProcessing();
        return skill;
    }
    // Heroes are of another side than the neutral monster, which makes them its enemies.
    ZKUnitEntity* Hero(Vector3 position) { return world.Fighter(GameTerms::Blue, position, SkillWorld::Melee()); }
    static float Lost(const ZKUnitEntity* unit) { return unit->LifePointMax() - unit->LifePoint(); }
    static bool Is(const ZKUnitEntity* unit, Basis::Type state) { return unit->BasisBuff()->IsBuffActive(state); }

    SkillWorld world;
    ZKUnitEntity* monster = nullptr;
};

}  // namespace

TEST_F(MonsterSkills, IceStormFollowsTheBirdAndFreezesWhereItsTargetStood) {
    ZKUnitEntity* target = Hero({6, 0, 0});
    ZKUnitEntity* beside = Hero({-4, 0, 0});
    ZKUnitEntity* behind = Hero({9, 0, 0});
    ZKSkillScriptBase& skill = Cast("IceBird_Skill1", target);
    world.Step();
    // The skill must not follow this change: the freeze belongs to the place chosen at the cast,
    // (6, 0, 0).
    skill.areaPos = beside->Position();  // its next thought
    target->SetPosition({20, 0, 0});
    EXPECT_TRUE(Is(monster, Basis::Invincible));
    // The first of five blows falls by step 63 and the others 31 steps apart, so all five are
    // counted here.
    world.Step(63 + 4 * 31);
    EXPECT_NEAR(Lost(beside), 5 * 101, 0.01f);
    // One step later the freeze falls. It catches behind, three units from the old place, but not
    // beside, ten units away, nor the target, which has gone to x = 20.
    world.Step();
    EXPECT_TRUE(Is(behind, Basis::Stunned));
    EXPECT_FALSE(Is(beside, Basis::Stunned) || Is(target, Basis::Stunned) || Is(monster, Basis::Invincible));
}

TEST_F(MonsterSkills, BreathReachesAFanInFront) {
    // Turns the right-hand direction about the upward axis, so 0 degrees is straight ahead and 180
    // is behind.
    const auto at = [](float degrees, float distance) {
        return engine::Quaternion::FromEuler({0, degrees, 0}) * (engine::Right * distance);
    };
    // Together with the missed ones these enclose the shape: about 40 degrees to each side and a
    // reach of about 5.
    ZKUnitEntity* hit[] = {Hero(at(0, 4.9f)), Hero(at(39, 4)), Hero(at(-39, 4))};
    ZKUnitEntity* missed[] = {Hero(at(41, 4)), Hero(at(0, 5.1f)), Hero(at(180, 1))};
    Cast("Gargoyle_Skill1", nullptr);
    world.Step(70);
    for (const ZKUnitEntity* unit : hit)
        EXPECT_EQ(Lost(unit), 100);
    for (const ZKUnitEntity* unit : missed)
        EXPECT_EQ(Lost(unit), 0);
}

TEST_F(MonsterSkills, StunnedGolemStopsStriking) {
    ZKUnitEntity* hero = Hero({5, 0, 0});
    Cast("GolemAbaddon_Skill1", nullptr);
    // Five strikes, the first by step 62 and then one every 8 steps, at 100 each.
    world.Step(62 + 4 * 8);
    EXPECT_EQ(Lost(hero), 500);
    // Long enough for a sixth strike to show if there were one.
    world.Step(100);
    EXPECT_EQ(Lost(hero), 500);
    // A second golem begins anew on the same hero, whose loss of 500 remains.
    ZKSkillScriptBase& skill = Cast("GolemAbaddon_Skill1", nullptr);
    world.Step(62 + 8);
    monster->BasisBuff()->ApplyBasicBuff(Basis::Stunned);
    world.Step(30);
    // Two strikes of the second golem raise the loss from 500 to 700, and the stun prevents the
    // other three.
    EXPECT_EQ(Lost(hero), 700);
    EXPECT_FALSE(skill.IsSkillProcessing());
}

TEST_F(MonsterSkills, BurstThrowsUpWhoStandsThere) {
    ZKUnitEntity* hero = Hero({7, 0, 0});
    ZKSkillScriptBase& skill = Cast("Red_skill1", hero);
    // The cast has already begun, so the skill has to read these fields when it uses them, not at
    // its start.
    SetSkillField(skill, "upSpeed", "10");
    SetSkillField(skill, "magicDamage", "30");
    world.Step(23 + 10);
    // The loss is magicDamage alone; the monster's own 100 isn't added.
    EXPECT_EQ(Lost(hero), 30);
    EXPECT_GT(hero->Position().y, 2);
    // By now the hero has come down exactly where it stood, and the throw leaves no stun behind.
    world.Step(25);
    EXPECT_EQ(hero->Position(), (Vector3{7, 0, 0}));
    EXPECT_FALSE(Is(hero, Basis::Stunned));
}

TEST_F(MonsterSkills, HoundDevoursItsOwnKindOrStrikesItsTargetAnywhere) {
    ZKUnitEntity* hero = Hero({30, 0, 0});
    // No other hound is there yet, so it strikes the hero, although 30 units away.
    Cast("Cerberus_skill1", hero);
    world.Step(95);
    EXPECT_EQ(Lost(hero), 100);

    // Kept before the next Cast, which replaces monster.
    ZKUnitEntity* prey = monster;
    Cast("Cerberus_skill1", hero, {3, 0, 0});
    // Weakened so that a full life afterwards proves the healing.
    monster->Combat()->SetCurrentLifePoint(10);
    world.Step(95);
    // Still the loss from the first cast: the hound ate instead of striking.
    EXPECT_EQ(Lost(hero), 100);
    EXPECT_TRUE(prey->IsDead());
    EXPECT_EQ(Lost(monster), 0);
}

TEST_F(MonsterSkills, HoundThrowsAsideWhoIsNearWhenItHasNoTarget) {
    ZKUnitEntity* hero = Hero({2, 0, 0});
    Cast("Cerberus_skill1", nullptr);
    world.Step(93);
    EXPECT_EQ(Lost(hero), 100);
    // The push carries the hero four units straight away from the monster, from x = 2 to x = 6.
    world.Step(12);
    EXPECT_EQ(hero->Position(), (Vector3{6, 0, 0}));
    EXPECT_TRUE(Is(hero, Basis::Stunned));
}

TEST_F(MonsterSkills, SummonsDieWithTheirYeti) {
    auto* tables = ResourceInfoManager::Singleton();
    tables->Initialize();
    // Summoned units are found by their code, and the tables are loaded before the cast.
    tables->StartLoadResourceInfo();
    Cast("Yeti_Skill1", nullptr, {6, 0, 0});
    const uint32_t wisp = ZKUniqueCodeInfo::MakeUniqueCode(ZKUniqueCodeDefine::HighCode_Monster, 29, 0);
    // Reads the member monster at each call and counts its living team members with the summon's
    // code, so the yeti itself is left out.
    const auto alive = [&] {
        int count = 0;
        for (const ZKUnitEntity* unit : monster->TeamInfo()->ourUnitList)
            count += unit->entityCode == wisp && unit->IsAlive();
        return count;
    };
    world.Step(63);
    EXPECT_EQ(alive(), 8);
    monster->ChangeAliveState(false);
    // One step is enough for all eight to follow it into death.
    world.Step();
    EXPECT_EQ(alive(), 0);
}

namespace {

/// What a strike does to units at these places; the monster looks to the right.
struct AreaStrike {
    // The rows in the test are filled in by position, so the order of these members must match
    // theirs.
    const char* skill;
    std::vector<std::pair<const char*, const char*>> fields;
    int steps;  // until just after the hit
    Vector3 hit, missed;
    float damage;
    bool lifts;
};

}  // namespace

TEST_F(MonsterSkills, StrikesStunWhoeverStandsInTheirShape) {
    // The second row tells an angle from a distance: its hit lies at 44 degrees and 5.6 units, its
    // missed one at 47 degrees but only 4.4 units. The fan is thus 45 degrees to each side of
    // where the monster looks. The skill's dir points at the hit, and a fan around that would have
    // caught both.
    const AreaStrike Strikes[] = {
        {"GolemMeth_Skill1", {{"stunTime", "2"}}, 46, {-6.4f, 0, 0}, {-6.6f, 0, 0}, 0, false},
        {"BlueHole_Skill1", {{"stunTime", "2"}}, 20, {4, 0, 3.9f}, {3, 0, 3.2f}, 0, false},
        {"Upo_Skill1", {{"damagePercent", "50"}}, 65, {0, 0, 6.4f}, {0, 0, 6.6f}, 150, true},
    };
    for (const AreaStrike& strike : Strikes) {
        // Names the skill in the message of any failure within this pass.
        SCOPED_TRACE(strike.skill);
        ZKUnitEntity* hit = Hero(strike.hit);
        ZKUnitEntity* missed = Hero(strike.missed);
        ZKSkillScriptBase& skill = Cast(strike.skill, hit);
        for (const auto& [field, value] : strike.fields)
            SetSkillField(skill, field, value);
        world.Step(strike.steps);
        EXPECT_TRUE(Is(hit, Basis::Stunned));
        EXPECT_EQ(Lost(hit), strike.damage);
        EXPECT_EQ(hit->Position().y > 0, strike.lifts);
        EXPECT_FALSE(Is(missed, Basis::Stunned));
        EXPECT_EQ(Lost(missed), 0);
        // Moves both out of the way, so that the next row's strike meets its own two units alone.
        for (ZKUnitEntity* unit : {hit, missed})
            unit->SetPosition({50, 0, 0});
    }
}

TEST_F(MonsterSkills, MarkWhereTheyStandAndNotTheirPicture) {
    const auto* effects = engine::Object::Make("Effects")->Add<ZKMeshEffectContainer>();
    // The distances to the monster are 0.1 to 0.2 units.
    for (const Vector3 beside : {Vector3{1.1f, 0, 2}, {1.2f, 0, 2}, {1.1f, 0, 2.1f}})
        Hero(beside);  // so close that pictures make room
    for (const auto& [skill, mark] :
         {std::pair("GolemMeth_Skill1", "RedCircle"), {"Gargoyle_Skill1", "Boss_Gargoyle_Ground"}}) {
        Cast(skill, Hero({3, 0, 0}), {1, 0, 2});
        for (int i = 0; i < 20; ++i) {
            // A frame of the same length follows each step, since pictures are moved in frames and
            // units in steps.
            world.Step();
            world.app.Frame(ZKFixedUpdator::currentStepDelta);
        }
        const Vector3 place = effects->createdListByName.at(mark).front()->meshEffect->Position();
        EXPECT_LT(engine::Distance(place, monster->Position()), 0.01f) << mark;
        // Makes sure that the crowd has really pushed the picture aside; otherwise the check above
        // would prove nothing.
        EXPECT_GT(engine::Distance(place, monster->GetRenderingTransform()->Position()), 0.2f) << mark;
    }
}

TEST_F(MonsterSkills, MarkTheGroundUntilTheyHaveStruckThere) {
    const auto* effects = engine::Object::Make("Effects")->Add<ZKMeshEffectContainer>();
    // An effect may remain in the list after use, so it counts as a mark only while it is both in
    // use and shown.
    const auto isMarked = [&] {
        for (const char* name : {"RedCircle", "Boss_Gargoyle_Ground", "Monster_Elemental_Ground"})
            if (const auto found = effects->createdListByName.find(name); found != effects->createdListByName.end())
                for (const auto& effect : found->second)
                    if (effect->inUse && effect->meshEffect->Shown()) return true;
        return false;
    };
    const auto step = [&] {
        world.Step();
        world.app.Frame(ZKFixedUpdator::currentStepDelta);
    };
    constexpr const char *damage = "damagePercent", *stun = "stunTime";
    const std::pair<const char*, const char*> skills[] = {
        {"GolemAbaddon_Skill1", damage},      {"GolemMeth_Skill1", stun},  {"Upo_Skill1", damage},
        {"IceBird_Skill1", damage},           {"Yeti_Skill1", damage},     {"Red_skill1", "magicDamage"},
        {"SilverManeMonster_Skill1", damage}, {"Gargoyle_Skill1", damage}, {"BlueHole_Skill1", stun}};
    for (const auto& [name, field] : skills) {
        SCOPED_TRACE(name);
        ZKUnitEntity* hero = Hero({3, 0, 0});
        // Gives each skill a visible result, damage or a stun, by which a blow can be recognised.
        SetSkillField(Cast(name, hero), field, "1");
        int blows = 0, since = 0;  // steps
        // Runs until 35 steps have passed since the last blow, or 250 in all. The pause has to be
        // longer than the gap between two blows of one skill, which is 31 steps for the ice storm.
        // Before the first blow since has no effect.
        for (int i = 0; i < 250 && (blows == 0 || since < 35); ++i) {
            // Taken before the step, because a mark may vanish in the very step that strikes.
            const bool wasMarked = isMarked(), wasStunned = Is(hero, Basis::Stunned);
            const float before = Lost(hero);
            step();
            // Either life is lost or a stun begins; one that merely continues isn't another blow.
            const bool isHit = Lost(hero) > before || (!wasStunned && Is(hero, Basis::Stunned));
            EXPECT_TRUE(wasMarked || !isHit) << "step " << i;
            blows += isHit;
            since = isHit ? 0 : since + 1;
        }
        EXPECT_GT(blows, 0);
        EXPECT_FALSE(isMarked());
        hero->SetPosition({50, 0, 0});

        Cast(name, Hero({40, 0, 0}));  // who stops the monster is safe at once
        step();
        EXPECT_TRUE(isMarked());
        // The mark has to go with the interrupted skill, within two steps.
        monster->BasisBuff()->ApplyBasicBuff(Basis::Stunned);
        step();
        step();
        EXPECT_FALSE(isMarked());
    }
}

TEST_F(MonsterSkills, LeapLandsInFrontAndStunsWhoComesDownAgain) {
    ZKUnitEntity* hit = Hero({8.9f, 0, 0});
    // Right in front of the monster's starting place, and still outside the strike.
    ZKUnitEntity* missed = Hero({0.9f, 0, 0});
    Cast("SilverManeMonster_Skill1", hit);
    // Ten steps after the blow the hero is in the air, hurt but not yet stunned.
    world.Step(84 + 10);
    EXPECT_NEAR(Lost(hit), 101, 0.01f);
    EXPECT_GT(hit->Position().y, 2);
    EXPECT_FALSE(Is(hit, Basis::Stunned));
    // Back on the ground at the old place; the stun begins with the landing and is over 35 steps
    // later.
    world.Step(32);
    EXPECT_EQ(hit->Position(), (Vector3{8.9f, 0, 0}));
    EXPECT_TRUE(Is(hit, Basis::Stunned));
    world.Step(35);
    EXPECT_FALSE(Is(hit, Basis::Stunned));
    EXPECT_EQ(Lost(missed), 0);
}

TEST_F(MonsterSkills, TheLastBossReachesEverybody) {
    // About 85 units away, far beyond the reach of the other skills here.
    ZKUnitEntity* hero = Hero({80, 0, 30});
    Cast("Khazhad_Skill1", hero);
    // Brackets the blow: nothing by step 59, everything by step 64.
    world.Step(59);
    EXPECT_EQ(Lost(hero), 0);
    world.Step(5);
    EXPECT_NEAR(Lost(hero), 101, 0.01f);
    EXPECT_TRUE(Is(hero, Basis::Stunned));
    EXPECT_TRUE(hero->Buff()->IsBuffActive(ZKBuffDefine::SlowTarget));
    world.Step(32);
    EXPECT_FALSE(Is(hero, Basis::Stunned));
    // The slowing outlasts the stun.
    EXPECT_TRUE(hero->Buff()->IsBuffActive(ZKBuffDefine::SlowTarget));
}
