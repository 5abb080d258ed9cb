/*
 * Builds text in one buffer shared by all callers, so whoever starts a new text wipes the one
 * before. GetString and FastMakeString return copies that outlast this.
 */
#pragma once

#include <string>
#include <string_view>

#include "engine/base/Text.h"

/// The one text builder that trace lines are put together in: empty it, append, read.
class ZKTempString {
public:
    static constexpr int DEFAULT_CAPACITY = 65535;

    static void EmptyUpString() { builder().clear(); }
    // The reference is to the shared buffer itself, so later calls of the other methods change
    // what it shows.
    static std::string& GetEmptyString() {
        EmptyUpString();
        return builder();
    }
    static void AppendString(std::string_view text) { builder() += text; }
    template <class... Values>
    static void MakeUpString(std::string_view format, const Values&... values) {
        builder() += engine::Format(format, values...);
    }
    static std::string GetString() { return builder(); }
    template <class... Values>
    static std::string FastMakeString(std::string_view format, const Values&... values) {
        // Without this the result would begin with whatever was appended before.
        EmptyUpString();
        MakeUpString(format, values...);
        return builder();
    }

private:
    static std::string& builder();
};
