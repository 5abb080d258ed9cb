#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "account/Limits.h"
#include "data/DeviceOptions.h"
#include "data/UserInfo.h"
#include "engine/base/Date.h"

class ArenaInfo;
class ChampInfo;
class FriendInfo;
class InvenInfo;
namespace engine {
class Json;
}

/// The signed-in player's account as the server last told it.
class MyInfo {
public:
    static constexpr int userMaxLevel = Limits::PlayerLevel;
    using VIP_BENEFIT = Limits::Vip;
    using enum Limits::Vip;

    /// Place and record in a ranking.
    struct Rank {
        void Update(const engine::Json& data);
        int lose() const { return count - win; }

        int rank = 0;  // below 1: not ranked
        int champ = 0;
        int count = 0;  // games
        int win = 0;    // the arena's: points
        float rate = 0;
    };

    static MyInfo* Singleton();
    static void Dispose();  // the next look makes a fresh one
    MyInfo();
    ~MyInfo();
    void Initialize();
    void LoadOptionData() { DeviceOptions::Singleton()->Load(); }

    // Options of the device; setting one stores it.
    bool PlaySoundBGM() const { return DeviceOptions::Singleton()->music; }
    void SetPlaySoundBGM(bool on);
    bool PlaySoundFX() const { return DeviceOptions::Singleton()->effects; }
    void SetPlaySoundFX(bool on);
    bool VirtualPad() const { return DeviceOptions::Singleton()->virtualPad; }
    void SetVirtualPad(bool on) { DeviceOptions::Singleton()->SetVirtualPad(on); }
    bool Alarm() const { return DeviceOptions::Singleton()->alarm; }
    void SetAlarm(bool on);

    std::shared_ptr<ChampInfo> getChamp(uint32_t champid) const;  // null for 0 and beyond the last
    void setChamp(std::shared_ptr<ChampInfo> champ);
    int ChampCount() const;  // owned
    int getChampCountByStar(int star) const;

    // Whether the player can go on; when not, the offer that helps is already open.
    bool checkRuby(int value);
    bool checkCoin(int value);
    bool checkEnergy(int value);
    bool checkTicket(int value) const;  // opens nothing
    bool isSpace();
    bool isPenalty() const { return false; }

    void EnergyCharge();                                   // offers some
    void CoinCharge();                                     // likewise
    void setChargeCount(int left, bool isEnergy = false);  // what can still be bought today
    static int GetBuyCoinValue();                          // coins of a pack
    static int GetBuyLCoinValue();                         // of the large one

    std::string checkEnergyTime();  // the label; gives the points that are due
    engine::TimeSpan checkExpBoost() const;
    engine::TimeSpan checkCoinBoost() const;
    bool checkFreeGachar(engine::TimeSpan& left, int type) const;
    bool checkExpedition() const;
    void AnnounceExpedition() const;  // the phone tells when the explorer is home, if it may
    bool checkResetTime();            // true when a new day has begun: the server is to be asked what it brings

    // `Limits` and `Prices` hold for every account; these ask them.
    int getVipBenefit(VIP_BENEFIT type) const { return getVipBenefit(vip, type); }
    static int getVipBenefit(int vip, VIP_BENEFIT type) { return Limits::OfVip(vip, type); }
    static int GetEliteCampaignResetCost(int count);
    static int expeditionRuby(int type);
    static int expeditionCoin(int type);
    int expeditionCoinWithVIP(int type) const;

    std::string GetPlatformID() const { return GetPlatformID(loginPlatform); }
    static std::string GetPlatformID(const std::string& platform);

    /// The server's "user" object; none changes nothing, and neither does one with a fault, which `fault` then names.
    bool UpdateInfo(const engine::Json& info, std::string* fault = nullptr);

    // Identity and progress.
    std::shared_ptr<UserInfo> user;  // also the player's entry in rooms
    int exp = 0, nexp = 100;         // within the level; `nexp` is 0 at the highest
    int tutorial = 0;                // `TutorialStep`
    std::string loginPlatform, loginID;
    int gameServer = 1, gameServers = 0;  // his, and how many there are to choose from; 0: not told

    // Money, VIP and energy.
    int coin = 0, ruby = 0;
    int vip = 0, vexp = 0;
    int energy = 0, energyMax = 0;
    engine::Date recharge;  // when the next point is due

    // Counters of the day.
    int coinCounter = 0, energyCounter = 0;
    int coinCharge = 0, lcoinCharge = 0;
    int shopCounter = 0;
    int gloryCount = 0, crytalCaveCount = 0;  // plays left
    int adPost = 0;
    int ischeckin = 0, checkin7 = 0;
    int mkey = 0, mkrewad = 0;
    int spin = 0;              // bits of the board
    bool isWelcomed = false;   // in the lobby, since he has signed in
    std::set<int> seenEvents;  // likewise

    // Times; boosts and blocks end then, offers and free things are ready then.
    engine::Date expTime, coinTime;
    engine::Date spinTime;
    std::array<engine::Date, 4> freeGacharTime;
    engine::Date dailyRubyTime1, dailyRubyTime2, dailyRubyTime3;
    engine::Date resetTime;
    int expedition = 0;  // grade, 0: none
    engine::Date expeditionTime, expeditionADTime;
    engine::Date loginBlock, chatBlock;
    int goblin = 0;
    engine::Date goblinCloseTime;

    // Counted for life, for achievements.
    int enchant1 = 0, enchant2 = 0, enchant3 = 0, enchant4 = 0, enchant5 = 0;
    int grantmagic = 0, extract = 0, produce = 0, gachar = 0, practice = 0, glory = 0, cave = 0;
    int upoai = 0, upopvp = 0, explorer = 0, pvp = 0, colosseum = 0;
    int pvpWin = 0, rankWin = 0;

    int promotion = 0;                  // bits: first purchases used up
    int ad = 0;                         // 2: no full-screen adverts
    int CoinPrice = 0, lCoinPrice = 0;  // of the packs that are offered

    std::array<Rank, 3> rank;                        // normal, ranked, arena
    std::vector<std::shared_ptr<ChampInfo>> champs;  // champion n at n - 1
    std::shared_ptr<InvenInfo> Inven;
    std::shared_ptr<FriendInfo> Friends;
    std::shared_ptr<ArenaInfo> arena;
    std::array<std::map<int, int>, 3> purchaseDic;  // champions already bought, by grade - 1

    float soundVolumn_BGM = 1, soundVolumn_FX = 1;
};
