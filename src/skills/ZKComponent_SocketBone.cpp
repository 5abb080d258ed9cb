/*
 * Walks through the bones of a unit's model once, at Initialize, and files those with a known
 * socket name by kind.
 */
#include "skills/ZKComponent_SocketBone.h"

#include <string_view>

#include "data/EnumNames.h"
#include "engine/base/Log.h"
#include "sim/ZKUnitEntity.h"

using Socket = ZKGameDataDefine::SocketBoneType;

static constexpr std::string_view Prefix = "Socket_";

bool ZKComponent_SocketBone::Initialize() {
    // Still a success, but `isPrepared` stays false and the map empty.
    if (!unitEntity || unitEntity->entityCode == 0) return true;
    Register(unitEntity->object);
    isPrepared = true;
    return true;
}

void ZKComponent_SocketBone::Register(engine::Object* bone) {
    if (bone->name.starts_with(Prefix)) {
        Socket socket;
        if (FromName(std::string_view(bone->name).substr(Prefix.size()), socket))
            contSocketBone.try_emplace(socket, bone);  // the first one counts
        else
            engine::Log::Warning("Is wrong socket name {0} / {1}", bone->name, unitEntity->object->name);
    }
    // Parents come before their children, which settles who is first among duplicates.
    for (engine::Object* child : bone->Children())
        Register(child);
}
