// The workshop's doors, alchemy, and the work that both views share.

#include "lobby/items/UILobbyWorkshop.h"

#include <algorithm>

#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "account/states/ShopStates.h"
#include "data/ZKLocalization.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/UILobbySystemOpen.h"
#include "lobby/items/UILobbyItemListPopup.h"
#include "net/Web.h"
#include "tutorial/TutorialManager.h"
#include "ui/MessageBox.h"
#include "ui/ZKSoundContainer.h"

using Workshop = UILobbyWorkshop;
using engine::ToText;

// Relies on both views naming their parts alike. Without the root the whole view stays empty, and
// for that reason the entry to alchemy checks its list and toggle before it goes in.
UILobbyWorkshop::View Workshop::FindView(const char* name) const {
    engine::Object* root = FindPart(object, name);
    if (!root) return {};
    return {.root = root,
            .rightPanel = FindPart(root, "RightPanel"),
            .result = FindPart(root, "Result"),
            .idle = FindPart(root, "Effect/Idle"),
            .run = FindPart(root, "Effect/Run"),
            .list = FindPart<UILobbyItemListPopup>(root, "ItemList"),
            .ditchable = FindPart<engine::Toggle>(root, "RightPanel/DitchableCheck"),
            .cost = FindPart<engine::Label>(root, "RightPanel/Cost/Label")};
}

void Workshop::Loaded() {
    selectMenu = FindPart(object, "SelectMenu");
    alchemy = FindView("Alchemy");
    craft = FindView("Craft");
    endAlchemy = FindPart(object, "Alchemy/Effect/End");
    endBlue = FindPart(object, "Craft/Effect/EndBlue");
    endGreen = FindPart(object, "Craft/Effect/EndGreen");
    count = FindPart<engine::Label>(object, "Alchemy/ItemList/Count");
    for (int i = 0; i < MaterialCount; ++i) {
        engine::Object* slot = FindPart(object, "Craft/RightPanel/Material" + ToText(i + 1));
        materials[static_cast<size_t>(i)] = slot;
        // The resting places are noted at load, before MoveMaterials has shifted anything. Names
        // count from 1 and indices from 0, so Material1 is kept at index 0.
        if (slot) craftRecipePosition[static_cast<size_t>(i)] = slot->LocalPosition();
    }
}

// The doors ----------------------------------------------------------------------------------------------------------

void Workshop::Open() {
    // Leads back to the doors from any state: a running effect is stopped, the result's timer
    // cleared and both views hidden. current has to be null before ShowTitle, which reads it.
    UILobbyPanel::Open();
    work.Stop();
    resultTimer = 0;
    current = nullptr;
    ShowTitle();
    for (const View& view : {alchemy, craft}) {
        ShowPart(view.root, false);
        ShowPart(view.result, false);
    }
    ShowPart(selectMenu, true);
    UILobbySystemOpen::Singletone()->CheckLockIcon(FindPart(selectMenu, "ButtonCraft"),
                                                   UILobbySystemOpen::OpenSystem::ItemCraft);
}

// Undoes one layer with each press: the filter, then the result, then the view itself. While work
// runs the press is used up without effect. False means that there was nothing to go back from.
bool Workshop::OnClickBack() {
    if (!IsOpen() || !current) return false;
    if (work.Running() || (current->list && current->list->CloseFilter())) return true;
    if (Entrance::IsThere(current->result)) return CloseResultPopup(), true;
    ShowPart(current->root, false);
    current = nullptr;
    ShowTitle();
    ShowPart(selectMenu, true);
    return true;
}

// With all set, a view that is open is reset to the doors in one go, and the answer is false
// either way.
bool Workshop::ClosePanel(bool all) {
    if (!all) return OnClickBack();
    if (current) Open();
    return false;
}

// The top menu shows the player's info before the doors and a title inside a view. current decides
// which, so callers change it first.
void Workshop::ShowTitle() {
    const LobbyManager* lobby = LobbyManager::Singleton();
    const engine::Object* menu = lobby ? lobby->topMenu : nullptr;
    if (!menu) return;
    ShowPart(menu->Find("UserInfo"), !current);
    ShowPart(menu->Find("PanelTitle"), current != nullptr);
    if (!current) return;
    const bool isCraft = current == &craft;
    if (auto* sprite = FindPart<engine::Sprite>(menu, "PanelTitle"))
        sprite->sprite = isCraft ? "Ui_icon_enchant_making" : "Ui_icon_enchant_breakdown";
    SetText(FindPart<engine::Label>(menu, "PanelTitle/Label"),
            ZKLocalization::getString(isCraft ? "WorkShop3" : "WorkShop2"));
}

