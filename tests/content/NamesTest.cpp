/*
 * Goes through five languages and checks that keys for the same thing give the same text, and that
 * no second name for it occurs anywhere in the language's file. Each row of `same` is measured
 * against its first key.
 */
#include <gtest/gtest.h>

#include <vector>

#include "data/EnumNames.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKLocalization.h"
#include "data/ZKResourceInfoDefine.h"
#include "engine/scene/App.h"

// One thing has one name, whatever screen speaks of it.
TEST(Names, AgreeInEveryLanguage) {
    const engine::App app{{.headless = true}};
    ZKBuildOptionDefine::useEncrypt = false;
    const std::vector<const char*> same[] = {
        {"Map1", "quick_arena"},
        {"Map2", "quick_bridge"},
        {"Arena", "lobby_arena", "SO_Arena", "Rank16", "Quest23"},
        {"champshop_title", "lobby_champshop", "event_champshop", "event_name0"},
        {"achieve_title", "lobby_achieve", "SO_Achievement"},
        {"option_pad", "setting_joypad"},
    };
    const struct {
        ZKLocalization::Locale language;
        std::vector<const char*> otherNames;  // of what already has one
    } languages[] = {
        {ZKLocalization::English, {"tower", "Tower", "of calling", "Feats"}},
        {ZKLocalization::Korean, {"타워", "투기장"}},
        {ZKLocalization::Japanease, {"タワー", "闘技場", "チャンピオン", "キャンペーン", "魂石"}},
        {ZKLocalization::Chinese, {"大桥"}},
        {ZKLocalization::ChineseTW, {"大橋"}},
    };
    for (const auto& [language, otherNames] : languages) {
        ZKLocalization::SetLanguage(language);
        for (const auto& keys : same)
            for (const char* key : keys)
                EXPECT_EQ(ZKLocalization::getString(key), ZKLocalization::getString(keys[0])) << key;
        // If every key gave the same text, all comparisons above would hold; this one would not.
        EXPECT_NE(ZKLocalization::getString("Map1"), ZKLocalization::getString("Arena"));
        // A file that can't be read becomes an empty text, which must fail here because no other
        // name would ever be found in it.
        const std::string texts = ZKResourceInfoDefine::ReadText(std::string(NameOf(language))).value_or("");
        EXPECT_FALSE(texts.empty());
        // Case counts in this search, so "tower" and "Tower" are both listed. A failure shows 60
        // bytes from the place of the find.
        for (const char* name : otherNames)
            EXPECT_EQ(texts.find(name), texts.npos) << texts.substr(std::min(texts.find(name), texts.size()), 60);
    }
}
