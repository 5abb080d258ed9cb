/*
 * Measures an achievement and shows it as a row. Check compares the account's deeds with the goal
 * and moves the state from Process to Complete; Init then turns the stored numbers into text, bar
 * and button. The row holds a bare pointer to an achievement that it does not own, and passes
 * itself to its callback on a tap, so the popup decides what follows. Two static helpers present a
 * claimed reward and report it to the game service.
 */
#include "lobby/days/UILobbyAchieveSlot.h"

#include "account/AchieveProgress.h"
#include "account/CampaignRules.h"
#include "account/ChampInfo.h"
#include "account/GPGManager.h"
#include "account/MyInfo.h"
#include "data/ItemInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "lobby/LobbyManager.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/days/UILobbyAchievePopup.h"
#include "match/DungeonManager.h"
#include "ui/ScreenParts.h"

using engine::ToText;
using AchieveStep = AchieveData::STATE;

// How far it is ------------------------------------------------------------------------------------------------------

static Deeds OwnDeeds() {
    const MyInfo& me = *MyInfo::Singleton();
    // Counts champions with at least this many stars: asked for 3, it adds those with 3, with 4
    // and so on up to HighestGrade.
    const auto champions = [&me](int stars) {
        int count = 0;
        for (int grade = stars; grade <= ChampInfo::HighestGrade; ++grade)
            count += me.getChampCountByStar(grade);
        return count;
    };
    const auto isEliteBeaten = [](int id) {
        const StageData* stage = DungeonManager::Singleton()->FindStage(id);
        // A stage that cannot be found counts as not beaten.
        return stage && stage->clear[CampaignRules::Elite] > 0;
    };
    return {me.user->level, DungeonManager::Singleton()->MaxStage(), champions, isEliteBeaten};
}

void UILobbyAchieveSlot::Check(AchieveData& achieve) {
    // Other states are left alone, so what is already complete is not measured again and cannot
    // fall back.
    if (achieve.state != AchieveStep::Process) return;
    achieve.current = Progress(achieve, *MyInfo::Singleton(), OwnDeeds());
    if (achieve.current < achieve.goal) return;
    // Capped at the goal: 37 of 30 is kept as 30.
    achieve.current = achieve.goal;
    achieve.state = AchieveStep::Complete;
}

// What the row shows -------------------------------------------------------------------------------------------------

void UILobbyAchieveSlot::Init(AchieveData* next) {
    achieve = next;
    SetText(title, achieve->title());
    SetText(objective, achieve->text());
    auto item = std::make_shared<ItemInfo>();
    if (reward && item->update(achieve->items)) reward->InitWithItemInfo(std::move(item));
    ShowProgress();
    ShowButton();
}

void UILobbyAchieveSlot::ShowProgress() {
    // Copies, because the cases below change the numbers for display and the achievement must keep
    // its own.
    int count = achieve->current, total = achieve->goal;
    if (achieve->state != AchieveStep::Process) {
        count = total;
    } else if (achieve->atype == AchieveData::CampaignNormal) {  // within its own area
        total = DungeonManager::StagesPerDungeon;
        // Takes off the stages of the areas before this one. With 10 stages to an area, sort 3 and
        // 27 beaten, 27 + 10 * (1 - 3) leaves 7, shown as "7 / 10".
        count += total * (1 - achieve->sort);
    } else if (achieve->atype == AchieveData::CampaignElite) {
        // All or nothing: in whole numbers 4 / 5 is 0, shown as "0 / 1". A goal of 0 is caught
        // before the division.
        count = total ? count / total : 0;
        total = 1;
    }
    if (progress) progress->SetQuiet(total ? static_cast<float>(count) / static_cast<float>(total) : 0);
    // An area not yet begun can give a count below zero, which the label shows as 0.
    SetText(progressLabel, ToText(std::max(count, 0), "N0") + " / " + ToText(total, "N0"));
}

void UILobbyAchieveSlot::ShowButton() {
    if (!rewardBtn) return;
    const bool isReached = achieve->state == AchieveStep::Complete;
    // All four states get one look, so the colour tells whether there is a reward, not whether the
    // button is touched.
    rewardBtn->normal = rewardBtn->hover = rewardBtn->pressed = rewardBtn->disabled =
        isReached ? "Ui_button_green" : "Ui_button_ok";
    // The sprite on show is a component of its own and has to be set beside the button's names.
    if (auto* face = rewardBtn->Get<engine::Sprite>()) face->sprite = rewardBtn->normal;
    SetText(FindPart<engine::Label>(rewardBtn->object, "Label"),
            ZKLocalization::getString(isReached ? "AchieveOK" : "AchieveGo"));
    // A reached goal can be claimed whatever its type. One not reached needs a way to lead to;
    // without it the button is hidden.
    rewardBtn->usable = isReached || UILobbyAchievePopup::WayOf(achieve->atype) != Way::None;
    rewardBtn->object->SetVisible(rewardBtn->usable);
}

// Its button ---------------------------------------------------------------------------------------------------------

void UILobbyAchieveSlot::OnClickReward() {
    if (callbackOnClick && achieve) callbackOnClick(this);
}

void UILobbyAchieveSlot::setRewardPopup(const AchieveData& achieve, std::function<void()> close) {
    auto item = std::make_shared<ItemInfo>();
    LobbyManager* lobby = LobbyManager::Singleton();
    // Without a lobby, or when update refuses the items, no popup opens and `close` is not called.
    if (lobby && item->update(achieve.items)) lobby->ShowRewardPopup(item, std::move(close));
}

void UILobbyAchieveSlot::CompleteAchievement(const AchieveData& achieve) {
    // Reported just in builds for Google's market, and for achievements that have an id there.
    if (ZKBuildOptionDefine::market == ZKInAppPurchaseEvent::Google && !achieve.googleId.empty())
        GPGManager::Singleton()->RecordAchivement(achieve.googleId, 100);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyAchieveSlot() {
    using Row = UILobbyAchieveSlot;
    engine::Describe<Row>("UILobbyAchieveSlot")
        .Fields<&Row::title, &Row::objective, &Row::progressLabel, &Row::reward, &Row::progress, &Row::rewardBtn>()
        .Operations<&Row::OnClickReward>();
}
