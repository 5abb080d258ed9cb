/*
 * Shows the running events as tabs and, for the chosen tab, either a list of goals or a picture
 * with a button. News from EventState reaches UpdateData, which settles which tabs are offered and
 * picks one through Select. Select stores curTab and asks for a redraw, and Redraw then fills one
 * of the two panels by that number. The tab number doubles as the event's id throughout, so tabs,
 * texts and pictures are all found by it. Claims and purchases run as tasks that can outlast the
 * state they began with.
 */
#include "lobby/days/UILobbyEventPopup.h"

#include <algorithm>
#include <utility>

#include "account/MyInfo.h"
#include "account/ProductManager.h"
#include "account/states/EventStates.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/draw/Atlas.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/days/UILobbyEventSlot.h"
#include "lobby/shop/StorePurchase.h"
#include "net/Web.h"
#include "tutorial/TutorialManager.h"
#include "ui/MessageBox.h"

using engine::ToText;

static constexpr int TabGroup = 7;
static constexpr uint32_t PowerPackage = ProductData::PowerPackage;

static EventState& Events() {
    return *EventState::Singleton();
}
// An event runs as long as getEvent finds it; Frame takes those that have ended out of the list.
static bool Runs(int event) {
    return Events().getEvent(event) != nullptr;
}
static bool HasPackage() {
    return MyInfo::Singleton()->promotion & ProductData::BoughtBit(PowerPackage);
}

// Gives month and day without the year, such as "03/05 - 03/12".
static std::string Days(const EventData& event) {
    constexpr std::string_view day = "MM/dd";
    return event.startTime.ToText(day) + " - " + event.endTime.ToText(day);
}

void UILobbyEventPopup::Loaded() {
    const engine::Object* board = FindPart(object, "Board");
    tabTable = FindPart(board, "Tabs/Table");
    // Each toggle is named after its number, and OnChangeTab turns that name back into the tab. A
    // tab missing from the layout stays null, so later uses test for it.
    for (size_t i = 0; i < tabs.size(); ++i)
        tabs[i] = FindPart<engine::Toggle>(tabTable, ToText(i));
    vipPanel = FindPart(board, "VIP");
    eventTable = FindPart(vipPanel, "View/Table");
    eventPanel = FindPart(board, "Event");
    Events().UpdateData.Listen(this, &UILobbyEventPopup::UpdateData);
    Events().Refresh.Listen(this, &UILobbyEventPopup::Refresh);
}

// Clearing `first` keeps Pop from opening the popup again, and clearing `isChosen` lets UpdateData
// pick the tab. What is already known is drawn before the list is asked for, so the popup need not
// wait for the answer.
void UILobbyEventPopup::Open() {
    first = isChosen = false;
    curTab = -1;  // another one than before, whichever it is
    UILobbyPopup::Open();
    UpdateData();  // as far as known
    Locked(Web().UserEventList());
}

void UILobbyEventPopup::Pop() {
    // These returns leave `first` as it is, so a call refused because of the tutorial or a level
    // of 2 or less can still succeed later.
    if (!first || TutorialManager::isPlayTutorial() || MyInfo::Singleton()->user->level <= 2) return;
    Open();
}

void UILobbyEventPopup::Frame() {
    const engine::Date now = engine::Date::Now();
    // erase_if returns how many events it removed, so the tabs are worked out anew just on the
    // frame in which one ends. If that was the tab in view, UpdateData moves on to another.
    if (std::erase_if(Events().EventList, [now](const auto& event) { return event->endTime <= now; })) UpdateData();
    UILobbyPopup::Frame();
}

// Tabs ---------------------------------------------------------------------------------------------------------------

/// Not every tab is about an event of its own: the champion shop is always open, and first purchases are doubled as
/// long as nothing better runs.
bool UILobbyEventPopup::IsOffered(int tab) {
    if (tab == 0) return true;
    if (tab != EventData::DoubleRuby) return Runs(tab);
    // Each bit of the mask must be set: with a mask of 0111, a promotion of 0101 still leaves one
    // pack to buy, so the doubling stays on offer.
    const bool isEachBought = (MyInfo::Singleton()->promotion & ProductData::RubyPacks) == ProductData::RubyPacks;
    return !isEachBought && !Runs(EventData::OnePlueOne) && !Runs(EventData::SummonTicket);
}

// Sets one flag for all events together, true as soon as a single goal is reached. It is static
// and touches no part of the popup, so it works from the account's state alone.
void UILobbyEventPopup::CountRewards() {
    Events().isCheck = std::ranges::any_of(Events().EventList, [](const auto& event) {
        return std::ranges::any_of(event->rewardList, [](const auto& goal) { return Events().IsReached(goal); });
    });
}

