#include "lobby/modes/MatchingDialogue.h"

#include <utility>

#include "account/states/SocialStates.h"
#include "engine/base/Clock.h"
#include "lobby/LobbyManager.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "ui/MessageBox.h"
#include "ui/ZKSoundContainer.h"

using Event = NetworkManager::GS_Event;

void MatchingDialogue::StartMatching() {
    Search();
    ChattingState::Singleton()->Matching(true);
}

void MatchingDialogue::Search() {
    isSearching = true;
    NetworkManager::Singleton()->Matching();
    MessageBox::ShiftRight(true);
    LobbyManager::Run(AwaitGame());
}

/// Until one is found. That takes the box over, and this ends. What else is read meanwhile only covers it.
engine::Task MatchingDialogue::AwaitGame() {
    constexpr int nobody = 99, closed = -1;
    const int result = co_await MessageBox::Ask("Searching for game...", "search_alone", "", MessageBox::MB_WAITING);
    if (result != nobody && result != closed) co_return;
    NetworkManager::Singleton()->gameServer->cancelMatching();
    if (result == closed) co_return End();
    const int again = co_await MessageBox::Ask("MatchingInfo", "MatchingOver", "", MessageBox::MB_OK);
    again == closed ? End() : Search();
}

engine::Task MatchingDialogue::AskToPlay(MatchingDialogue* panel) {
    constexpr float longest = 35;  // seconds; the others have answered long before
    ZKSoundContainer::PlaySound("UI_matching_ok");
    const int yes = co_await MessageBox::Ask("Game found.", "", "", MessageBox::MB_YESNO_COUNT);
    NetworkManager::Singleton()->gameServer->SendGameMatchPlay(yes == 1);
    if (yes != 1 && panel) panel->End();
    const bool isOver = MessageBox::Current() && !MessageBox::IsLock();  // just now: somebody else has declined
    if (yes != 1 || isOver) co_return;
    const auto others = MessageBox::Ask("Waiting for players...", "", "", MessageBox::MB_ROOM);
    const auto isDecided = [others, end = engine::Clock::TickTime() + longest] {
        return others->Done() || engine::Clock::TickTime() > end;
    };
    co_await engine::WaitUntil(isDecided);
    if (others->Done()) co_return;
    MessageBox::Close();  // the server says nothing, and no key does it
    NetworkManager::Singleton()->gameServer->cancelMatching();
    NetworkManager::Singleton()->setEvent(Event::Disconnect);
}

void MatchingDialogue::Frame() {
    if (isSearching) engine::SetAlpha(object, 0);  // shown it stays, or no event would be heard here
    NetworkManager& network = *NetworkManager::Singleton();
    if (network.isEvent(Event::MatchingConfirm)) LobbyManager::Run(AskToPlay(this));
    if (network.isEvent(Event::MatchingFail)) End("Matching fail...");
    if (network.isEvent(Event::ReMatching)) {  // somebody else doesn't want to
        LobbyManager::Run(AwaitGame());
        ZKSoundContainer::PlaySound("UI_matching_no");
    }
    const bool isOwnWay = isSearching || creating;  // else it leads into a friend's room, and the chat watches it
    if (isOwnWay && (network.isEvent(Event::Fail) || network.isEvent(Event::Disconnect))) End("MessageInfoTips4");
    UILobbyPanel::Frame();
}

void MatchingDialogue::End(const char* notice) {
    creating = nullptr;
    if (std::exchange(isSearching, false)) engine::SetAlpha(object, 1);
    MessageBox::EndSearch();
    MessageBox::ShiftRight(false);
    ChattingState::Singleton()->Matching(false);
    if (notice) {
        ZKSoundContainer::PlaySound("UI_matching_no");
        MessageBox::Create("Notice", notice, "", MessageBox::MB_OK, nullptr);
    }
}
