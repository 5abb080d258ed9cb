#pragma once

namespace engine {
class Object;
}

/// A short gleam over what has just changed for the better. It hangs on the lobby and goes on when its screen closes.
void ShowRefreshEffect(const engine::Object* place);
