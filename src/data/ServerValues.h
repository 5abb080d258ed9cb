#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Date.h"
#include "engine/base/Json.h"

// Members of what the server sends; numbers may come as texts. These never fail.
int GetCountValue(const engine::Json& object, std::string_view name);  // -1 without one; of things that are summed up
int GetIntValue(const engine::Json& object, std::string_view name);    // else -1
uint32_t GetUintValue(const engine::Json& object, std::string_view name);       // else 0
float GetSingleValue(const engine::Json& object, std::string_view name);        // else -1
std::string GetStringValue(const engine::Json& object, std::string_view name);  // else ""
/// Else no element; likewise when one of them is no object.
const std::vector<engine::Json>& GetObjectCollectionArrayValue(const engine::Json& object, std::string_view name);
int IntOf(const engine::Json& value);        // else -1
int CountOf(const engine::Json& value);      // likewise, within what can be summed up
uint32_t UintOf(const engine::Json& value);  // else 0

/// Reads an object of which every member has to be there. Whoever reads checks `fault` before he keeps anything.
class RequiredValues {
public:
    explicit RequiredValues(const engine::Json& object) : object(object) {}

    int Int(std::string_view name);
    int Count(std::string_view name);  // within what can be summed up
    uint32_t Uint(std::string_view name);
    float Single(std::string_view name);
    std::string Text(std::string_view name);
    std::vector<int> Ints(std::string_view name);  // one number, or a text with "," between several
    /// A time of the server as it stands, by pattern; `whenEmpty` for an empty text or none.
    engine::Date Time(std::string_view name, engine::Date whenEmpty, std::string_view pattern = "yyyy-MM-dd HH:mm:ss");

    void Blame(std::string_view name);
    std::string Unread() const;  // the first member that nobody has asked for; "" without one

    std::string fault;  // the first member that is missing or makes no sense

private:
    const engine::Json& Member(std::string_view name);

    const engine::Json& object;
    std::vector<const engine::Json*> read{};
};
