#pragma once

/// Makes known what stage scenes are made of: lanes, fog, markers. Called once at start-up.
void RegisterMap();
