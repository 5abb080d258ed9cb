#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "data/GameTerms.h"
#include "data/ZKBitField.h"
#include "data/ZKGameDataDefine.h"
#include "engine/scene/Object.h"
#include "sim/PictureTime.h"
#include "sim/ZKEventObject.h"

class ZKGamePlay_TeamInfo;
class ZKUnitEntity;
struct UserInfo;

/// Base of everything with an identity in the match: units and missiles. Where it is in the simulation stands apart
/// from where its object is drawn.
class ZKEntityObject : public engine::Component, public ZKIEventListener {
public:
    enum class ActivationType { Invalid = -1, Activated, Deactivated, WaitToActivate, WaitToDeactivate };

    virtual void OnCreate();
    virtual bool Initialize() { return true; }
    virtual void UpdateStep(float) {}
    void OnEvent(ZKEventObject&) override {}
    virtual void Activate(ActivationType type);

    void Loaded() override { OnCreate(); }

    // Place and facing in the simulation.
    engine::Vector3 Position() const { return position; }
    void SetPosition(engine::Vector3 next) { position = next; }  // the object moves there smoothly
    void SetPosWithRenderer(engine::Vector3 next);               // it appears there
    engine::Vector3 FacingDirection() const { return facingDirection.Normalized(); }
    void SetFacingDirection(engine::Vector3 next) { facingDirection = next; }
    void SetFacingDirectionImm(engine::Vector3 next);  // turns the object too
    engine::Vector3 RenderFacingDirection() const { return renderFacingDirection.Normalized(); }
    void SetRenderFacingDirection(engine::Vector3 next) { renderFacingDirection = next; }

    // The object that is drawn.
    void LookAt(engine::Vector3 point);
    void LocalRotate(engine::Quaternion rotation);
    void LocalRotate(engine::Vector3 degrees);
    void WorldRotate(engine::Vector3 degrees);
    engine::Object* GetRenderingTransform() const { return selfTransform; }

    // Kind and side.
    bool Is(uint32_t typeBit) const { return ZKBitField::BitCheck(typeCode, typeBit); }
    bool IsAlive() const { return Is(ZKGameDataDefine::ENTITYTYPE_ALIVE); }
    bool IsDead() const { return !IsAlive(); }
    bool IsPlayer() const { return Is(ZKGameDataDefine::ENTITYTYPE_MY_CHARACTER); }  // the local player's champion
    bool IsHero() const { return Is(ZKGameDataDefine::ENTITYTYPE_HERO); }
    bool IsMinion() const { return Is(ZKGameDataDefine::ENTITYTYPE_MINION); }
    bool IsStructure() const { return Is(ZKGameDataDefine::ENTITYTYPE_STRUCTURE); }
    bool IsNeutral() const { return Is(ZKGameDataDefine::ENTITYTYPE_NEUTRAL); }

    GameTerms::Team ForceCode() const { return forceCode; }
    void SetForceCode(GameTerms::Team next) { forceCode = next; }
    ActivationType CurrentActivation() const { return currentActivation; }
    void SetCurrentActivation(ActivationType next) { currentActivation = next; }
    GameTerms::Team GetEnemyForce() const;             // `Neutral` for a neutral one
    bool IsEnemy(const ZKEntityObject* target) const;  // every neutral one is
    bool IsEnemy(GameTerms::Team force) const;         // `Neutral` never is
    ZKGamePlay_TeamInfo* TeamInfo() const;             // of the own side
    ZKGamePlay_TeamInfo* EnemyInfo() const;
    /// Units of the two other sides; overwritten by the next call anywhere.
    std::array<std::vector<ZKUnitEntity*>, 2>& GetEnemyList() const;

    int instanceID = -1;
    uint32_t entityCode = 0;  // unique code of its table row
    uint32_t typeCode = 0;    // bits of `ZKGameDataDefine`
    ZKGameDataDefine::EntityForm formCode = ZKGameDataDefine::EntityForm::Invalid;
    GameTerms::Team forceCode = GameTerms::Neutral;
    ActivationType currentActivation = ActivationType::Invalid;
    engine::Ref<engine::Object> selfTransform, selfGameObject;  // the own object
    engine::Vector3 position;
    PicturePath picturePath;
    engine::Vector3 facingDirection;
    engine::Vector3 renderFacingDirection;
    bool initialized = false;
    std::shared_ptr<UserInfo> linkedUserData;  // a champion's player

protected:
    bool ShowFor(ActivationType type);  // false once the object is gone
};
