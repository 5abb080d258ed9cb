#pragma once

#include <string>

/// The client of the web server's commands.
class WebServerRequest {
public:
    std::string GameID;  // of the last game that the server let start
};
