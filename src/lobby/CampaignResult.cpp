/*
 * Runs the end of a campaign or challenge stage. The number passed as clear is both the verdict,
 * with 0 for a defeat, and the count of stars. A victory goes through pose, plate, stars, board
 * and items, awaiting each, and brings the buttons back only at the end. The mode chooses between
 * experience with gold and the list of champions; the stage's boss flag decides on stars and
 * retry. The items come from DungeonManager.
 */
#include "lobby/CampaignResult.h"

#include <algorithm>

#include "account/MyInfo.h"
#include "account/ReviewManager.h"
#include "account/states/ShopStates.h"
#include "data/GameInfo.h"
#include "data/TutorialStep.h"
#include "engine/base/Text.h"
#include "engine/scene/Tween.h"
#include "lobby/Gains.h"
#include "lobby/UILevelUpPopup.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/items/UILobbyItemPopup.h"
#include "match/DungeonManager.h"
#include "match/ZKGameManager.h"
#include "skills/ZKMeshEffectContainer.h"
#include "ui/ScreenParts.h"
#include "ui/ZKSoundContainer.h"

using engine::Bar;
using engine::Label;
using engine::Task;
using engine::Tween;
using Mode = GameInfo::Mode;

static constexpr float ItemStep = 90;  // from one item to the next

// A stage that can't be found counts as an ordinary one, with neither stars nor a retry.
static bool IsBossStage() {
    const StageData* stage = DungeonManager::Singleton()->getStage();
    return stage && stage->isBoss;
}

Task CampaignResult::ShowResultCampaign(int clear) {
    return clear != 0 ? ShowVictoryResult(clear) : ShowDefeat();
}

Task CampaignResult::ShowVictoryResult(int clear) {
    const GameInfo& game = *GameInfo::Singleton();
    isBack = false;
    for (const char* part : {"Board", "Board/ButtonRetry", "Board/ButtonNext"})
        ShowPart(Part(part), false);
    ZKMeshEffectContainer::DisposeAll();
    ZKSoundContainer::PlayFanfare("VC_Victory");
    co_await ShowVictoryPose();

    // Has to come before the plate is shown, so that it appears with the right crest or places for
    // stars.
    PreparePlate();
    co_await ShowPlate("Win", 1.5f);
    if (IsBossStage()) co_await ShowStars(clear);
    // The blocks are chosen before the board comes up, so the one of the other mode is never seen
    // on it.
    ShowPart(Part("Board/RewardExpGold"), game.mode == Mode::Campaign);
    ShowPart(Part("Board/ChampList"), game.mode == Mode::Challenge);
    co_await ShowBoard("Win", "Board");
    if (game.mode == Mode::Campaign) ShowUserExpCoinReward();
    if (game.mode == Mode::Challenge) ShowChampList(Part("Board/ChampList"));
    co_await ShowItems();

    if (game.result.isLevelup) UILevelUpPopup::Open();
    // Retry needs both a finished tutorial and a boss stage.
    ShowPart(Part("Board/ButtonRetry"), MyInfo::Singleton()->tutorial >= TutorialStep::Done && IsBossStage());
    ShowPart(Part("Board/ButtonNext"), true);
    isBack = true;
    ReviewManager::Singletone()->CheckReview(ReviewManager::Campaign);
}

/// Stars stand on the plate only where some can be won: three in the campaign, the one of a challenge in the middle.
void CampaignResult::PreparePlate() {
    if (auto* plate = FindPart<engine::Sprite>(object, "Win")) plate->sprite = "result_plate";
    ShowPart(Part("Win/Crest"), !IsBossStage());
    ShowPart(Part("Win/Star"), IsBossStage());
    if (GameInfo::Singleton()->mode != Mode::Challenge) return;
    ShowPart(Part("Win/Star/Places"), false);
    // ShowStars counts from child 0, so a single star is always that one. It is moved to where the
    // middle one stands.
    engine::Object *only = Part("Win/Star/0"), *middle = Part("Win/Star/1");
    if (only && middle) only->SetLocalPosition(middle->LocalPosition());
}

// Each star gets half a second before the next, and the last one another half: three stars take 3
// * 0.5 + 0.5 = 2 seconds.
Task CampaignResult::ShowStars(int clear) {
    for (int i = 0; i < clear; ++i) {
        engine::Object* star = Part("Win/Star/" + engine::ToText(i));
        ShowPart(star, true);
        Tween::RunFrom(star, engine::TweenKind::Scale, {1.3f, 1.3f, 1}, engine::One, 0.3f);
        ZKSoundContainer::PlaySound("UI_Complete_Star");
        co_await Pause(0.5f);
    }
    co_await Pause(0.5f);
}

