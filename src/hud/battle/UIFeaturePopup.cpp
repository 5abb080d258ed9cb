/*
 * Runs the upgrade board of one feature slot. Opening it stores the slot and step, fills the rows
 * from the feature table and starts watching the champion's money, so it has to come before any
 * tap. From then on each change of money recolours the prices and decides anew whether the chosen
 * row can be bought. The first tap on a row only selects it, and a second tap on the same row
 * passes the upgrade to the match. Closing or hiding the board ends the watching.
 */
#include "hud/battle/UIFeaturePopup.h"

#include "data/ResourceInfoManager.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Values.h"
#include "hud/battle/BattleButton.h"
#include "hud/battle/UIButtonFeature.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/input/ZKCameraManager.h"
#include "hud/input/ZKTouchMaster.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/Component_Feature.h"
#include "sim/ZKComponent_Inventory.h"
#include "sim/ZKUnitEntity.h"
#include "ui/ScreenParts.h"
#include "ui/ZKSoundContainer.h"

using engine::Object;
using engine::Vector3;

static constexpr engine::Color affordable{1, 1, 1, 1}, tooDear{1, 0.35f, 0.3f, 1};

static ZKComponent_Inventory* OwnInventory() {
    const ZKUnitEntity* hero = BattleButton::OwnHero();
    return hero ? hero->Inventory() : nullptr;
}

// Without a champion or an inventory this is 0, so each row with a price above 0 shows as too
// dear.
static int OwnMoney() {
    const ZKComponent_Inventory* inventory = OwnInventory();
    return inventory ? inventory->Money() : 0;
}

void UIFeaturePopup::Loaded() {
    // The layout counts its rows from 1 and the array from 0: "List1" belongs to list[0].
    for (size_t i = 0; i < list.size(); ++i) {
        Object* row = FindPart(object, "List" + engine::ToText(i + 1));
        list[i].transform = row;
        list[i].icon = FindPart<engine::Sprite>(row, "IconSlot/Icon");
        list[i].descrition = FindPart<engine::Label>(row, "Label - Desc");
        list[i].cost = FindPart<engine::Label>(row, "Cost/Label");
    }
    ShowPart(selectedEffect, false);
    ShowPart(buyButton, false);
}

/// A champion in sight would stand behind the board where the camera doesn't make room for him.
static void KeepInSight(ZKUnitEntity& hero) {
    const ZKCameraManager* rig = ZKCameraManager::Singleton();
    const engine::Camera* camera = engine::Camera::Main();
    // The camera glides only while the player is dragging it himself and the champion is in view;
    // in its other states, or with him out of view, it stays where it is.
    if (rig && camera && rig->currentState == ZKCameraManager::State::MoveWithDragging &&
        camera->Shows(hero.Position()))
        ZKCameraManager::GlideTo(&hero);
}

void UIFeaturePopup::OpenWithInitList(int slotNum, int firstIndex, int step) {
    ZKUnitEntity* hero = BattleButton::OwnHero();
    const ZKScene_GamePlay* match = ZKScene_GamePlay::Singleton();
    const auto& info = ResourceInfoManager::Singleton()->featureInfo;
    // Leaves before anything is changed: without a champion or the table, an open board keeps its
    // old content and a closed one stays closed.
    if (!hero || !info) return;

    // A selection left from the last opening would make the first tap on that row buy at once, so
    // it is dropped here.
    selectedIndex = -1;
    selectedSlotNum = slotNum;
    selectedStep = step;
    object->SetVisible(true);
    KeepInSight(*hero);
    if (auto* frame = object->Get<engine::Widget>()) frame->UpdateAnchors();  // the arrow goes with it
    if (arrowEffect && match->uiEvent) {
        // Only x comes from the slot; the arrow keeps its own height and depth.
        const Vector3 place = arrowEffect->Position();
        arrowEffect->SetPosition({match->uiEvent->GetFeatureSlotPosition(slotNum).x, place.y, place.z});
    }
    for (int i = 0; i < MAX_LIST; ++i) {
        // Step 4 means that all three are taken: each item is null, so no row shows and only the
        // reset is left to choose.
        const FeatureInfo::Item* item = step <= 3 ? info->GetItem(step, firstIndex, i) : nullptr;
        // A champion without a feature component is offered each item that the table has. An item
        // that he can't take is still filled in below, but its row stays hidden.
        const bool isOffered = item && (!hero->Feature() || hero->Feature()->CanTake(step, *item));
        FeaturePopupList& row = list[static_cast<size_t>(i)];
        ShowPart(row.transform, isOffered);
        if (item) Fill(row, *item);
    }

    ShowPart(selectedEffect, false);
    ShowPart(buyButton, false);
    ShowTooDear(false);
    ShowPart(FindPart(object, "Reset"), step > 1);  // there is something to take back
    ObserveMoney();
}

