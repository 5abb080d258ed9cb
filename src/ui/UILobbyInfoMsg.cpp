/*
 * Shows a notice for a time that grows with its length, then fades and hides it. `Set` starts the
 * fade, whose end calls `Dispose` by name, so that name must stay among the registered operations.
 */
#include "ui/UILobbyInfoMsg.h"

#include "engine/interface/Widgets.h"
#include "engine/scene/Tween.h"
#include "engine/scene/Values.h"

static constexpr float FadeSeconds = 0.5f;

/// The time until a text has been read. Letters of Asia carry more, and take three bytes.
static float ReadingSeconds(const std::string& text) {
    // 20 letters of one byte give 1.6 seconds, 20 of three bytes give 2.8.
    return 1 + 0.03f * static_cast<float>(text.size());
}

void UILobbyInfoMsg::Set(const std::string& text, int) {
    msg->object->SetVisible(true);
    bg->object->SetVisible(true);
    msg->text = text;
    object->SetLocalPosition(engine::Zero);
    // The previous fade ends at alpha 0, and the new one begins only after the reading time.
    engine::SetAlpha(object, 1);
    engine::Tween* fade = engine::Tween::RunFrom(object, engine::TweenKind::Alpha, {1, 0, 0}, {0, 0, 0}, FadeSeconds,
                                                 ReadingSeconds(text), engine::Ease::In);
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