void CampaignResult::ShowUserExpCoinReward() {
    const engine::Object* block = Part("Board/RewardExpGold");
    if (auto* icon = FindPart<engine::Sprite>(block, "Icon"))
        icon->sprite = engine::ToText(MyInfo::Singleton()->user->icon);
    SetText(FindPart<Label>(block, "Name"), PlayerTitle());
    ShowExperience(FindPart<Bar>(block, "Exp/CurrentExp"), FindPart<Bar>(block, "Exp/NextExp"),
                   FindPart<Label>(block, "Exp/Label - Exp"));
    ShowCoins(FindPart<Label>(block, "Gold/Current"), FindPart<Label>(block, "Gold/Label - Gold"));
}

/// The items stand in the middle, as large as their number allows.
void CampaignResult::MakeRoom() {
    constexpr float room = 520, largest = 1.3f, margin = 16;
    const DungeonManager& dungeons = *DungeonManager::Singleton();
    // A code of 0 marks an empty place. The champion's stone isn't in this list and is counted
    // separately.
    auto count = static_cast<float>(std::ranges::count_if(dungeons.rewardItem, [](auto& item) { return item.code; }));
    if (dungeons.champReward != 0) ++count;
    // Three items would allow 520 / 270 = 1.93 and are held at 1.3; five get 520 / 450 = 1.16. The
    // inner max keeps a count of 0 from dividing by zero.
    const float scale = std::min(largest, room / (ItemStep * std::max(count, 1.0f)));
    if (engine::Object* place = Part("Board/RewardItem/Border/ItemPosition")) {
        place->SetLocalScale(engine::One * scale);
        // The first item stands at the place's own origin, so the place moves left by half the
        // row. Three items at 1.3 give -117, which puts them at -117, 0 and 117.
        place->SetLocalPosition({(1 - count) * ItemStep * scale / 2, 0, 0});
    }
    if (auto* border = FindPart<engine::Sprite>(object, "Board/RewardItem/Border"))
        border->size.x = count * ItemStep * scale + margin;
}

/// What has been won, one after the other; a champion's soul stone comes last.
Task CampaignResult::ShowItems() {
    constexpr float begin = 0.8f, end = 0.6f;
    const DungeonManager& dungeons = *DungeonManager::Singleton();
    engine::Object* place = Part("Board/RewardItem/Border/ItemPosition");
    MakeRoom();
    ItemState::Singleton()->ShowToolTip.Listen(this, &CampaignResult::OnHold);
    int count = 0;
    const auto add = [&count, place](const UILobbyItemSlot::Item& item) {
        UILobbyItemSlot* slot = UILobbyItemSlot::GetInstance(place);
        if (!slot) return slot;
        // The step is unscaled because MakeRoom has put the scale on the place. The count rises
        // only for a slot that was really made, so a failed one leaves no gap.
        slot->object->SetLocalPosition({ItemStep * static_cast<float>(count++), 0, 0});
        slot->Init(item);
        Tween::RunFrom(slot->object, engine::TweenKind::Scale, engine::One * begin, engine::One * end, 0.2f);
        return slot;
    };
    ShowPart(Part("Board/RewardItem"), dungeons.rewardItem[0].code != 0 || dungeons.champReward != 0);
    for (const ItemInfo& item : dungeons.rewardItem) {
        // The first empty place ends the list, while MakeRoom counts every filled one. The two
        // agree only if the filled places come first, without gaps.
        if (item.code == 0) break;
        if (UILobbyItemSlot* slot = add(std::make_shared<ItemInfo>(item))) slot->isToolTip = true;
        co_await Pause(0.1f);
    }
    if (dungeons.champReward == 0) co_return;
    // The stone is shown as an item made up here from the champion's code. Unlike the items above,
    // its slot isn't marked for a tooltip.
    const auto stone = std::make_shared<ItemInfo>();
    stone->type = ItemInfo::Stone;
    stone->code = dungeons.champReward;
    add(stone);
}

void CampaignResult::OnHold(UILobbyItemSlot* held, bool on) {
    UILobbyItemPopup::ShowToolTip(held, on);
}

void CampaignResult::OnClickNext() {
    ZKGameManager::Singleton()->ReturnToLobby(GameInfo::Singleton()->mode == Mode::Challenge || IsBossStage());
}

void CampaignResult::OnClickRetry() {
    // Retry leaves by the same way as OnClickNext. The flag is what tells the two apart, so it is
    // set before leaving.
    DungeonManager::Singleton()->SetIsRetry(true);
    OnClickNext();
}
