// The ways to sign in, the terms and the first name.

#include "account/AppToPlatform.h"
#include "account/GPGManager.h"
#include "account/MyInfo.h"
#include "account/Nickname.h"
#include "data/ZKLocalization.h"
#include "data/ZKResourceInfoDefine.h"
#include "data/ZKUtility.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/scene/Resources.h"
#include "engine/system/Settings.h"
#include "lobby/Fill.h"
#include "lobby/Title.h"
#include "net/Web.h"
#include "ui/Kit.h"
#include "ui/MessageBox.h"
#include "ui/ScreenParts.h"

using engine::Object;
using engine::Settings;
using Result = WebServerRequest::Result;

// Signing in ---------------------------------------------------------------------------------------------------------

/// "ko_KR"; a device that doesn't say what it speaks answers "KO".
static bool IsKoreanDevice() {
    // The case matters: "ko_KR" counts as Korean, the "KO" of an undecided device does not.
    return AppToPlatform::Singleton()->GetLocale().starts_with("ko");
}

// Every way to sign in passes through here, and the terms come first. It may run several times:
// OnClickTermsOK and SignInBy call it again once they have changed what it tests.
void Title::LogIn() {
    if (Settings::Int(AGREE_TERMS) == 0 && IsKoreanDevice()) return OpenTerms();
    if (!AutoLogin()) return ShowButtons();
    Entrance::Show(LoginButton, false);
    // Captures nothing and looks the title up when the answer arrives, so an answer that comes
    // after the title has gone is dropped.
    const auto receive = [](const std::string& id) {
        if (Title* title = Instance()) title->PlatformLoginReceive(id);
    };
    // A guest has no platform to ask. "0" stands in as the id because an empty one would mean
    // failure.
    if (lastLoginPlatform == "guest") return PlatformLoginReceive("0");
    if (lastLoginPlatform == "google") return GPGManager::Singleton()->Login(receive);
    if (lastLoginPlatform == "gamecenter") return GameCenterManager::Singleton()->Login(receive);
    // Reached when no known platform is remembered, for example with an empty lastLoginPlatform.
    ShowButtons();
}

void Title::ShowButtons() {
    // Turned off so that another LogIn waits for a press instead of repeating the attempt by
    // itself.
    SetAutoLogin(false);
    SetStatus("");
    Entrance::Show(LoginButton, true);
}

void Title::SignInBy(const std::string& platform) {
    lastLoginPlatform = platform;
    // Must be set before LogIn, which would otherwise only show the buttons again.
    SetAutoLogin(true);
    SetStatus("login33");
    LogIn();
}

engine::Task Title::PlayAsGuest() {
    const int yes = co_await MessageBox::Ask("Notice", "login45", "", MessageBox::MB_OK);
    if (yes == 1) SignInBy("guest");
}

// Takes the outcome of all three platforms. Success fills MyInfo and goes on to the game's own
// server in SignIn; failure returns to the buttons.
void Title::PlatformLoginReceive(const std::string& id) {
    if (id.empty()) {
        engine::Log::Debug("Platform Login Fail - ");
        // After a failure this way is no longer offered, while the others stay.
        if (lastLoginPlatform == "gamecenter") ShowPart(LoginButton ? LoginButton->Find("GameCenter") : nullptr, false);
        MessageBox::Create("Error", "login43", "", MessageBox::MB_OK);
        return ShowButtons();
    }
    engine::Log::Debug("Platform Login OK - {0}", id);
    SetAutoLogin(true);
    // Stored only after success, so a platform that failed doesn't replace the one remembered for
    // the next start.
    Settings::SetText(StoredPlatform, lastLoginPlatform);
    MyInfo::Singleton()->loginPlatform = lastLoginPlatform;
    MyInfo::Singleton()->loginID = id;
    engine::Start(this, SignIn());
}

// The server's answer decides the next step: an account that is complete goes on to LoginOk, one
// without a name to the name panel, whose success leads to LoginOk as well. Anything else is
// reported and ends at the buttons.
engine::Task Title::SignIn() {
    SetStatus("login33");
    const int result = co_await Web().Login();
    if (result == Result::Ok) co_return co_await LoginOk();
    if (result == Result::Nickname) co_return OpenNickNamePanel();
    co_await Refuse(result);
    ShowButtons();  // another way may be open
}

// Terms --------------------------------------------------------------------------------------------------------------

static void ShowTerms(const Object* panel, const std::string& side, const std::string& resource) {
    const std::string view = "Frame/" + side + "/Scroll View";
    // A missing text leaves the label empty instead of showing what the layout holds.
    SetText(FindPart<engine::Label>(panel, view + "/Label"), engine::Resources::Text(resource).value_or(""));
    if (auto* list = FindPart<engine::ScrollList>(panel, view)) list->ToStart();
}

