/*
 * Gathers compiled-in constants, enums shared by units, effects and data tables, and a `Settings`
 * block for values known only at run time. Some limits are split between the two: the lower end is
 * a constant, the upper one a setting, as with money. A default object holds zeros; the explicit
 * constructor takes a filled block and sets `isLoaded`, which tells missing settings from real
 * zeros.
 */
#pragma once

#include <cstdint>

/// The fixed numbers of the game and, as an object, the values of the global-settings table.
class ZKGameDataDefine {
public:
    // Bits of a unit's type code; the later ones stand for things other than units.
    static constexpr uint32_t ENTITYTYPE_INVALID = 0;
    // Each constant is a single bit, so one code can combine several: a living hero has at least
    // 0x1 | 0x10 = 0x11. `ZKBitField::BitCheck` can then test for one or more of them. A new kind
    // needs a bit of its own; 0x40000 is the next after the last one.
    static constexpr uint32_t ENTITYTYPE_ALIVE = 0x1;
    static constexpr uint32_t ENTITYTYPE_PLAYER_CHARACTER = 0x2;
    static constexpr uint32_t ENTITYTYPE_NONPLAYER_CHARACTER = 0x4;
    static constexpr uint32_t ENTITYTYPE_MY_CHARACTER = 0x8;
    static constexpr uint32_t ENTITYTYPE_HERO = 0x10;
    static constexpr uint32_t ENTITYTYPE_MINION = 0x20;
    static constexpr uint32_t ENTITYTYPE_STRUCTURE = 0x40;
    static constexpr uint32_t ENTITYTYPE_NEUTRAL = 0x80;
    static constexpr uint32_t ENTITYTYPE_HEROITEM_SELLER = 0x100;
    static constexpr uint32_t ENTITYTYPE_PHYSICAL_ATTACKTYPE = 0x200;
    static constexpr uint32_t ENTITYTYPE_MAGICAL_ATTACKTYPE = 0x400;
    static constexpr uint32_t ENTITYTYPE_TERRAIN_OBJECT = 0x800;
    static constexpr uint32_t ENTITYTYPE_EFFECT = 0x1000;
    static constexpr uint32_t ENTITYTYPE_SOUND = 0x2000;
    static constexpr uint32_t ENTITYTYPE_AFFECT = 0x4000;
    static constexpr uint32_t ENTITYTYPE_UPDATOR = 0x8000;
    static constexpr uint32_t ENTITYTYPE_UI = 0x10000;
    static constexpr uint32_t ENTITYTYPE_MISSILE = 0x20000;

    static constexpr int ACCOUNT_LENGTH_MIN = 5, ACCOUNT_LENGTH_MAX = 30;
    static constexpr int ACCOUNT_PASSWORD_MIN = 4, ACCOUNT_PASSWORD_MAX = 12;
    static constexpr int NICKNAME_LENGTH_MIN = 4, NICKNAME_LENGTH_MAX = 10;
    static constexpr int GAMECHANNEL_ID_INVALID = -1, GAMEROOM_ID_INVALID = -1, GAMELOG_ID_INVALID = -1;
    // Here 0 is the invalid value, unlike the -1 of the ids above; `UserInfo::usn` starts with it.
    static constexpr uint32_t USERID_INVALID = 0;
    static constexpr float PING_CHECK_TIME_INTERVAL = 5.0f;  // seconds
    static constexpr int GAMEROOM_PLAYER_MAX = 6;
    // The top level is not a constant here but `Settings::clientLevelMax`; `UserInfo::LEVEL_MAX`
    // does not follow that setting.
    static constexpr int CLIENT_LEVEL_MIN = 1;
    static constexpr int DEFAULT_SKILL_LEVEL_MIN = 1, DEFAULT_SKILL_LEVEL_MAX = 4;
    static constexpr int DEFAULT_SKILL_KIND_MAX = 3;
    static constexpr int SKILL_ACTIVE_KIND_MAX = 4;
    static constexpr int PASSIVE_ACTIVE_KIND_MAX = 1;
    static constexpr int SCROLL_ACTIVE_KIND_MAX = 2;
    static constexpr int ENABLE_GEM_KIND_INTO_GAMEPLAY = 30;
    // -1 lies below the minimum, so an invalid amount cannot be mistaken for an empty purse.
    static constexpr int GAME_MONEY_INVALID = -1, GAME_MONEY_MIN = 0;
    static constexpr int GAME_CASH_INVALID = -1, GAME_CASH_MIN = 0;
    static constexpr int INPLAY_MONEY_MIN = 0;
    static constexpr float INPLAY_MONEY_REAL_MIN = 0.0f;
    static constexpr int INVENTORY_CAPACITY_MAX = 5;
    static constexpr int STANDARD_RESOLUTION_X = 960, STANDARD_RESOLUTION_Y = 640;
    static constexpr int COMBO_KILL_MAX = 5;

