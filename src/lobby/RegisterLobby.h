#pragma once

/// Makes the classes of the lobby known to scenes and layouts. Called once at start-up.
void RegisterLobby();
