/*
 * Parses a table and hands its rows to a callback, then asks the wrapper around each row what was
 * at fault and what was left unread. Rows before a faulty one have been added already, so false
 * can mean a half-filled target.
 */
#include "data/JsonRows.h"

#include "data/ServerValues.h"
#include "data/ZKResourceInfoDefine.h"
#include "engine/base/Log.h"

using engine::Json;

static bool Blame(std::string_view table, const std::string& fault) {
    engine::Log::Error("{0}: {1}", table, fault);
    return false;
}

bool ReadJsonRows(std::string_view table, std::string_view list, const std::function<void(RequiredValues&)>& add) {
    const auto text = ZKResourceInfoDefine::ReadText(table);
    if (!text) return true;
    std::string error;
    const auto rows = Json::Parse(*text, &error);
    if (!rows) return Blame(table, error);
    if (!(*rows)[list].IsList()) return Blame(table, "there is no list " + std::string(list));
    for (const Json& row : (*rows)[list].Elements()) {
        RequiredValues values(row);
        add(values);
        if (!values.fault.empty()) return Blame(table, "\"" + values.fault + "\" is at fault in " + row.Write());
        // A member that `add` never asked for only earns a warning, and the reading goes on.
        if (const std::string name = values.Unread(); !name.empty())
            engine::Log::Warning("{0}: nobody knows \"{1}\" in {2}", table, name, row.Write());
    }
    return true;
}
