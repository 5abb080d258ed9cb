/*
 * Pins down the lookup functions for game data: enum names, the experience table, the rules for
 * raising skills and the conversion of times. The checks sit mostly at the edges, where a value is
 * just outside a table or a name differs in one letter's case.
 */
#include <gtest/gtest.h>

#include "data/EnumNames.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKSkillScriptDefine.h"
#include "data/ZKTimeDataDefine.h"

TEST(Definitions, DataNamesThemInTheirOwnLetters) {
    ZKGameDataDefine::EntityForm form;
    EXPECT_TRUE(FromName("SuperMinion_Upo_Red", form));
    EXPECT_EQ(form, ZKGameDataDefine::SuperMinion_Upo_Red);
    EXPECT_FALSE(FromName("superMinion_Upo_Red", form));
    EXPECT_EQ(NameOf(ZKBuffDefine::Stun), "Stun");
}

TEST(Definitions, ExperienceEndsWithTheTable) {
    // Index 14 is the last with a requirement; an index on either side of the table gives 0.
    EXPECT_EQ(ZKHeroDataDefine::GetRequiredExperience(14), 7940);
    EXPECT_EQ(ZKHeroDataDefine::GetRequiredExperience(15), 0);
    EXPECT_EQ(ZKHeroDataDefine::GetRequiredExperience(-1), 0);
}

TEST(Definitions, SkillPointsOpenLevels) {
    using Kind = ZKSkillScriptDefine::SkillLevelUpRestrictionType;
    // Each row holds the points in total, the level wanted and the verdict. A regular skill
    // reaches level 4 with 6 points but not with 5, while level 5 is refused even with 14.
    struct {
        Kind kind;
        int total, level;
        bool allowed;
    } cases[] = {
        {Kind::RegularSkill, 1, 3, true},   {Kind::RegularSkill, 5, 4, false}, {Kind::RegularSkill, 6, 4, true},
        {Kind::RegularSkill, 14, 5, false}, {Kind::FinalSkill, 5, 1, false},   {Kind::FinalSkill, 6, 1, true},
        {Kind::FinalSkill, 11, 2, false},   {Kind::FinalSkill, 12, 2, true},   {Kind::FinalSkill, 14, 3, false},
        {Kind::Invalid, 14, 1, false},
    };
    for (const auto& each : cases)
        EXPECT_EQ(ZKSkillScriptDefine::CheckSkillUpIsAvailable(each.kind, each.total, each.level), each.allowed)
            << each.total << " " << each.level;
}

TEST(Definitions, TimesInTheirUnits) {
    using Time = ZKTimeDataDefine;
    EXPECT_EQ(Time::ToTimeType("15FPS"), Time::TimeType::FPS15);
    // Case matters here: the small letters are not recognised, and the result falls back to
    // Second.
    EXPECT_EQ(Time::ToTimeType("30fps"), Time::TimeType::Second);
    // Six frames at 30 per second last 0.2 seconds.
    EXPECT_FLOAT_EQ(Time::GetTimeFromType(Time::TimeType::FPS30, 6), 0.2f);
    EXPECT_EQ(Time::GetTimeFromType(Time::TimeType::Invalid, 6), 0);
    EXPECT_EQ(Time::ToTimeValueSingle("Infinite"), Time::INFINITY_SINGLE);
    EXPECT_EQ(Time::ToTimeValueDouble("2.5"), 2.5);
}
