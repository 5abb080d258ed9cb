// The friends' side of the chat.

#include <algorithm>
#include <vector>

#include "account/FriendInfo.h"
#include "account/MyInfo.h"
#include "account/states/SocialStates.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/modes/MatchKind.h"
#include "lobby/social/UILobbyChattingPopup.h"
#include "lobby/social/UILobbyFriendSlot.h"
#include "lobby/social/UILobbyUserInfoPopup.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/Web.h"
#include "ui/MessageBox.h"
#include "ui/UILobbyInfoMsg.h"

using engine::ToText;
using Event = NetworkManager::GS_Event;
using Players = std::vector<std::shared_ptr<Friend>>;

void UILobbyChattingPopup::UpdateFriend() {
    // The friends have a clock of their own, so asking for lines does not put off this question.
    if (IsDue(updatedTime2, 15, 30, WebServerRequest::login_friend_list)) Quietly(Web().FriendList());
}

// Lists --------------------------------------------------------------------------------------------------------------

static Players Listed(const std::map<uint32_t, std::shared_ptr<Friend>>& records) {
    // The list is a copy in the order of usn, so sorting it leaves the records as they are.
    Players list;
    for (const auto& [usn, player] : records)
        list.push_back(player);
    return list;
}

void UILobbyChattingPopup::InitFriend() {
    FriendInfo& friends = *MyInfo::Singleton()->Friends;
    Players list = fTab == Friends       ? Listed(friends.friendlist)
                   : fTab == Requests    ? Listed(friends.inviteList)
                   : fTab == Invitations ? friends.OpenCalls()
                                         : ChattingState::Singleton()->FindFriend;
    // Lowest level first; friends of the same level stay in the order of usn.
    if (fTab == Friends) std::ranges::stable_sort(list, {}, [](const auto& each) { return each->level; });
    if (fTab == Requests)  // the newest first
        std::ranges::stable_sort(list, std::greater(), [](const auto& each) { return each->time; });
    // Tells a search not yet answered from one that found nobody: the first asks the player to
    // search, the second shows "FriendMsg3".
    const bool isToSearch = fTab == Found && !ChattingState::Singleton()->hasSearched;
    SetText(msgLabel, ZKLocalization::getString(isToSearch ? "social_find" : "FriendMsg" + ToText(fTab)));
    FillRows(friendTable, UILobbyFriendSlot::Row, list, [this](engine::Object* row, const auto& player) {
        auto* slot = row->Get<UILobbyFriendSlot>();
        // The tab's number serves as the slot's type, so List and UILobbyFriendSlot::Type have to
        // keep the same order.
        slot->Init(player, static_cast<UILobbyFriendSlot::Type>(fTab));
        slot->SetCallback([this](const auto& chosen, int action) { OnClickFriendAction(chosen, action); });
    });
    ShowCounts();
}

void UILobbyChattingPopup::ShowCounts() const {
    FriendInfo& friends = *MyInfo::Singleton()->Friends;
    SetText(bandLabel[0], ToText(friends.friendlist.size()) + "/" + ToText(FriendInfo::MostFriends));
    // Band 1 counts requests and band 2 open calls, as in List. Their badges vanish at zero, while
    // that of the friends stays beside its limit.
    for (const size_t i : {1u, 2u}) {
        const size_t count = i == 1 ? friends.inviteList.size() : friends.OpenCalls().size();
        if (bandLabel[i]) bandLabel[i]->object->Parent()->SetVisible(count > 0);
        SetText(bandLabel[i], ToText(count));
    }
}

void UILobbyChattingPopup::OnChangeFriendTab() {
    if (const engine::Toggle* chosen = engine::Toggle::ActiveOf(5)) {
        const std::string& name = chosen->object->name;
        // Any other name means the search. Without an active toggle, fTab stays and the same list
        // is filled again.
        fTab = name == "Tab1" ? Friends : name == "Tab2" ? Requests : name == "Tab3" ? Invitations : Found;
    }
    ShowPart(findObj, fTab == Found);
    InitFriend();
    if (listView) listView->ToStart();
}

void UILobbyChattingPopup::OnClickFind() {
    if (!inputFind || inputFind->Text().empty()) return;
    // Emptied before asking, so that earlier finds are not taken for the new answer.
    ChattingState::Singleton()->FindFriend.clear();
    ChattingState::Singleton()->hasSearched = false;
    Web().FriendSearch(inputFind->Text());
    inputFind->Set("");
}