// Expects alchemy or craft itself, not a copy, because the roots are chosen by address. It also
// clears what an earlier run may have left: cost, timer, result, end effects and moved materials.
void Workshop::Enter(View& view) {
    current = &view;
    curCost = 0;
    resultTimer = 0;
    ShowPart(selectMenu, false);
    ShowPart(alchemy.root, &view == &alchemy);
    ShowPart(craft.root, &view == &craft);
    ShowPart(view.result, false);
    ShowPart(view.rightPanel, true);
    ShowPart(view.idle, true);
    for (const auto& effect : {view.run, endAlchemy, endBlue, endGreen})
        ShowPart(effect, false);
    MoveMaterials(0);
    ShowTitle();
}

void Workshop::OnCheckDitchable() {
    if (!current || !current->list || !current->ditchable) return;
    // For a craft the toggle changes what may be used up, so the recipe is worked out again for
    // the selected row. Alchemy filters its list instead and counts the ticks anew.
    if (current == &craft) return OnSelectCraftItemChange(craft.list->selectSlot);
    alchemy.list->SetDitchable(alchemy.ditchable->On());
    ShowTicks();
}

// Work ---------------------------------------------------------------------------------------------------------------

/// Lasts until the effect has been seen and the answer is there, whichever comes last.
engine::Task Workshop::Work(WebServerRequest::GainsAnswer made) {
    constexpr float seconds = 1.5f;
    // Held by the coroutine itself, so every way out, a refusal included, lets go of it.
    const MessageBox::Hold lock(MessageBox::MB_LOCKHIDDEN);
    const bool isCraft = current == &craft;
    ShowPart(current->idle, false);
    ShowPart(current->run, true);
    const engine::Ref<ZKSoundWrapper> startSound =
        ZKSoundContainer::PlaySound(isCraft ? "UI_Making_Start" : "UI_Extration_Start");
    for (float time = 0; time < seconds; time += engine::Clock::FrameTime()) {
        // The materials arrive after one second and rest for the last half: at 0.4 s the share is
        // 0.4, at 1.2 s it stays 1.
        if (isCraft) MoveMaterials(std::min(time, 1.0f));
        co_await engine::NextFrame{};
    }
    // The request was made by the caller, so its answer travels while the effect plays, and this
    // waits only for what is left.
    const int result = co_await WebServerRequest::Answer(made);
    // The view is put back before the result is looked at, so that a refusal leaves it ready for
    // another try. After a success ShowResult hides the idle effect and the right panel again.
    ShowPart(current->run, false);
    ShowPart(current->idle, true);
    ShowPart(current->rightPanel, true);
    MoveMaterials(0);
    if (result != WebServerRequest::Success) {
        if (isCraft) ShowCraftUI(false);
        co_return;
    }
    if (startSound) startSound->Stop();
    ZKSoundContainer::PlaySound("UI_Extration_Done");
    isCraft ? CraftDone(made->items) : ExtractDone(made->items);
    RefreshCollection();
}

void Workshop::ShowResult(const std::vector<Item>& items, const char* text, std::string what) {
    constexpr float seconds = 2, apart = 150;
    resultTimer = seconds;
    ShowPart(current->idle, false);
    ShowPart(current->rightPanel, false);
    ShowPart(current->result, true);
    engine::Object* container = FindPart(current->result, "Container");
    // Centres the row around 0. Three items start at -(450 - 150) / 2 = -150 and stand at -150, 0
    // and 150; a single one stands at 0.
    const float first = -(apart * static_cast<float>(items.size()) - apart) / 2;
    float x = first;
    FillRows(container, "Lobby/Slot_Item", items, [&x](engine::Object* slot, const Item& item) {
        slot->Get<UILobbyItemSlot>()->InitWithItemInfo(item);
        slot->SetLocalPosition({x, 0, 0});
        x += apart;
    });
    SetText(FindPart<engine::Label>(current->result, "Label"),
            engine::Format(ZKLocalization::getString(text), std::move(what)));
}

/// After two seconds, or sooner by a tap.
void Workshop::CloseResultPopup() {
    // The timer, a tap and the back button all end up here, so a call without an open result does
    // nothing. Clearing the timer keeps Frame from closing a later result too early.
    if (!current || !Entrance::IsThere(current->result)) return;
    resultTimer = 0;
    ShowPart(current->result, false);
    for (const auto& effect : {endAlchemy, endBlue, endGreen})
        ShowPart(effect, false);
    ShowPart(current->idle, true);
    ShowPart(current->rightPanel, true);
    if (current == &alchemy && TutorialManager::isPlayTutorial()) TutorialManager::Singleton()->ExtractResult();
}

void Workshop::Frame() {
    UILobbyPanel::Frame();
    if (!current) return;
    if (resultTimer > 0 && (resultTimer -= engine::Clock::FrameTime()) <= 0) CloseResultPopup();
    const int coins = MyInfo::Singleton()->coin;
    // The cost in alchemy is written each frame, so it turns red as soon as the coins no longer
    // cover it. A recipe is worked out again only when the coins differ from those it was drawn
    // with, and not during work, when the materials are moving.
    if (current == &alchemy)
        SetText(alchemy.cost, (coins < curCost ? "[FF0000]" : "") + ToText(curCost, "N0"));
    else if (!work.Running() && craftItemCode != 0 && coins != oldCoin && craft.list)
        OnSelectCraftItemChange(craft.list->selectSlot);
}

