#pragma once

/// Makes the classes of the battle screen and of the player's controls known to scenes and layouts. Called once at
/// start-up.
void RegisterHud();
