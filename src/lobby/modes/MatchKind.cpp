#include "lobby/modes/MatchKind.h"

#include "account/MyInfo.h"
#include "account/Prices.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKGlobalData.h"
#include "lobby/UILobbySystemOpen.h"
#include "ui/MessageBox.h"

int MatchKind::Energy() const {
    return mode == GameInfo::Mode::RankMatch ? Prices::MatchOnline : Prices::MatchAlone;
}

/// How strong the computer is when he plays alone, and whether others are met for the ranking, the player has chosen. A
/// friend's room may have left something else.
GameInfo::Rule MatchKind::Rule() const {
    const GameInfo::Rule chosen = GameInfo::Singleton()->rule;
    if (mode == GameInfo::Mode::PvE) return GameInfo::Intermediate;
    if (mode == GameInfo::Mode::NormalMatch) return chosen == GameInfo::RankSolo ? GameInfo::Normal : chosen;
    const bool isRankOpen =
        map == GameInfo::Arena && !isCustom && UILobbySystemOpen::IsOpen(UILobbySystemOpen::OpenSystem::RankGame);
    return chosen == GameInfo::RankSolo && isRankOpen ? GameInfo::RankSolo : GameInfo::Normal;
}

static bool HasTablesOfServer() {
    if (ResourceInfoManager::Singleton()->AreOfServer()) return true;
    MessageBox::Create("Notice", "server_tables", "", MessageBox::MB_OK);
    return false;
}

bool MatchKind::Begin() const {
    MyInfo& me = *MyInfo::Singleton();
    if (mode != GameInfo::Mode::NormalMatch && !HasTablesOfServer()) return false;
    if (me.isPenalty() || !me.checkEnergy(Energy())) return false;
    GameInfo& game = *GameInfo::Singleton();
    game.mode = mode;
    game.rule = Rule();
    game.match = size;
    game.map = map;
    game.team = GameInfo::Blue;  // until a room says something else
    game.isCustom = isCustom;
    game.mission = ZKGlobalData::ConvertGameModeToMission();
    return true;
}
