/*
 * Keeps the table of kinds by name and answers what text data asks of them: which field or
 * operation a name means, and how a text becomes a value. Lookups climb from a kind to its bases
 * and move the object pointer along, so that an entry and the pointer its functions get belong to
 * the same class. A text goes from `Kind::Set` through `FindField` to the field's setter or to
 * `ValueType::Read`, which passes it on to the types of items and held values.
 */
#include "engine/scene/Registry.h"

#include <algorithm>
#include <map>

#include "engine/base/Text.h"

namespace engine {

// Made at the first call, so that kinds can be added while static objects of other files are still
// being set up, in whatever order.
static std::map<std::string, Kind*, std::less<>>& Kinds() {
    static std::map<std::string, Kind*, std::less<>> kinds;
    return kinds;
}

const Kind* Registry::Find(std::string_view name) {
    auto found = Kinds().find(name);
    return found == Kinds().end() ? nullptr : found->second;
}

void Registry::Add(std::string_view name, Kind& kind) {
    if (Kinds().emplace(name, &kind).second && kind.name.empty()) kind.name = name;
}

// A kind added under two names stands in the table twice; comparing with its own name lists it
// once at most. The base itself is among the answers.
std::vector<const Kind*> Registry::DerivedFrom(const Kind& base) {
    std::vector<const Kind*> derived;
    for (const auto& [name, kind] : Kinds())
        if (kind->Is(base) && name == kind->name) derived.push_back(kind);
    return derived;
}

// The derived class comes first, so its entry hides one of the same name in a base. `self` changes
// only when something is found.
template <class Entry>
static const Entry* FindEntry(const Kind* kind, std::vector<Entry> Kind::*list, std::string_view name, void*& self) {
    void* at = self;
    for (; kind; kind = kind->base) {
        for (const Entry& entry : kind->*list)
            if (entry.name == name) return self = at, &entry;
        if (kind->base) at = kind->toBase(at);
    }
    return nullptr;
}

const Field* Kind::FindField(std::string_view name, void*& self) const {
    return FindEntry(this, &Kind::fields, name, self);
}

const Operation* Kind::FindOperation(std::string_view name, void*& self) const {
    return FindEntry(this, &Kind::operations, name, self);
}

bool Kind::Is(const Kind& other) const {
    for (const Kind* kind = this; kind; kind = kind->base)
        if (kind == &other) return true;
    return false;
}

bool Kind::Set(void* self, std::string_view name, std::string_view text, ReadContext& context) const {
    const engine::Field* field = FindField(name, self);
    if (!field) {
        context.error = Format("{0} has no \"{1}\"", this->name, name);
        return false;
    }
    // A message left in a reused context would pass for one of this reading and keep the general
    // one below away.
    context.error.clear();
    bool read = field->set ? field->set(self, text, context) : field->type->Read(field->place(self), text, context);
    if (!read && context.error.empty())
        context.error =
            Format("\"{0}\" does not fit {1}.{2}, which is {3}", text, this->name, name, field->type->Name());
    return read;
}

bool Kind::Set(void* self, std::string_view field, std::string_view text) const {
    ReadContext context;
    return Set(self, field, text, context);
}

std::string_view ValueType::Name() const {
    return record ? std::string_view(record()->name) : name;
}

bool ValueType::Read(void* value, std::string_view text, ReadContext& context) const {
    if (read) return read(value, text, context);
    if (held) return held->Read(hold(value), text, context);
    if (!item) return false;
    // From here on the old items are gone even if the text is refused: "1;x" for a list of whole
    // numbers fails after the 1 has gone in.
    clear(value);
    if (Trim(text).empty()) return true;
    size_t filled = 0;
    for (const std::string& piece : Split(text, ';')) {
        void* next = Next(value, filled++);
        if (!next || !item->Read(next, item->read ? Trim(piece) : std::string_view(piece), context)) return false;
    }
    return true;
}

void* ValueType::Next(void* list, size_t filled) const {
    if (append) return append(list);
    return filled < count(list) ? const_cast<void*>(at(list, filled)) : nullptr;
}

std::string ValueType::Write(const void* value) const {
    if (write) return write(value);
    if (held) return get(value) ? held->Write(get(value)) : "";
    std::string text;
    for (size_t i = 0; item && i < count(value); ++i)
        text += (i ? ";" : "") + item->Write(at(value, i));
    return text;
}

namespace detail {

template <class Entry>
static void AddNew(std::vector<Entry>& entries, Entry entry) {
    auto same = [&](const Entry& each) { return each.name == entry.name; };
    // Adding may move the whole vector: a pointer from `FindField` or `FindOperation` must not be
    // kept across it.
    if (std::none_of(entries.begin(), entries.end(), same)) entries.push_back(std::move(entry));
}

void AddField(Kind& kind, std::string_view name, const ValueType& type, decltype(Field::place) place,
              decltype(Field::copy) copy, decltype(Field::set) set, decltype(Field::get) get) {
    AddNew(kind.fields, Field{std::string(name), &type, place, set, get, copy});
}
void AddOperation(Kind& kind, std::string_view name, decltype(Operation::call) call) {
    AddNew(kind.operations, Operation{std::string(name), call});
}

}  // namespace detail

}  // namespace engine
