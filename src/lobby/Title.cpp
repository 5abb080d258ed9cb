/*
 * Takes the player from the start of the app to the lobby as one chain of coroutines: permission,
 * server and version, game data, notices, login, event notice, and then the scene change. Several
 * links wait for events instead of a return value: permission answers, the SDK callback and closed
 * notices each carry the chain on. Flags keep it in order: isVersionAsked lets the version check
 * start from only one side, waitPermission holds the first step, and isEntering hands the camera
 * to the final move. Failed requests are shown and tried again, while damaged data or a blocked
 * account ends the app.
 */
#include "lobby/Title.h"

#include <algorithm>

#include "account/AdmobManager.h"
#include "account/AppToPlatform.h"
#include "account/MyInfo.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Tween.h"
#include "engine/scene/Values.h"
#include "engine/system/Input.h"
#include "engine/system/Phone.h"
#include "engine/system/Settings.h"
#include "lobby/LobbyTerrace.h"
#include "match/ZKGameManager.h"
#include "net/HomeServer.h"
#include "net/NetworkManager.h"
#include "net/Web.h"
#include "ui/Kit.h"
#include "ui/MessageBox.h"
#include "ui/ScreenParts.h"
#include "ui/ZKSoundContainer.h"

using engine::Task;
using Result = WebServerRequest::Result;

static constexpr const char* AcceptedTables = "AcceptedTables";  // stored setting

// Start --------------------------------------------------------------------------------------------------------------

void Title::Loaded() {
    *instance = this;
    // The build options are configured first; the version text and the later choice of data source
    // both read them.
    ZKBuildOptionDefine::Config();
    ZKLocalization::LoadLanguage();
    ZKGameManager::Singleton()->Initialize();
}

void Title::FirstFrame() {
    ZKSoundContainer::PlayBGM("BGM_Main");
    if (auto* name = FindPart<engine::Sprite>(logo, "Name")) {
        name->sprite = "title_name" + ZKLocalization::LocaleString();
        name->TakeNaturalSize();
    }
    // The layout's position is kept as the goal of the last camera move. This must come before
    // PlaceEye, which overwrites it.
    if (eye) nearby = eye->LocalPosition();
    PlaceEye();
    engine::Start(this, StartUp());
}

static std::string VersionText() {
    using Market = ZKInAppPurchaseEvent;
    static constexpr std::pair<int, const char*> markets[] = {{Market::Test, " Test"},
                                                              {Market::Apple, " Appstore"},
                                                              {Market::Google, " Playstore"},
                                                              {Market::TStore, " TStore"},
                                                              {Market::Naver, " Naver"}};
    std::string text = "v" + ZKBuildOptionDefine::version + "b" + ZKBuildOptionDefine::bundle;
    // A market missing from the list adds nothing. Version 1.0, bundle 7 on the Google market
    // gives "v1.0b7 Playstore", followed by " Development" unless the build is for publishing.
    for (const auto& [market, name] : markets)
        if (market == ZKBuildOptionDefine::market) text += name;
    if (ZKBuildOptionDefine::productionType != ZKBuildOptionDefine::Publish) text += " Development";
    return text + "   " + HomeServer::Address();
}

Task Title::StartUp() {
    LoginButton = FindPart(object->Parent(), "Login");
    if (LoginButton) {
        // The buttons inside are prepared while the whole group is then hidden, so the right one
        // is there when login shows the group.
        ShowPart(LoginButton->Find("Google"), true);
        ShowPart(LoginButton->Find("GameCenter"), false);
        LoginButton->SetVisible(false);
    }
    lastLoginPlatform = engine::Settings::Text(StoredPlatform);
    // A stored platform means the player has logged in before, so that login can be repeated
    // without asking.
    SetAutoLogin(!lastLoginPlatform.empty());
    SetText(versionLabel, VersionText());
    // Nothing below runs before the permission is granted, including the start of the SDK.
    co_await AwaitPermission();

    ZKGameManager::Singleton()->InitSDK();
    LoadLocalPatchList();
    ZKGlobalData::Singleton()->isStartedFromIntro = true;
    constexpr float seen = 3;  // seconds for the title itself
    co_await engine::WaitForSeconds{seen};
    // SdkInitComplete may have begun the check during these three seconds. The flag then prevents
    // a second one from running beside it.
    if (!isVersionAsked) co_await CheckVersion();
}

