// Friends, chat and invitations.

#include <algorithm>
#include <utility>

#include "account/ChatRules.h"
#include "account/FriendInfo.h"
#include "data/GameTerms.h"
#include "data/JsonRows.h"
#include "data/ServerValues.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/draw/TextLayout.h"
#include "server/Blocks.h"
#include "server/Career.h"
#include "server/Commands.h"
#include "server/Diary.h"
#include "server/games/Invitation.h"

using engine::Json;
using engine::TimeSpan;

namespace {

/// What a player is to another, as the first of them sees it.
struct Friendship {
    static constexpr const char* Table = "friendships";
    static constexpr int Keys = 2;
    void Fields(Columns& row) {
        row("usn", usn);
        row("other", other);
        row("isAccepted", isAccepted);
        row("since", since);
    }

    // The row belongs to usn. When 7 asks 9, there is one row with usn 9 and other 7. Once 9
    // accepts, there are two, one for each direction, and both are accepted.
    uint32_t usn = 0, other = 0;
    bool isAccepted = false;  // else the other one has asked
    // When the request was made. Accepting it keeps this time, so a list of friends is in the
    // order of the requests.
    engine::Date since{};
};

struct ChatLine {
    static constexpr const char* Table = "chat";
    static constexpr int Keys = 1;
    static constexpr const char* Index = "channel";
    void Fields(Columns& row) {
        row("id", id);
        row("channel", channel);
        row("usn", usn);
        row("nickname", nickname);
        row("text", text);
        row("time", time);
    }

    // Left at 0 for a new line. Save fills it in, and Write relies on that. Ids are shared by all
    // channels.
    int64_t id = 0;
    int channel = 0;
    uint32_t usn = 0;
    // The nickname is a copy from when the line was written, so an old line keeps it after its
    // author has changed his.
    std::string nickname{}, text{};
    engine::Date time{};
};

}  // namespace

// Friends ------------------------------------------------------------------------------------------------------------

static Json FriendObject(const Account& account, engine::Date time) {
    return Json::Object({{"usn", account.usn},
                         {"nickname", account.nickname},
                         {"lv", account.level},
                         {"iconid", account.icon},
                         {"sgp", OnlyGameServer},
                         {"bundle", account.bundle},
                         {"time", time.ToText()}});
}

static Json ListFriends(Command& command, bool isAccepted) {
    Json list = Json::List();
    for (const Friendship& friendship : command.database.All<Friendship>(
             "WHERE usn = ? AND isAccepted = ? ORDER BY since", command.account.usn, isAccepted))
        if (const auto other = command.database.Find<Account>(friendship.other))
            list.Add(FriendObject(*other, isAccepted ? other->seen : friendship.since));
    return list;
}

static void FindFriend(Command& command) {
    // More than one account may come back, so the first that is not the player's own is taken. If
    // none is left, the answer has no friend field.
    auto found = Account::Named(command.database, command.Text("nickname"));
    std::erase_if(found, [&](const Account& each) { return each.usn == command.account.usn; });
    if (!found.empty()) command.answer["friend"] = FriendObject(found[0], found[0].seen);
}

static void AskFriend(Command& command) {
    Database& database = command.database;
    const int other = command.Int("fusn");
    const bool isThere = database.Find<Account>(other) && static_cast<uint32_t>(other) != command.account.usn;
    if (!isThere) throw Refusal{Refusal::Failed};
    if (const auto known = database.Find<Friendship>(other, command.account.usn)) {
        if (known->isAccepted) throw Refusal{Refusal::AcceptedAlready};
        return;  // asked before, and not yet answered
    }
    Friendship asked{.usn = static_cast<uint32_t>(other), .other = command.account.usn, .since = command.now};
    database.Save(asked);
    // The subquery finds the newest request beyond the first ?2, and this one and all older ones
    // go. If MostFriends were 3, a fourth request would remove the first; with three or fewer the
    // subquery finds nothing, and nothing is deleted.
    database.Run(  // he hears of all who wait again and again
        "DELETE FROM friendships WHERE usn = ?1 AND NOT isAccepted AND rowid <= (SELECT rowid FROM friendships WHERE "
        "usn = ?1 AND NOT isAccepted ORDER BY rowid DESC LIMIT 1 OFFSET ?2)",
        other, FriendInfo::MostFriends);
}

