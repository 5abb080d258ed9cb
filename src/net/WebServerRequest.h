#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Date.h"
#include "engine/base/Json.h"

class ItemInfo;
struct WSRequest;

/// The client of the web server's commands: sends one after another and keeps the answers until they are taken.
class WebServerRequest {
public:
    enum Code : int {
        wait = -2,
        error = -1,
        none = 0,
#define COMMAND(name) name,
#include "net/WebCommands.def"
#undef COMMAND
    };

    static constexpr int Success = 200, Expired = 600;  // what answers say: it is done; sign in again
    /// Goes along with each command, the same when it is repeated: the server does nothing twice.
    static constexpr const char* NumberHeader = "Request-Number";

    static std::string_view NameOf(Code command);  // "login_notice"
    static std::string PathOf(Code command);       // "/login/notice", as it follows "http://HOST/vrw"

    /// What screens are told of an answer, beside the server's own codes.
    struct Result {
        static constexpr int Ok = Success, Purchased = 329;
        static constexpr int Error = -1, Update = -2, Patch = -3, Nickname = -4, Block = -5;
    };

    WebServerRequest();
    ~WebServerRequest();

    void Request(Code command, engine::Json message, bool UseHTTPS, bool UseSecurity);
    int isResponse();     // the command that has been answered, `none`, `wait` or `error`; asked every frame
    int ReceivePacket();  // takes that answer into the account; gives what the screen is told
    void Unlock();        // ends the lock that was taken for the command answered last, and no other one's
    void Retry(int buttonIndex = 0);  // sends the first command again, once the player has been asked
    /// Tells the server of a fault here.
    void ErrorLog(const std::string& error, const std::string& trace, const WSRequest* packet = nullptr);

    // Start-up, sign-in and account.
    void Version();
    void RequestNotice();
    void Login();
    void Nickname(const std::string& nickname);
    void GameLogin();
    void UserCoupon(const std::string& coupon);
    void ConnectAccount(const std::string& udid, const std::string& platform);
    void MasterInfo(uint32_t usn);
    void MasterIcon(int icon);
    void ServerChange();
    void NicknameChange(const std::string& nickname);
    void ChannelChange(int channel);
    void AD(int type, int code, const std::string& at);

    // Friends, chat and rankings.
    void FriendSearch(const std::string& nickname);
    void FriendRequest(uint32_t usn);
    void FriendSelect(uint32_t usn, bool yes);
    void FriendDelete(uint32_t usn);
    void FriendList();
    void FriendInviteList();
    void FriendGameInvite(uint32_t usn);
    void ChattingEnter();
    void ChattingList(int last);
    void SendChatting(int last, const std::string& chatting, bool system);
    void Ranking();
    void GameInviteList();

    // Arena.
    void ArenaMyInfo();
    void ArenaSetfomation();
    void ArenaList();
    void ArenaInfo();  // of the chosen opponent
    void ArenaRanking();
    void ArenaHistory();
    void ArenaStart();
    /// 1 won; whole seconds; who of either side is alive.
    void ArenaFinish(int result, int playTime, const std::string& team, const std::string& defteam);
    void ArenaReset();
    void ArenaInit();
    void ArenaSlotBuy(int slot);

    // Progress, mail, events and tutorial.
    void UserInfo();
    void QuestUpdate(int quest, int count);
    void QuestReward(int quest);
    void QuestKeyReward(int reward);  // the chest's bit
    void UserQuestList();
    void UserQuestReward(int quest);
    void CheckinInfo();
    void Checkin(int checkinType);  // MonthlyState::CheckInType
    void PostboxList();
    void PostboxAccept(int post);
    void PostAD();
    void TutorialChoice(uint32_t champID);
    void TutorialStateUpdate(int state);
    void UserEventList();
    void UserEventReward(int id, int goal);
    void UserCheckin7();

    // Start and end of games.
    void GameStart();
    void GameStartMulti();
    void GameFinish();
    void DungeonStart();
    void DungeonFinish();
    void DungeonLoot(int cnt);
    void DungeonInit();
    void ExpeditionStart(int type);
    void ExpeditionComplete(int type, bool ad);
    void ChallengeModeInfo();
    void ChallengeModeStart();
    void ChallengeModeFinish(const std::array<int, 5>& aliveChamp);
    void ChallengeModeReset();

    // Items, champions and shop.
    void ItemGachar(int pcode);
    void ItemEquip(uint32_t champid, uint32_t slot, uint32_t item);  // item 0: takes it off
    void ItemSell(const std::string& relic, int cnt);
    void ItemUpgrade(uint32_t item, uint32_t stone, int lastLevel);
    void RequestGrantMagic(uint32_t item, int slot);
    void RequestGrantMagicDo(int gmid);  // undoes it
    void UpgradeChamp(uint32_t champ);
    void LevelUpChamp(uint32_t champ);
    void LevelUpMaxChamp(uint32_t champ);
    void ShopChampList();
    void Exchange(int type);  // 0 energy, 1 coins, 2 many coins
    void ItemBuy(uint32_t pcode);
    void ShopInfo(const std::string& shopkind, const std::string& trigger);
    void ShopRefresh(const std::string& shopkind);
    void ShopBuy(const std::string& slot, const std::string& shopkind);
    void ItemExtract(const std::vector<std::shared_ptr<ItemInfo>>& selectedItems);
    void ItemCraft(uint32_t targetId, const std::vector<uint32_t>& recipeIds);

    // Purchases with real money.
    void ItemBuyGenKey();
    void RubyBuy(uint32_t pcode);
    void RubyBuyAppStore(uint32_t pcode, const std::string& receipt);
    void RubyBuyPlayStore(uint32_t pcode, const std::string& purchase, const std::string& signature);

    std::deque<std::shared_ptr<WSRequest>> requestList;  // only the first is on its way

    /// Brings a command to the server and fills in its answer. Until the first version check that is nobody: a match
    /// that was started directly has no server, and everything counts as answered with 200.
    using Carrier = void (*)(const std::shared_ptr<WSRequest>& packet);
    static void AnswerAlone(const std::shared_ptr<WSRequest>& packet);
    Carrier carrier = AnswerAlone;

    // The sign-in; it outlives a restart of the game.
    std::string AuthKey;   // of the cipher; empty before the first login
    std::string LoginKey;  // empty before the first look at the account
    std::string os, USN, GUID;
    std::string GameID;  // of the last game that the server let start
    int chatChannel = 0;
    std::string updateURL;       // of the store, when this client is too old
    engine::TimeSpan deltaTime;  // this device's clock minus the server's

private:
    /// Queues an enciphered command: the player's number and these members, in this order.
    void Ask(Code command, std::vector<engine::Json::Member> members = {});

    void Send();  // the first command
    void Consume();
    int Read(const WSRequest& packet, int code);  // gives what the screen is told
    void AskPlayer();
    void EndSignIn();

    bool ownsLock = true;               // of the command answered last
    uint64_t lastNumber;                // of a command; no run begins where another did
    std::weak_ptr<const int> question;  // there while the player is asked whether to send again
};
