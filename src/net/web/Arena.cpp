// The arena.

#include "account/ArenaInfo.h"
#include "account/MyInfo.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "net/web/Answers.h"

using engine::ToText;

void WebServerRequest::ArenaMyInfo() {
    const auto& user = *MyInfo::Singleton()->user;
    Ask(colosseum_myinfo,
        {{"iconid", ToText(user.icon)}, {"lv", ToText(user.level)}, {"lang", ZKLocalization::LocaleCode()}});
}
void WebServerRequest::ArenaSetfomation() {
    const auto& user = *MyInfo::Singleton()->user;
    const auto& arena = *MyInfo::Singleton()->arena;
    Ask(colosseum_def_set, {{"nickname", user.nickname},
                            {"iconid", ToText(user.icon)},
                            {"lv", ToText(user.level)},
                            {"lang", ZKLocalization::LocaleCode()},
                            {"team", arena.getFormation(0)},
                            {"fp", ToText(arena.power[0])}});
}
void WebServerRequest::ArenaList() {
    Ask(colosseum_list);
}
void WebServerRequest::ArenaInfo() {
    engine::Json message;
    message["usn"] = ToText(MyInfo::Singleton()->arena->getOpponent().usn);  // whose team it is
    Request(colosseum_info, std::move(message), false, true);
}
void WebServerRequest::ArenaRanking() {
    Ask(colosseum_rank);
}
void WebServerRequest::ArenaHistory() {
    Ask(colosseum_history);
}
void WebServerRequest::ArenaStart() {
    auto& arena = *MyInfo::Singleton()->arena;
    const auto& opponent = arena.getOpponent();
    Ask(game_colosseum_start, {{"fusn", ToText(opponent.usn)},
                               {"defteam", opponent.getFormation()},
                               {"deffp", ToText(opponent.power)},
                               {"team", arena.getFormation(1)},
                               {"fp", ToText(arena.power[1])}});
}
void WebServerRequest::ArenaFinish(int result, int playTime, const std::string& team, const std::string& defteam) {
    Ask(game_colosseum_finish, {{"gameid", GameID},
                                {"clear", ToText(result)},
                                {"team", team},
                                {"defteam", defteam},
                                {"playtime", ToText(playTime)}});
}
void WebServerRequest::ArenaReset() {
    Ask(game_colosseum_reset);
}
void WebServerRequest::ArenaInit() {
    Ask(game_colosseum_init);
}
void WebServerRequest::ArenaSlotBuy(int slot) {
    Ask(game_colosseum_slot_buy, {{"slot", ToText(slot)}});
}

std::span<const AnswerRow> ArenaAnswers() {
    return {};
}
