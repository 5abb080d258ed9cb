#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "data/ItemInfo.h"

/// What the game's own shops ask for. Screens show these, and the server charges them.
struct Prices {
    // Products of `item_buy`.
    static constexpr uint32_t ExpBoost = 206, CoinBoost = 207;  // each after an advert
    static constexpr uint32_t FreeSpin = 208, RubySpin = 209, SpinReset = 210;
    static constexpr uint32_t MoreRoom = 601;
    static constexpr uint32_t SkinForRubies = 1000;  // is added to the skin's own code

    // In rubies.
    static constexpr int Spin = 100, ResetOfSpins = 200;
    static constexpr int SpinPause = 30 * 60;  // seconds from one that is free to the next
    static constexpr int Skin = 5000;
    static int Nickname(const std::string& now, uint32_t usn);  // the first one of his own is free
    static constexpr int ArenaReset = 10, ArenaSlot = 300;
    static constexpr int ChallengeReset = 10;
    static int MissedCheckin(int made);  // after so many
    static int EliteReset(int made);     // likewise
    static int ShopRefresh(bool isGoblin, int used);

    // A champion at one star or more: 1 to 3.
    static int Champion(int grade);
    static uint32_t ChampionCode(uint32_t champ, int grade);
    /// The champion and the grade behind a code; false when the code is of something else.
    static bool IsChampion(uint32_t code, uint32_t& champ, int& grade);
    /// The stones and coins that a bought champion comes as; a player who has him already raises him with them.
    struct Stars {
        int stones = 0, coins = 0;
    };
    static Stars ForStars(int grade);

    /// A book of the gacha, 0 to 3. Single pulls cost nothing but an advert.
    struct Book {
        uint32_t one, ten;  // products of `item_gachar`
        int price;          // of ten
        bool isRuby;
        int hours;  // until the next single one
    };
    static constexpr Book books[] = {{700, 701, 100'000, false, 2},
                                     {704, 705, 2700, true, 48},
                                     {710, 711, 2700, true, 48},
                                     {712, 713, 2700, true, 48}};

    /// One of them is a new player's first card of the coin book, and of the ruby book.
    static constexpr std::array<uint32_t, 2> ChampionsOfLessons[] = {{6, 14}, {2, 19}};

    static int Extract(ItemInfo::Grade grade);  // coins for taking a piece apart

    static int VipRubies(int bought, int vip);  // that come with so many

    /// What comes with a ruby pack while the event `SummonTicket` runs.
    struct Scrolls {
        uint32_t code;
        int count;
    };
    static std::vector<Scrolls> ScrollsOf(uint32_t pack);  // by the id of its product

    /// A chest of the day: opened by the keys of the day's quests.
    struct Chest {
        constexpr bool IsOpened(int opened) const { return opened & bit; }
        constexpr bool IsWaiting(int held, int opened) const { return held >= keys && !IsOpened(opened); }

        int keys, bit, coins;
    };
    static constexpr Chest chests[] = {{40, 1, 50'000}, {70, 2, 100'000}, {110, 4, 150'000}};

    /// Energy and coins for rubies.
    struct Pack {
        int amount, rubies;
    };
    static constexpr Pack EnergyPack{80, 100}, CoinPack{15'000, 10}, LargeCoinPack{150'000, 100};
    static int EnergyForLevel(int level);  // on reaching it, beside the full refill

    // In energy: matches against the computer, and with other players.
    static constexpr int MatchAlone = 3, MatchOnline = 5;
    static constexpr int EnergyPause = 5 * 60;  // seconds until a point comes back

    /// By difficulty: energy, and the player's level that opens it.
    struct Challenge {
        int energy, level;
    };
    static constexpr Challenge challenges[] = {{3, 1}, {4, 10}, {5, 20}, {6, 30}, {7, 40}, {8, 50}};

    /// What a place in a ranking brings at the end of each month.
    struct Season {
        int last;  // place that still gets it
        int rubies, coins, stones;
    };
    static constexpr Season seasons[] = {{1, 3000, 500'000, 500},  {2, 2500, 400'000, 400},  {3, 2000, 300'000, 300},
                                         {10, 1500, 250'000, 250}, {20, 1000, 200'000, 200}, {50, 700, 150'000, 150},
                                         {100, 500, 100'000, 100}, {200, 300, 30'000, 30},   {500, 200, 20'000, 20},
                                         {1000, 100, 10'000, 10}};
    static constexpr Season seasonsOfArena[] = {
        {1, 250, 50'000, 0}, {2, 225, 45'000, 0}, {3, 202, 40'500, 0}, {4, 182, 36'450, 0}, {5, 164, 32'805, 0}};

    static constexpr int ArenaFights = 3, ChallengeTries = 5, ElitePlays = 3, AdvertMails = 3;  // a day
    static constexpr int AdvertMail = 100;                                                      // rubies

    // The explorer, by area.
    static constexpr int ExpeditionHours[] = {1, 6, 12};
    static constexpr int ExpeditionCoins[] = {2000, 30'000, 100'000}, ExpeditionRubies[] = {0, 2, 5};
    static int ExpeditionCoinsFor(int area, int vip);
    static constexpr int ExpeditionAdvertHours = 24;  // from one to the next

    /// What the first three matches against the computer bring each day, on the Arena and on the Bridge.
    struct Gift {
        ItemInfo::Code code;
        int count;
    };
    static constexpr Gift MatchesOfDay[2][3] = {
        {{ItemInfo::Coin, 50000}, {ItemInfo::EnchantStone, 500}, {ItemInfo::Ruby, 200}},
        {{ItemInfo::Coin, 50000}, {ItemInfo::EnchantStone, 500}, {ItemInfo::Ruby, 100}}};
    static constexpr int FirstMatch = 2500;  // coins for the one that is a lesson
};
