/*
 * Plays a short match and compares what is on screen with what the rules did. The tests raise
 * damage numbers, deaths, pings and level-ups directly, then look through the effect container's
 * lists by name for entries in use. Those lists are shared by a whole test, so an effect from one
 * step still counts in the next until its time runs out. Where frames are not run between calls,
 * nothing has had time to disappear.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "combat/ZKAffect.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/buffs/ZKBuffHide.h"
#include "data/GameTerms.h"
#include "engine/base/Text.h"
#include "engine/draw/Camera.h"
#include "engine/interface/Widgets.h"
#include "hud/PlayedMatch.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "sim/ZKComponent_Inventory.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKMeshEffectContainer.h"

using engine::Object;
using Event = ZKGameWorldEvent;

namespace {

/// What players see of the rules, in a match of the game itself. The player is Blue.
struct MatchViews : testing::Test, PlayedMatch {
    // Bound after the PlayedMatch base is constructed and before the constructor body runs, so the
    // world must already exist once that base is built.
    ZKGamePlay_TeamInfo& red = *ZKGameWorld::Singleton()->EnemyInfo();

    MatchViews() { PlayedMatch::Run(0.5f); }

    /// The effects of that name that are shown now.
    static std::vector<Object*> Shown(const std::string& name) {
        // Keeps the order of the container's list, so `back()` is the last entry in that list and
        // index 0 the first.
        std::vector<Object*> shown;
        for (const auto& effect : ZKMeshEffectContainer::Singleton()->createdListByName[name])
            if (effect->inUse) shown.push_back(effect->meshEffect);
        return shown;
    }
    // Answers "nothing" when no such effect is in use, so a table row can expect absence the same
    // way as a text.
    static std::string TextOf(const std::string& effect) {
        const std::vector<Object*> shown = Shown(effect);
        return shown.empty() ? "nothing" : shown.back()->GetBelow<engine::Label>()->text;
    }
    ZKUnitEntity* Minion(GameTerms::Team force) const {
        // Red's minion has the code one above Blue's: 134938624 for Blue, 134938625 for Red.
        constexpr uint32_t piker = 8 << 24 | 11 << 16;
        ZKUnitEntity* minion =
            ZKGameWorld::Singleton()->GenerateNonPlayerCharacter(piker + (force == GameTerms::Red), force);
        // Stands on the hero, so that effects at the minion are not missing merely for being out
        // of sight.
        minion->SetPosWithRenderer(hero->position);
        return minion;
    }
};

}  // namespace

TEST_F(MatchViews, NumbersAreWhole) {
    const ZKUnitEntity* ally = ZKGameWorld::Singleton()->TeamInfo()->contHero[1];
    ZKUnitEntity* minion = Minion(GameTerms::Red);
    // The order of rows matters: "HitDmg" must be unused while the first two expect "nothing", and
    // the third leaves one showing. The fractions tell rounding from cutting off: 71.43 becomes
    // 71, but 1106.7 becomes 1107.
    const struct {
        const ZKUnitEntity* shooter;
        uint32_t bits;
        float damage;
        std::string effect, text;
    } hits[] = {
        {ally, ZKAffect::RESULT_PHYSICAL_DAMAGE, 5, "HitDmg", "nothing"},
        {hero, ZKAffect::RESULT_PHYSICAL_DAMAGE, 0, "HitDmg", "nothing"},
        {hero, ZKAffect::RESULT_PHYSICAL_DAMAGE, 71.42857f, "HitDmg", "71"},
        {hero, ZKAffect::RESULT_MAGICAL_DAMAGE | ZKAffect::RESULT_CRITICAL, 1106.7f, "MagicalHitDmg", "[FFB13D]1107"}};
    for (const auto& hit : hits) {
        ZKAffect::DisplayDamage(const_cast<ZKUnitEntity*>(hit.shooter), minion, hit.bits, hit.damage);
        EXPECT_EQ(TextOf(hit.effect), hit.text);
    }

    // Read before the death, so that the label is compared with the gold really gained, whatever
    // the minion is worth.
    const int gold = hero->Inventory()->Money();
    Event::Die(minion, hero);
    EXPECT_FALSE(Shown("Coin").empty());
    EXPECT_EQ(TextOf("CoinLabel"), engine::ToText(hero->Inventory()->Money() - gold));
}

TEST_F(MatchViews, NumbersOfManyHitsStandBesideEachOther) {
    ZKUnitEntity *enemy = red.contHero[0], *other = red.contHero[1];
    enemy->SetPosWithRenderer(hero->position + engine::Vector3{3, 0, 0});
    other->SetPosWithRenderer(hero->position + engine::Vector3{3.5f, 0, 1});
    PlayedMatch::Run(0.1f);
    // Even hits go to `other` and odd ones to `enemy`, four each, all before another frame runs.
    for (int hit = 0; hit < 8; ++hit)
        ZKAffect::DisplayDamage(hero, hit % 2 ? enemy : other, ZKAffect::RESULT_MAGICAL_DAMAGE, 144);

    const engine::Camera& camera = *engine::Camera::Main();
    const std::vector<Object*> numbers = Shown("MagicalHitDmg");
    ASSERT_EQ(numbers.size(), 8u);
    const engine::Vector3 at = numbers[0]->Position();
    // Pixels that one world unit covers at the first number, measured by projecting two points a
    // unit apart. With 100 pixels to a unit, a text size of 40 gives 40 * 0.02 * 100 = 80 pixels.
    const float unit = camera.ToScreen(at + engine::Right).x - camera.ToScreen(at).x;
    const engine::Vector2 size = numbers[0]->GetBelow<engine::Label>()->TextSize() * 0.02f * unit;
    for (const Object* number : numbers)
        for (const Object* next : numbers) {
            const engine::Vector3 apart = camera.ToScreen(number->Position()) - camera.ToScreen(next->Position());
            // Being apart on one axis is enough, and a tenth of the size may overlap: numbers 80
            // pixels wide need more than 72 between them. Each number also meets itself in these
            // loops, which the first condition lets pass.
            EXPECT_TRUE(number == next || std::abs(apart.x) > 0.9f * size.x || std::abs(apart.y) > 0.9f * size.y)
                << apart.x << ", " << apart.y;
        }
}

TEST_F(MatchViews, OthersHaveFewerAndSmallerNumbersInTheCampaign) {
    ZKUnitEntity *ally = ZKGameWorld::Singleton()->TeamInfo()->contHero[1], *minion = Minion(GameTerms::Red);
    GameTerms::Current()->mode = GameTerms::Mode::Campaign;
    const auto shownAfter = [&](ZKUnitEntity* shooter) {
        // Earlier numbers are still in use, so the count is taken as a difference.
        const size_t before = Shown("HitDmg").size();
        for (int hit = 0; hit < 3; ++hit)
            ZKAffect::DisplayDamage(shooter, minion, ZKAffect::RESULT_PHYSICAL_DAMAGE, 5);
        return Shown("HitDmg").size() - before;
    };
    EXPECT_EQ(shownAfter(ally), 1u);
    // Has to be read before the hero's hits, which put larger numbers at the end of the list.
    const float small = Shown("HitDmg").back()->LocalScale().x;
    EXPECT_EQ(shownAfter(hero), 3u);
    EXPECT_GT(Shown("HitDmg").back()->LocalScale().x, small);
}

TEST_F(MatchViews, SmallHitsOnTheOwnChampionHaveSmallerNumbersThatGoSooner) {
    // With 1000 life these are hits of 200 and 10. The larger comes first and so is `numbers[0]`,
    // the one that must outlast the 0.8 seconds below.
    for (const float share : {0.2f, 0.01f})
        ZKAffect::DisplayDamage(red.contHero[0], hero, ZKAffect::RESULT_PHYSICAL_DAMAGE, hero->LifePointMax() * share);
    const std::vector<Object*> numbers = Shown("HitDmgAlly");
    ASSERT_EQ(numbers.size(), 2u);
    EXPECT_LT(numbers[1]->LocalScale().x, numbers[0]->LocalScale().x);
    PlayedMatch::Run(0.8f);
    EXPECT_EQ(Shown("HitDmgAlly"), std::vector{numbers[0]});
}

TEST_F(MatchViews, FallenTurretsExplodeInSight) {
    // Dies where it was built, out of the player's sight. The second death happens at the hero and
    // must show.
    Event::Die(red.contTurret[0], hero);
    EXPECT_TRUE(Shown("TurretExplosion_Red").empty());
    ZKUnitEntity* turret = red.contTurret[0];
    turret->SetPosWithRenderer(hero->position);
    Event::Die(turret, hero);
    EXPECT_EQ(Shown("TurretExplosion_Red").size(), 1u);
}

TEST_F(MatchViews, PingsAreSeenByTheirOwnSide) {
    ZKUnitEntity *ally = ZKGameWorld::Singleton()->TeamInfo()->contHero[1], *enemy = red.contHero[0];
    Event::Ping(enemy, enemy, 1);
    EXPECT_TRUE(Shown("Ping_Help").empty());
    Event::Ping(ally, hero, 1);
    ASSERT_EQ(Shown("Ping_Help").size(), 1u);
    EXPECT_EQ(Shown("Ping_Help")[0]->Position(), hero->position);
    EXPECT_EQ(Shown("Ping_Map_Help").size(), 1u);
    Event::Ping(ally, hero, 2);
    ASSERT_EQ(Shown("Ping_Upo").size(), 1u);
    // The target is the hero, as before, but this type ignores it and marks the origin.
    EXPECT_EQ(Shown("Ping_Upo")[0]->Position(), engine::Zero) << "where the Entking sleeps";
    // Nothing is expected afterwards: the loop checks that types without a ping of their own can
    // be passed in and the call returns.
    for (int type : {-1, 3, 255})  // from another player
        Event::Ping(ally, hero, type);
}

TEST_F(MatchViews, HiddenEnemiesDontShowTheirLevelUps) {
    // Counts the glows of both sides together: none while the enemy is hidden, then one for the
    // enemy and one for the hero.
    const auto glows = [] { return Shown("Global_LevelUpEffect").size(); };
    ZKUnitEntity* enemy = red.contHero[0];
    enemy->Buff()->ApplyBuff(std::make_shared<ZKBuffHide>(), 1, enemy);
    Event::LevelUp(enemy, 2);
    EXPECT_EQ(glows(), 0u);
    enemy->Buff()->RemoveBuff(ZKBuffDefine::Hide);
    Event::LevelUp(enemy, 3);
    Event::LevelUp(hero, 2);
    EXPECT_EQ(glows(), 2u);
}
