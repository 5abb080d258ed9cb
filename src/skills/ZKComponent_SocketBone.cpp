#include "skills/ZKComponent_SocketBone.h"

#include <algorithm>
#include <string_view>

#include "engine/Log.h"
#include "sim/ZKUnitEntity.h"

using Socket = ZKGameDataDefine::SocketBoneType;

static constexpr std::string_view Prefix = "Socket_";
static constexpr std::string_view SocketNames[] = {
    // from `Center` on
    "Center",
    "HittedEffect",
    "Top",
    "AttackEffect",
    "AttackEffectLeft",
    "AttackEffectRight",
    "WeaponEdgeRightEnd",
    "Weapon",
    "Weapon1",
    "Weapon2",
    "Weapon3",
    "Skill1",
    "Skill2",
    "Skill3",
    "Skill4",
    "Skill5",
    "Skill6",
    "Skill7",
    "Skill8",
    "Skill9",
    "Skill10",
};

bool ZKComponent_SocketBone::Initialize() {
    if (!unitEntity || unitEntity->entityCode == 0) return true;
    Register(unitEntity->object);
    isPrepared = true;
    return true;
}

void ZKComponent_SocketBone::Register(engine::Object* bone) {
    if (bone->name.starts_with(Prefix)) {
        const auto* found = std::ranges::find(SocketNames, std::string_view(bone->name).substr(Prefix.size()));
        if (found != std::end(SocketNames))
            contSocketBone.try_emplace(static_cast<Socket>(found - SocketNames), bone);  // the first one counts
        else
            engine::Log::Warning("Is wrong socket name {0} / {1}", bone->name, unitEntity->object->name);
    }
    for (engine::Object* child : bone->Children())
        Register(child);
}
