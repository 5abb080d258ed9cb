#include "ui/UILobbyInfoMsg.h"

#include "engine/interface/Widgets.h"
#include "engine/scene/Tween.h"
#include "engine/scene/Values.h"

static constexpr float FadeSeconds = 1.5f;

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

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyInfoMsg() {
    engine::Describe<UILobbyInfoMsg>("UILobbyInfoMsg")
        .Fields<&UILobbyInfoMsg::msg, &UILobbyInfoMsg::bg>()
        .Operations<&UILobbyInfoMsg::Dispose>();
}
