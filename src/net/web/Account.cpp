// Start-up, sign-in and the player's own account.

#include "account/AppToPlatform.h"
#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "account/states/SocialStates.h"
#include "data/GameInfo.h"
#include "data/ResourceInfoManager.h"
#include "data/ServerValues.h"
#include "data/TutorialStep.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKInAppPurchaseEvent.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/system/Phone.h"
#include "match/ZKGameManager.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/web/Answers.h"

using engine::Json;
using engine::ToText;

static UserInfo& Me() {
    return *MyInfo::Singleton()->user;
}

// Start-up -----------------------------------------------------------------------------------------------------------

WebServerRequest::Answer WebServerRequest::Version() {
    Json message;
    message["version"] = ZKBuildOptionDefine::version;
    message["market"] = Market();
    message["patch"] = ToText(ZKGlobalData::Singleton()->Patch());
    return Request(login_info_version, std::move(message), false, false);
}

// Turns the answer to Version into the next step of start-up: an update of the app, a patch of the
// data, or neither. The app's version is judged first, so an answer that asks for an update
// needn't name the servers.
static int VersionTold(const Json& answer, int code) {
    using Result = WebServerRequest::Result;
    if (code != WebServerRequest::Success) return code;
    ZKGlobalData& global = *ZKGlobalData::Singleton();
    const bool isAnyGood = ZKBuildOptionDefine::skipVersionChecking;
    if (!isAnyGood && !global.checkVersion(GetStringValue(answer, "client"))) {
        Web().updateURL = GetStringValue(answer, "updateurl");
        return Result::Update;
    }
    // Both addresses are checked before either is stored, so a damaged answer can't leave a new
    // web server beside an old chat server.
    RequiredValues values(answer);
    const std::string web = values.Text("web"), chat = values.Text("chat");
    if (!values.fault.empty()) throw BadAnswer(values.fault);
    global.LoginServerIP = web;
    global.ChattingServerIP = chat;
    ResourceInfoManager::Singleton()->serverChecksum = GetStringValue(answer, "tables");
    const int patch = GetIntValue(answer, "patch");
    // With version checks skipped or the game data in the app, the patch number is neither
    // compared nor stored, and the result is Ok even when it differs.
    if (isAnyGood || ZKBuildOptionDefine::useGameDataInApp || global.checkPatch(patch)) return Result::Ok;
    global.SetPatch(patch);
    return Result::Patch;
}

WebServerRequest::Answer WebServerRequest::RequestNotice() {
    Json message;
    message["market"] = Market();
    message["lang"] = ZKLocalization::LocaleCode();
    return Request(login_notice, std::move(message), false, false);
}

// Runs for a refusal too, as it isn't wrapped in OnSuccess. Notices are appended to those at hand,
// so a second answer adds to the first.
static int NoticesTold(const Json& answer, int code) {
    for (const Json& notice : answer["notices"].Elements())
        NetworkManager::Singleton()->notices.push_back(
            std::make_shared<Notice>(Notice{.ID = GetIntValue(notice, "id"),
                                            .type = GetStringValue(notice, "type"),
                                            .content = GetStringValue(notice, "content"),
                                            .link = GetStringValue(notice, "link")}));
    return code;
}

// Sign-in ------------------------------------------------------------------------------------------------------------

WebServerRequest::Answer WebServerRequest::Login() {
    const MyInfo& account = *MyInfo::Singleton();
    // Kept in the member as well as sent, and set before the message is built from it.
    os = "A";
    Json who = Json::Object({{"udid", engine::Device::Id()},
                             {"platform", account.GetPlatformID()},
                             {"platformid", account.loginID},
                             {"os", os},
                             {"osversion", engine::Device::System()},
                             {"model", engine::Device::Model()},
                             {"token", AppToPlatform::Singleton()->GetToken()},
                             {"market", Market()},
                             {"lang", ZKLocalization::LocaleCode()},
                             {"locale", AppToPlatform::Singleton()->GetCountry()},
                             {"bundle", ZKBuildOptionDefine::bundle}});
    if (ZKBuildOptionDefine::useTutorial) who["tutorial"] = TutorialStep::None;  // a new player is to be taught
    return Request(login_login, std::move(who), true, false);
}

