/*
 * Fills the daily quests and the events with wide and varied data and checks that their popups
 * keep their layout in each language. Both tests take the language as their parameter, prepare the
 * account before they open the popup, and then go through its pages or tabs, keeping a picture of
 * each.
 */
#include "account/QuestManager.h"
#include "account/states/EventStates.h"
#include "data/ItemInfo.h"
#include "engine/base/Text.h"
#include "lobby/LobbyStand.h"
#include "lobby/days/UILobbyDailyQuestPopup.h"
#include "lobby/days/UILobbyEventPopup.h"
#include "support/LayoutFaults.h"

/// Every quest there is, and every event, in each language.
struct DaysLayout : testing::TestWithParam<int> {
    static void Look(const LobbyManager& lobby, const std::string& name) {
        // The language is part of the name, so the runs don't overwrite each other's pictures.
        const std::string place = name + "-" + ZKLocalization::LocaleCode();
        EXPECT_EQ(LayoutFaults(lobby.object), "") << place;
        LobbyStand::Keep(place);
    }
    LobbyStand stand{static_cast<ZKLocalization::Locale>(GetParam())};
};
// Range leaves out its end, so one is added to include the last language.
INSTANTIATE_TEST_SUITE_P(All, DaysLayout, testing::Range(int{ZKLocalization::Korean}, ZKLocalization::Japanease + 1));

TEST_P(DaysLayout, Quests) {
    LobbyManager& lobby = stand.Enter();
    QuestManager& quests = *QuestManager::Singleton();
    // Entry 0 is left alone; the others are put in progress and opened from level 1, so the
    // player's level holds none back.
    for (size_t id = 1; id < quests.dailyQuest.size(); ++id) {
        quests.dailyQuest[id].state = QuestData::STATE::Process;
        quests.dailyQuest[id].openLv = 1;
    }
    lobby.RightMenuQuest();
    for (int page = 0; page < 6; ++page) {
        stand.Run(0.3f);
        Look(lobby, "Quests" + engine::ToText(page));
        // The drag comes after the picture: the first shows the top of the list, and the next
        // round's wait lets the movement settle.
        lobby.dailyQuestPopup->questScrollView->Drag({0, 400});
    }
}

TEST_P(DaysLayout, Events) {
    LobbyManager& lobby = stand.Enter();
    EventState& events = *EventState::Singleton();
    for (int id = 1; id < EventData::Max; ++id) {
        auto event = std::make_shared<EventData>();
        event->id = id;
        event->startTime = engine::Date::Now();
        event->endTime = event->startTime + engine::TimeSpan::Of(30, 0, 0, 0);
        event->data = 12;
        // The longest number to fit into a row, except for VipSet, whose goals end at 15.
        const int highest = id == EventData::VipSet ? 15 : 1'000'000;
        // Progress is 12, so the three goals are passed, just reached and still ahead.
        for (const int goal : {1, 12, highest}) {
            RewardData& step = event->rewardList.emplace_back();
            step.id = id;
            step.goal = goal;
            step.reward = goal == 1;
            step.rubyCost = 12'500;
            // The last step gets one item fewer, so rows with an empty place are laid out too; the
            // loop below skips that null.
            for (int item = 0; item < (goal == highest ? 3 : 4); ++item)
                step.items[static_cast<size_t>(item)] = std::make_shared<ItemInfo>();
            for (const auto& item : step.items)
                if (item) item->update(std::string("I:1:1000"));
        }
        events.EventList.push_back(event);
    }
    lobby.RightMenuEvent();
    stand.Run(0.3f);
    for (int tab = 0; tab < EventData::Max; ++tab) {
        engine::Object* toggle = lobby.object->Find("Event/Board/Tabs/Table/" + engine::ToText(tab));
        // A tab may be hidden, so it is shown before it is switched on.
        toggle->SetVisible(true);
        toggle->Get<engine::Toggle>()->Set(true);
        stand.Run(0.1f);
        EXPECT_EQ(lobby.eventPopup->curTab, tab);
        Look(lobby, "Events" + engine::ToText(tab));
    }
}
