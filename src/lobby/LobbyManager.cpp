/*
 * Runs the lobby. FirstFrame sets up the main panel, asks the server for the lists and opens a
 * first panel or leads back into a match; from then on Frame refreshes the top bar, follows the
 * game server, takes web answers and reads the back key. Screens are found by walking the objects
 * below the lobby. Much of the code turns on curPanel, which OpenPanel and OnClickHome change and
 * which the badges, locks and greetings look at. locksStandFor and eventsStandFor remember the
 * values that the last check or request was made with, so that it is repeated when they change.
 */
#include "lobby/LobbyManager.h"

#include <algorithm>
#include <functional>

#include "account/AdmobManager.h"
#include "account/GPGManager.h"
#include "account/MyInfo.h"
#include "account/QuestManager.h"
#include "account/ReviewManager.h"
#include "account/ServerClock.h"
#include "account/states/EventStates.h"
#include "account/states/ShopStates.h"
#include "account/states/SocialStates.h"
#include "data/GameInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKLocalization.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "engine/system/Input.h"
#include "engine/system/Settings.h"
#include "lobby/Fill.h"
#include "lobby/UILevelUpPopup.h"
#include "lobby/UILobbySystemOpen.h"
#include "lobby/WayBack.h"
#include "lobby/champions/UILobbyChamp.h"
#include "lobby/champions/UILobbyChampPopup.h"
#include "lobby/days/UILobbyDailyQuestPopup.h"
#include "lobby/days/UILobbyEventPopup.h"
#include "lobby/days/UILobbyLuckyPopup.h"
#include "lobby/days/UILobbySevenDaysPopup.h"
#include "lobby/modes/UILobbyArena.h"
#include "lobby/modes/UILobbyCampaignMap.h"
#include "lobby/modes/UILobbyChallengeMode.h"
#include "lobby/modes/UILobbyQuickMatch.h"
#include "lobby/shop/UILobbyGachar.h"
#include "lobby/social/UILobbyChattingPopup.h"
#include "lobby/social/UILobbyPostPopup.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/Web.h"
#include "tutorial/TutorialManager.h"
#include "tutorial/UITutorialPopup.h"
#include "ui/MessageBox.h"
#include "ui/ScreenParts.h"
#include "ui/UILobbyInfoMsg.h"
#include "ui/ZKSoundContainer.h"

using engine::ToText;
using Event = NetworkManager::GS_Event;
using Feature = UILobbySystemOpen::OpenSystem;
using Mode = GameInfo::Mode;

// Arrival ------------------------------------------------------------------------------------------------------------

void LobbyManager::FirstFrame() {
    // Without a main panel the lobby stays idle, as Frame turns back on the same test.
    if (!mainPanel) return;
    ZKSoundContainer::PlayBGM("BGM_Main");
    // Has to be set before OnLobbyMain and OpenFirstPanel below: the first does nothing unless the
    // main panel is current, and OpenPanel does nothing without a current panel.
    curPanel = mainPanel;
    ShowGameCenterIcon();
    if (chattingPopup) Entrance::Show(chattingPopup->object, true);
    if (Notice) {
        Notice->text = GameInfo::Singleton()->notice;
        Notice->SetEnabled(ZKBuildOptionDefine::market != ZKInAppPurchaseEvent::Apple);
    }
    TutorialManager::StartAt(TutorialManager::Lobby);
    AskForLists();
    ShowFestival();
    UILobbySystemOpen::Singletone()->Init();
    OnLobbyMain();
    OpenFirstPanel();
    if (ZKBuildOptionDefine::useLimitedOffers) LimitEventState::Singleton()->Enter();
    // Started before Greet, which holds back for as long as this task runs.
    if (ZKGlobalData::Singleton()->LoadRoomInfo()) wayBack = engine::Start(this, LeadBackIntoMatch());
    Greet();
}

