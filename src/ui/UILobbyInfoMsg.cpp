#include "ui/UILobbyInfoMsg.h"

#include "data/ZKLocalization.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/Tween.h"
#include "lobby/LobbyManager.h"

static constexpr float FadeSeconds = 1.5f;

void UILobbyInfoMsg::Popup(std::string_view text, int type) {
    if (UILobbyInfoMsg* notice = LobbyManager::GetInfoMsg())
        notice->Set(ZKLocalization::getString(std::string(text)), type);
}

void UILobbyInfoMsg::Set(const std::string& text, int) {
    msg->object->SetVisible(true);
    bg->object->SetVisible(true);
    msg->text = text;
    object->SetLocalPosition(engine::Zero);
    engine::Tween* fade = engine::Tween::RunFrom(object, engine::TweenKind::Alpha, {1, 0, 0}, {0, 0, 0}, FadeSeconds, 0,
                                                 engine::Ease::In);
    fade->receiver = object;
    fade->atEnd = "Dispose";
}

void UILobbyInfoMsg::Dispose() {
    msg->object->SetVisible(false);
    bg->object->SetVisible(false);
}
