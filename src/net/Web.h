#pragma once

#include "net/WebServerRequest.h"

WebServerRequest& Web();  // the only one

/// Keeps everything locked until that command is answered: `const int result = co_await Locked(Web().ItemSell(…));`
/// Whoever asks may be gone by then.
WebServerRequest::Answer Locked(WebServerRequest::Answer command);
