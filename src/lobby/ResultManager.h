#pragma once

#include <vector>

#include "engine/interface/Widgets.h"

/// The scene after a match on lanes: its outcome, all players and what the player has gained.
class ResultManager : public engine::Component {
public:
    void Loaded() override;
    void FirstFrame() override;
    void Frame() override;

    void OnClickHome();
    void OnClickBack();

    // From the layout. Slots 0 to 2 are Blue's, 3 to 5 Red's.
    engine::Ref<engine::Sprite> plate, titleSprite, myIcon;
    engine::Ref<engine::Label> myName, expPlus, coinPlus, coinLabel, timeLabel;
    engine::Ref<engine::Bar> curExp, nextExp, extraExp;
    std::vector<engine::Ref<engine::Label>> teamScore, champName, userName, userScore;
    std::vector<engine::Ref<engine::Picture>> champPortrait;
    std::vector<engine::Ref<engine::Sprite>> userIcon;
    engine::Ref<engine::Object> BluePanel, RedPanel;

private:
    void InitGame();
    void InitUserInfo();
    void ShowUser(size_t slot);
};

void RegisterResultManager();
