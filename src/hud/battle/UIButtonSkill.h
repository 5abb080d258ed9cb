#pragma once

#include "engine/interface/Touches.h"
#include "engine/interface/Widgets.h"

class ZKComponent_Skill;
class ZKSkillScriptBase;
class ZKUnitEntity;

/// Casts one of the champion's four skills, by a tap or by dragging the icon to aim, and spends skill points on it.
class UIButtonSkill : public engine::TouchTarget {
public:
    static constexpr int NoTouch = -10;

    void FirstFrame() override;
    void Frame() override;
    void Hidden() override { CancelPress(); }
    void OnPress(const engine::Notification& touch) override;
    void OnRelease(const engine::Notification& touch) override;
    void OnClick(const engine::Notification& touch) override;

    bool Initialize();       // false until the match has its champion
    bool IsLevelUp() const;  // a skill point may be spent here
    void OnUpgrade();        // spends it, when it may be
    void Tap();              // as a finger does, without one

    // From the layout.
    int slot = 1;  // 4: the final skill
    engine::Ref<engine::Object> SkillUpSprite, manaLock, toggleState;
    std::vector<engine::Ref<engine::Object>> levelLight;
    engine::Ref<engine::Object> icon;  // follows the finger
    engine::Ref<engine::Picture> skillIcon;
    engine::Ref<engine::Sprite> progressBar;
    engine::Ref<engine::Label> coolTimeLabel;

    // What it shows, and what that was drawn from.
    void Activate(bool Flag);
    void UpdateManaLock();
    void UpdateCheckSkillLevelUp();
    void UpdateCheckSkillLevel();
    void UpdateProgressBar(float RemainTime);  // seconds
    bool activate = false;                     // lit: the skill can be used
    bool isManaLock = false;
    bool isProgressCoolTime = false;
    int latestAvailableSkillPoint = -1, latestSkillLevel = -1;

    // The press.
    bool isDraggable = false;  // the skill is aimed
    bool isPressed = false, isDrag = false;
    int touchId = NoTouch;
    engine::Vector2 firstPosition;  // pixels

    engine::Ref<ZKUnitEntity> myCharacter;
    engine::Ref<ZKSkillScriptBase> skillData;
    bool initialized = false;

private:
    void FollowFinger();
    void HoldIconBelow(engine::Vector2 finger);
    void StartDrag();
    void EndDrag();
    void CancelPress();
    void HIdeButtonWithOutIcon(bool hide);
    bool IsPostponed();  // he is held up
    void TapAim();
    void UseOnTarget(bool mayAim, bool isLeaving = false);
    void UseAfterwards();
    void UseSkill();
    void Try(bool onTarget);
    void UpgradeSkill();
    void ChangeSkillIconTexture();

    engine::Vector3 iconHome;
    bool isOwed = false;       // it was tapped while he was held up
    engine::Vector3 walkThen;  // where he had been sent by then
};

void RegisterUIButtonSkill();
