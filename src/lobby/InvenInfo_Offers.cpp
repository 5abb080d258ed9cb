// More room for items: the question and the command.

#include "account/InvenInfo.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "lobby/LobbyManager.h"
#include "net/Web.h"
#include "ui/MessageBox.h"
#include "ui/UILobbyInfoMsg.h"

// The text is taken by value because the task goes on after Expand has returned, when a reference
// to its string would dangle.
static engine::Task BuyRoom(std::string text, int price) {
    const int yes = co_await MessageBox::AskToBuy("Notice", text, price);
    if (yes == 1 && MyInfo::Singleton()->checkRuby(price)) Locked(Web().ItemBuy(Prices::MoreRoom));
}

void InvenInfo::Expand() {
    if (maxSize >= LargestSize) return UILobbyInfoMsg::Popup("shop33", 0);
    // Red needs more items than room: 52 of 50 is red, 50 of 50 isn't.
    const bool isOverfull = maxSize < Count();
    const std::string fill = engine::Format(isOverfull ? "[FF0000]{0}[-] / {1}" : "{0} / {1}", Count(), maxSize);
    LobbyManager::Run(BuyRoom(engine::Format(ZKLocalization::getString("shop27"), fill), GetExpandPrice(maxSize)));
}