/// What the books and their sign wear as long as champions are called from them.
void LobbyManager::ShowFestival() {
    const bool isOn = engine::Date::Now() < ServerClock::ToDevice(engine::Date(2100, 10, 28));
    ShowPart(mainPanel->object->Find("Menu6/TGEvent00"), isOn);
    if (gacharPanel) ShowPart(gacharPanel->object->Find("SelectBook/Container2/TGEvent01"), isOn);
}

void LobbyManager::AskForLists() {
    Web().PostboxList();
    Web().CheckinInfo();
    Web().UserQuestList();
    Web().UserEventList();
    // ShowBadges asks for the events again when either value differs from this pair. Noting them
    // with the request keeps it from asking a second time for the same state.
    eventsStandFor = {MyInfo::Singleton()->ruby, MyInfo::Singleton()->promotion};
    Quietly(Web().FriendList());
    Quietly(Web().FriendInviteList());
    Web().ShopChampList();
}

void LobbyManager::OpenFirstPanel() {
    GameInfo& game = *GameInfo::Singleton();
    // The tip is read and cleared before any way out, so it leads somewhere once at most, and a
    // running tutorial uses it up as well.
    const int tip = game.OpenTip();
    game.SetOpenTip(0);
    if (TutorialManager::isPlayTutorial()) return;
    if (tip == 1) return OpenPanel(gacharPanel);
    if (tip == 2) return LeftMenuChampClick();
    switch (game.mode) {
        case Mode::Campaign:
            return OpenPanel(campaignPanel);
        case Mode::Arena:
            return OpenPanel(arenaPanel);
        case Mode::Challenge:
            return OpenPanel(challengePanel);
        case Mode::NormalMatch:
        case Mode::RankMatch:
            return OpenPanel(quickMatchPanel);
        default:
            // Reached when no mode claims the arrival. The exchange marks the player as welcomed
            // at the same time, so a later arrival finds the flag set and brings the news alone.
            // Whoever comes from one of the modes above gets neither.
            isWelcomeDue = !std::exchange(MyInfo::Singleton()->isWelcomed, true);
            isNewsDue = true;
    }
}

/// Nothing is open but the main panel, and nobody is being led.
bool LobbyManager::IsAtRest() const {
    if (TutorialManager::isPlayTutorial() || UITutorialPopup::IsSystemOpen() || wayBack.Running()) return false;
    if (!mainPanel || curPanel != mainPanel || !mainPanel->IsOpen()) return false;
    if (MessageBox::Current() || UILevelUpPopup::IsOpen() || ReviewManager::Singletone()->popup) return false;
    if (Entrance::IsThere(exitPopup) || (chattingPopup && chattingPopup->IsSlidOut())) return false;
    // The chat is left out because it has its own test above: it disturbs when it is slid out, not
    // when it counts as open.
    return std::ranges::none_of(
        Popups(), [chat = chattingPopup.Get()](const UILobbyPopup* popup) { return popup != chat && popup->IsOpen(); });
}

/// What comes by itself comes one after the other: guides to what a new level has opened, then the wheel, then the
/// events.
void LobbyManager::Greet() {
    Feature opened;
    // `opened` has no value of its own and is read below only when this answers true.
    const bool isGuideDue = UILobbySystemOpen::Singletone()->CheckOpenSystem(opened);
    const bool hasNews = isNewsDue && EventState::Singleton()->HasNews();
    // Frame calls this each time, so the flags are tested first. IsAtRest walks the whole tree for
    // popups and is asked only when something is due.
    if ((!isGuideDue && !isWelcomeDue && !hasNews) || !IsAtRest()) return;
    if (isGuideDue) {
        if (UITutorialPopup* guide = UITutorialPopup::OpenPopup()) guide->StartSystemOpen(opened);
        return;
    }
    // Each flag is cleared as it is used, or the same greeting would return in the next frame.
    // When both are due, the welcome takes this call and the events wait until the lobby is at
    // rest again. Without a welcome, hasNews must have been true to get here.
    if (!std::exchange(isWelcomeDue, false)) {
        isNewsDue = false;
        if (eventPopup) eventPopup->Pop();
        return;
    }
    // Returning here leaves isFirst untouched, so the advert isn't used up by a welcome that opens
    // the wheel.
    if (MyInfo::Singleton()->spin == 0) return OnClickSpinEvent();  // no advert covers it
    AdmobManager& adverts = *AdmobManager::Singleton();
    if (std::exchange(adverts.isFirst, false)) adverts.ShowFull("first");
}

