/*
 * Packs a content code into 32 bits: 8 for the kind, 8 for the sub-kind and 16 for the index. An
 * object keeps the packed number beside its three parts, and SetCode sets them together so that
 * they agree. The static functions do the same splitting on bare numbers.
 */
#pragma once

#include <cstdint>
#include <string>

/// First and second parts of unique codes.
struct ZKUniqueCodeDefine {
    // Each of these becomes the top byte of its codes, so renumbering one changes all codes of
    // that kind. The signed type leaves room up to 127.
    static constexpr int8_t HighCode_UserLevelInfo = 1;
    static constexpr int8_t HighCode_UnitLevelInfo = 2;
    static constexpr int8_t HighCode_Hero = 3;  // middle: the champion's number
    static constexpr int8_t HighCode_Skin = 4;
    static constexpr int8_t HighCode_Insignia = 5;
    static constexpr int8_t HighCode_Scroll = 6;
    static constexpr int8_t HighCode_CashInfo = 7;
    static constexpr int8_t HighCode_Minion = 8;
    static constexpr int8_t HighCode_Neutral = 9;
    static constexpr int8_t HighCode_Monster = 10;
    static constexpr int8_t HighCode_Mission = 11;  // middle: the game mode, low: the map
    static constexpr int8_t HighCode_Skill = 12;
    static constexpr int8_t HighCode_Affect = 13;
    static constexpr int8_t HighCode_GemSlotPrice = 14;
    static constexpr int8_t HighCode_Boost = 15;  // in matches: structures; middle 1 a citadel, 2 a turret
    static constexpr int8_t HighCode_spellscroll = 16;
    static constexpr int8_t HighCode_Achievement = 17;

    static constexpr uint8_t MiddleCode_Mission_PvP = 2;
    static constexpr uint8_t MiddleCode_Mission_Skirmish = 11;
};

/// Names a piece of the game's content with one number: kind, sub-kind and index. 0 is no code.
class ZKUniqueCodeInfo {
public:
    // This is also what high, middle and low of 0 pack to, so that combination cannot name
    // anything.
    static constexpr uint32_t INVALID_CODE = 0;

    static uint32_t MakeUniqueCode(int8_t high, uint8_t middle, uint16_t low);
    // 0x03070005 splits into 3, 7 and 5. A top byte from 128 on comes out negative here but not
    // from GetHighCode: 0xFF is -1 here and 255 there.
    static constexpr void SplitUniqueCode(uint32_t code, int8_t& high, uint8_t& middle, uint16_t& low) {
        high = static_cast<int8_t>(GetHighCode(code));
        middle = static_cast<uint8_t>(GetMiddleCode(code));
        low = static_cast<uint16_t>(GetLowCode(code));
    }
    static constexpr uint32_t GetHighCode(uint32_t code) { return code >> 24; }  // 0 to 255
    static constexpr uint32_t GetMiddleCode(uint32_t code) { return code >> 16 & 0xFF; }
    static constexpr uint32_t GetLowCode(uint32_t code) { return code & 0xFFFF; }
    // Tests only for 0, so a code whose kind has no constant passes too.
    static constexpr bool IsValid(uint32_t code) { return code != INVALID_CODE; }

    ZKUniqueCodeInfo() = default;
    explicit ZKUniqueCodeInfo(uint32_t code) { SetCode(code); }
    ZKUniqueCodeInfo(int8_t high, uint8_t middle, uint16_t low) { SetCode(MakeUniqueCode(high, middle, low)); }

    uint32_t Code() const { return code; }
    // Accepts any number and splits it at once; storing the code without splitting would leave the
    // getters with the old parts.
    void SetCode(uint32_t next) {
        code = next;
        SplitUniqueCode(code, highPart, middlePart, lowPart);
    }
    int8_t High() const { return highPart; }
    uint8_t Middle() const { return middlePart; }
    uint16_t Low() const { return lowPart; }
    std::string ToStringSplit() const;  // "3, 7, 0"

private:
    uint32_t code = 0;
    int8_t highPart = 0;
    uint8_t middlePart = 0;
    uint16_t lowPart = 0;
};
