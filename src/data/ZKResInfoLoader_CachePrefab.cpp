/*
 * Reads each Data element into a record of a code and a file path and adds it to the table under
 * that code. A record during which the reader fails is not added, but those added before it stay.
 */
#include "data/ZKResInfo_CachePrefab.h"
#include "data/ZKResourceInfoLoader.h"
#include "engine/base/Xml.h"

/// Of two templates with one code the first counts.
bool ZKResInfoLoader_CachePrefab::Read(ZKResInfoTable_CachePrefab& table, const std::string& document,
                                       std::string& error) const {
    engine::XmlReader reader(document);
    while (reader.Read()) {
        if (!reader.IsElement("Data")) continue;
        auto record = std::make_shared<ZKResInfo_CachePrefab>();
        for (const int data = reader.Depth(); reader.NextChild(data);) {
            if (reader.IsElement("DEFCode")) record->resourceCode = reader.ContentAs<int>();
            if (reader.IsElement("FilePath")) record->filePath = reader.Content();
        }
        // Taken out first, because the move may empty record before the other argument is
        // evaluated.
        const int code = record->resourceCode;
        if (!reader.Failed()) table.Add(code, std::move(record));
    }
    error = reader.Error();
    return !reader.Failed();
}
