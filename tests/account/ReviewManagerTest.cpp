/*
 * Checks when a player is asked for a review: matches are counted for each kind, in two level
 * tiers, and the state is kept as one text in the settings. The manager is a singleton, so each
 * test first deletes that text and loads again, which drops what an earlier test left.
 */
#include "account/ReviewManager.h"

#include "engine/scene/Object.h"
#include "engine/system/Settings.h"
#include "support/CommandsTest.h"

struct ReviewManagerTest : CommandsTest {
    static constexpr auto Practice = ReviewManager::Practice, PVP = ReviewManager::PVP,
                          Campaign = ReviewManager::Campaign;

    ReviewManager& reviews = *ReviewManager::Singletone();

    ReviewManagerTest() {
        engine::Settings::Delete("CheckReview");
        reviews.Load();
    }
    /// After how many matches the question is due; 0: not within ten.
    int MatchesUntilDue(ReviewManager::CheckType type) {
        for (int i = 1; i <= 10; ++i)
            if (reviews.CheckReview(type)) return i;
        return 0;
    }
    int Tier() const { return reviews.checkInfo.checkLevel; }
};

TEST_F(ReviewManagerTest, AsksInTwoTiers) {
    me.user->level = 9;
    EXPECT_EQ(MatchesUntilDue(PVP), 0);
    EXPECT_FALSE(engine::Settings::Has("CheckReview"));
    me.user->level = 10;
    EXPECT_EQ(MatchesUntilDue(Campaign), 5);
    EXPECT_EQ(MatchesUntilDue(Campaign), 0) << "once in a tier";
    reviews.CancelReview();
    EXPECT_EQ(Tier(), 10);
    // PVP and Practice each come due at their second match, so one kind coming due does not use up
    // the other.
    EXPECT_EQ(MatchesUntilDue(PVP), 2);
    EXPECT_EQ(MatchesUntilDue(Practice), 2);
    reviews.CancelReview();
    EXPECT_EQ(Tier(), 19);
    EXPECT_EQ(MatchesUntilDue(PVP), 0);
    me.user->level = 20;
    reviews.CheckReview(PVP);
    EXPECT_EQ(Tier(), 20);
    EXPECT_EQ(reviews.checkInfo.pvp, 1);
    reviews.Load();
    EXPECT_EQ(reviews.checkInfo.pvp, 1) << "it is kept on the device";
    // One match was counted before the reload and two are needed, so the first call is already
    // due.
    EXPECT_EQ(MatchesUntilDue(PVP), 1);
    reviews.ConfirmReview();
    EXPECT_EQ(MatchesUntilDue(Practice), 0);
    reviews.checkInfo = {.checkLevel = 29};
    EXPECT_EQ(MatchesUntilDue(Practice), 0);
}

TEST_F(ReviewManagerTest, TheBackKeyDeclines) {
    EXPECT_FALSE(reviews.OnClickBack());
    reviews.popup = engine::Object::Make("ReviewPopup");
    EXPECT_TRUE(reviews.OnClickBack());
    EXPECT_FALSE(reviews.popup);
    // Three numbers, letters, and an empty fourth number each load as tier 0.
    for (const char* damaged : {"10,1,2", "a,b,c,d", "10,1,2,"}) {
        engine::Settings::SetText("CheckReview", damaged);
        reviews.Load();
        EXPECT_EQ(Tier(), 0) << damaged;
    }
}
