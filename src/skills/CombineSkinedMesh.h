#pragma once

#include "engine/scene/Object.h"

/// Puts a weapon that was made for itself into the hand of a model: it moves with the model's bones of the same names.
class CombineSkinedMesh : public engine::Component {
public:
    void Loaded() override;

    engine::Ref<engine::Object> weapon;          // hidden from then on
    engine::Ref<engine::Object> shortyOnceWorn;  // the last piece in the hand
};

void RegisterCombineSkinedMesh();
