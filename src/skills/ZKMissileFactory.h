#pragma once

#include <vector>

#include "engine/base/Ref.h"

class ZKMissileObject;
namespace engine {
class Object;
}

/// The missiles of a match, made once and used again.
class ZKMissileFactory {
public:
    static ZKMissileFactory* Singleton();  // of the current world

    ZKMissileFactory();
    ~ZKMissileFactory();

    void Initialize();
    void UpdateStep(float fixedTime);
    ZKMissileObject* GetNewMissile();               // active, never null
    void DisposeMissile(ZKMissileObject* missile);  // free again at once

    std::vector<ZKMissileObject*> missileStorage;  // in the order made, for the whole match
    engine::Ref<engine::Object> selfTransform;     // all of them hang here

private:
    ZKMissileObject* AddMissile();
};
