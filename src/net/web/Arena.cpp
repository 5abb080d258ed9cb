// The arena.

#include "account/ArenaInfo.h"
#include "account/ChampInfo.h"
#include "account/FriendInfo.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/QuestManager.h"
#include "account/states/ModeStates.h"
#include "account/states/SocialStates.h"
#include "data/ItemInfo.h"
#include "data/ServerValues.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "net/web/Answers.h"

using engine::Json;
using engine::ToText;

WebServerRequest::Answer WebServerRequest::ArenaMyInfo() {
    const auto& user = *MyInfo::Singleton()->user;
    return Ask(colosseum_myinfo,
               {{"iconid", ToText(user.icon)}, {"lv", ToText(user.level)}, {"lang", ZKLocalization::LocaleCode()}});
}
WebServerRequest::Answer WebServerRequest::ArenaSetfomation() {
    // Index 0 is the team that defends; ArenaStart sends index 1, the one that attacks. Team and
    // power come from the same index, so both have to be up to date before the call.
    const auto& user = *MyInfo::Singleton()->user;
    const auto& arena = *MyInfo::Singleton()->arena;
    return Ask(colosseum_def_set, {{"nickname", user.nickname},
                                   {"iconid", ToText(user.icon)},
                                   {"lv", ToText(user.level)},
                                   {"lang", ZKLocalization::LocaleCode()},
                                   {"team", arena.getFormation(0)},
                                   {"fp", ToText(arena.power[0])}});
}
WebServerRequest::Answer WebServerRequest::ArenaList() {
    return Ask(colosseum_list);
}
WebServerRequest::Answer WebServerRequest::ArenaInfo() {
    Json message;
    // OpponentTold writes into the opponent who is chosen when the answer comes, so the choice has
    // to stay as it is until then.
    message["usn"] = ToText(MyInfo::Singleton()->arena->getOpponent().usn);  // whose team it is
    return Request(colosseum_info, std::move(message), false, true);
}
WebServerRequest::Answer WebServerRequest::ArenaRanking() {
    return Ask(colosseum_rank);
}
WebServerRequest::Answer WebServerRequest::ArenaHistory() {
    return Ask(colosseum_history);
}
WebServerRequest::Answer WebServerRequest::ArenaStart() {
    auto& arena = *MyInfo::Singleton()->arena;
    // Sent as the player has seen him. When the answer brings a "slot", FightStarted replaces this
    // with his present team.
    const auto& opponent = arena.getOpponent();
    return Ask(game_colosseum_start, {{"fusn", ToText(opponent.usn)},
                                      {"defteam", opponent.getFormation()},
                                      {"deffp", ToText(opponent.power)},
                                      {"team", arena.getFormation(1)},
                                      {"fp", ToText(arena.power[1])}});
}
WebServerRequest::Answer WebServerRequest::ArenaFinish(int result, int playTime, const std::string& team,
                                                       const std::string& defteam) {
    return Ask(game_colosseum_finish, WithRecord({{"gameid", GameID},
                                                  {"clear", ToText(result)},
                                                  {"team", team},
                                                  {"defteam", defteam},
                                                  {"playtime", ToText(playTime)}}));
}
WebServerRequest::Answer WebServerRequest::ArenaReset() {
    return Ask(game_colosseum_reset);
}
WebServerRequest::Answer WebServerRequest::ArenaInit() {
    return Ask(game_colosseum_init);
}
WebServerRequest::Answer WebServerRequest::ArenaSlotBuy(int slot) {
    return Ask(game_colosseum_slot_buy, {{"slot", ToText(slot)}});
}

static ArenaInfo& Arena() {
    return *MyInfo::Singleton()->arena;
}

// Teams and opponents -------------------------------------------------------------------------------------------------

/// The first three champions that the player owns, in the middle of each row: "2:3,5:7,8:11".
static std::string FirstTeam() {
    std::string team;
    // The place goes 2, 5, 8 and then 11, which ends the loop after three. Grade 0 marks a
    // champion that the player doesn't own. Fewer than three give a shorter team, and none give
    // "".
    int place = 2;
    for (const auto& champ : MyInfo::Singleton()->champs) {
        if (!champ || champ->grade == 0) continue;
        team += engine::Format("{0}{1}:{2}", team.empty() ? "" : ",", place, champ->id);
        if ((place += 3) > 9) break;
    }
    return team;
}

/// A player who comes for the first time gets a team; the list of opponents follows in either case.
static void OwnArenaTold(const Json& answer) {
    // Starts a chain: with a defence team it asks for the list at once; without one it sends a
    // team first, and DefenceSet asks for the list when that is answered.
    ArenaInfo& arena = Arena();
    arena.setFormation(ArenaInfo::Defence, GetStringValue(answer, "slot"));
    arena.rank = GetIntValue(answer, "rank");
    if (arena.formationCount[ArenaInfo::Defence] > 0) return void(Web().ArenaList());
    arena.setFormation(ArenaInfo::Defence, FirstTeam());
    // An attack team that is already set up is left alone; only an empty one is filled and saved.
    if (arena.formationCount[ArenaInfo::Attack] == 0) {
        arena.setFormation(ArenaInfo::Attack, FirstTeam());
        arena.saveFomation();
    }
    Web().ArenaSetfomation();
}

