#pragma once

#include <string>
#include <string_view>

/// Collects what the simulation decides, so that the logs of two clients can be compared line by line. Whoever writes a
/// line asks `ZKBuildOptionDefine::useDebugTracer` before putting it together.
class ZKDebugTracer {
public:
    static void addLog(std::string_view text);
    static void printLog();                              // writes the file once the buffer has grown past its limit
    static void WriteLogFile(std::string_view closing);  // and empties the buffer

    static std::string& logBuilder();
};
