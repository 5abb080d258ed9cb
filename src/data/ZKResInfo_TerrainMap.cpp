#include "data/ZKResInfo_TerrainMap.h"

#include "data/GameInfo.h"

const ZKResInfo_TerrainMap::Base* ZKResInfo_TerrainMap::GetBaseInfo(GameInfo::Team force) const {
    return force == GameInfo::Blue ? baseInfo_Blue.get() : force == GameInfo::Red ? baseInfo_Red.get() : nullptr;
}

void ZKResInfo_TerrainMap::SetBaseInfo(GameInfo::Team force, std::shared_ptr<const Base> information) {
    if (force == GameInfo::Blue) baseInfo_Blue = std::move(information);
    if (force == GameInfo::Red) baseInfo_Red = std::move(information);
}

const std::vector<ZKResInfo_TerrainMap::Route>& ZKResInfo_TerrainMap::GetRouteList(GameInfo::Team force) const {
    static const std::vector<Route> none;
    return force == GameInfo::Blue ? routeList_Blue : force == GameInfo::Red ? routeList_Red : none;
}

ZKResInfo_TerrainMap::Route ZKResInfo_TerrainMap::GetRoute(GameInfo::Team force, int index) const {
    return index >= 0 && index < GetRouteSize(force) ? GetRouteList(force)[index] : nullptr;
}

bool ZKResInfo_TerrainMap::CreateRoute(GameInfo::Team force, int size) {
    if (size < 1 || (force != GameInfo::Blue && force != GameInfo::Red)) return false;
    (force == GameInfo::Blue ? routeList_Blue : routeList_Red).assign(size, nullptr);
    return true;
}

void ZKResInfo_TerrainMap::SetRoute(GameInfo::Team force, int index, Route route) {
    if (index < 0 || index >= GetRouteSize(force)) return;
    (force == GameInfo::Blue ? routeList_Blue : routeList_Red)[index] = std::move(route);
}
