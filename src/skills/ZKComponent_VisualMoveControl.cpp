#include "skills/ZKComponent_VisualMoveControl.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKUnitEntity.h"
#include "skills/EasePicture.h"
#include "skills/SkillMoves.h"

using engine::Vector3;

static bool IsBody(const ZKUnitEntity& unit) {
    return unit.IsAlive() && !unit.IsStructure() &&
           unit.CurrentActivation() == ZKEntityObject::ActivationType::Activated;
}

/// Away from those who stand too close, and rather beside them than behind, where nobody sees him. The player's own
/// champion stays where the hand has put him.
Vector3 ZKComponent_VisualMoveControl::Push() const {
    constexpr float closeness = 0.8f;  // share of both radii that stays between two
    constexpr float farthest = 1;
    Vector3 push;
    if (unitEntity->IsPlayer()) return push;
    for (const GameTerms::Team force : {GameTerms::Neutral, GameTerms::Blue, GameTerms::Red}) {
        const ZKGamePlay_TeamInfo* team = ZKGameWorld::Singleton()->GetTeamInfoByForce(force);
        if (!team) continue;
        for (const ZKUnitEntity* other : team->ourUnitList) {
            const float gap = closeness * (unitEntity->ModelScale() + other->ModelScale());
            const Vector3 way = OnGround(unitEntity->Position() - other->Position());
            if (way.SqrLength() >= gap * gap || other == unitEntity || !IsBody(*other)) continue;
            const int id = unitEntity->instanceID;
            const bool isFirst = other->IsPlayer() ? id % 2 == 0 : id < other->instanceID;  // to both sides of him
            const bool isRight = aside.x != 0 ? aside.x > 0 : isFirst;
            const Vector3 beside{way.x + (isRight ? 0.4f : -0.4f) * gap, 0, way.z};
            push = push + beside.Normalized() * ((gap - way.Length()) * (other->IsPlayer() ? 1 : 0.5f));
        }
    }
    return push.Normalized() * std::min(push.Length(), farthest);
}

void ZKComponent_VisualMoveControl::Frame() {
    constexpr float pace = 6;  // a second
    if (!unitEntity) return;
    EasePicture(*unitEntity);
    engine::Object* picture = unitEntity->GetRenderingTransform();
    if (!picture || !ZKGameWorld::Singleton() || unitEntity->IsStructure()) return;
    if (IsBody(*unitEntity))  // the dead lie where they fell
        aside = engine::Lerp(aside, Push(), std::min(engine::Clock::FrameTime() * pace, 1.0f));
    picture->SetPosition(picture->Position() + aside);
}
