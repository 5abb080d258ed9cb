// The four slots for upgrades and the choice that opens over them.

#include "hud/battle/UIButtonFeature.h"
#include "hud/battle/UIFeaturePopup.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKComponent_Inventory.h"
#include "sim/ZKUnitEntity.h"

using SlotState = UIButtonFeature::SlotState;

// Null and the inventory already watched are ignored, so repeated calls do not register a second
// callback.
void ZKUIEvent_GamePlay::AddInventoryObserver(ZKComponent_Inventory* inventory) {
    if (!inventory || inventory == observed) return;
    // The old registration has to go first, because `observer` is needed to remove it and is
    // overwritten two lines below.
    StopObserving();
    observed = inventory;
    observer = inventory->AddObserver([this](ZKComponent_Inventory& changed) { OnChangedMoney(changed); });
    UpdateFeatureSlotState();
}

// The callback holds a bare `this`, so the registration must not outlive this screen. Calling it
// again is harmless, since `observed` is null by then.
void ZKUIEvent_GamePlay::StopObserving() {
    if (observed) observed->RemoveObserver(observer);
    observed = nullptr;
}

// `open` counts the free slots met so far. If no free slot precedes a locked one, that one is
// unlocked. With states Lock, Unlock the first is unlocked (`open` = 1), then the second raises
// the count to 2 and is told to update its data. Without a hero or an inventory the money counts
// as 0.
void ZKUIEvent_GamePlay::UpdateFeatureSlotState() {
    const ZKUnitEntity* hero = ownerScene->myCharacter;
    const int money = hero && hero->Inventory() ? hero->Inventory()->Money() : 0;
    int open = 0;
    for (UIButtonFeature* slot : trainButton) {
        if (!slot) continue;
        if (slot->State() == SlotState::Unlock && ++open >= 2) slot->UpdateData();  // one free slot at a time
        if (open == 0 && slot->State() == SlotState::Lock) {
            slot->Unlock();
            open = 1;
        }
        slot->SetUpgradeIcon(slot->CheckUpgradeAvailable(money));
    }
}

void ZKUIEvent_GamePlay::UpdateFeatureSlot(int slotNum) {
    if (slotNum < 0 || slotNum >= static_cast<int>(trainButton.size())) return;
    // The slot is refreshed before the pass over all slots, because that pass reads its state to
    // decide what to unlock.
    if (UIButtonFeature* slot = trainButton[static_cast<size_t>(slotNum)]) slot->UpdateData();
    UpdateFeatureSlotState();
}

engine::Vector3 ZKUIEvent_GamePlay::GetFeatureSlotPosition(int slotNum) const {
    if (slotNum < 0 || slotNum >= static_cast<int>(trainButton.size())) return {};
    const UIButtonFeature* slot = trainButton[static_cast<size_t>(slotNum)];
    return slot ? slot->object->Position() : engine::Vector3{};
}

// Asking for the slot that is already selected closes the choice instead. A slot without a feature
// opens nothing.
void ZKUIEvent_GamePlay::OpenFeatureUpgradePopup(int slotNum) {
    if (slotNum == selectedFeatureSlotNum) {
        CloseFeatureUpgradePopup();
        return;
    }
    const ZKUnitEntity* hero = ownerScene->myCharacter;
    Component_Feature* features = hero ? hero->Feature() : nullptr;
    const auto* taken = features ? features->GetSlot(slotNum) : nullptr;
    if (!taken || !featureUpgradePopup) return;
    featureUpgradePopup->OpenWithInitList(slotNum, taken->step1, features->GetStep(slotNum) + 1);
    // Remembered only if the popup did open; otherwise the next press on this slot would be taken
    // for a wish to close it.
    if (featureUpgradePopup->IsOpened()) selectedFeatureSlotNum = slotNum;
}

bool ZKUIEvent_GamePlay::CloseFeatureUpgradePopup() {
    if (!featureUpgradePopup || !featureUpgradePopup->IsOpened()) return false;
    featureUpgradePopup->ClosePopup();
    selectedFeatureSlotNum = -1;
    return true;
}
