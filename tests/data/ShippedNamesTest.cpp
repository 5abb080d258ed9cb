/*
 * Builds the names that the shipped lists can propose, each family name with each given name of
 * the boys and of the girls, and checks their width, their words and that none comes up twice. It
 * also checks that both terms texts have some length.
 */
#include <gtest/gtest.h>

#include <set>

#include "data/ZKResourceInfoDefine.h"
#include "data/ZKUtility.h"
#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "engine/scene/App.h"
#include "engine/scene/Resources.h"

// Names that the game proposes must pass its own rules.
TEST(ShippedNames, FitAndAreClean) {
    engine::App app{{.headless = true}};
    const auto names = engine::Json::Parse(ZKResourceInfoDefine::ReadText("NameData").value_or(""));
    ASSERT_TRUE(names);
    for (const char* list : {"boy", "girl"}) {
        std::set<std::string> all;
        for (const engine::Json& family : (*names)["family"].Elements())
            for (const engine::Json& given : (*names)[list].Elements()) {
                const std::string name = family.Text() + given.Text();
                const int width = engine::CharCount(name);
                EXPECT_TRUE(width >= 4 && width <= 16) << name;
                EXPECT_FALSE(ZKUtility::ContainsDirtyWord(name)) << name;
                all.insert(name);
            }
        // Equal names fall together in the set, so two pairings with the same result would leave
        // fewer than 2500.
        EXPECT_EQ(all.size(), 2500u) << list;
    }
    for (const char* terms : {"Base/DataScript/Terms1", "Base/DataScript/Terms2"})
        EXPECT_GT(engine::Resources::Text(terms).value_or("").size(), 200u) << terms;
}
