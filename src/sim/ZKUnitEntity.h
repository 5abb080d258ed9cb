#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "sim/ZKComponentBase.h"
#include "sim/ZKEntityObject.h"

class Component_Feature;
class Component_Fog;
class ZKComponent_AI;
class ZKComponent_Achievement;
class ZKComponent_Animation;
class ZKComponent_BasisBuff;
class ZKComponent_Buff;
class ZKComponent_Combat;
class ZKComponent_InfoUI;
class ZKComponent_Inventory;
class ZKComponent_MoveControl;
class ZKComponent_Pathfinder;
class ZKComponent_SelfTileUpdator;
class ZKComponent_Skill;
class ZKComponent_SocketBone;
class ZKComponent_VisualMoveControl;
class ZKFakeShadow;
class ZKMeshEffectWrapper;
class ZKPlayerControlAI;
namespace engine {
class CapsuleCollider;
class Picture;
class Sprite;
}  // namespace engine

/// A champion, minion, structure or neutral monster. Lives until the match ends and is used again after its death.
class ZKUnitEntity : public ZKEntityObject {
public:
    /// What an attack by touch may pick.
    enum class TargetType { Invalid = -1, All, Enemy, Ally, Unit, UnitIncludeOwn };
    enum class VisibleState { Normal, Hide, Transparent, Seleted };

    bool Initialize() override;
    void UpdateStep(float fixedTime) override;
    void OnEvent(ZKEventObject& event) override;
    void Activate(ActivationType type) override;

    // Components; null when the unit has none of that kind.
    ZKComponent_Animation* AnimComponent() const { return slots.animation; }
    ZKComponent_Inventory* Inventory() const { return slots.inventory; }
    ZKComponent_Achievement* Achievement() const { return slots.achievement; }
    ZKComponent_SelfTileUpdator* SelfTileUpdator() const { return slots.selfTileUpdator; }
    ZKComponent_SocketBone* SocketBone() const { return slots.socketBone; }
    ZKComponent_Combat* Combat() const { return slots.combat; }
    ZKComponent_Skill* Skill() const { return slots.skill; }
    ZKComponent_BasisBuff* BasisBuff() const { return slots.basisBuff; }
    ZKComponent_Buff* Buff() const { return slots.buff; }
    ZKComponent_AI* AI() const { return slots.ai; }
    ZKComponent_Pathfinder* PathAISystem() const { return slots.pathfinder; }
    ZKComponent_MoveControl* MoveControl() const { return slots.moveControl; }
    ZKComponent_VisualMoveControl* VisualMoveControl() const { return slots.visualMoveControl; }
    Component_Feature* Feature() const { return slots.feature; }
    Component_Fog* Fog() const { return slots.fog; }
    ZKPlayerControlAI* PlayerAgent() const;  // carries out what a player orders; null when none does
    using ComponentTable = std::array<ZKComponentBase*, ZKComponentBase::COMPONENT_MAX_COUNT>;
    const ComponentTable& ComponentList() const { return componentList; }
    void SetComponent(int type, ZKComponentBase* component);  // null empties the slot

    // Current values of the combat component; 0 without one.
    float LifePoint() const;
    float LifePointMax() const;
    float RegenerateLifeRate() const;
    float MagicPoint() const;
    float MagicPointMax() const;
    float RegenerateMagicRate() const;
    float PhysicalDamage() const;
    float PhysicalDefence() const;
    float PhysicalPenetration() const;
    float MagicalDamage() const;
    float MagicalDefence() const;
    float MagicalPenetration() const;
    float CriticalStrikeRate() const;
    float MoveSpeed() const;
    float AttackSpeedRate() const;
    float SkillSpeedRate() const;
    float ReduceCooldownTimeRate() const;
    float HPSteal() const;
    float SkillVamp() const;
    float AttackRange() const;

    // Geometry.
    float ModelRadius() const { return static_cast<float>(tileModelScale) * 0.5f; }
    float ModelScale() const { return static_cast<float>(tileModelScale) * 0.375f; }
    engine::Vector3 ProjectileHitPos() const { return {position.x, projectileImpactY, position.z}; }
    engine::Vector3 WorldProjectileFirePos() const;
    engine::Vector3 GetLookAtToTargetDirection(int direction8) const;  // `ZKUtility::Direction8`

