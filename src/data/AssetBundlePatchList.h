#pragma once

#include <cstdint>
#include <string>
#include <vector>

/// The list of bundles that the patch server offers, kept as "PatchList.xml" in the app's data folder.
struct AssetBundlePatchList {
    struct PatchInfo {
        std::string name;
        int version = 0;  // the bundle is kept on the device by it
        uint32_t crc = 0;
        int size = 0;  // bytes
    };

    int patchVersion = 0;
    std::string bundleVersion;  // of the build that the patch belongs to
    std::string platform;
    std::vector<PatchInfo> patchList;
};

/// What each bundle holds, for the tools that pack them.
struct AssetBundleData {
    struct MapBundle {
        std::string name;
        std::vector<std::string> maps;
    };

    std::vector<std::string> gameData, effect, itemIcon, champion, monster, illust, dungeon, uiscene;
    std::vector<MapBundle> mapList;
};

struct AssetBundleDataStruct {
    std::string name;
    std::vector<std::string> pathList;
    std::string extension;
};

void RegisterAssetBundlePatchList();
