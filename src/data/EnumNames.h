#pragma once

#include <string_view>
#include <utility>

#include "data/ZKBuffDefine.h"
#include "data/ZKEventDefine.h"
#include "data/ZKGameDataDefine.h"

// Enumerations whose members data or log lines name.

namespace engine {

template <class E>
struct EnumNames;

template <>
struct EnumNames<ZKGameDataDefine::EntityForm> {
    static constexpr std::pair<std::string_view, ZKGameDataDefine::EntityForm> all[] = {
#define FORM(name, value) {#name, ZKGameDataDefine::EntityForm::name},
#include "data/EntityForms.def"
#undef FORM
    };
};

template <>
struct EnumNames<ZKBuffDefine::Code> {
    static constexpr std::pair<std::string_view, ZKBuffDefine::Code> all[] = {
        {"Invalid", ZKBuffDefine::Code::Invalid},
#define CODE(name) {#name, ZKBuffDefine::Code::name},
#include "data/BuffCodes.def"
#undef CODE
    };
};

template <>
struct EnumNames<ZKEventDefine::Type> {
    static constexpr std::pair<std::string_view, ZKEventDefine::Type> all[] = {
#define EVENT(name, value) {#name, ZKEventDefine::Type::name},
#include "data/EventTypes.def"
#undef EVENT
    };
};

}  // namespace engine

/// The member's name; of a value without one "".
template <class E>
std::string_view NameOf(E value) {
    for (const auto& [name, each] : engine::EnumNames<E>::all)
        if (each == value) return name;
    return {};
}
