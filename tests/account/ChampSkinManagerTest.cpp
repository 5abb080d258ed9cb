/*
 * Checks the table of skins, which of them an account owns, and which one it has chosen for each
 * champion. The table comes from a small XML text; owned skins arrive as JSON, and choices are
 * kept in the settings under the account's usn. After a change of usn, BeginAccount has to be
 * called before the lists and choices are those of the new account.
 */
#include "account/ChampSkinManager.h"

#include <gtest/gtest.h>

#include "account/MyInfo.h"
#include "account/RegisterAccount.h"
#include "data/UserInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Json.h"
#include "engine/system/Settings.h"
#include "support/TestContent.h"

/// Champion 1 has three skins, champion 2 one.
struct ChampSkinManagerTest : testing::Test {
    // The member content is built before this body runs, so the table is already there. It is
    // plain XML, hence no encryption.
    ChampSkinManagerTest() {
        RegisterAccount();
        ZKBuildOptionDefine::useEncrypt = false;
        ZKGlobalData::Singleton()->maxChamp = 2;
        MyInfo::Singleton()->user->usn = 1234;
    }

    TestContent content{{"Base/DataScript/ChampSkinData.xml",
                         R"(<ArrayOfChampSkinData>
                              <ChampSkinData><code>67174400</code><illustName>Plain</illustName></ChampSkinData>
                              <ChampSkinData><code>67239936</code></ChampSkinData>
                              <ChampSkinData><code>67174401</code><illustName>Snow</illustName>
                                <illustPos2><x>0.25</x><y>0.5</y></illustPos2></ChampSkinData>
                              <ChampSkinData><code>67174402</code></ChampSkinData>
                            </ArrayOfChampSkinData>)"}};
};

TEST_F(ChampSkinManagerTest, SkinsAreNumberedByTheirPlaceInTheTable) {
    const ChampSkinManager& skins = *ChampSkinManager::Singleton();
    ASSERT_TRUE(skins.GetSkinData(1, 1));
    // Snow stands in the third row but is skin 1, because only rows of the same champion are
    // counted; the row between belongs to champion 2.
    EXPECT_EQ(skins.GetSkinData(1, 1)->illustName, "Snow");
    EXPECT_EQ(skins.GetSkinData(1, 1)->illustPos2, engine::Vector2(0.25f, 0.5f));
    EXPECT_TRUE(skins.GetSkinData(2, 0));
    // One past the last skin, a negative number, and a champion without rows.
    for (const auto& [champ, skin] : {std::pair{1u, 3}, {1u, -1}, {2u, 1}, {3u, 0}})
        EXPECT_FALSE(skins.GetSkinData(champ, skin)) << champ << " " << skin;
}

TEST_F(ChampSkinManagerTest, TheServerOnlyAddsSkinsThatExist) {
    ChampSkinManager& skins = *ChampSkinManager::Singleton();
    EXPECT_EQ(*skins.GetEnabledSkinList(1), (std::vector<bool>{true, false, false}));
    EXPECT_TRUE(skins.SetSkin(*engine::Json::Parse(R"({"champid":"1","skinid":"0,2"})")));
    // One bad entry rejects the whole message: skin 1 exists, but 1,3 and 1,x leave it locked, as
    // the list below shows. Skin 0 is owned from the start.
    for (const char* info : {R"({"champid":1,"skinid":"1,3"})", R"({"champid":1,"skinid":"1,x"})",
                             R"({"champid":1,"skinid":""})", R"({"champid":99,"skinid":"0"})", "{}"})
        EXPECT_FALSE(skins.SetSkin(*engine::Json::Parse(info))) << info;
    EXPECT_EQ(*skins.GetEnabledSkinList(1), (std::vector<bool>{true, false, true}));
    EXPECT_FALSE(skins.GetEnabledSkinList(99));
}

TEST_F(ChampSkinManagerTest, EveryAccountHasItsOwn) {
    ChampSkinManager& skins = *ChampSkinManager::Singleton();
    skins.SetSkin(*engine::Json::Parse(R"({"champid":1,"skinid":2})"));
    skins.SetSelectedSkin(1, 2);
    MyInfo::Singleton()->user->usn = 5;
    // The new account starts with skin 0 alone, owned and chosen. Going back to 1234 below brings
    // its choice of 2 back.
    skins.BeginAccount();
    EXPECT_EQ(*skins.GetEnabledSkinList(1), (std::vector<bool>{true, false, false}));
    EXPECT_EQ(skins.GetSelectedSkin(1), 0);
    MyInfo::Singleton()->user->usn = 1234;
    skins.BeginAccount();
    EXPECT_EQ(skins.GetSelectedSkin(1), 2);
}

TEST_F(ChampSkinManagerTest, TheChoiceIsKeptForTheAccount) {
    // The key is made of the usn and the champion, and the value is the skin.
    engine::Settings::SetInt("1234_skin2", 0);
    engine::Settings::SetInt("1234_skin1", 2);
    ChampSkinManager& skins = *ChampSkinManager::Singleton();
    EXPECT_EQ(skins.GetSelectedSkin(1), 2);
    // Deleted behind the manager's back, so that a needless write of the same choice would show up
    // as a new key.
    engine::Settings::Delete("1234_skin1");
    skins.SetSelectedSkin(1, 2);
    EXPECT_FALSE(engine::Settings::Has("1234_skin1")) << "nothing has changed";
    skins.SetSelectedSkin(1, 1);
    EXPECT_EQ(skins.GetSelectedSkin(1), 1);
    // A fresh manager has nothing in memory, so the 1 must come from the settings.
    EXPECT_EQ(ChampSkinManager().GetSelectedSkin(1), 1);
}
