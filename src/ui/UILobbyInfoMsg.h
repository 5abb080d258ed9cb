#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Object.h"

namespace engine {
class Label;
class Sprite;
}  // namespace engine

/// The lobby's short notice, which fades by itself.
class UILobbyInfoMsg : public engine::Component {
public:
    static void Popup(std::string_view text, int type);  // `text` may be a key; nothing outside the lobby

    void Set(const std::string& text, int type);
    void Dispose();

    engine::Ref<engine::Label> msg;
    engine::Ref<engine::Sprite> bg;
};

void RegisterUILobbyInfoMsg();
