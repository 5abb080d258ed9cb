#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/base/Json.h"
#include "net/WebServerRequest.h"

namespace engine {
class Transfer;
}

/// One command on its way to the web server and back. Its result is what screens are told.
struct WSRequest : WebServerRequest::Gains {
    WebServerRequest::Code command = WebServerRequest::none;
    uint64_t number = 0;    // which command of all it is
    engine::Json request;   // the message, "loginkey" included
    engine::Json response;  // the answer; none while there is none
    std::string data;       // the body as it is sent
    std::string result;     // the answer's text, deciphered; empty after a failure
    std::string path;
    std::string URL;  // worked out when it is first sent, kept for repeats
    std::string key;  // of the cipher; empty for a plain body
    bool useHTTPS = false;
    int retry = 0;                               // repeats so far
    int state = 0;                               // 0 waits or is under way, 1 answered, -1 failed
    std::shared_ptr<engine::Transfer> transfer;  // the latest
    bool isHeld = false;                         // until the player says that it may be sent again
    std::shared_ptr<const void> lock;            // a `MessageBox::Hold` until the answer
    bool isQuiet = false;                        // the lobby doesn't tell of a refusal
};