static void AnswerFriend(Command& command) {
    Database& database = command.database;
    const uint32_t own = command.account.usn;
    auto asked = database.Find<Friendship>(own, command.Int("fusn"));
    if (!asked || asked->isAccepted) throw Refusal{Refusal::Failed};
    // The request goes whatever the answer is. Any state but "0" declines, and then this is all
    // that happens to it.
    database.Run("DELETE FROM friendships WHERE usn = ? AND other = ?", own, asked->other);
    if (command.Text("state") == "0") {
        // Both get a row, so both must have room: a full list on either side refuses.
        for (const uint32_t usn : {own, asked->other})
            if (database.Number("SELECT COUNT(*) FROM friendships WHERE usn = ? AND isAccepted", usn) >=
                FriendInfo::MostFriends)
                throw Refusal{Refusal::Failed};
        asked->isAccepted = true;
        database.Save(*asked);
        // The same friendship from the other side. If both had asked each other, this also turns
        // the second request into an accepted row.
        std::swap(asked->usn, asked->other);
        database.Save(*asked);
    }
    command.answer["friends"] = ListFriends(command, true);
}

static void RemoveFriend(Command& command) {
    const int other = command.Int("fusn");
    command.database.Know<Friendship>();
    // Both directions go, since a friendship is two rows. Whether they were accepted is not
    // checked, so open requests between the two go as well. If there is no row, nothing is
    // deleted.
    for (const auto& [usn, friendly] : {std::pair<int64_t, int64_t>{command.account.usn, other},
                                        std::pair<int64_t, int64_t>{other, command.account.usn}})
        command.database.Run("DELETE FROM friendships WHERE usn = ? AND other = ?", usn, friendly);
}

static void TellFriends(Command& command) {
    command.answer["friends"] = ListFriends(command, true);
}
static void TellWhoAsks(Command& command) {
    command.answer["friends"] = ListFriends(command, false);
}

// Invitations --------------------------------------------------------------------------------------------------------

/// Each call shows on every screen of the friend: one at a time, and not without end. Who has declined is left alone
/// for as long as a call lasts.
static bool MayCall(Command& command, uint32_t usn) {
    constexpr int mostInAnHour = 20;
    constexpr auto early = TimeSpan::Of(0, 0, 0, 5);  // clients count from when the last one was sent
    Database& database = command.database;
    // A call waits until 5 seconds before its life ends: if Life were 30 seconds, a new one could
    // follow after 25. A declined call still counts, because only isOver is checked, and that is
    // what leaves the friend alone.
    const int64_t waiting =
        database.Number("SELECT COUNT(*) FROM invitations WHERE usn = ? AND host = ? AND time >= ? AND NOT isOver", usn,
                        command.account.usn, command.now + early - GameInvite::Life);
    if (waiting > 0) return false;
    // Counts all calls to this friend that are still stored, those that are over or declined too.
    // It is a count for one hour because Invite deletes older rows just before it asks.
    return database.Number("SELECT COUNT(*) FROM invitations WHERE usn = ? AND host = ?", usn, command.account.usn) <
           mostInAnHour;
}

static void Invite(Command& command) {
    const int friendly = command.Int("fusn");
    const auto friendship = command.database.Find<Friendship>(command.account.usn, friendly);
    const int map = command.Int("map");  // the friend's game goes there
    const bool isMap = map == GameTerms::Arena || map == GameTerms::Bridge;
    if (!friendship || !friendship->isAccepted || !isMap) throw Refusal{Refusal::Failed};
    command.database.Know<Invitation>();
    // Has to come before MayCall, which counts the rows that are left. It clears the old calls of
    // all players, not just this one's.
    command.database.Run("DELETE FROM invitations WHERE time < ?", command.now - TimeSpan::Of(0, 1, 0, 0));
    if (!MayCall(command, friendship->other)) throw Refusal{Refusal::Failed};
    Invitation invitation{.usn = friendship->other,
                          .host = command.account.usn,
                          .channel = command.Int("channel"),
                          .room = command.Int("roomno"),
                          .made = command.Int("gameid"),
                          .type = command.Int("type"),
                          .map = map,
                          .time = command.now};
    command.database.Save(invitation);
}

