#pragma once

#include <initializer_list>
#include <string>
#include <utility>

#include "engine/App.h"
#include "support/TemporaryFolder.h"

/// A headless run over content that the test writes itself: paths below the content folder, and their texts.
class TestContent {
public:
    TestContent(std::initializer_list<std::pair<std::string, std::string>> files);

private:
    TemporaryFolder folder;

public:
    engine::App app;
};
