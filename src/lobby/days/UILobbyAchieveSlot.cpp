#include "lobby/days/UILobbyAchieveSlot.h"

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

/// The goal itself once its stage has been beaten as an elite one.
static int EliteProgress(const AchieveData& achieve) {
    constexpr int ofAnArea = 5;  // bosses
    const int area = achieve.sort > ofAnArea ? (achieve.sort - 1) / ofAnArea : 0;
    const int stage = achieve.goal - DungeonManager::StagesPerDungeon * area - 1;
    const DungeonData* dungeon = DungeonManager::Singleton()->getDungeon(area);
    if (!dungeon || stage < 0 || stage >= static_cast<int>(dungeon->stageList.size())) return 0;
    return dungeon->stageList[static_cast<size_t>(stage)].clear[1] > 0 ? achieve.goal : 0;
}

static int Progress(const AchieveData& achieve) {
    const MyInfo& me = *MyInfo::Singleton();
    switch (achieve.atype) {
        case AchieveData::BestPlayer:
            return me.user->level;
        case AchieveData::ChampionCollector:
            return me.ChampCount();
        case AchieveData::ChampionStar: {
            int count = 0;
            for (int stars = std::max(achieve.goal, 2); stars <= 5; ++stars)
                count += me.getChampCountByStar(stars);
            return count;
        }
        case AchieveData::ItemUpgrade: {
            const int enchanted[] = {me.enchant1, me.enchant2, me.enchant3, me.enchant4, me.enchant5};
            return achieve.sort >= 1 && achieve.sort <= 5 ? enchanted[achieve.sort - 1] : achieve.current;
        }
        case AchieveData::ItemMagicUpgrade:
            return me.grantmagic;
        case AchieveData::ItemSplit:
            return me.extract;
        case AchieveData::ItemMake:
            return me.produce;
        case AchieveData::Gachar:
            return me.gachar;
        case AchieveData::CampaignNormal:
            return DungeonManager::Singleton()->MaxStage();
        case AchieveData::CampaignElite:
            return EliteProgress(achieve);
        case AchieveData::Practice:
            return me.practice;
        case AchieveData::HonorSquare:
            return me.glory;
        case AchieveData::RubyDungeon:
            return me.cave;
        case AchieveData::KillUpoPractice:
            return me.upoai;
        case AchieveData::KillUpoPVP:
            return me.upopvp;
        case AchieveData::TreasureAdventure:
            return me.explorer;
        case AchieveData::WarSports:
            return me.pvp;
        case AchieveData::Arena:
            return me.colosseum;
        default:
            return achieve.current;
    }
}

void UILobbyAchieveSlot::Check(AchieveData& achieve) {
    if (achieve.state != AchieveStep::Process) return;
    achieve.current = Progress(achieve);
    if (achieve.current < achieve.goal) return;
    achieve.current = achieve.goal;
    achieve.state = AchieveStep::Complete;
}

// What the row shows -------------------------------------------------------------------------------------------------

void UILobbyAchieveSlot::Init(AchieveData* next) {
    achieve = next;
    SetText(title, achieve->title);
    SetText(objective, achieve->text);
    auto item = std::make_shared<ItemInfo>();
    if (reward && item->update(achieve->items)) reward->InitWithItemInfo(std::move(item));
    ShowProgress();
    ShowButton();
}

void UILobbyAchieveSlot::ShowProgress() {
    int count = achieve->current, total = achieve->goal;
    if (achieve->state != AchieveStep::Process) {
        count = total;
    } else if (achieve->atype == AchieveData::CampaignNormal) {  // within its own area
        total = DungeonManager::StagesPerDungeon;
        count += total * (1 - achieve->sort);
    } else if (achieve->atype == AchieveData::CampaignElite) {
        count = total ? count / total : 0;
        total = 1;
    }
    if (progress) progress->SetQuiet(total ? static_cast<float>(count) / static_cast<float>(total) : 0);
    SetText(progressLabel, ToText(std::max(count, 0), "N0") + " / " + ToText(total, "N0"));
}

void UILobbyAchieveSlot::ShowButton() {
    if (!rewardBtn) return;
    const bool isReached = achieve->state == AchieveStep::Complete;
    rewardBtn->normal = rewardBtn->hover = rewardBtn->pressed = rewardBtn->disabled =
        isReached ? "Ui_button_green" : "Ui_button_ok";
    if (auto* face = rewardBtn->Get<engine::Sprite>()) face->sprite = rewardBtn->normal;
    SetText(FindPart<engine::Label>(rewardBtn->object, "Label"),
            ZKLocalization::getString(isReached ? "AchieveOK" : "AchieveGo"));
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
    if (lobby && item->update(achieve.items)) lobby->ShowRewardPopup(item, std::move(close));
}

void UILobbyAchieveSlot::CompleteAchievement(const AchieveData& achieve) {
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
