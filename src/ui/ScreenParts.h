#pragma once

#include <string>
#include <string_view>

#include "engine/base/Log.h"
#include "engine/interface/Widgets.h"

/// A part of a screen by its path in the layout. What the layout lacks is named in the log.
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

inline void ShowPart(engine::Object* part, bool on) {
    if (part) part->SetVisible(on);
}
inline void SetText(engine::Label* label, std::string text) {
    if (label) label->text = std::move(text);
}
