#pragma once

#include <string>

#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"

/// Sounds, controls, language and game servers; the account's link to the phone's game service.
class UILobbySettingPopup : public UILobbyPopup {
public:
    void Loaded() override;
    void Open() override;
    bool OnClickBack() override;

    void OnClickSound();
    void OnClickMusic();
    void OnClickAlarm();
    void OnClickJoypad() { SwitchControls(); }
    void OnClickTouch() { SwitchControls(); }
    void ChangeLanguage();
    void selectServer();
    void OnClickCoupon();

    void OnClickLink();  // tells what it is good for
    void OnClickCloseLink();
    void OnClickAccount();
    void PlatformLoginReceive(const std::string& id);  // "" when it has failed

private:
    void Redraw() override;
    void SwitchControls();
    void ShowServer();
    engine::Task ChangeServer(int group);
    engine::Task Link(std::string id);

    engine::Ref<engine::Sprite> UISound, UIMusic, UIAlarm, UIJoypad, UITouch;
    engine::Ref<engine::Choice> language, server;
    engine::Ref<engine::Label> version, labelLink, linkLabel;
    engine::Ref<engine::Object> linkPopup;
    std::string loginPlatform;  // that is being linked
};

void RegisterUILobbySettingPopup();