// Screens ------------------------------------------------------------------------------------------------------------

static void AddScreens(const engine::Object& place, std::vector<LobbyScreen*>& screens) {
    // The descent stops at a screen, so what lies inside it isn't listed. The result is in the
    // order of the tree, which CloseTopmost falls back on for popups of equal depth.
    for (const engine::Object* each : place.Children()) {
        if (auto* screen = each->Get<LobbyScreen>())
            screens.push_back(screen);
        else
            AddScreens(*each, screens);
    }
}

// Built anew on each call, so screens that are added or removed later need no bookkeeping.
std::vector<LobbyScreen*> LobbyManager::Screens() const {
    std::vector<LobbyScreen*> screens;
    AddScreens(*object, screens);
    return screens;
}

std::vector<UILobbyPopup*> LobbyManager::Popups() const {
    std::vector<UILobbyPopup*> popups;
    for (LobbyScreen* screen : Screens())
        if (auto* popup = engine::As<UILobbyPopup>(screen)) popups.push_back(popup);
    return popups;
}

bool LobbyManager::OpenScreen(std::string_view name) {
    engine::Object* screen = object->Find(name);
    if (!screen) return engine::Log::Warning("The lobby has no screen \"{0}\"", name), false;
    // Popups open over the current panel and leave curPanel alone, while a panel has to go through
    // OpenPanel to take its place. An object that is neither is just shown.
    if (auto* popup = screen->Get<UILobbyPopup>())
        popup->Open();
    else if (auto* panel = screen->Get<UILobbyPanel>())
        OpenPanel(panel);
    else
        Entrance::Show(screen, true);
    return true;
}

// Panels -------------------------------------------------------------------------------------------------------------

void LobbyManager::OpenPanel(UILobbyPanel* panel) {
    // Out of the champion panel the way leads to the champion list, whatever panel was asked for.
    // OnClickHome gets past this by making the main panel current before it calls here.
    if (curPanel && curPanel.Get() == champPanel.Get() && champListPanel) panel = champListPanel;
    if (!panel || !mainPanel || !curPanel) return;
    UILobbyPopup* chat = chattingPopup;
    if (curPanel == mainPanel) {
        if (panel == mainPanel.Get() && mainPanel->IsOpen()) return;
        if (chat) chat->OnClickClose();
    } else if (curPanel->ClosePanel(false)) {
        // When ClosePanel(false) answers true the change ends here: curPanel stays, and nothing
        // has been hidden or shown yet.
        return;
    }
    const bool isMain = panel == mainPanel.Get();
    // The old panel is reached through curPanel, so it is hidden before curPanel moves on.
    Entrance::Show(curPanel->object, false);
    curPanel = panel;
    for (const auto& menu : {leftMenu, rightMenu})
        Entrance::Show(menu, isMain);
    Entrance::Show(panel->object, true);
    Entrance::Show(backButton, !isMain);
    if (chat) Entrance::Show(chat->object, isMain);
    if (isMain && topMenu) ShowPart(topMenu->Find("PanelTitle"), false);
    // Works because curPanel is already the main panel by now. Other panels are opened last, once
    // they are shown and the frame around them fits.
    if (isMain) return OnLobbyMain();
    panel->Open();
}

void LobbyManager::OnClickHome() {
    if (!curPanel || curPanel == mainPanel) return;
    // Unlike in OpenPanel the answer is ignored, so the panel can't hold the player back. It is
    // also hidden here, since OpenPanel will find the main panel current and hide that one
    // instead.
    curPanel->ClosePanel(true);
    Entrance::Show(curPanel->object, false);
    curPanel = mainPanel;
    // Relies on the main panel not counting as open while another one was in front. If it did,
    // OpenPanel would return at once and the menus would stay hidden.
    OpenPanel(mainPanel);
}

