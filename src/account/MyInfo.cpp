/*
 * Holds the signed-in player's account in one object, filled from the server's JSON and checked
 * against the device's clock. `UpdateInfo` gets two tables that pair the server's names with
 * pointers to fields, reads them into temporary lists and writes the fields once nothing is at
 * fault. The clock methods then work from those times: they give the energy label, what is left of
 * a boost, whether something free is ready and when the day's counters start again. The tables
 * also point into `user`, `Inven` and `arena`, so `Initialize`, which the constructor calls, has
 * to make these first.
 */
#include "account/MyInfo.h"

#include <algorithm>
#include <optional>

#include "account/ArenaInfo.h"
#include "account/ChampInfo.h"
#include "account/FriendInfo.h"
#include "account/InvenInfo.h"
#include "account/Prices.h"
#include "account/QuestManager.h"
#include "account/ServerClock.h"
#include "account/VipGifts.h"
#include "account/states/ModeStates.h"
#include "data/ServerValues.h"
#include "data/ZKGlobalData.h"
#include "data/ZKLocalization.h"
#include "engine/base/Json.h"
#include "engine/base/Ref.h"
#include "engine/base/Text.h"
#include "engine/system/Services.h"
#include "match/DungeonManager.h"
#include "ui/ZKSoundContainer.h"

using engine::Date;
using engine::Json;
using engine::TimeSpan;

static engine::Single<MyInfo> account;

MyInfo* MyInfo::Singleton() {
    return &*account;
}

void MyInfo::Dispose() {
    // A pointer from `Singleton()` must not be kept across this, because the next call there gives
    // another account.
    account.Drop();
}

MyInfo::MyInfo() {
    Initialize();
}
MyInfo::~MyInfo() = default;

void MyInfo::Initialize() {
    LoadOptionData();
    user = std::make_shared<UserInfo>();
    // There is one slot for each champion the game knows, owned or not; this size is also the
    // limit for the ids that `getChamp` and `setChamp` accept.
    champs.assign(ZKGlobalData::Singleton()->maxChamp, nullptr);
    Inven = std::make_shared<InvenInfo>();
    Friends = std::make_shared<FriendInfo>();
    arena = std::make_shared<ArenaInfo>();
    purchaseDic = {};
    rank = {};
    freeGacharTime = {};
}

void MyInfo::SetPlaySoundBGM(bool on) {
    DeviceOptions::Singleton()->SetMusic(on);
    ZKSoundContainer::PlayBGM(on);
}
void MyInfo::SetPlaySoundFX(bool on) {
    DeviceOptions::Singleton()->SetEffects(on);
    soundVolumn_FX = on ? 1 : 0;
}

void MyInfo::SetAlarm(bool on) {
    DeviceOptions::Singleton()->SetAlarm(on);
    // `AnnounceExpedition` asks `Alarm()`, so the option has to be set before it. Switching the
    // alarm off thereby also takes back a message that is already scheduled.
    AnnounceExpedition();
}

std::shared_ptr<ChampInfo> MyInfo::getChamp(uint32_t champid) const {
    // The id is unsigned: without the test for 0, `champid - 1` would wrap around to a huge index.
    return champid > 0 && champid <= champs.size() ? champs[champid - 1] : nullptr;
}

void MyInfo::setChamp(std::shared_ptr<ChampInfo> champ) {
    // An id outside the slots is ignored, but the pointer itself must not be null. `std::move` is
    // only a cast here, so the index is still read from a valid `champ`.
    if (champ->id > 0 && champ->id <= champs.size()) champs[champ->id - 1] = std::move(champ);
}

int MyInfo::ChampCount() const {
    // A filled slot is not enough: a champion of grade 0 has an entry but doesn't count as owned.
    return static_cast<int>(
        std::count_if(champs.begin(), champs.end(), [](const auto& champ) { return champ && champ->grade > 0; }));
}

int MyInfo::getChampCountByStar(int star) const {
    return static_cast<int>(std::count_if(champs.begin(), champs.end(),
                                          [star](const auto& champ) { return champ && champ->grade == star; }));
}

// What the server tells -----------------------------------------------------------------------------------------------

void MyInfo::Rank::Update(const Json& data) {
    *this = {};
    // The record has been cleared by now, so missing data means an empty rank, whereas
    // `UpdateInfo` keeps the old values in that case.
    if (data.IsNone()) return;
    rank = GetIntValue(data, "rank");
    champ = GetIntValue(data, "champ");
    count = GetCountValue(data, "cnt");
    win = GetCountValue(data, "win");
    // 3 wins in 4 games give 0.75. Without games the rate is 0, which avoids a division by zero.
    rate = count ? static_cast<float>(win) / static_cast<float>(count) : 0;
}

