#include "engine/base/Log.h"

#include <atomic>
#include <cstdio>
#include <deque>
#include <exception>
#include <mutex>
#include <thread>

#include "engine/base/Ref.h"

namespace engine {

namespace {

const std::thread::id mainThread = std::this_thread::get_id();
std::atomic<bool> debugLines = false;

/// The hook and what it has not heard yet. Lives as long as the process: threads may log at its very end.
struct Listener {
    std::mutex lock;  // for `waiting` and `listening`
    std::deque<LogEntry> waiting;
    bool listening = false;
    Log::Hook hook;  // the rest belongs to the main thread
    bool speaking = false;
};
Listener& listener = *new Listener;

void Print(const LogEntry& entry) {
    constexpr const char* names[] = {"error", "assert", "warning", "log", "exception"};
    std::string line = Replace(Replace(entry.text, "\r", ""), "\n", "\n    ");
    std::fprintf(stderr, "%s: %s (%s)\n", names[static_cast<int>(entry.level)], line.c_str(), entry.place.c_str());
}

std::string PlaceText(const std::source_location& place) {
    std::string_view file = place.file_name();
    return Format("{0}:{1} {2}", file.substr(file.rfind('/') + 1), place.line(), place.function_name());
}

}  // namespace

void Log::Write(LogLevel level, std::string text, const std::source_location& place) {
    LogEntry entry{level, std::move(text), PlaceText(place)};
    Print(entry);
    bool onMain = std::this_thread::get_id() == mainThread;
    if (onMain && listener.speaking) return;
    {
        std::lock_guard guard(listener.lock);
        if (!listener.listening) return;
        listener.waiting.push_back(std::move(entry));
    }
    if (onMain) Deliver();
}

void Log::Deliver() {
    if (listener.speaking) return;
    for (;;) {
        LogEntry entry;
        {
            std::lock_guard guard(listener.lock);
            if (listener.waiting.empty()) return;
            entry = std::move(listener.waiting.front());
            listener.waiting.pop_front();
        }
        Hook hook = listener.hook;  // it may set another one
        if (!hook) continue;
        listener.speaking = true;
        try {
            hook(entry);
        } catch (const std::exception& error) {
            Exception(error.what());
        } catch (...) {
            Exception("of an unknown kind");
        }
        listener.speaking = false;
    }
}

Log::Hook Log::SetHook(Hook hook) {
    Deliver();
    if (hook) DropWithApp([] { SetHook(nullptr); });
    std::lock_guard guard(listener.lock);
    listener.listening = hook != nullptr;
    listener.hook.swap(hook);
    return hook;
}

bool Log::DebugLines() {
    return debugLines;
}

void Log::SetDebugLines(bool on) {
    if (on) DropWithApp([] { debugLines = false; });
    debugLines = on;
}

void LogException(std::string_view where) {
    std::string text(where);
    try {
        throw;
    } catch (const std::exception& error) {
        text += error.what();
    } catch (...) {
        text += "something that is no exception was thrown";
    }
    Log::Exception(text);
}

}  // namespace engine
