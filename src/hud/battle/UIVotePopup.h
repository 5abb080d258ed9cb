#pragma once

#include <array>

#include "engine/interface/Widgets.h"

/// The own team's vote on giving up: a question with a countdown, then a small view of how the others vote, then the
/// result. That of the other side is told here too.
class UIVotePopup : public engine::Component {
public:
    using Marks = std::array<engine::Ref<engine::Sprite>, 3>;

    void Frame() override;

    void StartVote(bool yes);  // `yes`: the player has asked for it
    void Vote(uint32_t usn, bool yes);
    void EndVote(bool yes);
    void TellOthersGiveUp();
    void OnClickYes();
    void OnClickNo();
    void OnClickMini();  // shows the popup again

    // From the layout.
    engine::Ref<engine::Label> timerLabel, miniVoteTimer;
    Marks voteSpr, miniVoteSpr;
    engine::Ref<engine::Object> miniVoteObject;   // what is left to see for who has voted
    engine::Ref<engine::Sprite> voteFrameSprite;  // everything else hangs below it
    engine::Ref<engine::Object> yesButton, noButton;

    float timer = 0;      // tick clock: end of the vote, then of the result
    bool isVote = false;  // the player has voted
    int count = 0;        // marks used

private:
    void Mark(size_t place, const char* sprite);
    void ShowResult(const char* text);
    void ShowQuestion(bool on);
    void ShowTexts(const std::string& text);
    void Close();

    const char* result = nullptr;  // its text, once it is known
};

void RegisterUIVotePopup();
