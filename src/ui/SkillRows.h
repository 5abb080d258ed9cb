#pragma once

#include <cstdint>

namespace engine {
class Object;
}

/// Tells what the passive and the four skills of a champion do, in the rows "Slot0" to "Slot4" of a scroll list that is
/// a table. Each has an "Icon", a "Label - Name" and a "Label - Desc", and becomes as high as its text.
void FillSkillRows(const engine::Object* list, uint32_t champ);
