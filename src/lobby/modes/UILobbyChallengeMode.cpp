/*
 * Takes the player from the choice of a challenge dungeon through difficulty and team to the start
 * of the battle. Open shows the dungeon cards and asks the server which are open; OpenSelectMode
 * takes the answer. The chosen dungeon and difficulty live in DungeonManager, so the dungeon must
 * be set there before the level panel is filled or its limits are checked. The team is edited in
 * tempChamps and reaches curChamps and the device's settings only when saved. OnClickStart makes
 * its checks and fills GameInfo, and Start loads the battle once the server agrees.
 */
#include "lobby/modes/UILobbyChallengeMode.h"

#include "account/CampaignRules.h"
#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "account/ServerClock.h"
#include "account/states/ModeStates.h"
#include "data/GameInfo.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "engine/system/Settings.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "match/DungeonManager.h"
#include "net/Web.h"
#include "ui/MessageBox.h"

using engine::Label;
using engine::Object;
using engine::ToText;

// White for an ordinary energy price, red for a difficulty that the player's level does not allow.
static constexpr engine::Color Fine{1, 1, 1, 1}, Dear{1, 0, 0, 1};

static std::string Local(const std::string& key) {
    return ZKLocalization::getString(key);
}
static void Notice(std::string_view text) {
    MessageBox::Create("Notice", text, "", MessageBox::MB_OK);
}
// The text has a place for the hour at which the new day brings new tries, and HourHere supplies
// it.
static void TellNoTries() {
    Notice(engine::Format(Local("ChallengeMode13"), ServerClock::HourHere(ServerClock::NewDay)));
}
// Only 0 picks the first counter; any other number reads the second. Redraw may therefore ask
// before a challenge has been chosen.
static int TriesLeft(int challenge) {
    const MyInfo& me = *MyInfo::Singleton();
    return challenge == 0 ? me.gloryCount : me.crytalCaveCount;
}
static std::string Tries(int challenge) {
    return ToText(TriesLeft(challenge)) + "/" + ToText(Prices::ChallengeTries);
}
/// The chosen one of the two challenges.
static int Challenge() {
    // Turns the dungeon's number into 0 or 1, the reverse of the sum in OnClickSelectMode.
    return DungeonManager::Singleton()->Dungeon() - DungeonManager::FirstChallenge;
}
// Puts the player's level and the tries left for the chosen dungeon together. The result depends
// on DungeonManager, so it is meaningful only after SetDungeon.
static CampaignRules::Challenge Check(int difficulty) {
    return CampaignRules::CheckChallenge(difficulty, MyInfo::Singleton()->user->level, TriesLeft(Challenge()));
}

// Which dungeon ------------------------------------------------------------------------------------------------------

void UILobbyChallengeMode::Open() {
    ShowPart(dungeonSelectPanel, true);
    for (const auto& layer : {levelSelectPanel, champSelectPanel, helpPanel})
        ShowPart(layer, false);
    // Draws the cards with what is known so far, before the answer arrives. On the first visit
    // they show "..." until then.
    Refresh();
    LobbyManager::Run(AskWhatIsOpen());
}

// When the request fails nothing is changed. If it was the first one, isTold stays false and a
// click on a card asks again.
engine::Task UILobbyChallengeMode::AskWhatIsOpen() {
    const int result = co_await Locked(Web().ChallengeModeInfo());
    const ChallengeState& told = *ChallengeState::Singleton();
    if (result == WebServerRequest::Success) OpenSelectMode(told.open, told.event);
}

void UILobbyChallengeMode::OpenSelectMode(int open, int) {
    // With 3 both are open. Otherwise open - 1 is the index of the open one: 1 opens dungeon 0, 2
    // opens dungeon 1, and 0 gives -1, which opens neither.
    for (int dungeon = 0; dungeon < 2; ++dungeon)
        dungeonOpen[static_cast<size_t>(dungeon)] = open == 3 || open - 1 == dungeon;
    // Set before the refresh, as ShowCard prints "..." for as long as it is false.
    isTold = true;
    Refresh();
}

void UILobbyChallengeMode::Redraw() {
    for (int dungeon = 0; dungeon < 2; ++dungeon)
        ShowCard(dungeon);
    SetText(FindPart<Label>(levelSelectPanel, "TeamInfo/Count/CountLabel"), "[b]" + Tries(Challenge()));
}