void LobbyManager::OnLobbyMain() {
    if (!mainPanel || curPanel != mainPanel) return;
    UILobbySystemOpen::Singletone()->CheckLobbyLockIcon();
    ShowPart(mainPanel->object->Find("Tip"), ZKLocalization::CurrentLocale() == ZKLocalization::Korean);
    AchieveState& achieved = *AchieveState::Singleton();
    if (achieved.isTold) achieved.Refresh();  // the screen that he comes from may have completed one
}

void LobbyManager::ShowGameCenterIcon() {
    engine::Object* group = mainPanel ? mainPanel->object->Find("GameCenter") : nullptr;
    if (!group) return;
    const bool isLogin = GPGManager::Singleton()->isLogin();
    group->SetVisible(ZKBuildOptionDefine::market != ZKInAppPurchaseEvent::Test);  // there its buttons do nothing
    ShowPart(group->Find("Login"), !isLogin);
    ShowPart(group->Find("Leaderboard"), isLogin);
    ShowPart(group->Find("Achievements"), isLogin);
}

// Each frame ---------------------------------------------------------------------------------------------------------

/// A new day gives back what was used up. When the device's clock was set, each time in the account is another one.
static engine::Task TakeAccount() {
    co_await Web().UserInfo();
    // The panel is looked up after the wait, since the player may have gone to another one before
    // the answer came.
    if (UILobbyPanel* panel = LobbyManager::Singleton()->curPanel) panel->Refresh();
}

void LobbyManager::Frame() {
    if (isPause || !mainPanel) return;
    constexpr float settled = 0.3f;  // a tap that was meant for the scene before is over by then
    // The time stops growing once it has passed the limit, so the lock is lifted a single time.
    // With frames of 0.2 seconds it reads 0.2, then 0.4, and the second frame lifts it.
    if (startTime < settled && (startTime += engine::Clock::FrameTime()) >= settled) ShowPart(touchLock, false);
    ShowTopBar();
    FadeSigns();
    // Once another scene is being loaded the rest of the frame is skipped, so no web answer is
    // taken and no key is read.
    if (FollowGameServer()) return;
    WebServerResult();
    // Both are asked before the test. Written inside it, a new day would keep HasShifted from
    // being called.
    const bool isNewDay = MyInfo::Singleton()->checkResetTime(), hasShifted = ServerClock::HasShifted();
    if (isNewDay || hasShifted) {
        Run(TakeAccount());
        AskForLists();
    }
    if (curPanel == mainPanel)
        ShowBadges();
    else if (curPanel && curPanel.Get() == gacharPanel.Get())
        GacharState::Singleton()->SetAlarm();
    if (engine::Input::Down(engine::Key::Escape)) OnClickBack();
    const auto* root = object->Get<engine::Root>();
    const std::tuple now{MyInfo::Singleton()->user->level, root ? root->Width() : 0, root ? root->Height() : 0};
    // The new values are stored either way, so going from level 9 to 10 checks the locks once and
    // not again in the next frame. On another panel OnLobbyMain does nothing, but OpenPanel calls
    // it on the way back to the main one.
    if (std::exchange(locksStandFor, now) != now) OnLobbyMain();
    Greet();
}

/// A refusal is told, unless its screen has said something. Whoever waits may still put his own words in that place.
void LobbyManager::WebServerResult() {
    const int refusal = Web().TakeAnswer();
    if (refusal == WebServerRequest::Success) return;
    if (!MessageBox::Current() || MessageBox::IsHeld()) MessageBox::CreateRefusal(refusal);
}

