/*
 * Draws the message box in twelve variants into one picture, to be judged by eye. FillAccount
 * first supplies the prices, the champion, the item and the room that some modes read from shared
 * objects. The test then builds one box per entry of Cases, lays them out in a grid and saves the
 * picture. Without SHOTS it is skipped.
 */
#include <gtest/gtest.h>

#include <cstdlib>

#include "RegisterRooms.h"
#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "data/GameTerms.h"
#include "data/RoomInfo.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/draw/Shot.h"
#include "engine/scene/Scene.h"
#include "lobby/LobbyManager.h"
#include "lobby/champions/UILobbyChampPopup.h"
#include "lobby/items/UILobbyItemPopup.h"
#include "support/Screen.h"
#include "ui/MessageBox.h"

namespace {

// At over a hundred characters this needs several lines, which shows how a box copes with long
// text.
constexpr const char* Long =
    "Der Kampf wird von allen Spielern gleichzeitig verlassen. Wer vorher geht, verliert zwanzig Ranglistenpunkte.";

// The three texts are passed through getString before use, so an entry may be a key such as msg8.
// The amount matters only to the modes that are set up with BuyInit.
struct Case {
    const char *title, *description, *alert;
    MessageBox::ButtonMode mode;
    int amount = 0;
} constexpr Cases[] = {
    {"Notice", "msg8", "", MessageBox::MB_OK},
    {"Notice", Long, "Verbindungsgeschwindigkeit ungenügend", MessageBox::MB_OK},
    {"Sell", "", "", MessageBox::MB_OK_CNT},
    {"Surrender", "Do you want to leave the match?", "", MessageBox::MB_YESNO},
    {"Search", "Searching for game...", "", MessageBox::MB_WAITING},
    {"Game found.", "", "", MessageBox::MB_YESNO_COUNT},
    {"Waiting for players...", "", "", MessageBox::MB_ROOM},
    {"Notice", "Saved.", "", MessageBox::MB_CLOSE_COUNT},
    {"Energy", "Buy energy for another battle?", "", MessageBox::MB_BUY, 120},
    {"", "", "", MessageBox::MB_LOCK},
    {"Coins", "Which pack?", "", MessageBox::MB_COIN_BUY},
    {"Level up", "Raise Agni to level 8 for 700 coins?", "", MessageBox::MB_LEVELUP},
};

/// What the boxes show besides their texts.
void FillAccount() {
    MyInfo& me = *MyInfo::Singleton();
    me.CoinPrice = 50;
    me.lCoinPrice = 450;
    me.ruby = 120;
    me.coin = 2000;
    me.user->level = 12;
    auto* lobby = engine::Object::Make("LobbyManager")->Add<LobbyManager>();
    engine::Object::Make("ChampPopup", lobby->object)->Add<UILobbyChampPopup>();
    // The panel is reached through the lobby, so lobby and popup have to exist before this line.
    lobby->champPanel->champ = std::make_shared<ChampInfo>(2);
    lobby->champPanel->champ->level = 7;
    UILobbyItemPopup::sale->curMaxCnt = 12;
    UILobbyItemPopup::sale->curItem = std::make_shared<ItemInfo>();
    auto room = std::make_unique<RoomInfo>();
    for (int slot = 0; slot < 6; ++slot) {
        room->userList.push_back(std::make_shared<UserInfo>());
        // Six players share the values 0, 1 and 2, so each appears twice.
        room->userList.back()->play = slot % 3;
    }
    // GameTerms takes over the room, and the local pointer is empty afterwards.
    GameTerms::Current()->room = std::move(room);
}

}  // namespace

/// For looking at the dialog: SHOTS=folder draws it in every mode, in the language LANGUAGE (1 to 5).
TEST(MessageBoxSheet, IsDrawn) {
    const char *folder = std::getenv("SHOTS"), *language = std::getenv("LANGUAGE");
    if (!folder) GTEST_SKIP() << "SHOTS names no folder";
    Screen screen;
    RegisterRooms();
    // Without LANGUAGE the number is 2. The language must be set before the loop, which looks up
    // the texts.
    ZKLocalization::SetLanguage(static_cast<ZKLocalization::Locale>(engine::IntOr(language ? language : "2")));
    FillAccount();
    // Four rows of 360 units each, the same height as the picture's 1440 pixels.
    screen.root->SetHeight(4 * 360);
    int number = 0;
    for (const Case& each : Cases) {
        engine::Object* cell = engine::Object::Make("Cell", screen.root->object);
        auto* box = engine::Instantiate("MessageBox", cell)->Get<MessageBox>();
        const auto text = [](const char* key) { return ZKLocalization::getString(key); };
        // Offers are recognised by their place in the enum: MB_BUY and everything from MB_COIN_BUY
        // upwards. A mode added at the end of the enum is therefore treated as an offer here.
        if (each.mode == MessageBox::MB_BUY || each.mode >= MessageBox::MB_COIN_BUY)
            box->BuyInit(text(each.title), text(each.description), text(each.alert), 2, each.amount, 60, true,
                         each.mode);
        else
            box->Init(text(each.title), text(each.description), text(each.alert), each.mode);
        // The boxes share one picture, so the black panel of each is switched off.
        box->blackPanel->SetVisible(false);
        // Each panel gets a depth of its own, from 0 to 11.
        box->Panel()->depth = number;
        // Three columns, 700 units apart, and rows going down by 360. Box 4 has column 4 % 3 - 1 =
        // 0 and row 4 / 3 = 1, so it stands at 0, 180. A thirteenth case would land at -900, below
        // the picture's edge at -720, so the height has to grow with the table.
        cell->SetLocalPosition(
            {static_cast<float>(number % 3 - 1) * 700, 540 - static_cast<float>(number / 3) * 360, 0});
        ++number;
    }
    screen.Frame(0.3f);
    EXPECT_TRUE(engine::Shot(std::string(folder) + "/MessageBox.png", 2100, 1440));
}
