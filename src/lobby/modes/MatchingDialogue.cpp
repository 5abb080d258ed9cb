#include "lobby/modes/MatchingDialogue.h"

#include "lobby/states/SocialStates.h"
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
    NetworkManager::Singleton()->Matching();
    MessageBox::ShiftRight(true);
    ShowSearch();
}

void MatchingDialogue::ShowSearch() {
    MessageBox::Create("Searching for game...", "", "", MessageBox::MB_WAITING,
                       [self = engine::Ref<MatchingDialogue>(this)](int result) {
                           if (self) self->MatchingResult(result);
                       });
}

void MatchingDialogue::AskToPlay(std::function<void(int)> answer) {
    MessageBox::Create("Game found.", "", "", MessageBox::MB_YESNO_COUNT, std::move(answer));
    ZKSoundContainer::PlaySound("UI_matching_ok");
}

bool MatchingDialogue::AnswerToPlay(int yes) {
    NetworkManager::Singleton()->gameServer->SendGameMatchPlay(yes == 1);
    if (yes == 1) MessageBox::Create("Waiting for players...", "", "", MessageBox::MB_ROOM, [](int) {});
    return yes == 1;
}

void MatchingDialogue::Frame() {
    NetworkManager& network = *NetworkManager::Singleton();
    if (network.isEvent(Event::MatchingConfirm))
        AskToPlay([self = engine::Ref<MatchingDialogue>(this)](int yes) {
            if (!AnswerToPlay(yes) && self) self->End();
        });
    if (network.isEvent(Event::MatchingFail)) End("Matching fail...");
    if (network.isEvent(Event::ReMatching)) {  // somebody else doesn't want to
        ShowSearch();
        ZKSoundContainer::PlaySound("UI_matching_no");
    }
    if (network.isEvent(Event::Fail) || network.isEvent(Event::Disconnect)) End("MessageInfoTips4");
    UILobbyPanel::Frame();
}

void MatchingDialogue::MatchingResult(int result) {
    constexpr int nobody = 99, closed = -1;
    if (result != nobody && result != closed) return;
    NetworkManager::Singleton()->gameServer->cancelMatching();
    if (result == closed) return End();
    MessageBox::Create("MatchingInfo", "MatchingOver", "", MessageBox::MB_OK,
                       [self = engine::Ref<MatchingDialogue>(this)](int again) {
                           if (self) again == closed ? self->End() : self->Search();
                       });
}

void MatchingDialogue::End(const char* notice) {
    creating = nullptr;
    MessageBox::ShiftRight(false);
    ChattingState::Singleton()->Matching(false);
    if (notice) {
        ZKSoundContainer::PlaySound("UI_matching_no");
        MessageBox::Create("Notice", notice, "", MessageBox::MB_OK, [](int) {});
    }
}
