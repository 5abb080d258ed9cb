// Friends, chat and rankings.

#include "account/FriendInfo.h"
#include "account/MyInfo.h"
#include "account/states/SocialStates.h"
#include "data/GameTerms.h"
#include "data/ServerValues.h"
#include "data/ZKBuildOptionDefine.h"
#include "engine/base/Text.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/web/Answers.h"

using engine::Json;
using engine::ToText;

static ChattingState& Chat() {
    return *ChattingState::Singleton();
}

static FriendInfo& Friends() {
    return *MyInfo::Singleton()->Friends;
}

// Friends ------------------------------------------------------------------------------------------------------------

WebServerRequest::Answer WebServerRequest::FriendSearch(const std::string& nickname) {
    return Ask(login_friend_search, {{"nickname", nickname}});
}

// This one takes the code itself instead of going through OnSuccess, so a search that failed also
// ends: hasSearched is set and the screen refreshed with nobody added. The code is passed on
// unchanged.
static int FriendFound(const Json& answer, int code) {
    if (const Json& found = answer["friend"]; found.IsObject()) {
        Chat().FindFriend.push_back(std::make_shared<Friend>());
        Chat().FindFriend.back()->Update(found);
    }
    Chat().hasSearched = true;
    Chat().Refresh();
    return code;
}

WebServerRequest::Answer WebServerRequest::FriendRequest(uint32_t usn) {
    return Ask(login_friend_request, {{"fusn", ToText(usn)}});
}

WebServerRequest::Answer WebServerRequest::FriendSelect(uint32_t usn, bool yes) {
    // The numbers are the reverse of a usual flag: 0 accepts and 1 refuses.
    return Ask(login_friend_select, {{"fusn", ToText(usn)}, {"state", yes ? "0" : "1"}});
}

WebServerRequest::Answer WebServerRequest::FriendDelete(uint32_t usn) {
    return Ask(login_friend_delete, {{"fusn", ToText(usn)}});
}

static void FriendDeleted(const Json&) {
    // Who has been removed stands in the request; the answer itself isn't looked at.
    Friends().friendlist.erase(GetUintValue(Asked(), "fusn"));
    Chat().Refresh();
}

// These lists are asked for again and again. They take no lock and must not end that of a purchase.

WebServerRequest::Answer WebServerRequest::FriendList() {
    return Ask(login_friend_list, {{"lv", ToText(MyInfo::Singleton()->user->level)}});
}

// Takes the answers of both FriendList and FriendSelect. An accepted or refused wish therefore has
// to be answered with the friends as a whole, too.
static void FriendsListed(const Json& answer) {
    Friends().Update(answer["friends"]);
    Chat().Refresh();
}

WebServerRequest::Answer WebServerRequest::FriendInviteList() {
    return Ask(login_friend_invite_list);
}

static void FriendRequestsListed(const Json& answer) {
    Friends().UpdateInvite(answer["friends"]);
    Chat().Refresh();
}

WebServerRequest::Answer WebServerRequest::GameInviteList() {
    return Ask(game_invite_list);
}

/// Wishes to be a friend come along: one question for all that a player is told on every screen.
static void GameInvitesListed(const Json& answer) {
    Friends().UpdateGameInvite(answer["invite"]);
    // Find gives a null pointer when the member is absent, and the wishes known so far then stay.
    // When it is there, it is taken just as in FriendRequestsListed.
    if (const Json* asking = answer.Find("friends")) Friends().UpdateInvite(*asking);
    Chat().Refresh();
}

WebServerRequest::Answer WebServerRequest::GameInviteDecline(int index) {
    return Ask(game_invite_decline, {{"idx", ToText(index)}});
}

WebServerRequest::Answer WebServerRequest::GameInviteAnswers(int room) {
    return Ask(game_invite_answers, {{"roomno", ToText(room)}});
}

static void CallsAnswered(const Json& answer) {
    // The answer names everybody who has declined so far, so the set is built anew. If it held 5
    // and 8 and the answer has only 8, then 5 is gone.
    Friends().declined.clear();
    for (const Json& usn : answer["declined"].Elements())
        Friends().declined.insert(static_cast<uint32_t>(usn.Integer()));
}

