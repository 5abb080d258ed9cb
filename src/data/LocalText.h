#pragma once

#include <string>

#include "engine/scene/Object.h"

/// Lets the label beside it show a text of the player's language: the layout writes the text's key.
class LocalText : public engine::Component {
public:
    void Loaded() override;
    void Shown() override;

private:
    std::string key;
};
