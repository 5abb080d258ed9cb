#pragma once

#include <cstdint>
#include <vector>

#include "data/ZKTurnEventDefine.h"
#include "engine/base/Math.h"

/// One player's command on its way through a turn, as a record and as bytes.
class CTCTurnData {
public:
    void SetEvent(ZKTurnEventDefine::TurnEvent code) { eventCode = code; }
    void ToBytes();                                  // into `byteData`
    bool ToData(const std::vector<uint8_t>& bytes);  // false for a damaged event, which is dropped

    ZKTurnEventDefine::TurnEvent eventCode = ZKTurnEventDefine::Invalid;
    uint8_t sender = 0;  // instance IDs of units
    uint8_t target = 0;
    uint8_t skill = 0;           // slot
    uint8_t slot = 0;            // of an upgrade; the kind of a ping
    uint8_t feature = 0;         // chosen upgrade
    engine::Vector3 destnation;  // y does not travel
    engine::Vector3 direction;
    std::vector<uint8_t> byteData;
    int size = 0;    // bytes written or received
    int offset = 0;  // while reading

private:
    void setData(uint8_t value) { byteData.push_back(value); }
    void setData(float value);
    void setData(engine::Vector3 value);
    bool getData(uint8_t& value);  // false past the end
    bool getData(float& value);    // nor for what is not finite
    bool getData(engine::Vector3& value);
};
