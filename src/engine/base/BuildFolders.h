#pragma once

namespace engine {

// The folders that this build was made with; used where a run names no others.
const char* BuiltContentFolder();    // content/ as it stands in the source
const char* BuiltGeneratedFolder();  // files that the build makes from it

}  // namespace engine
