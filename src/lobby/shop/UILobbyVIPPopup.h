#pragma once

#include <string>
#include <vector>

#include "lobby/UILobbyPanel.h"

/// What each VIP level brings, and how far the player is.
class UILobbyVIPPopup : public UILobbyPopup {
public:
    static constexpr int HighestLevel = 16;
    /// The way to the next level, as a text and as a gauge of 190 by 13.
    static void ShowProgress(engine::Label* text, engine::Sprite* gauge);

    void Loaded() override;
    void Open() override;  // at the player's own level
    void ButtonLeftClick() { Turn(-1); }
    void ButtonRightClick() { Turn(1); }
    void CloseVIPPopup() { OnClickClose(); }

    int level = 0;  // the one that is explained

private:
    void Redraw() override { Init(); }
    void Init();
    void Turn(int step);
    struct Benefit {
        std::string icon, text, value;
        bool operator==(const Benefit&) const = default;
    };
    static std::vector<Benefit> Benefits(int level);

    engine::Ref<engine::Label> curLevelLabel, VIPLabel;
    engine::Ref<engine::Sprite> VIPSprite;
};

void RegisterUILobbyVIPPopup();
