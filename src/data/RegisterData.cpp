#include "data/RegisterData.h"

#include "data/AssetBundlePatchList.h"
#include "engine/Values.h"

void RegisterData() {
    using engine::Describe;

    using List = AssetBundlePatchList;
    using Info = List::PatchInfo;
    Describe<Info>("PatchInfo")
        .Field<&Info::name>("name")
        .Field<&Info::version>("version")
        .Field<&Info::crc>("crc")
        .Field<&Info::size>("size");
    Describe<List>("AssetBundlePatchList")
        .Field<&List::patchVersion>("patchVersion")
        .Field<&List::bundleVersion>("bundleVersion")
        .Field<&List::platform>("platform")
        .Field<&List::patchList>("patchList");
}
