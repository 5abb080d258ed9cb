#pragma once

#include <string>

/// The client of the web server's commands.
class WebServerRequest {
public:
    void ErrorLog(const std::string& /*error*/, const std::string& /*trace*/) {}  // tells the server of a fault here

    std::string GameID;  // of the last game that the server let start
};
