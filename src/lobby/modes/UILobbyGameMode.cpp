/*
 * Lets the player choose map, opponents and team size, and starts a match of the chosen kind. The
 * choices are kept in GameInfo, and the toggles and buttons only reflect them. Loaded finds the
 * parts of the layout and has to run before Open, which sets defaults and then acts as if the
 * Bridge had been clicked. A choice ends in ShowButtons, which decides what ways to start are
 * offered. The start handlers describe the match as a MatchKind and go on only if its Begin
 * agrees.
 */
#include "lobby/modes/UILobbyGameMode.h"

#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "lobby/modes/MatchKind.h"
#include "net/NetworkManager.h"
#include "tutorial/UITutorialPopup.h"
#include "ui/MessageBox.h"
#include "ui/ScreenParts.h"
#include "ui/UILobbyInfoMsg.h"

using Mode = GameInfo::Mode;

void UILobbyGameMode::Loaded() {
    // The order gives the card indexes used elsewhere: 0 is the Bridge, 1 the Arena. A card
    // missing from the layout stays empty, so its parts are tested before use.
    const char* names[] = {"DivineBridge", "DivineArena"};
    for (size_t i = 0; i < cards.size(); ++i) {
        engine::Object* place = FindPart(object, names[i]);
        if (place)
            cards[i] = {place, FindPart(place, "AI"), FindPart(place, "On"), FindPart<engine::Toggle>(place, "AI/Easy"),
                        FindPart<engine::Toggle>(place, "AI/Hard")};
    }
    // Index i stands for teams of i + 1 and for bit 1 << i in GameInfo::match, so the order must
    // not change.
    sizes = {FindPart<engine::Toggle>(object, "Mode1vs1"), FindPart<engine::Toggle>(object, "Mode2vs2"),
             FindPart<engine::Toggle>(object, "Mode3vs3")};
    rankModes = FindPart(object, "DivineArena/Mode");
    normal = FindPart<engine::Toggle>(object, "DivineArena/Mode/Normal");
    ranked = FindPart<engine::Toggle>(object, "DivineArena/Mode/Ranked");
    single = FindPart(object, "SingleMatchButton");
    pve = FindPart(object, "PVEMatchButton");
    pvp = FindPart(object, "PVPMatchButton");
    create = FindPart(object, "CreateRoomButton");
}

void UILobbyGameMode::Open() {
    GameInfo& game = *GameInfo::Singleton();
    // Anything but a ranked match becomes a normal one, including a PvE mode left from an earlier
    // search.
    if (game.mode != Mode::RankMatch) game.mode = Mode::NormalMatch;
    if (game.match == GameInfo::None) game.match = GameInfo::Three;
    ShowSize();
    for (const Card& card : cards) {
        if (card.easy) card.easy->SetQuiet(game.rule != GameInfo::Intermediate);
        if (card.hard) card.hard->SetQuiet(game.rule == GameInfo::Intermediate);
    }
    // Has to be set before the call of OnClickDivineBridge below, which in rank mode puts the rule
    // back to Normal.
    if (normal) normal->SetQuiet(game.rule != GameInfo::RankSolo);
    if (ranked) ranked->SetQuiet(game.rule == GameInfo::RankSolo);
    UpdateModeInfo();
    OnClickDivineBridge();
    UITutorialPopup::StartFirstVisit({UILobbySystemOpen::OpenSystem::CustomRoom});
}

void UILobbyGameMode::ShowSize() {
    // match is a set of bits: 5, for example, turns on 1vs1 and 3vs3 and leaves 2vs2 off.
    for (size_t i = 0; i < sizes.size(); ++i)
        if (sizes[i]) sizes[i]->SetQuiet(GameInfo::Singleton()->match & (1 << i));
}

