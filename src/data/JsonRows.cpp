#include "data/JsonRows.h"

#include "data/ServerValues.h"
#include "data/ZKResourceInfoDefine.h"
#include "engine/base/Log.h"

using engine::Json;

void ReadJsonRows(std::string_view table, std::string_view list, const std::function<void(RequiredValues&)>& add) {
    const auto text = ZKResourceInfoDefine::ReadText(table);
    if (!text) return;
    std::string error;
    const auto rows = Json::Parse(*text, &error);
    if (!rows) return engine::Log::Error("{0}: {1}", table, error);
    if (!(*rows)[list].IsList()) return engine::Log::Error("{0}: there is no list {1}", table, list);
    for (const Json& row : (*rows)[list].Elements()) {
        RequiredValues values(row);
        add(values);
        if (!values.fault.empty()) return engine::Log::Error("{0}: {1} of {2}", table, values.fault, row.Write());
    }
}
