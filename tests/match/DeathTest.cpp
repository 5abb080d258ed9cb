/*
 * Checks what follows when a unit dies: pay, counted kills, mights that change hands, bushes,
 * super minions and the order of towers. The fixture sets a Battlefield up with simple rewards,
 * and the tests place units and kill them. Event::Die works at once, whereas ForceKill and
 * ForceDie take effect only in a later Step. Map and mode are read from GameTerms::Current(),
 * which some tests change halfway, so the order of their checks matters.
 */
#include <gtest/gtest.h>

#include "combat/FightWorld.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "combat/buffs/BuffBlueEffect.h"
#include "combat/buffs/BuffRedEffect.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Text.h"
#include "engine/scene/Physics.h"
#include "map/Component_Fog.h"
#include "match/Battlefield.h"
#include "match/BushZone.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "sim/ZKComponent_Achievement.h"
#include "sim/ZKComponent_Inventory.h"

using Define = ZKGameDataDefine;
using Event = ZKGameWorldEvent;
using Mode = GameTerms::Mode;

namespace {

/// Who kills a minion, monster or champion is paid 55 experience and 51 gold; champions see ten units far.
struct DeathTest : testing::Test {
    Battlefield field{std::make_unique<ZKGameMissionBase>()};
    // Each of these references comes from a member above it, so their order must stay.
    TestWorld& fixture = field.fixture;
    ZKGameWorld& world = fixture.world;
    ZKGamePlay_TeamInfo& blue = *world.GetTeamInfoByForce(GameTerms::Blue);
    ZKGamePlay_TeamInfo& red = *world.GetTeamInfoByForce(GameTerms::Red);

    DeathTest() {
        for (uint32_t kind : {Define::ENTITYTYPE_HERO, Define::ENTITYTYPE_MINION, Define::ENTITYTYPE_STRUCTURE,
                              Define::ENTITYTYPE_NEUTRAL}) {
            const FightWorld::Row row = FightWorld::Add(kind);
            row->compensationExperience = 55;
            row->compensationMoney = 51;
        }
        Define::Settings settings;
        // The square of the ten units that champions see.
        settings.enableGetExperienceLengthForMinionSQR2 = 100;
        settings.inPlayMoneyRealMax = 10'000;
        settings.champRewardGold = 300;
        ZKGlobalData::Singleton()->gameData = std::make_shared<Define>(settings);
        // Ties the rules to the mission whose spawning numbers the tests change.
        world.Mission()->linkedInformation = field.mission;
        GameTerms::Current()->map = GameTerms::Arena;
    }

    /// What a death brings each champion of Blue: experience and gold.
    std::string Pay(ZKUnitEntity* victim, ZKUnitEntity* killer) const {
        // Starting from zero, the text shows this death alone. Champions appear in the order in
        // which they joined the side.
        for (ZKUnitEntity* hero : blue.contHero) {
            hero->Inventory()->SetMoneyReal(0);
            hero->experience = 0;
        }
        Event::Die(victim, killer);
        std::string paid;
        for (const ZKUnitEntity* hero : blue.contHero)
            paid += engine::Format("{0}+{1} ", hero->experience, hero->Inventory()->Money());
        return paid;
    }
    ZKUnitEntity* Monster(Define::EntityForm form) {
        ZKUnitEntity* monster = fixture.Monster();
        monster->formCode = form;
        return monster;
    }
    // Kills of such a unit count for the hero, who is its Summoner.
    ZKUnitEntity* SummonedBy(ZKUnitEntity* hero) {
        ZKUnitEntity* summoned = fixture.Minion(hero->forceCode);
        summoned->Summoner = hero;
        return summoned;
    }
    template <class Buff>
    static void Give(ZKUnitEntity* unit) {
        unit->Buff()->ApplyBuff(std::make_shared<Buff>(), 1, unit);
    }
    // Red comes before blue, whichever was given first, and no might gives an empty text.
    static std::string Mights(const ZKUnitEntity* unit) {
        std::string mights;
        if (unit->Buff()->IsBuffActive(ZKBuffDefine::RedEffect)) mights += "red";
        if (unit->Buff()->IsBuffActive(ZKBuffDefine::BlueEffect)) mights += "blue";
        return mights;
    }
};

}  // namespace

