#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Values.h"

// Records as XML documents: one element a field in any order, lists as elements whose items are named after their type,
// enumerators by name. The root is named after the record; for a list it is "ArrayOf" and the item's name. The classes
// are those described to the registry.

namespace engine {

/// Unknown elements are passed over, with a line in the log, missing ones leave the value as it is, a list that is
/// there replaces the old one. False when the document is malformed or a text does not fit its field; `error` then
/// tells line and cause, and what stands before it has been read.
bool ReadRecord(std::string_view document, const ValueType& type, void* value, std::string* error = nullptr);
std::string WriteRecord(const ValueType& type, const void* value);

template <class T>
bool ReadRecord(std::string_view document, T& value, std::string* error = nullptr) {
    return ReadRecord(document, ValueTypeOf<T>(), &value, error);
}
template <class T>
std::string WriteRecord(const T& value) {
    return WriteRecord(ValueTypeOf<T>(), &value);
}

}  // namespace engine