// Reads the usn as a number before it stores anything, so an answer without a usable one throws
// while the session and the account are still as they were.
static int SignedIn(const Json& answer, int code) {
    if (code != WebServerRequest::Success) return code;
    RequiredValues values(answer);
    const uint32_t usn = values.Uint("usn");
    if (!values.fault.empty()) throw BadAnswer(values.fault);

    ZKGameManager::Singleton()->TrackingLogin();
    // The web requests keep the usn as the text that came; the account gets the number read above.
    Web().USN = GetStringValue(answer, "usn");
    Web().AuthKey = GetStringValue(answer, "key");
    ZKGlobalData::Singleton()->UserServerIP = GetStringValue(answer, "ip");
    GameInfo::Singleton()->notice = GetStringValue(answer, "notice");
    MyInfo::Singleton()->gameServer = GetIntValue(answer, "sgp");
    MyInfo::Singleton()->gameServers = GetIntValue(answer, "sgps");
    Me().usn = usn;
    Me().nickname = GetStringValue(answer, "nickname");
    Me().icon = GetIntValue(answer, "iconid");
    // Without a nickname, tracking of the user waits until NicknameGiven has one, and the screen
    // gets Nickname instead of the plain code.
    if (Me().nickname.empty()) {
        MyInfo::Singleton()->SetVirtualPad(true);
        return WebServerRequest::Result::Nickname;
    }
    ZKGameManager::Singleton()->TrackingSetUser();
    return code;
}

WebServerRequest::Answer WebServerRequest::Nickname(const std::string& nickname) {
    return Ask(login_name_change, {{"nickname", nickname}});
}

static void NicknameGiven(const Json& answer) {
    // SignedIn has skipped the tracking call for want of a name, so it is made here.
    Me().nickname = GetStringValue(answer, "nickname");
    ZKGameManager::Singleton()->TrackingSetUser();
}

// The game server ----------------------------------------------------------------------------------------------------

WebServerRequest::Answer WebServerRequest::GameLogin() {
    return Ask(login_game_login);
}

/// The screen that waits for a room hears of it when there is no way to one.
static int GameServerTold(const Json& answer, int code) {
    GameServerRequest& server = *NetworkManager::Singleton()->gameServer;
    const std::string place = GetStringValue(answer, "ip");
    const size_t colon = place.find(':');
    int port = 0;
    // "host:9000" splits at 4 into the host and port 9000. ":9000" has no host, "host" has no
    // colon and "host:70000" is over 65535, so these three count as no place.
    const bool isPlace = colon != place.npos && colon > 0 && engine::ReadInt(place.substr(colon + 1), port) &&
                         port > 0 && port <= UINT16_MAX;
    // The reset and the event come before the return and the throw, so the waiting screen is told
    // in both cases: when the server refuses, and when it agrees but gives an address that can't
    // be used.
    if (code != WebServerRequest::Success || !isPlace) {
        server.Reset();
        NetworkManager::Singleton()->setEvent(NetworkManager::GS_Event::Fail);
        if (code != WebServerRequest::Success) return code;
        throw BadAnswer("ip: " + place);
    }
    server.address = place.substr(0, colon);
    server.port = port;
    server.serverCode = GetIntValue(answer, "servercode");
    if (server.mode != GameServerRequest::Mode::None) server.Connect();  // else the player has thought better of it
    return code;
}

WebServerRequest::Answer WebServerRequest::ServerChange() {
    // Sends the group that gameServer holds now, so a new choice has to be stored there before the
    // call.
    return Ask(login_sgp_change, {{"sgp", ToText(MyInfo::Singleton()->gameServer)}});
}

static void ServerChanged(const Json&) {
    NetworkManager::Singleton()->Disconnect();
    NetworkManager::Singleton()->gameServer->Reset();  // another group has other servers
}

// The account --------------------------------------------------------------------------------------------------------

WebServerRequest::GainsAnswer WebServerRequest::UserCoupon(const std::string& coupon) {
    return Ask(login_coupon, {{"coupon", coupon}});
}

