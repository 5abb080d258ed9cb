/*
 * Shows a vote on giving up in phases that share one deadline, `timer`. StartVote asks for 20
 * seconds, each Vote fills the next mark, and EndVote or TellOthersGiveUp sets `result`, which
 * stays for 2 seconds. Frame tells the phases apart by `result` and the time left; it also votes
 * no for a player who hasn't answered, and closes the popup.
 */
#include "hud/battle/UIVotePopup.h"

#include "data/GameTerms.h"
#include "data/RoomInfo.h"
#include "data/ZKLocalization.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "match/ZKGameMissionBase.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "sim/ZKGameWorld.h"
#include "ui/ScreenParts.h"

using engine::Clock;

static constexpr float voteSeconds = 20, resultSeconds = 2;

void UIVotePopup::Mark(size_t place, const char* sprite) {
    for (const Marks* marks : {&voteSpr, &miniVoteSpr})
        if ((*marks)[place]) (*marks)[place]->sprite = sprite;
}

/// The team may vote again some time after that moment.
static void LockVotes(float from) {
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    // With a wait of 60, a vote that starts at tick 100 is due to end at 120 and locks the next
    // one until 180. If it is settled at 110, EndVote moves that to 170.
    const float wait = GameTerms::Current()->rule == GameTerms::RankSolo ? 120 : 60;
    if (world && world->Mission()) world->Mission()->time_NextVote = from + wait;
}

void UIVotePopup::StartVote(bool yes) {
    timer = Clock::TickTime() + voteSeconds;
    LockVotes(timer);
    ShowQuestion(true);
    const GameTerms& game = *GameTerms::Current();
    const auto voters = static_cast<size_t>(game.room->Voters(game.team));
    // With two voters, places 0 and 1 get the gauge's open mark and place 2 doesn't.
    for (size_t i = 0; i < voteSpr.size(); ++i)
        Mark(i, i < voters ? "Ui_gauge_surrender_0" : "");
    result = nullptr;
    count = 0;
    isVote = false;
    object->SetVisible(true);
    // Has to come last: the answer sets isVote and hides the question, which the lines above would
    // undo.
    if (yes) OnClickYes();
}

void UIVotePopup::ShowQuestion(bool on) {
    // The frame turns transparent instead of being hidden, as the small view hangs below it and
    // would vanish too.
    if (voteFrameSprite) voteFrameSprite->color = {1, 1, 1, on ? 1.0f : 0.0f};
    ShowPart(yesButton, on);
    ShowPart(noButton, on);
    ShowPart(miniVoteObject, !on);
}

static void SendVote(bool yes) {
    NetworkManager::Singleton()->gameServer->SendGiveUpVote(yes);
}

void UIVotePopup::OnClickYes() {
    isVote = true;
    ShowQuestion(false);
    SendVote(true);
}

void UIVotePopup::OnClickNo() {
    isVote = true;
    ShowQuestion(false);
    SendVote(false);
}

void UIVotePopup::OnClickMini() {
    object->SetVisible(true);
    // Only the frame comes back, not the two buttons: the player has already answered.
    if (voteFrameSprite) voteFrameSprite->color.a = 1;
}

void UIVotePopup::Vote(uint32_t, bool yes) {
    // Marks fill in the order in which votes arrive, whoever cast them; votes beyond the last mark
    // are dropped.
    if (count >= static_cast<int>(voteSpr.size())) return;
    Mark(static_cast<size_t>(count), yes ? "Ui_gauge_surrender_1" : "Ui_gauge_surrender_2");
    ++count;
}

void UIVotePopup::EndVote(bool yes) {
    LockVotes(Clock::TickTime());
    ShowResult(yes ? "Vote4" : "Vote5");
}

void UIVotePopup::TellOthersGiveUp() {
    // Keeps ShowResult from bringing up the small view: this player had no part in that vote.
    isVote = false;
    ShowQuestion(true);
    for (size_t i = 0; i < voteSpr.size(); ++i)
        Mark(i, "");
    ShowResult("Vote6");
}

void UIVotePopup::ShowResult(const char* text) {
    timer = Clock::TickTime() + resultSeconds;
    // Only the pointer is kept, so the text must outlive the popup; the callers pass literals.
    result = text;
    ShowPart(yesButton, false);
    ShowPart(noButton, false);
    ShowPart(miniVoteObject, isVote);  // it may come after both have closed
    object->SetVisible(true);
}

void UIVotePopup::Frame() {
    const float remaining = timer - Clock::TickTime();
    if (result) return remaining < 0 ? Close() : ShowTexts(ZKLocalization::getString(result));
    if (remaining >= 0) return ShowTexts(engine::Format(ZKLocalization::getString("Vote1"), engine::ToInt(remaining)));
    ShowTexts("");
    // OnClickNo sets isVote, so the no is sent once and not in each following frame. The popup
    // then waits up to 2 seconds more for a result, which would set a new deadline.
    if (!isVote) OnClickNo();
    if (remaining < -resultSeconds) Close();
}

void UIVotePopup::ShowTexts(const std::string& text) {
    for (engine::Label* label : {timerLabel.Get(), miniVoteTimer.Get()})
        if (label) label->text = text;
}

void UIVotePopup::Close() {
    ShowPart(miniVoteObject, false);
    object->SetVisible(false);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUIVotePopup() {
    engine::Describe<UIVotePopup>("UIVotePopup")
        .Fields<&UIVotePopup::yesButton, &UIVotePopup::noButton, &UIVotePopup::timerLabel, &UIVotePopup::miniVoteTimer,
                &UIVotePopup::voteSpr, &UIVotePopup::miniVoteSpr, &UIVotePopup::miniVoteObject,
                &UIVotePopup::voteFrameSprite>()
        .Operations<&UIVotePopup::OnClickYes, &UIVotePopup::OnClickNo, &UIVotePopup::OnClickMini>();
}
