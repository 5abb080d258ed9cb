/*
 * Loads the result scene with made-up match results and checks its layout, its numbers, the way
 * back to the lobby and the counts kept for the review. ResultStand writes into the one shared
 * GameInfo result, and Show then loads the scene that presents it. Changes to the result therefore
 * belong between Set and Show.
 */
#include "account/MyInfo.h"
#include "account/ReviewManager.h"
#include "data/GameInfo.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Log.h"
#include "lobby/LobbyStand.h"
#include "lobby/ResultManager.h"
#include "lobby/UILevelUpPopup.h"
#include "support/LayoutFaults.h"

using Mode = GameInfo::Mode;

namespace {

struct ResultStand : LobbyStand {
    explicit ResultStand(ZKLocalization::Locale language = ZKLocalization::English) : LobbyStand(language) {
        ZKGlobalData::Singleton()->isStartedFromIntro = true;
        Set(3, 3, GameInfo::Result::Win);
    }

    // Slots 0 to 2 are the blue team and 3 to 5 the red one; blue and red say how many of the
    // three are taken. A taken slot has champion 3 * slot + 2, an empty one 0, so Set(1, 2, ...)
    // gives 2, 0, 0, 11, 14, 0. Names, scores and icons are filled in even for empty slots.
    GameInfo::Result& Set(int blue, int red, int victory) {
        // Short and long names, a colour code in brackets and Hangul, so the labels meet different
        // kinds of text.
        static constexpr const char* names[] = {"Me", "Bartholomew2", "Ann", "[FF0000]Eve", "한국사람", "AI"};
        GameInfo::Result& result = GameInfo::Singleton()->result;
        result.victory = victory;
        result.gameTime = 309;
        result.blueTeamScore = "18 / 11 / 24", result.redTeamScore = "11 / 18 / 9";
        result.rewardExp = 120, result.rewardGold = 1350, result.boostGold = 675;
        result.currentExp = 520, result.currentNExp = 1500;
        for (size_t slot = 0; slot < 6; ++slot) {
            const int place = static_cast<int>(slot % 3);
            result.champId[slot] = place < (slot < 3 ? blue : red) ? static_cast<uint32_t>(3 * slot + 2) : 0;
            result.userIcon[slot] = slot == 5 ? 0 : static_cast<int>(slot) + 1;
            result.userName[slot] = names[slot];
            result.userScore[slot] = "12 / 10 / 14";
        }
        return result;
    }
    // Loads the scene anew, so callers take the returned reference again after another call.
    ResultManager& Show(float seconds = 0.5f) {
        engine::LoadScene("Result");
        Run(seconds);
        return *engine::FindObject("ResultManager")->Get<ResultManager>();
    }
};

}  // namespace

TEST(Result, LooksWellInAllLanguages) {
    const char* folder = std::getenv("SHOTS");
    std::string missing;
    for (int language = ZKLocalization::Korean; language <= ZKLocalization::Japanease; ++language) {
        ResultStand stand(static_cast<ZKLocalization::Locale>(language));
        // Keeps entries at Warning and at levels with a smaller value. The hook holds missing by
        // reference, so the string lives outside the loop and gathers the texts of all languages.
        engine::Log::SetHook([&missing](const engine::LogEntry& entry) {
            if (entry.level <= engine::LogLevel::Warning) missing += entry.text + "\n";
        });
        for (const int width : {1280, 960, 1600}) {
            stand.app.SetSize(width, 720);
            const int players = width == 1280 ? 3 : width == 960 ? 2 : 1;
            stand.Set(players, players, width == 960 ? GameInfo::Result::Lose : GameInfo::Result::Win);
            const ResultManager& screen = stand.Show();
            const std::string name = "Result" + ZKLocalization::LocaleString() + "-" + std::to_string(width);
            EXPECT_EQ(LayoutFaults(screen.object->Parent()), "") << name;
            if (folder) engine::Shot(std::string(folder) + "/" + name + ".png", width, 720);
        }
        // Taken off while the stand still exists, so messages from its teardown are not gathered.
        engine::Log::SetHook({});
    }
    EXPECT_EQ(missing, "");
}

TEST(Result, ShowsWhatHasBeenGained) {
    ResultStand stand;
    MyInfo& me = *MyInfo::Singleton();
    me.exp = 750, me.nexp = 1500;
    ResultManager& screen = stand.Show();
    // 309 s are 5 * 60 + 9. From an hour on the format gains a place: 3909 s are 3600 + 5 * 60 +
    // 9, expected below as 1:05:09.
    EXPECT_EQ(screen.timeLabel->text, "05:09");
    EXPECT_EQ(screen.coinPlus->text, "+1,350");
    // Set gives a boost for gold but none for experience, so one of the two marks shows and the
    // other stays hidden.
    EXPECT_TRUE(screen.coinPlus->object->Child(0)->Visible());
    EXPECT_FALSE(screen.expPlus->object->Child(0)->Visible());
    EXPECT_FLOAT_EQ(screen.expPlus->object->LocalPosition().x, 200);
    // A panel stands 80 further left for each player beyond the first: three give -160, and below
    // two give -80 and one gives 0.
    EXPECT_EQ(screen.BluePanel->LocalPosition().x, -160);
    EXPECT_EQ(screen.userIcon[5]->sprite, "AI");

    GameInfo::Result& result = stand.Set(1, 2, GameInfo::Result::Draw);
    result.isLevelup = true;
    result.gameTime = 3909;
    ResultManager& next = stand.Show();
    EXPECT_EQ(next.timeLabel->text, "1:05:09");
    EXPECT_EQ(next.titleSprite->sprite, "Ui_icon_defeat-EN");
    EXPECT_FALSE(next.curExp->object->Visible());
    EXPECT_EQ(next.BluePanel->LocalPosition().x, 0);
    EXPECT_EQ(next.RedPanel->LocalPosition().x, -80);
    next.OnClickBack();  // the new level is being told
    stand.Run(5);
    stand.Keep("ResultLevelUp");
    // This click still belongs to the level popup and leaves the scene in place; the next one
    // leads to the lobby.
    next.OnClickBack();
    EXPECT_EQ(engine::Scene::Current()->name, "Result");
    next.OnClickBack();
    stand.Run(0.2f);
    EXPECT_EQ(engine::Scene::Current()->name, "Lobby2020");
}

TEST(Result, OnlyMatchesAgainstOthersThatWereNotLostCountForTheReview) {
    ResultStand stand;
    const ReviewManager::CheckInfo& count = ReviewManager::Singletone()->checkInfo;
    static constexpr struct {
        Mode mode;
        int victory, practice, pvp;
    } cases[] = {{Mode::Custom, 1, 0, 0},      {Mode::PvE, 1, 0, 0},       {Mode::NormalMatch, -1, 0, 0},
                 {Mode::NormalMatch, 0, 1, 0}, {Mode::RankMatch, 1, 1, 1}, {Mode::RankMatch, -1, 1, 1}};
    // The expected values are running totals, since one stand serves all rows. A normal match with
    // victory 0 raises practice, the ranked win raises pvp, and the ranked loss adds nothing, so
    // its row repeats 1 and 1.
    for (const auto& each : cases) {
        GameInfo::Singleton()->mode = each.mode;
        stand.Set(1, 1, each.victory);
        stand.Show(0.05f);
        EXPECT_EQ(count.practice, each.practice);
        EXPECT_EQ(count.pvp, each.pvp);
    }
}