static void CouponTaken(const Json& answer) {
    // These items are only for the screen; what the player gets comes from the records below. They
    // are read first because a damaged text throws, and then the account is still unchanged.
    Gains().items = ReadRewards(GetStringValue(answer, "reward"));
    TakeUser(answer);
    TakeChamp(answer["champ"]);
    TakeStones(answer);
    TakeItems(answer["relic"]);
}

WebServerRequest::Answer WebServerRequest::ConnectAccount(const std::string& udid, const std::string& platform) {
    return Ask(login_connect, {{"udid", udid}, {"platform", platform}});
}

WebServerRequest::Answer WebServerRequest::NicknameChange(const std::string& nickname) {
    return Ask(login_nickname_change, {{"nickname", nickname}});
}

static void NicknameChanged(const Json& answer) {
    TakeUser(answer);
    // Written after TakeUser, so this name stands whatever the user record has put there.
    Me().nickname = GetStringValue(answer, "nickname");
}

WebServerRequest::Answer WebServerRequest::MasterIcon(int icon) {
    return Ask(login_icon_change, {{"iconid", ToText(icon)}});
}

static void IconChanged(const Json&) {
    // The icon is taken from the request itself, which has to be at the front of the list while
    // its answer is read.
    Me().icon = GetIntValue(Asked(), "iconid");
    UserInfoState::Singleton()->Refresh();
}

WebServerRequest::Answer WebServerRequest::MasterInfo(uint32_t usn) {
    Json message;
    message["usn"] = ToText(usn);  // whose profile it is
    return Request(user_master_info_get, std::move(message), false, true);
}

static void ProfileTold(const Json& answer) {
    Master& master = UserInfoState::Singleton()->master;
    // The Friend part is saved before the whole record is replaced by an empty Master, then put
    // back through a reference to the base class. Without the copy the reset would wipe that part
    // too.
    const Friend shown = master;
    static_cast<Friend&>(master = Master()) = shown;  // nothing stays of the player who was looked at before
    master.UpdateChamp(answer["champs"], 0);
    master.UpdateChamp(answer["rchamps"], 1);
    master.UpdateRank(GetStringValue(answer, "rank"));
    UserInfoState::Singleton()->Refresh();
}

WebServerRequest::Answer WebServerRequest::ChannelChange(int channel) {
    // Changed before the server agrees; after a refusal ChannelChanged puts back the channel that
    // ChattingState holds.
    chatChannel = channel;
    return Ask(user_channel_change, {{"channel", ToText(channel)}});
}

static int ChannelChanged(const Json&, int code) {
    // A refusal has to undo what ChannelChange has set, so this reader gets the code itself and
    // isn't wrapped in OnSuccess. Either way the channel is settled before ChattingEnter runs.
    if (code != WebServerRequest::Success) Web().chatChannel = ChattingState::Singleton()->channel;
    Quietly(Web().ChattingEnter());
    return code;
}

WebServerRequest::Answer WebServerRequest::AD(int type, int code, const std::string& at) {
    return Ask(user_ad, {{"type", type}, {"code", code}, {"at", at}});
}

// --------------------------------------------------------------------------------------------------------------------

std::span<const AnswerRow> AccountAnswers() {
    using enum WebServerRequest::Code;
    // Readers without OnSuccess see refusals as well and have to look at the code themselves where
    // it matters. The array is static because the span points into it after the function returns.
    // A command belongs in one row only, since FindAnswerReader takes the first that matches.
    static constexpr AnswerRow rows[] = {
        {login_info_version, VersionTold},
        {login_notice, NoticesTold},
        {login_login, SignedIn},
        {login_name_change, OnSuccess<NicknameGiven>},
        {login_game_login, GameServerTold},
        {login_coupon, OnSuccess<CouponTaken>},
        {login_master_info_get, OnSuccess<ProfileTold>},
        {login_icon_change, OnSuccess<IconChanged>},
        {login_sgp_change, OnSuccess<ServerChanged>},
        {login_nickname_change, OnSuccess<NicknameChanged>},
        {user_master_info_get, OnSuccess<ProfileTold>},
        {user_channel_change, ChannelChanged},
    };
    return rows;
}
