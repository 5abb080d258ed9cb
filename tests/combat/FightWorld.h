#pragma once

#include "data/ResourceInfoManager.h"
#include "data/ZKResInfo_UnitStatus.h"
#include "support/TestWorld.h"

/// A world whose units have stats: 1000 life, 100 mana, one attack a second, and what a test writes into their rows
/// before it makes them.
class FightWorld : public TestWorld {
public:
    using Row = std::shared_ptr<ZKResInfo_UnitStatus>;
    using TestWorld::TestWorld;

    static Row Add(uint32_t kind) {
        auto row = std::make_shared<ZKResInfo_UnitStatus>();
        row->status.SetLife(0, 1000);
        row->status.SetMagic(0, 100);
        row->status.SetAttackSpeed(0, 1);
        ResourceInfoManager::Singleton()->infoTable_UnitStatus->Add(kind, row);
        return row;
    }

    Row heroes = Add(ZKGameDataDefine::ENTITYTYPE_HERO);
    Row minions = Add(ZKGameDataDefine::ENTITYTYPE_MINION);
    Row structures = Add(ZKGameDataDefine::ENTITYTYPE_STRUCTURE);
    Row monsters = Add(ZKGameDataDefine::ENTITYTYPE_NEUTRAL);
};