/// One that doesn't run is a short board with its icon and the way to more.
static void ShowBoost(engine::Object* marks, engine::Label* time, engine::Button* charge, engine::TimeSpan left) {
    constexpr float running = 166, over = 88;  // units
    const bool runs = left > engine::TimeSpan();
    // Exactly zero counts as run out.
    if (time) {
        time->text = TimeLeft(left);
        // Three levels matter here: the label holds the time, its parent is hidden with it, and
        // the board around both changes its width.
        time->object->Parent()->SetVisible(runs);
        if (auto* board = time->object->Parent()->Parent()->Get<engine::Widget>())
            board->size.x = runs ? running : over;
    }
    // Mark i is lit while more than 30 * i minutes are left: 45 minutes light marks 0 and 1,
    // exactly 30 light mark 0 alone.
    for (int i = 0; marks && i < marks->ChildCount(); ++i)
        marks->Child(i)->SetVisible(left.TotalMinutes() > 30 * i);
    if (charge) charge->usable = Limits::CanBoost(left);
}

/// Beside a panel's way back the player has the room that the money leaves him. Who is more than one step from home has
/// a button that leads there at once, but in a narrow window his name needs its place.
void LobbyManager::PlaceUserInfo() {
    constexpr int widest = 398;
    auto* info = topMenu ? FindPart<engine::Widget>(topMenu, "UserInfo") : nullptr;
    const auto* root = object->Get<engine::Root>();
    if (!info || !root) return;
    // A width of 1280 leaves 674, so the name gets its full 398 and the home button may show. A
    // width of 1000 leaves 394: the button goes and the right edge moves in to 394.
    const int room = static_cast<int>(root->Width()) - 606;
    const bool isMain = curPanel == mainPanel,
               isLed = TutorialManager::isPlayTutorial() || UITutorialPopup::IsSystemOpen();
    const bool isDeep = curPanel && curPanel->IsDeep() && !isLed && room >= widest;
    ShowPart(homeButton, isDeep);
    // 132 goes with the home button, 70 with the back button alone, and 3 with the main panel,
    // where neither is shown.
    info->left.offset = isMain ? 3 : isDeep ? 132 : 70;
    info->right.offset = isMain ? 338 : std::min(widest, room);
}

/// Signs fade while a popup is open: their words would stand cut beside its board.
void LobbyManager::FadeSigns() {
    constexpr float seconds = 0.12f;
    const bool isCovered = std::ranges::any_of(
        Popups(), [chat = chattingPopup.Get()](const UILobbyPopup* popup) { return popup != chat && popup->IsOpen(); });
    const float step = engine::Clock::FrameTime() / seconds;
    // A frame of 0.03 seconds moves the value by 0.25. The clamp makes it end at exactly 0 or 1,
    // which the comparisons with 1 here and in ShowBadges depend on.
    const float before = std::exchange(signs, std::clamp(signs + (isCovered ? -step : step), 0.0f, 1.0f));
    if (before == 1 && signs == 1) return;  // they may be on their way in or out
    // `before` was less than 1 if this is reached, so the locks are checked once for each time the
    // signs come back.
    if (signs == 1) OnLobbyMain();
    // The menus may be missing, but mainPanel needs no test, as Frame returns early without it.
    for (engine::Object* each : {leftMenu.Get(), rightMenu.Get(), mainPanel->object})
        if (each) engine::SetAlpha(each, signs);
    if (energyTime) energyTime->color.a = signs;
}

void LobbyManager::ShowTopBar() {
    MyInfo& me = *MyInfo::Singleton();
    PlaceUserInfo();
    if (userName) {
        userName->codes = false;
        userName->text = "Lv." + ToText(me.user->level) + " " + me.user->nickname;
    }
    if (userIcon) userIcon->sprite = ToText(me.user->icon);
    if (expBar) expBar->SetQuiet(me.nexp ? static_cast<float>(me.exp) / static_cast<float>(me.nexp) : 1);
    // Widened before it is multiplied: 30,000,000 * 100 wouldn't fit in 32 bits. The division
    // rounds down, so 599 of 600 reads 99%. When nexp is 0 there is nothing to divide by, and the
    // bar is full beside "Max".
    SetText(expPercent, me.nexp ? ToText(static_cast<int64_t>(me.exp) * 100 / me.nexp) + "%" : "Max");
    // Coins, rubies and energy keep what they last showed until the wheel is unlocked; the rest of
    // the bar goes on changing.
    if (!luckyPopup || !luckyPopup->isLock) {  // a turning wheel doesn't give away what it brings
        if (coin) coin->Set(me.coin);
        if (ruby) ruby->Set(me.ruby);
        SetText(energy, ToText(me.energy) + "/" + ToText(me.energyMax));
    }
    SetText(energyTime, me.checkEnergyTime());
    SetText(vipLevel, ToText(me.vip));
    ShowBoost(ExpBoost, ExpBoostTime, ExpBoostCharge, me.checkExpBoost());
    ShowBoost(CoinBoost, CoinBoostTime, CoinBoostCharge, me.checkCoinBoost());
    ShowPart(IconPostbox, UILobbyPostPopup::checkNewPost());  // the way from a match ends at a panel
}

