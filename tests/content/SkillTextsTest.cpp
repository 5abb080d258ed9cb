/*
 * Checks the texts that describe skills: those of every champion in every language, those that
 * SkillNumbers makes from a skill written here, and the views that show them. The fixture sets up
 * the rooms and loads the resource tables before each test. The second test doesn't use the loaded
 * skills, so its expected texts stay the same when the game's figures change.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "RegisterRooms.h"
#include "data/ResourceInfoManager.h"
#include "data/SkillInfo.h"
#include "data/SkillNumbers.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/App.h"
#include "engine/scene/Template.h"
#include "support/Screen.h"
#include "ui/SkillRows.h"

struct SkillTextsTest : testing::Test {
    SkillTextsTest() {
        RegisterRooms();
        ZKBuildOptionDefine::useEncrypt = false;
        ResourceInfoManager::Singleton()->Initialize();
        ResourceInfoManager::Singleton()->StartLoadResourceInfo();
    }
    engine::App app{{.headless = true}};
};

TEST_F(SkillTextsTest, TellTheirNumbersInEveryLanguage) {
    const auto champions = static_cast<uint32_t>(ZKGlobalData::Singleton()->maxChamp);
    ASSERT_GE(champions, 21u);
    // Counts through the values of the enum, so it reaches the languages from Korean to Japanease
    // in the order of their declaration.
    for (int language = ZKLocalization::Korean; language <= ZKLocalization::Japanease; ++language) {
        ZKLocalization::SetLanguage(ZKLocalization::Locale(language));
        for (uint32_t champ = 1; champ <= champions; ++champ)
            for (int skill = 0; skill <= 4; ++skill) {
                // No-break spaces become plain ones, otherwise the searches for " 0 " and " + "
                // would miss them.
                const std::string text = engine::Replace(ZKHeroDataDefine::HeroSkillDesc(champ, skill), "\u00A0", " ");
                EXPECT_EQ(text.find(" 0 "), text.npos) << text;
                EXPECT_EQ(text.find('{'), text.npos) << "no level has such a figure: " << text;
                EXPECT_EQ(text.find("skillNumber"), text.npos) << text;
                // The text is cut at each line break and each "· ". The first piece is left out of
                // the check below.
                const std::vector<std::string> facts = engine::Split(engine::Replace(text, "· ", "\n"), '\n');
                // A digit must come before the first " + ". Without a " + " find gives npos and a
                // digit anywhere will do; without a digit the left side is npos, which is never
                // less, so the check fails.
                for (size_t i = 1; i < facts.size(); ++i)
                    EXPECT_LT(facts[i].find_first_of("0123456789"), facts[i].find(" + ")) << "it tells no figure";
                // Skill 0 has one or two lines, the others exactly three.
                const auto lines = std::ranges::count(text, '\n');
                EXPECT_TRUE(skill == 0 ? lines <= 1 : lines == 2) << text;
            }
    }
}

TEST_F(SkillTextsTest, FollowTheLevels) {
    ZKLocalization::SetLanguage(ZKLocalization::English);
    SkillInfo skills;
    SkillInfo::SpecialSkillInfo& skill = skills.specialSkillList.emplace_back();
    skill.skillType = "Agni_Skill1";
    // Two levels that differ only in their damage, so that "70 / 115.5" shows both values while
    // the equal ratio of 0.6 appears once, as 60%.
    for (const char* damage : {"70", "115.5"})
        skill.levelInfoList.push_back({.costMagicPoint = 60,
                                       .range = 7,
                                       .coolTime = 6.5f,
                                       .propertyInfoList = {{"damage", damage}, {"ratio", "0.6"}, {"less", "-20"}}});
    // In the second case -20 is told as 20%, without its sign, and range+range adds 7 and 7 to 14.
    // In the last one a name that nobody knows stays in braces, which is what the test above
    // searches for.
    const struct {
        const char *numbers, *text;
    } cases[] = {
        {"Magic damage, Power ratio%", "Magic damage 70 / 115.5 + 60% Ability Power"},
        {"Slow less; Range range+range", "Slow 20% · Range 14"},
        {"Stun stunTime", "Stun 1 s"},  // no data tell it, only the skill's class
        {"Stun nothing", "Stun {nothing} s"},
    };
    for (const auto& [numbers, text] : cases) {
        skill.numbers = numbers;
        EXPECT_EQ(engine::Replace(SkillNumbers(skills, 1), "\u00A0", " "),
                  std::string(text) + "\nMana 60 · Cooldown 6.5 s");
    }
    // What follows the bar moves to the last line, before mana and cooldown.
    skill.numbers = "Slow less | Range range";
    EXPECT_TRUE(
        engine::Replace(SkillNumbers(skills, 1), "\u00A0", " ").ends_with("%\nRange 7 · Mana 60 · Cooldown 6.5 s"));
    // The only special skill here answers to number 1. The joined texts are empty only if both
    // are.
    EXPECT_EQ(SkillNumbers(skills, 0) + SkillNumbers(skills, 2), "") << "it has neither";
}

/// All that doesn't fit into the window is reached with a finger.
TEST_F(SkillTextsTest, CanBeScrolled) {
    const struct {
        const char *layout, *list;
    } views[] = {{"Base/UI/Prefabs/Battle/SkillInfo", "Scroll View/Table"},
                 {"Lobby/SkillView", "Scroll View/List/Table"}};
    Screen screen{app};
    for (const auto& [layout, path] : views) {
        engine::Object* view = engine::Instantiate(layout, screen.root->object);
        view->SetVisible(true);
        const engine::Object* list = view->Find(path);
        ASSERT_TRUE(list) << path;
        FillSkillRows(list, 3);
        // The rows are filled in and a frame passes before the starting position is taken.
        screen.Frame();
        const float before = list->LocalPosition().y;
        screen.Down({0, -150});
        // The finger goes from -150 to 175 in steps of 25, which is 325 in all, and the list has
        // to follow by more than 100.
        for (float y = -150; y < 200; y += 25)
            screen.Move({0, y});
        screen.Up();
        EXPECT_GT(list->LocalPosition().y, before + 100) << layout;
        view->Destroy();
    }
}
