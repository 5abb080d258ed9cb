/*
 * Runs the arena's main panel on one shared ArenaInfo, which the board with the teams edits too.
 * Open loads the kept attack team once and asks the server for the player's arena data, and Redraw
 * writes what is known into the labels and into the boards that are open. Frame decides by the
 * first opponent and the running requests whether the list, the search or the empty notice shows.
 * A fight starts in OpenBattle, which stores the chosen opponent; MeetOpponent then asks the
 * server and opens the board. Whatever costs an advert or rubies runs as a task that waits for the
 * player's answer before it sends anything.
 */
#include "lobby/modes/UILobbyArena.h"

#include <algorithm>

#include "account/AdmobManager.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "account/states/ModeStates.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/social/UILobbyRankingPopup.h"
#include "net/WSRequest.h"
#include "net/Web.h"
#include "ui/MessageBox.h"
#include "ui/UILobbyInfoMsg.h"

using engine::Clock;
using engine::Label;
using engine::ToText;

static ArenaInfo& Arena() {
    return *MyInfo::Singleton()->arena;
}
// A rank of 0 or less means there is none yet.
static std::string Rank(int rank) {
    return rank > 0 ? ToText(rank, "N0") : "--";
}

void UILobbyArena::Loaded() {
    ArenaState::Singleton()->Refresh.Listen(this, &UILobbyArena::Refresh);
}

void UILobbyArena::Open() {
    for (const auto& popup : {formationPopup, helpPopup, historyPopup})
        ShowPart(popup, false);
    if (!isAsked) {
        LoadAttack();
        // Counts as a refresh, so Frame keeps the refresh button hidden for the first 30 seconds.
        refreshTime = Clock::Time();
        ShowPart(timeLabel ? timeLabel->object : nullptr, false);
        ShowPart(resetButton, false);
    }
    if (!isAsked || Arena().opponents.front().usn == 0) {  // the first question may have failed
        isAsked = true;
        Locked(Web().ArenaMyInfo());
    }
    // Init only prints the stored power, so it is worked out again before the panel is drawn.
    Arena().setPower(ArenaInfo::Defence);
    Refresh();
}

void UILobbyArena::Frame() {
    UILobbyPanel::Frame();
    // After a refresh at second 100 the button is back once second 130 has passed.
    ShowPart(refreshButton, Clock::Time() - refreshTime > Pause);
    // The first opponent stands for the whole list: without a usn there, none has been received.
    const bool isEmpty = Arena().opponents.front().usn == 0;
    const bool isAsking = isEmpty && std::ranges::any_of(Web().requestList, [](const auto& request) {
                              // Any command numbered from colosseum_myinfo to colosseum_list
                              // counts as a question for opponents, so this rests on the order of
                              // the enum.
                              return request->command >= WebServerRequest::colosseum_myinfo &&
                                     request->command <= WebServerRequest::colosseum_list;
                          });
    // Exactly one of the three is visible at a time.
    ShowPart(opponents, !isEmpty);
    ShowPart(searching, isAsking);
    ShowPart(nobody, isEmpty && !isAsking);
}

void UILobbyArena::Redraw() {
    Init();
    if (Entrance::IsThere(formationPopup)) InitFormation();
    if (Entrance::IsThere(historyPopup)) InitHistory();
}

// Without `all` one call closes one board, the first that is open in this order, and returns true.
// With `all` every open board closes and the result is false, the same as when none was open.
bool UILobbyArena::ClosePanel(bool all) {
    for (const auto& popup : {formationPopup, helpPopup, historyPopup}) {
        if (!Entrance::IsThere(popup)) continue;
        if (popup == formationPopup && mode == EditDefence) Restore();
        Entrance::Show(popup, false);
        Refresh();
        if (!all) return true;
    }
    return false;
}

// What the panel shows -----------------------------------------------------------------------------------------------

