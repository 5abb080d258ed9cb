/*
 * Checks from which level the server lets a player use each part of the game, by sending it the
 * commands of that part from an account whose level is set in the database. A second test sees
 * that an explorer already on his way can still be brought home.
 */
#include "account/OpenSystem.h"

#include <map>

#include "Guest.h"

/// An empty message: whoever is let in is told that something is missing, or is served.
TEST(OpenSystem, EveryPartStaysClosedUpToItsLevel) {
    // A part may have several commands, hence the multimap. A null command keeps a part in the
    // list without trying it, so a part of openSystemData that is missing here is noticed.
    const std::multimap<OpenSystem, const char*> commands = {
        {OpenSystem::Achievement, "user_quest_reward"},
        {OpenSystem::TreasureHunt, "game_explorer_start"},
        {OpenSystem::Attendance, "user_checkin"},
        {OpenSystem::Attendance7, "user_checkin7"},
        {OpenSystem::ItemUpgrade, "item_relic_enchant"},
        {OpenSystem::ItemExtract, "item_extract"},
        {OpenSystem::Ranking, nullptr /* only to be read */},
        {OpenSystem::Arena, "colosseum_def_set"},
        {OpenSystem::Arena, "colosseum_list"},
        {OpenSystem::Arena, "game_colosseum_start"},
        {OpenSystem::Arena, "game_colosseum_slot_buy"},
        {OpenSystem::ItemCraft, "item_craft"},
        {OpenSystem::ItemMagic, "item_relic_grantmagic"},
        {OpenSystem::Challenge, "game_chmode_info"},
        {OpenSystem::Challenge, "game_chmode_start"},
        {OpenSystem::SoulStoenShop, nullptr /* a name */},
        {OpenSystem::RankGame, nullptr /* of the game server */},
    };
    TestServer server;
    Guest guest(server);
    Account account = *server.database.Find<Account>(engine::IntOr(guest.usn));
    const auto codeAt = [&](int level, const char* command) {
        // The level has to be saved before the question, because the server answers from its
        // database.
        account.level = level;
        server.database.Save(account);
        return guest.CodeOf(command);
    };
    for (const auto& [part, level] : openSystemData) {
        EXPECT_TRUE(commands.contains(part)) << "which command does it open? " << static_cast<int>(part);
        for (auto [row, end] = commands.equal_range(part); row != end; ++row) {
            if (!row->second) continue;
            // For a part that opens at level 10, level 9 must be refused and level 10 must get
            // some other answer.
            EXPECT_EQ(codeAt(level - 1, row->second), Refusal::Failed) << row->second;
            EXPECT_NE(codeAt(level, row->second), Refusal::Failed) << row->second;
        }
    }
}

/// What has begun may end, whatever the server asked for when it began.
TEST(OpenSystem, AnExplorerComesHomeToWhoeverHasSentHim) {
    TestServer server;
    Guest guest(server);
    Account account = *server.database.Find<Account>(engine::IntOr(guest.usn));
    account.jexplorer = 1;
    server.database.Save(account);
    EXPECT_EQ(guest.CodeOf("game_explorer_complete", {{"ad", 0}}), 200);
}
