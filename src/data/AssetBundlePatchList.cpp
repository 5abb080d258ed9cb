/*
 * Registers the patch list and its entries with the engine. A field added to either struct has to
 * be named here too, or it stays unknown to the description.
 */
#include "data/AssetBundlePatchList.h"

#include "engine/scene/Values.h"

void RegisterAssetBundlePatchList() {
    engine::Describe<AssetBundlePatchList::PatchInfo>("PatchInfo")
        .Fields<&AssetBundlePatchList::PatchInfo::name, &AssetBundlePatchList::PatchInfo::version,
                &AssetBundlePatchList::PatchInfo::crc, &AssetBundlePatchList::PatchInfo::size>();
    engine::Describe<AssetBundlePatchList>("AssetBundlePatchList")
        .Fields<&AssetBundlePatchList::patchVersion, &AssetBundlePatchList::bundleVersion,
                &AssetBundlePatchList::platform, &AssetBundlePatchList::patchList>();
}