void UILobbyArena::Init() {
    const ArenaInfo& arena = Arena();
    SetText(myRank, Rank(arena.rank));
    SetText(myRankRate, arena.rank > 0 ? ZKLocalization::getString("Arena01", arena.rank) : "");
    SetText(myRecode, engine::Format(ZKLocalization::getString("Arena02"), Rank(arena.recode)));
    SetText(myPower, ToText(arena.power[ArenaInfo::Defence], "N0"));
    SetText(countLabel, engine::Format(ZKLocalization::getString("Arena09"),
                                       ToText(arena.count) + " / " + ToText(Prices::ArenaFights)));
    ShowPart(chargeButton, arena.count < 1);
    // The defence and the opponents are drawn from the same ArenaInfo as the labels, so one Init
    // brings the whole panel up to date.
    ShowDefence();
    ShowOpponents();
}

void UILobbyArena::ShowDefence() {
    for (size_t i = 0; i < Arena().formation[ArenaInfo::Defence].size(); ++i) {
        auto* portrait = FindPart<engine::Picture>(object, "Own/Formation/" + ToText(i + 1) + "/Champ");
        // The value carries the skin above the champion's number, and the remainder by SkinFactor
        // leaves the champion. 0 is a free place, whose portrait is hidden.
        const int value = Arena().formation[ArenaInfo::Defence][i];
        if (!portrait) continue;
        portrait->object->SetVisible(value > 0);
        if (value > 0)
            portrait->texture = ZKHeroDataDefine::HeroPortrait(static_cast<uint32_t>(value % ArenaInfo::SkinFactor));
    }
}

void UILobbyArena::ShowOpponents() {
    // A row without an opponent is emptied rather than skipped, or the one who stood there before
    // would still be readable. Rows are named from 1, so opponents[0] is in row "1".
    for (size_t i = 0; i < Arena().opponents.size(); ++i) {
        const ArenaInfo::Opponent& opponent = Arena().opponents[i];
        const engine::Object* row = FindPart(opponents, ToText(i + 1));
        const bool isThere = opponent.usn != 0;
        if (auto* icon = FindPart<engine::Sprite>(row, "Icon")) icon->sprite = ToText(isThere ? opponent.icon : 0);
        // The name was chosen by another player and goes through SetForeignText; the power line
        // carries colour marks of its own and goes through SetText.
        SetForeignText(FindPart<Label>(row, "Name"),
                       isThere ? "Lv." + ToText(opponent.level) + " " + opponent.name : "");
        SetText(FindPart<Label>(row, "Power"),
                isThere ? "[ffcb9c]" + ZKLocalization::getString("Arena03") + " " + ToText(opponent.power, "N0") + "[-]"
                        : "");
        SetText(FindPart<Label>(row, "Rank"),
                isThere ? ToText(opponent.rank, "N0") + ZKLocalization::getString("Arena01", opponent.rank) : "");
        ShowPart(FindPart(row, "Fight"), isThere);
    }
}

// What can be done ---------------------------------------------------------------------------------------------------

bool UILobbyArena::checkTeam() const {
    const auto& defence = Arena().formation[ArenaInfo::Defence];
    // One champion on any place is enough.
    if (std::ranges::any_of(defence, [](int value) { return value > 0; })) return true;
    MessageBox::Create("Arena", "Arena20", "", MessageBox::MB_OK);
    return false;
}

void UILobbyArena::OpenBattle(int opponent) {
    ArenaInfo& arena = Arena();
    // checkTeam tells the player what is missing, while a tap on an empty row is passed over in
    // silence. `opponent` counts from 0.
    if (!checkTeam() || arena.opponents[static_cast<size_t>(opponent)].usn == 0) return;
    if (arena.count < 1) return UILobbyInfoMsg::Popup("Arena21", 0);
    // Neither the request nor the board is given an opponent, so the choice has to be stored
    // before the task starts.
    arena.index = opponent;
    LobbyManager::Run(MeetOpponent());
}

