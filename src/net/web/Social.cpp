// Friends, chat and rankings.

#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "engine/base/Text.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/web/Answers.h"

using engine::ToText;

void WebServerRequest::FriendSearch(const std::string& nickname) {
    Ask(login_friend_search, {{"nickname", nickname}});
}
void WebServerRequest::FriendRequest(uint32_t usn) {
    Ask(login_friend_request, {{"fusn", ToText(usn)}});
}
void WebServerRequest::FriendSelect(uint32_t usn, bool yes) {
    Ask(login_friend_select, {{"fusn", ToText(usn)}, {"state", yes ? "0" : "1"}});
}
void WebServerRequest::FriendDelete(uint32_t usn) {
    Ask(login_friend_delete, {{"fusn", ToText(usn)}});
}
void WebServerRequest::FriendList() {
    Ask(login_friend_list, {{"lv", ToText(MyInfo::Singleton()->user->level)}});
}
void WebServerRequest::FriendInviteList() {
    Ask(login_friend_invite_list);
}
void WebServerRequest::FriendGameInvite(uint32_t usn) {
    const GameServerRequest& server = *NetworkManager::Singleton()->gameServer;
    const GameInfo& game = *GameInfo::Singleton();
    Ask(login_friend_game_invite, {{"fusn", ToText(usn)},
                                   {"bundle", ZKBuildOptionDefine::bundle},
                                   {"servercode", ToText(server.serverCode)},
                                   {"channel", ToText(server.channel)},
                                   {"roomno", ToText(server.room)},
                                   {"gameid", ToText(server.roomtime)},
                                   {"type", game.mode == GameInfo::Mode::RankMatch ? "0" : "1"},
                                   {"map", ToText(game.map)}});
}
void WebServerRequest::ChattingEnter() {
    Ask(chat_enter, {{"channel", ToText(chatChannel)}});
}
void WebServerRequest::ChattingList(int last) {
    Ask(chat_list, {{"channel", ToText(chatChannel)}, {"idx", ToText(last)}});
}
void WebServerRequest::SendChatting(int last, const std::string& chatting, bool system) {
    engine::Json message;
    message["usn"] = system ? "1" : USN;
    message["nickname"] = system ? "" : MyInfo::Singleton()->user->nickname;
    message["channel"] = ToText(chatChannel);
    message["idx"] = ToText(last);
    message["chat"] = chatting;
    Request(chat_msg, std::move(message), false, true);
}
void WebServerRequest::Ranking() {
    Ask(rank_pvp);
}
void WebServerRequest::GameInviteList() {
    Ask(game_invite_list);
}

std::span<const AnswerRow> SocialAnswers() {
    return {};
}