Task Title::AwaitPermission() {
    while (!permission) {
        // The system is asked afresh on each round. An answer only ends the wait; whether the
        // permission is really there is decided here, and if not, the panel comes back.
        permission = AppToPlatform::Singleton()->CheckPermission();
        if (permission) co_return;
        Entrance::Show(permissionPanel, true);
        // Set before waiting, because the condition below would otherwise hold at once and the
        // loop would spin through its rounds.
        waitPermission = true;
        const auto isAnswered = [this] { return !waitPermission; };
        co_await engine::WaitUntil(isAnswered);
    }
}

void Title::OnClickPermission() {
    Entrance::Show(permissionPanel, false);
    // The answer doesn't come back from this call but arrives later in ResponsePermission.
    AppToPlatform::Singleton()->RequestPermission();
}

void Title::ResponsePermission(const std::string& answer) {
    // Any other text counts as a refusal: the wait goes on and the second panel explains how to
    // continue.
    if (answer == "true")
        waitPermission = false;
    else
        Entrance::Show(permissionInfoPanel, true);
}

void Title::OnClickPermissionInfo() {
    Entrance::Show(permissionInfoPanel, false);
    // Ends the wait although nothing is granted yet, so AwaitPermission checks again and shows its
    // panel if the permission is still missing.
    waitPermission = false;
    AppToPlatform::Singleton()->OpenAppInfo();
}

void Title::OnClickExit() {
    ZKGameManager::Singleton()->Quit();
}

// Each frame ---------------------------------------------------------------------------------------------------------

void Title::Frame() {
    // Repeated each frame, so the view follows a change in the window's shape.
    PlaceEye();
    Web().TakeAnswer();
    // An open message box gets the key before the notice does.
    if (!engine::Input::Down(engine::Key::Escape) || MessageBox::OnClickBack()) return;
    if (Entrance::IsThere(noticePanel)) OnClickCloseNotice();
}

/// A window that is higher than wide sees all who wait there from farther away.
void Title::PlaceEye() const {
    const auto* root = object->GetAbove<engine::Root>();
    // Once the move to the lobby has begun, the tween alone may set the position.
    if (!eye || !root || isEntering) return;
    constexpr float company = 9;  // from the eye to them
    // At the design height the factor is zero and the eye stays at afar. At one and a half times
    // that height it moves back 9 * 0.5 = 4.5 along its line of sight.
    eye->SetLocalPosition(afar - eye->Forward() * (company * (root->Height() / root->DesignHeight() - 1)));
}

void Title::SetStatus(const std::string& key) {
    SetText(checkState, ZKLocalization::getString(key));
    ShowPart(waiting, !key.empty());
}

Task Title::Refuse(int result) {
    // Only shows the code and waits for the answer; trying again is the caller's loop.
    const std::string code = engine::ToText(result);
    co_await MessageBox::Ask("Notice", "Error", code, MessageBox::MB_OK);
}

Task Title::GiveUp(const char* title, std::string text) {
    co_await MessageBox::Ask(title, text, "", MessageBox::MB_OK);
    ZKGameManager::Singleton()->Quit();
}

// Version and data ---------------------------------------------------------------------------------------------------

void Title::SdkInitComplete() {
    if (!isVersionAsked) engine::Start(this, CheckVersion());
}

Task Title::CheckVersion() {
    // Set before the first wait, so that StartUp and SdkInitComplete can't both get past their
    // test.
    isVersionAsked = true;
    int result = Result::Error;
    while (result != Result::Ok) {
        // Part of the loop, because a failure may be due to the server. The version text is
        // rebuilt after it, as it contains the server's address.
        co_await ChooseServer();
        SetText(versionLabel, VersionText());
        SetStatus("login30");
        result = co_await Web().Version();
        // A patch takes over from here and leaves the loop. After an update offer, the loop asks
        // for the version once more instead.
        if (result == Result::Patch) co_return co_await OfferPatch();
        if (result == Result::Update)
            co_await OfferUpdate();
        else if (result != Result::Ok)
            co_await Refuse(result);
    }
    SetStatus("login31");
    if (!ZKBuildOptionDefine::useGameDataInApp) co_return co_await LoadGameDataAssetBundle();
    co_await NormalGameSequence_LoadDataFromLocal();
}