TEST_F(DeathTest, PaysTheChampionsWhoArePresent) {
    // One stands within the ten units and the other just outside, so the second is present only
    // when it has a part in the kill.
    ZKUnitEntity *near = fixture.Hero(GameTerms::Blue, {9, 0, 0}), *far = fixture.Hero(GameTerms::Blue, {11, 0, 0});
    ZKUnitEntity* minion = fixture.Minion(GameTerms::Blue);
    const auto victim = [&] { return fixture.Minion(GameTerms::Red); };
    // Those present share it on the arena, where two or more get a fifth more experience.
    EXPECT_EQ(Pay(victim(), minion), "55+51 0+0 ");
    // For two, the experience is 55 * 1.2 / 2 = 33. The gold is 51 / 2 = 25.5, cut to 25.
    EXPECT_EQ(Pay(victim(), far), "33+25 33+25 ") << "whoever kills is present";
    EXPECT_EQ(Pay(victim(), SummonedBy(far)), "33+25 33+25 ") << "so is whoever has summoned the killer";
    GameTerms::Current()->map = GameTerms::Bridge;
    EXPECT_EQ(Pay(victim(), far), "55+51 55+51 ") << "nobody shares on the bridge";

    near->Combat()->finalStatus->SetExtraExperience(ZKStatusData::VALUETYPE_PERCENT, 50);
    near->Combat()->finalStatus->SetExtraInPlayMoney(ZKStatusData::VALUETYPE_CONSTANT, 9);
    // The extras belong to the near champion: 55 * 1.5 = 82.5 is cut to 82, and 51 + 9 = 60. The
    // far one has no part in this kill.
    EXPECT_EQ(Pay(fixture.Monster(), minion), "82+60 0+0 ");
    near->ChangeAliveState(false);
    EXPECT_EQ(Pay(victim(), minion), "0+0 0+0 ") << "the dead learn nothing";
    // One champion is dead and the other too far away, yet both are paid, the first with its nine
    // extra gold.
    EXPECT_EQ(Pay(fixture.Structure(GameTerms::Red), minion), "0+60 0+51 ") << "towers pay the whole side, in gold";

    EXPECT_EQ(Pay(fixture.Minion(GameTerms::Blue), far), "0+0 0+0 ") << "nobody earns from the own side";
    EXPECT_EQ(Pay(victim(), nullptr), "0+0 0+0 ");
    GameTerms::Current()->mode = Mode::Challenge;
    // By the same kill the far champion earned 55 and 51 before the mode changed.
    EXPECT_EQ(Pay(victim(), far), "0+0 0+0 ");
}

TEST_F(DeathTest, AChampionDiesOnceAndReturnsInMatchesOnly) {
    ZKUnitEntity *hero = fixture.Player(), *victim = fixture.Hero(GameTerms::Red);
    Event::ForceKill(victim, SummonedBy(hero));
    // The kill is only waiting as an event here; the steps below carry it out.
    EXPECT_TRUE(victim->IsAlive());
    fixture.Step(2);
    EXPECT_TRUE(victim->IsDead());
    // The victim is already dead, so neither call may count a second death or kill.
    Event::Die(victim, hero);
    Event::ForceDie(victim, hero);
    fixture.Step(2);
    EXPECT_EQ(victim->Achievement()->DeathCount, 1);
    EXPECT_EQ(hero->Achievement()->KillCount, 1);
    // 300 of it is champRewardGold from the settings above.
    EXPECT_EQ(hero->Inventory()->Money(), 400) << "with the reward for first blood, and nothing for the kind";
    EXPECT_EQ(hero->experience, 0);
    // 60 steps are the two seconds, so the world makes 30 steps in a second.
    fixture.Step(60);
    EXPECT_TRUE(victim->IsAlive()) << "two seconds at level 1";

    GameTerms::Current()->mode = Mode::Campaign;
    Event::Die(victim, hero);
    // Three seconds, longer than the return took in the match.
    fixture.Step(90);
    EXPECT_TRUE(victim->IsDead());
    EXPECT_EQ(hero->Achievement()->KillCount, 1);
}

