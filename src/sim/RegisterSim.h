#pragma once

/// Makes the operations known that units are told by name. Called once at start-up.
void RegisterSim();