// Alchemy ------------------------------------------------------------------------------------------------------------

void Workshop::OnClickSelectArchemy() {
    if (!alchemy.list || !alchemy.ditchable) return;
    Enter(alchemy);
    alchemy.ditchable->SetQuiet(true);
    alchemy.list->Open(UILobbyItemListPopup::CheckList);
    alchemy.list->SetCallbackSelectChange([this](UILobbyItemInfoSlot*) { ShowTicks(); });
    alchemy.list->SetDitchable(true);
    alchemy.list->ChangeFiltering(0);
    // The callback reports changes only, so the cost, the count and the button are set once here
    // for the state at the start.
    ShowTicks();
}

// Adds the cost up from zero instead of adjusting it, so it can't drift from the ticks: prices of
// 100 and 300 give 400, and no ticks give 0 and an unusable button.
void Workshop::ShowTicks() {
    const std::vector<Item>& ticked = alchemy.list->selectedItemList;
    curCost = 0;
    for (const Item& item : ticked)
        curCost += Prices::Extract(item->grade());
    if (auto* button = FindPart<engine::Button>(alchemy.rightPanel, "Button - Extract"))
        button->usable = !ticked.empty();
    SetText(count, ToText(ticked.size()) + "/" + ToText(UILobbyItemListPopup::MostTicks));
}

/// Begins anew with the first ones of the list.
void Workshop::OnClickSelectFiveItem() {
    const auto* order =
        alchemy.list && alchemy.list->itemTable ? alchemy.list->itemTable->object->Get<engine::List>() : nullptr;
    if (!order || work.Running()) return;
    const std::vector<engine::Object*> rows = order->Ordered();
    // The first pass unticks what is ticked, the second ticks from the top until the list is full.
    // Room is checked anew for each row, because every OnClick changes selectedItemList. With 12
    // rows and a limit of 10, the last two stay unticked.
    for (const bool ticked : {true, false})
        for (const engine::Object* place : rows) {
            const bool isFull = alchemy.list->selectedItemList.size() >= UILobbyItemListPopup::MostTicks;
            auto* row = place->Get<UILobbyItemInfoSlot>();
            if (row->IsChecked() == ticked && (ticked || !isFull)) row->OnClick();
        }
}

void Workshop::OnClickStartExtract() {
    if (work.Running() || current != &alchemy || MessageBox::IsLock()) return;
    if (alchemy.list->selectedItemList.empty() || !MyInfo::Singleton()->checkCoin(curCost)) return;
    LobbyManager::Run(Extract());
}

engine::Task Workshop::Extract() {
    // A reference to the live list, so what is sent is what is ticked after the question.
    const std::vector<Item>& ticked = alchemy.list->selectedItemList;
    const auto precious = std::ranges::count_if(ticked, [](const Item& item) { return item->IsPrecious(); });
    if (precious > 0) {
        const std::string text = engine::Format(ZKLocalization::getString("items_extract_epic"), precious);
        const int yes = co_await MessageBox::Ask("items_extract", text, "", MessageBox::MB_OK);
        // The player may have left the view while the question stood.
        if (yes != 1 || current != &alchemy) co_return;
    }
    // Extract ends here and Work goes on by itself; from now on work.Running() blocks going back
    // and a second start. Work waits for at least one frame before it shows the right panel again,
    // so hiding it after the start holds.
    work = engine::Start(this, Work(Web().ItemExtract(ticked)));
    ShowPart(alchemy.rightPanel, false);
}

void Workshop::ExtractDone(const std::vector<Item>& gained) {
    std::string names;
    for (const Item& item : gained)
        names += (names.empty() ? "" : "  ") + item->name() + " X" + ToText(item->count);
    // The ticked items no longer exist, so the ticks go before the list is refreshed, and
    // ShowTicks then brings the cost back to 0. The end effect stays until CloseResultPopup hides
    // it.
    alchemy.list->selectedItemList.clear();
    alchemy.list->Refresh();
    ShowTicks();
    ShowPart(endAlchemy, true);
    ShowResult(gained, "WorkShop13", names);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyWorkshop() {
    using W = Workshop;
    // OnClickBack isn't among the operations, as ClosePanel leads to it.
    engine::Describe<W>("UILobbyWorkshop")
        .Base<UILobbyPanel>()
        .Operations<&W::OnCheckDitchable, &W::CloseResultPopup, &W::OnClickSelectArchemy, &W::OnClickSelectFiveItem,
                    &W::OnClickStartExtract, &W::OnClickSelectCraft, &W::OnClickStartCraft>();
}
