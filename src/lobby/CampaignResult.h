#pragma once

#include "lobby/ResultBoard.h"

class UILobbyItemSlot;

/// The board at the end of a campaign or challenge stage: stars, what has been gained, and the way on.
class CampaignResult : public ResultBoard {
public:
    engine::Task ShowResultCampaign(int clear);  // stars, 0 for a defeat; done when all of it is there

    void OnClickRetry();
    void OnClickNext() override;

private:
    engine::Task ShowVictoryResult(int clear);
    engine::Task ShowStars(int clear);
    engine::Task ShowItems();
    void OnHold(UILobbyItemSlot* held, bool on);
    void PreparePlate();
    void MakeRoom();
    void ShowUserExpCoinReward();
    bool HaveTipsAnAd() const override { return false; }
};