static Task AskToPlayHere(std::string why) {
    const std::string address = HomeServer::Address();
    const int yes = co_await MessageBox::Ask("Notice", why, address, MessageBox::MB_YESNO);
    // Agreeing keeps the server in question; any other answer starts a new search. Callers must
    // therefore look at the server again afterwards.
    yes == 1 ? HomeServer::PlayHere() : HomeServer::Find();
}

/// A doubtful server is asked about: a player whose account is elsewhere would begin a second one without knowing. The
/// one that he has joined may have begun anew while he played.
Task Title::ChooseServer() {
    // Even a joined server without doubt is looked up again before it is used.
    if (HomeServer::IsJoined() && HomeServer::Doubt().empty()) HomeServer::Find();
    // The doubt is read anew after each answer, since a search may lead to another doubtful
    // server. The loop ends only when there is none.
    for (std::string doubt = HomeServer::Doubt(); !doubt.empty(); doubt = HomeServer::Doubt())
        co_await AskToPlayHere(doubt);
}

/// A player who comes back without the update finds the way again. No store has that of somebody else's server.
Task Title::OfferUpdate() {
    // Returns to CheckVersion's loop either way, which then asks the server that was chosen.
    if (HomeServer::IsJoined()) co_return co_await AskToPlayHere("server_newer");
    co_await MessageBox::Ask("update", "update1", "", MessageBox::MB_OK);
    if (!Web().updateURL.empty()) engine::OpenUrl(Web().updateURL);
}

Task Title::NormalGameSequence_LoadDataFromLocal() {
    co_await engine::NextFrame{};  // the status is seen first
    co_await ResourceInfoManager::Singleton()->StartLoadResourceInfo();
    co_await DataLoaded();
}

/// Whoever stays there all the same isn't asked again until the server has new ones.
static bool HasOtherTables() {
    const ResourceInfoManager& tables = *ResourceInfoManager::Singleton();
    // All three must hold: a joined server, tables that differ from its own, and a checksum the
    // player hasn't accepted yet. A new checksum on the server makes the question come up again.
    return HomeServer::IsJoined() && !tables.AreOfServer() &&
           engine::Settings::Text(AcceptedTables) != tables.serverChecksum;
}

Task Title::DataLoaded() {
    const auto status = ResourceInfoManager::Singleton()->LoadingStatus();
    if (status != ZKResourceInfoDefine::DataLoadStatus::Complete) co_return co_await GiveUp("Error", "damagedGame");
    if (HasOtherTables()) {
        co_await AskToPlayHere("server_other");
        // The answer may have led away from the joined server. Version and data were checked
        // against the old one, so the chain starts over.
        if (!HomeServer::IsJoined()) co_return co_await CheckVersion();
        // Stored only after the player has chosen to stay, so leaving doesn't count as acceptance.
        engine::Settings::SetText(AcceptedTables, ResourceInfoManager::Singleton()->serverChecksum);
    }
    co_await LoadComplete();
}

Task Title::LoadComplete() {
    // Needs the loaded tables, so it can't move ahead of DataLoaded.
    MyInfo::Singleton()->Initialize();  // with a place for every champion of the tables
    AdmobManager::Singleton()->Request();
    int result = Result::Error;
    while (result != Result::Ok) {
        SetStatus("login37");
        // Emptied before each attempt, so a repeated request doesn't leave notices of an earlier
        // one in the list.
        NetworkManager::Singleton()->notices.clear();
        result = co_await Web().RequestNotice();
        if (result != Result::Ok) co_await Refuse(result);
    }
    OpenNotice();
}

// Notices ------------------------------------------------------------------------------------------------------------

void Title::OpenNotice() {
    SetStatus("");
    // Type C goes before N, and the login begins only when neither is left. Each closed notice
    // leads back here, so several are shown one after another.
    if (!ShowNotice("C") && !ShowNotice("N")) LogIn();
}