void UILobbyGameMode::UpdateModeInfo() {
    const bool isAlone = GameInfo::Singleton()->mode == Mode::NormalMatch;
    const auto set = [this](const char* path, const char* text) {
        SetText(FindPart<engine::Label>(object, path), ZKLocalization::getString(text));
    };
    set("Info", isAlone ? "Mode1" : "Mode2");
    set("DivineBridge/Info", "ArenaTip1");
    set("DivineArena/Info", isAlone ? "ArenaTip1" : "ArenaTip3");
}

// Choices ------------------------------------------------------------------------------------------------------------

void UILobbyGameMode::ChooseCard(size_t chosen) {
    // The choice between easy and hard computers belongs to the chosen card outside rank mode. The
    // choice between normal and ranked appears only on the Arena in rank mode.
    const bool isRank = GameInfo::Singleton()->mode == Mode::RankMatch;
    for (size_t i = 0; i < cards.size(); ++i) {
        if (cards[i].place) engine::SetAlpha(cards[i].place, i == chosen ? 1 : 0.8f);
        ShowPart(cards[i].chosen, i == chosen);
        ShowPart(cards[i].ai, i == chosen && !isRank);
    }
    ShowPart(rankModes, chosen == 1 && isRank);
}

void UILobbyGameMode::OnClickDivineBridge() {
    GameInfo& game = *GameInfo::Singleton();
    game.map = GameInfo::Bridge;
    ChooseCard(0);
    // In rank mode the Bridge has one rule, so it is set here. Otherwise the rule depends on the
    // card's easy and hard toggles.
    if (game.mode != Mode::RankMatch) return OnChangeAI();
    game.rule = GameInfo::Normal;
    ShowButtons();
}

void UILobbyGameMode::OnClickDivineArena() {
    GameInfo& game = *GameInfo::Singleton();
    game.map = GameInfo::Arena;
    ChooseCard(1);
    game.mode == Mode::RankMatch ? OnChangeRank() : OnChangeAI2();
}

void UILobbyGameMode::ChooseLevel(const Card& card) {
    // With neither toggle on there is no choice to read, so the rule stays as it is.
    if (!card.easy || !card.hard || (!card.easy->On() && !card.hard->On())) return;
    if (card.hard->On() && MyInfo::Singleton()->user->level < LevelOfStrongComputers) {
        UILobbyInfoMsg::Popup("Popup09", 0);
        // Hard goes off before easy goes on. Set, unlike SetQuiet, lets the toggle's handler run,
        // and that brings control back here to store Novice; with hard still on it would be
        // refused again.
        card.hard->SetQuiet(false);
        return card.easy->Set(true);
    }
    GameInfo::Singleton()->rule = card.easy->On() ? GameInfo::Novice : GameInfo::Intermediate;
    ShowButtons();
}

void UILobbyGameMode::OnChangeRank() {
    if (!normal || !ranked || (!normal->On() && !ranked->On())) return;
    // Works like the refusal in ChooseLevel: the ranked toggle is taken back quietly first, then
    // the normal one is set so that its handler stores the rule.
    if (ranked->On() && !UILobbySystemOpen::IsOpen(UILobbySystemOpen::OpenSystem::RankGame)) {
        UILobbyInfoMsg::Popup("Popup10", 0);
        ranked->SetQuiet(false);
        return normal->Set(true);
    }
    GameInfo::Singleton()->rule = normal->On() ? GameInfo::Normal : GameInfo::RankSolo;
    ShowButtons();
}

/// With others several sizes may be looked for, otherwise there is one.
void UILobbyGameMode::ChooseSize(size_t size) {
    GameInfo& game = *GameInfo::Singleton();
    const int bit = 1 << size;
    if (!sizes[size]) return;
    if (!sizes[size]->On()) {
        // The last size cannot be switched off. From 6, dropping 2vs2 leaves 6 & ~2 = 4; dropping
        // 3vs3 then finds match equal to its bit and turns the toggle on again.
        if (game.match == bit)
            sizes[size]->SetQuiet(true);
        else
            game.match = static_cast<GameInfo::Match>(game.match & ~bit);
    } else if (game.mode == Mode::RankMatch) {
        // Adds to the sizes already wanted: 4 with 1vs1 added becomes 5.
        game.match = static_cast<GameInfo::Match>(game.match | bit);
    } else {
        game.match = static_cast<GameInfo::Match>(bit);
        // The others go off quietly, so that their own handlers do not change match again.
        for (size_t i = 0; i < sizes.size(); ++i)
            if (i != size && sizes[i]) sizes[i]->SetQuiet(false);
    }
    // Sizes count only on the Bridge, so choosing one goes back to that card.
    OnClickDivineBridge();
}

