#pragma once

#include <functional>
#include <memory>

#include "lobby/UILobbyPanel.h"
#include "ui/MessageBox.h"

/// A panel that looks for opponents: searches, asks whether to play, waits for the others. The frame of the lobby opens
/// the match room when they are complete.
class MatchingDialogue : public UILobbyPanel {
public:
    void Frame() override;

    /// A game was found. The answer is 1 for yes; it goes to `AnswerToPlay`, which is true when the player joins in.
    static void AskToPlay(std::function<void(int)> answer);
    static bool AnswerToPlay(int yes);

protected:
    void StartMatching();
    std::unique_ptr<const MessageBox::Hold> creating;  // a room, until it is there or not

private:
    void Search();
    void ShowSearch();
    void MatchingResult(int result);
    void End(const char* notice = nullptr);  // with a word about it
};
