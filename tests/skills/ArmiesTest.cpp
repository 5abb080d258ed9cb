/*
 * Lets two sides fight whole battles and demands that the outcome is the same to the last bit
 * whether or not a camera looks on. A Battle loads the tables, seeds the random numbers and lines
 * up its units; Fight then moves everybody, steps the world and records life and place. Two such
 * records are compared as plain floats, so drawing must not touch the simulation, not even by
 * drawing a random number.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "RegisterRooms.h"
#include "combat/ZKComponent_Combat.h"
#include "data/ResourceInfoManager.h"
#include "data/UserInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKUniqueCodeInfo.h"
#include "data/ZKUtility.h"
#include "engine/draw/Camera.h"
#include "match/ZKGameManager.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "skills/SkillMoves.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKMeshEffectContainer.h"
#include "skills/ZKSkillScriptBase.h"
#include "support/TestWorld.h"

using engine::Vector3;

namespace {

// Counts on the tables, which the constructor of Battle loads; ask only after one has been made.
uint32_t ChampionCount() {
    return static_cast<uint32_t>(ZKGlobalData::Singleton()->maxChamp);
}
constexpr uint8_t Sorcerer = 7, Piker = 11, BlewMaster = 12, MinionKind = 8;

enum class Army { Minions, Champions };

/// Two lines that walk up to each other and strike, without any plan. Of champions all take part, and use whatever
/// skill they can.
class Battle {
public:
    Battle(Army army, bool isWatched) {
        RegisterRooms();
        ResourceInfoManager::Singleton()->Initialize();
        ResourceInfoManager::Singleton()->StartLoadResourceInfo();
        // The same seed for each battle; without it two fights could differ for reasons other than
        // the watching.
        ZKGameManager::Singleton()->InitializeRandomNumber(0);
        // The parameter hides the member of the same name, which Watch sets for Fight to read.
        if (isWatched) Watch();
        if (army == Army::Champions)
            for (uint32_t number = 1; number <= ChampionCount(); ++number)
                EnlistChampion(number);
        // Twelve a side: places 0, 3, 6 and 9 are Sorcerers, place 4 is the BlewMaster and the
        // other seven are Pikers. Place 9 fits both conditions, and the first one wins.
        for (int i = 0; i < 12 && army == Army::Minions; ++i)
            for (const GameTerms::Team force : {GameTerms::Blue, GameTerms::Red})
                Enlist(i % 3 == 0 ? Sorcerer : i % 5 == 4 ? BlewMaster : Piker, force, i);
    }

    /// The life and place of everybody after each step, to the end.
    std::vector<float> Fight() {
        std::vector<float> history;
        for (int step = 0; step < 6000 && AliveOf(GameTerms::Blue) && AliveOf(GameTerms::Red); ++step) {
            for (ZKUnitEntity* unit : units)
                if (Stands(unit)) Act(*unit);
            world.Step();
            // Frames last 0.02, 0.03 and 0.04 seconds in turn, so a simulation that leaned on the
            // drawing time would go astray.
            if (isWatched) world.app.Frame(0.02f + 0.01f * static_cast<float>(step % 3));
            // The fallen are recorded as well. Each step thus adds three numbers per unit in a
            // fixed order, from which a position in the history can be traced back to unit and
            // step.
            for (const ZKUnitEntity* unit : units)
                history.insert(history.end(), {unit->LifePoint(), unit->Position().x, unit->Position().z});
        }
        return history;
    }

    std::set<std::string> UnusedSkills() const {
        std::set<std::string> names;
        for (const ZKUnitEntity* unit : units)
            for (const ZKSkillScriptBase* skill : unit->Skill()->specialAttack)
                if (!used.contains(skill->object->name)) names.insert(skill->object->name);
        return names;
    }

    int AliveOf(GameTerms::Team force) const {
        return static_cast<int>(std::ranges::count_if(
            units, [&](const ZKUnitEntity* unit) { return Stands(unit) && unit->ForceCode() == force; }));
    }

private:
    // Both conditions count: a unit without life neither acts nor serves as a target, whatever its
    // alive state says.
    static bool Stands(const ZKUnitEntity* unit) { return unit->IsAlive() && unit->LifePoint() > 0; }

    void Watch() {
        isWatched = true;
        engine::Object* eye = engine::Object::Make("Camera");
        eye->SetTag("MainCamera");
        eye->SetPosition({0, 12, -10});
        eye->Add<engine::Camera>();
        engine::Object::Make("Effects")->Add<ZKMeshEffectContainer>();
    }

    void EnlistChampion(uint32_t number) {
        auto user = std::make_shared<UserInfo>();
        user->hero = number;
        const GameTerms::Team force = number % 2 ? GameTerms::Blue : GameTerms::Red;
        ZKUnitEntity* unit = world.world.GenerateUserHero(user, force);
        unit->TeamInfo()->contHero.push_back(unit);
        // Odd numbers stand on the left and even ones on the right, each in a row of its own:
        // champion 1 at z -10, champion 21 at z 10.
        unit->SetPosWithRenderer({force == GameTerms::Blue ? -4.0f : 4.0f, 0, static_cast<float>(number) - 11});
        for (ZKSkillScriptBase* skill : unit->Skill()->specialAttack)
            if (skill) skill->LevelUP();
        units.push_back(unit);
    }

    void Enlist(uint8_t kind, GameTerms::Team force, int place) {
        const auto side = static_cast<uint16_t>(force == GameTerms::Red);
        const uint32_t code = ZKUniqueCodeInfo::MakeUniqueCode(MinionKind, kind, side);
        ZKUnitEntity* unit = world.world.CreateNonPlayerCharacter(code, force);
        // On failure this leaves the function, so no null gets into the world or the list.
        ASSERT_NE(unit, nullptr);
        world.world.EntityManager()->AddEntity(unit->instanceID, unit);
        world.world.EntityManager()->ActivateEntity(unit);
        unit->ChangeAliveState(true);
        unit->SetPosWithRenderer({force == GameTerms::Blue ? -8.0f : 8.0f, 0, static_cast<float>(place) - 6});
        units.push_back(unit);
    }

    void Act(ZKUnitEntity& unit) {
        ZKUnitEntity* nearest = nullptr;
        const auto distanceTo = [&](const ZKUnitEntity* other) {
            return (other->Position() - unit.Position()).Length();
        };
        // Of two equally near the first in the list stays, so the choice depends on nothing but
        // the state of the battle.
        for (ZKUnitEntity* other : unit.EnemyInfo()->ourUnitList)
            if (Stands(other) && (!nearest || distanceTo(other) < distanceTo(nearest))) nearest = other;
        if (!nearest) return;
        // Champions come as close as 2 even if they could strike from afar, so that their short
        // skills get used too.
        const float reach = unit.IsHero() ? std::min(unit.AttackRange(), 2.0f) : unit.AttackRange();  // of all skills
        if (distanceTo(nearest) > reach) {
            // Minions of the same place start 16 apart and close in by 0.2 a step when both walk,
            // so they meet within 80 steps.
            unit.SetPosition(engine::MoveTowards(unit.Position(), nearest->Position(), 0.1f));
            return;
        }
        if (unit.IsHero()) UseSkills(unit, *nearest);
        unit.Skill()->normalAttack->target = nearest;
        unit.Skill()->normalAttack->StartSkillProcessing();
    }

    void UseSkills(const ZKUnitEntity& unit, ZKUnitEntity& victim) {
        unit.Combat()->SetCurrentMagicPoint(unit.MagicPointMax());
        // Until as many different skills have been used as there are champions times four, whoever
        // acts is healed first. After that the battle can come to its end.
        if (used.size() < ChampionCount() * 4)
            unit.Combat()->SetCurrentLifePoint(unit.LifePointMax());  // all have a turn
        for (ZKSkillScriptBase* skill : unit.Skill()->specialAttack) {
            // Asked anew for each skill, since one that has just begun keeps the next from
            // starting.
            if (!skill || unit.Skill()->IsSkillInProcess()) continue;
            // Target, direction and place are all set, because the loop doesn't know by which of
            // them a skill aims.
            skill->target = &victim;
            skill->dir = skill->DirectionTo(victim);
            skill->areaPos = OnGround(victim.Position());
            if (skill->StartSkillProcessing()) used.insert(skill->object->name);
        }
    }

    TestWorld world;
    std::vector<ZKUnitEntity*> units;
    std::set<std::string> used;
    bool isWatched = false;
};

}  // namespace

TEST(Armies, FightAlikeWhetherSomebodyWatchesOrNot) {
    const std::vector<float> unseen = Battle(Army::Minions, false).Fight();
    // Each step leaves 24 times 3 numbers, so 7200 of them make 100 steps. Staying below the limit
    // of 6000 steps means that one side really fell.
    EXPECT_GT(unseen.size(), 24u * 3 * 100);   // some seconds
    EXPECT_LT(unseen.size(), 24u * 3 * 6000);  // to the end
    // Two unseen battles come first: if these differ, the fight itself can't be repeated, and the
    // watching is not to blame.
    EXPECT_EQ(Battle(Army::Minions, false).Fight(), unseen);
    EXPECT_EQ(Battle(Army::Minions, true).Fight(), unseen);
}

TEST(Armies, ChampionsUseTheirSkillsAlikeWhetherSomebodyWatchesOrNot) {
    std::vector<float> histories[2];
    size_t champions = 0;
    for (const bool isWatched : {false, true}) {
        Battle battle(Army::Champions, isWatched);
        histories[isWatched] = battle.Fight();
        champions = ChampionCount();
        EXPECT_EQ(battle.UnusedSkills(), std::set<std::string>{});
    }
    const auto [here, there] = std::ranges::mismatch(histories[0], histories[1]);
    // Three numbers make one record. With 21 champions, a difference at index 130 is record 43:
    // champion 43 % 21 + 1 = 2, in step 43 / 21 = 2, counted from 0.
    const auto place = static_cast<size_t>(here - histories[0].begin()) / 3;
    EXPECT_EQ(histories[0].size(), histories[1].size());
    EXPECT_TRUE(here == histories[0].end())
        << "champion " << place % champions + 1 << " differs in step " << place / champions;
}
