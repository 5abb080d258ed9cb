#pragma once

#include <functional>
#include <string>
#include <string_view>

class RequiredValues;

/// Reads the list of rows in a table of JSON. `add` gets one after the other and may blame it; a row with a fault ends
/// the reading, with a line in the log. A missing table has no rows. False when there was a fault.
bool ReadJsonRows(std::string_view table, std::string_view list, const std::function<void(RequiredValues&)>& add);
