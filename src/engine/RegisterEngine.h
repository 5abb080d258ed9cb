#pragma once

namespace engine {

/// Makes the engine's own components known to scenes, templates and messages. The application object calls it.
void RegisterEngine();

}  // namespace engine
