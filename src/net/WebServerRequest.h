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
#include "engine/base/Task.h"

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
    static constexpr int NameTaken = 302;               // by somebody else
    /// Goes along with each command, the same when it is repeated: the server does nothing twice.
    static constexpr const char* NumberHeader = "Request-Number";
    /// An enciphered message holds the number and its command's name, too, so that nobody on the way can make another
    /// one of it.
    static constexpr const char *NumberMember = "number", *CommandMember = "command";
    static constexpr const char* RecordMember = "record";  // of a battle that he has fought alone; see BattleRecord

    static std::string_view NameOf(Code command);  // "login_notice"
    static Code CodeOf(std::string_view name);     // `none` when there is no such command
    static std::string PathOf(Code command);       // "/login/notice", as it follows "http://HOST/vrw"

    /// What screens are told of an answer, beside the server's own codes.
    struct Result {
        static constexpr int Ok = Success, Purchased = 329;
        static constexpr int Error = -1, Update = -2, Patch = -3, Nickname = -4, Block = -5;
    };

    /// What becomes of a command: `const int result = co_await Web().ItemSell(…);`. By then the account is up to date.
    /// The lobby tells the player of a refusal, unless it was sent `Quietly`. When the sign-in has expired
    /// there is none: whoever waits ends, and the game begins anew.
    using Answer = std::shared_ptr<engine::Reply<int>>;
    /// The same with what only the screen that asked will show: `const auto drawn = Web().ItemGachar(…);`, and once
    /// `co_await Locked(drawn)` says that it went well, `drawn->items`.
    struct Gains : engine::Reply<int> {
        std::vector<std::shared_ptr<ItemInfo>> items;  // drawn, made or won
        int number = 0;                                // by which a draw is undone; the field where the wheel stops
    };
    using GainsAnswer = std::shared_ptr<Gains>;

    WebServerRequest();
    ~WebServerRequest();

    GainsAnswer Request(Code command, engine::Json message, bool UseHTTPS, bool UseSecurity);
    int isResponse();     // the command that has been answered, `none`, `wait` or `error`; asked every frame
    int ReceivePacket();  // takes that answer into the account; gives what the screen is told
    /// Takes an answer if there is one, and whoever waits for it goes on. Each scene in which that may happen calls it
    /// every frame. Gives a refusal that the lobby is to tell of, else `Success`.
    int TakeAnswer();
    bool IsOnItsWay(Code command) const;  // asked, and not yet answered
    void Retry(int buttonIndex = 0);      // sends the first command again, once the player has been asked
    /// Tells the server of a fault here.
    void ErrorLog(const std::string& error, const std::string& trace, const WSRequest* packet = nullptr);

    // Start-up, sign-in and account.
    Answer Version();
    Answer RequestNotice();
    Answer Login();
    Answer Nickname(const std::string& nickname);
    Answer GameLogin();
    GainsAnswer UserCoupon(const std::string& coupon);
    Answer ConnectAccount(const std::string& udid, const std::string& platform);
    Answer MasterInfo(uint32_t usn);
    Answer MasterIcon(int icon);
    Answer ServerChange();
    Answer NicknameChange(const std::string& nickname);
    Answer ChannelChange(int channel);
    Answer AD(int type, int code, const std::string& at);

    // Friends, chat and rankings.
    Answer FriendSearch(const std::string& nickname);
    Answer FriendRequest(uint32_t usn);
    Answer FriendSelect(uint32_t usn, bool yes);
    Answer FriendDelete(uint32_t usn);
    Answer FriendList();
    Answer FriendInviteList();
    Answer FriendGameInvite(uint32_t usn);
    Answer ChattingEnter();
    Answer ChattingList(int last);
    Answer SendChatting(int last, const std::string& chatting, bool system);
    Answer Ranking();
    Answer GameInviteList();
    Answer GameInviteDecline(int index);
    Answer GameInviteAnswers(int room);  // who doesn't come there

    // Arena.
    Answer ArenaMyInfo();
    Answer ArenaSetfomation();
    Answer ArenaList();
    Answer ArenaInfo();  // of the chosen opponent
    Answer ArenaRanking();
    Answer ArenaHistory();
    Answer ArenaStart();
    /// 1 won; whole seconds; who of either side is alive.
    Answer ArenaFinish(int result, int playTime, const std::string& team, const std::string& defteam);
    Answer ArenaReset();
    Answer ArenaInit();
    Answer ArenaSlotBuy(int slot);

    // Progress, mail, events and tutorial.
    Answer UserInfo();
    Answer QuestUpdate(int quest, int count);
    Answer QuestReward(int quest);
    Answer QuestKeyReward(int reward);  // the chest's bit
    Answer UserQuestList();
    Answer UserQuestReward(int quest);
    Answer CheckinInfo();
    Answer Checkin(int checkinType);  // MonthlyState::CheckInType
    Answer PostboxList();
    GainsAnswer PostboxAccept(int post);
    Answer PostAD();
    Answer TutorialChoice(uint32_t champID);
    Answer TutorialStateUpdate(int state);
    Answer UserEventList();
    Answer UserEventReward(int id, int goal);
    GainsAnswer UserCheckin7();

    // Start and end of games.
    Answer GameStart();
    Answer GameStartMulti();
    Answer GameFinish();
    Answer DungeonStart();
    Answer DungeonFinish();
    Answer DungeonLoot(int cnt);
    Answer DungeonInit();
    Answer ExpeditionStart(int type);
    GainsAnswer ExpeditionComplete(int type, bool ad);
    Answer ChallengeModeInfo();
    Answer ChallengeModeStart();
    Answer ChallengeModeFinish(const std::array<int, 5>& aliveChamp);
    Answer ChallengeModeReset();

    // Items, champions and shop.
    GainsAnswer ItemGachar(int pcode);
    Answer ItemEquip(uint32_t champid, uint32_t slot, uint32_t item);  // item 0: takes it off
    Answer ItemSell(const std::string& relic, int cnt);
    Answer ItemUpgrade(uint32_t item, uint32_t stone, int lastLevel);
    GainsAnswer RequestGrantMagic(uint32_t item, int slot);
    Answer RequestGrantMagicDo(int gmid);  // undoes it
    Answer UpgradeChamp(uint32_t champ);
    Answer LevelUpChamp(uint32_t champ);
    Answer LevelUpMaxChamp(uint32_t champ);
    Answer ShopChampList();
    Answer Exchange(int type);  // 0 energy, 1 coins, 2 many coins
    GainsAnswer ItemBuy(uint32_t pcode);
    Answer ShopInfo(const std::string& shopkind, const std::string& trigger);
    Answer ShopRefresh(const std::string& shopkind);
    Answer ShopBuy(const std::string& slot, const std::string& shopkind);
    GainsAnswer ItemExtract(const std::vector<std::shared_ptr<ItemInfo>>& selectedItems);
    GainsAnswer ItemCraft(uint32_t targetId, const std::vector<uint32_t>& recipeIds);

    // Purchases with real money.
    Answer ItemBuyGenKey();
    Answer RubyBuy(uint32_t pcode);
    Answer RubyBuyAppStore(uint32_t pcode, const std::string& receipt);
    Answer RubyBuyPlayStore(uint32_t pcode, const std::string& purchase, const std::string& signature);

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
    GainsAnswer Ask(Code command, engine::Json::Entries members = {});

    void Send();  // the first command
    void Consume();
    int Read(const WSRequest& packet, int code);  // gives what the screen is told
    void HearPlayer();                            // and asks him before, as soon as he reads nothing else
    void EndSignIn();

    uint64_t lastNumber;                           // of a command; no run begins where another did
    std::shared_ptr<engine::Reply<int>> question;  // to the player, whether to send again
    bool isPlayerFree = false;                     // to be asked, a frame ago
};
