/*
 * Counts which achievements are reached, lists the open ones and has their rewards claimed. Init
 * checks the achievements, writes the totals to the shared AchieveState and asks for a redraw;
 * Redraw then sorts and fills the rows. A tap on a row comes back to OnClickAchieve, which either
 * claims from the server or leads to the place where the goal can be reached. The rows point into
 * AchieveManager's own list, so they see its current state.
 */
#include "lobby/days/UILobbyAchievePopup.h"

#include <algorithm>

#include "account/AchieveManager.h"
#include "account/states/EventStates.h"
#include "account/states/ShopStates.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/days/UILobbyAchieveSlot.h"
#include "net/Web.h"

using AchieveStep = AchieveData::STATE;

void UILobbyAchievePopup::Loaded() {
    achieveScrollView = FindPart<engine::ScrollList>(object, "Board/View/List");
    achieveTable = achieveScrollView ? achieveScrollView->object : nullptr;
    // Until this is set, Redraw keeps the "Empty" part hidden, so an empty table does not yet
    // claim that there is nothing to do.
    AchieveState::Singleton()->isTold = false;
    // From here on, a Refresh of the shared state runs Init, whether the popup is open or not.
    AchieveState::Singleton()->Refresh.Listen(this, &UILobbyAchievePopup::Init);
}

void UILobbyAchievePopup::Open() {
    UILobbyPopup::Open();
    if (achieveScrollView) achieveScrollView->ToStart();
    Locked(Web().UserQuestList());
}

// The list -----------------------------------------------------------------------------------------------------------

void UILobbyAchievePopup::Init() {
    AchieveState& sign = *AchieveState::Singleton();
    sign.rewardCheck = 0;
    for (AchieveData& achieve : AchieveManager::Singleton()->achieveData) {
        // Check may turn Process into Complete, so it has to run before the state is counted.
        UILobbyAchieveSlot::Check(achieve);
        sign.rewardCheck += achieve.state == AchieveStep::Complete;
    }
    sign.isCheck = sign.rewardCheck > 0;
    Refresh();
}

void UILobbyAchievePopup::Redraw() {
    std::vector<AchieveData*> open;
    for (AchieveData& achieve : AchieveManager::Singleton()->achieveData)
        if (achieve.state == AchieveStep::Process || achieve.state == AchieveStep::Complete) open.push_back(&achieve);
    // Sorts by `sorting`, and within the same number puts reached ones first, as false comes
    // before true. Numbers 2 in process, 2 complete and 1 in process become 1, 2 complete, 2 in
    // process. Equal ones keep their order.
    std::ranges::stable_sort(open, {}, [](const AchieveData* each) {
        return std::pair(each->sorting, each->state != AchieveStep::Complete);
    });
    FillRows(achieveTable, "Lobby/Slot_Achieve", open, [this](engine::Object* place, AchieveData* achieve) {
        auto* row = place->Get<UILobbyAchieveSlot>();
        row->Init(achieve);
        row->SetCallback([this](UILobbyAchieveSlot* slot) { OnClickAchieve(slot); });
    });
    if (!AchieveState::Singleton()->isTold && achieveTable) ShowPart(FindPart(achieveTable->Parent(), "Empty"), false);
}

// Rewards and ways ---------------------------------------------------------------------------------------------------

void UILobbyAchievePopup::OnClickAchieve(UILobbyAchieveSlot* slot) {
    if (slot->achieve->state != AchieveStep::Complete) return GoToCompleteAchieve(slot->achieve->atype);
    // The id is passed rather than the slot, because the row may hold another achievement by the
    // time the answer comes.
    LobbyManager::Run(Claim(slot->achieve->id));
}

engine::Task UILobbyAchievePopup::Claim(int id) {
    const int result = co_await AchieveManager::Singleton()->GetReward(id);
    // Runs after a refusal too; just the reward popup and the steps after it need a success.
    RefreshCollection();
    if (result != WebServerRequest::Success) co_return;
    const AchieveData* achieve = AchieveManager::Singleton()->GetAchieveData(id);
    // Holds a Ref that is tested on closing, as this popup may be gone by then.
    const std::function<void()> seen = [popup = engine::Ref<UILobbyAchievePopup>(this)] {
        if (popup) popup->OnClickRewardClose();
    };
    UILobbyAchieveSlot::setRewardPopup(*achieve, seen);
    UILobbyAchieveSlot::CompleteAchievement(*achieve);
    AchieveManager::Singleton()->ReCheck(id);
}

Way UILobbyAchievePopup::WayOf(int type) {
    // The place in the table is the achievement's type, so the order must follow those numbers. A
    // new type needs its entry at the matching place.
    static constexpr Way ways[] = {
        Way::None,       // without a type
        Way::None,       // BestPlayer
        Way::Champions,  // ChampionCollector
        Way::Champions,  // ChampionStar
        Way::Items,      // ItemUpgrade
        Way::Items,      // ItemMagicUpgrade
        Way::Workshop,   // ItemSplit
        Way::None,       // ItemMake
        Way::Gachar,     // Gachar
        Way::Campaign,   // CampaignNormal
        Way::CampaignElite,
        Way::QuickMatch,  // Practice
        Way::Challenge,   // HonorSquare
        Way::Challenge,   // RubyDungeon
        Way::QuickMatch,  // KillUpoPractice
        Way::QuickMatch,  // KillUpoPVP
        Way::Expedition,  // TreasureAdventure
        Way::QuickMatch,  // WarSports
        Way::Arena,
    };
    // Type 6 gives Workshop; -1 or 19, outside the table, give None. The row asks this as well, to
    // decide whether its button has anywhere to lead.
    return type >= 0 && type < static_cast<int>(std::size(ways)) ? ways[type] : Way::None;
}

void UILobbyAchievePopup::GoToCompleteAchieve(int type) {
    // The list stays open when Go does not report success.
    if (Go(WayOf(type))) OnClickClose();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyAchievePopup() {
    engine::Describe<UILobbyAchievePopup>("UILobbyAchievePopup").Base<UILobbyPopup>();
}
