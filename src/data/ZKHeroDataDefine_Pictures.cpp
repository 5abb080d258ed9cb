/*
 * Finds the names and pictures of champions, either by champion number or from a unit. The
 * versions that take a unit reduce its entityCode to the champion with ChampOf and then use that
 * number, so the unit must not be null.
 */
#include "data/ZKHeroDataDefine.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/base/Text.h"
#include "engine/draw/Texture.h"
#include "sim/ZKUnitEntity.h"

using engine::Texture;
using engine::ToText;

static uint32_t ChampOf(const ZKUnitEntity* unit) {
    return ZKUniqueCodeInfo::GetMiddleCode(unit->entityCode);
}

std::shared_ptr<Texture> ZKHeroDataDefine::HeroPortrait(uint32_t champ) {
    return Texture::Load("Portrait/" + ToText(champ));
}
std::shared_ptr<Texture> ZKHeroDataDefine::HeroSkillIcon(uint32_t champ, int index) {
    // Champion 12 with index 3 loads "SkillIcon/123".
    return Texture::Load("SkillIcon/" + ToText(SkillSelect(champ, index)));
}

// Of the champion that a unit is.
std::string ZKHeroDataDefine::HeroName(const ZKUnitEntity* unit) {
    return HeroName(ChampOf(unit));
}
std::shared_ptr<Texture> ZKHeroDataDefine::HeroPortrait(const ZKUnitEntity* unit) {
    return HeroPortrait(ChampOf(unit));
}
std::string ZKHeroDataDefine::HeroMiniIcon(const ZKUnitEntity* unit) {
    return "cb_" + ToText(ChampOf(unit), "D2");
}
