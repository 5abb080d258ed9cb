#include "engine/scene/Values.h"
#include "skills/RegisterSkills.h"
#include "skills/SkillRegistry.h"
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

template <class T>
static engine::Describe<T> DescribeMonsterSkill(const char* name) {
    return DescribeSkill<T>(name).template Field<&T::damagePercent>("damagePercent");
}

void RegisterMonsterSkills() {
    DescribeMonsterSkill<Cerberus_skill1>("Cerberus_skill1");
    DescribeMonsterSkill<Red_skill1>("Red_skill1")
        .Fields<&Red_skill1::upSpeed, &Red_skill1::magicDamage, &Red_skill1::damageRadius>();
    DescribeMonsterSkill<SilverManeMonster_Skill1>("SilverManeMonster_Skill1")
        .Fields<&SilverManeMonster_Skill1::upSpeed>();
    DescribeMonsterSkill<IceBird_Skill1>("IceBird_Skill1");
    DescribeMonsterSkill<Gargoyle_Skill1>("Gargoyle_Skill1").Fields<&Gargoyle_Skill1::magicalDamage>();
    DescribeMonsterSkill<GolemAbaddon_Skill1>("GolemAbaddon_Skill1").Fields<&GolemAbaddon_Skill1::damageRadius>();
    DescribeMonsterSkill<GolemMeth_Skill1>("GolemMeth_Skill1")
        .Fields<&GolemMeth_Skill1::stunTime, &GolemMeth_Skill1::damageRadius>();
    DescribeMonsterSkill<Yeti_Skill1>("Yeti_Skill1").Fields<&Yeti_Skill1::level, &Yeti_Skill1::MonsterNum>();
    DescribeMonsterSkill<Khazhad_Skill1>("Khazhad_Skill1").Fields<&Khazhad_Skill1::slowPercent>();
    DescribeMonsterSkill<Upo_Skill1>("Upo_Skill1").Fields<&Upo_Skill1::damageRadius>();
    DescribeMonsterSkill<BlueHole_Skill1>("BlueHole_Skill1").Fields<&BlueHole_Skill1::stunTime>();
}
