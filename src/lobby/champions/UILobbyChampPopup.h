#pragma once

#include <cstdint>
#include <memory>

#include "lobby/UILobbyPanel.h"

class ChampInfo;

/// Shows one champion of the account.
class UILobbyChampPopup : public UILobbyPanel {
public:
    using UILobbyPanel::Open;

    void Loaded() override;
    void Open(const std::shared_ptr<ChampInfo>& champion);
    bool ClosePanel(bool all) override;
    void checkLevelUpResult(int result);
    void BuySkinResult(int result);
    static bool CheckXMasSkinDate();        // some champions are marked as limited until then
    static bool IsInCampaign(uint32_t id);  // its bosses drop his soul stones

    std::shared_ptr<ChampInfo> champ;
    bool isBuyProcess = false;  // the next answer to a purchase is that of a skin

private:
    void Redraw() override;
};
