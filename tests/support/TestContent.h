#pragma once

#include <initializer_list>
#include <span>
#include <string>
#include <utility>

#include "engine/scene/App.h"
#include "support/TemporaryFolder.h"

/// A headless run over content that the test writes itself: paths below the content folder, and their texts.
class TestContent {
public:
    using File = std::pair<std::string, std::string>;

    TestContent(std::initializer_list<File> files) : TestContent(std::span(files.begin(), files.size())) {}
    explicit TestContent(std::span<const File> files);

private:
    TemporaryFolder folder;

public:
    engine::App app;
};
