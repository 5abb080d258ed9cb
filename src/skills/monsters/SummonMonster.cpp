/*
 * Brings a monster onto the field for the summoner's side, reusing a deactivated one of the same
 * code before building another. A new one is entered with the entity manager first; from there
 * both take the same path, which sets life, behaviour, place, level and size afresh.
 */
#include "skills/monsters/SummonMonster.h"

#include "ai/ZKComponent_AI.h"
#include "combat/ZKComponent_Combat.h"
#include "data/ZKUniqueCodeInfo.h"
#include "sim/ZKGameWorld.h"

ZKUnitEntity* SummonMonster(const ZKUnitEntity& summoner, uint8_t middleCode, engine::Vector3 position, int level) {
    const uint32_t code = ZKUniqueCodeInfo::MakeUniqueCode(ZKUniqueCodeDefine::HighCode_Monster, middleCode, 0);
    ZKGameWorld* world = ZKGameWorld::Singleton();
    ZKEntityManager* units = world->EntityManager();
    auto* monster = dynamic_cast<ZKUnitEntity*>(units->FindDeactivatedEntity(code, summoner.ForceCode()));
    if (!monster) {
        monster = world->CreateNonPlayerCharacter(code, summoner.ForceCode());
        if (!monster) return nullptr;
        units->AddEntity(monster->instanceID, monster);
    }
    units->ActivateEntity(monster);
    monster->UnhideEntity();
    monster->ChangeAliveState(true);
    monster->AI()->SetAIType(ZKComponent_AI::AIType::Minion, false);
    monster->SetPosWithRenderer(position);
    monster->level = static_cast<int8_t>(level);
    // Reads the level just stored, so the order matters. The level is kept in eight bits and must
    // not exceed 127.
    monster->Combat()->SetUnitStatus(monster->level);
    monster->object->SetLocalScale(engine::One);
    return monster;
}