TEST_F(DeathTest, TheMightOfCampsGoesToTheChampionWhoKills) {
    ZKUnitEntity* hero = fixture.Hero(GameTerms::Blue);
    hero->level = 5;
    const struct {
        Define::EntityForm form;
        std::string might;
    } monsters[] = {{Define::Neutral_RedDevil, "red"}, {Define::Neutral_Elemental, "blue"}, {Define::Monster, ""}};
    for (const auto& [form, might] : monsters) {
        ZKUnitEntity* minion = fixture.Minion(GameTerms::Blue);
        Event::Die(Monster(form), minion);
        // Neither the minion nor the champion on its side gets anything.
        EXPECT_EQ(Mights(hero) + Mights(minion), "");
        Event::Die(Monster(form), SummonedBy(hero));
        EXPECT_EQ(Mights(hero), might);
        // Takes the might away, so that the next monster is judged by itself.
        for (ZKBuffDefine::Code code : {ZKBuffDefine::RedEffect, ZKBuffDefine::BlueEffect})
            hero->Buff()->RemoveBuff(code);
    }
    // One for each form: the three monsters killed by minions do not count.
    EXPECT_EQ(hero->Achievement()->KillCountMonster, 3);

    // From a champion both go on, also when the death arrives as an event, which ends the victim's buffs.
    ZKUnitEntity* victim = fixture.Hero(GameTerms::Red);
    Give<BuffRedEffect>(victim);
    Give<BuffBlueEffect>(victim);
    Event::ForceDie(victim, hero);
    fixture.Step(3);
    EXPECT_EQ(Mights(victim), "");
    EXPECT_EQ(Mights(hero), "redblue");
    const auto* blueMight = hero->Buff()->Item<BuffBlueEffect>(ZKBuffDefine::BlueEffect);
    EXPECT_EQ(blueMight->totalDuration, 80);
    EXPECT_EQ(blueMight->manaRegenRate, 200);
    EXPECT_EQ(blueMight->coolTimeRate, 18.5f);

    ZKUnitEntity* avenger = fixture.Hero(GameTerms::Red);
    // Dead before the hero falls, so there is a killer but nobody who could carry the mights.
    avenger->ChangeAliveState(false);
    Event::Die(hero, avenger);
    EXPECT_EQ(Mights(avenger), "") << "the dead take nothing over";
}

TEST_F(DeathTest, ClonesLeaveTheirBushAndNothingElse) {
    ZKUnitEntity *hero = fixture.Hero(GameTerms::Blue), *clone = fixture.Hero(GameTerms::Red);
    engine::Object* area = engine::Object::Make("Bush");
    area->Add<engine::BoxCollider>()->size = {4, 4, 4};
    // The world owns the bush. It is held by pointer, so this reference stays valid when the list
    // grows.
    BushZone& bush = *world.bushZones.emplace_back(std::make_unique<BushZone>());
    bush.Initialize(area, 0);
    // Units are taken into the bush while the world steps, so without this the list would still be
    // empty.
    fixture.Step(4);
    EXPECT_EQ(bush.IncludedUnits().size(), 2u);
    clone->isClone = true;
    Event::Die(clone, hero);
    // Checked without another step: the death itself takes the clone out of the bush.
    EXPECT_EQ(bush.IncludedUnits(), std::vector{hero});
    EXPECT_EQ(clone->BushNumber(), -1);
    EXPECT_FALSE(clone->Fog()->isActive);
    EXPECT_EQ(hero->Achievement()->KillCount + clone->Achievement()->DeathCount, 0);
    // A champion would be back after 60 steps; a clone stays dead.
    fixture.Step(90);
    EXPECT_TRUE(clone->IsDead());
}