void LobbyManager::ShowBadges() {
    const MyInfo& me = *MyInfo::Singleton();
    const auto isOpen = [](Feature feature) { return UILobbySystemOpen::IsOpen(feature); };
    QuestManager& quests = *QuestManager::Singleton();
    if (!dailyQuestPopup || !dailyQuestPopup->IsOpen()) quests.Check();
    const std::pair paid{me.ruby, me.promotion};  // with gifts for rubies that are bought or spent
    // The order of the two tests matters. While the signs are faded the exchange doesn't run, so a
    // purchase made in a popup still differs from the stored pair when they are fully back, and
    // one request then goes out for it.
    if (signs == 1 && std::exchange(eventsStandFor, paid) != paid) Quietly(Web().UserEventList());
    const AchieveState& achieved = *AchieveState::Singleton();
    ShowPart(IconQuest, quests.isComplited);
    ShowPart(IconCheckin, !MonthlyState::Singleton()->isCheck && isOpen(Feature::Attendance));
    if (rightMenu) ShowPart(rightMenu->Find("TabButton7"), ShopState::Singleton()->check());
    ShowPart(IconAchieve, achieved.isCheck && achieved.rewardCheck >= 1 && isOpen(Feature::Achievement));
    ShowPart(IconEvent, EventState::Singleton()->isCheck);
    ShowPart(IconGachar, GacharState::Singleton()->isFree());
    ShowPart(IconSevenDays,
             me.ischeckin == 0 && me.checkin7 < UILobbySevenDaysPopup::Days && isOpen(Feature::Attendance7));
    ShowPart(IconGoblin, me.goblin == 1);
    ShowPart(IconExpedition, me.checkExpedition());
}

bool LobbyManager::FollowGameServer() {
    NetworkManager& network = *NetworkManager::Singleton();
    if (network.isEvent(Event::ReJoinFail)) {
        // Read before DeleteRoomInfo, since afterwards the setting could no longer tell a match
        // from a friend's room.
        const bool wasMatch = engine::Settings::Has(ZKGlobalData::PREFKEY_GAMEROOM);  // else a friend's room
        ZKGlobalData::Singleton()->DeleteRoomInfo();
        MessageBox::Create("Notice", wasMatch ? "msg21" : "room_shut", "", MessageBox::MB_OK);
    }
    // A failed return doesn't end the function, so a room or a start that is announced in the same
    // frame is still followed.
    if (network.isEvent(Event::EnterRoom) || network.isEvent(Event::Countdown)) return LoadMatchRoom(), true;
    if (!network.isEvent(Event::StartLoading)) return false;
    engine::LoadScene("Loading");
    return true;
}

void LobbyManager::LoadMatchRoom() {
    MessageBox::ShiftRight(false);
    ChattingState::Singleton()->Matching(false);
    engine::LoadScene("MatchRoom");
}

// Back key -----------------------------------------------------------------------------------------------------------

