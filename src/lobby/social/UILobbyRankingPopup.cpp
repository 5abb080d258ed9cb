/*
 * Shows three rankings, one per tab, with the player's own place and the season's rewards. Open
 * requests the lists that RankingState does not yet mark as present, and Redraw reads them from
 * MyInfo. The chosen type steers everything drawn: the list, the titles, the own place and the
 * reward table.
 */
#include "lobby/social/UILobbyRankingPopup.h"

#include <span>
#include <vector>

#include "account/FriendInfo.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "account/states/SocialStates.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/social/UILobbyFriendSlot.h"
#include "lobby/social/UILobbyUserInfoPopup.h"
#include "net/Web.h"

using engine::Label;
using engine::ToText;

static std::string Local(const std::string& key) {
    return ZKLocalization::getString(key);
}

void UILobbyRankingPopup::Loaded() {
    RankingState& state = *RankingState::Singleton();
    state.Refresh.Listen(this, &UILobbyRankingPopup::Refresh);
    // Clearing both flags makes the next Open request both lists again.
    state.hasPlayers = state.hasArena = false;  // asked for once in a lobby

    const engine::Object* board = FindPart(object, "Board");
    rankView = FindPart<engine::ScrollList>(board, "View/List");
    rankTable = FindPart(board, "View/List");
    rankTitle = FindPart<Label>(board, "Title");
    myRank = FindPart<Label>(board, "Own/Rank");
    myRate = FindPart<Label>(board, "Own/Rate");
    myPoint = FindPart<Label>(board, "Own/Point");
    helpLable = FindPart<Label>(board, "Help");
    lowObj = FindPart(board, "Rewards/Low");
    arenaObj = FindPart(board, "Rewards/Arena");
    for (size_t i = 0; i < Rows; ++i) {
        // Names count from 1, and those after the fifth lie under "Low": index 4 is "Rewards/5",
        // index 5 is "Rewards/Low/6".
        const engine::Object* row = FindPart(board, (i < 5 ? "Rewards/" : "Rewards/Low/") + ToText(i + 1));
        // The order ruby, coin, stone must match the amounts in DrawRewards, which pairs them by
        // index.
        rewards[i] = {FindPart<Label>(row, "Ruby"), FindPart<Label>(row, "Coin"), FindPart<Label>(row, "Stone")};
    }
    rankLabel4 = FindPart<Label>(board, "Rewards/4/Place");
    rankLabel5 = FindPart<Label>(board, "Rewards/5/Place");
}

void UILobbyRankingPopup::Open() {
    UILobbyPopup::Open();
    const RankingState& state = *RankingState::Singleton();
    // Neither request is awaited, so the popup is open before the answers are there; it listens to
    // RankingState's Refresh to be drawn again.
    if (!state.hasPlayers) Locked(Web().Ranking());
    if (!state.hasArena) Locked(Web().ArenaRanking());
}

// Only sets the toggle; type itself is changed in OnChangeTab.
void UILobbyRankingPopup::SetTab(int tab) {
    if (auto* toggle = FindPart<engine::Toggle>(object, "Board/Tab" + ToText(tab))) toggle->Set(true);
}

void UILobbyRankingPopup::OnChangeTab() {
    // Without an active toggle the type stays; a name other than "Tab0" or "Tab1" means the arena.
    if (const engine::Toggle* chosen = engine::Toggle::ActiveOf(8))
        type = chosen->object->name == "Tab0" ? Normal : chosen->object->name == "Tab1" ? Ranked : Arena;
    // The scroll position belonged to the previous list.
    if (rankView) rankView->ToStart();
    Refresh();
}

// Drawing ------------------------------------------------------------------------------------------------------------

