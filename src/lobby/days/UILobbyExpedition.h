#pragma once

#include <array>

#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"

/// Sends the explorer into one of three areas; hours later he brings coins and rubies, sooner after an advert.
class UILobbyExpedition : public UILobbyPanel {
public:
    static constexpr int Areas = 3;

    void Loaded() override;
    void Frame() override;
    bool ClosePanel(bool all) override;

    void OnClickArea1() { OnClickArea(1); }
    void OnClickArea2() { OnClickArea(2); }
    void OnClickArea3() { OnClickArea(3); }
    void OnClickAD1() { ExpeditionCompletByAD(1); }
    void OnClickAD2() { ExpeditionCompletByAD(2); }
    void OnClickAD3() { ExpeditionCompletByAD(3); }
    void OnClickHelp() { Entrance::Show(HelpPopup, !Entrance::IsThere(HelpPopup)); }

    void ExpenditionConfirm(int area);
    static engine::Task ExpeditionStart(int area);
    void ExpeditionComplete(int area);
    void ExpeditionCompletByAD(int area);

private:
    /// The card of one area.
    struct Area {
        engine::Ref<engine::Object> StartButton, SearchBar, Explorer, Elsewhere, Reward, CompleteButton,
            CompleteByADButton;
        engine::Ref<engine::Label> StateLabel, AdvertLabel;
    };
    void OnClickArea(int area);
    static engine::Task Fetch(int area, bool byAdvert);
    void Redraw() override;  // what the areas pay
    void ShowArea(int index);
    void ShowWay(const Area& area);

    std::array<Area, Areas> areas;
    engine::Ref<engine::Object> HelpPopup;
    int shownVip = 0;
    float angle = 0;  // degrees, of the glass on its round
};

void RegisterUILobbyExpedition();
