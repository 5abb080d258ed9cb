#pragma once

#include <string>

#include "engine/base/Task.h"
#include "engine/interface/Widgets.h"

/// What the boards share that end a squad's battle, on the battle screen's object "Result": the heroes pose, a plate
/// names the outcome, the board follows. A tap hurries them.
class ResultBoard : public engine::Component {
public:
    void Frame() override;

    virtual void OnClickNext();
    void OnClickTip1() { OpenTip(1); }
    void OnClickTip2() { OpenTip(2); }
    void OnClickBack();

    bool isBack = false;  // the back key may leave the board

protected:
    engine::Task ShowVictoryPose();
    engine::Task ShowPlate(std::string name, float seconds);       // "Win" or "Lose", and the time to read it
    engine::Task ShowBoard(std::string plate, std::string board);  // the plate makes room for it
    engine::Task ShowDefeat();
    void ShowChampList(const engine::Object* block);
    engine::Task Pause(float seconds);
    engine::Object* Part(std::string_view path) const;

private:
    virtual bool HaveTipsAnAd() const { return true; }
    void OpenTip(int tip);
    bool isHurried = false;
};

void RegisterResultBoards();
