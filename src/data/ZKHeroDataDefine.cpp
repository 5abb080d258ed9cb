#include "data/ZKHeroDataDefine.h"

#include "account/ChampSkinManager.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKLocalization.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/Log.h"
#include "engine/Renderer.h"
#include "engine/Text.h"
#include "sim/ZKUnitEntity.h"

using engine::Texture;
using engine::ToText;

static constexpr int RequiredExperience[] = {-1,   0,    200,  480,  840,  1280, 1780, 2340,
                                             2960, 3640, 4380, 5180, 6040, 6960, 7940};

static uint32_t ChampOf(const ZKUnitEntity* unit) {
    return ZKUniqueCodeInfo::GetMiddleCode(unit->entityCode);
}

int ZKHeroDataDefine::GetRequiredExperience(int level) {
    if (level >= 0 && level <= MaxLevel) return RequiredExperience[level];
    engine::Log::Error("GetRequiredExperience over level {0}", level);
    return 0;
}

std::string ZKHeroDataDefine::HeroName(uint32_t champ) {
    return ZKLocalization::getString("champName" + ToText(champ));
}
std::string ZKHeroDataDefine::HeroName(const ZKUnitEntity* unit) {
    return HeroName(ChampOf(unit));
}
std::string ZKHeroDataDefine::HeroDesc(uint32_t champ) {
    return ZKLocalization::getString("champDesc" + ToText(champ));
}
std::string ZKHeroDataDefine::HeroSkillName(uint32_t champ, int index) {
    return ZKLocalization::getString("skillName" + ToText(SkillSelect(champ, index)));
}
std::string ZKHeroDataDefine::HeroSkillDesc(uint32_t champ, int index) {
    return ZKLocalization::getString("skillDesc" + ToText(SkillSelect(champ, index)));
}

std::shared_ptr<Texture> ZKHeroDataDefine::HeroPortrait(uint32_t champ) {
    return Texture::Load("Portrait/" + ToText(champ));
}
std::shared_ptr<Texture> ZKHeroDataDefine::HeroPortrait(const ZKUnitEntity* unit) {
    return HeroPortrait(ChampOf(unit));
}
std::shared_ptr<Texture> ZKHeroDataDefine::HeroIllust(uint32_t champ, int skin) {
    if (!ZKBuildOptionDefine::useGameDataInApp) return nullptr;
    auto data = ChampSkinManager::Singleton()->GetSkinData(champ, skin);
    return data ? Texture::Load("Illust/" + data->illustName) : nullptr;
}
std::shared_ptr<Texture> ZKHeroDataDefine::HeroSkillIcon(uint32_t champ, int index) {
    return Texture::Load("SkillIcon/" + ToText(SkillSelect(champ, index)));
}

std::string ZKHeroDataDefine::MiniMapHeroBorder(GameInfo::Team team) {
    return team == GameInfo::Blue ? "stroke_2" : team == GameInfo::Red ? "stroke_1" : "";
}
std::string ZKHeroDataDefine::HeroMiniIcon(const ZKUnitEntity* unit) {
    return "cb_" + ToText(ChampOf(unit), "D2");
}
