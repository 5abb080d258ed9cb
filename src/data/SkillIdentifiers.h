#pragma once

#include <string_view>
#include <utility>

#include "data/EnumNames.h"
#include "data/ZKSkillScriptDefine.h"

// For the few files that name single identifiers: whatever includes this is compiled anew when one is added.

enum ZKSkillScriptDefine::Identifier : int {
#define SKILL(name, value) name = value,
#include "data/SkillIdentifiers.def"
#undef SKILL
};

template <>
struct engine::EnumNames<ZKSkillScriptDefine::Identifier> {
    static constexpr std::pair<std::string_view, ZKSkillScriptDefine::Identifier> all[] = {
#define SKILL(name, value) {#name, ZKSkillScriptDefine::Identifier::name},
#include "data/SkillIdentifiers.def"
#undef SKILL
    };
};