/// The numbers of an account, as the server calls them.
static std::vector<std::pair<const char*, int*>> NumbersOf(MyInfo& me) {
    // The pointers lead into the live account and the objects it shares, so the list is for use at
    // once: replacing `user`, `Inven` or `arena` would leave it pointing at the old ones.
    return {
        {"coin", &me.coin},
        {"ruby", &me.ruby},
        {"lv", &me.user->level},
        {"exp", &me.exp},
        {"nexp", &me.nexp},
        {"vip", &me.vip},
        {"vipexp", &me.vexp},
        {"energy", &me.energy},
        {"maxenergy", &me.energyMax},
        {"tutorial", &me.tutorial},
        {"checkin7", &me.checkin7},
        {"promotion", &me.promotion},
        {"ad", &me.ad},
        {"enchant1", &me.enchant1},
        {"enchant2", &me.enchant2},
        {"enchant3", &me.enchant3},
        {"enchant4", &me.enchant4},
        {"enchant5", &me.enchant5},
        {"grantmagic", &me.grantmagic},
        {"extract", &me.extract},
        {"produce", &me.produce},
        {"gachar", &me.gachar},
        {"practice", &me.practice},
        {"glory", &me.glory},
        {"cave", &me.cave},
        {"upoai", &me.upoai},
        {"upopvp", &me.upopvp},
        {"explorer", &me.explorer},
        {"pvp", &me.pvp},
        {"gwin", &me.pvpWin},
        {"rwin", &me.rankWin},
        {"colosseum", &me.colosseum},
        {"spin", &me.spin},
        {"inven", &me.Inven->maxSize},
        {"jexplorer", &me.expedition},
        {"maxcrank", &me.arena->recode},
        {"colosseumslot", &me.arena->slot},
    };
}

/// What was bought for a day lasts until the next morning.
static std::optional<Date> ReadLastDay(const std::string& text) {
    const auto day = Date::Read(text, "yyyy-MM-dd");
    return day ? std::optional(ServerClock::ToDevice(VipGifts::EndOf(*day))) : std::nullopt;
}

namespace {

struct Moment {
    const char* name;
    Date* time;
    Date whenEmpty;
    // Rows that name no reader get this one; the `dailyRuby` rows put `ReadLastDay` in its place.
    std::optional<Date> (*read)(const std::string&) = ServerClock::Read;
};

}  // namespace

/// The times of an account, likewise.
static std::vector<Moment> MomentsOf(MyInfo& me) {
    // An empty time must still mean something sensible. A boost without one ended an hour ago, a
    // free pull is ready now, and `recharge` and the expedition's times keep their present values.
    const Date now = Date::Now(), longAgo = now - TimeSpan::Of(0, 1, 0, 0);
    return {
        {"recharge", &me.recharge, me.recharge},
        {"exptime", &me.expTime, longAgo},
        {"cointime", &me.coinTime, longAgo},
        {"spintime", &me.spinTime, longAgo},
        {"cgacharTime", &me.freeGacharTime[0], now},
        {"rgachar", &me.freeGacharTime[1], now},
        {"ggstime", &me.freeGacharTime[2], now},
        {"rgstime", &me.freeGacharTime[3], now},
        {"jexplorertime", &me.expeditionTime, me.expeditionTime},
        {"dodgetime", &me.expeditionADTime, me.expeditionADTime},
        {"dailyRuby", &me.dailyRubyTime1, now, ReadLastDay},
        {"dailyRuby2", &me.dailyRubyTime2, now, ReadLastDay},
        {"dailyRuby3", &me.dailyRubyTime3, now, ReadLastDay},
    };
}

/// All of it is read before anything is kept.
bool MyInfo::UpdateInfo(const Json& info, std::string* fault) {
    if (info.IsNone()) return true;
    const auto numbers = NumbersOf(*this);
    const auto moments = MomentsOf(*this);
    // Faults gather in `values.fault` while both loops run to their end, so one test after them is
    // enough.
    RequiredValues values(info);
    std::vector<int> newNumbers;
    std::vector<Date> newTimes;
    for (const auto& [name, number] : numbers)
        newNumbers.push_back(values.Int(name));
    for (const Moment& each : moments) {
        const std::string text = values.Text(each.name);
        const auto time = each.read(text);
        // An empty text is allowed and takes `whenEmpty`; only a text that is there but can't be
        // read is a fault.
        if (!text.empty() && !time) values.Blame(each.name);
        // A value is added even after a fault, so that `newTimes` keeps the same indexes as
        // `moments`.
        newTimes.push_back(time.value_or(each.whenEmpty));
    }
    if (!values.fault.empty()) {
        if (fault) *fault = values.fault;
        return false;
    }
    for (size_t i = 0; i < numbers.size(); ++i)
        *numbers[i].second = newNumbers[i];
    for (size_t i = 0; i < moments.size(); ++i)
        *moments[i].time = newTimes[i];
    return true;
}

