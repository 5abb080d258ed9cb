// Two books that give champions.

#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "data/ZKHeroDataDefine.h"
#include "engine/base/Date.h"
#include "engine/base/Text.h"
#include "lobby/LobbyManager.h"
#include "lobby/shop/UILobbyGachar.h"
#include "net/Web.h"
#include "tutorial/TutorialManager.h"
#include "tutorial/UITutorialPopup.h"
#include "ui/MessageBox.h"
#include "ui/ScreenParts.h"

using engine::Task;

/// The books and the way to them.
static LobbyManager& LobbyWithBooks() {
    // The callers use the main panel and the book panel without a test of their own, so a lobby
    // that lacks either has to be caught here.
    LobbyManager* lobby = LobbyManager::Singleton();
    if (!lobby || !lobby->mainPanel || !LobbyManager::GetGacharPanel()) UITutorialPopup::GiveUp("there are no books");
    return *lobby;
}

/// False when the free card of that book was drawn before: who knows how needs no lesson.
static bool IsCardFree(int book) {
    // The call takes a time span, but only its yes or no counts here.
    engine::TimeSpan left;
    return MyInfo::Singleton()->checkFreeGachar(left, book);
}
// Sends the server the number after the current step: with the account at 3 it sends 4. The
// account's own number isn't touched here.
static void NoteAsLearned() {
    Web().TutorialStateUpdate(MyInfo::Singleton()->tutorial + 1);
}

// Gives the name of the first champion in that book's list whom the account holds with a grade
// above 0. The list's order decides when he has several of them.
static std::string NameOfNewcomer(size_t book) {
    for (const uint32_t id : Prices::ChampionsOfLessons[book])
        if (const auto champion = MyInfo::Singleton()->getChamp(id); champion && champion->grade > 0)
            return ZKHeroDataDefine::HeroName(id);
    // With none of them in the account the speech still needs a name, so champion 1 lends his.
    return ZKHeroDataDefine::HeroName(uint32_t{1});
}

/// Until the card has been taken, or it is sure that none comes.
static Task SeeCard(UITutorialPopup& lesson, engine::Ref<UILobbyGachar> books) {
    // Remembered before the wait: once the lesson's step differs from it, the lesson has moved on
    // and the hand has no more to show.
    const int before = lesson.Step();
    const engine::Ref<engine::Object> accept = FindPart(books->object, "Result/AcceptButton");
    // An open message box keeps the loop going even when the panel has left Drawn, so a refusal is
    // read to its end before DrawCard looks at the panel and offers another try.
    while (lesson.Step() == before && books->IsOpen() &&
           (MessageBox::Current() || books->step == UILobbyGachar::Drawn)) {
        // Without an accept button the hand stays hidden, but the wait works all the same.
        const bool isReady = accept && accept->Shown() && !MessageBox::Current();
        if (isReady) lesson.PointAt(accept);
        ShowPart(lesson.pointing, isReady);
        co_await engine::NextFrame{};
    }
    ShowPart(lesson.pointing, false);
}

/// When no card was given, because the advert was closed or the server refused, he tries again.
static Task DrawCard(UITutorialPopup& lesson, int book) {
    constexpr int mostTries = 3;
    engine::Ref<UILobbyGachar> books = LobbyManager::GetGacharPanel();
    lesson.SetTouchBlock(true);
    lesson.followBoardSprite = false;
    // Books count from 0 and their containers from 1: book 0 is SelectBook/Container1.
    co_await lesson.Focus(books->object, "SelectBook/Container" + engine::ToText(book + 1));
    co_await lesson.Answer();  // it has opened
    // The button is offered at tries 0, 1 and 2; the fourth round gives up before it is shown
    // again.
    for (int tries = 0;; ++tries) {
        if (tries == mostTries) UITutorialPopup::GiveUp("no card is to be had");
        lesson.SetTouchBlock(true);
        co_await lesson.Focus(books->object, "SelectCount/OneButton");
        lesson.SetTouchBlock(false);
        co_await SeeCard(lesson, books);
        // A panel that is open and back at ChooseCount has given no card. If it is closed or at
        // another step, the drawing is over.
        if (!books->IsOpen() || books->step != UILobbyGachar::ChooseCount) break;
    }
    lesson.followBoardSprite = true;
}

Task UITutorialPopup::Tutorial4() {
    const LobbyManager& lobby = LobbyWithBooks();
    if (!IsCardFree(0)) co_return NoteAsLearned();
    co_await Speech(301, Nickname());
    co_await Speech(302, Nickname());
    HideSpeech();
    co_await Focus(lobby.mainPanel->object, "Menu6");
    co_await DrawCard(*this, 0);
    // Looked up after the draw, because the new champion can't be found in the account before it.
    const std::string newcomer = NameOfNewcomer(0);
    co_await Speech(303, newcomer);
    HideSpeech();
}

Task UITutorialPopup::Tutorial5() {
    LobbyManager& lobby = LobbyWithBooks();
    if (!IsCardFree(1)) co_return NoteAsLearned();
    co_await Speech(304, Nickname());
    HideSpeech();
    // The books may already be open, and then the way through the menu is left out.
    if (!LobbyManager::GetGacharPanel()->IsOpen()) co_await Focus(lobby.mainPanel->object, "Menu6");
    co_await DrawCard(*this, 1);
    const std::string newcomer = NameOfNewcomer(1);
    co_await Speech(305, newcomer);
    HideSpeech();
    if (!LobbyManager::GetGacharPanel()->IsOpen()) co_return;
    // No co_await stands between the two assignments, so the lesson can't be suspended while the
    // flag is down.
    TutorialManager::isPlayTutorial() = false;  // the key rests during lessons
    lobby.OnClickBack();
    TutorialManager::isPlayTutorial() = true;
}
