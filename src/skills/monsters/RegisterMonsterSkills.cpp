/*
 * Registers the monsters' skills by calling the function that each skill's own file offers.
 * Nothing registers itself here: a new monster skill needs its header above and its call below.
 */
#include "skills/RegisterSkills.h"
#include "skills/monsters/BlueHole_Skill1.h"
#include "skills/monsters/Cerberus_skill1.h"
#include "skills/monsters/Gargoyle_Skill1.h"
#include "skills/monsters/GolemAbaddon_Skill1.h"
#include "skills/monsters/GolemMeth_Skill1.h"
#include "skills/monsters/IceBird_Skill1.h"
#include "skills/monsters/Khazhad_Skill1.h"
#include "skills/monsters/Red_skill1.h"
#include "skills/monsters/SilverManeMonster_Skill1.h"
#include "skills/monsters/Upo_Skill1.h"
#include "skills/monsters/Yeti_Skill1.h"

void RegisterMonsterSkills() {
    RegisterCerberus_skill1();
    RegisterRed_skill1();
    RegisterSilverManeMonster_Skill1();
    RegisterIceBird_Skill1();
    RegisterGargoyle_Skill1();
    RegisterGolemAbaddon_Skill1();
    RegisterGolemMeth_Skill1();
    RegisterYeti_Skill1();
    RegisterKhazhad_Skill1();
    RegisterUpo_Skill1();
    RegisterBlueHole_Skill1();
}
