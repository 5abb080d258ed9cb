/*
 * Runs the daily quests: the list with its rewards and ways, and the chests that open with the
 * keys gathered. Changes end in Redraw, which refills the rows from QuestManager and then sets
 * chests and key bar from MyInfo. Claims wait for the server in tasks, refresh whatever the
 * answer, and show a reward after a success. A level gained by a claim stays flagged in
 * QuestManager until the reward popup is closed.
 */
#include "lobby/days/UILobbyDailyQuestPopup.h"

#include <algorithm>

#include "account/MyInfo.h"
#include "account/Prices.h"
#include "account/ServerClock.h"
#include "account/states/ShopStates.h"
#include "data/ItemInfo.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Tween.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/UILevelUpPopup.h"
#include "lobby/days/UILobbyQuestSlot.h"
#include "net/Web.h"
#include "tutorial/TutorialManager.h"

void UILobbyDailyQuestPopup::Loaded() {
    questScrollView = FindPart<engine::ScrollList>(object, "Board/View/Table");
    questTable = questScrollView ? questScrollView->object : nullptr;
    // Remembered here as the place of the unscrolled list; ScrollToSlot measures from it.
    if (questTable) listStart = questTable->LocalPosition();
    const engine::Object* keys = FindPart(object, "Board/Keys");
    currentKey = FindPart<engine::Label>(keys, "Key/Label");
    barB = FindPart<engine::Sprite>(keys, "Bar/Front");
    barS = FindPart(keys, "Bar/Mark");
    for (size_t i = 0; i < chests.size(); ++i) {
        // The layout counts from 1, so chests[0] is "Chest1".
        const engine::Object* place = FindPart(keys, "Chest" + engine::ToText(i + 1));
        chests[i] = {FindPart(place, "Effect"), FindPart(place, "RewardOK"), FindPart<engine::Button>(place, "Button"),
                     FindPart<engine::Tween>(place, "Button/Icon")};
    }
}

void UILobbyDailyQuestPopup::Open() {
    UILobbyPopup::Open();
    QuestManager::Singleton()->Check();
    Init(true);
}

void UILobbyDailyQuestPopup::OnClickClose() {
    UILobbyPopup::OnClickClose();
    const LobbyManager* lobby = LobbyManager::Singleton();
    // The main panel comes back just where it is the current one; over another panel it stays as
    // it was.
    if (lobby && lobby->mainPanel && lobby->curPanel == lobby->mainPanel)
        Entrance::Show(lobby->mainPanel->object, true);
}

void UILobbyDailyQuestPopup::Frame() {
    // Asked in each frame, but the list is redrawn only when Check returns true.
    if (QuestManager::Singleton()->Check()) Refresh();
    UILobbyPopup::Frame();
}

// The list -----------------------------------------------------------------------------------------------------------

void UILobbyDailyQuestPopup::Init(bool needRefresh) {
    // Added to what is already pending, so a later Init(false) cannot cancel a return to the top
    // before Redraw has carried it out.
    isRefresh |= needRefresh;
    Refresh();
}

void UILobbyDailyQuestPopup::Redraw() {
    std::vector<const QuestData*> open;
    for (const QuestData& quest : QuestManager::Singleton()->dailyQuest)
        if (quest.state == QuestData::STATE::Process || quest.state == QuestData::STATE::Complete)
            open.push_back(&quest);
    // Complete quests come first, whatever their `sort`; within each group the lower number leads.
    // Numbers 1 in process, 3 complete and 2 complete become 2, 3, 1.
    std::ranges::stable_sort(open, {}, [](const QuestData* quest) {
        return std::pair(quest->state != QuestData::STATE::Complete, quest->sort);
    });
    FillRows(questTable, "Lobby/Slot_Quest", open, [this](engine::Object* place, const QuestData* quest) {
        auto* row = place->Get<UILobbyQuestSlot>();
        row->Init(quest);
        row->SetCallback([this](UILobbyQuestSlot* slot) { OnClickQuest(slot); });
    });
    SetText(FindPart<engine::Label>(object, "Board/View/Empty"),
            engine::Format(ZKLocalization::getString("quest_none"), ServerClock::HourHere(ServerClock::NewDay)));
    // The wish is used up here, so other redraws leave the list where the player has scrolled it.
    if (std::exchange(isRefresh, false) && questScrollView) questScrollView->ToStart();
    checkKeyReward();
}