engine::Task UILobbyArena::MeetOpponent() {
    const int result = co_await Locked(Web().ArenaInfo());
    // After a failure the board stays closed, and the panel is as it was.
    if (result == WebServerRequest::Success) OpenBattlePopup();
}

void UILobbyArena::OnClickRefresh() {
    if (!checkTeam()) return;
    // Set before the answer is there, so a request that fails also uses up the pause.
    refreshTime = Clock::Time();
    Locked(Web().ArenaList());
}

static engine::Task WatchAdvert() {
    const bool isEarned = co_await AdmobManager::Singleton()->Watch("Arena");
    // The fights are counted after the advert, not before it, since watching takes a while.
    if (isEarned && Arena().count < 1) Locked(Web().ArenaInit());  // else the morning has brought new ones
}

void UILobbyArena::OnClickCharge() {
    LobbyManager::Run(WatchAdvert());
}

static engine::Task MeetMore() {
    // Read once, so the price in the question is also the one that is checked against the rubies.
    const int price = Prices::ArenaReset;
    const int yes = co_await MessageBox::AskToBuy("Notice", "Arena23", price);
    if (yes == 1 && MyInfo::Singleton()->checkRuby(price)) Locked(Web().ArenaReset());
}

void UILobbyArena::OnClickReset() {
    LobbyManager::Run(MeetMore());
}

void UILobbyArena::OnClickRanking() {
    UILobbyRankingPopup* ranking = LobbyManager::GetRankingPopup();
    if (!ranking) return;
    ranking->Open();
    ranking->SetTab(UILobbyRankingPopup::Arena);
}

void UILobbyArena::OnClickHistory() {
    // historyTime starts at -30, so the first click asks at once. Clicks within the next 30
    // seconds only open the board again.
    if (Clock::Time() - historyTime > Pause) {
        historyTime = Clock::Time();
        Locked(Web().ArenaHistory());
    }
    // The board doesn't wait for the answer: until then it shows the fights already known.
    Entrance::Show(historyPopup, true);
    Refresh();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyArena() {
    using Screen = UILobbyArena;
    // The layout reaches the screen through these names, so a new reference or click handler that
    // it uses has to be entered here as well.
    engine::Describe<Screen>("UILobbyArena")
        .Base<UILobbyPanel>()
        .Fields<&Screen::formationPopup, &Screen::helpPopup, &Screen::historyPopup, &Screen::myRank, &Screen::myRecode,
                &Screen::myRankRate, &Screen::myPower, &Screen::countLabel, &Screen::timeLabel, &Screen::resetButton,
                &Screen::chargeButton, &Screen::refreshButton, &Screen::opponents, &Screen::searching,
                &Screen::nobody>()
        .Fields<&Screen::teamView, &Screen::champView, &Screen::champTable, &Screen::settingButton, &Screen::saveButton,
                &Screen::battleButton, &Screen::Attack, &Screen::Defence, &Screen::bluePower, &Screen::redPower,
                &Screen::titleLabel, &Screen::blueLabel, &Screen::historyTable>()
        .Operations<&Screen::OnClickBattle1, &Screen::OnClickBattle2, &Screen::OnClickBattle3, &Screen::OnClickRefresh,
                    &Screen::OnClickCharge, &Screen::OnClickReset, &Screen::OnClickRanking, &Screen::OnClickHistory,
                    &Screen::OnClickHistoryClose, &Screen::OnClickHelp, &Screen::OnClickHelpClose,
                    &Screen::OnClickSetFormation, &Screen::OnClickSetAttack, &Screen::OnClickChamp,
                    &Screen::OnClickSave, &Screen::OnClickClosePopup, &Screen::OnClickBattle>()
        .Operations<&Screen::OnClickSlot1, &Screen::OnClickSlot2, &Screen::OnClickSlot3, &Screen::OnClickSlot4,
                    &Screen::OnClickSlot5, &Screen::OnClickSlot6, &Screen::OnClickSlot7, &Screen::OnClickSlot8,
                    &Screen::OnClickSlot9>();
}
