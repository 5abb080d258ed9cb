#include "map/StageScenery.h"

#include "engine/draw/Mesh.h"
#include "engine/draw/Skin.h"

using engine::Object;

/// The children, the youngest first: so they leave the engine's lists at once.
static std::vector<Object*> ChildrenOf(const Object* object) {
    return {object->Children().rbegin(), object->Children().rend()};
}

/// Destroys what is drawn by the piece alone; answers whether nothing is left.
static bool LetGo(Object* part, const engine::Skin& piece) {
    bool isJoined = true;
    for (engine::Component* component : part->Components()) {
        const auto* mesh = engine::As<engine::Mesh>(component);
        isJoined &= mesh && !mesh->materials.empty() && mesh->materials[0] == piece.materials[0];
    }
    for (Object* child : ChildrenOf(part))
        isJoined &= LetGo(child, piece);
    if (isJoined) part->Destroy();
    return isJoined;
}

void StageScenery::FirstFrame() {
    for (Object* each : ChildrenOf(object)) {
        const auto* piece = each->Get<engine::Skin>();
        if (!piece || !piece->still || !piece->data) continue;
        for (Object* part : ChildrenOf(each))
            LetGo(part, *piece);
    }
}