// Scrolls just far enough for the quest with this id to be in view. When no row has it, the last
// filled row is the target.
void UILobbyDailyQuestPopup::ScrollToSlot(int type) {
    if (!questTable || !questScrollView) return;
    int place = 0;
    for (const engine::Object* child : questTable->Children()) {
        const auto* row = child->Get<UILobbyQuestSlot>();
        // The search ends at the first child that is hidden or has no quest.
        if (!child->Visible() || !row || !row->quest) break;
        ++place;
        if (row->quest->id == type) break;
    }
    constexpr float pitch = 113;  // from row to row
    // The lower edge of the row less the height of the window. With a window of 400, row 5 gives
    // 565 - 400 = 165, while row 2 gives -174, which becomes 0 below, as it is in view already.
    const float way = pitch * static_cast<float>(place) - questScrollView->window.y;
    questScrollView->Spring(listStart + engine::Vector3{0, std::max(way, 0.0f), 0}, 30);
}

// Rewards and ways ---------------------------------------------------------------------------------------------------

void UILobbyDailyQuestPopup::OnClickQuest(UILobbyQuestSlot* slot) {
    if (slot->quest->state != QuestData::STATE::Complete) return GoToCompleteQuest(slot->quest->id);
    LobbyManager::Run(Claim(*slot->quest));
}

// The quest is taken by value: the task outlives the tap, and the row or the list may have changed
// when the answer comes.
engine::Task UILobbyDailyQuestPopup::Claim(QuestData quest) {
    const int result = co_await QuestManager::Singleton()->GetReward(quest.id);
    RefreshCollection();
    if (result == WebServerRequest::Success) setRewardPopup(quest);
}

void UILobbyDailyQuestPopup::setRewardPopup(const QuestData& quest) {
    std::vector<std::shared_ptr<ItemInfo>> items;
    const auto add = [&items](uint32_t code, int count) {
        // Amounts of zero are dropped here, so the callers below need not ask.
        if (count <= 0) return;
        auto& item = items.emplace_back(std::make_shared<ItemInfo>());
        item->type = ItemInfo::Misc;
        item->code = code;
        item->count = count;
    };
    // rtype and reward belong together by index: the kind of each reward and its amount.
    for (size_t i = 0; i < quest.reward.size(); ++i)
        add(QuestData::RewardCode(quest.rtype[i]), quest.reward[i]);
    // The claim has already raised the level, and isLevelUp counts as 1: at level 30, just
    // reached, the stones are worked out for 29. The flag must therefore still be set here.
    const int levelBefore = MyInfo::Singleton()->user->level - QuestManager::Singleton()->isLevelUp;
    // Stones take the place of experience: where Stones gives any, no experience is shown.
    if (const int stones = quest.Stones(levelBefore))
        add(ItemInfo::EnchantStone, stones);
    else
        add(ItemInfo::Experience, quest.exp);
    add(ItemInfo::Key, quest.keys);
    const auto close = [popup = engine::Ref<UILobbyDailyQuestPopup>(this)] {
        if (popup) popup->OnClickRewardClose();
    };
    if (LobbyManager* lobby = LobbyManager::Singleton()) lobby->ShowRewardPopup(items, close);
    Init(true);
}

void UILobbyDailyQuestPopup::OnClickRewardClose() {
    if (TutorialManager::isPlayTutorial()) TutorialManager::Singleton()->CloseResultPopup();
    // Cleared as it is read, so one gained level opens the level popup once, after the rewards
    // have been seen.
    if (std::exchange(QuestManager::Singleton()->isLevelUp, false)) UILevelUpPopup::Open();
}

