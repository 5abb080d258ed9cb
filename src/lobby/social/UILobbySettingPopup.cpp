/*
 * Draws the player's settings and hands each change to whoever keeps it: MyInfo, ZKLocalization or
 * the server. The popup has no copy of them; a click flips the stored value, and Refresh has
 * Redraw read it back. A change of game server is stored first and taken back on failure, while a
 * link to a platform is stored only after the server has agreed. Linking goes from OnClickLink
 * through the dialog and OnClickAccount to the platform's login, then on to PlatformLoginReceive
 * and Link.
 */
#include "lobby/social/UILobbySettingPopup.h"

#include "account/GPGManager.h"
#include "account/MyInfo.h"
#include "account/states/SocialStates.h"
#include "data/LocalText.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "engine/system/Settings.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/Title.h"
#include "lobby/social/UILobbyCouponPopup.h"
#include "match/ZKGameManager.h"
#include "net/HomeServer.h"
#include "net/Web.h"
#include "ui/MessageBox.h"

using engine::ToText;
using Language = ZKLocalization::Locale;

// The name does double duty: Redraw selects the entry by it and ChangeLanguage finds the locale
// from it, so it has to match the text of the choice's entry exactly.
static constexpr struct {
    Language locale;
    const char* name;
} Languages[] = {{ZKLocalization::Korean, "한국어"},
                 {ZKLocalization::English, "English"},
                 {ZKLocalization::Chinese, "简体中文"},
                 {ZKLocalization::ChineseTW, "繁體中文"},
                 {ZKLocalization::Japanease, "日本語"}};

void UILobbySettingPopup::Loaded() {
    const engine::Object* board = FindPart(object, "Board");
    const auto find = [board](const char* row) {
        return FindPart<engine::Sprite>(board, row + std::string("/Switch"));
    };
    UISound = find("Sound");
    UIMusic = find("Music");
    UIAlarm = find("Alarm");
    UIJoypad = find("Joypad");
    UITouch = find("Touch");
    language = FindPart<engine::Choice>(board, "Language/Choice");
    server = FindPart<engine::Choice>(board, "Server/Choice");
    version = FindPart<engine::Label>(board, "Version");
    labelLink = FindPart<engine::Label>(board, "GooglePlay/State");
    linkLabel = FindPart<engine::Label>(board, "GooglePlay/Link/Label");
    linkPopup = FindPart(object, "LinkPopup");
    SetText(version,
            "v" + ZKBuildOptionDefine::version + " b" + ZKBuildOptionDefine::bundle + "   " + HomeServer::Address());
}

void UILobbySettingPopup::Open() {
    // Hidden before the base opens, or a link dialog left open last time would show again.
    ShowPart(linkPopup, false);
    UILobbyPopup::Open();
}

bool UILobbySettingPopup::OnClickBack() {
    // Back undoes one layer at a time: an unfolded list first, then the link dialog, and the popup
    // itself only when neither was there.
    for (const auto& choice : {language, server})
        if (choice && choice->CloseList()) return true;
    if (!Entrance::IsThere(linkPopup)) return UILobbyPopup::OnClickBack();
    OnClickCloseLink();
    return true;
}

void UILobbySettingPopup::Redraw() {
    const MyInfo& me = *MyInfo::Singleton();
    const auto draw = [](engine::Sprite* button, bool on) {
        if (button) button->sprite = on ? "Ui_switch_on" : "Ui_switch_off";
    };
    draw(UISound, me.PlaySoundFX());
    draw(UIMusic, me.PlaySoundBGM());
    draw(UIAlarm, me.Alarm());
    draw(UIJoypad, me.VirtualPad());
    // Joypad and Touch show one stored value from two sides, so one is on while the other is off,
    // and a click on either swaps both.
    draw(UITouch, !me.VirtualPad());
    for (const auto& each : Languages)
        if (language && each.locale == ZKLocalization::CurrentLocale()) language->SetQuiet(each.name);
    ShowPart(FindPart(object, "Board/Server"), me.gameServers != 1);
    ShowServer();
    const bool isLinked = GPGManager::Singleton()->isLogin();
    SetText(labelLink, ZKLocalization::getString(isLinked ? "SettingLogin" : "SettingLogout"));
    SetText(linkLabel, ZKLocalization::getString(isLinked ? "setting_unlink" : "setting_link"));
}

// Switches -----------------------------------------------------------------------------------------------------------

void UILobbySettingPopup::OnClickSound() {
    MyInfo::Singleton()->SetPlaySoundFX(!MyInfo::Singleton()->PlaySoundFX());
    Refresh();
}
void UILobbySettingPopup::OnClickMusic() {
    MyInfo::Singleton()->SetPlaySoundBGM(!MyInfo::Singleton()->PlaySoundBGM());
    Refresh();
}
void UILobbySettingPopup::OnClickAlarm() {
    MyInfo::Singleton()->SetAlarm(!MyInfo::Singleton()->Alarm());
    Refresh();
}
void UILobbySettingPopup::SwitchControls() {
    MyInfo::Singleton()->SetVirtualPad(!MyInfo::Singleton()->VirtualPad());
    Refresh();
}

// Choices ------------------------------------------------------------------------------------------------------------

