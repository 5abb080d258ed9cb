#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/AssetBundlePatchList.h"
#include "engine/base/Task.h"
#include "engine/interface/Widgets.h"

struct Notice;

/// Leads from the start of the game to the lobby: version, data, notices, sign-in, account. Each answer of the server
/// starts the next step; one that goes wrong is offered again.
class Title : public engine::Component {
public:
    static constexpr const char* AGREE_TERMS = "AGREE_TERMS";  // stored settings
    static constexpr const char* StoredPlatform = "LoginPlatform";

    static Title* Instance() { return *instance; }

    void Loaded() override;
    void FirstFrame() override;
    void Frame() override;

    // The phone's host calls these by name.
    void ResponsePermission(const std::string& answer);
    void SdkInitComplete();

    void OnClickPermission();
    void OnClickPermissionInfo();
    void OnClickExit();
    void OnClickCloseNotice();

    // Answers of the server.
    void VersionResult(int result);
    void NoticeResult(int result);
    void OpenNotice();
    void LoginResult(int result);
    void NicknameResult(int result);
    void UserInfoResult(int result);

    void LoadLocalPatchList();
    static std::string GetPatchURL();  // without "/" at its end
    void LoadComplete();
    void LogIn();
    void PlatformLoginReceive(const std::string& id);  // "" when it has failed
    void LoginOk();
    void OpenEventPopup();

    void OnClickLoginByGoogle() { SignInBy("google"); }
    void OnClickLoginByGamecenter() { SignInBy("gamecenter"); }
    void OnClickLoginByGuest();

    void OnClickTermsAgree1() { ToggleAgreement(0); }
    void OnClickTermsAgree2() { ToggleAgreement(1); }
    void OnClickTermsOK();

    void OpenNickNamePanel();
    void OnClickChangeSex(engine::Toggle* chosen);
    void OnClickRandomNickName();
    void OnClickCreateNickName();
    void OnChangeNickName();

    /// Sign in as last time, without the buttons. It outlives a restart.
    static bool AutoLogin() { return session->autoLogin; }
    static void SetAutoLogin(bool on) { session->autoLogin = on; }

    // From the layout.
    engine::Ref<engine::Object> permissionPanel, permissionInfoPanel, noticePanel, termsPanel, nickNamePanel;
    engine::Ref<engine::Object> logo;     // goes when the lobby comes
    engine::Ref<engine::Object> waiting;  // turns beside the status
    engine::Ref<engine::Label> versionLabel, noticeLabel, checkState;
    engine::Ref<engine::InputField> fieldNickName;
    engine::Ref<engine::Button> createButton;  // takes the name
    engine::Ref<engine::Object> eye;           // the camera: where it stands it sees the lobby's place,
    engine::Vector3 afar;                      // and from here it begins

    engine::Ref<engine::Object> panelPatch;  // while files are loaded
    engine::Ref<engine::Label> patchLabel, patchPercent;
    engine::Ref<engine::Bar> patchSlider;

    engine::Ref<engine::Object> LoginButton;  // all ways to sign in
    std::shared_ptr<Notice> currentNotice;    // on display
    bool permission = false, waitPermission = false;
    std::array<bool, 2> termsAgree{};
    std::shared_ptr<AssetBundlePatchList> patchList;                  // null without a sound one
    std::vector<AssetBundlePatchList::PatchInfo> collectedPatchList;  // what is missing on this device
    std::string lastLoginPlatform;                                    // "guest", "google" or "gamecenter"
    std::vector<std::string> familyName, boyName, girlName;
    int sexForName = 1;  // 1 boys' names, 2 girls'

private:
    struct Session {
        bool autoLogin = true;
    };
    using Step = void (Title::*)();

    /// A step of the way in: what the server says to it leads on.
    engine::Task Await(std::shared_ptr<engine::Reply<int>> answer, void (Title::*next)(int result));
    engine::Task StartUp();
    engine::Task AwaitPermission();
    engine::Task NormalGameSequence_LoadDataFromLocal();
    void DataLoaded();  // or only a part of them
    static void RefuseData();
    engine::Task EnterLobby();
    void SetStatus(const std::string& key);
    void CheckVersion();
    void RequestNotices();
    void AskWhereToPlay(const std::string& doubt);
    void OfferUpdate();
    void OfferPatch();
    engine::Task PatchProgress();
    engine::Task CollectPatchList();
    engine::Task LoadGameDataAssetBundle();
    void ShowPatchProgress(const AssetBundlePatchList::PatchInfo& bundle, float progress, size_t number);
    bool ShowNotice(std::string_view type);
    void ShowButtons();
    static void Refuse(int result, Step again);
    static std::function<void(int)> Later(Step step);  // for an answer that may come after the title has gone

    void SignInBy(const std::string& platform);
    void OpenTerms();
    void ToggleAgreement(int index);
    void ShowAgreements();

    static void RefuseName(const char* why);

    bool isVersionAsked = false;
    engine::Vector3 nearby;  // where the lobby's camera stands

    static inline engine::Single<engine::Ref<Title>> instance;
    static inline engine::Single<Session> session;
};

void RegisterTitle();