void UILobbyChallengeMode::ShowCard(int dungeon) {
    const Object* card = FindPart(dungeonSelectPanel, "Area" + ToText(dungeon + 1));
    // Ready means open and with tries left. A card that is not ready turns grey and shows a state
    // label instead of its count, with one text for a closed dungeon and another for an open one
    // whose tries are used up.
    const bool isOpen = dungeonOpen[static_cast<size_t>(dungeon)], isReady = isOpen && TriesLeft(dungeon) > 0;
    ShowPart(FindPart(card, "Bottom/Info"), isReady);
    ShowPart(FindPart(card, "Bottom/Info/Time"), false);
    ShowPart(FindPart(card, "Bottom/StateLabel"), !isReady);
    SetText(FindPart<Label>(card, "Bottom/StateLabel"),
            !isTold ? "..." : Local(isOpen ? "ChallengeMode11" : "ChallengeMode10"));
    SetText(FindPart<Label>(card, "Bottom/Info/Count"), Tries(dungeon));
    if (auto* view = FindPart<engine::Sprite>(card, "View")) view->grey = !isReady;
}

void UILobbyChallengeMode::OnClickSelectMode(engine::Button* button) {
    if (!isTold) return Open();  // the first question has failed
    const std::string& card = button->object->Parent()->name;
    // The button's parent is the card, and its name tells which dungeon was meant. Any other name
    // gives -1, which has to be caught before it is used as an index.
    const int dungeon = card == "Area1" ? 0 : card == "Area2" ? 1 : -1;
    if (dungeon < 0 || !dungeonOpen[static_cast<size_t>(dungeon)]) return Notice("ChallengeMode12");
    if (TriesLeft(dungeon) <= 0) return TellNoTries();
    // Must come before OpenLevelPopup, which reads the dungeon back for its locks, texts and
    // reward.
    DungeonManager::Singleton()->SetDungeon(DungeonManager::FirstChallenge + dungeon);
    OpenLevelPopup();
}

// Closes one layer, the frontmost first, and tells whether there was one. With help open over the
// levels, the first call closes help, the second goes back from the levels to the dungeon cards,
// and the third returns false.
bool UILobbyChallengeMode::CloseTopmost() {
    for (const auto& layer : {helpPanel, champSelectPanel, levelSelectPanel}) {
        if (!Entrance::IsThere(layer)) continue;
        Entrance::Show(layer, false);
        // OpenLevelPopup hid the dungeon cards, so leaving the levels has to bring them back.
        if (layer == levelSelectPanel) {
            Entrance::Show(dungeonSelectPanel, true);
            Refresh();
        }
        return true;
    }
    return false;
}

bool UILobbyChallengeMode::ClosePanel(bool all) {
    if (!all) return CloseTopmost();
    // Ends because each call that returns true has hidden a layer. It relies on IsThere being
    // false as soon as Show has been told to hide.
    while (CloseTopmost()) {
    }
    return false;
}

// How hard -----------------------------------------------------------------------------------------------------------

void UILobbyChallengeMode::OpenLevelPopup() {
    Entrance::Show(dungeonSelectPanel, false);
    Entrance::Show(levelSelectPanel, true);
    const Object* rows = FindPart(levelSelectPanel, "Difficulty/Table");
    int highest = 0;
    // Limited by both the rows in the layout and the price table, so neither is read past its end.
    for (int i = 0; rows && i < std::min(Difficulties, rows->ChildCount()); ++i) {
        Object* row = rows->Child(i);
        // OnClickDifficulty reads the number back from this name, so the two must agree.
        row->name = "Difficulty" + ToText(i + 1);
        // Only the player's level locks a row. With no tries left the rows stay open, and
        // OnClickStart refuses instead.
        const bool isOpen = Check(i) != CampaignRules::Challenge::LevelTooLow;
        // Ends as the last open row, which is then chosen for the player. If none is open it stays
        // 0.
        if (isOpen) highest = i;
        ShowPart(FindPart(row, "Info"), isOpen);
        ShowPart(FindPart(row, "LockIcon"), !isOpen);
        if (auto* sign = FindPart<engine::Sprite>(row, "Info"))
            sign->sprite = "ui_icon_challenge_deflv" + ToText(i + 1);
        SetText(FindPart<Label>(row, "LockIcon/OpenLevel"),
                engine::Format(Local("SO_LockMessage"), Prices::challenges[i].level));
    }
    SelectLevelSlot(highest);
    const bool isForCoins = Challenge() == 0;
    const int dungeon = DungeonManager::Singleton()->Dungeon();
    if (auto* icon = FindPart<engine::Sprite>(levelSelectPanel, "Reward/Icon"))
        icon->sprite = isForCoins ? "Ui_icon_Coin" : "ui_icon_enchantstone";
    SetText(FindPart<Label>(levelSelectPanel, "Reward/Icon/Label"),
            Local(isForCoins ? "ChallengeMode17" : "ChallengeMode18"));
    SetText(FindPart<Label>(levelSelectPanel, "Title"), Local("dungeon" + ToText(dungeon)));
    SetText(FindPart<Label>(levelSelectPanel, "DungeonInfo/DescLabel"), Local("ChallengeMode" + ToText(dungeon + 14)));
    SetText(FindPart<Label>(levelSelectPanel, "DungeonInfo/MonsterInfoLabel"),
            Local("ChallengeMode" + ToText(dungeon + 17)));
    Refresh();
    ShowPart(coolTimeObject, false);
    ShowPart(resetButtonObject, false);
    UpdateTeamInfo();
}

