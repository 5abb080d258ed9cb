/*
 * Keeps the bases and lanes of a map apart by side, in one member for Blue and one for Red. For
 * other forces the getters answer null or an empty list, and the setters change nothing.
 * `CreateRoute` has to size the list of a side before `SetRoute` can fill it, since `SetRoute`
 * ignores an index outside the list.
 */
#include "data/ZKResInfo_TerrainMap.h"

#include "data/GameTerms.h"

const ZKResInfo_TerrainMap::Base* ZKResInfo_TerrainMap::GetBaseInfo(GameTerms::Team force) const {
    return force == GameTerms::Blue ? baseInfo_Blue.get() : force == GameTerms::Red ? baseInfo_Red.get() : nullptr;
}

void ZKResInfo_TerrainMap::SetBaseInfo(GameTerms::Team force, std::shared_ptr<const Base> information) {
    if (force == GameTerms::Blue) baseInfo_Blue = std::move(information);
    if (force == GameTerms::Red) baseInfo_Red = std::move(information);
}

const std::vector<ZKResInfo_TerrainMap::Route>& ZKResInfo_TerrainMap::GetRouteList(GameTerms::Team force) const {
    // Static because a reference to it is returned, which must stay valid after the call.
    static const std::vector<Route> none;
    return force == GameTerms::Blue ? routeList_Blue : force == GameTerms::Red ? routeList_Red : none;
}

ZKResInfo_TerrainMap::Route ZKResInfo_TerrainMap::GetRoute(GameTerms::Team force, int index) const {
    // Other forces have a size of 0, so no index passes for them and the empty list is never
    // accessed.
    return index >= 0 && index < GetRouteSize(force) ? GetRouteList(force)[index] : nullptr;
}

// Drops the lanes that the side had before: after a size of 3, the indexes 0 to 2 exist and are
// null until `SetRoute` fills them.
bool ZKResInfo_TerrainMap::CreateRoute(GameTerms::Team force, int size) {
    if (size < 1 || (force != GameTerms::Blue && force != GameTerms::Red)) return false;
    (force == GameTerms::Blue ? routeList_Blue : routeList_Red).assign(size, nullptr);
    return true;
}

void ZKResInfo_TerrainMap::SetRoute(GameTerms::Team force, int index, Route route) {
    if (index < 0 || index >= GetRouteSize(force)) return;
    (force == GameTerms::Blue ? routeList_Blue : routeList_Red)[index] = std::move(route);
}
