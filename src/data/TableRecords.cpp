/*
 * Reads the document again up to the wanted record, so that a message can name its line.
 */
#include "data/TableRecords.h"

#include "engine/base/Text.h"
#include "engine/base/Xml.h"

std::string PlaceOfRecord(const std::string& document, std::string_view name, size_t index) {
    engine::XmlReader reader(document);
    // Elements of that name at other depths don't count.
    while (reader.Read())
        if (reader.IsElement(name) && reader.Depth() == 2 && index-- == 0) break;
    return engine::Format("line {0}: ", reader.Line());
}
