#include "support/TestContent.h"

#include <fstream>

static std::string Write(const std::filesystem::path& folder, std::span<const TestContent::File> files) {
    for (const auto& [path, text] : files) {
        std::filesystem::create_directories((folder / path).parent_path());
        std::ofstream(folder / path, std::ios::binary) << text;
    }
    return folder.string();
}

TestContent::TestContent(std::span<const File> files)
    // Nothing that the build has made may take the place of the test's own files.
    : app({.headless = true, .contentFolder = Write(folder.path, files), .generatedFolder = folder.path.string()}) {}
