#pragma once

#include <string>

#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"

/// Sells champions at one, two or three stars; each once at each grade. They come by mail.
class UILobbyShopChampPopup : public UILobbyPopup {
public:
    void Loaded() override;
    bool OnClickBack() override;
    void OnClickClose() override;  // first back to the choice of the grade
    void Reset();

    void OnClickGrade1() { ChooseGrade(1); }
    void OnClickGrade2() { ChooseGrade(2); }
    void OnClickGrade3() { ChooseGrade(3); }
    void OnClickChamp(engine::Button* button);
    void OnClickBuy();

    int grade = 0, champ = 0;  // chosen; 0: none

private:
    void Redraw() override;
    void ChooseGrade(int next);
    engine::Task Buy();
    bool IsBought(int id) const;
    std::string ChosenName() const;
    std::string WhatComesInstead() const;

    engine::Ref<engine::Object> eventView, champView, champTable, buttonBuy;
    engine::Ref<engine::Label> eventHelp;
};

void RegisterUILobbyShopChampPopup();
