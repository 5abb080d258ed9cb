/*
 * Keeps a list of pairs, each a thing of the world and a thing of the interface under an ID of its
 * own. `Sync` adds a pair, `SM_Sync` does the same from named values, and `GetSyncObject` finds it
 * again by the ID. Adding pairs does not depend on `Initialize`.
 */
#include "hud/battle/ZKWorldToScreenSync.h"

#include <algorithm>

#include "data/ZKGameDataDefine.h"
#include "data/ZKIDGenerator.h"
#include "engine/base/Log.h"
#include "match/ZKGameManager.h"
#include "match/ZKSceneBase.h"

// Changes nothing when it fails, so it can be tried again later.
bool ZKWorldToScreenSync::Initialize() {
    const ZKSceneBase* scene = ZKGameManager::Singleton()->currScene;
    const engine::Object* screen = started && scene ? scene->object_UIScreenSpace.Get() : nullptr;
    if (!screen) return false;
    linkedUIRoot = screen->Get<engine::Root>();
    return initialized = true;
}

// Does not look for an existing pair: the same two things given twice make two pairs with two IDs.
int ZKWorldToScreenSync::Sync(engine::Object* Src, engine::Object* Des, engine::Vector3 LengthScale) {
    const int id = ZKIDGenerator::Presentation()->GenerateID(ZKGameDataDefine::ENTITYTYPE_UI);
    pairTransforms.push_back({id, Src, Des, LengthScale});
    return id;
}

template <class T>
static const T* Find(const ZKWorldToScreenSync::Values& values, std::string_view key) {
    // The map compares with `std::less<>`, so the key is looked up without building a string.
    const auto found = values.find(key);
    return found == values.end() ? nullptr : std::get_if<T>(&found->second);
}

void ZKWorldToScreenSync::SM_Sync(const Values& values) {
    const auto *from = Find<engine::Object*>(values, "Src"), *to = Find<engine::Object*>(values, "Desc");
    const auto *x = Find<float>(values, "LengthScale_X"), *y = Find<float>(values, "LengthScale_Y");
    // `Find` answers null for a missing key as well as for a value of the wrong type; either way
    // no pair is added.
    if (!from || !to || !x || !y) return engine::Log::Error("A pair of things lacks one of its values");
    Sync(*from, *to, {*x, *y, 0});
}

// The pairs are in a list, so the pointer stays valid while others come and go, until this pair
// itself is removed.
ZKWorldToScreenSync::PairOfTransform* ZKWorldToScreenSync::GetSyncObject(int ID) {
    const auto found = std::ranges::find(pairTransforms, ID, &PairOfTransform::ID);
    return found == pairTransforms.end() ? nullptr : &*found;
}
