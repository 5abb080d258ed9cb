/*
 * For each skinned piece below the weapon, makes a new object under the model's hand socket, or
 * under the model itself without one, that carries the piece's data but hangs on the model's
 * bones.
 */
#include "skills/CombineSkinedMesh.h"

#include "engine/draw/Skin.h"
#include "engine/scene/Values.h"

static engine::Object* Wear(const engine::Skin& piece, engine::Object* model, engine::Object* hand) {
    engine::Object* worn = engine::Object::Make(piece.object->name, hand);
    worn->SetLayer(piece.object->Layer());
    auto* skin = worn->Add<engine::Skin>();
    skin->data = piece.data;
    skin->materials = piece.materials;
    skin->bindings = piece.bindings;
    // A bone without a namesake in the model is entered as null rather than left out, so that the
    // later ones keep their index.
    for (const auto& bone : piece.bones)
        skin->bones.emplace_back(bone ? model->FindDeepOrSelf(bone->name) : nullptr);
    return worn;
}

void CombineSkinedMesh::Loaded() {
    if (!weapon) return;
    engine::Object* hand = object->FindDeep("Socket_Weapon1");
    for (engine::Skin* piece : weapon->GetAllBelow<engine::Skin>()) {
        piece->Loaded();  // which may still be to come
        shortyOnceWorn = Wear(*piece, object, hand ? hand : object);
    }
    weapon->SetVisible(false);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterCombineSkinedMesh() {
    engine::Describe<CombineSkinedMesh>("CombineSkinedMesh").Fields<&CombineSkinedMesh::weapon>();
}