// Actions ------------------------------------------------------------------------------------------------------------

void UILobbyChattingPopup::OnClickFriendAction(const std::shared_ptr<Friend>& player, int action) {
    Refresh();
    if (action == UILobbyFriendSlot::Show) {
        if (auto* profile = LobbyManager::GetUserInfoPopup()) profile->Open(player);
    } else if (const auto invite = std::dynamic_pointer_cast<GameInvite>(player)) {
        // For a call, every action but Show and Join declines it.
        action == UILobbyFriendSlot::Join ? Join(invite) : Decline(*invite);
    } else {
        FriendInfo& friends = *MyInfo::Singleton()->Friends;
        // Taken out before the server has answered, so the request cannot be decided twice from
        // this list.
        friends.inviteList.erase(player->usn);
        friends.told.insert(player->usn);  // a list that is under way still has him
        LobbyManager::Run(Decide(player, action));
    }
}

engine::Task UILobbyChattingPopup::Decide(std::shared_ptr<Friend> player, int action) {
    // The task holds the player itself, because he has already left the list when the answer
    // comes.
    const int result = co_await Locked(Quietly(Web().FriendSelect(player->usn, action == UILobbyFriendSlot::Accept)));
    UILobbyInfoMsg::Popup(UILobbyFriendSlot::WordFor(result, action, player->nickname), 0);
}

void UILobbyChattingPopup::Decline(GameInvite& invite) {
    // Marks the call as answered before the server knows; Enter goes back to 0 when joining fails.
    invite.join = 1;
    Locked(Quietly(Web().GameInviteDecline(invite.index)));
}

/// A search for opponents ends, or the question whether to play with those that it has found. Whoever has said yes to
/// them keeps his word.
engine::Task UILobbyChattingPopup::JoinInstead(std::shared_ptr<GameInvite> invite) {
    if (!MessageBox::IsFree()) MessageBox::OnClickBack();  // what lies over the search
    // This press is meant for the search itself. If a box still stands afterwards, the search
    // could not be left and the call is given up with a message.
    MessageBox::OnClickBack();
    if (MessageBox::Current()) co_return UILobbyInfoMsg::Popup("FriendCallLate", 0);
    const auto hasEnded = [this] { return !isMatching; };
    // Join would come straight back here while isMatching is set, so it has to wait until that is
    // cleared.
    co_await engine::WaitUntil(hasEnded);
    Join(invite);
}

void UILobbyChattingPopup::Join(const std::shared_ptr<GameInvite>& invite) {
    if (isMatching) return LobbyManager::Run(JoinInstead(invite));
    const auto mode = invite->mode == 0 ? GameInfo::Mode::RankMatch : GameInfo::Mode::PvE;
    // If the match cannot begin, the call is not marked and can still be answered.
    if (!MatchKind{.mode = mode, .isCustom = true, .map = invite->map}.Begin()) return;
    invite->join = 1;

    NetworkManager& network = *NetworkManager::Singleton();
    GameServerRequest& server = *network.gameServer;
    // Where to connect and which room to take must be in place before JoinRoom is called.
    server.address = invite->address;
    server.port = invite->port;
    server.serverCode = invite->servercode;
    server.channel = invite->channel;
    server.room = invite->room;
    server.roomtime = invite->roomtime;
    network.JoinRoom();
    LobbyManager::Run(Enter(invite));
}

/// The line may be lost on the way: then the call can be answered again.
engine::Task UILobbyChattingPopup::Enter(std::shared_ptr<GameInvite> invite) {
    NetworkManager& network = *NetworkManager::Singleton();
    bool hasFailed = false;
    const auto isOver = [&] {
        // Looked at anew on every check and before the box, so a failure counts even when the box
        // has gone in the same moment.
        hasFailed = network.isEvent(Event::Fail) || network.isEvent(Event::Disconnect);
        return hasFailed || !MessageBox::Current();  // the lock, or what is read before it comes back
    };
    co_await engine::WaitUntil(isOver);
    if (!hasFailed) co_return;
    MessageBox::Create("Notice", "MessageInfoTips4", "", MessageBox::MB_OK);
    // Opens the call again, and the Refresh below lets the board show it; a static task has no
    // popup at hand and goes through the shared state.
    invite->join = 0;
    ChattingState::Singleton()->Refresh();
}
