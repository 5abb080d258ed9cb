/*
 * Tests the pooled missiles that skills shoot: how the factory lends and takes them back, how they
 * fly, and how their parts report. A flight is set up by position, range checker and mover, and
 * begins with Launch; the checker calls its receiver on arrival, and the receiver decides what
 * happens to the missile. A timer or DisposeMissile returns it to the pool, where the next caller
 * may get the same object again. For that reason several tests check that nothing from an earlier
 * flight disturbs a later one.
 */
#include <gtest/gtest.h>

#include <set>

#include "skills/ZKMeshEffectContainer.h"
#include "skills/ZKMissileFactory.h"
#include "skills/ZKMissileObject.h"
#include "support/TestWorld.h"

using engine::Vector3;

namespace {

struct Missiles : testing::Test {
    TestWorld world;
    // Declared after world, so the factory is fetched when the world already exists.
    ZKMissileFactory& factory = *ZKMissileFactory::Singleton();

    /// In flight and counting its arrivals.
    ZKMissileObject* Shot(int& arrivals, Vector3 from = {}, float tolerance = 0.25f) {
        ZKMissileObject* missile = factory.GetNewMissile();
        missile->SetPosition(from);
        missile->rangeChecker.SetDistanceTolerance(tolerance);
        // Holds a reference to the caller's counter, which therefore has to live as long as this
        // missile may still arrive.
        missile->rangeChecker.SetReceiver([&arrivals](ZKRangeChecker&) { ++arrivals; });
        return missile;
    }
};

/// Catches whom the test has not excused, and notes who came and went.
struct Catcher : ZKMissileEntityCollectorListener {
    using Units = ZKMissileEntityCollector::Units;

    // Asked while units are being collected, so a change of excused shows at a later step without
    // any further call.
    bool CheckCollectableCondition(ZKUnitEntity* unit) override { return !excused.contains(unit); }
    void UnitCollectorHasChanged(ZKMissileEntityCollector& collector) override {
        ++calls;
        // Keeps the lists of the latest call and drops those of earlier ones, so a test has to
        // look before the next change.
        entered = collector.recentEnteredList;
        exited = collector.recentExitedList;
    }

    std::set<ZKUnitEntity*> excused;
    ZKMissileEntityCollector::UnitsByForce entered, exited;
    int calls = 0;
};

}  // namespace

TEST_F(Missiles, PoolGrowsWhenAllAreInFlight) {
    std::set<ZKMissileObject*> flying;
    // The set drops duplicates, so a size of 30 proves that no missile was lent twice.
    for (int i = 0; i < 30; ++i)
        flying.insert(factory.GetNewMissile());
    EXPECT_EQ(flying.size(), 30u);
    ZKMissileObject* extra = factory.GetNewMissile();
    // Names count from zero, which makes this the thirty-first.
    EXPECT_EQ(extra->object->name, "Missile_30");
    EXPECT_TRUE(extra->active && extra->object->Shown());

    // All the others are in flight, so the next request has to return this one instead of growing
    // the pool to 32.
    ZKMissileObject* spent = factory.missileStorage[7];
    factory.DisposeMissile(spent);
    EXPECT_FALSE(spent->object->Shown());
    EXPECT_EQ(factory.GetNewMissile(), spent);
    EXPECT_EQ(factory.missileStorage.size(), 31u);
}

