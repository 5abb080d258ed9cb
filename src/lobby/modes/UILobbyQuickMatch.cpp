/*
 * Turns three groups of toggles into the map, mode and match size held in GameInfo, and starts a
 * match from them. Open first brings that shared choice into a state the toggles can show, then
 * sets the toggles to match. The change handlers write a new choice back, and UpdateInfo redraws
 * the texts and panels that hang on map and mode. The screen keeps no copy of the choice, so a
 * method that needs it reads GameInfo again.
 */
#include "lobby/modes/UILobbyQuickMatch.h"

#include "account/MyInfo.h"
#include "account/Prices.h"
#include "account/states/ModeStates.h"
#include "data/GameInfo.h"
#include "data/TutorialStep.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/UILobbySystemOpen.h"
#include "lobby/modes/MatchKind.h"
#include "tutorial/UITutorialPopup.h"
#include "ui/ScreenParts.h"

using engine::ToText;
using Feature = UILobbySystemOpen::OpenSystem;
using Mode = GameInfo::Mode;

void UILobbyQuickMatch::Loaded() {
    toggleMap = {FindPart<engine::Toggle>(object, "Bridge"), FindPart<engine::Toggle>(object, "Arena")};
    toggleMatch = {FindPart<engine::Toggle>(object, "Normal"), FindPart<engine::Toggle>(object, "Online")};
    toggleSize = {FindPart<engine::Toggle>(object, "1vs1"), FindPart<engine::Toggle>(object, "2vs2"),
                  FindPart<engine::Toggle>(object, "3vs3")};
    energyLabel = FindPart<engine::Label>(object, "Start/Energy");
    onlineLabel = FindPart<engine::Label>(object, "Online/Label");
    rewardObj = FindPart(object, "Rewards");
    onlineObj = FindPart(object, "Others");
    for (size_t i = 0; i < rewardItem.size(); ++i)
        rewardItem[i] = FindPart<UILobbyItemSlot>(object, "Rewards/Item" + ToText(i));
}

void UILobbyQuickMatch::Open() {
    GameInfo& game = *GameInfo::Singleton();
    const bool isOnlineOpen = MyInfo::Singleton()->user->level >= LevelOfOnline;
    // A map other than Arena falls back to Bridge, and ranked play lasts only if the player's
    // level allows it. This has to come before the toggles are set, since they are drawn from
    // these values.
    if (game.map != GameInfo::Arena) game.map = GameInfo::Bridge;
    if (game.mode != Mode::RankMatch || !isOnlineOpen) game.mode = Mode::NormalMatch;
    game.match = GameInfo::Three;
    const auto show = [](const auto& toggles, size_t chosen) {
        for (size_t i = 0; i < toggles.size(); ++i)
            if (toggles[i]) toggles[i]->SetQuiet(i == chosen);
    };
    // The comparison serves as the index: false picks entry 0, Bridge, and true picks entry 1,
    // Arena. The mode below works the same way.
    show(toggleMap, game.map == GameInfo::Arena);
    show(toggleMatch, game.mode == Mode::RankMatch);
    // Index 2 is 3vs3, the size that was just written to GameInfo; change one and the other must
    // follow.
    show(toggleSize, 2);
    if (toggleMatch[1]) toggleMatch[1]->usable = isOnlineOpen;
    UpdateInfo();
    Guide();
}

// Follows the mode only, so it runs on opening and after a change of mode, but not after a change
// of map.
void UILobbyQuickMatch::Guide() {
    if (GameInfo::Singleton()->mode == Mode::NormalMatch)
        UITutorialPopup::StartFirstVisit({Feature::PracticeDivinearena, Feature::Practice_Normal});
    else
        UITutorialPopup::StartFirstVisit({Feature::PVP_DivineBridge, Feature::PVP_DivineArena});
}