/// The code proves who comes, so everybody gets his own. Lobbies ask this again and again, so it tells of friends'
/// requests, too.
static void TellInvitations(Command& command) {
    Json list = Json::List();
    for (const Invitation& invitation : Invitation::Open(command.database, command.account.usn, command.now)) {
        const auto host = command.database.Find<Account>(invitation.host);
        if (!host) continue;
        Json entry = FriendObject(*host, invitation.time);
        entry["idx"] = invitation.id;
        entry["ip"] = command.GameAddress();
        entry["servercode"] = command.account.gameKey;
        entry["channel"] = invitation.channel;
        entry["roomno"] = invitation.room;
        entry["gameid"] = invitation.made;
        entry["type"] = invitation.type;
        entry["map"] = invitation.map;
        list.Add(std::move(entry));
    }
    command.answer["invite"] = std::move(list);
    // Puts its list under friends, beside invite, so one request brings both.
    TellWhoAsks(command);
}

static void DeclineCall(Command& command) {
    auto call = command.database.Find<Invitation>(command.Int("idx"));
    if (!call || call->usn != command.account.usn) throw Refusal{};
    // The row stays: TellWhoDeclined reads it for the host, and MayCall still counts it.
    call->isDeclined = true;
    command.database.Save(*call);
}

/// Players who have declined a call into this player's room.
static void TellWhoDeclined(Command& command) {
    Json& list = command.answer["declined"] = Json::List();
    for (const Invitation& call :
         command.database.All<Invitation>("WHERE host = ? AND room = ? AND isDeclined AND NOT isOver AND time >= ?",
                                          command.account.usn, command.Int("roomno"), command.now - GameInvite::Life))
        list.Add(call.usn);
}

// Chat ---------------------------------------------------------------------------------------------------------------

static int ChannelOf(const Command& command) {
    return std::clamp(command.Int("channel"), 0, ChatRules::LastChannel);  // in each of them somebody has been talking
}

/// Where nobody has said anything yet, computer players have been talking, in the language of who comes first.
static void BreakSilence(Command& command, int channel) {
    command.database.Know<ChatLine>();
    // One line is enough to skip all this. Write deletes old lines across all channels, so a quiet
    // channel can become empty and be filled here again.
    if (command.database.Number("SELECT COUNT(*) FROM chat WHERE channel = ?", channel) > 0) return;
    // Runs before the rows are read, because each line takes its nickname from the account with
    // its usn.
    MakeRivals(command);
    const std::string language = Diary::Today(command).language;
    std::vector<ChatLine> lines;
    for (const char* one : {language.c_str(), "EN"}) {
        if (!lines.empty()) break;
        ReadJsonRows("ChatData", "chat", [&](RequiredValues& row) {
            ChatLine line{.channel = channel, .usn = row.Uint("usn"), .text = row.Text("text")};
            if (row.Text("lang") != one) return;
            line.nickname = command.database.Find<Account>(line.usn).value_or(Account()).nickname;
            lines.push_back(std::move(line));
        });
    }
    // The talk starts an hour ago, with 7 minutes 20 seconds from line to line: at 12:00 the first
    // gets 11:07:20 and the eighth 11:58:40. More than eight lines would run past the present.
    engine::Date time = command.now - TimeSpan::Of(0, 1, 0, 0);
    for (ChatLine& line : lines) {
        line.time = time = time + TimeSpan::Of(0, 0, 7, 20);
        command.database.Save(line);
    }
}

/// A player who comes in still reads the last lines.
static void EnterChat(Command& command) {
    constexpr int shown = 20;
    command.account.channel = ChannelOf(command);
    BreakSilence(command, command.account.channel);
    command.answer["idx"] = command.database.Number(
        "SELECT id FROM chat WHERE channel = ? ORDER BY id DESC LIMIT 1 OFFSET ?", command.account.channel, shown);
}

