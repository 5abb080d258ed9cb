/*
 * Gathers trace lines in one memory buffer and appends them to a time-stamped file under "Logs/";
 * a successful write empties the buffer.
 */
#include "data/ZKDebugTracer.h"

#include "engine/base/Date.h"
#include "engine/base/Files.h"
#include "engine/base/Ref.h"
#include "engine/system/Phone.h"

static engine::Single<std::string> buffer;
static constexpr int WrittenAt = 1'000'000;  // characters
static constexpr size_t Most = 4'000'000;    // bytes kept while the file cannot be written

std::string& ZKDebugTracer::logBuilder() {
    return *buffer;
}

void ZKDebugTracer::addLog(std::string_view text) {
    buffer->append(text) += '\n';
}

void ZKDebugTracer::printLog() {
    // The byte count is a cheap first test: a text has at least as many bytes as characters, so
    // they are counted only when it can matter.
    if (buffer->size() > WrittenAt && engine::CharCount(*buffer) > WrittenAt) WriteLogFile("Auto saved");
}

void ZKDebugTracer::WriteLogFile(std::string_view closing) {
    if (buffer->empty()) return;
    std::string name = engine::Date::Now().ToText("yyyyMMdd_HHmmss") + "_" + engine::Device::Platform() + ".txt";
    std::string entry = std::string(closing) + "\n";
    // After a failed write, a buffer above 4,000,000 bytes is cut at a line break to about its
    // last 2,000,000. With no break in that half, `npos + 1` is 0 and nothing is erased.
    if (engine::Files::Append("Logs/" + name, *buffer + entry))
        buffer->clear();
    else if (buffer->size() > Most)  // the newest lines tell most
        buffer->erase(0, buffer->find('\n', buffer->size() - Most / 2) + 1);
}