void LobbyManager::OnClickBack() {
    // Each step returns, so one press does one thing: it closes the exit question, else the
    // topmost popup, else leaves the panel, and on the bare main panel it brings up the exit
    // question. While the player is being led the key does nothing.
    if (TutorialManager::isPlayTutorial() || UITutorialPopup::IsSystemOpen()) return;
    if (exitPopup && Entrance::IsThere(exitPopup)) return OnClickCloseExitPopup();
    if (CloseTopmost()) return;
    // OpenPanel first asks the current panel to close, so the press may end there without reaching
    // the main panel.
    if (curPanel && curPanel != mainPanel) return OpenPanel(mainPanel);
    Entrance::Show(exitPopup, true);
}

/// The depths in the layouts say what covers what.
bool LobbyManager::CloseTopmost() {
    // These come before the popups whatever their depths are, and the first one that takes the key
    // ends the search.
    if (MessageBox::OnClickBack() || ReviewManager::Singletone()->OnClickBack() || UILevelUpPopup::OnClickBack())
        return true;
    std::vector<UILobbyPopup*> popups = Popups();
    // Greatest depth first: depths of 5, 20 and 10 are asked as 20, 10, 5. Popups of equal depth
    // keep the order of the tree.
    std::ranges::stable_sort(popups, std::greater(), &UILobbyPopup::Depth);
    // Stops at the first popup that answers true. One that answers false passes the key on to the
    // next below it.
    return std::ranges::any_of(popups, &UILobbyPopup::OnClickBack);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterLobbyManager() {
    using L = LobbyManager;
    // Layouts reach the lobby by these names, as in the click of a button on
    // "LobbyManager.OpenScreen". A field that a layout fills or an operation that a button calls
    // has to be listed here; curPanel is not, because the code sets it.
    engine::Describe<L>("LobbyManager")
        .Fields<&L::topMenu, &L::leftMenu, &L::rightMenu, &L::mainPanel, &L::infoMsg, &L::backButton, &L::homeButton,
                &L::exitPopup, &L::touchLock, &L::UpgradeEffect, &L::energy, &L::energyTime, &L::userName, &L::vipLevel,
                &L::expPercent, &L::Notice, &L::coin, &L::ruby, &L::userIcon, &L::expBar>()
        .Fields<&L::IconCheckin, &L::IconEvent, &L::IconAchieve, &L::IconQuest, &L::IconGachar, &L::IconPostbox,
                &L::IconSevenDays, &L::IconExpedition, &L::IconGoblin, &L::ExpBoost, &L::CoinBoost, &L::ExpBoostTime,
                &L::CoinBoostTime, &L::ExpBoostCharge, &L::CoinBoostCharge>()
        .Operations<&L::OpenScreen, &L::OnClickBack, &L::OnLobbyMain, &L::OnClickHome, &L::LeftMenuGacharClick,
                    &L::LeftMenuChampClick, &L::LeftMenuItemClick, &L::LeftMenuBlacksmithClick,
                    &L::LeftMenuExpeditionClick, &L::LeftMenuShopClick, &L::RightMenuShopClick, &L::OnClickQuickMatch,
                    &L::OnClickModeSelectCampaign, &L::OnClickModeSelectChallenge, &L::OnClickDungeon,
                    &L::OnClickModeSelectArena, &L::OnClickRanking, &L::OnClickMaster, &L::OnClickTip, &L::OnClickVip>()
        .Operations<&L::OnClickShopRuby, &L::OnClickShopCoin, &L::OnClickShopChamp, &L::OnClickMysteriousShop,
                    &L::OnClickShopEnergy, &L::OnClickSpinEvent, &L::RightMenuCheckIn30, &L::RightMenuEvent,
                    &L::RightMenuSevenDays, &L::RightMenuCheckIn7, &L::RightMenuQuest, &L::RightMenuAchieve,
                    &L::OnClickPost, &L::OnclickSetting, &L::OnclickCoupon, &L::OnClickCafe, &L::OnClickGameCenter,
                    &L::OnClickExitPopup, &L::OnClickCloseExitPopup, &L::OnClickExpBoost, &L::OnClickCoinBoost,
                    &L::OnClickConfirmReviewPopup, &L::OnClickCloseReviewPopup>();
}
