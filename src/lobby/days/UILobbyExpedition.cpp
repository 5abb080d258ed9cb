/*
 * Runs the expeditions: a player sends one out to an area, waits, and fetches the reward, sooner
 * if an advert is watched. Redraw fills in amounts and hours, which here depend on the VIP level,
 * while Frame derives each card's state from MyInfo and keeps the countdown moving. Clicks start
 * tasks that ask the player or play the advert and then send a request. Those tasks leave the
 * cards alone, because the next frame reads the account again.
 */
#include "lobby/days/UILobbyExpedition.h"

#include <cmath>
#include <numbers>
#include <utility>

#include "account/AdmobManager.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "account/states/EventStates.h"
#include "data/ZKLocalization.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "net/Web.h"
#include "ui/MessageBox.h"

using engine::Format;
using engine::ToText;

void UILobbyExpedition::Loaded() {
    HelpPopup = FindPart(object, "Help");
    for (int i = 0; i < Areas; ++i) {
        // Cards are numbered from 1 in the layout, the array from 0: areas[0] belongs to "Area1".
        const engine::Object* card = FindPart(object, "Area" + ToText(i + 1));
        areas[static_cast<size_t>(i)] = {.StartButton = FindPart(card, "Start"),
                                         .SearchBar = FindPart(card, "Round/Search"),
                                         .Explorer = FindPart(card, "Explorer"),
                                         .Elsewhere = FindPart(card, "Elsewhere"),
                                         .Reward = FindPart(card, "Reward"),
                                         .CompleteButton = FindPart(card, "Complete"),
                                         .CompleteByADButton = FindPart(card, "Advert"),
                                         .StateLabel = FindPart<engine::Label>(card, "State"),
                                         .AdvertLabel = FindPart<engine::Label>(card, "Advert/Label")};
    }
}

bool UILobbyExpedition::ClosePanel(bool all) {
    // Must be read before the help is hidden, for the result says whether this call had a help
    // window to close. With `all` it is false in any case.
    const bool isOpen = Entrance::IsThere(HelpPopup);
    Entrance::Show(HelpPopup, false);
    return isOpen && !all;
}

// What is shown ------------------------------------------------------------------------------------------------------

void UILobbyExpedition::Redraw() {
    const MyInfo& me = *MyInfo::Singleton();
    for (int i = 0; i < Areas; ++i) {
        const engine::Object* card = FindPart(object, "Area" + ToText(i + 1));
        const engine::Object* box = FindPart(card, "RewardInfo");
        // An area without rubies hides the number here and on the complete button, rather than
        // showing a 0.
        const int rubies = MyInfo::expeditionRuby(i);
        ShowPart(FindPart(box, "Ruby"), rubies != 0);
        SetText(FindPart<engine::Label>(box, "Ruby"), ToText(rubies));
        SetText(FindPart<engine::Label>(box, "Gold"), ToText(MyInfo::expeditionCoin(i), "N0"));
        SetText(FindPart<engine::Label>(box, "VIP"),
                Format(ZKLocalization::getString("Expedition8"), me.vip, me.getVipBenefit(MyInfo::Expedition)));
        SetText(FindPart<engine::Label>(card, "Hours"),
                Format(ZKLocalization::getString("expedition_hours"), Prices::ExpeditionHours[i]));
        SetText(FindPart<engine::Label>(card, "Complete/Ruby"), ToText(rubies));
        ShowPart(FindPart(card, "Complete/Ruby"), rubies != 0);
        // The button shows the gold with the VIP's share included, whereas the box above shows the
        // plain amount next to the benefit.
        SetText(FindPart<engine::Label>(card, "Complete/Coin"), ToText(me.expeditionCoinWithVIP(i), "N0"));
    }
}

void UILobbyExpedition::Frame() {
    const int vip = MyInfo::Singleton()->vip;
    // The amounts depend on the VIP level, so a change of it is noticed here and drawn once; the
    // exchange stores the new level at the same time.
    if (std::exchange(shownVip, vip) != vip) Refresh();
    UILobbyPanel::Frame();
    // fmod keeps the angle below 360, so it does not grow and lose precision: 300 with a frame
    // time of 0.5 makes 390, which becomes 30.
    angle = std::fmod(angle + 180 * engine::Clock::FrameTime(), 360.0f);
    for (int i = 0; i < Areas; ++i)
        ShowArea(i);
}

