/*
 * Goes through the champions of the tables and checks what all of them share: a button sends the
 * order for its own skill, and the four skills together can hurt an enemy. A last test hands
 * orders straight to the evaluator, past the champion's own choice of target, and expects only an
 * enemy champion to be hurt. Each champion gets a fresh world.
 */
#include <gtest/gtest.h>

#include "data/ZKGlobalData.h"
#include "sim/CTCTurnData.h"
#include "sim/ZKSlaveTurnClient.h"
#include "sim/ZKTurnEvaluator.h"
#include "skills/ChampionWorld.h"

// What holds for every champion.

namespace {

/// Keeps what would go to the server.
struct SentOrders : ZKSlaveTurnClient {
    void SendTurnEvent(CTCTurnData& order) override { skills.push_back(order.skill); }
    std::vector<int> skills;
};

}  // namespace

TEST(Champions, EachButtonCastsItsOwnSkill) {
    // The real count is known only once the first world has loaded the tables, so the loop starts
    // with one champion and corrects its bound inside.
    int champions = 1;  // the tables tell
    for (int number = 1; number <= champions; ++number) {
        ChampionWorld world(static_cast<uint32_t>(number));
        champions = ZKGlobalData::Singleton()->maxChamp;
        SentOrders orders;
        GameTerms::Current()->mode = GameTerms::Mode::PvE;
        ZKUnitEntity* enemy = ZKGameWorld::Singleton()->Target = world.Enemy({1, 0, 0});
        enemy->Buff()->ApplyBuff(std::make_shared<ZKBuffBase>(ZKBuffDefine::Hel_Sign), 1, nullptr);  // for Hel
        ZKComponent_Skill& skills = *world.champion->Skill();
        for (int slot = 1; slot <= 4; ++slot) {
            const ZKSkillScriptBase* skill = skills.GetSkillBySlotType(slot);
            EXPECT_TRUE(skills.TryUsingSkill(slot, true));
            // Emptying the list with each look makes sure that this tap sent exactly one order,
            // with no leftovers of the slot before.
            EXPECT_EQ(std::exchange(orders.skills, {}), std::vector{slot}) << skill->object->name;
            if (number > 21) continue;  // later ones need no identifiers
            // Champion 3 has 31 to 34. Champion 20 ends at 204, and 21 goes on from there with 205
            // to 208 instead of 211 to 214.
            EXPECT_EQ(skill->identifier, (number == 21 ? 204 : number * 10) + slot) << skill->object->name;
            EXPECT_EQ(skills.GetSkillByIdentifier(skill->identifier), skill) << skill->object->name;
        }
    }
}

/// A new champion begins with the skills of another, and has a passive of his own.
TEST(Champions, TheirSkillsMayBeBorrowed) {
    int champions = 1;
    for (int number = 1; number <= champions; ++number) {
        ChampionWorld world(static_cast<uint32_t>(number));
        champions = ZKGlobalData::Singleton()->maxChamp;
        // The skills have to do their damage without the numbers of the passive.
        world.champion->Skill()->passiveSkill->paramFloat = {};
        ZKUnitEntity* enemy = world.Enemy({2, 0, 0});
        for (int slot = 1; slot <= 4; ++slot) {
            auto& skill = world.Skill<ZKSkillScriptBase>(slot);
            skill.dir = engine::Right;
            skill.areaPos = enemy->Position();
            // Whether a single use begins is not asked; it is enough that one of the four hurts
            // the enemy.
            world.Use(slot, enemy);
            world.Step(60);
        }
        EXPECT_GT(ChampionWorld::Lost(enemy), 0) << number;
    }
}

/// Whatever a client of one's own orders.
TEST(Champions, AimNoSkillAtFriendsOrTowers) {
    constexpr uint32_t structure = ZKGameDataDefine::ENTITYTYPE_STRUCTURE;
    ChampionWorld world(16);
    // The only proper target comes last. Neither mana nor cool time is refilled in between, so the
    // refused orders must not use up the skill.
    ZKUnitEntity* const units[] = {
        world.Enemy({2, 0, 0}, structure), world.Fighter(GameTerms::Blue, {0, 0, 2}, ChampionWorld::Melee(), structure),
        world.Fighter(GameTerms::Blue, {-2, 0, 0}, ChampionWorld::Melee()), world.Enemy({0, 0, -2})};
    for (const ZKUnitEntity* unit : units) {
        CTCTurnData order;
        order.SetEvent(ZKTurnEventDefine::UseSkillOnTarget);
        // An order carries its units in one byte each, so this works only for instance numbers
        // below 256.
        order.sender = static_cast<uint8_t>(world.champion->instanceID);
        order.target = static_cast<uint8_t>(unit->instanceID);
        order.skill = 3;
        ZKTurnEvaluator::PerformTurnEvent(order);
        world.Step(60);
        EXPECT_EQ(ChampionWorld::Lost(unit) > 0, unit == units[3]) << unit->object->name;
    }
}