void UILobbyEventPopup::UpdateData() {
    CountRewards();
    for (size_t i = 0; i < tabs.size(); ++i)
        if (tabs[i]) tabs[i]->object->SetVisible(IsOffered(static_cast<int>(i)));
    // Hiding or showing tabs changes which ones need room, so the row has to be laid out again.
    if (auto* order = tabTable ? tabTable->Get<engine::List>() : nullptr) order->AskLayOut();
    const int best = IsOffered(EventData::UseRuby) ? int{EventData::UseRuby} : 0;
    // A tab picked by the player is kept while it is still offered. Otherwise the choice falls to
    // UseRuby or to tab 0, which IsOffered accepts in any case, so there is a valid tab even with
    // no event running. After Open, `isChosen` is false and the -1 in curTab is not looked at.
    Select(isChosen && IsOffered(curTab) ? curTab : best);
}

// Expects a tab from 0 to Max - 1, since it indexes the array unchecked; both callers see to that.
void UILobbyEventPopup::Select(int tab) {
    if (auto* toggle = tabs[static_cast<size_t>(tab)].Get()) toggle->SetQuiet(true);
    auto* goals = eventTable ? eventTable->Get<engine::ScrollList>() : nullptr;
    // The exchange comes first in the condition so that curTab is stored even without a list.
    // Going from -1 to 3 scrolls to the start, while selecting 3 again, as after a new event list,
    // leaves the player's place alone.
    if (std::exchange(curTab, tab) != tab && goals) goals->ToStart();
    Refresh();
}

void UILobbyEventPopup::OnChangeTab() {
    const auto* active = engine::Toggle::ActiveOf(TabGroup);
    // With no active toggle the current tab stands in, and the range check below stops a name that
    // gives no valid index.
    const int tab = active ? engine::IntOr(active->object->name) : curTab;
    isChosen = true;
    if (tab >= 0 && tab < EventData::Max) Select(tab);
}

void UILobbyEventPopup::Redraw() {
    CountRewards();
    // With the popup open, all running events count as seen, not just the one whose tab is in
    // front.
    for (const auto& event : Events().EventList)
        if (IsOpen()) MyInfo::Singleton()->seenEvents.insert(event->id);
    for (size_t i = 0; i < tabs.size(); ++i) {
        const auto event = Events().getEvent(static_cast<int>(i));
        const auto isReached = [](const auto& goal) { return Events().IsReached(goal); };
        if (tabs[i])
            ShowPart(tabs[i]->object->Find("Badge"), event && std::ranges::any_of(event->rewardList, isReached));
    }
    // This relies on the order of the ids in EventData: those from FirstPay to VipSet have goals,
    // the rest a picture. A new id placed between them would get the list.
    const bool hasGoals = curTab >= EventData::FirstPay && curTab <= EventData::VipSet;
    ShowPart(vipPanel, hasGoals);
    ShowPart(eventPanel, !hasGoals);
    hasGoals ? InitVip() : InitPicture();
}

// An event with goals ------------------------------------------------------------------------------------------------

void UILobbyEventPopup::InitVip() {
    // May be null, as the event can end while its tab is chosen; the list is then empty, the title
    // says so and the date is cleared.
    const auto event = Events().getEvent(curTab);
    FillRows(eventTable, "Lobby/Slot_Event", event ? event->rewardList : std::vector<RewardData>(),
             [this](engine::Object* place, const RewardData& goal) {
                 // The row keeps its own copy of the goal and hands that back on a click, so
                 // OnClickReward looks the event up again.
                 auto* row = place->Get<UILobbyEventSlot>();
                 row->Init(goal);
                 row->SetCallback([this](const RewardData& data) { OnClickReward(data); });
             });
    const bool isVip = curTab == EventData::VipSet;
    const std::string number = ToText(curTab);
    SetText(FindPart<engine::Label>(vipPanel, "EventTitle"),
            ZKLocalization::getString(event ? "EventTitle" + number : "EventEmpty"));
    auto *date = FindPart<engine::Label>(vipPanel, "EventDate"), *stat = FindPart<engine::Label>(vipPanel, "EventStat");
    SetText(date, event ? Days(*event) : "");
    const std::string progress = event ? ToText(EventState::Progress(*event), "N0") : "";
    // A VIP's progress is a level and goes into its own part below, so this line stays empty for
    // VipSet.
    SetText(stat, event && !isVip ? engine::Format(ZKLocalization::getString("EventData" + number), progress) : "");
    ShowPart(FindPart(vipPanel, "RubyIcon"), event && !isVip && curTab != EventData::PayTotal);
    if (engine::Object* level = FindPart(vipPanel, "VIPStat")) {
        level->SetVisible(event && isVip);
        SetText(FindPart<engine::Label>(level, "Label"), progress);
    }
}

// A goal already taken or an event that has ended is passed over silently, while a goal not yet
// reached gets a message. The rubies are checked last, before anything is sent.
void UILobbyEventPopup::OnClickReward(const RewardData& data) {
    const auto event = Events().getEvent(data.id);
    if (data.reward || !event) return;
    if (!Events().IsReached(data))
        return MessageBox::Create("EventMessageTitle", "EventMessageNoCondition", "", MessageBox::MB_OK);
    if (MyInfo::Singleton()->checkRuby(data.rubyCost)) LobbyManager::Run(Claim(data));
}

