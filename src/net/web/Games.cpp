// Start and end of games, expeditions.

#include "account/ChampSkinManager.h"
#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "data/RoomInfo.h"
#include "engine/base/Text.h"
#include "match/DungeonManager.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/web/Answers.h"

using engine::Json;
using engine::ToText;

static int Skin(uint32_t champ) {
    return ChampSkinManager::Singleton()->GetSelectedSkin(champ);
}

static const char* LevelLetter() {
    static constexpr const char* letters[DungeonManager::Levels] = {"N", "E", "R"};
    return letters[DungeonManager::Singleton()->Level()];
}

template <class Values>
static Json Numbers(const Values& values) {
    Json list = Json::List();
    for (const auto value : values)
        list.Add(value);
    return list;
}

void WebServerRequest::GameStart() {
    const uint32_t hero = MyInfo::Singleton()->user->hero;
    Ask(game_start, {{"champid", hero}, {"type", 0}, {"map", int{GameInfo::Singleton()->map}}, {"skin", Skin(hero)}});
}

void WebServerRequest::GameStartMulti() {
    const GameInfo& game = *GameInfo::Singleton();
    const GameServerRequest& server = *NetworkManager::Singleton()->gameServer;
    const uint32_t hero = MyInfo::Singleton()->user->hero;
    std::string players, champs;
    for (int slot = 0; slot < game.room->GetUserLength(); ++slot) {
        const auto user = game.room->GetUser(slot);
        const bool isComputer = !user && slot % 2 == 1 && game.mode == GameInfo::Mode::PvE;
        const uint32_t champ = user ? user->hero : isComputer ? game.enemy[static_cast<size_t>(slot) / 2] : 0;
        const char* comma = slot ? "," : "";
        players += comma + ToText(user ? user->usn : 0);
        champs += comma + ToText(champ);
    }
    Ask(game_start_multi, {{"servercode", server.serverCode},
                           {"channel", server.channel},
                           {"roomno", server.room},
                           {"mode", "P"},
                           {"type", 1},
                           {"map", int{game.map}},
                           {"evalue", ToText(server.evalue, "F3")},
                           {"champid", hero},
                           {"usermode", game.players()},
                           {"gameid", game.room->gameid},
                           {"skin", Skin(hero)},
                           {"player", players},
                           {"champ", champs}});
}

void WebServerRequest::GameFinish() {
    const GameInfo& game = *GameInfo::Singleton();
    const GameInfo::Result& result = game.result;
    std::vector<Json::Member> members{{"gameid", GameID}};
    if (game.mode == GameInfo::Mode::RankMatch) {
        members.push_back({"mode", "M"});
        members.push_back({"sync", game.room->sync ? "Y" : "N"});
    } else if (game.mode == GameInfo::Mode::NormalMatch) {
        members.push_back({"mode", "S"});
        members.push_back({"sync", "Y"});
    }
    if (result.victory == GameInfo::Result::Win) members.push_back({"result", "W"});
    if (result.victory == GameInfo::Result::Lose) members.push_back({"result", "L"});
    members.push_back({"ftype", result.resultType});
    const std::pair<const char*, int> counts[] = {
        {"ckill", result.killCount},    {"death", result.deathCount},
        {"assist", result.assistCount}, {"mkill", result.mkillCount},
        {"gold", result.goldCount},     {"playtime", result.gameTime},
        {"upo", result.killCountUpo},   {"iconid", MyInfo::Singleton()->user->icon}};
    for (const auto& [name, count] : counts)
        members.push_back({name, ToText(count)});
    Ask(game_finish, std::move(members));
    GameID.clear();
}

void WebServerRequest::DungeonStart() {
    const auto& champs = GameInfo::Singleton()->champs;
    Ask(game_campaign_start, {{"stgid", ToText(DungeonManager::Singleton()->StageID())},
                              {"slot1", ToText(champs[0])},
                              {"slot2", ToText(champs[1])},
                              {"slot3", ToText(champs[2])},
                              {"mode", LevelLetter()}});
}
void WebServerRequest::DungeonFinish() {
    const DungeonManager& dungeons = *DungeonManager::Singleton();
    std::vector<Json::Member> members{
        {"gameid", GameID}, {"clear", ToText(dungeons.Result())}, {"ctime", dungeons.clearTime}};
    if (MyInfo::Singleton()->tutorial == 5) members.push_back({"tutorial", 6});
    Ask(game_campaign_finish, std::move(members));
    GameID.clear();
}
void WebServerRequest::DungeonLoot(int cnt) {
    DungeonManager& dungeons = *DungeonManager::Singleton();
    dungeons.sweepCount = cnt;
    Ask(game_campaign_loot, {{"stgid", ToText(dungeons.StageID())}, {"mode", LevelLetter()}, {"loot", cnt}});
}
void WebServerRequest::DungeonInit() {
    Ask(game_campaign_init, {{"stgid", ToText(DungeonManager::Singleton()->StageID())}});
}

void WebServerRequest::ExpeditionStart(int type) {
    Ask(game_explorer_start, {{"grade", ToText(type)}});
}
void WebServerRequest::ExpeditionComplete(int, bool ad) {
    Ask(game_explorer_complete, {{"ad", ad ? 1 : 0}});
}

/// The server counts the challenge's dungeons from 1.
static std::string ChallengeDungeon() {
    return ToText(DungeonManager::Singleton()->Dungeon() - DungeonManager::FirstChallenge + 1);
}

void WebServerRequest::ChallengeModeInfo() {
    Ask(game_chmode_info);
}
void WebServerRequest::ChallengeModeStart() {
    Ask(game_chmode_start, {{"dungeon", ChallengeDungeon()},
                            {"lv", DungeonManager::Singleton()->Stage() + 1},
                            {"champ", Numbers(GameInfo::Singleton()->champs)}});
}
void WebServerRequest::ChallengeModeFinish(const std::array<int, 5>& aliveChamp) {
    Ask(game_chmode_finish,
        {{"gameid", GameID}, {"clear", ToText(DungeonManager::Singleton()->Result())}, {"champ", Numbers(aliveChamp)}});
}
void WebServerRequest::ChallengeModeReset() {
    Ask(game_chmode_reset, {{"dungeon", ChallengeDungeon()}});
}

std::span<const AnswerRow> GameAnswers() {
    return {};
}
