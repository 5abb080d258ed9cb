/*
 * Answers questions about heroes from a fixed table and from localised texts. Text look-ups build
 * a key from a prefix and a number, such as "champName" and the champion, and leave the search to
 * ZKLocalization, which gives the key back when it has no text. A skill's number comes from
 * SkillSelect, so its name and description share it.
 */
#include "data/ZKHeroDataDefine.h"

#include "data/GameTerms.h"
#include "data/ResourceInfoManager.h"
#include "data/SkillNumbers.h"
#include "data/ZKLocalization.h"
#include "data/ZKResInfo_UnitStatus.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

using engine::ToText;

// Indexed by level, with 15 entries for 0 to MaxLevel, so the two must change together. Level 3
// gives 480; level 0 gives -1.
static constexpr int RequiredExperience[] = {-1,   0,    200,  480,  840,  1280, 1780, 2340,
                                             2960, 3640, 4380, 5180, 6040, 6960, 7940};

int ZKHeroDataDefine::GetRequiredExperience(int level) {
    if (level >= 0 && level <= MaxLevel) return RequiredExperience[level];
    engine::Log::Error("GetRequiredExperience over level {0}", level);
    return 0;
}

std::string ZKHeroDataDefine::HeroName(uint32_t champ) {
    return ZKLocalization::getString("champName" + ToText(champ));
}
std::string ZKHeroDataDefine::BossName(uint32_t code) {
    return ZKLocalization::getString("bossName" + ToText(ZKUniqueCodeInfo::GetMiddleCode(code)));
}
std::string ZKHeroDataDefine::HeroDesc(uint32_t champ) {
    return ZKLocalization::getString("champDesc" + ToText(champ));
}
std::string ZKHeroDataDefine::HeroSkillName(uint32_t champ, int index) {
    return ZKLocalization::getString("skillName" + ToText(SkillSelect(champ, index)));
}
std::string ZKHeroDataDefine::HeroSkillDesc(uint32_t champ, int index) {
    const std::string words = ZKLocalization::getString("skillDesc" + ToText(SkillSelect(champ, index)));
    const auto& units = ResourceInfoManager::Singleton()->infoTable_UnitStatus;
    const uint32_t code = ZKUniqueCodeInfo::MakeUniqueCode(ZKUniqueCodeDefine::HighCode_Hero, champ, 0);
    const auto unit = units ? units->Find(code) : nullptr;
    // Stays empty when the table, the unit or its skill data is missing, so the description then
    // stands alone.
    const std::string numbers = unit && unit->skillInfo ? SkillNumbers(*unit->skillInfo, index) : "";
    return numbers.empty() ? words : words + "\n[9FD0F5]" + numbers + "[-]";
}

std::string ZKHeroDataDefine::MiniMapHeroBorder(GameTerms::Team team) {
    return team == GameTerms::Blue ? "stroke_2" : team == GameTerms::Red ? "stroke_1" : "";
}
