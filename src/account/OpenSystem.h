#pragma once

#include <array>

/// The parts of the game that open one after another as a player's level rises. The names are also keys of stored
/// settings.
enum class OpenSystem : int {
    None,
    Attendance,
    PracticeDivinearena,
    Practice_Normal,
    Attendance7,
    TreasureHunt,
    Achievement,
    PVP_DivineBridge,
    Ranking,
    CustomRoom,
    ItemUpgrade,
    ItemExtract,
    PVP_DivineArena,
    ItemCraft,
    ItemMagic,
    SoulStoenShop,
    RankGame,
    Arena,
    Challenge,
};

struct OpenSystemData {
    OpenSystem title;
    int level;
};

/// Without a row a part is always open.
inline constexpr std::array<OpenSystemData, 13> openSystemData{{
    {OpenSystem::Achievement, 4},
    {OpenSystem::TreasureHunt, 6},
    {OpenSystem::Attendance, 7},
    {OpenSystem::Attendance7, 8},
    {OpenSystem::ItemUpgrade, 9},
    {OpenSystem::ItemExtract, 9},
    {OpenSystem::Ranking, 11},
    {OpenSystem::Arena, 13},
    {OpenSystem::ItemCraft, 16},
    {OpenSystem::ItemMagic, 18},
    {OpenSystem::Challenge, 15},
    {OpenSystem::SoulStoenShop, 30},
    {OpenSystem::RankGame, 40},
}};

constexpr int OpenLevel(OpenSystem part) {
    for (const OpenSystemData& row : openSystemData)
        if (row.title == part) return row.level;
    return 0;
}

constexpr bool IsOpen(OpenSystem part, int level) {
    return level >= OpenLevel(part);
}

/// Matches against stronger computers, alone or with friends, and matches against other players.
inline constexpr int LevelOfStrongComputers = 10, LevelOfOnline = 20;