void UILobbyChallengeMode::OnClickDifficulty(engine::Button* row) {
    constexpr size_t prefix = std::string_view("Difficulty").size();
    // "Difficulty3" leaves "3" and so chooses slot 2. The min keeps substr from throwing on a name
    // shorter than the prefix, and a name without a number falls back to the first slot.
    SelectLevelSlot(engine::IntOr(row->object->name.substr(std::min(prefix, row->object->name.size())), 1) - 1);
}

// Keeps the difficulty as the stage in DungeonManager, where OnClickStart finds it. The slot must
// lie between 0 and Difficulties - 1, because it indexes the price table unchecked.
void UILobbyChallengeMode::SelectLevelSlot(int slotNum) {
    DungeonManager::Singleton()->SetStage(slotNum);
    const Object* rows = FindPart(levelSelectPanel, "Difficulty/Table");
    for (int i = 0; rows && i < rows->ChildCount(); ++i)
        ShowPart(FindPart(rows->Child(i), "Selected"), i == slotNum);
    const Prices::Challenge& price = Prices::challenges[slotNum];
    if (auto* energy = FindPart<Label>(levelSelectPanel, "StartButton/Energy/Label")) {
        energy->text = ToText(price.energy);
        energy->color = Check(slotNum) == CampaignRules::Challenge::LevelTooLow ? Dear : Fine;
    }
}

// Who goes -----------------------------------------------------------------------------------------------------------

std::string UILobbyChallengeMode::SaveKey() {
    // The player's number is part of the key, so accounts that share a device keep separate teams.
    return "chmodeteam" + ToText(MyInfo::Singleton()->user->usn);
}

void UILobbyChallengeMode::SaveTeamChampList() const {
    engine::Settings::SetText(SaveKey(), curChamps.Write());
}

// Returns the stored team if it can be read. Otherwise it takes the first champions with a grade
// above 0, five at most, and stores them, so the next call finds the same team.
ChampPicker UILobbyChallengeMode::GetTeamChampList() const {
    ChampPicker team(Places);
    if (team.Read(engine::Settings::Text(SaveKey()))) return team;
    for (const auto& champ : MyInfo::Singleton()->champs)
        if (champ && champ->grade > 0 && team.Count() < Places) team.Tap(champ->id);
    engine::Settings::SetText(SaveKey(), team.Write());
    return team;
}

/// A place with its champion or without one.
static void ShowPlace(const Object* place, uint32_t champion) {
    ShowPart(FindPart(place, "Icon"), champion != 0);
    ShowPart(FindPart(place, "Empty"), champion == 0);
    if (champion) ChampPicker::ShowOwn(FindPart(place, "Icon"), champion);
}

void UILobbyChallengeMode::UpdateTeamInfo() {
    // Replaces curChamps with the stored team, so a change must be saved before this is called.
    curChamps = GetTeamChampList();
    const Object* places = FindPart(levelSelectPanel, "TeamInfo/Table");
    for (int i = 0; places && i < std::min(Places, places->ChildCount()); ++i)
        ShowPlace(places->Child(i), curChamps.team[static_cast<size_t>(i)]);
}

void UILobbyChallengeMode::OpenSelectChamp() {
    // Editing works on a copy. Leaving without saving keeps curChamps as it was, and the next
    // opening starts from it again.
    tempChamps = curChamps;
    Entrance::Show(champSelectPanel, true);
    ShowTeam();
}

