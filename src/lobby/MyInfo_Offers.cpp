// Checks before something is paid, and the offers that help when it can't be.

#include <algorithm>

#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "account/QuestManager.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "lobby/LobbyManager.h"
#include "net/Web.h"
#include "ui/MessageBox.h"
#include "ui/UILobbyInfoMsg.h"

/// Says what is missing, and leads whoever wants it to where he gets it.
static engine::Task PointTo(void (LobbyManager::*place)(), std::string title, std::string text,
                            const char* button = "OK") {
    // The coroutine holds title and text by value, so callers may pass temporaries that are gone
    // before the answer comes. An answer other than 1 ends the task and opens nothing.
    const int yes = co_await MessageBox::Ask(title, text, "", MessageBox::MB_OK, button);
    if (yes == 1) (LobbyManager::Singleton()->*place)();
}

// Only compares; no rubies are deducted here. When they are short, the offer runs as a task of its
// own and false comes back at once, so the caller has to drop its purchase rather than wait for
// the answer.
bool MyInfo::checkRuby(int value) {
    if (ruby >= value) return true;
    LobbyManager::Run(PointTo(&LobbyManager::OnClickShopRuby, "shop10", "shop11"));
    return false;
}

bool MyInfo::checkCoin(int value) {
    if (coin >= value) return true;
    // Opens either the coin packs or the VIP hint, depending on the day's purchases, and doesn't
    // wait for the answer.
    CoinCharge();
    return false;
}

bool MyInfo::checkEnergy(int value) {
    if (energy >= value) return true;
    EnergyCharge();
    return false;
}

// Unlike the other checks this one opens no offer, so telling the player is left to the caller.
bool MyInfo::checkTicket(int value) const {
    return Inven->GetCount(ItemInfo::Ticket) >= value;
}

bool MyInfo::isSpace() {
    // The comparison is strict because one place must still be free: with maxSize 50, 49 items
    // pass and 50 don't.
    if (Inven->Count() < Inven->maxSize) return true;
    LobbyManager::Run(PointTo(&LobbyManager::LeftMenuItemClick, "Notice", "help28"));
    return false;
}

// Offers --------------------------------------------------------------------------------------------------------------

static std::string WithRest(const char* text, int limit, int used) {
    // The rest is held at zero or above: limit 5 with 3 used shows 2/5, and with 6 used 0/5.
    return engine::Format("{0}\n\n[FD7800]({1} {2}/{3})", ZKLocalization::getString(text),
                          ZKLocalization::getString("shop31"), std::max(limit - used, 0), limit);
}

/// The day's purchases are used up; a higher VIP level allows more.
static engine::Task PointToVip(const char* title, int limit, int used) {
    return PointTo(&LobbyManager::OnClickVip, title, WithRest("shop30", limit, used), "shop32");
}

static engine::Task BuyEnergy(int limit, int used) {
    const auto [amount, price] = Prices::EnergyPack;
    const std::string text = WithRest("shop15", limit, used);
    const int yes = co_await MessageBox::Ask("shop14", text, "", 0, amount, price, true, MessageBox::MB_BUY);
    // The balance is compared only after the player agrees. If it is too low, checkRuby leads to
    // the ruby shop and no exchange is requested. Energy is exchange 0, while BuyCoins passes 1 or
    // 2.
    if (yes == 1 && MyInfo::Singleton()->checkRuby(price)) Locked(Web().Exchange(0));
}

void MyInfo::EnergyCharge() {
    const int limit = getVipBenefit(Energy), used = energyCounter;
    const bool isLeft = Limits::LeftToday(Energy, vip, used) > 0;
    LobbyManager::Run(isLeft ? BuyEnergy(limit, used) : PointToVip("shop14", limit, used));
}

static engine::Task BuyCoins(int limit, int used) {
    constexpr int one = 1, large = 2;  // packs
    const std::string text = WithRest("shop9", limit, used);
    const int pack = co_await MessageBox::Ask("shop8", text, "", 1, 0, 0, true, MessageBox::MB_COIN_BUY);
    // The answer itself goes to Exchange as the pack number, so any other answer has to stop here.
    if (pack != one && pack != large) co_return;
    MyInfo& me = *MyInfo::Singleton();
    if (me.checkRuby(pack == large ? me.lCoinPrice : me.CoinPrice)) Locked(Web().Exchange(pack));
}

void MyInfo::CoinCharge() {
    const int limit = getVipBenefit(Coin), used = coinCounter;
    const bool isLeft = Limits::LeftToday(Coin, vip, used) > 0;
    // BuyCoins reads both prices from this object after the answer, so they are set before its
    // task runs.
    CoinPrice = Prices::CoinPack.rubies;
    lCoinPrice = Prices::LargeCoinPack.rubies;
    LobbyManager::Run(isLeft ? BuyCoins(limit, used) : PointToVip("shop8", limit, used));
}

void MyInfo::setChargeCount(int left, bool isEnergy) {
    if (isEnergy) {
        // The counters hold what is used, not what is left: a benefit of 10 with 4 left gives 6.
        energyCounter = getVipBenefit(Energy) - left;
        return UILobbyInfoMsg::Popup("Popup11", 0);
    }
    coinCounter = getVipBenefit(Coin) - left;
    QuestManager::Singleton()->Update(QuestData::CoinCharge);
    // While purchases remain the offer opens again. The counter must be stored before this,
    // because CoinCharge reads it.
    if (left > 0) CoinCharge();
    UILobbyInfoMsg::Popup("Popup01", 0);
}