void UILobbySettingPopup::ChangeLanguage() {
    // A text that matches no name leaves the language as it is.
    for (const auto& each : Languages)
        if (language->Chosen() == each.name) ZKLocalization::SetLanguage(each.locale);
    // Has to follow SetLanguage: texts already on display are shown again to take the new
    // language, and inactive ones are passed over.
    for (LocalText* text : object->Root()->GetAllBelow<LocalText>())
        if (text->Active()) text->Shown();
    for (LobbyScreen* screen : LobbyManager::Singleton()->object->GetAllBelow<LobbyScreen>())  // lists of screens, too
        screen->Refresh();
    MyInfo::Singleton()->AnnounceExpedition();
    Quietly(Web().UserInfo());  // the server writes letters in it from now on
}

void UILobbySettingPopup::ShowServer() {
    // Entries are named by group, so group 2 selects "Server2".
    if (server) server->SetQuiet("Server" + ToText(MyInfo::Singleton()->gameServer));
}

void UILobbySettingPopup::selectServer() {
    const std::string& chosen = server->Chosen();
    if (chosen == "Server3") return ShowServer();  // not yet open
    // "Server1" gives 1, "Server2" gives 2 and any other name falls to group 0. Choosing the
    // current group sends nothing.
    const int next = chosen == "Server1" ? 1 : chosen == "Server2" ? 2 : 0;
    if (next != MyInfo::Singleton()->gameServer) LobbyManager::Run(ChangeServer(next));
}

engine::Task UILobbySettingPopup::ChangeServer(int group) {
    // ServerChange takes no argument, so the new group is stored before the call and the old one
    // kept to go back to. Refresh follows in both cases, so that after a failure the choice shows
    // the old group again.
    const int before = std::exchange(MyInfo::Singleton()->gameServer, group);
    const int result = co_await Locked(Web().ServerChange());
    if (result != WebServerRequest::Success) MyInfo::Singleton()->gameServer = before;
    Refresh();
}

void UILobbySettingPopup::OnClickCoupon() {
    if (auto* coupons = LobbyManager::GetCouponPopup()) coupons->Open();
}

// The game account ---------------------------------------------------------------------------------------------------

void UILobbySettingPopup::OnClickLink() {
    // A linked account skips the dialog and goes straight to the question in SignOut.
    if (GPGManager::Singleton()->isLogin()) return OnClickAccount();
    Entrance::Show(linkPopup, true);
}
void UILobbySettingPopup::OnClickCloseLink() {
    Entrance::Show(linkPopup, false);
}

static engine::Task SignOut() {
    const int yes = co_await MessageBox::Ask("setting_unlink", "LogoutMsg", "", MessageBox::MB_YESNO);
    // 1 is yes; any other answer leaves the link alone.
    if (yes != 1) co_return;
    // Emptied before Restart, so that the game doesn't start anew with the platform that Link has
    // stored.
    engine::Settings::SetText(Title::StoredPlatform, "");
    GPGManager::Singleton()->Logout();
    ZKGameManager::Singleton()->Restart();
}

void UILobbySettingPopup::OnClickAccount() {
    if (GPGManager::Singleton()->isLogin()) return LobbyManager::Run(SignOut());
    OnClickCloseLink();
    loginPlatform = "google";
    // The answer may come after the popup has gone, hence the Ref that is tested before use.
    // loginPlatform is set beforehand because the callback brings nothing but the id.
    GPGManager::Singleton()->Login([self = engine::Ref<UILobbySettingPopup>(this)](const std::string& id) {
        if (self) self->PlatformLoginReceive(id);
    });
}

void UILobbySettingPopup::PlatformLoginReceive(const std::string& id) {
    if (id.empty()) return MessageBox::Create("", "login43", "", MessageBox::MB_OK);
    LobbyManager::Run(Link(id));
}

// The id is taken by value, since the task goes on when the caller's reference may have ended.
engine::Task UILobbySettingPopup::Link(std::string id) {
    const int result = co_await Locked(Web().ConnectAccount(id, MyInfo::GetPlatformID(loginPlatform)));
    if (result != WebServerRequest::Success) {
        GPGManager::Singleton()->Logout();  // it isn't linked, and can be tried again
        Refresh();
        co_return MessageBox::Create("", "login43", "", MessageBox::MB_OK);
    }
    // Stored only now that the server has agreed, so a failed link leaves no platform behind.
    engine::Settings::SetText(Title::StoredPlatform, loginPlatform);
    MyInfo::Singleton()->loginPlatform = loginPlatform;
    Title::SetAutoLogin(true);
    Refresh();
    LobbyManager::Singleton()->ShowGameCenterIcon();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbySettingPopup() {
    using Popup = UILobbySettingPopup;
    // PlatformLoginReceive isn't listed, as the login callback calls it directly.
    engine::Describe<Popup>("UILobbySettingPopup")
        .Base<UILobbyPopup>()
        .Operations<&Popup::OnClickSound, &Popup::OnClickMusic, &Popup::OnClickAlarm, &Popup::OnClickJoypad,
                    &Popup::OnClickTouch, &Popup::ChangeLanguage, &Popup::selectServer, &Popup::OnClickCoupon,
                    &Popup::OnClickLink, &Popup::OnClickCloseLink, &Popup::OnClickAccount>();
}