    // What is drawn.
    engine::Object* GetSocket(ZKGameDataDefine::SocketBoneType type) const;  // null without one
    engine::Object* Top();
    engine::Object* Center();
    engine::Object* Hitted();
    bool VisibleToCamera();  // never read it inside the simulation
    void HideEntity();
    void UnhideEntity();
    void AddUsedEffect(ZKMeshEffectWrapper* effect);
    void RemoveUsedEffect(ZKMeshEffectWrapper* effect);
    void HideUsedEffect(bool shown);
    void UpdateVisible();

    std::vector<ZKUnitEntity*> FindTargetEntity(ZKGameDataDefine::TargetType type);
    void InitAttackType() { attackType = TargetType::Enemy; }
    bool IsMyTeam() const;  // the local player's

    // Life, bushes and invincibility.
    void ChangeAliveState(bool alive);
    void ResetObject();
    void EnterBush(int bushNum);
    void ExitBush();
    bool IsHideBush() const { return isHideBush; }
    void SetIsHideBush(bool hidden) { isHideBush = hidden; }
    int BushNumber() const { return bushNumber; }
    void SetInvincible(bool on);
    void ResetDestructable();
    int DestructableTier() const { return destructableTier; }
    void SetDestructableTier(int tier) { destructableTier = tier; }

    int8_t level = 0;
    int experience = 0;
    int cGrade = 0, cLevel = 0;  // the champion's stars and level on its account
    int skin = 0;
    int compensation_Experience = 0, compensation_Money = 0;  // for whoever kills it
    TargetType attackType = TargetType::Enemy;
    engine::CapsuleCollider* selfCollider = nullptr;  // for touches
    float projectileImpactY = 0;                      // height where missiles hit
    engine::Vector3 projectileFirePos;                // in the unit's own frame
    int tileModelScale = 1;                           // footprint in tiles
    float indicatorScale = 1, shadowScale = 1;
    float infoUIHeight = 1;
    engine::Ref<ZKFakeShadow> fakeShadow;
    int cachedVisibleToCameraTurn = -1;
    bool isVisibleToCamera = false;
    int bushNumber = -1;      // -1: in none
    bool isHideBush = false;  // unseen by the other side
    engine::Ref<engine::Sprite> miniMap, border;
    engine::Ref<engine::Picture> miniMapTex;
    engine::Ref<engine::Object> miniMapTransform;
    engine::Ref<engine::Object> top, center, hitted;
    int16_t idxPassage = 0;    // the route that a minion follows
    int destructableTier = 0;  // of a structure: open to attack once the enemy has reached it
    int buffID_Invincible = -1;
    bool enableAnimation = true;  // false: not to be picked as a target
    VisibleState visibleState = VisibleState::Normal;
    float distance = 0;      // sort key while targets are cycled
    float respawnTimer = 0;  // seconds
    bool isClone = false;
    ZKUnitEntity* Summoner = nullptr;
    bool isUIVisible = false;
    int group = 0;                              // of monsters; below 1: none
    ZKUnitEntity* AttackingMeEntity = nullptr;  // who hit it last
    ZKUnitEntity* AttackingEntity = nullptr;    // whom it hit last
    bool RoninSkill3_Hide = false;              // in smoke: no default attack finds it
    bool isInSantuaryArea = false;
    std::vector<ZKMeshEffectWrapper*> effectContainer;

private:
    void TakeArtData();
    void AddCollider();
    void SetupComponents();
    void InitializeComponents();
    VisibleState SeenState() const;

    /// The table again, each component as what it is.
    struct Slots {
        ZKComponent_Animation* animation = nullptr;
        ZKComponent_Inventory* inventory = nullptr;
        ZKComponent_Achievement* achievement = nullptr;
        ZKComponent_SelfTileUpdator* selfTileUpdator = nullptr;
        ZKComponent_SocketBone* socketBone = nullptr;
        ZKComponent_Combat* combat = nullptr;
        ZKComponent_Skill* skill = nullptr;
        ZKComponent_BasisBuff* basisBuff = nullptr;
        ZKComponent_Buff* buff = nullptr;
        ZKComponent_AI* ai = nullptr;
        ZKComponent_Pathfinder* pathfinder = nullptr;
        ZKComponent_MoveControl* moveControl = nullptr;
        ZKComponent_VisualMoveControl* visualMoveControl = nullptr;
        Component_Feature* feature = nullptr;
        Component_Fog* fog = nullptr;
    };
    Slots slots;
    ComponentTable componentList{};
};
