/*
 * Packs three parts into one code and prints the parts of a code.
 */
#include "data/ZKUniqueCodeInfo.h"

#include "engine/base/Log.h"

uint32_t ZKUniqueCodeInfo::MakeUniqueCode(int8_t high, uint8_t middle, uint16_t low) {
    // A negative high is logged but still packed, -1 as the byte 0xFF.
    if (high < 0) engine::Log::Debug("Invalid Unique Code! : Hight Code is {0}", high);
    return static_cast<uint32_t>(static_cast<uint8_t>(high)) << 24 | static_cast<uint32_t>(middle) << 16 | low;
}

std::string ZKUniqueCodeInfo::ToStringSplit() const {
    return engine::Format("{0}, {1}, {2}", highPart, middlePart, lowPart);
}
