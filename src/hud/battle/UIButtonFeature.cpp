#include "hud/battle/UIButtonFeature.h"

#include <algorithm>
#include <limits>

#include "data/FeatureInfo.h"
#include "data/ResourceInfoManager.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "hud/battle/BattleButton.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/Component_Feature.h"
#include "sim/ZKUnitEntity.h"

static constexpr int Priceless = std::numeric_limits<int>::max();

static Component_Feature* OwnFeatures() {
    const ZKUnitEntity* hero = BattleButton::OwnHero();
    return hero ? hero->Feature() : nullptr;
}

std::string UIButtonFeature::IconName(int step, int featureId) {
    return (step == 0 ? "training_" : "training_icon_") + engine::ToText(featureId, "D2");
}

void UIButtonFeature::Loaded() {
    if (const auto* box = Get<engine::Widget>()) openSize = box->size;
    LockSlot(true);
}

void UIButtonFeature::LockSlot(bool locked) {
    state = locked ? SlotState::Lock : SlotState::Unlock;
    if (icon[0]) {
        icon[0]->sprite = locked ? "icon_lock" : "icon_unlock";
        icon[0]->size = {30, 28};
        icon[0]->object->SetLocalPosition({6, 0, 0});
    }
    for (const size_t step : {1, 2})
        if (icon[step]) icon[step]->object->SetVisible(false);
    if (auto* box = Get<engine::Widget>()) {
        constexpr engine::Vector2 lockedSize{44, 44};
        box->size = locked ? lockedSize : openSize;
        box->color.a = locked ? 0.6f : 1;
    }
    const int cheapest = CheapestPrice();
    if (price) {
        price->object->SetVisible(cheapest != Priceless);
        price->text = engine::ToText(cheapest);
    }
    SetUpgradeIcon(false);
}

void UIButtonFeature::SetUpgradeIcon(bool b) {
    if (plusInfo) plusInfo->SetVisible(b);
}

void UIButtonFeature::SetFeatureIcon(int slot, int featureId) {
    if (slot == 0) {
        state = SlotState::IsSet;
        if (price) price->object->SetVisible(false);
    }
    engine::Sprite* picture = slot >= 0 && slot < 3 ? icon[static_cast<size_t>(slot)].Get() : nullptr;
    if (!picture) return;
    picture->sprite = IconName(slot, featureId);
    picture->object->SetVisible(true);
    if (slot != 0) return;
    picture->size = {66, 66};
    picture->object->SetLocalPosition({});
}

void UIButtonFeature::UpdateData() {
    Component_Feature* features = OwnFeatures();
    const auto* taken = features ? features->GetSlot(slotNum) : nullptr;
    const auto& info = ResourceInfoManager::Singleton()->featureInfo;
    if (!taken || !info || taken->step1 < 0) return LockSlot(true);

    Unlock();
    const int choices[] = {taken->step1, taken->step2, taken->step3};
    for (int step = 0; step < 3; ++step)
        if (const auto* item = info->GetItem(step + 1, taken->step1, choices[step]))
            SetFeatureIcon(step, static_cast<int>(item->type) + 1);
}

int UIButtonFeature::CheapestPrice() const {
    Component_Feature* features = OwnFeatures();
    const auto* taken = features ? features->GetSlot(slotNum) : nullptr;
    const auto& info = ResourceInfoManager::Singleton()->featureInfo;
    if (!taken || !info || state == SlotState::Lock) return Priceless;

    const int step = features->GetStep(slotNum);
    if (step < 0 || step > 2) return Priceless;
    int cheapest = Priceless;
    for (int i = 0; i < FeatureInfo::MAX_TYPE; ++i) {
        const auto* item = info->GetItem(step + 1, taken->step1, i);
        if (item && features->CanTake(step + 1, *item)) cheapest = std::min(cheapest, item->cost);
    }
    return cheapest;
}

void UIButtonFeature::OnClick() {
    const ZKScene_GamePlay* match = ZKScene_GamePlay::Singleton();
    if (state != SlotState::Lock && match && match->uiEvent) match->uiEvent->OpenFeatureUpgradePopup(slotNum);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUIButtonFeature() {
    engine::Describe<UIButtonFeature>("UIButtonFeature")
        .Fields<&UIButtonFeature::icon, &UIButtonFeature::plusInfo, &UIButtonFeature::price>()
        .Operations<&UIButtonFeature::OnClick>();
}
