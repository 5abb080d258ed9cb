#pragma once

#include <array>

#include "lobby/modes/MatchingDialogue.h"

/// All ways into a match: alone, together against the computer, against others, or a room for friends.
class UILobbyGameMode : public MatchingDialogue {
public:
    void Loaded() override;
    void Open() override;

    void OnClickDivineBridge();
    void OnClickDivineArena();
    void OnChangeAI() { ChooseLevel(cards[0]); }
    void OnChangeAI2() { ChooseLevel(cards[1]); }
    void OnChangeRank();
    void OnClick1vs1() { ChooseSize(0); }
    void OnClick2vs2() { ChooseSize(1); }
    void OnClick3vs3() { ChooseSize(2); }
    void OnClickSinglePlay();
    void OnClickPVEMatch();
    void OnClickPVPMatch();
    void OnClickCreateRoom();

private:
    /// A battlefield with the strength of the computer there.
    struct Card {
        engine::Ref<engine::Object> place, ai, chosen;
        engine::Ref<engine::Toggle> easy, hard;
    };
    void Redraw() override { UpdateModeInfo(); }
    void UpdateModeInfo();
    void ShowSize();
    void ChooseCard(size_t chosen);
    void ChooseLevel(const Card& card);
    void ChooseSize(size_t size);
    void ShowButtons();

    std::array<Card, 2> cards;                         // Bridge, Arena
    std::array<engine::Ref<engine::Toggle>, 3> sizes;  // one to three a side
    engine::Ref<engine::Object> rankModes;             // of the Arena
    engine::Ref<engine::Toggle> normal, ranked;
    engine::Ref<engine::Object> single, pve, pvp, create;  // what can be started
};

void RegisterUILobbyGameMode();
