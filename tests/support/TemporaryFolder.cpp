/*
 * Makes a folder with a unique name for one object and deletes it with its contents.
 */
#include "support/TemporaryFolder.h"

#include <cstdlib>
#include <stdexcept>
#include <system_error>

static std::filesystem::path Make() {
    std::string name = (std::filesystem::temp_directory_path() / "teambattle-XXXXXX").string();
    // mkdtemp writes the unique name over the six X in place.
    if (!mkdtemp(name.data())) throw std::runtime_error("no temporary folder: " + name);
    return name;
}

TemporaryFolder::TemporaryFolder() : path(Make()) {}

TemporaryFolder::~TemporaryFolder() {
    // With an error code, a failed removal doesn't throw out of the destructor.
    std::error_code ignored;
    std::filesystem::remove_all(path, ignored);
}