// The goal is taken by value because the task is suspended while the server answers, and the row
// that held the original may be filled anew by then.
engine::Task UILobbyEventPopup::Claim(RewardData claimed) {
    const int result = co_await Locked(Web().UserEventReward(claimed.id, claimed.goal));
    Refresh();
    if (result != WebServerRequest::Success) co_return;
    // The event is looked up again after the wait, since Frame may have removed it. The goal is
    // found by its number, as the claimed copy is not the entry in the list.
    if (const auto event = Events().getEvent(claimed.id)) {
        const auto goal = std::ranges::find(event->rewardList, claimed.goal, &RewardData::goal);
        if (goal != event->rewardList.end()) goal->reward = true;
    }
    const bool isVip = claimed.id == EventData::VipSet;
    MessageBox::Create("EventMessageTitle", isVip ? "EventMessageInfoVip" : "EventMessageInfoNormal", "",
                       MessageBox::MB_OK);
}

// An event with a picture --------------------------------------------------------------------------------------------

namespace {

/// Where the picture's button leads.
struct EventWay {
    const char* text;
    // Null where the tab leads nowhere; OnClickGoShop tests for it.
    void (LobbyManager::*open)();
};

}  // namespace

// PowerPackage has no case here because its button buys instead of leading on; InitPicture and
// OnClickGoShop handle it before asking for a way.
static EventWay WayOf(int tab) {
    switch (tab) {
        case 0:
        case EventData::NewChamp:
            return {"event_champshop", &LobbyManager::OnClickShopChamp};
        case EventData::DoubleRuby:
        case EventData::NewCommutation:
        case EventData::OnePlueOne:
        case EventData::SummonTicket:
            return {"event_rubyshop", &LobbyManager::OnClickShopRuby};
        case EventData::SkinNChamp:
        case EventData::ChristmasSkin:
            return {"lobby_champions", &LobbyManager::LeftMenuChampClick};
        default:
            return {"", nullptr};
    }
}

void UILobbyEventPopup::InitPicture() {
    const auto event = Events().getEvent(curTab);
    constexpr int skinsAtAnyTime = 80;
    const int number = curTab == EventData::SkinNChamp && !event ? skinsAtAnyTime : curTab;
    // The picture in the player's language is preferred, with the English one as fallback: tab 5
    // tries "Etc/UI_event_5" plus the locale, then "Etc/UI_event_5-EN".
    const std::string path = "Etc/UI_event_" + ToText(number), own = path + ZKLocalization::LocaleString();
    if (auto* picture = FindPart<engine::Picture>(eventPanel, "Event"))
        picture->picture = engine::Atlas::FindPicture(own) ? own : path + "-EN";
    SetText(FindPart<engine::Label>(eventPanel, "Name"), ZKLocalization::getString("event_name" + ToText(curTab)));
    SetText(FindPart<engine::Label>(eventPanel, "Text"), ZKLocalization::getString("event_text" + ToText(curTab)));
    SetText(FindPart<engine::Label>(eventPanel, "Event/Date"),
            event ? ZKLocalization::getString("EventTime") + ": " + Days(*event) : "");
    auto* button = FindPart<engine::Button>(eventPanel, "Go");
    if (!button) return;
    const bool isPackage = curTab == EventData::PowerPackage;
    // The package can be bought once, so its button goes dead afterwards and its label changes
    // too. Buttons of other tabs stay usable.
    button->usable = !isPackage || !HasPackage();
    const char* word = !isPackage ? WayOf(curTab).text : HasPackage() ? "EventRewardOverVIP" : "event_buy";
    SetText(FindPart<engine::Label>(button->object, "Label"), ZKLocalization::getString(word));
}

// A free function without a pointer to the popup, so nothing here depends on the popup still being
// open when the purchase ends.
static engine::Task BuyPackage() {
    const int yes = co_await MessageBox::Ask("EventSupreme0", "EventSupreme1", "", MessageBox::MB_OK);
    if (yes != 1 || MessageBox::IsLock()) co_return;
    const int result = co_await StorePurchase::Buy(PowerPackage);
    if (!PurchaseSucceeded(result)) co_return;
    MessageBox::Create("EventRewardOverVIP", "EventSupreme2", "", MessageBox::MB_OK);
    // Reaches the popup through the listener set in Loaded, so that the button is drawn from the
    // new state of the promotion.
    Events().Refresh();
}

void UILobbyEventPopup::OnClickGoShop() {
    if (curTab == EventData::PowerPackage) {
        if (!HasPackage()) LobbyManager::Run(BuyPackage());
        return;
    }
    // The popup closes before the next panel opens. curTab is read after that, so closing must not
    // reset it.
    OnClickClose();
    LobbyManager* lobby = LobbyManager::Singleton();
    const auto open = WayOf(curTab).open;
    if (lobby && open) (lobby->*open)();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyEventPopup() {
    engine::Describe<UILobbyEventPopup>("UILobbyEventPopup")
        .Base<UILobbyPopup>()
        .Operations<&UILobbyEventPopup::OnChangeTab, &UILobbyEventPopup::OnClickGoShop>();
}