    // With `Invalid` at -1 the real members count from 0, and `Max` equals their number, 3; new
    // members go before it. `Neutral` is 0 here but 2 in `HostilityType`, so a number of one enum
    // must not be used for the other.
    enum class Force { Invalid = -1, Neutral, Blue, Red, Max };
    enum class HostilityType { Invalid = -1, Our, Enemy, Neutral, Max };

    enum class TargetType {
        None,
        Shooter,
        Victim,
        ShooterAndVictim,
        Ground,
        AllCollectedTarget,
        LastestCollectedTarget,
        FiredCollider,
    };
    // The same in the data tables.
    static constexpr const char* TARGETTYPENAME_NONE = "None";
    static constexpr const char* TARGETTYPENAME_SHOOTER = "Shooter";
    static constexpr const char* TARGETTYPENAME_VICTIM = "Victim";
    static constexpr const char* TARGETTYPENAME_SHOOTERANDVICTIM = "ShooterAndVictim";
    static constexpr const char* TARGETTYPENAME_GROUND = "Ground";
    static constexpr const char* TARGETTYPENAME_ALL_COLLECTEDTARGET = "AllCollectedTarget";
    static constexpr const char* TARGETTYPENAME_LASTEST_COLLECTEDTARGET = "LastestCollectedTarget";
    static constexpr const char* TARGETTYPENAME_LASTEST_FIREDCOLLIDER = "FiredCollider";

    /// Points of a unit's model where things are attached.
    enum class SocketBoneType {
        Invalid = -1,
        Center,
        HittedEffect,
        Top,
        AttackEffect,
        AttackEffectLeft,
        AttackEffectRight,
        WeaponEdgeRightEnd,
        // The numbered points follow one another: `Weapon` is 7, `Weapon1` to `Weapon3` are 8 to
        // 10, and `Skill1` to `Skill10` are 11 to 20. A point inserted earlier shifts all of
        // these.
        Weapon,
        Weapon1,
        Weapon2,
        Weapon3,
        Skill1,
        Skill2,
        Skill3,
        Skill4,
        Skill5,
        Skill6,
        Skill7,
        Skill8,
        Skill9,
        Skill10,
    };

    /// What a unit or effect looks like. The form of the first 21 champions is their number + 5.
    enum EntityForm : int {
// Turns each `FORM` line of the list into an enumerator with its fixed value. By the rule above,
// champion 1 has form 6 and champion 21 has form 26.
#define FORM(name, value) name = value,
#include "data/EntityForms.def"
#undef FORM
    };

    /// The tuning values of the whole game, in the order of their table; all 0 without it.
    struct Settings {
        // The narrow types limit what the table can hold: at most 127 here and 32767 in the
        // `int16_t` fields.
        int8_t clientLevelMax = 0;
        float time_enableRejoinIntoPrevGameRoom = 0;
        int16_t tapSenseRangeLand = 0;
        int16_t tapSenseRangeObject = 0;
        int16_t tapSenseRangeScreen = 0;
        float checkTapJitterTimeLand = 0;
        float checkTapJitterTimeObject = 0;
        float checkTapJitterTimeScreen = 0;
        float cameraToTargetLengthMin = 0;
        float cameraToTargetLengthMax = 0;
        float cameraZoomSpeed = 0;
        int32_t gameMoneyMax = 0;
        int32_t GAME_CASH_MAX = 0;
        int32_t inPlayMoneyMax = 0;
        float inPlayMoneyRealMax = 0;  // cap of a unit's money in a match
        float enableGetExperienceLengthForChamp = 0;
        // A value of its own, not computed here from the distance above, so the two must agree in
        // the table: 10 goes with 100.
        float enableGetExperienceLengthForChampSQR2 = 0;
        float enableGetExperienceLengthForMinion = 0;
        float enableGetExperienceLengthForMinionSQR2 = 0;  // squared distance for sharing a kill's reward
        int32_t champRewardEXP = 0;
        int32_t champRewardGold = 0;
        float spawnMinionSequencyInterval = 0;  // seconds
        float waitTime_ResurrectPerLevel = 0;
        float waitTime_ResurrectMax = 0;
        float gainInPlayMoneyTimeInterval = 0;  // seconds
        float gainInPlayMoneyPerTick = 0;
        float playTimeForEnablePlayResult = 0;
    };

    ZKGameDataDefine() = default;
    // `ZKGlobalData::gameData` points to a const object, so loaded settings arrive as a whole new
    // object, not by changes to single fields.
    explicit ZKGameDataDefine(const Settings& settings) : settings(settings), isLoaded(true) {}

    Settings settings;
    bool isLoaded = false;  // the settings come from their table
};
