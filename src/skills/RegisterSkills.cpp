#include "skills/RegisterSkills.h"

#include "engine/Values.h"
#include "skills/SkillRegistry.h"

void RegisterSkills() {
    RegisterPictures();

    using Base = ZKSkillScriptBase;
    engine::Describe<Base>("ZKSkillScriptBase")
        .Field<&Base::isEnable>("isEnable")
        .Field<&Base::mpCost>("mpCost")
        .Field<&Base::totalProcessTime>("totalProcessTime")
        .Field<&Base::totalCoolTime>("totalCoolTime")
        .Field<&Base::areaRad>("areaRad")
        .Field<&Base::distance>("distance")
        .Field<&Base::arrowDistVal>("arrowDistVal");

    RegisterHeroSkills();
    RegisterMonsterSkills();
}