TEST_F(Missiles, FollowsItsTargetAndArrivesOnce) {
    ZKUnitEntity* target = world.Hero(GameTerms::Red, {3, 0, 0});
    // Puts the point to be hit at (3, 1, 0), level with the start, so that the missile faces
    // exactly right.
    target->projectileImpactY = 1;
    int arrivals = 0;
    ZKMissileObject* missile = Shot(arrivals, {0, 1, 0});
    missile->rangeChecker.SetDistCheckingTarget(target, true);
    missile->rangeChecker.StartDistChecking();
    // At 30 units a second it covers one unit in a step.
    missile->mover.InitializeWithFollowingType(target, 30, true);
    missile->Launch();
    EXPECT_EQ(missile->FacingDirection(), engine::Right);
    EXPECT_EQ(missile->object->Position(), missile->Position());

    world.Step(2);
    EXPECT_EQ(missile->Position(), (Vector3{2, 1, 0}));
    // The new point to be hit is half a unit away, less than one step, so the missile has to stop
    // there instead of flying past.
    target->SetPosition({2, 0, 0.5f});
    world.Step();
    EXPECT_EQ(missile->Position(), target->ProjectileHitPos());  // never beyond
    EXPECT_EQ(arrivals, 0);                                      // looks before it moves
    // Two steps more than the arrival needs, to show that it is reported once and not at each step
    // spent at the target.
    world.Step(3);
    EXPECT_EQ(arrivals, 1);

    missile->rangeChecker.StartDistChecking();
    target->SetPosition({9, 0, 0});
    // The target is now far out of reach, yet its death counts as an arrival.
    target->ChangeAliveState(false);
    world.Step(2);
    EXPECT_EQ(arrivals, 2);  // releases the skill that waits
}

TEST_F(Missiles, StraightShotsArriveWhateverTheirRange) {
    // At one unit a step with a tolerance of 0.01, a missile would jump over an end at 0.4 or 3.7.
    // The arrival must be noticed all the same, and a range of zero must also arrive.
    for (const float range : {0.0f, 0.4f, 1.0f, 3.7f, 5.0f, 7.5f}) {
        int arrivals = 0;
        ZKMissileObject* missile = Shot(arrivals, {1, 1, 1}, 0.01f);
        missile->rangeChecker.SetMaxDistance(engine::Forward, range);
        missile->rangeChecker.StartDistChecking();
        missile->mover.InitializeWithMoveType(engine::Forward * 30);
        missile->Launch();
        // The longest range, 7.5, takes eight steps; the rest is room for a second, wrong arrival
        // to show.
        world.Step(12);
        EXPECT_EQ(arrivals, 1) << range;
        // Ends the flight before arrivals, which the receiver refers to, goes out of scope.
        factory.DisposeMissile(missile);
    }
}

TEST_F(Missiles, MayFlyOnFromItsOwnArrival) {
    ZKUnitEntity *first = world.Hero(GameTerms::Red, {1, 0, 0}), *second = world.Hero(GameTerms::Red, {1, 0, 3});
    std::vector<ZKUnitEntity*> hit;
    // A std::function, since the receiver inside has to call shoot again by name.
    std::function<void(Vector3, ZKUnitEntity*)> shoot = [&](Vector3 from, ZKUnitEntity* target) {
        ZKMissileObject* missile = factory.GetNewMissile();
        missile->SetPosition(from);
        // Runs long after this call of shoot has returned. It captures by reference, so it may use
        // the test's own variables but must not touch from or target.
        missile->rangeChecker.SetReceiver([&](ZKRangeChecker& checker) {
            hit.push_back(checker.GetTargetUnit());
            // Read before the missile is given back, because shoot may get this very missile and
            // move it.
            const Vector3 place = checker.GetParentMissileObject()->Position();
            factory.DisposeMissile(checker.GetParentMissileObject());
            // Without the condition each arrival at the second unit would shoot again. The call
            // comes last, as it may set a new receiver on the missile whose receiver is running.
            if (hit.size() == 1) shoot(place, second);
        });
        missile->rangeChecker.SetDistanceTolerance(0.25f);
        missile->rangeChecker.SetDistCheckingTarget(target, false);
        missile->rangeChecker.StartDistChecking();
        missile->mover.InitializeWithFollowingType(target, 30, false);
        missile->Launch();
    };
    shoot({}, first);
    world.Step(10);
    EXPECT_EQ(hit, (std::vector{first, second}));
    for (const ZKMissileObject* missile : factory.missileStorage)
        EXPECT_FALSE(missile->active);
}

