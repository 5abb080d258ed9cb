#pragma once

#include "net/WebServerRequest.h"

WebServerRequest& Web();  // the only one

/// Keeps everything locked until that command is answered: `const int result = co_await Locked(Web().ItemSell(…));`
/// Whoever asks may be gone by then.
WebServerRequest::Answer Locked(WebServerRequest::Answer command);

/// The lobby says nothing when that command is refused: the player hasn't asked for it, or its screen has words of its
/// own. `Locked(Quietly(…))` does both.
WebServerRequest::Answer Quietly(WebServerRequest::Answer command);
