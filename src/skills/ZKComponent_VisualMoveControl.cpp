#include "skills/ZKComponent_VisualMoveControl.h"

#include <algorithm>
#include <utility>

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

/// From the middle of a figure to where the next one may begin.
static float Breadth(const ZKUnitEntity& unit) {
    constexpr float champion = 0.7f, smallest = 0.5f;
    return unit.IsHero() ? champion : std::max(unit.ModelScale(), smallest);
}

/// Share of the way that one of two makes for the other. The player's own champion stays where the hand has put him;
/// whoever walks makes way for those who stand, for there nobody sees it, and a minion for a champion.
float ZKComponent_VisualMoveControl::YieldsTo(const ZKComponent_VisualMoveControl& other) const {
    constexpr float more = 0.8f;
    const bool isHero = unitEntity->IsHero();
    if (other.unitEntity->IsPlayer()) return 1;
    if (other.walks != walks) return walks ? more : 1 - more;
    return other.unitEntity->IsHero() == isHero ? 0.5f : isHero ? 1 - more : more;
}

/// Away from the pictures that are too close, as a speed; rather beside them than behind, where nobody sees him.
Vector3 ZKComponent_VisualMoveControl::Push() const {
    constexpr float pace = 8;                 // a second, for each unit that is missing between two
    constexpr float depth = 0.7f;             // what a step back counts, seen from above
    constexpr Vector3 apart{0.1f, 0, 0.05f};  // how two part who share a spot
    Vector3 push;
    for (const GameTerms::Team force : {GameTerms::Neutral, GameTerms::Blue, GameTerms::Red}) {
        const ZKGamePlay_TeamInfo* team = ZKGameWorld::Singleton()->GetTeamInfoByForce(force);
        if (!team) continue;
        for (const ZKUnitEntity* other : team->ourUnitList) {
            const ZKComponent_VisualMoveControl* its = other->VisualMoveControl();
            if (!its || its == this) continue;
            const float gap = Breadth(*unitEntity) + Breadth(*other);
            const Vector3 way = OnGround(place + aside - its->place - its->aside);
            if (way.SqrLength() >= gap * gap / (depth * depth) || !IsBody(*other)) continue;
            const int id = unitEntity->instanceID;
            const bool isFirst = other->IsPlayer() ? id % 2 == 0 : id < other->instanceID;  // to both sides of him
            const Vector3 parted = isFirst ? way + apart : way - apart, seen{parted.x, 0, parted.z * depth};
            const float missing = gap - seen.Length();
            if (missing <= 0) continue;
            const Vector3 beside{seen.x, 0, seen.z * depth};
            push += beside.Normalized() * (missing * pace * YieldsTo(*its));
        }
    }
    return push;
}

/// Little by little, and back again when there is room; slower while he stands, or he would slide.
void ZKComponent_VisualMoveControl::StepAside() {
    constexpr float farthest = 1;
    const float fastest = walks ? 2 : 0.45f, pace = walks ? 2 : 0.3f;
    const Vector3 speed = Push() - aside * pace;
    aside += speed.Normalized() * (std::min(speed.Length(), fastest) * engine::Clock::FrameTime());
    aside = aside.Normalized() * std::min(aside.Length(), farthest);
}

void ZKComponent_VisualMoveControl::Frame() {
    constexpr float slowest = 0.5f;  // that is seen as walking
    if (!unitEntity) return;
    EasePicture(*unitEntity);
    engine::Object* picture = unitEntity->GetRenderingTransform();
    if (!picture || !ZKGameWorld::Singleton() || unitEntity->IsStructure()) return;
    const Vector3 last = std::exchange(place, picture->Position());
    walks = engine::Distance(last, place) > slowest * engine::Clock::FrameTime();
    picture->SetPosition(place + aside);
    if (IsBody(*unitEntity) && !unitEntity->IsPlayer()) StepAside();  // the dead lie where they fell
}
