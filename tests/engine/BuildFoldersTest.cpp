/*
 * Checks that the build left a folder for generated files, and that its path differs from the
 * content folder's.
 */
#include "engine/base/BuildFolders.h"

#include <gtest/gtest.h>

#include <filesystem>

TEST(BuildFolders, GeneratedFilesHaveTheirOwnPlace) {
    EXPECT_TRUE(std::filesystem::is_directory(engine::BuiltGeneratedFolder()));
    EXPECT_NE(std::filesystem::path(engine::BuiltContentFolder()), engine::BuiltGeneratedFolder());
}
