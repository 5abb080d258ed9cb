/*
 * Turns values described by a ValueType into XML and back, without code of its own for each
 * record. ReadRecord moves an XmlReader to the root and hands over to ReadValue, which chooses by
 * type: held value, record, list, vector or colour, or plain text. Fields and items come back to
 * ReadValue, so the calls nest as the document does. WriteValue and WriteFields mirror this on a
 * pugixml tree. Both directions must keep the same choices and the same names, or what is written
 * cannot be read back.
 */
#include "engine/base/XmlRecord.h"

#include <cctype>
#include <cmath>
#include <pugixml.hpp>

#include "engine/base/Log.h"
#include "engine/base/Xml.h"

namespace engine {

namespace {

/// Vectors and colours are elements of their own here, with a child for each number.
std::string_view Parts(const ValueType& type) {
    // Types are compared by address, so this relies on ValueTypeOf giving one object for each
    // type. The letters stand in the order of the floats in memory, as their position serves as an
    // offset when reading and writing.
    if (&type == &ValueTypeOf<Vector2>()) return "xy";
    if (&type == &ValueTypeOf<Vector3>()) return "xyz";
    if (&type == &ValueTypeOf<Color>()) return "rgba";
    return {};
}

/// "int", "UnitStatus", "ArrayOfInt".
std::string NameOf(const ValueType& type) {
    // What is held goes by its own name, so the holder leaves no trace in the document. Lists
    // nest: a list of lists of int becomes "ArrayOfArrayOfInt".
    if (type.held) return NameOf(*type.held);
    if (!type.item) return std::string(type.Name());
    std::string item = NameOf(*type.item);
    item[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(item[0])));
    return "ArrayOf" + item;
}

/// Goes through the children of the current element; the reader then stands on its end tag. `read` leaves it on the
/// child's end tag.
template <class Read>
void ForChildren(XmlReader& reader, const Read& read) {
    for (const int depth = reader.Depth(); reader.NextChild(depth);)
        read();
}

/// Most likely it is a misspelt one.
void PassOver(XmlReader& reader, const std::string& parent) {
    Log::Warning("{0} has no {1}", parent, reader.Name());
    reader.Skip();
}

void ReadValue(XmlReader& reader, const ValueType& type, void* value);

/// What is no number, or an endless one, would go on quietly into everything that is computed with it.
bool IsSound(const ValueType& type, const void* value) {
    if (&type == &ValueTypeOf<float>()) return std::isfinite(*static_cast<const float*>(value));
    return &type != &ValueTypeOf<double>() || std::isfinite(*static_cast<const double*>(value));
}

void ReadFields(XmlReader& reader, const Kind& kind, void* record) {
    ForChildren(reader, [&] {
        // A fresh copy for each child, so that whatever FindField does to the pointer does not
        // carry over to the next field.
        void* self = record;
        const Field* field = kind.FindField(reader.Name(), self);
        if (!field) return PassOver(reader, kind.name);
        if (field->place) return ReadValue(reader, *field->type, field->place(self));
        // A field without a place in memory goes through its setter as text, and the setter may
        // refuse it.
        const std::string text = reader.Content();
        ReadContext context;
        if (!reader.Failed() && !field->set(self, text, context))
            reader.Fail(kind.name + "." + field->name + " cannot be \"" + text + "\"");
    });
}

void ReadValue(XmlReader& reader, const ValueType& type, void* value) {
    // Copied, because the reader has moved on by the time a message needs the name.
    const std::string element = reader.Name();
    if (type.held) return ReadValue(reader, *type.held, type.hold(value));
    if (type.record) return ReadFields(reader, *type.record(), value);
    if (type.item) {
        const std::string item = NameOf(*type.item);
        size_t count = 0;
        type.clear(value);
        ForChildren(reader, [&] {
            // The count goes up only for items of the right name, so a foreign element between
            // them leaves no gap in the list.
            void* next = reader.Name() == item ? type.Next(value, count++) : nullptr;
            if (next) return ReadValue(reader, *type.item, next);
            PassOver(reader, element);
        });
    } else if (const std::string_view parts = Parts(type); !parts.empty()) {
        ForChildren(reader, [&] {
            // The length is checked because find alone would also take "xy" for a part of "xyz",
            // at 0. Parts that are missing keep their old number.
            const size_t part = reader.Name().size() == 1 ? parts.find(reader.Name()) : parts.npos;
            if (part == parts.npos) return PassOver(reader, element);
            ReadValue(reader, ValueTypeOf<float>(), static_cast<float*>(value) + part);
        });
    } else {
        const std::string text = reader.Content();
        ReadContext context;
        if (!reader.Failed() && !(type.read && type.read(value, text, context) && IsSound(type, value)))
            reader.Fail(element + " cannot be \"" + text.substr(0, 80) + "\"");
    }
}

void WriteValue(pugi::xml_node parent, const std::string& name, const ValueType& type, const void* value);

void WriteFields(pugi::xml_node element, const Kind& kind, const void* record) {
    void* self = const_cast<void*>(record);  // the registry has one way to a field, for reading and writing
    // Fields of the base come first, through a pointer moved to the base, since its fields know
    // nothing of the derived record.
    if (kind.base) WriteFields(element, *kind.base, kind.toBase(self));
    for (const Field& field : kind.fields) {
        if (field.place) {
            WriteValue(element, field.name, *field.type, field.place(self));
        } else {
            element.append_child(field.name.c_str()).text().set(field.get(self).c_str());
        }
    }
}

void WriteValue(pugi::xml_node parent, const std::string& name, const ValueType& type, const void* value) {
    if (type.held) {
        // An empty holder writes no element at all. When read back, a missing element leaves the
        // value as it is.
        if (const void* held = type.get(value)) WriteValue(parent, name, *type.held, held);
        return;
    }
    pugi::xml_node element = parent.append_child(name.c_str());
    if (type.record) {
        WriteFields(element, *type.record(), value);
    } else if (type.item) {
        for (size_t i = 0; i < type.count(value); ++i)
            WriteValue(element, NameOf(*type.item), *type.item, type.at(value, i));
    } else if (const std::string_view parts = Parts(type); !parts.empty()) {
        for (size_t i = 0; i < parts.size(); ++i)
            WriteValue(element, std::string(1, parts[i]), ValueTypeOf<float>(), static_cast<const float*>(value) + i);
    } else if (type.write) {
        element.text().set(type.write(value).c_str());
    }
}

}  // namespace

bool ReadRecord(std::string_view document, const ValueType& type, void* value, std::string* error) {
    XmlReader reader{std::string(document)};
    while (reader.Read()) {
        // Declarations and comments may stand before the root and are stepped over.
        if (reader.Node() != XmlNode::Element) continue;
        if (reader.Name() == NameOf(type)) {
            ReadValue(reader, type, value);
        } else {
            reader.Fail("expected \"" + NameOf(type) + "\", found \"" + reader.Name() + "\"");
        }
    }
    if (error) *error = reader.Error();
    return !reader.Failed();
}

std::string WriteRecord(const ValueType& type, const void* value) {
    pugi::xml_document document;
    WriteValue(document, NameOf(type), type, value);
    return WriteXml(document);
}

}  // namespace engine