void Title::OpenTerms() {
    Entrance::Show(termsPanel, true);
    // Both agreements start unset each time the panel opens, so earlier ticks don't count.
    termsAgree = {};
    ShowTerms(termsPanel, "Left", "Base/DataScript/Terms1");
    ShowTerms(termsPanel, "Right", "Base/DataScript/Terms2");
    ShowAgreements();
}

void Title::ToggleAgreement(int index) {
    termsAgree[index] = !termsAgree[index];
    ShowAgreements();
}

void Title::ShowAgreements() {
    ShowPart(FindPart(termsPanel, "Frame/Agree1/Check"), termsAgree[0]);
    ShowPart(FindPart(termsPanel, "Frame/Agree2/Check"), termsAgree[1]);
    if (auto* button = FindPart<engine::Button>(termsPanel, "Frame/OkButton"))
        button->usable = termsAgree[0] && termsAgree[1];
}

void Title::OnClickTermsOK() {
    // Tested here again, so agreement doesn't depend on the state of the button alone.
    if (!termsAgree[0] || !termsAgree[1]) return;
    // Has to be stored before LogIn, which would open the terms again while the setting is 0.
    Settings::SetInt(AGREE_TERMS, 1);
    Entrance::Show(termsPanel, false);
    LogIn();
}

// Nickname -----------------------------------------------------------------------------------------------------------

void Title::OpenNickNamePanel() {
    const auto names = engine::Json::Parse(ZKResourceInfoDefine::ReadText("NameData").value_or(""));
    // The lists are emptied first, so opening the panel again doesn't double the names. If
    // "NameData" can't be read they stay empty, and the random button does nothing.
    for (const auto& [list, key] : {std::pair{&familyName, "family"}, {&boyName, "boy"}, {&girlName, "girl"}}) {
        list->clear();
        if (!names) continue;
        for (const engine::Json& name : (*names)[key].Elements())
            list->push_back(name.ToText());
    }
    SetStatus("");
    Entrance::Show(nickNamePanel, true);
    // Sets the button and the rule for what the field already holds, before anything is typed.
    OnChangeNickName();
    if (!fieldNickName) return;
    fieldNickName->hint = ZKLocalization::getString("nickname_hint");
    fieldNickName->Select(true);
}

void Title::OnClickChangeSex(engine::Toggle* chosen) {
    // A toggle that has just been switched off is ignored; only the one now on decides.
    if (chosen->On()) sexForName = chosen->object->name == "GirlButton" ? 2 : 1;
}

void Title::OnClickRandomNickName() {
    const std::vector<std::string>& given = sexForName == 1 ? boyName : girlName;
    if (!fieldNickName || familyName.empty() || given.empty()) return;
    const auto any = [](const std::vector<std::string>& names) {
        return names[engine::Random::Range(0, static_cast<int>(names.size()))];
    };
    // Drawn in a statement of its own, because the operands of + have no fixed order and the two
    // draws could change places.
    const std::string family = any(familyName);
    fieldNickName->Set(family + any(given));
}

static std::string NameIn(const engine::InputField& field) {
    return std::string(engine::TrimTyped(field.Text()));
}

/// What a name must be stands below the field.
static void ShowRule(const engine::Object* panel, bool isBroken) {
    constexpr engine::Color quiet{0.604f, 0.639f, 0.698f, 1}, broken{1, 0.541f, 0.478f, 1};
    if (auto* rule = FindPart<engine::Label>(panel, "Board/Rule")) rule->color = isBroken ? broken : quiet;
}

void Title::OnChangeNickName() {
    CutName(fieldNickName);
    // Measured without the blanks around it, just as the name is later sent, so spaces can't make
    // a short name long enough.
    if (createButton && fieldNickName)
        createButton->usable = ZKUtility::NameWidth(NameIn(*fieldNickName)) >= ZKUtility::ShortestName;
    ShowRule(nickNamePanel, false);
}

void Title::OnClickCreateNickName() {
    const std::string name = NameIn(*fieldNickName);
    // Relies on OnChangeNickName having set the button for the present text. A press on a short
    // name marks the rule and returns to the field.
    if (createButton && !createButton->usable) {  // too short
        ShowRule(nickNamePanel, true);
        return fieldNickName->Select(true);
    }
    // The name is passed by value, so the task keeps its own copy while it waits for the server.
    engine::Start(this, TakeNickName(name));
}

/// A refused one may be changed and tried again.
engine::Task Title::TakeNickName(std::string name) {
    // The general message, for names that IsNickname turns down without asking the server and for
    // refusals other than a taken name.
    const char* fault = "login35";
    if (IsNickname(name)) {
        const int result = co_await Locked(Web().Nickname(name));
        if (result == Result::Ok) {
            Entrance::Show(nickNamePanel, false);
            co_return co_await LoginOk();
        }
        if (result == WebServerRequest::NameTaken) fault = "name_taken";
    }
    co_await MessageBox::Ask("Notice", fault, "", MessageBox::MB_OK);
    if (fieldNickName) fieldNickName->Select(true);
}
