#pragma once

#include <array>
#include <memory>
#include <string>

#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"

struct Friend;

/// The profile of a player: who he is, his latest places and his champions. The own one also leads to another icon and
/// name.
class UILobbyUserInfoPopup : public UILobbyPopup {
public:
    void Loaded() override;
    void Open() override { Open(nullptr); }
    void Open(const std::shared_ptr<Friend>& user);  // null: the player himself
    bool OnClickBack() override;

    void OnClickFriend();
    void OnClickUserIcon();
    void OnChangeTab();
    void OnClickOpenChangeNickName();
    void OnClickCloseChangeNickName();
    void OnSelectNickNameField() { ShowHint(-1); }
    void OnDeselectNickNameField();
    void OnChangeNickNameField();
    void OnClickChangeNickName();

private:
    static constexpr size_t Places = 5, Champions = 6;
    struct Place {
        engine::Ref<engine::Object> rankPointer;
        engine::Ref<engine::Sprite> rankLine;  // to the next one; the last has none
        engine::Ref<engine::Label> rankOrder;
    };

    void Redraw() override;
    void DrawOwn();
    void DrawOther();
    void DrawPlaces();
    void DrawChampion(int slot) const;
    void ShowHint(int hint);  // -1: none
    void RefuseName(const char* why);
    static engine::Task Befriend();
    engine::Task Unfriend(uint32_t usn);
    engine::Task ChangeNickName(std::string name);
    bool IsOwn() const;

    engine::Ref<engine::Sprite> userIcon;
    engine::Ref<engine::Label> userName, userExpLabel, userVip, userVExpLabel;
    engine::Ref<engine::Bar> userExp, userVExp;
    engine::Ref<engine::Button> friendBtn;
    engine::Ref<engine::Object> changeNickNameBtn, nickNamePopup;
    engine::Ref<engine::InputField> fieldNickName;
    std::array<engine::Ref<engine::Object>, 2> textFieldInfo;  // what a name may be; that it was refused
    std::array<Place, Places> places;
    std::array<engine::Ref<engine::Object>, Champions> champions;
    int changeNickNamePrice = 0;  // rubies
    int tab = 0;                  // 0: normal matches, 1: ranked ones
    bool isFriend = false;
};

void RegisterUILobbyUserInfoPopup();
