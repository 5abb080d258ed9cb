#include "account/MyInfo.h"

#include <algorithm>

#include "account/ArenaInfo.h"
#include "account/ChampInfo.h"
#include "account/FriendInfo.h"
#include "account/InvenInfo.h"
#include "account/Prices.h"
#include "account/QuestManager.h"
#include "account/ServerClock.h"
#include "account/VipGifts.h"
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
    account.Drop();
}

MyInfo::MyInfo() {
    Initialize();
}
MyInfo::~MyInfo() = default;

void MyInfo::Initialize() {
    LoadOptionData();
    user = std::make_shared<UserInfo>();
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
    AnnounceExpedition();
}

std::shared_ptr<ChampInfo> MyInfo::getChamp(uint32_t champid) const {
    return champid > 0 && champid <= champs.size() ? champs[champid - 1] : nullptr;
}

void MyInfo::setChamp(std::shared_ptr<ChampInfo> champ) {
    if (champ->id > 0 && champ->id <= champs.size()) champs[champ->id - 1] = std::move(champ);
}

int MyInfo::ChampCount() const {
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
    if (data.IsNone()) return;
    rank = GetIntValue(data, "rank");
    champ = GetIntValue(data, "champ");
    count = GetCountValue(data, "cnt");
    win = GetCountValue(data, "win");
    rate = count ? static_cast<float>(win) / static_cast<float>(count) : 0;
}

bool MyInfo::UpdateInfo(const Json& info, std::string* fault) {
    if (info.IsNone()) return true;
    const Date now = Date::Now();
    const Date longAgo = now - TimeSpan::Of(0, 1, 0, 0);

    const std::pair<const char*, int*> numbers[] = {
        {"coin", &coin},
        {"ruby", &ruby},
        {"lv", &user->level},
        {"exp", &exp},
        {"nexp", &nexp},
        {"vip", &vip},
        {"vipexp", &vexp},
        {"energy", &energy},
        {"maxenergy", &energyMax},
        {"tutorial", &tutorial},
        {"checkin7", &checkin7},
        {"promotion", &promotion},
        {"ad", &ad},
        {"enchant1", &enchant1},
        {"enchant2", &enchant2},
        {"enchant3", &enchant3},
        {"enchant4", &enchant4},
        {"enchant5", &enchant5},
        {"grantmagic", &grantmagic},
        {"extract", &extract},
        {"produce", &produce},
        {"gachar", &gachar},
        {"practice", &practice},
        {"glory", &glory},
        {"cave", &cave},
        {"upoai", &upoai},
        {"upopvp", &upopvp},
        {"explorer", &explorer},
        {"pvp", &pvp},
        {"gwin", &pvpWin},
        {"rwin", &rankWin},
        {"colosseum", &colosseum},
        {"spin", &spin},
        {"inven", &Inven->maxSize},
        {"jexplorer", &expedition},
        {"maxcrank", &arena->recode},
        {"colosseumslot", &arena->slot},
    };
    const struct {
        const char* name;
        Date* time;
        Date whenEmpty;
    } times[] = {
        {"recharge", &recharge, recharge},
        {"exptime", &expTime, longAgo},
        {"cointime", &coinTime, longAgo},
        {"spintime", &spinTime, longAgo},
        {"cgacharTime", &freeGacharTime[0], now},
        {"rgachar", &freeGacharTime[1], now},
        {"ggstime", &freeGacharTime[2], now},
        {"rgstime", &freeGacharTime[3], now},
        {"jexplorertime", &expeditionTime, expeditionTime},
        {"dodgetime", &expeditionADTime, expeditionADTime},
    };
    const std::pair<const char*, Date*> days[] = {
        {"dailyRuby", &dailyRubyTime1}, {"dailyRuby2", &dailyRubyTime2}, {"dailyRuby3", &dailyRubyTime3}};

    // All of it is read before anything is kept.
    RequiredValues values(info);
    std::vector<int> newNumbers;
    std::vector<Date> newTimes, newDays;
    for (const auto& [name, number] : numbers)
        newNumbers.push_back(values.Int(name));
    for (const auto& [name, time, whenEmpty] : times) {
        const std::string text = values.Text(name);
        const auto read = ServerClock::Read(text);
        if (!text.empty() && !read) values.Blame(name);
        newTimes.push_back(read.value_or(whenEmpty));
    }
    for (const auto& [name, time] : days) {  // they last until the next morning
        const std::string text = values.Text(name);
        const auto read = Date::Read(text, "yyyy-MM-dd");
        if (!text.empty() && !read) values.Blame(name);
        newDays.push_back(read ? ServerClock::ToDevice(VipGifts::EndOf(*read)) : now);
    }
    if (!values.fault.empty()) {
        if (fault) *fault = values.fault;
        return false;
    }
    for (size_t i = 0; i < std::size(numbers); ++i)
        *numbers[i].second = newNumbers[i];
    for (size_t i = 0; i < std::size(times); ++i)
        *times[i].time = newTimes[i];
    for (size_t i = 0; i < std::size(days); ++i)
        *days[i].second = newDays[i];
    return true;
}

// Clocks --------------------------------------------------------------------------------------------------------------

bool MyInfo::Regain(int& energy, int energyMax, Date& recharge, Date now) {
    if (energy >= energyMax || recharge > now) return false;
    ++energy;
    recharge += TimeSpan::Of(0, 0, 0, Prices::EnergyPause);
    return true;
}

std::string MyInfo::checkEnergyTime() {
    if (energy >= energyMax) return "Max";
    const Date now = Date::Now();
    if (Regain(energy, energyMax, recharge, now)) return "0:00";
    const TimeSpan left = recharge - now;
    return engine::Format("{0}:{1:00}", left.Minutes(), left.Seconds());
}

static TimeSpan Left(Date end) {
    return std::max(end - Date::Now(), TimeSpan());
}

TimeSpan MyInfo::checkExpBoost() const {
    return Left(expTime);
}
TimeSpan MyInfo::checkCoinBoost() const {
    return Left(coinTime);
}

bool MyInfo::checkFreeGachar(TimeSpan& left, int type) const {
    left = freeGacharTime[static_cast<size_t>(type)] - Date::Now();
    return left <= TimeSpan();
}

bool MyInfo::checkExpedition() const {
    return expedition != 0 && expeditionTime < Date::Now();
}

void MyInfo::AnnounceExpedition() const {
    constexpr int message = 1;
    const TimeSpan left = expeditionTime - Date::Now();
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
    if (resetTime.Never() || resetTime > Date::Now()) return false;
    resetTime += TimeSpan::Of(1, 0, 0, 0);
    coinCounter = energyCounter = 0;
    shopCounter = getVipBenefit(Shop);
    QuestManager::Singleton()->Reset();
    RenewStages();
    arena->count = Prices::ArenaFights;
    gloryCount = crytalCaveCount = Prices::ChallengeTries;
    adPost = mkey = mkrewad = 0;
    ischeckin = 0;
    return true;
}
