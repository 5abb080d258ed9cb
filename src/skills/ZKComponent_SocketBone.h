#pragma once

#include <map>

#include "data/ZKGameDataDefine.h"
#include "engine/base/Ref.h"
#include "sim/ZKComponentBase.h"

/// Knows the points of a unit's model where things are attached: bones named "Socket_" and the kind of socket.
class ZKComponent_SocketBone : public ZKComponentBase {
public:
    void SetType() override { type = SOCKET_BONE; }
    bool Initialize() override;

    std::map<ZKGameDataDefine::SocketBoneType, engine::Ref<engine::Object>> contSocketBone;
    bool isPrepared = false;

private:
    void Register(engine::Object* bone);
};