TEST_F(DeathTest, TheEntkingsFallSendsSuperMinions) {
    // More than the base has points for, to show that the number wanted and the number made can
    // differ.
    field.Spawning(GameTerms::Blue).spawningCountPerTurn_SuperMinion = 2;
    ZKUnitEntity* player = fixture.Player({30, 0, 0});
    Event::Die(Monster(Define::Neutral_SoulEnt), player);
    EXPECT_TRUE(world.allowSpawnSuperMinion);
    EXPECT_EQ(blue.spawnningCount_SuperMinion, 2);  // one lane
    EXPECT_EQ(player->Achievement()->KillCountUpo, 1);
    EXPECT_EQ(player->Achievement()->KillCountMonster, 1);
    // Stops the test here if none was made, since the lines below use the newest unit of the list.
    ASSERT_EQ(world.aliveSuperMinionCount, 1) << "the base has one point; more would never die";
    ZKUnitEntity* minion = blue.ourUnitList.back();
    EXPECT_EQ(minion->formCode, Define::SuperMinion_Upo_Blue);
    EXPECT_EQ(minion->Position(), (engine::Vector3{-50, 0, 0}));
    EXPECT_EQ(minion->idxPassage, 1);

    Event::Die(minion, nullptr);
    EXPECT_EQ(world.aliveSuperMinionCount, 0);
    // Brought back by hand, it is not counted as alive again, so its second death would take the
    // count to -1.
    minion->ChangeAliveState(true);
    Event::Die(minion, fixture.Hero(GameTerms::Red));
    EXPECT_EQ(world.aliveSuperMinionCount, 0) << "never less";
    // Only the second death had a killer, so Red has one kill.
    EXPECT_EQ(red.KillCount_EnemyMinion(), 1);

    world.allowSpawnSuperMinion = false;
    ZKUnitEntity* structure = fixture.Structure(GameTerms::Neutral);
    // A structure of this form allows super minions again even without a killer, but none appears
    // at once.
    structure->formCode = Define::Entking;
    Event::Die(structure, nullptr);
    EXPECT_TRUE(world.allowSpawnSuperMinion) << "the next one comes all the same";
    EXPECT_EQ(world.aliveSuperMinionCount, 0);
}

TEST_F(DeathTest, AFallenTowerOpensTheNextOne) {
    ZKUnitEntity* hero = fixture.Hero(GameTerms::Blue);
    // Two towers share tier 1, so the next tier has to wait for both.
    for (int tier : {0, 1, 1, 2}) {
        ZKUnitEntity* tower = fixture.Structure(GameTerms::Red);
        tower->formCode = Define::Structure_Turret_Red;
        tower->SetDestructableTier(tier);
        // Makes the tower open or invincible by the tier just set, so it has to come second.
        tower->ResetDestructable();
        red.contTurret.push_back(tower);
    }
    // A copy, because the side's list loses fallen towers and its indices would shift.
    const std::vector<ZKUnitEntity*> towers = red.contTurret;
    // One character for each tower still standing: o can be attacked, - is invincible.
    const auto open = [&] {
        std::string text;
        for (const ZKUnitEntity* tower : red.contTurret)
            text += tower->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::Invincible) ? '-' : 'o';
        return text;
    };
    EXPECT_EQ(open(), "o---");
    // Die does not ask whether the tower is invincible, so even one of the last tier can fall
    // first.
    Event::Die(towers[3], hero);
    EXPECT_EQ(open(), "o--") << "too early: the tier stays";
    Event::Die(towers[0], hero);
    EXPECT_EQ(open(), "oo");
    // The other tower of tier 1 still stands, so Blue stays at that tier.
    Event::Die(towers[1], nullptr);
    EXPECT_EQ(open(), "o");
    EXPECT_EQ(blue.DestructableTier(), 1);
    // The tower that fell without a killer is not counted.
    EXPECT_EQ(hero->Achievement()->KillCountStructure, 2);
}
