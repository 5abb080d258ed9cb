#include "map/StageScenery.h"

#include "engine/Renderer.h"

using engine::Object;

/// Destroys what is drawn by the piece alone; answers whether nothing is left.
static bool LetGo(Object* part, const engine::Skin& piece) {
    bool isJoined = true;
    for (engine::Component* component : part->Components()) {
        const auto* mesh = engine::As<engine::Mesh>(component);
        isJoined &= mesh && !mesh->materials.empty() && mesh->materials[0] == piece.materials[0];
    }
    for (Object* child : std::vector(part->Children()))
        isJoined &= LetGo(child, piece);
    if (isJoined) part->Destroy();
    return isJoined;
}

void StageScenery::FirstFrame() {
    for (const auto* piece : object->GetAllBelow<engine::Skin>())
        if (piece->still && piece->data)
            for (Object* part : std::vector(piece->object->Children()))
                LetGo(part, *piece);
}
