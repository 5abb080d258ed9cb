#pragma once

#include <string>
#include <vector>

#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"

/// A ring of pages with advice, a picture and a few words each.
class UILobbyTipPanel : public UILobbyPanel {
public:
    void Loaded() override;
    void Open() override;
    void OnClickNext() { Turn(true); }
    void OnClickPrev() { Turn(false); }
    void OnClickBackButton();
    void UpdateTip();

    std::vector<std::string> tipTextures;  // the pages' pictures, from the layout
    int curPage = 0, maxPage = 0;
    bool autoPage = false;  // a page is being turned

private:
    static constexpr float Way = 1280;  // units that a page moves

    void Redraw() override { UpdateTip(); }
    void Turn(bool forward);
    void Show(engine::Picture* page, int number) const;
    engine::Task NextPageProcess();
    engine::Task PrevPageProcess();
    void EndTurn(int by);

    engine::Ref<engine::Picture> tipTexture, prevTipTexture, nextTipTexture;
    engine::TaskHandle turning;
};

void RegisterUILobbyTipPanel();
