/*
 * Opens the shop's panels for packs, goods, champions, VIP levels and limited offers and checks
 * their layout at two widths. The suite runs once per language, and the fixture enters a new lobby
 * for each test. Tests write account and shop state straight into the singletons, then open or
 * refresh the panel so that it takes the values up, and leave the measuring to Look.
 */
#include "account/MyInfo.h"
#include "account/states/ShopStates.h"
#include "data/JsonRows.h"
#include "data/ServerValues.h"
#include "lobby/LobbyStand.h"
#include "lobby/shop/UILobbyLimitEventPopup.h"
#include "lobby/shop/UILobbyProductSlot.h"
#include "lobby/shop/UILobbyShopChampPopup.h"
#include "lobby/shop/UILobbyShopPopup.h"
#include "lobby/shop/UILobbyVIPPopup.h"
#include "support/LayoutFaults.h"
#include "ui/MessageBox.h"

/// Everything on sale, in each language, on a wide and on a narrow screen.
struct ShopLayout : testing::TestWithParam<int> {
    void Look(const std::string& name) {
        for (const int width : {1280, 960}) {
            stand.app.SetSize(width, 720);
            stand.Run(0.3f);
            const std::string place = name + "-" + ZKLocalization::LocaleCode() + "-" + std::to_string(width);
            EXPECT_EQ(LayoutFaults(lobby.object), "") << place;
            if (const char* folder = std::getenv("SHOTS"))
                engine::Shot(std::string(folder) + "/" + place + ".png", width, 720);
        }
    }
    // Replaces the whole list, so one event runs at a time. It ends three days from now and is
    // still open while the test looks at it.
    static void Begin(int id) {
        auto event = std::make_shared<EventData>();
        event->id = id;
        event->endTime = engine::Date::Now() + engine::TimeSpan::Of(3, 0, 0, 0);
        EventState::Singleton()->EventList = {event};
    }

    // The order of these members matters: they are initialised from top to bottom, and Enter needs
    // the finished stand.
    LobbyStand stand{static_cast<ZKLocalization::Locale>(GetParam())};
    LobbyManager& lobby = stand.Enter();
    MyInfo& me = *MyInfo::Singleton();
};
// Range leaves out its end, so the + 1 brings in the last language.
INSTANTIATE_TEST_SUITE_P(All, ShopLayout, testing::Range(int{ZKLocalization::Korean}, ZKLocalization::Japanease + 1));

TEST_P(ShopLayout, Packs) {
    UILobbyShopPopup& shop = *lobby.shopPopup;
    me.dailyRubyTime2 = engine::Date::Now() + engine::TimeSpan::Of(29, 5, 0, 0);
    me.vip = 5;
    for (const int event : {0, int{EventData::OnePlueOne}, int{EventData::SummonTicket}}) {
        Begin(event);
        lobby.OnClickShopRuby();
        const std::string name = "ShopPacks" + std::to_string(event);
        Look(name);
        for (engine::Object* place : shop.object->Find("Board/Scroll View/Scroll/Rubies")->Children()) {
            auto* slot = place->Get<UILobbyProductSlot>();
            // Event 0 goes through all slots; the two real events look at packs 402 and 405, which
            // keeps the number of pictures down.
            if (event != 0 && slot->product->code != 402 && slot->product->code != 405) continue;
            slot->OnClick();
            Look(name + "-" + std::to_string(slot->product->code));
            // Leaves the pack just opened before the next slot is clicked.
            lobby.OnClickBack();
        }
    }
}

TEST_P(ShopLayout, Goods) {
    ShopState& goods = *ShopState::Singleton();
    for (const char* kind : {"N", "G"}) {
        std::vector<std::string> rows;
        ReadJsonRows("ShopData", "shop", [&](RequiredValues& row) {
            const std::string product = row.Text("product");
            if (row.Text("kind") == kind) rows.push_back(product);
        });
        const bool isGoblin = *kind == 'G';
        me.goblin = isGoblin;
        me.goblinCloseTime = engine::Date::Now() + engine::TimeSpan::Of(0, 0, 59, 0);
        isGoblin ? lobby.RightMenuShopClick() : lobby.LeftMenuShopClick();
        // Seen before any goods are filled in below.
        Look(std::string("ShopEmpty") + kind);
        // Shows the rows page by page, as many at a time as ItemProduct has places. Clearing the
        // array first leaves the unused places of a short last page empty instead of repeating the
        // page before.
        for (size_t first = 0; first < rows.size(); first += goods.ItemProduct.size()) {
            goods.ItemProduct = {};
            for (size_t i = first; i < std::min(rows.size(), first + goods.ItemProduct.size()); ++i)
                goods.ItemProduct[i - first].Update(rows[i]);
            // Bits 1 and 5 are set, so sold and unsold goods stand side by side. Refresh follows
            // because the panel is already open.
            goods.sold = 0b100010;
            goods.Refresh();
            Look(std::string("ShopGoods") + kind + std::to_string(first));
        }
    }
}

TEST_P(ShopLayout, Champions) {
    me.ruby = 7000;
    me.purchaseDic[1] = {{3, 0}, {9, 0}};
    lobby.OnClickShopChamp();
    Look("ChampShopGrades");
    UILobbyShopChampPopup& champions = *lobby.shopChampPopup;
    champions.OnClickGrade2();
    Look("ChampShop");
    champions.OnClickChamp(champions.object->Find("Board/Champions/Table/7")->Get<engine::Button>());
    Look("ChampShopChosen");
}

TEST_P(ShopLayout, Vip) {
    UILobbyVIPPopup& view = *lobby.vipPopup;
    for (const int level : {0, 1, 9, 10, 16}) {
        me.vip = level;
        // Two thirds of the experience for the level, worked out after vip is set because the
        // benefit depends on it. Multiplying first matters with whole numbers: 100 * 2 / 3 is 66,
        // while 2 / 3 alone would be 0.
        me.vexp = me.getVipBenefit(MyInfo::Exp) * 2 / 3;
        view.Open();
        Look("Vip" + std::to_string(level));
    }
}

TEST_P(ShopLayout, Offer) {
    UILobbyLimitEventPopup& offers = *lobby.limitEventPopup;
    for (const int grade : {0, 1}) {
        // Tries the offer with the champion at grade 0 and at grade 1. The grade and the other
        // state are set before Open, and the popup is closed again so that the second pass opens
        // it afresh.
        me.getChamp(17)->grade = grade;
        me.promotion = 0;
        LimitEventState::Singleton()->firstLobby = 1;
        offers.Open(UILobbyLimitEventPopup::BuyMiho);
        Look("Offer" + std::to_string(grade));
        offers.OnClickBack();
    }
}
