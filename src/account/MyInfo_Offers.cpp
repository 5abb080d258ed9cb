// Checks before something is paid, and the offers that help when it can't be.

#include <algorithm>

#include "account/DailyLimits.h"
#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/QuestManager.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "lobby/LobbyManager.h"
#include "net/Web.h"
#include "ui/MessageBox.h"
#include "ui/UILobbyInfoMsg.h"

/// Boxes outlive a restart of the game: the account of then is asked.
static MessageBox::MessageBoxDelegate Then(void (MyInfo::*answer)(int)) {
    return [answer](int yes) { (MyInfo::Singleton()->*answer)(yes); };
}

bool MyInfo::checkRuby(int value) {
    // The box is answered later, so false means that the caller has to stop now; nothing resumes
    // its action once rubies have been bought.
    if (ruby >= value) return true;
    MessageBox::Create("shop10", "shop11", "", MessageBox::MB_OK, Then(&MyInfo::openShopRuby));
    return false;
}

bool MyInfo::checkCoin(int value) {
    if (coin >= value) return true;
    CoinCharge();
    return false;
}

bool MyInfo::checkEnergy(int value) {
    if (energy >= value) return true;
    EnergyCharge();
    return false;
}

bool MyInfo::checkTicket(int value) const {
    return Inven->GetCount(ItemInfo::Ticket) >= value;
}

bool MyInfo::isSpace() {
    // There must be room for one more: with 30 of 30 places taken the notice opens.
    if (Inven->Count() < Inven->maxSize) return true;
    MessageBox::Create("Notice", "help28", "", MessageBox::MB_OK, Then(&MyInfo::openInven));
    return false;
}

void MyInfo::openShopRuby(int yes) {
    // The answer may come when there is no lobby; then it is dropped.
    if (LobbyManager* lobby = LobbyManager::Singleton(); lobby && yes == 1) lobby->OnClickShopRuby();
}
void MyInfo::openInven(int yes) {
    if (LobbyManager* lobby = LobbyManager::Singleton(); lobby && yes == 1) lobby->LeftMenuItemClick();
}
void MyInfo::OnClickVipBenefit(int yes) {
    if (LobbyManager* lobby = LobbyManager::Singleton(); lobby && yes == 1) lobby->OnClickVip();
}

// Offers --------------------------------------------------------------------------------------------------------------

static std::string WithRest(const char* text, int limit, int used) {
    // The rest never shows below zero: with a limit of 5 and 7 used it reads 0/5.
    return engine::Format("{0}\n\n[FD7800]({1} {2}/{3})", ZKLocalization::getString(text),
                          ZKLocalization::getString("shop31"), std::max(limit - used, 0), limit);
}

/// The day's purchases are used up; a higher VIP level allows more.
static void PointToVip(const char* title, int limit, int used) {
    MessageBox::Create(title, WithRest("shop30", limit, used), "", MessageBox::MB_OK, "shop32",
                       Then(&MyInfo::OnClickVipBenefit));
}

void MyInfo::EnergyCharge() {
    const int limit = getVipBenefit(Energy);
    // With nothing left today the box leads to the VIP page instead, and no price is set.
    if (LeftToday(Energy, vip, energyCounter) == 0) return PointToVip("shop14", limit, energyCounter);
    // The price is kept because the answer comes later, when `OnClickEnergyCharge` compares the
    // player's rubies with it.
    price = EnergyPrice;
    MessageBox::Create("shop14", WithRest("shop15", limit, energyCounter), "", 0, EnergyPack, price, true,
                       MessageBox::MB_BUY, Then(&MyInfo::OnClickEnergyCharge));
}

void MyInfo::OnClickEnergyCharge(int yes) {
    // When rubies are short, `checkRuby` opens its own offer and no request is sent.
    if (yes == 1 && checkRuby(price)) Locked(Web().Exchange(0));
}

void MyInfo::CoinCharge() {
    const int limit = getVipBenefit(Coin);
    if (LeftToday(Coin, vip, coinCounter) == 0) return PointToVip("shop8", limit, coinCounter);
    CoinPrice = CoinPackPrice;
    lCoinPrice = LargeCoinPackPrice;
    MessageBox::Create("shop8", WithRest("shop9", limit, coinCounter), "", 1, 0, 0, true, MessageBox::MB_COIN_BUY,
                       Then(&MyInfo::OnClickCoinCharge));
}

void MyInfo::OnClickCoinCharge(int yes) {
    // Answer 1 is the normal pack and 2 the large one. The same number goes on to `Exchange`,
    // where 0 stands for energy, so other answers must not get through.
    if (yes != 1 && yes != 2) return;
    if (!checkRuby(yes == 2 ? lCoinPrice : CoinPrice)) return;
    Locked(Web().Exchange(yes));
}

void MyInfo::setChargeCount(int left, bool isEnergy) {
    if (isEnergy) {
        // The server tells what is left, but the counter holds what is used: 3 left of 5 gives 2.
        energyCounter = getVipBenefit(Energy) - left;
        return UILobbyInfoMsg::Popup("Popup11", 0);
    }
    coinCounter = getVipBenefit(Coin) - left;
    QuestManager::Singleton()->Update(QuestData::CoinCharge);
    // After a purchase the offer opens again with the new rest; when that was the last one,
    // `CoinCharge` shows the hint to VIP instead.
    if (coinCounter >= 1) CoinCharge();
    UILobbyInfoMsg::Popup("Popup01", 0);
}
