/*
 * Speaks to a test server through its commands, without a screen, and checks which rivals the
 * arena offers after won, lost and abandoned fights, and what Upgrade() restores. Offer() chooses
 * from the current list, Begin() opens a game against that rival, and Fight() opens one and
 * reports its result. They work on one server database, to which the tests also write directly.
 */
#include "Guest.h"

#include <cstdlib>

#include "RegisterRooms.h"
#include "data/ResourceInfoManager.h"
#include "engine/scene/App.h"
#include "server/Upgrade.h"

using engine::Json;

namespace {

/// Somebody with three champions of level 20.
struct ArenaCommands : testing::Test {
    ArenaCommands() {
        RegisterRooms();
        ResourceInfoManager::Singleton()->Initialize();
        ResourceInfoManager::Singleton()->StartLoadResourceInfo();
        for (uint32_t id = 1; id <= 3; ++id) {
            Champion champion{.usn = static_cast<uint32_t>(usn), .id = id, .grade = 1, .level = 20};
            server.database.Save(champion);
        }
        EXPECT_EQ(guest.CodeOf("colosseum_def_set", {{"team", team}}), 200);
    }

    /// The one on offer whose level is nearest to that.
    Json Offer(int level) {
        const Json offers = guest.Ask("colosseum_list");
        EXPECT_EQ(offers["colosseum"].Size(), 3u);
        // Empty at first, so the first offer is taken whatever its level; on a tie the earlier one
        // stays.
        Json found;
        for (const Json& each : offers["colosseum"].Elements())
            if (found.IsNone() || Away(each, level) < Away(found, level)) found = each;
        return found;
    }
    static int64_t Away(const Json& opponent, int level) { return std::abs(opponent["lv"].Integer() - level); }

    /// The game's number, or -2.
    std::string Begin(const Json& opponent) {
        auto account = *server.database.Find<Account>(usn);
        // Puts one fight back before the start, so that a series like the nine victories below
        // doesn't run out of them.
        account.arenaLeft = 1;
        server.database.Save(account);
        // The start has to name the rival's formation, so the server is asked for it just before.
        const Json other = guest.Ask("colosseum_info", {{"fusn", 0}, {"usn", opponent["usn"].Integer()}});
        const Json game =
            guest.Ask("game_colosseum_start",
                      {{"team", team}, {"fusn", opponent["usn"].ToText()}, {"defteam", other["slot"].Text()}});
        return game["gameid"].Text();
    }
    void Fight(const Json& opponent, bool isWon) {
        EXPECT_EQ(guest.CodeOf("game_colosseum_finish", {{"gameid", Begin(opponent)},
                                                         {"clear", isWon ? "1" : "0"},
                                                         {"playtime", "30"},
                                                         {"team", "1,1,1"},
                                                         {"defteam", "0,0"}}),
                  200);
    }

    static constexpr const char* team = "2:1,5:2,8:3";
    // The order of these members matters: the server exists before the guest who uses it, and usn
    // is parsed from the guest's own text. The constructor's body needs all of them.
    engine::App app{{.headless = true}};
    TestServer server;
    Guest guest{server};
    const int usn = engine::IntOr(guest.usn);
};

}  // namespace

TEST_F(ArenaCommands, OneOfThoseOnOfferIsAMatch) {
    EXPECT_LE(Away(Offer(20), 20), 1);
    // Defeats by 20, 18 and 16 lower the expected level by 2 each, to 14; the nine victories over
    // 14 to 22 then raise it by 1 each, to 23.
    for (int defeat = 0; defeat < 3; ++defeat)
        Fight(Offer(20 - 2 * defeat), false);
    EXPECT_LE(Away(Offer(14), 14), 1) << "he has met too strong ones";
    for (int victory = 0; victory < 9; ++victory)
        Fight(Offer(14 + victory), true);
    EXPECT_LE(Away(Offer(23), 23), 1);
    const Json strongest = Json::Object({{"usn", 101}});
    EXPECT_EQ(Begin(strongest), "-2") << "nobody picks his place";
    // Having no WHERE, this sets the offers of all players; rival 101 now counts as offered, and
    // the same start that gave -2 goes through.
    server.database.Run("UPDATE arena SET offers = '101,'");
    Fight(strongest, false);
    EXPECT_LE(Away(Offer(23), 23), 1) << "who lost to the best has learnt nothing";
}

TEST_F(ArenaCommands, WhoLeavesAFightHasLostIt) {
    // These games are never finished. The third has no later start behind it either, so it must
    // count as lost by the time the next list is asked for.
    for (int defeat = 0; defeat < 3; ++defeat)
        Begin(Offer(20 - 2 * defeat));
    EXPECT_LE(Away(Offer(14), 14), 1);
}

TEST_F(ArenaCommands, RivalsOfAnEarlierServerGetTheArmorOfNewOnes) {
    constexpr int best = 101;
    Database& database = server.database;
    const auto tell = [this] { return guest.Ask("colosseum_info", {{"fusn", 0}, {"usn", best}}); };
    const auto lifeOf = [](const Json& side) {
        int64_t life = 0;
        for (const Json& item : side["relic"].Elements())
            life += item["p1v"].Integer();
        return life;
    };
    const Json before = tell();
    const int64_t power = database.Number("SELECT power FROM arena WHERE usn = ?", best);
    database.Run("UPDATE items SET value1 = value1 / 3 WHERE usn = ?", best);
    database.Run("DELETE FROM champions WHERE usn = ? AND id = 6", best);
    database.Run("UPDATE arena SET rank = 40, power = 1, team = '2:5,4:14,5:18' WHERE usn = ?", best);
    // The damage has to be visible first, or the equalities below would hold without an upgrade.
    ASSERT_LT(lifeOf(tell()), lifeOf(before));
    // The second round shows that Upgrade() can run again on its own result without raising the
    // items once more.
    for (int start = 0; start < 2; ++start) {
        Upgrade(database);
        EXPECT_EQ(tell()["slot"].Text(), before["slot"].Text());
        EXPECT_EQ(tell()["champ"].Size(), before["champ"].Size());
        EXPECT_EQ(lifeOf(tell()), lifeOf(before));
        EXPECT_EQ(database.Number("SELECT power FROM arena WHERE usn = ?", best), power);
        EXPECT_EQ(database.Number("SELECT rank FROM arena WHERE usn = ?", best), 40) << "somebody has beaten him";
    }
}
