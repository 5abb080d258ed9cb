#include "hud/battle/Graduation.h"

#include "engine/scene/Values.h"

void RegisterGraduation() {
    engine::Describe<Graduation>("Graduation")
        .Fields<&Graduation::lifeBar, &Graduation::grid, &Graduation::gradations>();
}
