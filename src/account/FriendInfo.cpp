/*
 * Turns the server's JSON objects into records of players, invitations and rankings, and keeps the
 * lists made of them. The derived Update methods read the common fields through Friend::Update
 * first and then their own, and ReadAll builds a fresh record for each element. An update replaces
 * a list of friends, requests or ranks whole, but merges gameList, so that an answer given to an
 * invitation survives the next list. OpenCalls works on that merged state.
 */
#include "account/FriendInfo.h"

#include <algorithm>

#include "account/ServerClock.h"
#include "data/GameTerms.h"
#include "data/ServerValues.h"
#include "engine/base/Text.h"
#include "ui/ZKSoundContainer.h"

using engine::Json;

void Friend::Update(const Json& data) {
    usn = GetUintValue(data, "usn");
    nickname = GetStringValue(data, "nickname");
    level = GetIntValue(data, "lv");
    // Without an iconid the number under champ stands in for it; Rank::Update turns that into a
    // champion's icon afterwards.
    icon = GetIntValue(data, data.Find("iconid") ? "iconid" : "champ");
    // A field that is absent here, or a time that cannot be read, leaves the member as it was: in
    // a new record that is server 1 and bundle 0.
    if (data.Find("sgp")) server = GetIntValue(data, "sgp");
    if (data.Find("bundle")) bundle = GetIntValue(data, "bundle");
    if (const auto when = ServerClock::Read(GetStringValue(data, "time"))) time = *when;
}

void GameInvite::Update(const Json& data) {
    Friend::Update(data);
    const std::string place = GetStringValue(data, "ip");
    // Address and port come in one text: "host:7000" gives host and 7000. Without a colon, find
    // returns npos, substr then takes the whole text as the address, and the port is 0.
    const size_t colon = place.find(':');
    address = place.substr(0, colon);
    port = colon == std::string::npos ? 0 : engine::IntOr(place.substr(colon + 1));
    index = GetIntValue(data, "idx");
    servercode = GetIntValue(data, "servercode");
    channel = GetIntValue(data, "channel");
    room = GetIntValue(data, "roomno");
    roomtime = GetIntValue(data, "gameid");
    mode = GetIntValue(data, "type");
    map = static_cast<GameTerms::Map>(GetIntValue(data, "map"));
}

void Rank::Update(const Json& data) {
    Friend::Update(data);
    if (data.Find("champ")) champ = GetUintValue(data, "champ");
    // Champion 3 without an iconid gets icon 103. This has to follow Friend::Update, which has put
    // the bare champion number into icon.
    if (!data.Find("iconid") && champ) icon = IconOfChampions + static_cast<int>(champ);
    rank = GetIntValue(data, "rank");
    count = GetCountValue(data, "cnt");
    win = GetCountValue(data, "win");
    // Losses aren't read but derived: 10 matches with 6 won make 4 lost.
    lose = count - win;
}

void RankArena::Update(const Json& data) {
    Friend::Update(data);
    rank = GetIntValue(data, "rank");
    power = GetIntValue(data, "fp");
}

void Master::UpdateChamp(const Json& list, int group) {
    constexpr size_t groupSize = 3;
    for (size_t i = 0; i < std::min(list.Size(), groupSize); ++i) {
        const Json& data = list.At(i);
        // Group 0 fills slots 0 to 2 and group 1 slots 3 to 5. The arrays hold six, so no other
        // group fits. Entries after the third are ignored, and a shorter list leaves the remaining
        // slots as they were.
        const size_t slot = static_cast<size_t>(group) * groupSize + i;
        champ[slot] = GetUintValue(data, "champid");
        grade[slot] = GetIntValue(data, "grade");
        lv[slot] = GetIntValue(data, "lv");
        play[slot] = GetIntValue(data, "play");
        win[slot] = GetCountValue(data, "win");
        kill[slot] = static_cast<float>(GetIntValue(data, "kill"));
        death[slot] = GetSingleValue(data, "death");
        assist[slot] = GetSingleValue(data, "assist");
        gold[slot] = GetSingleValue(data, "gold");
        rate[slot] = GetSingleValue(data, "winrate");
        kda[slot] = GetSingleValue(data, "kda");
    }
}