void UILobbyChallengeMode::ShowTeam() {
    for (int i = 0; i < Places; ++i)
        ShowPlace(FindPart(champSelectPanel, "TeamInfo/Champ" + ToText(i)), tempChamps.team[static_cast<size_t>(i)]);
    tempChamps.ShowCards(myChampTable);
}

void UILobbyChallengeMode::SetChamp(int slot, uint32_t champid) {
    // Drops the -1 that OnClickChampSlot passes for a name without a number. A champion of 0
    // empties the place.
    if (slot < 0 || slot >= Places) return;
    tempChamps.team[static_cast<size_t>(slot)] = champid;
    ShowTeam();
}

void UILobbyChallengeMode::OnClickChampSlot(engine::Button* place) {
    constexpr size_t prefix = std::string_view("Champ").size();
    // Places count from 0 here: a click on "Champ3" empties place 3, the fourth.
    SetChamp(engine::IntOr(place->object->name.substr(std::min(prefix, place->object->name.size())), -1), 0);
}

void UILobbyChallengeMode::OnClickChampByList(engine::Button* card) {
    const uint32_t champion = ChampPicker::ChampOf(card);
    SelectChampByList(champion, !tempChamps.Has(champion));
}

void UILobbyChallengeMode::SelectChampByList(uint32_t champ, bool check) {
    // Tap turns a champion's state over, so it is called only when the state differs from the
    // wanted one. If it fails there was no room, and the player is told.
    if (check != tempChamps.Has(champ) && !tempChamps.Tap(champ)) return ChampPicker::TellFull();
    ShowTeam();
}

void UILobbyChallengeMode::OnClickSaveTeam() {
    if (tempChamps.team[0] == 0) return Notice("PlzSelHero");
    // The order matters: SaveTeamChampList writes curChamps, and UpdateTeamInfo reads it back from
    // the settings.
    curChamps = tempChamps;
    SaveTeamChampList();
    Entrance::Show(champSelectPanel, false);
    UpdateTeamInfo();
}

// Start --------------------------------------------------------------------------------------------------------------

void UILobbyChallengeMode::OnClickStart() {
    MyInfo& me = *MyInfo::Singleton();
    const int difficulty = DungeonManager::Singleton()->Stage();
    const auto challenge = Check(difficulty);
    if (challenge == CampaignRules::Challenge::LevelTooLow) return Notice("ChallengeMode15");
    if (challenge == CampaignRules::Challenge::NoTries) return TellNoTries();
    if (curChamps.team[0] == 0) return Notice("PlzSelHero");
    if (!me.checkEnergy(Prices::challenges[difficulty].energy)) return;
    GameInfo& game = *GameInfo::Singleton();
    game.mode = GameInfo::Mode::Challenge;
    game.team = GameInfo::Blue;
    std::ranges::copy(curChamps.team, game.champs.begin());
    LobbyManager::Run(Start());
}

engine::Task UILobbyChallengeMode::Start() {
    const int result = co_await Locked(Web().ChallengeModeStart());
    if (result == WebServerRequest::Success) engine::LoadScene("Challenge");
}

static engine::Task ResetTime() {
    // The question shows the price of a reset, and only the answer 1 goes on to the request.
    const int yes = co_await MessageBox::Ask("Notice", "ChallengeMode34", "ChallengeMode33", 0, 0,
                                             Prices::ChallengeReset, true, MessageBox::MB_BUY);
    if (yes == 1) Locked(Web().ChallengeModeReset());
}

void UILobbyChallengeMode::OnClickTimeReset() {
    LobbyManager::Run(ResetTime());
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyChallengeMode() {
    using Screen = UILobbyChallengeMode;
    // Lists the references that come from the layout and the handlers that its buttons call. The
    // teams and dungeonOpen are the panel's own state and are left out.
    engine::Describe<Screen>("UILobbyChallengeMode")
        .Base<UILobbyPanel>()
        .Fields<&Screen::dungeonSelectPanel, &Screen::levelSelectPanel, &Screen::champSelectPanel, &Screen::helpPanel,
                &Screen::myChampTable, &Screen::coolTimeObject, &Screen::resetButtonObject>()
        .Operations<&Screen::OnClickSelectMode, &Screen::OnClickDifficulty, &Screen::OnClickStart,
                    &Screen::OnClickTimeReset, &Screen::OnClickHelp, &Screen::OnClickCloseHelp,
                    &Screen::OnClickMakeUpTeam, &Screen::OnClickChampSlot, &Screen::OnClickChamp,
                    &Screen::OnClickChampByList, &Screen::OnClickSaveTeam>();
}