Way UILobbyDailyQuestPopup::WayOf(int type) {
    // The number is the quest's id, as OnClickQuest passes it on. An id that is not listed leads
    // nowhere.
    switch (type) {
        case QuestData::CampaignNormal:
            return Way::Campaign;
        case QuestData::CampaignElite:
            return Way::CampaignElite;
        case QuestData::ChampLevelUp:
        case QuestData::ItemLevelUp:
        case QuestData::ItemMagic:
            return Way::Champions;
        case QuestData::Gachar:
            return Way::Gachar;
        case QuestData::Expedition:
            return Way::Expedition;
        case QuestData::NormalMatchArena:
        case QuestData::RankMatchArena:
        case QuestData::NormalMatchBridge:
        case QuestData::RankMatchBridge:
        case QuestData::FirstVictory:
            return Way::QuickMatch;
        case QuestData::Challenge:
            return Way::Challenge;
        case QuestData::CoinCharge:
            return Way::Coins;
        case QuestData::ItemExtract:
            return Way::Workshop;
        case QuestData::Arena:
            return Way::Arena;
        default:
            return Way::None;
    }
}

void UILobbyDailyQuestPopup::GoToCompleteQuest(int type) {
    OnClickClose();  // where no way leads on, the main panel is there again
    Go(WayOf(type));
}

// Chests -------------------------------------------------------------------------------------------------------------

void UILobbyDailyQuestPopup::Show(const Chest& chest, Lid lid) {
    // A waiting chest has the effect, a usable button and a moving icon; an opened one has its
    // mark; a locked one has none of these.
    ShowPart(chest.Effect, lid == Lid::Waiting);
    ShowPart(chest.RewardOK, lid == Lid::Opened);
    if (chest.RewardBtn) chest.RewardBtn->usable = lid == Lid::Waiting;
    // Leaves the movement alone when it already is as wanted, so a redraw does not start it again
    // from the beginning.
    if (!chest.call || chest.call->Running() == (lid == Lid::Waiting)) return;
    if (lid == Lid::Waiting) return chest.call->Play();
    chest.call->Stop();
    // Stopping can leave the icon at a size in between, so it is set back to full.
    chest.call->object->SetLocalScale(engine::Vector3{1, 1, 1});
}

void UILobbyDailyQuestPopup::checkKeyReward() {
    const MyInfo& me = *MyInfo::Singleton();
    for (size_t i = 0; i < chests.size(); ++i) {
        // Both arrays go by the same index, so the prices must stand in the order of the chests in
        // the layout.
        const Prices::Chest& chest = Prices::chests[i];
        Show(chests[i], chest.IsWaiting(me.mkey, me.mkrewad) ? Lid::Waiting
                        : chest.IsOpened(me.mkrewad)         ? Lid::Opened
                                                             : Lid::Locked);
    }
    SetText(currentKey, engine::ToText(me.mkey));
    constexpr int longest = 300;
    // Three units for each key: 40 keys give 120, 100 fill the bar at 300, and more are cut off
    // there.
    const int length = 3 * me.mkey;
    if (barB) {
        barB->size = {18, static_cast<float>(std::min(length, longest))};
        barB->object->SetVisible(length > 0);
    }
    // The mark's zero is the middle of the bar: no keys put it at -150, 40 at -30 and 100 at 150.
    if (barS) barS->SetLocalPosition({0, static_cast<float>(std::min(length, longest) - longest / 2), 0});
}

void UILobbyDailyQuestPopup::OpenChest(size_t place) {
    // Shown as opened before the server has answered, which also makes the button unusable and so
    // stops a second tap.
    Show(chests[place], Lid::Opened);  // a refusal closes it again
    LobbyManager::Run(TakeChest(place));
}

engine::Task UILobbyDailyQuestPopup::TakeChest(size_t place) {
    const int result = co_await Locked(Web().QuestKeyReward(Prices::chests[place].bit));
    // Sets the chests again from the account's own numbers, whatever the answer; this undoes the
    // early opening after a refusal.
    Refresh();
    if (result != WebServerRequest::Success) co_return;
    auto coins = std::make_shared<ItemInfo>();
    coins->type = ItemInfo::Misc;
    coins->code = ItemInfo::Coin;
    // The amount shown comes from the price table, not from the server's answer.
    coins->count = Prices::chests[place].coins;
    LobbyManager::Singleton()->ShowRewardPopup(coins, nullptr);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyDailyQuestPopup() {
    using Popup = UILobbyDailyQuestPopup;
    // No fields are described, since Loaded finds the parts by their paths.
    engine::Describe<Popup>("UILobbyDailyQuestPopup")
        .Base<UILobbyPopup>()
        .Operations<&Popup::OnClickReward40, &Popup::OnClickReward70, &Popup::OnClickReward100>();
}
