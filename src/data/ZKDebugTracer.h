#pragma once

#include <string>
#include <string_view>

#include "data/ZKBuildOptionDefine.h"
#include "engine/base/Text.h"

/// Collects what the simulation decides, so that the logs of two clients can be compared line by line. Off unless the
/// build option `useDebugTracer` is set.
class ZKDebugTracer {
public:
    /// Adds an entry, put together only while the trace is on: `Trace("\nRandom : {0}", number)`.
    template <class... Values>
    static void Trace(std::string_view pattern, const Values&... values) {
        if (ZKBuildOptionDefine::useDebugTracer) addLog(engine::Format(pattern, values...));
    }

    static void addLog(std::string_view text);           // whatever the option says
    static void printLog();                              // writes the file once the buffer has grown past its limit
    static void WriteLogFile(std::string_view closing);  // and empties the buffer

    static std::string& logBuilder();
};
