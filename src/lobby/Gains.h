#pragma once

#include <string>

#include "engine/interface/Widgets.h"

// What a match has brought to the account, as every result shows it.

/// Where the player's experience stood, where it stands, and how much has come; `plus` moves along with the bar.
void ShowExperience(engine::Bar* before, engine::Bar* now, engine::Label* plus);
/// The coins that he has and that have come.
void ShowCoins(engine::Label* total, engine::Label* plus);
std::string PlayerTitle();  // "Lv.12 Name"