TEST_F(Missiles, GivesItsPictureBackUnlessSomebodyElseHasIt) {
    // Must exist before a missile asks for its picture.
    engine::Object::Make("Effects")->Add<ZKMeshEffectContainer>();
    ZKMissileObject* missile = factory.GetNewMissile();
    ZKMeshEffectWrapper* picture = missile->SetLinkedEffect("Turret_Missile", 0);
    ASSERT_NE(picture, nullptr);
    EXPECT_EQ(picture->meshEffect->Parent(), missile->object);
    missile->SetPosition({5, 1, 0});
    factory.DisposeMissile(missile);
    world.app.Frame(0.01f);
    // The picture outlives the flight: it stays visible for a while and becomes free later.
    EXPECT_TRUE(picture->meshEffect->Shown());
    EXPECT_EQ(picture->meshEffect->Position(), Vector3(5, 1, 0)) << "seen where the missile has got to";
    world.app.Run(8, 0.2f);
    EXPECT_FALSE(picture->inUse);

    EXPECT_EQ(factory.GetNewMissile()->SetLinkedEffect("Turret_Missile", 0.1f), picture);
    world.app.Run(8, 0.2f);  // over before the flight is
    // Stands for another user who has taken the picture after it ran out. Disposing of the missile
    // must not stop it then, so it is still in use after a run as long as the one that ended it
    // above.
    picture->StartEffect();
    factory.DisposeMissile(missile);
    world.app.Run(8, 0.2f);
    EXPECT_TRUE(picture->inUse);
    EXPECT_EQ(missile->SetLinkedEffect("Unknown", 0), nullptr);
}

TEST_F(Missiles, TimerGivesBack) {
    ZKMissileObject* missile = factory.GetNewMissile();
    missile->timer.SetTimer(1);
    missile->timer.StartTimer();
    // A timer that is already running keeps its one second: still active after 30 steps, given
    // back at the next.
    missile->timer.SetTimer(5);
    world.Step(30);
    EXPECT_TRUE(missile->active);
    world.Step();
    EXPECT_FALSE(missile->active);

    // Without a time the missile goes back at the first step, and no time from the earlier flight
    // applies.
    factory.GetNewMissile()->timer.StartTimer();  // never set
    world.Step();
    EXPECT_FALSE(missile->active);
}

TEST_F(Missiles, CollectorTellsWhoEntersAndLeaves) {
    ZKUnitEntity *red = world.Hero(GameTerms::Red, {2, 0, 0}), *monster = world.Monster({0, 0, 1});
    world.Hero(GameTerms::Blue);  // of a side that is not watched
    Catcher catcher;
    ZKMissileObject* missile = factory.GetNewMissile();
    missile->SetPosition({0, 5, 0});  // height doesn't count
    missile->entityCollector.RegisterListener(&catcher);
    missile->entityCollector.AddForceThatYouWantToCheck(GameTerms::Red);
    missile->entityCollector.AddForceThatYouWantToCheck(GameTerms::Neutral);
    missile->entityCollector.checkingRadius = 2;
    missile->entityCollector.StartCollecting();

    using Units = Catcher::Units;
    // Two steps but one call: the listener hears of changes, not of each look.
    world.Step(2);
    EXPECT_EQ(catcher.calls, 1);
    EXPECT_EQ(catcher.entered[GameTerms::Neutral], Units{monster});
    EXPECT_EQ(catcher.entered[GameTerms::Red], Units{});  // on the edge is outside

    // One unit enters and another leaves before the next look, and a single call reports both.
    red->SetPosition({1, 0, 0});
    monster->SetPosition({0, 0, 9});
    world.Step(2);
    EXPECT_EQ(catcher.calls, 2);
    EXPECT_EQ(catcher.entered[GameTerms::Red], Units{red});
    EXPECT_EQ(catcher.exited[GameTerms::Neutral], Units{monster});

    catcher.excused = {red};  // dropped without leaving, and entering again later
    world.Step(2);
    // An excused unit vanishes from the stored list silently, so the listener gets no word of it
    // leaving. Once it is allowed again it counts as newly entered.
    EXPECT_EQ(catcher.calls, 2);
    EXPECT_TRUE(missile->entityCollector.currentStoredList[GameTerms::Red].empty());
    catcher.excused.clear();
    world.Step();
    EXPECT_EQ(catcher.calls, 3);
    EXPECT_EQ(catcher.entered[GameTerms::Red], Units{red});
}
