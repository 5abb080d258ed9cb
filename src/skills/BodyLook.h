#pragma once

#include <string>

#include "engine/base/Ref.h"

class ZKComponent_Animation;
class ZKUnitEntity;

/// Another look on a unit's whole body for as long as this lives: stone, storm, smoke. Where several last at once the
/// newest shows; the unit's own look comes back with the end of the last.
class BodyLook {
public:
    BodyLook();
    /// An opacity below 1 needs a look that lets light through, such as "Transparent/Diffuse".
    BodyLook(const ZKUnitEntity* unit, std::string look, float opacity = 1);
    BodyLook(BodyLook&& other) noexcept;
    BodyLook& operator=(BodyLook&& other) noexcept;
    ~BodyLook();

    void End();

private:
    engine::Ref<ZKComponent_Animation> body;
    int id = 0;
};
