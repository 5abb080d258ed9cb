// What the game's dialog offers in the lobby: coins, levels, and the sale of items.

#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "data/ZKLocalization.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "lobby/LobbyManager.h"
#include "lobby/champions/UILobbyChampPopup.h"
#include "lobby/items/UILobbyItemPopup.h"
#include "ui/MessageBox.h"

// Puts prices and amounts from the account, the shown champion and the current item sale into the
// dialog. The first two methods open offers, while MostToSell and Sell work on the shared
// `UILobbyItemPopup::sale`, which must be set before either is called.
void MessageBox::ShowCoinPacks() {
    const MyInfo& me = *MyInfo::Singleton();
    ShowOffers("Ui_icon_Ruby", me.ruby, {me.CoinPrice, engine::ToText(me.GetBuyCoinValue(), "N0")},
               {me.lCoinPrice, engine::ToText(me.GetBuyLCoinValue(), "N0")});
}

void MessageBox::ShowLevels() {
    const LobbyManager* lobby = LobbyManager::Singleton();
    const ChampInfo* champ = lobby && lobby->champPanel ? lobby->champPanel->champ.get() : nullptr;
    if (!champ) return engine::Log::Error("Levels are offered, but no champion is shown");
    const MyInfo& me = *MyInfo::Singleton();
    // With the champion at level 9 and the player at 10, the next level is also the highest, so
    // both offers would be the same.
    if (champ->level + 1 == me.user->level) return ShowPrice(champ->reqCoinLevelUp(), false);  // there is no choice
    ShowOffers("Ui_icon_Coin", me.coin, {champ->reqCoinLevelUp(), ZKLocalization::getString("levelupNext")},
               {champ->reqCoinLevelUpMax(), engine::Format(ZKLocalization::getString("levelupMax"), me.user->level)});
}

int MessageBox::MostToSell() {
    return UILobbyItemPopup::sale->curMaxCnt;
}

std::string MessageBox::Sell(int count) {
    UILobbyItemPopup::Sale& sale = *UILobbyItemPopup::sale;
    // Stored even if no item is set, in which case the text is empty.
    sale.curSellCnt = count;
    const ItemInfo* item = sale.curItem.get();
    // The total is price times count: 3 items at 50 give 150.
    return item ? engine::Format(ZKLocalization::getString("msg26"), item->ToString(1),
                                 engine::ToText(item->price() * count, "N0"))
                : "";
}
