/*
 * Shows champions as cards in a scrolling table, either the player's own from MyInfo or another
 * player's given through InitOtherPlayer(). Redraw() builds the cards once and later just refills
 * them, so another player's list has to be there before the first drawing. Frame() also fits the
 * visible window to the view's scale.
 */
#include "lobby/champions/UILobbyChamp.h"

#include <algorithm>
#include <cmath>

#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "account/states/ShopStates.h"
#include "data/ZKGlobalData.h"
#include "engine/scene/Values.h"
#include "lobby/champions/UILobbyChampSlot.h"
#include "ui/ScreenParts.h"

void UILobbyChamp::Loaded() {
    ChampState::Singleton()->Refresh.Listen(this, &UILobbyChamp::Refresh);
}

void UILobbyChamp::InitOtherPlayer(std::vector<std::shared_ptr<ChampInfo>> champs) {
    // An empty list makes IsOwn() true, and the player's own champions are shown instead.
    champInfoList = std::move(champs);
}

void UILobbyChamp::Frame() {
    FitWindow();
    UILobbyPanel::Frame();
}

/// Five cards a row on every screen: on narrow ones they are smaller, and more rows are seen.
void UILobbyChamp::FitWindow() {
    constexpr float belowTopBar = 650;
    auto* clip = view ? view->Get<engine::Panel>() : nullptr;
    auto* list = view ? FindPart<engine::ScrollList>(view, "Scroll") : nullptr;
    if (!clip || !list) return;
    // Dividing by the scale turns the height into the view's own units: at scale 0.5 the window
    // needs 1300, so one of 1000 grows by 300.
    const float taller = belowTopBar / view->LocalScale().y - clip->size.y;  // downwards: the first row stays above
    // Without this the list's spring would be stopped in each frame.
    if (std::abs(taller) < 1) return;
    // The centre sinks by half the growth, 150 for 300, which keeps the upper edge in place. Clip
    // and scroll window must change alike, or the list would scroll to other limits than are seen.
    clip->size.y += taller;
    clip->offset.y -= taller / 2;
    list->window.y += taller;
    list->windowCenter.y -= taller / 2;
    list->StopSpring();
    list->KeepInside(true);
}

// Cards --------------------------------------------------------------------------------------------------------------

void UILobbyChamp::Build() {
    const ZKGlobalData& global = *ZKGlobalData::Singleton();
    std::vector<std::shared_ptr<ChampInfo>> champs;
    if (IsOwn()) {
        for (const uint32_t id : ZKGlobalData::Singleton()->GetChampSort())
            champs.push_back(MyInfo::Singleton()->getChamp(id));
    } else {
        for (uint32_t id = 1; id <= static_cast<uint32_t>(global.maxChamp); ++id) {
            // Searched from the back, so of two entries with the same id the later one counts.
            const auto known = std::find_if(champInfoList.rbegin(), champInfoList.rend(),
                                            [id](const auto& champ) { return champ->id == id; });
            // A champion the other player lacks still gets a card, from a fresh ChampInfo with
            // that id.
            champs.push_back(known != champInfoList.rend() ? *known : std::make_shared<ChampInfo>(id));
        }
    }
    for (const auto& champ : champs)
        if (auto* card = champ ? UILobbyChampSlot::GetInstance(champTable) : nullptr) card->Init(champ);
    if (auto* table = champTable->Get<engine::List>()) table->LayOut();
}

void UILobbyChamp::Redraw() {
    if (!champTable) return;
    // No children means that nothing has been built yet.
    if (champTable->ChildCount() == 0) return Build();
    for (engine::Object* card : champTable->Children())
        if (auto* slot = card->Get<UILobbyChampSlot>())  // the account may have been read anew
            slot->Init(IsOwn() ? MyInfo::Singleton()->getChamp(slot->champ->id) : slot->champ);
    // UILobbyChampPopup listens to this, so an open champion is redrawn after the cards.
    ChampPopupState::Singleton()->Refresh();
}

engine::Object* UILobbyChamp::GetChampCardObject(uint32_t code) const {
    if (!champTable) return nullptr;
    for (engine::Object* card : champTable->Children())
        if (const auto* slot = card->Get<UILobbyChampSlot>(); slot && slot->champ && slot->champ->id == code)
            return card;
    return nullptr;
}

void UILobbyChamp::ScrollToChampion(uint32_t code) {
    constexpr int columns = 5;
    constexpr float firstRow = -44, rowHeight = 424, strength = 30;
    const auto& order = ZKGlobalData::Singleton()->GetChampSort();
    const auto place = std::ranges::find(order, code);
    auto* list = champTable ? champTable->GetAbove<engine::ScrollList>() : nullptr;
    if (place == order.end() || !list) return;
    // Whole-number division gives the row: place 12 lies in row 2, at -44 + 2 * 424 = 804.
    const auto row = static_cast<float>((place - order.begin()) / columns);
    list->Spring(list->Inside({0, firstRow + row * rowHeight, 0}), strength);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyChamp() {
    engine::Describe<UILobbyChamp>("UILobbyChamp")
        .Base<UILobbyPanel>()
        .Fields<&UILobbyChamp::view, &UILobbyChamp::champTable>()
        .Operations<&UILobbyChamp::OnClickClose>();
}
