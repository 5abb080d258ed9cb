// Daily quests and mail.

#include <algorithm>

#include "account/MyInfo.h"
#include "account/PostData.h"
#include "account/QuestManager.h"
#include "account/states/EventStates.h"
#include "data/TutorialStep.h"
#include "engine/interface/Controls.h"
#include "engine/interface/Lists.h"
#include "lobby/LobbyManager.h"
#include "lobby/UILevelUpPopup.h"
#include "lobby/UILobbyCommonRewardPopup.h"
#include "lobby/days/UILobbyDailyQuestPopup.h"
#include "lobby/days/UILobbyQuestSlot.h"
#include "lobby/social/UILobbyPostPopup.h"
#include "net/Web.h"
#include "tutorial/UITutorialPopup.h"
#include "ui/MessageBox.h"

/// What was gained is being looked at.
static bool IsTold() {
    // The reward and the new level have separate windows, and either one counts.
    const UILobbyPopup* reward = LobbyManager::GetCommonRewardPopup();
    return (reward && reward->IsOpen()) || UILevelUpPopup::IsOpen();
}

engine::Task UITutorialPopup::Tutorial12() {
    constexpr int lesson = QuestData::ChampLevelUp;
    LobbyManager& lobby = *LobbyManager::Singleton();
    UILobbyDailyQuestPopup* quests = lobby.dailyQuestPopup;
    if (!quests) GiveUp("no quests");
    // Complete means that the reward is still to be fetched. The loop below relies on the state
    // changing once it has been given.
    const auto isDone = [] {
        const auto& all = QuestManager::Singleton()->dailyQuest;
        return all.at(lesson).state == QuestData::STATE::Complete;
    };
    // Searches the table whenever it is called, so it doesn't hold on to a row from earlier. Rows
    // without a quest are passed over.
    const auto row = [quests]() -> engine::Object* {
        const auto& rows = quests->questTable->Children();
        const auto found = std::ranges::find_if(rows, [](const engine::Object* each) {
            const auto* slot = each->Get<UILobbyQuestSlot>();
            return slot && slot->quest && slot->quest->id == lesson;
        });
        return found == rows.end() ? nullptr : *found;
    };
    // Covers a quest that isn't finished as well as one whose reward has been taken.
    if (!isDone()) co_return Learned(TutorialStep::Quest);
    co_await Speech(2001);
    HideSpeech();
    co_await Focus(lobby.rightMenu, "TabButton5_");
    SetTouchBlock(true);
    co_await engine::WaitForSeconds{0.5f};
    SetTouchBlock(false);
    // Comes before the speech, so the row is in view while it is talked about.
    quests->ScrollToSlot(lesson);
    co_await Speech(2002);
    HideSpeech();
    // The reward may be refused three times; the fourth round gives up.
    for (int tries = 0; isDone(); ++tries) {
        if (tries == 3) GiveUp("the quest's reward is refused");
        co_await Focus(row, "Button");
        co_await Answer(IsTold);
    }
    co_await Answer(IsTold);  // when it has raised the player's level
    co_await Focus(quests->object, "Board/Close");
}

// The first mail marked for the lesson, or null. Tutorial13 uses it to see that the mail has come
// and, later, that it has been taken.
static std::shared_ptr<PostData> LessonMail() {
    const auto& mails = PostState::Singleton()->PostList;
    const auto found = std::ranges::find_if(mails, [](const auto& each) { return each->isLesson; });
    return found == mails.end() ? nullptr : *found;
}

engine::Task UITutorialPopup::Tutorial13() {
    LobbyManager& lobby = *LobbyManager::Singleton();
    UILobbyPostPopup* box = lobby.postPopup;
    if (!box) GiveUp("no mailbox");
    co_await Speech(2101);
    HideSpeech();
    SetTouchBlock(true);
    // Counts from 1 so that the number can serve as the pause: the list is asked for at once, then
    // after 2, 3 and 4 more seconds. The fifth round stops asking.
    for (int tries = 1; !LessonMail(); ++tries) {
        if (tries > 4) {
            // If the mail doesn't come, the account is still set to Done, so the lessons end here
            // as well.
            MyInfo::Singleton()->tutorial = TutorialStep::Done;
            co_return Learned(TutorialStep::Mail);
        }
        if (tries > 1) co_await engine::WaitForSeconds{static_cast<float>(tries)};
        co_await Locked(Web().PostboxList());
    }
    SetTouchBlock(false);
    co_await Focus(lobby.topMenu, "PostButton");
    // The tab is chosen before the row is looked for in it.
    box->ShowTab(PostData::Mail);
    // Looks the mail up at each call and gives null once it is gone, so no old entry is used after
    // a try.
    const auto row = [box] {
        const auto mail = LessonMail();
        return mail ? box->ShowFirst(*mail) : nullptr;
    };
    // Ends when the mail has left the list, whatever the press seemed to do.
    for (int tries = 0; LessonMail(); ++tries) {
        if (tries == 3) GiveUp("the mail can't be taken");
        co_await Focus(row);
        co_await Focus(box->object, "Board/Post/Accept");
        co_await Answer(IsTold);
        // A refusal is read to its end before the row is shown again.
        while (MessageBox::Current())
            co_await engine::NextFrame{};
    }
    box->OnClickClose();
    // Set once the mail is taken and before the last words, so it doesn't depend on their being
    // read.
    MyInfo::Singleton()->tutorial = TutorialStep::Done;
    co_await Speech(2102);
    HideSpeech();
    co_await Focus(lobby.rightMenu, "TabButton5_");
}
