/*
 * Checks the content files that the game loads at run time: the texts of five languages, the names
 * of the stats, the enciphered copies and the word lists of the chat filter. The tests read
 * through ZKResourceInfoDefine, ZKLocalization and ZKUtility, so a failure can lie in a file as
 * well as in the code that reads it. The first test splits the language files by itself, which
 * lets it see doubled keys and odd lines. The language and useEncrypt are static settings that the
 * tests change as they go.
 */
#include <gtest/gtest.h>

#include <map>

#include "data/EnumNames.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "data/ZKResourceInfoDefine.h"
#include "data/ZKUtility.h"
#include "engine/base/Text.h"
#include "engine/scene/App.h"

using engine::ToText;

// The texts that the game is shipped with, as the build has made them.
struct ShippedTextsTest : testing::Test {
    engine::App app{{.headless = true}};
    static constexpr ZKLocalization::Locale languages[] = {ZKLocalization::Korean, ZKLocalization::English,
                                                           ZKLocalization::Chinese, ZKLocalization::ChineseTW,
                                                           ZKLocalization::Japanease};

    /// Texts by key, with the problems of the file told by the way.
    static std::map<std::string, std::string> Texts(ZKLocalization::Locale language) {
        const std::string name(NameOf(language));
        std::map<std::string, std::string> texts;
        // A file that cannot be read counts as an empty one. The key comparison then reports all
        // its keys as lacking.
        for (const std::string& line : engine::Lines(ZKResourceInfoDefine::ReadText(name).value_or(""))) {
            if (line.empty() || line.starts_with("//")) continue;
            const std::vector<std::string> pieces = engine::Split(line, '=');
            EXPECT_EQ(pieces.size(), 2u) << name << ": a line is key=text: " << line;
            EXPECT_TRUE(texts.emplace(pieces[0], pieces.back()).second) << name << " has " << pieces[0] << " twice";
        }
        return texts;
    }
};

TEST_F(ShippedTextsTest, AllLanguagesHaveTheSameKeys) {
    std::map<std::string, std::string> all;
    // merge leaves a key alone that is already there, so a failure below quotes the text of the
    // first language that has the key.
    for (const auto language : languages)
        all.merge(Texts(language));
    EXPECT_FALSE(all.empty());
    for (const auto language : languages) {
        const auto texts = Texts(language);
        for (const auto& [key, text] : all)
            EXPECT_TRUE(texts.contains(key)) << NameOf(language) << " lacks " << key << " (" << text << ")";
    }
}

TEST_F(ShippedTextsTest, EveryStatHasAName) {
    for (const auto language : languages) {
        ZKLocalization::SetLanguage(language);
        for (int stat = 0; stat < 21; ++stat)
            EXPECT_TRUE(ZKLocalization::Contains("status" + ToText(stat))) << NameOf(language) << stat;
    }
}

TEST_F(ShippedTextsTest, EncipheredCopiesHoldTheSame) {
    for (const char* name : {"Korean", "Japanease", "Filters", "Filters_nickname"}) {
        ZKBuildOptionDefine::useEncrypt = false;
        const auto plain = ZKResourceInfoDefine::ReadText(name);
        ZKBuildOptionDefine::useEncrypt = true;
        // Without this, two failed reads would compare equal below.
        ASSERT_TRUE(plain && !plain->empty()) << name;
        EXPECT_EQ(ZKResourceInfoDefine::ReadText(name), plain) << name;
    }
}

TEST_F(ShippedTextsTest, WordListsLeaveOrdinaryWordsAlone) {
    for (const char* fine : {"class assassin", "cocktail", "shipment", "hello", "시발점", "안녕하세요", "赵云加油",
                             "趙雲が好き", "BIGMAN"}) {
        EXPECT_EQ(ZKUtility::ChatFilter(fine), fine);
        EXPECT_FALSE(ZKUtility::ContainsDirtyWord(fine)) << fine;
    }
    // Three asterisks stand for the seven letters of the word, so the mask does not keep its
    // length. The text around it stays.
    EXPECT_EQ(ZKUtility::ChatFilter("you bastard!"), "you ***!");
    EXPECT_TRUE(ZKUtility::ContainsDirtyWord("Admin01"));
}