void UILobbyQuickMatch::UpdateInfo() {
    const bool isAlone = GameInfo::Singleton()->mode == Mode::NormalMatch;
    const bool isOnlineOpen = MyInfo::Singleton()->user->level >= LevelOfOnline;
    SetText(onlineLabel, isOnlineOpen ? ZKLocalization::getString("quick_online")
                                      : engine::Format(ZKLocalization::getString("quick_online_from"), LevelOfOnline));
    SetText(energyLabel, ToText(MatchKind{GameInfo::Singleton()->mode}.Energy()));
    const bool isLesson = isAlone && MyInfo::Singleton()->tutorial == TutorialStep::RubyBook;  // isn't one of the day's
    // The rewards and the other panel exclude each other. A match against the computer normally
    // shows the rewards, but during the lesson the other panel takes their place with its own
    // text.
    ShowPart(rewardObj, isAlone && !isLesson);
    ShowPart(onlineObj, !isAlone || isLesson);
    const bool isRanked = MatchKind{GameInfo::Singleton()->mode}.Rule() == GameInfo::RankSolo;
    SetText(FindPart<engine::Label>(onlineObj, "Text"),
            (isRanked ? "[F3C02A]" + ZKLocalization::getString("RankGame") + "[-]\n" : "") +
                ZKLocalization::getString(isLesson ? "quick_first" : "quick_others"));
    if (isAlone) ShowRewards();
}

/// One more is paid with each match of the day.
void UILobbyQuickMatch::ShowRewards() {
    // The tables of gifts count the other way round from the toggles: Arena is 0 and Bridge is 1
    // here, while toggleMap has Bridge first.
    const size_t map = GameInfo::Singleton()->map == GameInfo::Arena ? 0 : 1;
    for (size_t i = 0; i < rewardItem.size(); ++i) {
        if (!rewardItem[i]) continue;
        const Prices::Gift& reward = Prices::MatchesOfDay[map][i];
        auto item = std::make_shared<ItemInfo>();
        item->type = ItemInfo::Misc;
        item->code = reward.code;
        item->count = reward.count;
        rewardItem[i]->Init(item);
        // The count of gifts already received ticks the slots from the left: with 2, slots 0 and 1
        // are checked and slot 2 is not.
        ShowPart(FindPart(rewardItem[i]->object, "Checked"),
                 static_cast<int>(i) < QuickMatchState::Singleton()->gifts[map]);
    }
}

// Looks for the toggle that is on instead of being told which one changed. If none is on, the map
// stays as it was.
void UILobbyQuickMatch::OnChangeMap() {
    for (size_t i = 0; i < toggleMap.size(); ++i)
        if (toggleMap[i] && toggleMap[i]->On())
            GameInfo::Singleton()->map = i == 0 ? GameInfo::Bridge : GameInfo::Arena;
    UpdateInfo();
}

void UILobbyQuickMatch::OnChangeMode() {
    for (size_t i = 0; i < toggleMatch.size(); ++i)
        if (toggleMatch[i] && toggleMatch[i]->On())
            GameInfo::Singleton()->mode = i == 0 ? Mode::NormalMatch : Mode::RankMatch;
    UpdateInfo();
    // The mode must be written before this, because Guide picks its features from it.
    Guide();
}

void UILobbyQuickMatch::OnChangeRule() {
    // The index becomes a power of two: 0, 1 and 2 give 1, 2 and 4, so the values of
    // GameInfo::Match have to follow that pattern. No redraw is needed, as UpdateInfo shows
    // nothing that depends on the size.
    for (size_t i = 0; i < toggleSize.size(); ++i)
        if (toggleSize[i] && toggleSize[i]->On()) GameInfo::Singleton()->match = static_cast<GameInfo::Match>(1 << i);
}

void UILobbyQuickMatch::OnClickStart() {
    const GameInfo& game = *GameInfo::Singleton();
    // Begin decides whether the match may start; on false nothing has been loaded or searched for
    // yet.
    if (!MatchKind{game.mode, game.match}.Begin()) return;
    // Against the computer nobody has to be found, so the room is loaded directly. The other mode
    // goes through the matching of the base class.
    game.mode == Mode::NormalMatch ? engine::LoadScene("MatchRoom") : StartMatching();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyQuickMatch() {
    using Screen = UILobbyQuickMatch;
    engine::Describe<Screen>("UILobbyQuickMatch")
        .Base<UILobbyPanel>()
        .Operations<&Screen::OnChangeMap, &Screen::OnChangeMode, &Screen::OnChangeRule, &Screen::OnClickStart>();
}
