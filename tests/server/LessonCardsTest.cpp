// Two cards that a new player is shown how to draw, with the server that gives them.

#include "LobbyVisit.h"
#include "account/AdmobManager.h"
#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "engine/system/Services.h"
#include "lobby/modes/UILobbyQuickMatch.h"
#include "lobby/shop/UILobbyGachar.h"
#include "lobby/shop/UILobbyGetChampEffectPopup.h"
#include "lobby/shop/UILobbyShopPopup.h"
#include "support/Pupil.h"

namespace {

// A player in the middle of the lesson about drawing cards. The constructor ends with Enter, so
// each test starts in the lobby; a change to account made later needs another Enter.
struct LessonCards : LobbyVisit {
    LessonCards() {
        // No grade is set, and Owned counts a champion only with a grade above 0. The ids are
        // those of the two pairs from which the tests expect one each, 6 or 14 and 2 or 19.
        for (const uint32_t id : {2, 6, 14, 19}) {  // not his yet
            Champion champion{.usn = account.usn, .id = id};
            server.database.Save(champion);
        }
        account.tutorial = TutorialStep::FirstBattle;
        AdmobManager::Singleton()->Init();
        AdmobManager::Singleton()->Request();
        Enter();
    }
    int Owned(std::initializer_list<uint32_t> champions) {
        int count = 0;
        for (const uint32_t id : champions)
            count += server.database.Find<Champion>(account.usn, id).value_or(Champion()).grade > 0;
        return count;
    }
    /// What is asked of him, and what every player finds by himself: he reads messages and greets who has come.
    bool LearnUntil(const std::function<bool()>& holds, float patience = 200) {
        // Patience is used up by one frame's time in each turn, so the loop ends even if nothing
        // happens. The condition is asked once more at the end, for the last turn may have
        // fulfilled it.
        for (; patience > 0 && !holds(); patience -= Pupil::FrameTime) {
            if (pupil.Follow()) continue;
            if (const MessageBox* box = MessageBox::Current(); box && !MessageBox::IsLock()) MessageBox::Close();
            LobbyManager::GetChampEffectPopup()->OnClickBack();
        }
        return holds();
    }

    Pupil pupil;
};

}  // namespace

TEST_F(LessonCards, BringAChampionEachAndLeadOnToTheFirstMatch) {
    LobbyManager& lobby = *LobbyManager::Singleton();
    EXPECT_TRUE(LearnUntil([&] { return Held().tutorial == TutorialStep::CoinBook; }));
    EXPECT_EQ(Owned({6, 14}), 1);
    EXPECT_TRUE(LearnUntil([&] { return Held().tutorial == TutorialStep::RubyBook; }));
    EXPECT_EQ(Owned({2, 19}), 1);
    EXPECT_TRUE(LearnUntil([&] { return lobby.curPanel == lobby.quickMatchPanel.Get(); }));
    Run(2);
    EXPECT_FALSE(TutorialManager::isPlayTutorial());
    EXPECT_FALSE(MessageBox::Current());
}

TEST_F(LessonCards, AreDrawnAgainAfterARefusalAClosedAdvertOrALostAnswer) {
    const auto isCounting = [] { return LobbyManager::GetGacharPanel()->step == UILobbyGachar::ChooseCount; };
    EXPECT_TRUE(LearnUntil(isCounting));
    // The advert now closes without a reward. One Follow is the tap that starts it, and the step
    // must stay where it was.
    engine::Ad::Set().rewards = false;
    Run(1);
    pupil.Follow();
    Run(1);
    EXPECT_EQ(Held().tutorial, TutorialStep::FirstBattle);
    engine::Ad::Set().rewards = true;
    Run(1);
    refusal = 500;
    EXPECT_TRUE(LearnUntil([&] { return refusal == 0; }));
    EXPECT_EQ(Held().tutorial, TutorialStep::FirstBattle);
    // The server gives the card and moves on, but the client doesn't hear of it, so MyInfo is
    // watched rather than Held(). One champion of the pair shows that asking again brought no
    // second one.
    lostAnswers = 1;
    EXPECT_TRUE(LearnUntil([&] { return MyInfo::Singleton()->tutorial == TutorialStep::CoinBook; }));
    EXPECT_EQ(Owned({6, 14}), 1);

    // The fixture's account still stands at the first step; without this Enter would begin there
    // again.
    account = Held();
    Enter();  // he has left in the middle, and begins where he was
    EXPECT_TRUE(LearnUntil([&] { return MyInfo::Singleton()->tutorial == TutorialStep::RubyBook; }));
    EXPECT_EQ(Owned({2, 19}), 1);
}

TEST_F(LessonCards, CanWaitWhenNoAdvertIsThere) {
    engine::Ad::Set().rewards = false;
    EXPECT_TRUE(LearnUntil([] { return !TutorialManager::isPlayTutorial(); }));
    engine::Ad::Set().rewards = true;
    // The lesson is over only for the client: the server keeps the step, so it can be taken up
    // later.
    EXPECT_EQ(Held().tutorial, TutorialStep::FirstBattle);
    EXPECT_FALSE(MessageBox::Current());
    EXPECT_FALSE(TutorialManager::Singleton()->IsTouchBlock());
    LobbyManager::Singleton()->OnClickHome();
    Run(0.5f);
    EXPECT_FALSE(LobbyManager::GetGacharPanel()->IsOpen());
}

TEST_F(LessonCards, LeadToAMatchWithAHandThatLiesOverNothingElse) {
    account.tutorial = TutorialStep::RubyBook;
    account.energy = account.ruby = 0;
    LobbyManager& lobby = Enter();
    EXPECT_TRUE(LearnUntil([&] { return lobby.curPanel == lobby.quickMatchPanel.Get() && Pupil::IsShown(); }));
    const engine::Object* start = lobby.quickMatchPanel->object->Find("Start");
    const auto press = [&](const engine::Object* button) {
        EXPECT_TRUE(PressPart(button));
        // Twenty frames of 0.05, a second after each press: while the hand is shown, Start must be
        // the topmost thing at its own pixel.
        for (int frame = 0; frame < 20; ++frame, Run(0.05f))
            EXPECT_FALSE(Pupil::IsShown() && engine::Touches::ObjectUnder(PixelOf(start)) != start) << frame;
    };
    press(start);
    press(MessageBox::Current()->button3->object);  // energy, for which
    press(MessageBox::Current()->button2->object);  // he lacks rubies
    EXPECT_TRUE(LobbyManager::GetShopPopup()->IsOpen());
    lobby.OnClickHome();
}
