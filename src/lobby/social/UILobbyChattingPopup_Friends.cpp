// The friends' side of the chat.

#include <algorithm>
#include <vector>

#include "account/FriendInfo.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "data/GameInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/social/UILobbyChattingPopup.h"
#include "lobby/social/UILobbyFriendSlot.h"
#include "lobby/social/UILobbyUserInfoPopup.h"
#include "lobby/states/SocialStates.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/Web.h"
#include "ui/MessageBox.h"
#include "ui/UILobbyInfoMsg.h"

using engine::ToText;
using Event = NetworkManager::GS_Event;
using Players = std::vector<std::shared_ptr<Friend>>;

void UILobbyChattingPopup::UpdateFriend() {
    if (IsOnItsWay(WebServerRequest::login_friend_invite_list)) return;
    if (!IsDue(updatedTime2, 15, 30, WebServerRequest::login_friend_list)) return;
    Web().FriendList();
    Web().FriendInviteList();
}

// Lists --------------------------------------------------------------------------------------------------------------

template <class Record>
static Players Listed(const std::map<uint32_t, std::shared_ptr<Record>>& records) {
    Players list;
    for (const auto& [usn, player] : records)
        list.push_back(player);
    return list;
}

/// Those who can still be followed; the old ones are forgotten.
static Players OpenInvitations(FriendInfo& friends) {
    constexpr engine::TimeSpan patience = engine::TimeSpan::Of(0, 0, 3, 0);
    const engine::Date now = engine::Date::Now();
    std::erase_if(friends.gameList, [&](const auto& each) { return now - each.second->time > patience; });
    Players open;
    for (const auto& [usn, invite] : friends.gameList)
        if (invite->join == 0) open.push_back(invite);
    return open;
}

void UILobbyChattingPopup::InitFriend() {
    FriendInfo& friends = *MyInfo::Singleton()->Friends;
    Players list = fTab == Friends       ? Listed(friends.friendlist)
                   : fTab == Requests    ? Listed(friends.inviteList)
                   : fTab == Invitations ? OpenInvitations(friends)
                                         : ChattingState::Singleton()->FindFriend;
    if (fTab == Friends) std::ranges::stable_sort(list, {}, [](const auto& each) { return each->level; });
    if (fTab == Requests || fTab == Invitations)  // the newest first
        std::ranges::stable_sort(list, std::greater(), [](const auto& each) { return each->time; });
    SetText(msgLabel, ZKLocalization::getString("FriendMsg" + ToText(fTab)));
    FillRows(friendTable, UILobbyFriendSlot::Row, list, [this](engine::Object* row, const auto& player) {
        auto* slot = row->Get<UILobbyFriendSlot>();
        slot->Init(player, static_cast<UILobbyFriendSlot::Type>(fTab));
        slot->SetCallback([this](const auto& chosen, int action) { OnClickFriendAction(chosen, action); });
    });
    ShowCounts();
}

int UILobbyChattingPopup::OpenCalls() {
    const auto isOpen = [](const auto& each) { return each.second->join == 0; };
    return static_cast<int>(std::ranges::count_if(MyInfo::Singleton()->Friends->gameList, isOpen));
}

void UILobbyChattingPopup::ShowCounts() const {
    const FriendInfo& friends = *MyInfo::Singleton()->Friends;
    SetText(bandLabel[0], ToText(static_cast<int>(friends.friendlist.size())) + "/50");
    for (const size_t i : {1u, 2u}) {
        const int count = i == 1 ? static_cast<int>(friends.inviteList.size()) : OpenCalls();
        if (bandLabel[i]) bandLabel[i]->object->Parent()->SetVisible(count > 0);
        SetText(bandLabel[i], ToText(count));
    }
}

void UILobbyChattingPopup::OnChangeFriendTab() {
    if (const engine::Toggle* chosen = engine::Toggle::ActiveOf(5)) {
        const std::string& name = chosen->object->name;
        fTab = name == "Tab1" ? Friends : name == "Tab2" ? Requests : name == "Tab3" ? Invitations : Found;
    }
    ShowPart(findObj, fTab == Found);
    InitFriend();
    if (listView) listView->ToStart();
}

void UILobbyChattingPopup::OnClickFind() {
    if (!inputFind || inputFind->Text().empty()) return;
    ChattingState::Singleton()->FindFriend.clear();
    Web().FriendSearch(inputFind->Text());
    inputFind->Set("");
}

// Actions ------------------------------------------------------------------------------------------------------------

void UILobbyChattingPopup::OnClickFriendAction(const std::shared_ptr<Friend>& player, int action) {
    Refresh();
    if (action == UILobbyFriendSlot::Show) {
        if (auto* profile = LobbyManager::GetUserInfoPopup()) profile->Open(player);
    } else if (action == UILobbyFriendSlot::Join) {
        Join(std::dynamic_pointer_cast<GameInvite>(player));
    } else {
        MyInfo::Singleton()->Friends->inviteList.erase(player->usn);
        LobbyManager::Run(Decide(player, action));
    }
}

engine::Task UILobbyChattingPopup::Decide(std::shared_ptr<Friend> player, int action) {
    const int result = co_await Locked(Web().FriendSelect(player->usn, action == UILobbyFriendSlot::Accept));
    UILobbyInfoMsg::Popup(UILobbyFriendSlot::WordFor(result, action, player->nickname), 0);
}

void UILobbyChattingPopup::Join(const std::shared_ptr<GameInvite>& invite) {
    if (!invite || isMatching || !MyInfo::Singleton()->checkEnergy(Prices::MatchOnline)) return;
    invite->join = 1;
    joined = invite;

    NetworkManager& network = *NetworkManager::Singleton();
    GameServerRequest& server = *network.gameServer;
    server.address = invite->address;
    server.port = invite->port;
    server.serverCode = invite->servercode;
    server.channel = invite->channel;
    server.room = invite->room;
    server.roomtime = invite->roomtime;

    GameInfo& game = *GameInfo::Singleton();
    const bool isPvE = invite->mode != 0;
    game.mode = isPvE ? GameInfo::Mode::PvE : GameInfo::Mode::RankMatch;
    game.rule = isPvE ? GameInfo::Intermediate : GameInfo::Normal;
    game.map = invite->map;
    game.match = GameInfo::Three;
    game.mission = ZKGlobalData::ConvertGameModeToMission();
    game.isCustom = true;
    for (const Event old : {Event::Fail, Event::Disconnect, Event::ReJoinFail})
        network.isEvent(old);  // of an earlier room
    network.JoinRoom();
}

/// The room may have gone meanwhile: then the call can be answered again.
void UILobbyChattingPopup::FollowJoin() {
    if (!joined) return;
    NetworkManager& network = *NetworkManager::Singleton();
    const bool hasFailed = network.isEvent(Event::Fail) || network.isEvent(Event::Disconnect);
    if (!hasFailed && MessageBox::IsLock()) return;
    if (hasFailed) MessageBox::Create("Notice", "MessageInfoTips4", "", MessageBox::MB_OK);
    std::exchange(joined, nullptr)->join = 0;
    Refresh();
}
