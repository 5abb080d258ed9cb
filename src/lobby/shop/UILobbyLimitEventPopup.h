#pragma once

#include <array>
#include <string>

#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"

class UILobbyLimitEventPopup;

/// The window of an offer: each of its buttons says a word that its layout gives it.
class UILobbyLimitEvent : public engine::Component {
public:
    void Init(UILobbyLimitEventPopup* popup);
    void OnClick1() { Say(cbMessage[0]); }
    void OnClick2() { Say(cbMessage[1]); }
    void OnClick3() { Say(cbMessage[2]); }
    void OnClickClose() { Say("Close"); }

    std::array<std::string, 3> cbMessage;

private:
    void Say(const std::string& word);
    engine::Ref<UILobbyLimitEventPopup> parent;
};

/// Puts an offer that comes only once before the player: when he enters the lobby for the first time, or has lost.
class UILobbyLimitEventPopup : public UILobbyPopup {
public:
    enum EventType : int { BuyMiho, DoubleRuby };

    void Loaded() override;
    void Enter();  // the lobby
    void Init();
    using UILobbyPopup::Open;
    void Open(EventType offer);
    void CallBackChild(const std::string& msg);
    void OnClickBuy();
    bool OnClickBack() override;  // closes the window
    void OnClickClose() override { OnClickBack(); }

    EventType curEvent = BuyMiho;
    engine::Ref<engine::Object> eventPopup;  // the window

private:
    engine::Object* LoadPopupUI(EventType offer);
    engine::Task Buy();
};

void RegisterUILobbyLimitEventPopup();
