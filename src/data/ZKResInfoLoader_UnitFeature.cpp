/*
 * Turns each unit that `ReadUnits` delivers into a `ZKResInfo_UnitFeature` and adds it to the
 * table under the unit's code. The lambda reports a problem by returning its text, and success by
 * returning an empty string.
 */
#include "data/EnumNames.h"
#include "data/UnitStatus.h"
#include "data/ZKResourceInfoLoader.h"

bool ZKResInfoLoader_UnitFeature::Read(ZKResInfoTable_UnitFeature& table, const std::string& document,
                                       std::string& error) const {
    return ReadUnits(document, error, [&](const UnitStatus& unit) -> std::string {
        auto record = std::make_shared<ZKResInfo_UnitFeature>();
        if (!FromName(unit.formCode, record->formCode))
            return unit.name + " has the formCode \"" + unit.formCode + "\", which is none";
        record->entityCode = unit.code;
        record->typeCode = static_cast<uint32_t>(unit.type);
        record->linkedPrefabID = static_cast<int>(unit.linkedPrefabID);
        record->artData = unit.art;
        record->AIData = unit.ai;
        record->name = unit.name;
        // Has to run before `Add`, while the table still holds only the earlier owner of the code,
        // so that the error can name both units.
        if (const auto other = table.Find(unit.code)) return unit.name + " has the code of " + other->name;
        table.Add(unit.code, std::move(record));
        return "";
    });
}
