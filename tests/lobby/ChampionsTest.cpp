#include <algorithm>

#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "data/ZKGlobalData.h"
#include "engine/interface/Widgets.h"
#include "lobby/LobbyStand.h"
#include "lobby/champions/UILobbyChamp.h"
#include "lobby/champions/UILobbyChampSlot.h"
#include "support/LayoutFaults.h"

namespace {

struct Champions : testing::Test {
    void SetUp() override {
        lobby.LeftMenuChampClick();
        stand.Run(0.6f);
    }
    UILobbyChampSlot& Card(uint32_t id) { return *collection().GetChampCardObject(id)->Get<UILobbyChampSlot>(); }
    UILobbyChamp& collection() { return *lobby.champListPanel; }
    static std::string Stones(const UILobbyChampSlot& card) {
        return card.gauage->Visible() ? card.gauage->Find("Label - Percent")->Get<engine::Label>()->text : "";
    }

    LobbyStand stand;
    MyInfo& me = *MyInfo::Singleton();
    LobbyManager& lobby = stand.Enter();
};

}  // namespace

TEST_F(Champions, CardsTellWhatAChampionNeeds) {
    const struct {
        int grade, level, stone;
        const char* stones;  // none: he can be summoned
        bool canGrow;
    } cases[] = {
        {0, 1, 9, "9/10", false},   {0, 1, 10, "", false},      {1, 20, 29, "29/30", false},
        {1, 20, 30, "30/30", true}, {5, 20, 400, "400", false}, {5, 19, 400, "400", true},
    };
    for (const auto& each : cases) {
        const auto champ = me.getChamp(21);
        champ->grade = each.grade, champ->level = each.level, champ->stone = each.stone;
        collection().Refresh();
        stand.Run(0.1f);
        const UILobbyChampSlot& card = Card(21);
        EXPECT_EQ(Stones(card), each.stones);
        EXPECT_EQ(card.gradeUpButton->Visible(), !*each.stones);
        EXPECT_EQ(card.SlotActivate(), each.grade > 0);
        EXPECT_EQ(card.object->Find("NewIcon")->Visible(), each.canGrow) << each.grade << " " << each.level;
    }
    EXPECT_EQ(collection().GetChampCardObject(22), nullptr);
}

/// Whoever is looked for stands whole in the window, on wide and narrow screens.
TEST_F(Champions, AreFoundByScrolling) {
    for (const int width : {1280, 960}) {
        stand.app.SetSize(width, 720);
        stand.Run(0.1f);
        for (const uint32_t id : ZKGlobalData::Singleton()->GetChampSort()) {
            collection().ScrollToChampion(id);
            stand.Run(0.6f);
            const engine::Object* card = collection().GetChampCardObject(id);
            const auto* list = card->GetAbove<engine::ScrollList>();
            const float place = card->LocalPosition().y + card->Parent()->LocalPosition().y, half = 200;
            const engine::Rect window = list->Window();
            EXPECT_GE(place - half, window.y) << id;
            EXPECT_LE(place + half, window.y + window.height) << id;
            if (id == 7) {
                EXPECT_NEAR(list->object->LocalPosition().y, 380, 1);
            }
        }
        const auto* list = Card(1).object->GetAbove<engine::ScrollList>();
        const float before = list->object->LocalPosition().y;
        collection().ScrollToChampion(22);
        stand.Run(0.2f);
        EXPECT_EQ(list->object->LocalPosition().y, before);
    }
}
