// Start-up, sign-in and the player's own account.

#include "account/MyInfo.h"
#include "data/ServerValues.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKInAppPurchaseEvent.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "lobby/states/SocialStates.h"
#include "net/web/Answers.h"
#include "ui/MessageBox.h"

using engine::Json;
using engine::ToText;

void WebServerRequest::Version() {
    Json message;
    message["version"] = ZKBuildOptionDefine::version;
    message["market"] = ZKInAppPurchaseEvent::MarketToWebName(ZKBuildOptionDefine::market);
    message["patch"] = ToText(ZKGlobalData::Singleton()->Patch());
    Request(login_info_version, std::move(message), false, false);
}

void WebServerRequest::RequestNotice() {
    Json message;
    message["market"] = ZKInAppPurchaseEvent::MarketToWebName(ZKBuildOptionDefine::market);
    message["lang"] = ZKLocalization::LocaleCode();
    Request(login_notice, std::move(message), false, false);
}

void WebServerRequest::Nickname(const std::string& nickname) {
    Ask(login_name_change, {{"nickname", nickname}});
}
void WebServerRequest::GameLogin() {
    Ask(login_game_login);
}
void WebServerRequest::UserCoupon(const std::string& coupon) {
    Ask(login_coupon, {{"coupon", coupon}});
}
void WebServerRequest::ConnectAccount(const std::string& udid, const std::string& platform) {
    Ask(login_connect, {{"udid", udid}, {"platform", platform}});
}
void WebServerRequest::MasterInfo(uint32_t usn) {
    Json message;
    message["usn"] = ToText(usn);  // whose profile it is
    Request(user_master_info_get, std::move(message), false, true);
}
void WebServerRequest::ServerChange() {
    MessageBox::Lock();
    Ask(login_sgp_change, {{"sgp", ToText(MyInfo::Singleton()->gameServer)}});
}
void WebServerRequest::ChannelChange(int channel) {
    chatChannel = channel;
    Ask(user_channel_change, {{"channel", ToText(channel)}});
}
void WebServerRequest::AD(int type, int code, const std::string& at) {
    Ask(user_ad, {{"type", type}, {"code", code}, {"at", at}});
}

// The player's name ---------------------------------------------------------------------------------------------------

void WebServerRequest::NicknameChange(const std::string& nickname) {
    Ask(login_nickname_change, {{"nickname", nickname}});
}

static int NicknameChanged(const Json& answer, int code) {
    if (code != WebServerRequest::Success) return code;
    TakeUser(answer);
    MyInfo::Singleton()->user->nickname = GetStringValue(answer, "nickname");
    return code;
}

// The player's icon ---------------------------------------------------------------------------------------------------

void WebServerRequest::MasterIcon(int icon) {
    Ask(login_icon_change, {{"iconid", ToText(icon)}});
}

static int IconChanged(const Json&, int code) {
    MessageBox::Unlock();
    if (code != WebServerRequest::Success) return code;
    MyInfo::Singleton()->user->icon = UserIconState::Singleton()->curIcon;
    UserIconState::Singleton()->Refresh();
    UserInfoState::Singleton()->Refresh();
    return code;
}

// --------------------------------------------------------------------------------------------------------------------

std::span<const AnswerRow> AccountAnswers() {
    static constexpr AnswerRow rows[] = {
        {WebServerRequest::login_icon_change, IconChanged},
        {WebServerRequest::login_nickname_change, NicknameChanged},
    };
    return rows;
}