void UIFeaturePopup::Fill(FeaturePopupList& row, const FeatureInfo::Item& item) const {
    // Types count from 0, icons and texts from 1: type 0 reads "featureinfo1". The step goes the
    // other way, so step 1 is passed to IconName as 0.
    const int number = static_cast<int>(item.type) + 1;
    row.item = item;
    if (row.icon) row.icon->sprite = UIButtonFeature::IconName(selectedStep - 1, number);
    if (row.descrition)
        row.descrition->text =
            engine::Format(ZKLocalization::getString("featureinfo" + engine::ToText(number)), item.value);
    if (!row.cost) return;
    row.cost->text = engine::ToText(item.cost, "N0");
    // A price equal to the money can be paid: with 500 in hand, 500 is affordable and 501 is too
    // dear. The buy button follows the same rule.
    row.cost->color = item.cost > OwnMoney() ? tooDear : affordable;
}

// Money --------------------------------------------------------------------------------------------------------------

void UIFeaturePopup::ObserveMoney() {
    // Opening the board for another slot while it is open comes here with the observer in place. A
    // second one would overwrite the number in `observer`, and the first could no longer be
    // removed.
    if (observed) return;
    observed = OwnInventory();
    if (observed) observer = observed->AddObserver([this](ZKComponent_Inventory& money) { OnChangedMoney(money); });
}

void UIFeaturePopup::StopObserving() {
    // May run twice in a row, as both ClosePopup and Hidden call it: the second time finds
    // `observed` null and does nothing.
    if (observed) observed->RemoveObserver(observer);
    observed = nullptr;
}

void UIFeaturePopup::OnChangedMoney(const ZKComponent_Inventory& inventory) {
    for (const FeaturePopupList& row : list)
        if (row.cost) row.cost->color = row.item.cost > inventory.Money() ? tooDear : affordable;
    // Money that comes in while a row is selected can bring up the buy button without another tap,
    // and money spent elsewhere can take it away.
    if (selectedIndex >= 0) ShowBuyButton(inventory.Money());
}

/// In place of the title stands what is missing.
void UIFeaturePopup::ShowTooDear(bool on) const {
    ShowPart(FindPart(object, "Title"), !on);
    ShowPart(FindPart(object, "TooDear"), on);
}

/// At the price of the chosen row, when there is money for it.
void UIFeaturePopup::ShowBuyButton(int money) {
    // Needs a selection: -1 cast to size_t would index far outside the list. OnChangedMoney checks
    // for it, and OnClickList sets it just before the call.
    const FeaturePopupList& row = list[static_cast<size_t>(selectedIndex)];
    ShowPart(buyButton, money >= row.item.cost);
    ShowTooDear(money < row.item.cost);
    // The parent of the price label is the row's "Cost" part, so the button lies over the price of
    // the chosen row.
    if (buyButton && row.cost) buyButton->SetPosition(row.cost->object->Parent()->Position());
}

// Taps ---------------------------------------------------------------------------------------------------------------

void UIFeaturePopup::OnClickList(int index) {
    if (index < 0 || index >= MAX_LIST) return;
    const FeaturePopupList& row = list[static_cast<size_t>(index)];
    const bool isDear = OwnMoney() < row.item.cost;
    ShowPart(selectedEffect, true);
    if (isDear) ZKSoundContainer::PlaySound("UI_NoTarget");
    // The second tap on the same row. If it is too dear, the tap ends with the sound from above;
    // otherwise the match gets the slot and the row's index, and the price isn't deducted here.
    if (index == selectedIndex) {
        if (isDear) return;
        ZKScene_GamePlay::Singleton()->UpgradeFeature(BattleButton::OwnHero(), selectedSlotNum, selectedIndex);
        ZKSoundContainer::PlaySound("UI_Upgrade");
        return;
    }
    selectedIndex = index;
    if (selectedEffect && row.transform) selectedEffect->SetPosition(row.transform->Position());
    ShowBuyButton(OwnMoney());
}

void UIFeaturePopup::OnClickReset() {
    if (ZKUnitEntity* hero = BattleButton::OwnHero())
        ZKScene_GamePlay::Singleton()->ResetFeature(hero, selectedSlotNum);
}

void UIFeaturePopup::OnClickClose() {
    // The close goes through the screen's controller, which also keeps the number of the selected
    // slot.
    const ZKScene_GamePlay* match = ZKScene_GamePlay::Singleton();
    if (match && match->uiEvent) match->uiEvent->CloseFeatureUpgradePopup();
}

void UIFeaturePopup::Frame() {
    ZKTouchMaster* touches = ZKTouchMaster::Singleton();
    // A tap that lands on the ground counts as a tap beside the board and closes it.
    if (touches && touches->LandTouchHandler().isHit) OnClickClose();
}

void UIFeaturePopup::ClosePopup() {
    StopObserving();
    object->SetVisible(false);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUIFeaturePopup() {
    // The layout sets just these three fields; the rows are found by name in Loaded instead.
    engine::Describe<UIFeaturePopup>("UIFeaturePopup")
        .Fields<&UIFeaturePopup::selectedEffect, &UIFeaturePopup::buyButton, &UIFeaturePopup::arrowEffect>()
        .Operations<&UIFeaturePopup::OnClickList1, &UIFeaturePopup::OnClickList2, &UIFeaturePopup::OnClickList3,
                    &UIFeaturePopup::OnClickList4, &UIFeaturePopup::OnClickList5, &UIFeaturePopup::OnClickReset,
                    &UIFeaturePopup::OnClickClose>();
}
