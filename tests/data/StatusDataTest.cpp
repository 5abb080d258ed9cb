/*
 * Checks how ZKStatusData keeps, limits, sums and prints stats. Each stat has two parts, a
 * constant and a percent, which the getters of real values join. Setters limit what they store;
 * adders and the sum operators do not, so a part can lie outside its range until its joined value
 * is read.
 */
#include <gtest/gtest.h>

#include "data/ZKLocalization.h"
#include "data/ZKStatusData.h"
#include "engine/base/Ref.h"

using Stats = ZKStatusData;

static constexpr int Constant = Stats::VALUETYPE_CONSTANT, Percent = Stats::VALUETYPE_PERCENT;

TEST(StatusData, SettersClampAndAddersDoNotUntilTheValueIsRead) {
    Stats stats;
    stats.SetLife(Constant, 2e9f);
    EXPECT_EQ(stats.StatusLifeReal(Constant), 1e9f);
    stats.SetAttackSpeed(Percent, -80);
    EXPECT_EQ(stats.StatusAttackSpeed(Percent), -50);
    // The limits differ by stat and part: this percent is held to 0, while that of the attack
    // speed may go down to -50.
    stats.SetConcentration(Percent, 30);
    EXPECT_EQ(stats.StatusConcentrationReal(Percent), 0);
    stats.SetHpSteal(Constant, 5000);
    EXPECT_EQ(stats.HpStealInt(), 5000);

    stats = {};
    stats.AddAttackSpeed(Constant, 12);
    stats.SetPhysicalPenetration(Constant, 5);
    stats.AddPhysicalDefence(Constant, -20000);
    EXPECT_EQ(stats.PhysicalPenetrationReal(), 5);
    EXPECT_EQ(stats.StatusAttackSpeedReal(Constant), 12);
    // This read holds 12 to the limit of 10 and also writes the 10 back, so the getter changes the
    // object. The defence keeps its -20000, since only the stat that is read is touched.
    EXPECT_EQ(stats.AttackSpeedReal(), 10);
    EXPECT_EQ(stats.StatusAttackSpeedReal(Constant), 10);
    EXPECT_EQ(stats.StatusPhysicalDefence(Constant), -20000) << "reading one stat leaves the others alone";
}

TEST(StatusData, RealValuesRaiseTheConstantByThePercent) {
    Stats stats;
    stats.SetAttackSpeed(Constant, 1.25f);
    stats.SetAttackSpeed(Percent, 40);
    // The percent is a share of the constant: 1.25 * (1 + 0.4) = 1.75.
    EXPECT_FLOAT_EQ(stats.AttackSpeedReal(), 1.75f);
    stats.SetLife(Constant, 100);
    stats.SetLife(Percent, -100);
    EXPECT_EQ(stats.LifeReal(), 0);
    stats.SetConcentration(Constant, 50);
    EXPECT_FLOAT_EQ(stats.GetStatusReal(Stats::STATUSTYPEINDEX_CONCENTRATION), 0.4f);
    stats.SetSenseEnemyRange(Constant, 7.9f);
    // The range is cut to the whole number 7 and then squared, so despite the method's name 49 is
    // no root.
    EXPECT_EQ(stats.SenseEnemyRangeSqrt(), 49);
    stats.SetMagic(Constant, 312.7f);
    EXPECT_EQ(stats.MagicReal(), 312.7f);
    EXPECT_EQ(stats.Item(Stats::STATUSTYPEINDEX_MAGIC, Constant), 312);
}

TEST(StatusData, RewardsGrowByConstantAndPercent) {
    Stats stats;
    EXPECT_EQ(stats.ExtraExperienceInt(100), 100);
    EXPECT_EQ(stats.ExtraInPlayMoney(100), 100);
    stats.SetExtraExperience(Constant, 5);
    stats.SetExtraExperience(Percent, 20);
    // 100 + 5 + 20 percent of 100. The constant is not raised by the percent, which would give
    // 126.
    EXPECT_EQ(stats.ExtraExperienceInt(100), 125);
    stats.AddExtraExperience(Percent, 980);
    EXPECT_EQ(stats.GetStatusInt(Stats::STATUSTYPEINDEX_EXTRA_EXPERIENCE), 1000);
    EXPECT_EQ(stats.ExtraExperienceInt(100), 605) << "the percent is held to 500 when a reward is counted";
}

