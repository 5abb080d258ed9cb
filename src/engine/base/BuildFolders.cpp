/*
 * Hands out folder paths that the build defines as macros.
 */
#include "engine/base/BuildFolders.h"

namespace engine {

const char* BuiltContentFolder() {
    return CONTENT_FOLDER;
}
const char* BuiltGeneratedFolder() {
    return GENERATED_FOLDER;
}

}  // namespace engine
