#pragma once

#include <array>

#include "lobby/modes/MatchingDialogue.h"

class UILobbyItemSlot;

/// The way into a match on the two battlefields, against the computer or with others.
class UILobbyQuickMatch : public MatchingDialogue {
public:
    void Loaded() override;
    void Open() override;

    void OnChangeMap();
    void OnChangeMode();
    void OnChangeRule();
    void OnClickStart();

private:
    void Redraw() override { UpdateInfo(); }
    void UpdateInfo();
    void Guide();  // whoever comes for the first time
    void ShowRewards();

    std::array<engine::Ref<engine::Toggle>, 2> toggleMap, toggleMatch;  // Bridge, Arena; the computer, others
    std::array<engine::Ref<engine::Toggle>, 3> toggleSize;
    engine::Ref<engine::Label> energyLabel, onlineLabel;
    engine::Ref<engine::Object> rewardObj, onlineObj;  // what there is to win; what other matches are
    std::array<engine::Ref<UILobbyItemSlot>, 3> rewardItem;
};

void RegisterUILobbyQuickMatch();
