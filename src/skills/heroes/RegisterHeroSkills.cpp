#include "skills/RegisterSkills.h"
#include "skills/heroes/Agni.h"
#include "skills/heroes/Chiyou.h"
#include "skills/heroes/Hades.h"
#include "skills/heroes/HouYi.h"
#include "skills/heroes/Isis.h"
#include "skills/heroes/Jiknyeo.h"
#include "skills/heroes/MasterWong.h"
#include "skills/heroes/Max.h"
#include "skills/heroes/Medusa.h"
#include "skills/heroes/MiHo.h"
#include "skills/heroes/Poseidon.h"
#include "skills/heroes/Robin.h"
#include "skills/heroes/Selene.h"
#include "skills/heroes/SunWuKong.h"
#include "skills/heroes/Xingtian.h"
#include "skills/heroes/Zhaoyun.h"

/// One line for each champion: his file describes his skills.
void RegisterHeroSkills() {
    RegisterAgni();
    RegisterChiyou();
    RegisterHades();
    RegisterHouYi();
    RegisterIsis();
    RegisterJiknyeo();
    RegisterMasterWong();
    RegisterMax();
    RegisterMedusa();
    RegisterMiHo();
    RegisterPoseidon();
    RegisterRobin();
    RegisterSelene();
    RegisterSunWuKong();
    RegisterXingtian();
    RegisterZhaoyun();
}
