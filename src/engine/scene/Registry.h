#pragma once

#include <concepts>
#include <cstddef>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

class Component;
class Object;
struct Kind;

/// Where a value stands in a file, for paths to neighbours and for messages about mistakes.
struct ReadContext {
    Object* object = nullptr;  // the object that the value is written on; null outside templates
    Object* root = nullptr;    // the file's outermost object, "/" in paths
    std::string error{};       // filled by a reader that refuses the text
};

/// How one C++ type is read from text and written back; lists and records are walked through the same table.
struct ValueType {
    std::string_view name{};  // of plain types, as in data: "int", "float", "string"

    bool (*read)(void* value, std::string_view text, ReadContext& context) = nullptr;
    std::string (*write)(const void* value) = nullptr;

    const Kind* (*record)() = nullptr;  // of a record: its fields

    const ValueType* item = nullptr;  // of a list: the type of its items
    void (*clear)(void* list) = nullptr;
    void* (*append)(void* list) = nullptr;  // null: the length is fixed
    size_t (*count)(const void* list) = nullptr;
    const void* (*at)(const void* list, size_t index) = nullptr;
    /// Where the next item goes into a list that has been cleared and got `filled` since; null when it is full.
    void* Next(void* list, size_t filled) const;

    const ValueType* held = nullptr;         // of an owning pointer, which may be none: the type of what it holds
    void* (*hold)(void* pointer) = nullptr;  // makes a new one in it
    const void* (*get)(const void* pointer) = nullptr;

    std::string_view Name() const;  // the one in data; of a list that of its items
    /// Lists too, with ";" between their items. False when the text does not fit.
    bool Read(void* value, std::string_view text, ReadContext& context) const;
    std::string Write(const void* value) const;
};

template <class T>
const ValueType& ValueTypeOf();  // in Values.h

/// Objects of a tree and those that were made after them, so that a copy's references stay inside the copy.
class Twins {
public:
    virtual Object* Of(Object* original) const = 0;  // itself when it is outside the tree
    virtual Component* Of(Component* original) const = 0;

protected:
    ~Twins() = default;
};

/// One named value of a kind, set from layouts, templates, records and skill data.
struct Field {
    std::string name;
    const ValueType* type = nullptr;
    void* (*place)(void* self) = nullptr;  // where the value lies; null when it is reached through a setter only
    bool (*set)(void* self, std::string_view text, ReadContext& context) = nullptr;
    std::string (*get)(const void* self) = nullptr;
    void (*copy)(void* self, const void* original, const Twins& twins) = nullptr;  // of components
};

/// What an operation called by name gets: a text from data, the object that a handler is bound to, and the control
/// that was used. An operation takes as much of it as it has parameters for.
struct Message {
    std::string_view text{};
    Object* object = nullptr;
    Component* sender = nullptr;
};

/// An operation that layouts and messages may call by name.
struct Operation {
    std::string name;
    void (*call)(void* self, const Message& message) = nullptr;
};

enum HookBits : unsigned {
    HookTick = 1,
    HookFrame = 2,
    HookLateFrame = 4,
    HookDebugGui = 8,
    HookFirstFrame = 16,
};

/// What an interface finds in a component without asking for its class; derived classes keep it.
enum RoleBits : unsigned {
    RoleWidget = 1,
    RolePanel = 2,
    RoleRoot = 4,
    RoleTouch = 8,
    RoleScrollList = 16,
    RoleRenderer = 32,
    RoleCover = 64,
};

/// The description of a class: its name in data, how one is made, its fields and operations. Components, data records
/// and skill scripts share this form.
struct Kind {
    std::string name;
    const Kind* base = nullptr;
    int order = 0;       // of components: low first inside a stage of the frame
    unsigned hooks = 0;  // of components: which frame hooks the class overrides
    unsigned roles = 0;  // of components: see `Component::Roles`
    std::vector<Field> fields;
    std::vector<Operation> operations;

    void* (*toBase)(void* self) = nullptr;         // from this class to the base kind
    Component* (*makeComponent)() = nullptr;       // components only
    void (*advance)(Component*, float) = nullptr;  // components only: see `Component::Animates`
    void* (*fromComponent)(Component*) = nullptr;  // components only: to the class itself
    void* (*make)() = nullptr;                     // other kinds: with `new`

    mutable std::vector<signed char> answers;  // of components: whether it is a class asked for, by `detail::NumberOf`

    /// The field of that name, inherited ones too, with `self` moved to the class that has it; null when there is none.
    const Field* FindField(std::string_view name, void*& self) const;
    const Operation* FindOperation(std::string_view name, void*& self) const;
    bool Is(const Kind& other) const;  // this kind or one derived from it

    /// Sets a field from text. False when there is no such field or the text does not fit its type.
    bool Set(void* self, std::string_view field, std::string_view text, ReadContext& context) const;
    bool Set(void* self, std::string_view field, std::string_view text) const;
};

namespace detail {

// A class may be described more than once; the first entry of a name counts. Plain pointers only: thousands of fields
// are described, and each call is compiled.
void AddField(Kind& kind, std::string_view name, const ValueType& type, decltype(Field::place) place,
              decltype(Field::copy) copy, decltype(Field::set) set = nullptr, decltype(Field::get) get = nullptr);
void AddOperation(Kind& kind, std::string_view name, decltype(Operation::call) call);

template <class M>
struct MemberOf;
template <class C, class V>
struct MemberOf<V C::*> {
    using Class = C;
    using Value = V;
};

/// What a member is called: the compiler knows it.
template <auto Member>
constexpr std::string_view MemberName() {
    std::string_view text = __PRETTY_FUNCTION__;
    text = text.substr(0, text.find_first_of(";]", text.find("Member = ")));
    return text.substr(text.rfind(':') + 1);
}

}  // namespace detail

template <class T>
Kind& KindOf();

/// Describes a class to the registry:
///     Describe<UIButtonSkill>("UIButtonSkill").Base<UIButtonBase>()
///         .Fields<&UIButtonSkill::slot, &UIButtonSkill::level>().Field<&UIButtonSkill::usable>("enabled")
///         .Property<&UIButtonSkill::Grey, &UIButtonSkill::SetGrey>("grey").Operations<&UIButtonSkill::OnClick>();
/// Include "engine/scene/Values.h" where this is used: only files that describe classes need it.
template <class T>
class Describe {
public:
    explicit Describe(std::string_view name);

    template <class B>
    Describe& Base();
    template <auto Member>
    Describe& Field(std::string_view name);  // whose name in data is another than in the code
    /// A value behind a getter and a setter; the setter runs when data sets it.
    template <auto Getter, auto Setter>
    Describe& Property(std::string_view name);
    template <auto Method>
    Describe& Operation(std::string_view name);
    /// Each under its own name in the code.
    template <auto... Members>
    Describe& Fields() {
        return (Field<Members>(detail::MemberName<Members>()), ..., *this);
    }
    template <auto... Methods>
    Describe& Operations() {
        return (Operation<Methods>(detail::MemberName<Methods>()), ..., *this);
    }

private:
    Kind& kind;
};

/// All kinds that were described, by name.
class Registry {
public:
    static const Kind* Find(std::string_view name);      // exact name; null when unknown
    static void Add(std::string_view name, Kind& kind);  // the first description of a name wins
    static std::vector<const Kind*> DerivedFrom(const Kind& base);
};

}  // namespace engine
