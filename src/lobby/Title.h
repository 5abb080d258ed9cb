#pragma once

#include <array>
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

    void LoadLocalPatchList();
    static std::string GetPatchURL();  // without "/" at its end

    // The steps from then on; each begins the next one.
    engine::Task LoadComplete();
    void OpenNotice();
    void LogIn();
    void PlatformLoginReceive(const std::string& id);  // "" when it has failed
    engine::Task LoginOk();
    void OpenEventPopup();

    void OnClickLoginByGoogle() { SignInBy("google"); }
    void OnClickLoginByGamecenter() { SignInBy("gamecenter"); }
    void OnClickLoginByGuest() { engine::Start(this, PlayAsGuest()); }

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

    engine::Task StartUp();
    engine::Task AwaitPermission();
    engine::Task CheckVersion();
    static engine::Task ChooseServer();
    static engine::Task OfferUpdate();
    engine::Task OfferPatch();
    engine::Task NormalGameSequence_LoadDataFromLocal();
    engine::Task DataLoaded();  // or only a part of them
    engine::Task EnterLobby();
    void SetStatus(const std::string& key);
    static engine::Task Refuse(int result);                           // whatever is pressed, the step is tried again
    static engine::Task GiveUp(const char* title, std::string text);  // likewise, the game ends
    engine::Task PatchProgress();
    engine::Task CollectPatchList();
    engine::Task LoadGameDataAssetBundle();
    void ShowPatchProgress(const AssetBundlePatchList::PatchInfo& bundle, float progress, size_t number);
    bool ShowNotice(std::string_view type);
    void ShowButtons();

    engine::Task PlayAsGuest();
    engine::Task SignIn();
    void SignInBy(const std::string& platform);
    void OpenTerms();
    void ToggleAgreement(int index);
    void ShowAgreements();
    void PlaceEye() const;

    engine::Task TakeNickName(std::string name);

    bool isVersionAsked = false;
    bool isEntering = false;  // the lobby comes
    engine::Vector3 nearby;   // where the lobby's camera stands

    static inline engine::Single<engine::Ref<Title>> instance;
    static inline engine::Single<Session> session;
};

void RegisterTitle();
