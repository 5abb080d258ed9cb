/*
 * Registers the pictures, then the tuning fields that skills share through their base class, and
 * last the hero and monster skills.
 */
#include "skills/RegisterSkills.h"

#include "engine/scene/Values.h"
#include "skills/SkillRegistry.h"

void RegisterSkills() {
    RegisterPictures();

    using Base = ZKSkillScriptBase;
    engine::Describe<Base>("ZKSkillScriptBase")
        .Fields<&Base::isEnable, &Base::mpCost, &Base::totalProcessTime, &Base::totalCoolTime, &Base::areaRad,
                &Base::distance, &Base::arrowDistVal>();

    RegisterHeroSkills();
    RegisterMonsterSkills();
}
