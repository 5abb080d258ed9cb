#pragma once

#include <string>
#include <string_view>

#include "engine/base/Log.h"
#include "engine/interface/Widgets.h"

// The parts of a screen. What its layout has once is a field of the screen's class, which the layout sets; rows that
// repeat, and what stands outside of the own layout, are looked up by their path:
//
//     for (size_t i = 0; i < icons.size(); ++i)
//         icons[i] = FindPart<engine::Sprite>(object, "Slot" + engine::ToText(i + 1) + "/Icon");
//
// Either way a part that is missing is named in the log, and the screen goes on without it.

inline engine::Object* FindPart(const engine::Object* parent, std::string_view path) {
    if (!parent) return nullptr;
    engine::Object* part = parent->Find(path);
    if (!part) engine::Log::Warning("\"{0}\" has no \"{1}\"", parent->name, path);
    return part;
}

/// The same for a component of that part.
template <class T>
T* FindPart(const engine::Object* parent, std::string_view path) {
    engine::Object* part = FindPart(parent, path);
    T* found = part ? part->Get<T>() : nullptr;
    if (part && !found) engine::Log::Warning("\"{0}\" has a \"{1}\" of another kind", parent->name, path);
    return found;
}
template <class T>
T* FindPart(const engine::Component* screen, std::string_view path) {
    return screen ? FindPart<T>(screen->object, path) : nullptr;
}

inline void ShowPart(engine::Object* part, bool on) {
    if (part) part->SetVisible(on);
}
inline void SetText(engine::Label* label, std::string text) {
    if (label) label->text = std::move(text);
}