static void DefenceSet(const Json&) {
    // A usn of 0 in the first place means that no list has come yet. When the player changes his
    // team later, the opponents he sees stay.
    if (Arena().opponents.front().usn == 0) Web().ArenaList();
}

static void OpponentsListed(const Json& answer) {
    Arena().rank = GetIntValue(answer, "rank");
    Arena().Update(answer["colosseum"]);
    ArenaState::Singleton()->Refresh();
}

static void OpponentTold(const Json& answer) {
    ArenaInfo::Opponent& opponent = Arena().getOpponent();
    // ReadItem leaves the items to the opponent's inventory, where TakeItem would give them to the
    // player. An answer without relics keeps the ones he had, since Clear runs only when there are
    // some to put in.
    if (const auto& relics = GetObjectCollectionArrayValue(answer, "relic"); !relics.empty()) {
        opponent.Inven->Clear();
        for (const Json& relic : relics)
            opponent.Inven->InsertItem(ReadItem(relic));
    }
    for (const Json& record : GetObjectCollectionArrayValue(answer, "champ")) {
        const auto champ = opponent.getChamp(GetUintValue(record, "champid"));
        // Set before updateInfo, so the champion already has the opponent's items, filled above,
        // when his record is read.
        champ->inven = opponent.Inven;
        std::string fault;
        if (!champ->updateInfo(record, &fault)) throw BadAnswer("champ: " + fault);
    }
    opponent.setFormation(GetStringValue(answer, "slot"));
}

static void RanksListed(const Json& answer) {
    MyInfo& me = *MyInfo::Singleton();
    me.Friends->UpdateRank3(answer["top50"]);
    // Index 2 is the arena's row. Its win holds "fp", the power of the team, and not a number of
    // victories. Without "myrank" the old values stay.
    if (const Json& own = answer["myrank"]; own.IsObject()) {
        me.rank[2].rank = GetIntValue(own, "rank");
        me.rank[2].win = GetIntValue(own, "fp");
    }
    RankingState::Singleton()->hasArena = true;
    RankingState::Singleton()->Refresh();
}

static void FightsListed(const Json& answer) {
    Arena().UpdateHistory(answer["history"]);
    ArenaState::Singleton()->Refresh();
}

// Fights --------------------------------------------------------------------------------------------------------------

static void FightStarted(const Json& answer) {
    // A success code can still carry a refusal here: an id that starts with '-'. That text stays
    // in GameID, but neither the account nor the count of fights changes.
    Web().GameID = GetStringValue(answer, "gameid");
    if (Web().GameID.starts_with('-')) return;      // refused
    if (answer.Find("slot")) OpponentTold(answer);  // he may have changed since the player saw him
    TakeUser(answer);
    // Comes last, so that a damaged answer throws before a fight is used up on this side.
    --Arena().count;
}

static void FightFinished(const Json& answer) {
    Arena().rank = GetIntValue(answer, "rank");
    TakeUser(answer);
    QuestManager::Singleton()->Update(QuestData::Arena);
}

static void FightsBought(const Json&) {
    // Set to 3 without reading the answer; it doesn't add to fights that were left.
    Arena().count = 3;
    ArenaState::Singleton()->Refresh();
}

static void PlaceBought(const Json& answer) {
    TakeUser(answer);
    ArenaState::Singleton()->Refresh();
}

// --------------------------------------------------------------------------------------------------------------------

std::span<const AnswerRow> ArenaAnswers() {
    using enum WebServerRequest::Code;
    // Every row is wrapped in OnSuccess, so these readers run only when the server agrees, and the
    // screen gets the code unchanged.
    static constexpr AnswerRow rows[] = {
        {colosseum_myinfo, OnSuccess<OwnArenaTold>},       {colosseum_def_set, OnSuccess<DefenceSet>},
        {colosseum_list, OnSuccess<OpponentsListed>},      {colosseum_info, OnSuccess<OpponentTold>},
        {colosseum_rank, OnSuccess<RanksListed>},          {colosseum_history, OnSuccess<FightsListed>},
        {game_colosseum_start, OnSuccess<FightStarted>},   {game_colosseum_finish, OnSuccess<FightFinished>},
        {game_colosseum_reset, OnSuccess<TakeUser>},       {game_colosseum_init, OnSuccess<FightsBought>},
        {game_colosseum_slot_buy, OnSuccess<PlaceBought>},
    };
    return rows;
}