void UILobbyRankingPopup::Redraw() {
    const FriendInfo& friends = *MyInfo::Singleton()->Friends;
    // The rankings hold different classes, so their pointers are copied into one list of the
    // common base Friend. The players themselves are shared, and the row finds their real class
    // again by a cast.
    std::vector<std::shared_ptr<Friend>> list;
    if (type == Arena)
        list.assign(friends.rankList3.begin(), friends.rankList3.end());
    else if (const auto& ranks = type == 0 ? friends.rankList : friends.rankList2; true)
        list.assign(ranks.begin(), ranks.end());
    FillRows(rankTable, UILobbyFriendSlot::RankRow, list, [this](engine::Object* row, const auto& player) {
        auto* slot = row->Get<UILobbyFriendSlot>();
        slot->Init(player, type == Arena ? UILobbyFriendSlot::RankArena : UILobbyFriendSlot::Rank);
        // Has to come after Init, which clears the callback. The action is ignored, as a click on
        // a ranking row can only ask for the profile.
        slot->SetCallback([](const std::shared_ptr<Friend>& chosen, int) {
            if (auto* profile = LobbyManager::GetUserInfoPopup()) profile->Open(chosen);
        });
    });
    // The type serves as a number here: 0 gives "Rank14", 1 gives "Rank15", each followed by
    // "Rank18".
    SetText(rankTitle, Local("Rank" + ToText(type + 14)) + " " + Local("Rank18"));
    SetText(helpLable, type == Arena ? "" : Local(type == 0 ? "Rank20" : "Rank30"));
    DrawOwnPlace();
    DrawRewards();
}

void UILobbyRankingPopup::DrawOwnPlace() const {
    const MyInfo::Rank& own = MyInfo::Singleton()->rank[static_cast<size_t>(type)];
    // A rank below 1 means the player has no place, and dashes stand in for the numbers. In the
    // arena the win field is shown under the same "Arena03" label that the rows use for a
    // fighter's power.
    const bool hasPlace = own.rank >= 1;
    SetText(myRank, hasPlace ? ToText(own.rank) : "--");
    SetText(myRate, hasPlace ? ZKLocalization::getString("Rank12", own.rank) : "");
    SetText(myPoint, !hasPlace ? "--"
                     : type == Arena
                         ? Local("Arena03") + " " + ToText(own.win, "N0")
                         : engine::Format(Local("Rank33"), ToText(own.win, "N0"), ToText(own.lose(), "N0")));
}

void UILobbyRankingPopup::DrawRewards() const {
    const std::span<const Prices::Season> places =
        type == Arena ? std::span<const Prices::Season>(Prices::seasonsOfArena) : Prices::seasons;
    for (size_t i = 0; i < Rows; ++i) {
        // The table may be shorter than the rows on screen; a default Season then stands in, so
        // nothing is read past its end.
        const Prices::Season reward = i < places.size() ? places[i] : Prices::Season();
        const int amounts[] = {reward.rubies, reward.coins, reward.stones};
        for (size_t kind = 0; kind < 3; ++kind) {
            const int amount = amounts[kind];
            Label* label = rewards[i][kind];
            // An amount of 0 hides its label instead of showing a zero.
            if (label) label->object->SetVisible(amount > 0);
            SetText(label, ToText(amount, "N0") + Local("Rank19"));
        }
    }
    ShowPart(arenaObj, type == Arena);
    ShowPart(lowObj, type != Arena);
    // The arena names 4 and 5 as single places, while the other rankings take their wording from
    // texts and add the lower rows.
    SetText(rankLabel4, type == Arena ? "4" + ZKLocalization::getString("Rank12", 4) : Local("Rank24"));
    SetText(rankLabel5, type == Arena ? "5" + ZKLocalization::getString("Rank12", 5) : Local("Rank25"));
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyRankingPopup() {
    // OnChangeTab is registered by name because no code here calls it, though the chosen type
    // depends on it.
    engine::Describe<UILobbyRankingPopup>("UILobbyRankingPopup")
        .Base<UILobbyPopup>()
        .Operations<&UILobbyRankingPopup::OnChangeTab>();
}
