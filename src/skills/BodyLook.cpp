/*
 * Owns one look on a unit through the id that PutOnLook returned. A null body means nothing is
 * left to take off, so a move clears its source and End can be called again.
 */
#include "skills/BodyLook.h"

#include <utility>

#include "sim/ZKUnitEntity.h"
#include "skills/ZKComponent_Animation.h"

BodyLook::BodyLook(const ZKUnitEntity* unit, std::string look, float opacity) : body(unit->AnimComponent()) {
    if (body) id = body->PutOnLook(std::move(look), opacity);
}

BodyLook::BodyLook() = default;
BodyLook::BodyLook(BodyLook&& other) noexcept : body(other.body), id(other.id) {
    other.body = nullptr;
}
BodyLook::~BodyLook() {
    End();
}

BodyLook& BodyLook::operator=(BodyLook&& other) noexcept {
    End();
    body = other.body;
    id = other.id;
    other.body = nullptr;
    return *this;
}

void BodyLook::End() {
    if (body) body->TakeOffLook(id);
    body = nullptr;
}