/// The account alone says how things stand, so that every answer shows at once.
void UILobbyExpedition::ShowArea(int index) {
    const MyInfo& me = *MyInfo::Singleton();
    const Area& area = areas[static_cast<size_t>(index)];
    // `expedition` holds the area's number from 1, and 0 when nobody is out. With 2, index 1 is
    // here, out until checkExpedition says otherwise and then back, while the other cards show
    // Elsewhere. No card offers a start until it is 0 again.
    const bool isHere = me.expedition == index + 1, isBack = isHere && me.checkExpedition(), isOut = isHere && !isBack;
    ShowPart(area.StartButton, me.expedition == 0);
    for (const auto& part : {area.SearchBar, area.CompleteByADButton})
        ShowPart(part, isOut);
    for (const auto& part : {area.Explorer, area.Reward, area.CompleteButton})
        ShowPart(part, isBack);
    ShowPart(area.Elsewhere, me.expedition != 0 && !isHere);
    // The label is cleared in the other states so that the last countdown does not stay on the
    // card.
    isOut ? ShowWay(area) : SetText(area.StateLabel, "");
}

void UILobbyExpedition::ShowWay(const Area& area) {
    constexpr engine::Color red{1, 0.541f, 0.478f, 1}, white{1, 1, 1, 1};
    constexpr float radius = 30, degree = std::numbers::pi_v<float> / 180;
    const MyInfo& me = *MyInfo::Singleton();
    const engine::Date now = engine::Date::Now();
    // Two separate times: when the expedition is home, and when the next advert may be watched.
    // ShowArea calls this just while the expedition is out.
    const engine::TimeSpan home = me.expeditionTime - now, advert = me.expeditionADTime - now;
    if (area.SearchBar)
        area.SearchBar->SetLocalPosition(
            {radius * std::sin(angle * degree) + 16, radius * std::sin((angle + 90) * degree) + 26, 0});
    SetText(area.StateLabel, Format("{0:00}:{1:00}:{2:00}", home.Hours(), home.Minutes(), home.Seconds()));
    // An advert time already past gives a negative span, which counts as ready.
    const bool isWaiting = advert > engine::TimeSpan();
    if (auto* button = area.CompleteByADButton ? area.CompleteByADButton->Get<engine::Button>() : nullptr)
        button->usable = !isWaiting;
    if (!area.AdvertLabel) return;
    area.AdvertLabel->color = isWaiting ? red : white;
    area.AdvertLabel->text = isWaiting
                                 ? Format(ZKLocalization::getString("ExpeditionADWait"),
                                          static_cast<int>(advert.TotalHours()), advert.Minutes(), advert.Seconds())
                                 : ZKLocalization::getString("ExpeditionAD");
}

// Out and home -------------------------------------------------------------------------------------------------------

void UILobbyExpedition::OnClickArea(int area) {
    // One handler serves both buttons: with an expedition under way the click fetches it,
    // otherwise it sends one out.
    MyInfo::Singleton()->expedition != 0 ? ExpeditionComplete(area) : ExpenditionConfirm(area);
}

void UILobbyExpedition::ExpenditionConfirm(int area) {
    LobbyManager::Run(ExpeditionStart(area));
}

engine::Task UILobbyExpedition::ExpeditionStart(int area) {
    const int yes = co_await MessageBox::Ask("Expendition6", "Expendition7", "", MessageBox::MB_OK, "Expedition1");
    // Any answer but 1 ends the task without a request.
    if (yes == 1) Locked(Web().ExpeditionStart(area));
}

void UILobbyExpedition::ExpeditionComplete(int area) {
    LobbyManager::Run(Fetch(area, false));
}

void UILobbyExpedition::ExpeditionCompletByAD(int area) {
    if (MyInfo::Singleton()->expeditionADTime > engine::Date::Now()) return;  // its button counts the time down
    LobbyManager::Run(Fetch(area, true));
}

// Both ways home end here. With an advert the request waits until it has been earned; breaking it
// off leaves the expedition as it was.
engine::Task UILobbyExpedition::Fetch(int area, bool byAdvert) {
    if (byAdvert) {
        const bool isEarned = co_await AdmobManager::Singleton()->Watch("Expedition");
        if (!isEarned) co_return;
    }
    // The request is kept in a variable because awaiting it yields just the result code, while the
    // items are read from the request itself.
    const auto home = Web().ExpeditionComplete(area, byAdvert);
    const int result = co_await Locked(home);
    // A success without items opens no reward popup.
    if (result == WebServerRequest::Success && !home->items.empty())
        LobbyManager::Singleton()->ShowRewardPopup(home->items, nullptr);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyExpedition() {
    using Panel = UILobbyExpedition;
    // The operations are listed per card, so another area needs its own entries here besides a
    // larger `Areas`.
    engine::Describe<Panel>("UILobbyExpedition")
        .Base<UILobbyPanel>()
        .Operations<&Panel::OnClickArea1, &Panel::OnClickArea2, &Panel::OnClickArea3, &Panel::OnClickAD1,
                    &Panel::OnClickAD2, &Panel::OnClickAD3, &Panel::OnClickHelp>();
}
