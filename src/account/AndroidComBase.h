#pragma once

#include <string>

#include "engine/scene/Object.h"

/// A button for developers that asks the phone's host for a word and shows it.
class AndroidComBase : public engine::Component {
public:
    void DebugGui() override;
    void ResultFromAndroid(const std::string& text);

    std::string resultPrint = "ASKY";
    bool clicked = false;  // the host hasn't answered yet
};

void RegisterAndroidComBase();