void UILobbyGameMode::ShowButtons() {
    const GameInfo& game = *GameInfo::Singleton();
    const bool isRank = game.mode == Mode::RankMatch, isHard = game.rule == GameInfo::Intermediate;
    ShowPart(single, !isRank);
    // A search for others to play against computers is offered only at the harder level.
    ShowPart(pve, !isRank && isHard);
    ShowPart(pvp, isRank);
    if (!create) return;
    SetText(FindPart<engine::Label>(create, "Energy"), engine::ToText(MatchKind{game.mode}.Energy()));
    const bool isOpen = isRank || isHard;  // friends meet strong opponents only
    create->Get<engine::Button>()->usable = isOpen;
    for (const char* part : {"Label", "Icon", "Energy"})
        ShowPart(FindPart(create, part), isOpen);
    ShowPart(FindPart(create, "Closed"), !isOpen);
    // In rank mode a room can be made under the Normal rule but not for RankSolo. Against easy
    // computers the button stays visible but is closed.
    ShowPart(create, !isRank || game.rule == GameInfo::Normal);
}

// Starting -----------------------------------------------------------------------------------------------------------

/// Only the Bridge offers a choice.
static GameInfo::Match ChosenSize() {
    const GameInfo& game = *GameInfo::Singleton();
    // The Arena is played three against three whatever sizes are ticked, and those stay untouched
    // for the Bridge.
    return game.map == GameInfo::Arena ? GameInfo::Three : game.match;
}

void UILobbyGameMode::OnClickSinglePlay() {
    if (MatchKind{Mode::NormalMatch, ChosenSize()}.Begin()) engine::LoadScene("MatchRoom");
}

void UILobbyGameMode::OnClickPVEMatch() {
    if (!MatchKind{Mode::PvE}.Begin()) return;
    // Begin has run by now, so the size toggles are drawn again from GameInfo before the search
    // starts.
    ShowSize();
    StartMatching();
}

void UILobbyGameMode::OnClickPVPMatch() {
    if (MatchKind{Mode::RankMatch, ChosenSize()}.Begin()) StartMatching();
}

void UILobbyGameMode::OnClickCreateRoom() {
    // Any mode but RankMatch makes a PvE room, so a plain NormalMatch does too.
    const bool isPvE = GameInfo::Singleton()->mode != Mode::RankMatch;  // also after a search for one
    if (!MatchKind{.mode = isPvE ? Mode::PvE : Mode::RankMatch, .isCustom = true}.Begin()) return;
    // The hold is taken before the request and lives in a member, so it outlasts this method while
    // the room is being made.
    creating = std::make_unique<const MessageBox::Hold>();
    NetworkManager::Singleton()->CreateRoom();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyGameMode() {
    using Screen = UILobbyGameMode;
    engine::Describe<Screen>("UILobbyGameMode")
        .Base<UILobbyPanel>()
        .Operations<&Screen::OnClickDivineBridge, &Screen::OnClickDivineArena, &Screen::OnChangeAI,
                    &Screen::OnChangeAI2, &Screen::OnChangeRank, &Screen::OnClick1vs1, &Screen::OnClick2vs2,
                    &Screen::OnClick3vs3, &Screen::OnClickSinglePlay, &Screen::OnClickPVEMatch,
                    &Screen::OnClickPVPMatch, &Screen::OnClickCreateRoom>();
}
