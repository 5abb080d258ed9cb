#pragma once

namespace engine {

/// Makes the engine's own components known to scenes, templates and messages. The application object calls it.
void RegisterEngine();

// Parts of it.
void RegisterEffects();    // and tweens
void RegisterInterface();  // widgets and controls
void RegisterSounds();

}  // namespace engine