TEST(StatusData, SumsCoverEveryPartAndNeverClamp) {
    Stats a, b;
    for (int index = 0; index < Stats::STATUSTYPEINDEX_END; ++index)
        for (int part : {Constant, Percent}) {
            a.AddStatus(index, part, static_cast<float>(index + part));
            b.AddStatus(index, part, 2);
        }
    Stats sum = a + b, difference = a - b;
    // Add changes a in place, so the sum and the difference have to be made before it. Half of b's
    // 2 is 1.
    a.Add(b, 0.5f);
    auto copy = sum.Clone();
    for (int index = 0; index < Stats::STATUSTYPEINDEX_END; ++index)
        for (int part : {Constant, Percent}) {
            auto own = static_cast<float>(index + part);
            EXPECT_EQ(copy->Item(index)[part], own + 2);
            EXPECT_EQ(difference.Item(index)[part], own - 2);
            EXPECT_EQ(a.Item(index)[part], own + 1);
        }
    Stats rich;
    rich.SetLife(Constant, 8e8f);
    Stats richer = rich + rich;
    EXPECT_EQ(richer.StatusLifeReal(Constant), 1.6e9f);
    EXPECT_EQ(richer.LifeReal(), 1e9f);
}

TEST(StatusData, IndexesOutsideAreIgnored) {
    Stats stats;
    for (int index : {-1, static_cast<int>(Stats::STATUSTYPEINDEX_END)}) {
        stats.SetStatus(index, 0, 5);
        stats.AddStatus(index, 0, 5);
        EXPECT_EQ(stats.GetStatusReal(index), 0);
        EXPECT_EQ(stats.Item(index), nullptr);
        EXPECT_EQ(stats.GetStringForChamp(index), "");
        EXPECT_EQ(Stats::GetStringForItem(index, 1), "");
    }
    // A part is an index of 0 or 1. Its neighbours on both sides must be ignored when written and
    // give 0 when read.
    for (int part : {-1, 2}) {
        stats.SetLife(part, 5);
        stats.AddLife(part, 5);
        EXPECT_EQ(stats.StatusLife(part), 0);
    }
    EXPECT_EQ(stats.LifeReal(), 0);
}

TEST(StatusData, Texts) {
    struct {
        int index;
        float value;
        const char *champ, *item;
    } cases[] = {
        {Stats::STATUSTYPEINDEX_LIFE, 1234.56f, "1234.6", "1234.6"},
        {Stats::STATUSTYPEINDEX_REGENERATE_LIFE, 1.25f, "1.25", "1.25"},
        {Stats::STATUSTYPEINDEX_MAGICAL_DEFENCE, 0.5f, ".5", "0.5"},
        {Stats::STATUSTYPEINDEX_MAGICAL_DEFENCE, 25.44f, "25.4", "25.4"},
        {Stats::STATUSTYPEINDEX_CRITICAL_STRIKE, 12.5f, "12.5%", "12.5%"},
        {Stats::STATUSTYPEINDEX_ATTACK_SPEED, 0.864f, "0.864", "0.86%"},
        {Stats::STATUSTYPEINDEX_ATTACK_SPEED, 20, "20", "20%"},
        {Stats::STATUSTYPEINDEX_SENSE_ENEMY_RANGE, 7.9f, "7", "7.9"},
        {Stats::STATUSTYPEINDEX_RECALL, 3, "3%", "3%"},
    };
    // The two forms differ in more than digits: an attack speed of 0.864 stays 0.864 for a champ
    // but is 0.86% for an item, 0.5 loses its zero for a champ, and a range of 7.9 is cut to 7
    // there.
    for (const auto& each : cases) {
        EXPECT_EQ(Stats::GetStringForChamp(each.index, each.value), each.champ) << each.index;
        EXPECT_EQ(Stats::GetStringForItem(each.index, each.value), each.item) << each.index;
    }
    Stats stats;
    stats.SetConcentration(Constant, 50);
    EXPECT_EQ(stats.GetStringForChamp(Stats::STATUSTYPEINDEX_CONCENTRATION), "40%");

    ZKLocalization::Singleton()->Load("status0 = Life");
    // Only status0 has been given a text, so the second line falls back to its key.
    EXPECT_TRUE(stats.ToString().starts_with("Life : 0\nstatus1 : 0\n")) << stats.ToString();
    engine::DropSingles();
}
