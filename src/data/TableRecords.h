#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/XmlRecord.h"

/// "line 12: ", where the record of that index begins.
std::string PlaceOfRecord(const std::string& document, std::string_view name, size_t index);

/// Hands records of a document on in order. `add` answers what is wrong with one; with nothing wrong "".
template <class Record, class Add>
bool AddTableRecords(const std::string& document, std::vector<Record>& records, std::string& error, const Add& add) {
    for (size_t i = 0; i < records.size(); ++i)
        if (const std::string problem = add(records[i]); !problem.empty()) {
            error = PlaceOfRecord(document, engine::ValueTypeOf<Record>().Name(), i) + problem;
            return false;
        }
    return true;
}

/// The same with a table that is read here.
template <class Record, class Add>
bool ReadTableRecords(const std::string& document, std::string& error, const Add& add) {
    std::vector<Record> records;
    return engine::ReadRecord(document, records, &error) && AddTableRecords(document, records, error, add);
}
