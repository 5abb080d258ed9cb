#pragma once

#include "engine/interface/Widgets.h"
#include "hud/battle/UIButtonPing.h"

class ZKUnitEntity;

/// The portrait of a champion of either side: its state, and a way to follow, attack or aim at it.
class UIButton_Player : public engine::Component {
public:
    enum class State { Normal, Gray };  // grey: dead

    void Loaded() override;
    void FirstFrame() override;
    void Frame() override;

    bool SetTarget();  // an opponent becomes what the open aim locks onto; false when it can't be
    void OnClick();    // follows an ally with the camera, or attacks an opponent
    void Ping(ZKUnitEntity* target, UIButtonPing::TYPE type);
    void SetLock(bool setlock);
    static int GetFocus() { return Focus->slot; }

    // From the layout.
    int slot = 0;  // allies from 0, opponents from 10, or from 5 where five play
    engine::Ref<engine::Picture> portrait;
    engine::Ref<engine::Object> blow;   // frame around who is followed or attacked
    engine::Ref<engine::Object> arrow;  // points at the opponent who is attacked
    engine::Ref<engine::Label> timer;   // seconds until it is back
    engine::Ref<engine::Label> level;
    engine::Ref<engine::Sprite> hp, exp;
    engine::Ref<engine::Sprite> ping;
    engine::Ref<engine::Object> lockSprite;  // an opponent who can't be attacked now
    engine::Ref<engine::Object> away;        // whoever plays it isn't there

    State state = State::Normal;
    engine::Ref<ZKUnitEntity> player;
    bool isFocus = false;  // the camera follows it
    float pingTime = 0;    // seconds that the ping still shows
    int TeamCount = 3;
    int lv = -1;  // shown

private:
    /// The champion whom the camera follows: shared by all portraits.
    struct Followed {
        int slot = -1;  // nobody
    };
    static inline engine::Single<Followed> Focus;

    bool IsAlly() const { return slot < TeamCount; }
    bool IsExpected() const;
    void ShowOwn();
    void ShowAlive();
    void ShowFollowed(bool on);
};

void RegisterUIButton_Player();
