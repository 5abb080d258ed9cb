#include "skills/RegisterSkills.h"

#define CHAMPION(name)     \
    void Register##name(); \
    Register##name()

/// One line for each champion: his file ends with that operation, which describes him.
void RegisterHeroSkills() {
    CHAMPION(Agni);
    CHAMPION(Chiyou);
    CHAMPION(Hades);
    CHAMPION(Hel);
    CHAMPION(HouYi);
    CHAMPION(Isis);
    CHAMPION(Jiknyeo);
    CHAMPION(MasterWong);
    CHAMPION(Max);
    CHAMPION(Medusa);
    CHAMPION(MiHo);
    CHAMPION(Poseidon);
    CHAMPION(Robin);
    CHAMPION(Ronin);
    CHAMPION(Selene);
    CHAMPION(Skadi);
    CHAMPION(SunWuKong);
    CHAMPION(Tao);
    CHAMPION(WhiteRabbit);
    CHAMPION(Xingtian);
    CHAMPION(Zhaoyun);
}
