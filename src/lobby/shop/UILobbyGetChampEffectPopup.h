#pragma once

#include <memory>

#include "data/ItemInfo.h"
#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"

/// Celebrates a champion whom the player has just been given: his card, a flash, then his picture, or the soul stones
/// that he leaves when he was there already. It stays until the player closes it.
class UILobbyGetChampEffectPopup : public UILobbyPopup {
public:
    using Item = std::shared_ptr<ItemInfo>;

    /// Whoever gives a champion runs this and goes on when it ends. `champ` has type `Champ`, his id as code, his grade
    /// as level, and `equiped` when he was owned before. Ends at once outside the lobby.
    static engine::Task GetChampEffectProcess(Item champ);

    void Loaded() override;
    bool OnClickBack() override;  // covers everything, also until all is shown
    void OnClickClose() override { OnClickCloseSoulstone(); }
    void OnClickCloseSoulstone();  // a tap: before the end it hurries

    bool isNext = false;  // all is shown; the player may go on

private:
    engine::Task GetChampEffect(Item champ);
    engine::Task Pause(float seconds);  // a tap ends it
    void ShowCard(const ItemInfo& champ);
    void ShowStones(const ItemInfo& champ);
    void ShowPoster(const ItemInfo& champ);

    engine::Ref<engine::Object> backEffect, champCard, champDetail, changeStone, whiteBoard, next;
    engine::TaskHandle running;
    bool isHurried = false;
};

void RegisterUILobbyGetChampEffectPopup();
