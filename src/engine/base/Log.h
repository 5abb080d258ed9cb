#pragma once

#include <functional>
#include <source_location>
#include <string>

#include "engine/base/Text.h"

namespace engine {

enum class LogLevel { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };

/// One line of the log, as the hook hears it.
struct LogEntry {
    LogLevel level = LogLevel::Log;
    std::string text;
    std::string place;  // "ZKGameWorld.cpp:120 void ZKGameWorld::AddUnit(...)"
};

/// The text of a log call together with the place of that call. Made on the fly from any text.
struct LogText {
    template <class T>
    requires std::is_convertible_v<const T&, std::string_view> LogText(
        const T& text, std::source_location place = std::source_location::current())
        : text(text), place(place) {}

    std::string_view text;
    std::source_location place;
};

/// Lines for developers, from any thread: `Log::Error("Unit {0} has no status row", id)`.
class Log {
public:
    /// Written only while debug lines are switched on.
    template <class... Values>
    static void Debug(LogText text, const Values&... values) {
        if (DebugLines()) Write(LogLevel::Log, Format(text.text, values...), text.place);
    }
    template <class... Values>
    static void Warning(LogText text, const Values&... values) {
        Write(LogLevel::Warning, Format(text.text, values...), text.place);
    }
    template <class... Values>
    static void Error(LogText text, const Values&... values) {
        Write(LogLevel::Error, Format(text.text, values...), text.place);
    }
    /// Logs when the condition does not hold; answers the condition.
    template <class... Values>
    static bool Assert(bool holds, LogText text, const Values&... values) {
        if (!holds) Write(LogLevel::Assert, Format(text.text, values...), text.place);
        return holds;
    }
    static void Exception(LogText text) { Write(LogLevel::Exception, std::string(text.text), text.place); }
    static void Write(LogLevel level, std::string text, const std::source_location& place);

    static bool DebugLines();
    static void SetDebugLines(bool on);  // off at start

    using Hook = std::function<void(const LogEntry&)>;
    /// Hears each entry from now on, once, in order, on the main thread; what it logs itself does not come back to it.
    /// None at start and after the application object has ended. Answers the hook that was set before.
    static Hook SetHook(Hook hook);
    /// Hands the hook what other threads have logged. The frame loop calls it.
    static void Deliver();
};

/// Inside a `catch (...)`: logs what was thrown, with the level exception.
void LogException(std::string_view where = {});

/// Runs a call whose exceptions end that call only: they are logged with the level exception.
template <class Call>
void Guarded(Call&& call) {
    try {
        call();
    } catch (...) {
        LogException();
    }
}

}  // namespace engine
