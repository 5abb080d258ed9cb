#pragma once

#include <memory>

#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"
#include "ui/MessageBox.h"

/// A panel that looks for opponents: searches, asks whether to play, waits for the others. The frame of the lobby opens
/// the match room when they are complete.
class MatchingDialogue : public UILobbyPanel {
public:
    void Frame() override;

    /// A game was found: asks the player whether to join in, and tells the server. The search of who doesn't ends with
    /// its panel, if there is one.
    static engine::Task AskToPlay(MatchingDialogue* panel);

protected:
    void StartMatching();
    std::unique_ptr<const MessageBox::Hold> creating;  // a room, until it is there or not

private:
    void Search();
    engine::Task AwaitGame();
    void End(const char* notice = nullptr);  // with a word about it

    bool isSearching = false;  // then nothing is drawn of the panel: only cuts of it would show beside the box
};
