#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "data/TutorialStep.h"
#include "engine/base/Json.h"
#include "server/Database.h"

/// What the server knows of a player. A new field gets a line here and one in `Account.cpp`.
struct Account {
    static constexpr const char* Table = "accounts";
    static constexpr int Keys = 1;
    static constexpr const char* Index = "nickname COLLATE NOCASE";
    static constexpr int Most = 1'000'000'000;  // coins, rubies and the like: sums stay where numbers don't end
    void Fields(Columns& row);
    bool operator==(const Account&) const = default;

    /// Whoever is called so, whatever the case of A to Z. Some are older than this rule: who is called exactly so is
    /// the first.
    static std::vector<Account> Named(Database& database, const std::string& nickname);
    void Refresh(engine::Date now);  // what time has brought: energy and a new day; before each command
    engine::Json Tell() const;       // the "user" object
    int MaxEnergy() const { return 59 + level; }
    engine::Date& FreeCard(size_t book);  // when he may take the next one
    int NextExperience() const;           // for the next level; 0 at the highest
    bool Earn(int exp, int coins);        // true when a level is reached
    bool Learn(int lesson);               // has been done; false when it isn't news

    uint32_t usn = 0;  // 0: nobody
    std::string nickname{};
    int icon = 1;
    std::string loginKey{};  // of his latest look at the account; other ones have expired
    int gameKey = 0;         // proves to the game server who he is; never 0
    int channel = 0;         // of the chat
    engine::Date created{}, seen{};
    int bundle = 0;  // of his client
    int level = 1;

    // The "user" object, under its own names.
    int coin = 3000, ruby = 300;
    int exp = 0;  // within the level
    int vip = 0, vipexp = 0;
    int energy = 60;
    int tutorial = TutorialStep::Done;
    int checkin7 = 0, promotion = 0, ad = 0;
    int enchant1 = 0, enchant2 = 0, enchant3 = 0, enchant4 = 0, enchant5 = 0;  // stones
    int grantmagic = 0, extract = 0, produce = 0, gachar = 0, practice = 0;    // how often, for achievements
    int glory = 0, cave = 0, upoai = 0, upopvp = 0, explorer = 0, pvp = 0;     // likewise
    int gwin = 0, rwin = 0, colosseum = 0;                                     // likewise
    int spin = 0;                                                              // bits of the board
    int inven = 100;                                                           // places for items
    int jexplorer = 0;                                                         // grade of the expedition
    int maxcrank = 0;                                                          // best rank in the arena
    int colosseumslot = 0b010'010'010;                                         // bits: open places in formations
    engine::Date recharge{}, exptime{}, cointime{}, spintime{}, cgacharTime{}, rgachar{}, ggstime{}, rgstime{},
        jexplorertime{}, dodgetime{};
    engine::Date dailyRuby{}, dailyRuby2{}, dailyRuby3{};  // days

    // Since the last morning at 05:00.
    engine::Date morning{};
    int energyBought = 0, coinsBought = 0, manyCoinsBought = 0, advertMails = 0;
    int gloryLeft = 0, caveLeft = 0, arenaLeft = 0;  // plays

    int maxstg = 0;      // the farthest stage of the campaign
    std::string news{};  // champions of his latest pull or upgrade, "5:3,12:1,", until the chat has heard of them

private:
    void ShortenWaits(engine::Date now);
};

/// A champion of a player, or the soul stones for one that he doesn't own yet.
struct Champion {
    static constexpr const char* Table = "champions";
    static constexpr int Keys = 2;
    void Fields(Columns& row);
    engine::Json Tell() const;

    uint32_t usn = 0, id = 0;
    int grade = 0;  // stars; 0: not owned
    int level = 1, exp = 0;
    int win = 0, lose = 0, rwin = 0, rlose = 0;
    std::array<uint32_t, 6> slots{};  // keys of the items that he wears
    int stones = 0;
};

/// A way to sign in: a device or an account of a platform.
struct Identity {
    static constexpr const char* Table = "identities";
    static constexpr int Keys = 1;
    static constexpr const char* Index = "usn";
    void Fields(Columns& row) {
        row("name", name);
        row("usn", usn);
    }

    std::string name{};  // the platform's letter and the number there
    uint32_t usn = 0;
};

/// One sign-in of a client. Commands that were queued under an earlier one still count.
struct SignIn {
    static constexpr const char* Table = "signins";
    static constexpr int Keys = 2;
    void Fields(Columns& row);

    std::string token{};  // stands in the addresses that the client was given
    std::string key{};    // of the cipher
    uint32_t usn = 0;
    std::string tables{};      // checksum of those that the server had
    int64_t lastNumber = 0;    // of the latest command that has changed something, as the client counts them
    std::string lastAnswer{};  // to it
};
