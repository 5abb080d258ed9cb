/*
 * Connects names and codes in the data with skill classes, their fields and the functions that
 * give passive buffs. A gift must be described before `FindPassive` can return it; classes and
 * fields are looked up in the engine's registry.
 */
#include "skills/SkillRegistry.h"

#include <map>

#include "engine/base/Log.h"

// A static inside a function is made at the first call, so descriptions that run while the program
// starts find the map ready.
static std::map<ZKBuffDefine::Code, PassiveGift>& PassiveGifts() {
    static std::map<ZKBuffDefine::Code, PassiveGift> gifts;
    return gifts;
}

void DescribePassive(ZKBuffDefine::Code code, decltype(PassiveGift::give) give, size_t numbers) {
    // `emplace` keeps the first entry: describing the same code twice changes nothing.
    PassiveGifts().emplace(code, PassiveGift{give, numbers});
}

const PassiveGift* FindPassive(ZKBuffDefine::Code code) {
    const auto found = PassiveGifts().find(code);
    return found == PassiveGifts().end() ? nullptr : &found->second;
}

ZKSkillScriptBase* AddSkill(engine::Object* object, std::string_view skillType) {
    const engine::Kind* kind = engine::Registry::Find(skillType);
    // The cast below is unchecked, so classes of another base must be turned away here.
    if (!kind || !kind->Is(engine::KindOf<ZKSkillScriptBase>())) {
        engine::Log::Warning("There is no skill class \"{0}\"", skillType);
        return nullptr;
    }
    return static_cast<ZKSkillScriptBase*>(object->Add(*kind));
}

bool SetSkillField(ZKSkillScriptBase& skill, std::string_view name, std::string_view value) {
    const engine::Kind& kind = skill.KindInfo();
    engine::ReadContext context;
    context.object = skill.object;
    if (kind.Set(kind.fromComponent(&skill), name, value, context)) return true;
    engine::Log::Warning("Level data: {0}", context.error);
    return false;
}
