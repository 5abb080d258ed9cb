/*
 * Picks one open call or friend request per frame and keeps it on the board until it is answered,
 * a call takes its place or, for a request, its patience runs out. An expired request is noted in
 * the set of told players, which the choice of the next one respects. Whatever is pressed on the
 * slot goes to the chat popup, which acts on it.
 */
#include "lobby/social/UILobbyCallNotice.h"

#include "account/FriendInfo.h"
#include "account/MyInfo.h"
#include "engine/base/Clock.h"
#include "engine/scene/Values.h"
#include "lobby/LobbyManager.h"
#include "lobby/social/UILobbyChattingPopup.h"
#include "lobby/social/UILobbyFriendSlot.h"
#include "net/Web.h"
#include "tutorial/TutorialManager.h"
#include "tutorial/UITutorialPopup.h"
#include "ui/MessageBox.h"

static FriendInfo& Friends() {
    return *MyInfo::Singleton()->Friends;
}

static bool IsCall(const std::shared_ptr<Friend>& player) {
    return std::dynamic_pointer_cast<GameInvite>(player) != nullptr;
}

void UILobbyCallNotice::Frame() {
    const bool isLed = TutorialManager::isPlayTutorial() || UITutorialPopup::IsSystemOpen();
    if (!isLed) Ask();
    const bool isOld = shown && !IsCall(shown) && engine::Clock::TickTime() - since > Patience;
    // Noted before Next() runs below, so the expired request is passed over in this same frame.
    if (isOld) Friends().told.insert(shown->usn);
    // Nothing is shown while the player is being led; afterwards a request gets its full time
    // again.
    Show(isLed ? nullptr : Next());
    const MessageBox* box = MessageBox::Current();
    if (board) LiftOverBoxes(board, box && box->buttonMode == MessageBox::MB_WAITING);
}

/// One question for both, because every player in every lobby asks it.
void UILobbyCallNotice::Ask() {
    constexpr float often = 8;
    const float now = engine::Clock::TickTime();
    // A refusal leaves `asked` alone, so the next frame tries again.
    if (now - asked <= often || MessageBox::IsLock() || Web().IsOnItsWay(WebServerRequest::game_invite_list)) return;
    asked = now;
    Quietly(Web().GameInviteList());
}

/// Calls first: they don't wait for long.
std::shared_ptr<Friend> UILobbyCallNotice::Next() const {
    if (const auto calls = Friends().OpenCalls(); !calls.empty()) return calls.front();
    for (const auto& [usn, player] : Friends().inviteList)
        if (!Friends().told.contains(usn)) return player;
    return nullptr;
}

/// Requests are listed anew again and again.
static bool IsSame(const std::shared_ptr<Friend>& one, const std::shared_ptr<Friend>& other) {
    // Requests are compared by usn, because a new list may hold another object for the same
    // player. Without this, `since` would start anew and the request might never grow old.
    return one == other || (one && other && !IsCall(one) && !IsCall(other) && one->usn == other->usn);
}

void UILobbyCallNotice::Show(std::shared_ptr<Friend> next) {
    if (IsSame(next, shown)) return;
    shown = std::move(next);
    since = engine::Clock::TickTime();
    Entrance::Show(board, shown != nullptr);
    if (!shown || !slot) return;
    slot->Init(shown, IsCall(shown) ? UILobbyFriendSlot::Call : UILobbyFriendSlot::Invite);
    slot->SetCallback([](const std::shared_ptr<Friend>& player, int action) {
        if (auto* chat = LobbyManager::GetChattingPopup()) chat->OnClickFriendAction(player, action);
    });
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyCallNotice() {
    using Notice = UILobbyCallNotice;
    engine::Describe<Notice>("UILobbyCallNotice").Fields<&Notice::board, &Notice::slot>();
}
