#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Object.h"

class ZKTouchEventHandler;
class ZKTouchMaster;
class ZKUnitEntity;

/// Base of the shapes on the ground with which the player aims a skill. While one is open, touches aim: its first frame
/// with a touch arms it, and the release of a later frame hands the answer to the skill that asked.
class ZKSkillUIBase : public engine::Component {
public:
    using CallbackSkillArea = std::function<void(engine::Vector3 position, bool isCancel)>;
    using CallbackSkillTarget = std::function<void(ZKUnitEntity* unit)>;  // may be none
    using CallbackSkillDirection = std::function<void(engine::Vector3 direction)>;
    using CallbackSkillFanShapedDirection = CallbackSkillDirection;
    using CallbackSkillQuadrangleDirection = CallbackSkillDirection;

    void Loaded() override;
    void LateFrame() override;

    virtual void StartGettingData();  // opens the aim, unless its template lacks a part
    virtual void EndGettingData();    // closes it; touches are orders again
    virtual void EndTouch() {}        // delivers the answer

    // What skills ask for; each shape answers its own question.
    virtual void GetAreaForSkill(ZKUnitEntity*, CallbackSkillArea, float, float, bool) {}  // range, radius, walls count
    virtual void GetUnitForSkill(ZKUnitEntity*, CallbackSkillTarget, float) {}             // range
    virtual void GetDirectionForSkill(ZKUnitEntity*, CallbackSkillDirection, float) {}     // length
    virtual void GetFanShapedDirectionForSkill(ZKUnitEntity*, CallbackSkillFanShapedDirection, float) {}
    virtual void GetQuadrangleDirectionForSkill(ZKUnitEntity*, CallbackSkillQuadrangleDirection, float) {}

    bool isUIActive = false;               // open
    bool isClickPushed = false;            // armed
    engine::Ref<ZKUnitEntity> unitEntity;  // who uses the skill
    engine::Vector3 direction;             // the answer of most shapes

protected:
    using Part = engine::Ref<engine::Object>;

    virtual std::vector<Part> Parts() const = 0;   // what is drawn
    virtual void Aim(ZKTouchMaster& touches) = 0;  // every frame while open

    engine::Vector3 CasterPosition() const;
    engine::Vector3 CasterForward() const;
    /// Where this frame's touch points: at the unit that the aim is locked onto, else at the ground below the finger.
    /// False without one, or before the aim is armed.
    bool FindAimedPoint(ZKTouchMaster& touches, engine::Vector3& point) const;
    /// Arms the aim, or answers it and tells so.
    bool TakeTouch(const ZKTouchEventHandler& touch);
    void Close();  // after the answer: the same release is no tap on the ground as well

    static void Place(engine::Object* part, engine::Vector3 position, engine::Vector3 scale,
                      engine::Quaternion turn = {});
};