static void TellChat(Command& command) {
    Json lines = Json::List();
    // The oldest lines after idx come first, so a client that is more than 50 behind catches up by
    // asking again with the last idx it got.
    for (const ChatLine& line : command.database.All<ChatLine>("WHERE channel = ? AND id > ? ORDER BY id LIMIT 50",
                                                               ChannelOf(command), command.Int("idx")))
        lines.Add(Json::Object({{"idx", line.id},
                                {"usn", line.usn},
                                {"nickname", line.nickname},
                                {"msg", line.text},
                                {"msgtime", line.time.ToText()}}));
    command.answer["msgs"] = std::move(lines);
}

static void Write(Command& command, uint32_t author, const std::string& nickname, const std::string& text) {
    constexpr int longest = 200, kept = 2000;  // characters; lines
    ChatLine line{.channel = ChannelOf(command),
                  .usn = author,
                  .nickname = nickname,
                  .text = engine::FirstChars(text, longest),
                  .time = command.now};
    command.database.Save(line);
    command.database.Run("DELETE FROM chat WHERE id <= ?", line.id - kept);
}

/// Champions of three stars and more, each once.
static void WriteNews(Command& command) {
    constexpr int fewestStars = 3;
    const std::string language = Diary::Today(command).language, name = engine::PlainText(command.account.nickname);
    // The exchange empties the news as they are read, so they are told once. From "12:3,4:2",
    // champion 12 is announced with three stars and champion 4 is passed over.
    for (const std::string& news : engine::Split(std::exchange(command.account.news, ""), ',')) {
        const std::vector<std::string> champion = engine::Split(news, ':');  // and his stars
        if (champion.size() != 2 || engine::IntOr(champion[1]) < fewestStars) continue;
        // The stars choose the sentence, such as ChatBroadcast3. It is stored as finished text, so
        // all readers get it in the same language.
        const std::string text = ZKLocalization::getString("ChatBroadcast" + champion[1], language);
        Write(command, ChatRules::System, "",
              engine::Format(text, name, ZKLocalization::getString("champName" + champion[0], language)));
    }
}

/// In the system's name a client only says that there is news. The words are the server's.
static void Say(Command& command) {
    if (!command.allowances.chatLines.Take(command.address, command.now)) throw Refusal{};
    // The usn in the message decides only between news and a player's own line. Such a line is
    // written under the command's account, whatever number was sent.
    if (command.message["usn"].ToText() == engine::ToText(ChatRules::System))
        WriteNews(command);
    else if (BlockedUntil(command.account.usn, Blocked::Chat, command.now) > command.now)
        throw Refusal{};
    else
        Write(command, command.account.usn, command.account.nickname, command.Text("chat"));
    // Answers with the lines after the client's idx, so the player can see what he wrote without
    // asking again.
    TellChat(command);
}

// --------------------------------------------------------------------------------------------------------------------

std::span<const CommandRow> SocialCommands() {
    // Static for the same reason as in SignInCommands: the rows must outlast the call.
    static constexpr CommandRow rows[] = {
        {WebServerRequest::login_friend_search, FindFriend},
        {WebServerRequest::login_friend_request, AskFriend},
        {WebServerRequest::login_friend_select, AnswerFriend},
        {WebServerRequest::login_friend_delete, RemoveFriend},
        {WebServerRequest::login_friend_list, TellFriends},
        {WebServerRequest::login_friend_invite_list, TellWhoAsks},
        {WebServerRequest::login_friend_game_invite, Invite},
        {WebServerRequest::game_invite_list, TellInvitations},
        {WebServerRequest::game_invite_decline, DeclineCall},
        {WebServerRequest::game_invite_answers, TellWhoDeclined},
        {WebServerRequest::chat_enter, EnterChat},
        {WebServerRequest::chat_list, TellChat},
        {WebServerRequest::chat_msg, Say},
    };
    return rows;
}
