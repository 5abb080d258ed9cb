#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "data/GameTerms.h"

class ZKUnitEntity;
namespace engine {
class Texture;
}

/// The levels of heroes, and the texts and pictures of champions. Pictures that don't exist are null.
class ZKHeroDataDefine {
public:
    static constexpr int MaxLevel = 14;

    static void Init() {}
    static int GetRequiredExperience(int level);  // total experience at which a hero reaches the level

    static std::string HeroName(uint32_t champ);
    static std::string HeroName(const ZKUnitEntity* unit);
    static std::string BossName(uint32_t code);  // of a unit
    static std::string HeroDesc(uint32_t champ);
    static std::string HeroSkillName(uint32_t champ, int index);
    static std::string HeroSkillDesc(uint32_t champ, int index);
    static int SkillSelect(int hero, int item) { return hero * 10 + item; }  // names a skill's texts and picture

    static std::shared_ptr<engine::Texture> HeroPortrait(uint32_t champ);
    static std::shared_ptr<engine::Texture> HeroPortrait(const ZKUnitEntity* unit);
    static std::shared_ptr<engine::Texture> HeroIllust(uint32_t champ, int skin = 0);
    static std::shared_ptr<engine::Texture> HeroSkillIcon(uint32_t champ, int index);
    static std::string MiniMapHeroBorder(GameTerms::Team team);  // names of sprites; "" for other teams
    static std::string HeroMiniIcon(const ZKUnitEntity* unit);
};
