/*
 * Draws one quest of the day as a row and passes a tap on its button to whoever set the callback.
 * Init does all the drawing: texts, then either the package or the single rewards, then progress
 * and button. Rows can be filled again with another quest, so parts hidden for one kind are shown
 * again for the other. The row keeps only a pointer to the quest, which has to stay alive as long
 * as the row can be tapped.
 */
#include "lobby/days/UILobbyQuestSlot.h"

#include <algorithm>

#include "account/Meals.h"
#include "account/MyInfo.h"
#include "account/ServerClock.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "lobby/days/UILobbyDailyQuestPopup.h"
#include "ui/ScreenParts.h"

using engine::ToText;

static void ShowReward(engine::Picture* icon, engine::Label* amount, const QuestData& quest, size_t place) {
    // A place beyond the quest's rewards leaves icon and amount as they were; hiding them is up to
    // the caller.
    if (place >= quest.reward.size()) return;
    if (icon) icon->picture = "ItemIcon/" + ToText(QuestData::RewardCode(quest.rtype[place]));
    SetText(amount, ToText(quest.reward[place], "N0"));
}

/// Meals are served by the server's clock.
static std::string Objective(const QuestData& quest) {
    const auto* meal = std::ranges::find(Meals, quest.id, &Meal::quest);
    if (meal == std::end(Meals)) return quest.text();
    // Both hours are converted from the server's clock to the player's. The end is passed as until
    // + 1, so an until of 13 names 14 as the end.
    return engine::Format(quest.text(), ServerClock::HourHere(meal->served), ServerClock::HourHere(meal->until + 1));
}

// The quest must not be null: it is read at once.
void UILobbyQuestSlot::Init(const QuestData* next) {
    quest = next;
    SetText(title, quest->title());
    SetText(objective, Objective(*quest));
    const bool isPackage = quest->id == QuestData::DailyRuby2 || quest->id == QuestData::DailyRuby3;
    ShowPart(dailyReward, isPackage);
    if (reward1) reward1->object->SetVisible(!isPackage);
    isPackage ? InitDailyBonus() : ShowReward();
    ShowProgress();
    ShowButton();
}

// A package shows its things in dailyReward alone, so the signs of experience and keys are put
// away first.
void UILobbyQuestSlot::InitDailyBonus() {
    if (value2) ShowPart(value2->object->Parent(), false);
    ShowPart(reward3, false);
    for (int i = 0; dailyReward && i < dailyReward->ChildCount(); ++i) {
        engine::Object* place = dailyReward->Child(i);
        // Places without a reward are hidden: three rewards in a row of five leave the last two
        // out.
        place->SetVisible(i < static_cast<int>(quest->reward.size()));
        ::ShowReward(place->Get<engine::Picture>(), FindPart<engine::Label>(place, "Label"), *quest,
                     static_cast<size_t>(i));
    }
}

// The leading :: below picks the free function, which this method's name would otherwise hide.
void UILobbyQuestSlot::ShowReward() {
    ::ShowReward(reward1, value1, *quest, 0);
    const bool givesMore = quest->exp != 0;
    if (reward1) {  // alone it stands in the middle
        const engine::Vector3 place = reward1->object->LocalPosition();
        reward1->object->SetLocalPosition({place.x, givesMore ? 8.0f : -15.0f, 0});
    }
    if (engine::Object* more = value2 ? value2->object->Parent() : nullptr) {
        // Where the quest gives stones at the player's level, they take the place of the
        // experience: one label serves both, and one of the two signs is shown.
        const int stones = quest->Stones(MyInfo::Singleton()->user->level);
        more->SetVisible(givesMore);
        ShowPart(FindPart(more, "Stone"), stones > 0);
        ShowPart(FindPart(more, "Exp"), stones == 0);
        SetText(value2, ToText(stones ? stones : quest->exp, "N0"));
    }
    ShowPart(reward3, quest->keys != 0);
    SetText(value3, ToText(quest->keys, "N0"));
}

void UILobbyQuestSlot::ShowProgress() {
    const bool isMeal = quest->id >= QuestData::EnergyTime1 && quest->id <= QuestData::EnergyTime4;
    // Once the quest has left Process the goal itself is shown, so the bar is full whatever
    // current holds.
    const int done = quest->state == QuestData::STATE::Process ? quest->current : quest->goal;
    if (progress) {
        progress->object->SetVisible(!isMeal);
        // A quest without a goal counts as full, which also avoids dividing by zero. With 3 of 4
        // done the bar stands at 0.75.
        progress->SetQuiet(quest->goal ? static_cast<float>(done) / static_cast<float>(quest->goal) : 1);
    }
    SetText(progressLabel, ToText(done) + " / " + ToText(quest->goal));
}

void UILobbyQuestSlot::ShowButton() {
    if (!rewardBtn) return;
    const bool isDone = quest->state == QuestData::STATE::Complete;
    // All four looks get the same sprite, so hovering or pressing can't bring back the colour of
    // the row's previous quest.
    rewardBtn->normal = rewardBtn->hover = rewardBtn->pressed = rewardBtn->disabled =
        isDone ? "Ui_button_green" : "Ui_button_red";
    if (auto* face = rewardBtn->Get<engine::Sprite>()) face->sprite = rewardBtn->normal;
    SetText(FindPart<engine::Label>(rewardBtn->object, "Label"),
            ZKLocalization::getString(isDone ? "QuestOK" : "QuestGo"));
    // A finished quest can be collected. An unfinished one keeps its button only if there is a
    // place to lead to; otherwise the button disappears.
    rewardBtn->usable = isDone || UILobbyDailyQuestPopup::WayOf(quest->id) != Way::None;
    rewardBtn->object->SetVisible(rewardBtn->usable);
}

void UILobbyQuestSlot::OnClickReward() {
    if (callbackOnClick && quest) callbackOnClick(this);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyQuestSlot() {
    using Row = UILobbyQuestSlot;
    engine::Describe<Row>("UILobbyQuestSlot")
        .Fields<&Row::title, &Row::objective, &Row::reward1, &Row::value1, &Row::value2, &Row::reward3, &Row::value3,
                &Row::dailyReward, &Row::progress, &Row::progressLabel, &Row::rewardBtn>()
        .Operations<&Row::OnClickReward>();
}
