#pragma once

#include <array>
#include <memory>

#include "account/Wheel.h"
#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"

class ItemInfo;

/// A wheel of nine gifts, each won once until the wheel is cleared.
class UILobbyLuckyPopup : public UILobbyPopup {
public:
    static constexpr int Spots = Wheel::Spots, AllWon = Wheel::AllWon;

    void Loaded() override;
    void Frame() override;
    void Hidden() override { isLock = false; }  // its tasks have ended
    void OnClickClose() override;

    void UpdateSpin();
    void OnClickSpin();
    void OnClickSpinByAD();
    void OnClickSpinByRuby();
    void OnClickReset();
    void OnClickHurry() { isHurried = true; }  // has seen wheels turn before
    /// Turns it there, from 1: to soul stones of that champion, or to what a scroll has called.
    void Result(int spot, uint32_t champid, std::shared_ptr<ItemInfo> called = nullptr);
    static bool CanBuy(uint32_t product);  // a turn, or the new wheel

    // From the layout.
    engine::Ref<engine::Object> spin;  // the wheel
    engine::Ref<engine::Button> spinButton, spinByADButton, spinByRubyButton, resetButton;
    engine::Ref<engine::Label> timeLabel;

    bool isLock = false;  // a turn is asked for or under way: nothing else can be done here

private:
    void Redraw() override { UpdateSpin(); }
    void Lock();
    engine::Task Buy(uint32_t product);
    engine::Task WatchAdvert();
    engine::Task Reset();
    engine::Task SpinProcess(int slot, uint32_t champ, std::shared_ptr<ItemInfo> called);

    engine::TaskHandle turning;
    float angle = 0;  // degrees, at which the wheel rests
    bool isHurried = false;
};

void RegisterUILobbyLuckyPopup();
