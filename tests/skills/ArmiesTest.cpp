#include <gtest/gtest.h>

#include <algorithm>

#include "combat/ZKComponent_Combat.h"
#include "data/RegisterData.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKUniqueCodeInfo.h"
#include "data/ZKUtility.h"
#include "engine/draw/Camera.h"
#include "match/ZKGameManager.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKMeshEffectContainer.h"
#include "skills/ZKSkillScriptBase.h"
#include "support/TestWorld.h"

using engine::Vector3;

namespace {

constexpr uint8_t Sorcerer = 7, Piker = 11, BlewMaster = 12, MinionKind = 8;

/// Two lines of minions that walk up to each other and strike, without any plan.
class Battle {
public:
    explicit Battle(bool isWatched) {
        RegisterData();
        ResourceInfoManager::Singleton()->Initialize();
        ResourceInfoManager::Singleton()->StartLoadResourceInfo();
        ZKGameManager::Singleton()->InitializeRandomNumber(0);
        if (isWatched) Watch();
        for (int i = 0; i < 12; ++i)
            for (const GameInfo::Team force : {GameInfo::Blue, GameInfo::Red})
                Enlist(i % 3 == 0 ? Sorcerer : i % 5 == 4 ? BlewMaster : Piker, force, i);
    }

    /// The life and place of everybody after each step, to the end.
    std::vector<float> Fight() {
        std::vector<float> history;
        for (int step = 0; step < 6000 && AliveOf(GameInfo::Blue) && AliveOf(GameInfo::Red); ++step) {
            for (ZKUnitEntity* unit : units)
                if (Stands(unit)) Act(*unit);
            world.Step();
            if (isWatched) world.app.Frame(0.02f + 0.01f * static_cast<float>(step % 3));
            for (const ZKUnitEntity* unit : units)
                history.insert(history.end(), {unit->LifePoint(), unit->Position().x, unit->Position().z});
        }
        return history;
    }

    int AliveOf(GameInfo::Team force) const {
        return static_cast<int>(std::ranges::count_if(
            units, [&](const ZKUnitEntity* unit) { return Stands(unit) && unit->ForceCode() == force; }));
    }

private:
    static bool Stands(const ZKUnitEntity* unit) { return unit->IsAlive() && unit->LifePoint() > 0; }

    void Watch() {
        isWatched = true;
        engine::Object* eye = engine::Object::Make("Camera");
        eye->SetTag("MainCamera");
        eye->SetPosition({0, 12, -10});
        eye->Add<engine::Camera>();
        engine::Object::Make("Effects")->Add<ZKMeshEffectContainer>();
    }

    void Enlist(uint8_t kind, GameInfo::Team force, int place) {
        const auto side = static_cast<uint16_t>(force == GameInfo::Red);
        const uint32_t code = ZKUniqueCodeInfo::MakeUniqueCode(MinionKind, kind, side);
        ZKUnitEntity* unit = world.world.CreateNonPlayerCharacter(code, force);
        ASSERT_NE(unit, nullptr);
        world.world.EntityManager()->AddEntity(unit->instanceID, unit);
        world.world.EntityManager()->ActivateEntity(unit);
        unit->ChangeAliveState(true);
        unit->SetPosWithRenderer({force == GameInfo::Blue ? -8.0f : 8.0f, 0, static_cast<float>(place) - 6});
        units.push_back(unit);
    }

    void Act(ZKUnitEntity& unit) {
        ZKUnitEntity* nearest = nullptr;
        const auto distanceTo = [&](const ZKUnitEntity* other) {
            return (other->Position() - unit.Position()).Length();
        };
        for (ZKUnitEntity* other : unit.EnemyInfo()->ourUnitList)
            if (Stands(other) && (!nearest || distanceTo(other) < distanceTo(nearest))) nearest = other;
        if (!nearest) return;
        if (distanceTo(nearest) > unit.AttackRange()) {
            unit.SetPosition(engine::MoveTowards(unit.Position(), nearest->Position(), 0.1f));
            return;
        }
        unit.Skill()->normalAttack->target = nearest;
        unit.Skill()->normalAttack->StartSkillProcessing();
    }

    TestWorld world;
    std::vector<ZKUnitEntity*> units;
    bool isWatched = false;
};

}  // namespace

TEST(Armies, FightAlikeWhetherSomebodyWatchesOrNot) {
    const std::vector<float> unseen = Battle(false).Fight();
    EXPECT_GT(unseen.size(), 24u * 3 * 100);   // some seconds
    EXPECT_LT(unseen.size(), 24u * 3 * 6000);  // to the end
    EXPECT_EQ(Battle(false).Fight(), unseen);
    EXPECT_EQ(Battle(true).Fight(), unseen);
}
