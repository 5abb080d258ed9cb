/*
 * Sets up a match world that moves only when a test calls Step. The constructor registers this
 * object with the updator, which calls back into it on each step, and those callbacks update the
 * world. Units are built in code, entered in the world's entity manager and brought to life before
 * they are handed out.
 */
#include "support/TestWorld.h"

#include "data/ZKIDGenerator.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKComponent_Inventory.h"
#include "sim/ZKSlaveTurnClient.h"

using Define = ZKGameDataDefine;

TestWorld::TestWorld(std::unique_ptr<ZKGameMissionBase> mission, std::unique_ptr<ZKTerrainMap> terrain) {
    GameTerms::Current()->team = GameTerms::Blue;
    GameTerms::Current()->mode = GameTerms::Mode::NormalMatch;
    ZKIDGenerator::StartMatch();
    updator.Initialize();
    updator.SetUpdator(this);
    updator.currentTurn = 0;
    world.Initialize(std::move(terrain), std::move(mission));
    world.isGamePlayStarted = true;
}

ZKUnitEntity* TestWorld::Hero(GameTerms::Team force, engine::Vector3 position) {
    ZKUnitEntity* hero = Unit(Define::ENTITYTYPE_HERO, force, position);
    // The list keeps the order of creation, so a team's first hero made here comes before its
    // later ones.
    hero->TeamInfo()->contHero.push_back(hero);
    return hero;
}
ZKUnitEntity* TestWorld::Minion(GameTerms::Team force, engine::Vector3 position) {
    return Unit(Define::ENTITYTYPE_MINION, force, position);
}
ZKUnitEntity* TestWorld::Structure(GameTerms::Team force, engine::Vector3 position) {
    return Unit(Define::ENTITYTYPE_STRUCTURE, force, position);
}
ZKUnitEntity* TestWorld::Monster(engine::Vector3 position) {
    return Unit(Define::ENTITYTYPE_NEUTRAL, GameTerms::Neutral, position);
}

ZKUnitEntity* TestWorld::Player(engine::Vector3 position) {
    ZKUnitEntity* hero = Hero(GameTerms::Current()->team, position);
    // The flags are added after Unit has done its work, so the ID was generated from the plain
    // hero type, and entityCode still holds just that.
    hero->typeCode |= Define::ENTITYTYPE_PLAYER_CHARACTER | Define::ENTITYTYPE_MY_CHARACTER;
    auto* scene = engine::Object::Make("SceneRoot")->Add<ZKScene_GamePlay>();
    scene->SetEnabled(false);  // its match is this one
    scene->myCharacter = hero;
    return hero;
}

ZKUnitEntity* TestWorld::Unit(uint32_t typeCode, GameTerms::Team force, engine::Vector3 position) {
    auto* unit = engine::Object::Make("Unit")->Add<ZKUnitEntity>();
    unit->entityCode = unit->typeCode = typeCode;
    unit->instanceID = ZKIDGenerator::Singleton()->GenerateID(typeCode);
    unit->forceCode = force;
    unit->level = 1;
    unit->SetPosWithRenderer(position);
    if (unit->IsHero()) unit->object->Add<ZKComponent_Inventory>();
    unit->Initialize();
    world.EntityManager()->AddEntity(unit->instanceID, unit);
    world.EntityManager()->ActivateEntity(unit);
    unit->ChangeAliveState(true);
    return unit;
}

void TestWorld::Step(int count) {
    for (; count > 0; --count) {
        updator.Step();
        // A turn ends when currentStep reaches stepsPerTurn. The count carries over between calls,
        // so many calls of Step(1) give the same turns as one call with their sum.
        if (updator.currentStep < ZKFixedUpdator::stepsPerTurn) continue;
        updator.currentStep = 0;
        ++updator.currentTurn;
    }
}

void TestWorld::TurnStarting(ZKFixedUpdator& updator) {
    if (ZKSlaveTurnClient* client = ZKSlaveTurnClient::Singleton()) client->TurnStarting(updator);
}