void Master::UpdateRank(const std::string& text) {
    if (text.empty()) return;
    const std::vector<std::string> places = engine::Split(text, ',');
    // "12,0,40" sets the first three ranks and leaves the other two alone; places beyond the
    // array's five are dropped.
    for (size_t i = 0; i < std::min(places.size(), rank.size()); ++i)
        rank[i] = engine::IntOr(places[i]);
}

// Lists ---------------------------------------------------------------------------------------------------------------

template <class Record>
static std::shared_ptr<Record> Read(const Json& data) {
    auto record = std::make_shared<Record>();
    record->Update(data);
    return record;
}

template <class Record>
static std::vector<std::shared_ptr<Record>> ReadAll(const Json& list) {
    std::vector<std::shared_ptr<Record>> records;
    for (const Json& data : list.Elements())
        records.push_back(Read<Record>(data));
    return records;
}

/// Sounds once for everything newer than what has been seen.
static void Announce(const Friend& entry, engine::Date& newest) {
    // An entry exactly as old as the newest one stays silent too, so the same list sent again
    // makes no sound.
    if (entry.time <= newest) return;
    newest = entry.time;
    ZKSoundContainer::PlaySound("UI_alram");
}

void FriendInfo::Update(const Json& list) {
    friendlist.clear();
    // Keyed by usn: of two entries for the same player the later one stays.
    for (auto& entry : ReadAll<Friend>(list))
        friendlist[entry->usn] = std::move(entry);
}

void FriendInfo::UpdateInvite(const Json& list) {
    inviteList.clear();
    for (auto& entry : ReadAll<Friend>(list)) {
        Announce(*entry, lastInvite);
        inviteList[entry->usn] = std::move(entry);
    }
}

void FriendInfo::UpdateGameInvite(const Json& list) {
    // Anything but a list leaves the held invitations alone, whereas an empty list removes them
    // all below.
    if (!list.IsList()) return;
    const auto entries = ReadAll<GameInvite>(list);
    std::erase_if(gameList, [&](const auto& held) {  // that room has closed
        return std::ranges::none_of(entries, [&](const auto& entry) { return entry->usn == held.first; });
    });
    for (const auto& entry : entries) {
        std::shared_ptr<GameInvite>& held = gameList[entry->usn];
        // A new sender has a null entry here, made by operator[]. For a known one, index tells
        // whether the call is new: the same or a lower index keeps the held record and with it
        // join, so an answered call stays answered. A higher one puts in the fresh record, whose
        // join is 0 again.
        if (held && held->index >= entry->index) continue;
        Announce(*entry, lastGameInvite);
        held = entry;
    }
}

std::vector<std::shared_ptr<Friend>> FriendInfo::OpenCalls() {
    const engine::Date now = engine::Date::Now();
    // Old calls go whether they were answered or not. If the server's next list still has such a
    // call, it comes back with its old time and is dropped here again before open is filled.
    std::erase_if(gameList, [&](const auto& each) { return now - each.second->time > GameInvite::Life; });
    std::vector<std::shared_ptr<Friend>> open;
    for (const auto& [usn, invite] : gameList)
        if (invite->join == 0) open.push_back(invite);
    // Calls of the same time keep the order of the map, by usn, so the list doesn't jump between
    // two calls of this method.
    std::ranges::stable_sort(open, std::greater(), [](const auto& each) { return each->time; });
    return open;
}

void FriendInfo::UpdateRank(const Json& list) {
    rankList = ReadAll<Rank>(list);
}
void FriendInfo::UpdateRank2(const Json& list) {
    rankList2 = ReadAll<Rank>(list);
}
void FriendInfo::UpdateRank3(const Json& list) {
    rankList3 = ReadAll<RankArena>(list);
}
