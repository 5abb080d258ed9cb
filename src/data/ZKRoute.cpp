/*
 * Keeps a lane's paths in the order they were added and finds them by position or by use.
 */
#include "data/ZKRoute.h"

bool ZKRoute::AddPath(Path data) {
    if (!data) return false;
    pathContainer.push_back(std::move(data));
    return true;
}

ZKRoute::Path ZKRoute::GetPath(int index) const {
    return index >= 0 && index < PathDataSize() ? pathContainer[index] : nullptr;
}

std::vector<ZKRoute::Path> ZKRoute::GetPathList(ZKPathData::UseType type) const {
    std::vector<Path> found;
    // Paths are dereferenced unchecked, which relies on AddPath having refused null.
    for (const Path& path : pathContainer)
        if (type != ZKPathData::Invalid && path->useType == type) found.push_back(path);
    return found;
}
