#include "lobby/days/UILobbyAchievePopup.h"

#include <algorithm>

#include "account/AchieveManager.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/days/UILobbyAchieveSlot.h"
#include "lobby/states/EventStates.h"
#include "net/NetworkManager.h"
#include "net/WebServerRequest.h"
#include "ui/MessageBox.h"

using AchieveStep = AchieveData::STATE;

void UILobbyAchievePopup::Loaded() {
    LobbyManager::Join(&LobbyManager::achievePopup, this);
    achieveScrollView = FindPart<engine::ScrollList>(object, "Board/View/List");
    achieveTable = achieveScrollView ? achieveScrollView->object : nullptr;
    AchieveState& told = *AchieveState::Singleton();
    told.Refresh.Listen(this, &UILobbyAchievePopup::Init);
    told.CheckReceiveQuestList.Listen(this, &UILobbyAchievePopup::CheckReceiveQuestList);
    told.CheckReceiveQuestReward.Listen(this, &UILobbyAchievePopup::CheckReceiveQuestReward);
}

void UILobbyAchievePopup::Open() {
    UILobbyPopup::Open();
    MessageBox::Lock();
    NetworkManager::Singleton()->webServer->UserQuestList();
}

void UILobbyAchievePopup::CheckReceiveQuestList(int result) {
    if (result != WebServerRequest::Success) return;
    isTold = true;
    AchieveManager::Singleton()->Check();
    Init();
    if (achieveScrollView) achieveScrollView->ToStart();
}

// The list -----------------------------------------------------------------------------------------------------------

void UILobbyAchievePopup::Init() {
    AchieveState& sign = *AchieveState::Singleton();
    sign.rewardCheck = 0;
    for (AchieveData& achieve : AchieveManager::Singleton()->achieveData) {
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
    std::ranges::stable_sort(open, {}, [](const AchieveData* each) {
        return std::pair(each->sorting, each->state != AchieveStep::Complete);
    });
    FillRows(achieveTable, "Lobby/Slot_Achieve", open, [this](engine::Object* place, AchieveData* achieve) {
        auto* row = place->Get<UILobbyAchieveSlot>();
        row->Init(achieve);
        row->SetCallback([this](UILobbyAchieveSlot* slot) { OnClickAchieve(slot); });
    });
    if (!isTold && achieveTable) ShowPart(FindPart(achieveTable->Parent(), "Empty"), false);
}

// Rewards and ways ---------------------------------------------------------------------------------------------------

void UILobbyAchievePopup::OnClickAchieve(UILobbyAchieveSlot* slot) {
    if (slot->achieve->state != AchieveStep::Complete) return GoToCompleteAchieve(slot->achieve->atype);
    currentRewardId = slot->achieve->id;
    AchieveManager::Singleton()->GetReward(currentRewardId);
}

void UILobbyAchievePopup::CheckReceiveQuestReward(int result) {
    const AchieveData* achieve = AchieveManager::Singleton()->GetAchieveData(currentRewardId);
    if (result != WebServerRequest::Success || !achieve) return;
    UILobbyAchieveSlot::setRewardPopup(*achieve, [popup = engine::Ref<UILobbyAchievePopup>(this)] {
        if (popup) popup->OnClickRewardClose();
    });
    UILobbyAchieveSlot::CompleteAchievement(*achieve);
    AchieveManager::Singleton()->ReCheck(currentRewardId);
}

Way UILobbyAchievePopup::WayOf(int type) {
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
    return type >= 0 && type < static_cast<int>(std::size(ways)) ? ways[type] : Way::None;
}

void UILobbyAchievePopup::GoToCompleteAchieve(int type) {
    if (Go(WayOf(type))) OnClickClose();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyAchievePopup() {
    engine::Describe<UILobbyAchievePopup>("UILobbyAchievePopup").Base<UILobbyPopup>();
}
