/*
 * Makes, from C++ types and member pointers, the tables through which objects are filled, copied
 * and called by name. `MakeValueType` chooses the functions of a table by the shape of the type,
 * unless a specialisation of `ValueTypeOf` exists for it. `Describe` adds fields, properties and
 * operations to the `Kind` of a class, each with lambdas that cast an untyped pointer back to the
 * class. `CopyValue` uses those same descriptions to redirect references inside records. An
 * untyped pointer must therefore point to exactly the type its table or kind was made for.
 */
#pragma once

// How values are read from data and written back, and the bodies of `Describe`. Only files that describe classes to
// the registry include this.

#include <array>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/scene/Registry.h"

namespace engine {

// Plain types; the bodies are in Values.cpp.
template <>
const ValueType& ValueTypeOf<bool>();
// These declarations must be seen before `ValueTypeOf` is used with such a type; without them the
// general template would be chosen, which takes a number for a record.
template <>
const ValueType& ValueTypeOf<int8_t>();
template <>
const ValueType& ValueTypeOf<uint8_t>();
template <>
const ValueType& ValueTypeOf<int16_t>();
template <>
const ValueType& ValueTypeOf<uint16_t>();
template <>
const ValueType& ValueTypeOf<int32_t>();
template <>
const ValueType& ValueTypeOf<uint32_t>();
template <>
const ValueType& ValueTypeOf<int64_t>();
template <>
const ValueType& ValueTypeOf<uint64_t>();
template <>
const ValueType& ValueTypeOf<float>();
template <>
const ValueType& ValueTypeOf<double>();
template <>
const ValueType& ValueTypeOf<std::string>();
template <>
const ValueType& ValueTypeOf<Vector2>();
template <>
const ValueType& ValueTypeOf<Vector3>();
template <>
const ValueType& ValueTypeOf<Color>();
template <>
const ValueType& ValueTypeOf<Rect>();
template <>
const ValueType& ValueTypeOf<Ref<Object>>();  // by path: "../Board", "/" is the file's root

/// The names of an enumeration, in data exactly as here. Specialise it next to the enumeration's description:
///     template <> struct engine::EnumNames<Wrap> { static constexpr std::pair<std::string_view, Wrap> all[] = {...};
///     };
template <class E>
struct EnumNames;

namespace detail {

// Null for an empty path, for a step that names nobody and for a path that ends above the scene's
// outermost objects.
Object* FindByPath(std::string_view path, const ReadContext& context);

template <class T>
struct IsVector : std::false_type {};
template <class T>
struct IsVector<std::vector<T>> : std::true_type {
    using Item = T;
};
template <class T>
struct IsRef : std::false_type {};
template <class T>
struct IsRef<Ref<T>> : std::true_type {
    using Target = T;
};
template <class T>
struct IsArray : std::false_type {};
template <class T, size_t Length>
struct IsArray<std::array<T, Length>> : std::true_type {
    using Item = T;
};
// Smart pointers whose object is made while reading, in contrast to a `Ref`, which is looked up.
template <class T>
struct IsOwner : std::false_type {};
template <class T>
struct IsOwner<std::shared_ptr<T>> : std::true_type {};
template <class T>
struct IsOwner<std::unique_ptr<T>> : std::true_type {};

// There is one static table for each T. A type that fits no other branch counts as a record, so it
// needs a description that `KindOf` can give.
template <class T>
const ValueType& MakeValueType() {
    if constexpr (IsVector<T>::value) {
        using Item = typename IsVector<T>::Item;
        // `append` returns the address of a new default item for the reader to fill. That address
        // holds only until the next append, which may move the items. A `std::vector<bool>` does
        // not compile here, since its items have no address.
        static const ValueType type{
            .item = &ValueTypeOf<Item>(),
            .clear = [](void* list) { static_cast<T*>(list)->clear(); },
            .append = [](void* list) -> void* { return &static_cast<T*>(list)->emplace_back(); },
            .count = [](const void* list) { return static_cast<const T*>(list)->size(); },
            .at = [](const void* list, size_t i) -> const void* { return &(*static_cast<const T*>(list))[i]; },
        };
        return type;
    } else if constexpr (IsArray<T>::value) {
        // Without `append`, because the length is fixed: `clear` sets the items to their default,
        // and `count` is the full length even when nothing has been read.
        static const ValueType type{
            .item = &ValueTypeOf<typename IsArray<T>::Item>(),
            .clear = [](void* list) { *static_cast<T*>(list) = {}; },
            .count = [](const void*) { return std::tuple_size_v<T>; },
            .at = [](const void* list, size_t i) -> const void* { return &(*static_cast<const T*>(list))[i]; },
        };
        return type;
    } else if constexpr (IsOwner<T>::value) {
        using Held = typename T::element_type;
        // `hold` puts a new object in place of the one held before, which the pointer lets go, and
        // returns its address to be filled. `get` gives null while nothing is held.
        static const ValueType type{
            .held = &ValueTypeOf<Held>(),
            .hold = [](void* pointer) -> void* { return (*static_cast<T*>(pointer) = T(new Held)).get(); },
            .get = [](const void* pointer) -> const void* { return static_cast<const T*>(pointer)->get(); },
        };
        return type;
    } else if constexpr (std::is_enum_v<T>) {
        static const ValueType type{
            .name = "enum",
            .read =
                [](void* value, std::string_view text, ReadContext&) {
                    // The name must match to the letter, capitals included; an unknown one leaves
                    // the value as it was.
                    for (const auto& [name, each] : EnumNames<T>::all)
                        if (name == text) return *static_cast<T*>(value) = each, true;
                    return false;
                },
            .write =
                [](const void* value) {
                    for (const auto& [name, each] : EnumNames<T>::all)
                        if (each == *static_cast<const T*>(value)) return std::string(name);
                    // A value missing from `all` is written as empty text. If two names share a
                    // value, the first is written.
                    return std::string();
                },
        };
        return type;
    } else if constexpr (IsRef<T>::value) {  // a component, by the path of its object
        using Target = typename IsRef<T>::Target;
        static const ValueType type{
            .name = "reference",
            .read =
                [](void* value, std::string_view text, ReadContext& context) {
                    // An object that is found but lacks the component counts as a failure, just
                    // like a path that leads nowhere. Empty text clears the reference and is
                    // valid.
                    Object* object = FindByPath(text, context);
                    *static_cast<T*>(value) = object ? object->Get<Target>() : nullptr;
                    return text.empty() || *static_cast<T*>(value) != nullptr;
                },
        };
        return type;
    } else {  // a record with fields of its own
        // The description is asked for only when `record` is called, so building the table of a
        // list does not need the description of its items.
        static const ValueType type{
            .record = []() -> const Kind* { return &KindOf<T>(); },
        };
        return type;
    }
}

/// Gives a copied component the value of its original.
template <class T>
void CopyValue(T& to, const T& from, const Twins& twins) {
    if constexpr (IsVector<T>::value) {
        to.clear();
        for (const auto& item : from)
            CopyValue(to.emplace_back(), item, twins);
    } else if constexpr (IsRef<T>::value) {
        // The reference goes to what `twins` gives for the original's target, not to that target
        // itself. The cast is unchecked, so the answer must be of the target's type or null.
        to = from ? static_cast<typename IsRef<T>::Target*>(twins.Of(from.Get())) : nullptr;
    } else {
        // The whole assignment has to come first: done after the loop, it would put the original's
        // references back over the redirected ones. A shared pointer is copied as a pointer, so
        // both sides then hold the same object.
        to = from;
        if (const ValueType& type = ValueTypeOf<T>(); type.record)
            for (const Field& field : type.record()->fields)
                if (field.copy) field.copy(&to, &from, twins);
    }
}

/// Records are copied whole; only what points at objects in them is looked at by itself.
template <class Owner, class Value>
constexpr bool IsCopied = std::is_base_of_v<Component, Owner> || IsRef<Value>::value;
// A list of references inside a record needs its own copy as well, or its items would go on
// pointing at the objects of the original.
template <class Owner, class Item>
constexpr bool IsCopied<Owner, std::vector<Item>> = std::is_base_of_v<Component, Owner> || IsRef<Item>::value;

// Makes one argument of an operation out of a message, chosen by the parameter's type with const
// and reference taken off. Types without a branch of their own are read from the message's text.
template <class A>
struct FromMessage {
    static auto Take(const Message& message) {
        using Plain = std::remove_cvref_t<A>;
        if constexpr (std::is_same_v<Plain, Message>) {
            return message;
        } else if constexpr (std::is_same_v<Plain, Object*>) {
            return message.object;
        } else if constexpr (std::is_pointer_v<Plain>) {  // the control used, or that component of the bound object
            using Target = std::remove_pointer_t<Plain>;
            // The sender comes first, so a method that takes a control gets the one that was used.
            // Null when neither the sender nor the object has that type to offer.
            if (auto* sender = dynamic_cast<Target*>(message.sender)) return sender;
            return message.object ? message.object->Get<Target>() : static_cast<Target*>(nullptr);
        } else if constexpr (std::is_same_v<Plain, std::string_view>) {
            // Only a view, so a method that wants to keep the text must copy it.
            return message.text;
        } else {
            // The answer of `Read` is not looked at: the method is called even when the text makes
            // no sense for its parameter.
            Plain value{};
            ReadContext context;
            ValueTypeOf<Plain>().Read(&value, message.text, context);
            return value;
        }
    }
};

// The last parameter is there only so that the compiler can deduce the argument types; the call
// goes through `Method`. A result of the method is dropped.
template <auto Method, class T, class R, class... A>
void CallWith(T& self, const Message& message, R (T::*)(A...)) {
    (self.*Method)(FromMessage<A>::Take(message)...);
}
// The same for const methods, whose pointers have a type of their own.
template <auto Method, class T, class R, class... A>
void CallWith(const T& self, const Message& message, R (T::*)(A...) const) {
    (self.*Method)(FromMessage<A>::Take(message)...);
}

// The class that declares a member, which for an inherited method is a base of the class being
// described.
template <class M>
struct ClassOf;
template <class C, class M>
struct ClassOf<M C::*> {
    using Type = C;
};

}  // namespace detail

template <class T>
const ValueType& ValueTypeOf() {
    return detail::MakeValueType<T>();
}

template <class T>
Describe<T>::Describe(std::string_view name) : kind(KindOf<T>()) {
    Registry::Add(name, kind);
}

template <class T>
template <class B>
Describe<T>& Describe<T>::Base() {
    kind.base = &KindOf<B>();
    // Goes through T on purpose: with several bases, the base part can lie at another address than
    // the object itself.
    kind.toBase = [](void* self) -> void* { return static_cast<B*>(static_cast<T*>(self)); };
    return *this;
}

template <class T>
template <auto Member>
Describe<T>& Describe<T>::Field(std::string_view name) {
    using Value = typename detail::MemberOf<decltype(Member)>::Value;
    // Stays null for a plain value in a record, which the assignment of the whole record already
    // covers.
    decltype(engine::Field::copy) copy = nullptr;
    if constexpr (detail::IsCopied<T, Value>)
        copy = [](void* self, const void* original, const Twins& twins) {
            detail::CopyValue(static_cast<T*>(self)->*Member, static_cast<const T*>(original)->*Member, twins);
        };
    detail::AddField(
        kind, name, ValueTypeOf<Value>(), [](void* self) -> void* { return &(static_cast<T*>(self)->*Member); }, copy);
    return *this;
}

template <class T>
template <auto Getter, auto Setter>
Describe<T>& Describe<T>::Property(std::string_view name) {
    using Value = std::remove_cvref_t<decltype((std::declval<T&>().*Getter)())>;
    decltype(engine::Field::set) set = [](void* self, std::string_view text, ReadContext& context) {
        // Read into a local first, so the setter runs only for text that makes sense and a failure
        // leaves the object unchanged.
        Value value{};
        if (!ValueTypeOf<Value>().Read(&value, text, context)) return false;
        (static_cast<T*>(self)->*Setter)(std::move(value));
        return true;
    };
    decltype(engine::Field::get) get = [](const void* self) {
        // The const is cast away so that getters not marked const can be used too; they must not
        // change the object.
        Value value = (const_cast<T*>(static_cast<const T*>(self))->*Getter)();
        return ValueTypeOf<Value>().Write(&value);
    };
    decltype(engine::Field::copy) copy = nullptr;
    if constexpr (detail::IsCopied<T, Value>)
        copy = [](void* self, const void* original, const Twins& twins) {
            // The copy goes through the setter, so whatever the setter does besides storing
            // happens for the copied component as well.
            Value value{};
            const Value from = (const_cast<T*>(static_cast<const T*>(original))->*Getter)();
            detail::CopyValue(value, from, twins);
            (static_cast<T*>(self)->*Setter)(std::move(value));
        };
    // A property has no address to give, hence the null; it is reached through `set` and `get`.
    detail::AddField(kind, name, ValueTypeOf<Value>(), nullptr, copy, set, get);
    return *this;
}

template <class T>
template <auto Method>
Describe<T>& Describe<T>::Operation(std::string_view name) {
    // The object is cast to the declaring class first, so an operation may name a method that T
    // inherits.
    detail::AddOperation(kind, name, [](void* self, const Message& message) {
        using C = typename detail::ClassOf<decltype(Method)>::Type;
        detail::CallWith<Method, C>(*static_cast<C*>(static_cast<T*>(self)), message, Method);
    });
    return *this;
}

/// A value of a component that is read in a way of its own: `Set` gets the component, the text and the context, and
/// answers whether the text makes sense; `Copy` gets a component and its original.
template <class T, auto Set, auto Copy>
void AddCustom(std::string_view name) {
    auto set = [](void* self, std::string_view text, ReadContext& context) {
        return Set(*static_cast<T*>(self), text, context);
    };
    auto copy = [](void* self, const void* original, const Twins&) {
        Copy(*static_cast<T*>(self), *static_cast<const T*>(original));
    };
    // Declared as a string because `Set` wants the raw text. There is neither an address nor a
    // `get`, so this describes no way to write the value back.
    detail::AddField(KindOf<T>(), name, ValueTypeOf<std::string>(), nullptr, copy, set);
}

}  // namespace engine
