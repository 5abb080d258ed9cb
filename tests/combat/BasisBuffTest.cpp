/*
 * Applies basic effects to one hero and takes them back by the ids that ApplyBasicBuff returned.
 * States such as Stunned hold as long as one of their sources is left, while modifiers are added
 * up in sumOfAffectStat, where part 0 holds constants and part 1 percentages. The tests fix which
 * removals count, what Reset spares, and which stat each modifier type reaches.
 */
#include <gtest/gtest.h>

#include "combat/FightWorld.h"
#include "combat/ZKComponent_BasisBuff.h"

using Define = ZKBasisBuffDefine;
using Value = Define::ValueType;

// The members are initialised in the order they are declared, and each needs the one before it, so
// that order must stay.
class BasisBuffTest : public testing::Test {
protected:
    FightWorld world;
    ZKUnitEntity* unit = world.Hero(GameTerms::Blue);
    ZKComponent_BasisBuff& buffs = *unit->BasisBuff();
};

// Ending a source twice, or an id of -1, must change nothing. If the repeated removal of first
// were counted, the stun would be lost while second still holds it.
TEST_F(BasisBuffTest, StatesLastUntilTheLastSourceEnds) {
    const int first = buffs.ApplyBasicBuff(Define::Stunned), second = buffs.ApplyBasicBuff(Define::Stunned);
    buffs.RemoveBuff(first);
    buffs.RemoveBuff(first);
    buffs.RemoveBuff(-1);
    EXPECT_TRUE(buffs.IsBuffActive(Define::Stunned));
    EXPECT_TRUE(buffs.IsContainBuff(second));
    buffs.RemoveBuff(second);
    EXPECT_FALSE(buffs.IsBuffActive(Define::Stunned));
    EXPECT_FALSE(buffs.IsContainBuff(second));
}

// The 20% on 1000 life outlasts the reset, and its id stays valid, so removing it later brings the
// maximum back from 1200 to 1000.
TEST_F(BasisBuffTest, ResetEndsStatesAndKeepsModifiers) {
    const int old = buffs.ApplyBasicBuff(Define::Silence);
    const int life = buffs.ApplyBasicBuff(Define::ChangeHealthPoint, Value::AddPercent, 20);
    buffs.Reset();
    EXPECT_FALSE(buffs.IsBuffActive(Define::Silence));
    EXPECT_EQ(unit->LifePointMax(), 1200);

    // The new silence must not be reachable through the id from before the reset, or an old buff
    // that ends late would cut it short.
    buffs.ApplyBasicBuff(Define::Silence);
    buffs.RemoveBuff(old);  // late, and no longer its state
    EXPECT_TRUE(buffs.IsBuffActive(Define::Silence));
    buffs.RemoveBuff(life);
    EXPECT_EQ(unit->LifePointMax(), 1000);
}

// A type paired with -1 changes no stat, and values outside the enum are accepted in the same way.
TEST_F(BasisBuffTest, EveryModifierChangesItsStat) {
    const std::pair<Define::Type, int> cases[] = {
        {Define::ChangeHealthPoint, ZKStatusData::STATUSTYPEINDEX_LIFE},
        {Define::ChangeMagicPoint, ZKStatusData::STATUSTYPEINDEX_MAGIC},
        {Define::ChangeAttackSpeed, ZKStatusData::STATUSTYPEINDEX_ATTACK_SPEED},
        {Define::ChangePhysicalDefence, ZKStatusData::STATUSTYPEINDEX_PHYSICAL_DEFENCE},
        {Define::ChangeMagicalDefence, ZKStatusData::STATUSTYPEINDEX_MAGICAL_DEFENCE},
        {Define::ChangeMoveSpeed, ZKStatusData::STATUSTYPEINDEX_MOVE_SPEED},
        {Define::ChangeCritical, ZKStatusData::STATUSTYPEINDEX_CRITICAL_STRIKE},
        {Define::ChangeHPRecoveryRate, ZKStatusData::STATUSTYPEINDEX_REGENERATE_LIFE},
        {Define::ChangeMPRecoveryRate, ZKStatusData::STATUSTYPEINDEX_REGENERATE_MAGIC},
        {Define::ChangePhysicalDamage, ZKStatusData::STATUSTYPEINDEX_PHYSICAL_DAMAGE},
        {Define::ChangeMagicalDamage, ZKStatusData::STATUSTYPEINDEX_MAGICAL_DAMAGE},
        {Define::ChangeConcentration, ZKStatusData::STATUSTYPEINDEX_CONCENTRATION},
        {Define::ChangeAttackRange, ZKStatusData::STATUSTYPEINDEX_ATTACK_RANGE},
        {Define::ChangeIntelligence, -1},
        {Define::ChangeLucky, -1},
        {Define::ChangeFlee, -1},
        {Define::MaxControlCount, -1},
        {Define::Type(-1), -1},
        {Define::Type(99), -1},
    };
    for (const auto& [type, changed] : cases) {
        const int id = buffs.ApplyBasicBuff(type, Value::AddConstant, 5);
        const int percent = buffs.ApplyBasicBuff(type, Value::AddPercent, -3);
        const int none = buffs.ApplyBasicBuff(type, Value::StaticConstant, 9);
        // Looks through all stats, so a modifier that lands in a wrong one is found too. The 9
        // given as StaticConstant must not appear: the constant part stays 5 and doesn't become
        // 14.
        for (int stat = 0; stat < ZKStatusData::STATUSTYPEINDEX_END; ++stat) {
            EXPECT_EQ(buffs.sumOfAffectStat.Item(stat, 0), stat == changed ? 5 : 0) << type << " " << stat;
            EXPECT_EQ(buffs.sumOfAffectStat.Item(stat, 1), stat == changed ? -3 : 0) << type << " " << stat;
        }
        for (int each : {id, percent, none})
            buffs.RemoveBuff(each);
        EXPECT_EQ(buffs.sumOfAffectStat.Item(changed, 0), 0);
        EXPECT_FALSE(buffs.IsBuffActive(type));
    }
}