// Clocks --------------------------------------------------------------------------------------------------------------

std::string MyInfo::checkEnergyTime() {
    // Energy can lie above the maximum, hence `>=`; `recharge` plays no part then.
    if (energy >= energyMax) return "Max";
    const Date now = Date::Now();
    // Points that are due come first; only when there are none is the time until `recharge` shown,
    // such as "4:05" for 4 minutes and 5 seconds.
    if (Limits::RegainEnergy(energy, energyMax, recharge, now)) return "0:00";
    const TimeSpan left = recharge - now;
    return engine::Format("{0}:{1:00}", left.Minutes(), left.Seconds());
}

static TimeSpan Left(Date end) {
    // A time that has passed gives zero, never a negative span.
    return std::max(end - Date::Now(), TimeSpan());
}

TimeSpan MyInfo::checkExpBoost() const {
    return Left(expTime);
}
TimeSpan MyInfo::checkCoinBoost() const {
    return Left(coinTime);
}

bool MyInfo::checkFreeGachar(TimeSpan& left, int type) const {
    // `type` is used as an index without a check and must be 0 to 3. `left` isn't cut off at zero,
    // so it is negative once the pull has been ready for a while.
    left = freeGacharTime[static_cast<size_t>(type)] - Date::Now();
    return left <= TimeSpan();
}

bool MyInfo::checkExpedition() const {
    return expedition != 0 && expeditionTime < Date::Now();
}

void MyInfo::AnnounceExpedition() const {
    constexpr int message = 1;
    const TimeSpan left = expeditionTime - Date::Now();
    // The old message goes before the tests below, so that none stays behind when the alarm is
    // off, nobody is away or the time has passed.
    engine::Unschedule(message);
    if (!Alarm() || expedition == 0 || left <= TimeSpan()) return;
    engine::Schedule({.id = message,
                      .seconds = static_cast<int64_t>(left.TotalSeconds()),
                      .title = ZKLocalization::getString("ExpeditionPush1"),
                      .text = ZKLocalization::getString("ExpeditionPush2")});
}

static void RenewStages() {
    for (DungeonData& dungeon : DungeonManager::Singleton()->dungeonList)
        for (StageData& stage : dungeon.stageList) {
            stage.restCount = Prices::ElitePlays;
            stage.initCount = 0;
        }
}

bool MyInfo::checkResetTime() {
    // A reset time that was never set begins no day.
    if (resetTime.Never() || resetTime > Date::Now()) return false;
    // One call moves on by one day. If the reset was due 60 hours ago, three calls return true
    // before the time lies ahead again.
    resetTime += TimeSpan::Of(1, 0, 0, 0);
    coinCounter = energyCounter = 0;
    // The coin and energy counters tell what has been bought and start at 0, but this one starts
    // at what the VIP level allows.
    shopCounter = getVipBenefit(Shop);
    QuestManager::Singleton()->Reset();
    RenewStages();
    arena->count = Prices::ArenaFights;
    gloryCount = crytalCaveCount = Prices::ChallengeTries;
    QuickMatchState::Singleton()->gifts = {};
    adPost = mkey = mkrewad = 0;
    ischeckin = 0;
    return true;
}

// Prices --------------------------------------------------------------------------------------------------------------

int MyInfo::GetBuyCoinValue() {
    return Prices::CoinPack.amount;
}
int MyInfo::GetBuyLCoinValue() {
    return Prices::LargeCoinPack.amount;
}
int MyInfo::GetEliteCampaignResetCost(int count) {
    return Prices::EliteReset(count);
}
int MyInfo::expeditionRuby(int type) {
    // The area is used as an index unchecked, here and for the coins: 0 to 2.
    return Prices::ExpeditionRubies[type];
}
int MyInfo::expeditionCoin(int type) {
    return Prices::ExpeditionCoins[type];
}
int MyInfo::expeditionCoinWithVIP(int type) const {
    return Prices::ExpeditionCoinsFor(type, vip);
}

std::string MyInfo::GetPlatformID(const std::string& platform) {
    static constexpr std::pair<std::string_view, const char*> letters[] = {
        {"google", "G"}, {"facebook", "F"}, {"gamecenter", "C"}};
    for (const auto& [name, letter] : letters)
        if (platform == name) return letter;
    // Any other platform ends here, also one written in capitals, since the comparison is exact.
    return "D";
}