bool Title::ShowNotice(std::string_view type) {
    const auto& notices = NetworkManager::Singleton()->notices;
    // Takes the first of the type. It stays in the list until it is closed; false means that
    // nothing was opened and the caller goes on.
    const auto found = std::ranges::find(notices, type, [](const auto& notice) { return notice->type; });
    if (found == notices.end()) return false;
    currentNotice = *found;
    SetText(noticeLabel, currentNotice->content);
    Entrance::Show(noticePanel, true);
    return true;
}

void Title::OnClickCloseNotice() {
    // A second press while the panel is closing finds no notice and does nothing.
    if (!currentNotice) return;
    // A notice of type C stops the start: closing it quits the app, unless the build option allows
    // passing it.
    if (currentNotice->type == "C" && !ZKBuildOptionDefine::skipNotice) return ZKGameManager::Singleton()->Quit();
    // The local pointer keeps the notice alive after it leaves the list, because its type is still
    // needed below. Clearing the field also shuts out repeated presses.
    const std::shared_ptr<Notice> closed = std::exchange(currentNotice, nullptr);
    Entrance::Show(noticePanel, false);
    std::erase(NetworkManager::Singleton()->notices, closed);
    // Type M is shown after login, so it leads to the lobby. Going through OpenNotice would log in
    // again.
    if (closed->type != "M") return OpenNotice();
    engine::Start(this, EnterLobby());
}

// Account ------------------------------------------------------------------------------------------------------------

Task Title::LoginOk() {
    int result = Result::Error;
    while (result != Result::Ok) {
        SetStatus("login32");
        result = co_await Web().UserInfo();
        // A block is final and leaves the loop with its end date; other failures are shown and the
        // request is repeated.
        if (result == Result::Block) {
            const std::string end = MyInfo::Singleton()->loginBlock.ToText();
            co_return co_await GiveUp("Notice", engine::Format(ZKLocalization::getString("msg51"), end));
        }
        if (result != Result::Ok) co_await Refuse(result);
    }
    OpenEventPopup();
}

void Title::OpenEventPopup() {
    // With an event notice open, the way to the lobby continues in OnClickCloseNotice instead.
    if (!ShowNotice("M")) engine::Start(this, EnterLobby());
}

Task Title::EnterLobby() {
    constexpr float way = 0.7f;  // seconds
    // Must be set before the tween starts, or PlaceEye would pull the eye back on the next frame.
    isEntering = true;
    SetStatus("");
    Entrance::Show(logo, false);
    if (auto* terrace = engine::FindFirst<LobbyTerrace>()) terrace->ShowChampion();
    if (eye) engine::Tween::Run(eye, engine::TweenKind::Position, nearby, way, 0, engine::Ease::Both);
    // The wait is as long as the camera move, so the scene changes just as the eye arrives.
    co_await engine::WaitForSeconds{way};
    engine::LoadScene("Lobby2020");
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterTitle() {
    using T = Title;
    // These names are the link to layouts and outside calls: ResponsePermission and
    // SdkInitComplete are called by name too, not only the buttons, so renaming them breaks the
    // start.
    engine::Describe<T>("Title")
        .Fields<&T::permissionPanel, &T::permissionInfoPanel, &T::noticePanel, &T::termsPanel, &T::nickNamePanel,
                &T::logo, &T::waiting, &T::versionLabel, &T::noticeLabel, &T::checkState, &T::fieldNickName,
                &T::createButton, &T::eye, &T::afar, &T::panelPatch, &T::patchLabel, &T::patchPercent,
                &T::patchSlider>()
        .Operations<&T::ResponsePermission, &T::SdkInitComplete, &T::OnClickPermission, &T::OnClickPermissionInfo,
                    &T::OnClickExit, &T::OnClickCloseNotice, &T::OnClickLoginByGoogle, &T::OnClickLoginByGamecenter,
                    &T::OnClickLoginByGuest, &T::OnClickTermsAgree1, &T::OnClickTermsAgree2, &T::OnClickTermsOK,
                    &T::OnClickChangeSex, &T::OnClickRandomNickName, &T::OnClickCreateNickName, &T::OnChangeNickName>();
}