WebServerRequest::Answer WebServerRequest::FriendGameInvite(uint32_t usn) {
    // Server, channel and room are read at the moment of the call, so the player has to be in the
    // room that he invites to. Both the connection and the current terms must exist, as they are
    // dereferenced at once.
    const GameServerRequest& server = *NetworkManager::Singleton()->gameServer;
    const GameTerms& game = *GameTerms::Current();
    // The gameid is the room's roomtime, sent along with its number. A type of 0 is a rank match,
    // and 1 stands for all other modes.
    return Ask(login_friend_game_invite, {{"fusn", ToText(usn)},
                                          {"bundle", ZKBuildOptionDefine::bundle},
                                          {"servercode", ToText(server.serverCode)},
                                          {"channel", ToText(server.channel)},
                                          {"roomno", ToText(server.room)},
                                          {"gameid", ToText(server.roomtime)},
                                          {"type", game.mode == GameTerms::Mode::RankMatch ? "0" : "1"},
                                          {"map", ToText(game.map)}});
}

// Chat ---------------------------------------------------------------------------------------------------------------

WebServerRequest::Answer WebServerRequest::ChattingEnter() {
    return Ask(chat_enter, {{"channel", ToText(chatChannel)}});
}

static void ChannelEntered(const Json& answer) {
    // The channel isn't read from the answer but from chatChannel, which ChattingEnter has sent.
    // Only idx comes from the server.
    Chat().channel = Web().chatChannel;
    Chat().SetChannel(Chat().channel, GetIntValue(answer, "idx"));
}

WebServerRequest::Answer WebServerRequest::ChattingList(int last) {
    // The idx tells the server up to which message the chat is known. SendChatting sends it as
    // well, so both answers can bring what is new, and MessagesTold takes them both.
    return Ask(chat_list, {{"channel", ToText(chatChannel)}, {"idx", ToText(last)}});
}
WebServerRequest::Answer WebServerRequest::SendChatting(int last, const std::string& chatting, bool system) {
    engine::Json message;
    // A system message goes out as user 1 with an empty nickname, not under the player's own.
    message["usn"] = system ? "1" : USN;
    message["nickname"] = system ? "" : MyInfo::Singleton()->user->nickname;
    message["channel"] = ToText(chatChannel);
    message["idx"] = ToText(last);
    message["chat"] = chatting;
    return Request(chat_msg, std::move(message), false, true);
}

static void MessagesTold(const Json& answer) {
    Chat().UpdateChat(answer["msgs"]);
}

// Rankings -----------------------------------------------------------------------------------------------------------

WebServerRequest::Answer WebServerRequest::Ranking() {
    return Ask(rank_pvp);
}

static void RankingTold(const Json& answer) {
    // The order matters to readers of rank: index 0 belongs to the list of NRank and index 1 to
    // that of PRank.
    Friends().UpdateRank(answer["NRank"]);
    Friends().UpdateRank2(answer["PRank"]);
    MyInfo::Singleton()->rank[0].Update(answer["myNRank"]);
    MyInfo::Singleton()->rank[1].Update(answer["myPRank"]);
    // This is set once both lists and the player's own ranks are in, and before the refresh, so
    // that the screen finds everything in place.
    RankingState::Singleton()->hasPlayers = true;
    RankingState::Singleton()->Refresh();
}

// --------------------------------------------------------------------------------------------------------------------

std::span<const AnswerRow> SocialAnswers() {
    using enum WebServerRequest::Code;
    // A handler that only matters when the command went well is wrapped in OnSuccess. One that has
    // to see failures, like FriendFound, stands here bare and must take and return the code.
    static constexpr AnswerRow rows[] = {
        {login_friend_search, FriendFound},
        {login_friend_select, OnSuccess<FriendsListed>},
        {login_friend_delete, OnSuccess<FriendDeleted>},
        {login_friend_list, OnSuccess<FriendsListed>},
        {login_friend_invite_list, OnSuccess<FriendRequestsListed>},
        {game_invite_list, OnSuccess<GameInvitesListed>},
        {game_invite_answers, OnSuccess<CallsAnswered>},
        {chat_enter, OnSuccess<ChannelEntered>},
        {chat_list, OnSuccess<MessagesTold>},
        {chat_msg, OnSuccess<MessagesTold>},
        {rank_pvp, OnSuccess<RankingTold>},
    };
    return rows;
}
