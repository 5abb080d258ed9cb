/*
 * Holds the constants by which game data is found and told apart: the kinds of tables, the names
 * of their texts and the number ranges of codes. `Path` and `ReadText` lead from the name of a
 * text to its content. The IsCode functions compare a code with the limits of its range, so a
 * plain number shows what sort of thing it refers to. Nothing here changes at run time.
 */
#pragma once

#include <optional>
#include <string>
#include <string_view>

/// Kinds of data tables, where their texts lie, and the ranges of the plain codes in them.
struct ZKResourceInfoDefine {
    // Numbered from 0 without gaps, so `Max` is 8, the count of the real kinds. A kind inserted in
    // the middle shifts the numbers of those after it.
    enum class Type : int {
        Invalid = -1,
        GlobalSettings,
        CachePrefab,
        TerrainMap,
        Action,  // this and the next have no table
        Sound,
        UnitFeature,
        UnitStatus,
        Mission,
        Max,
    };

    // Counts up from -1, which makes `Stopped` 0 and `OldVersion` 3.
    enum class DataLoadStatus : int { Failed = -1, Stopped, Loading, Complete, OldVersion };

    static constexpr const char* PATHNAME_BASE = "Base";
    // Starts with a slash because `Path` appends it directly to PATHNAME_BASE.
    static constexpr const char* COMPPATH_DATASCRIPT = "/DataScript";
    static constexpr const char* FILENAME_GAMEDATA_GLOBALSETTINGS = "GlobalSettings";
    static constexpr const char* FILENAME_GAMEDATA_CACHEPREFAB = "CachePrefab";
    static constexpr const char* FILENAME_GAMEDATA_TERRAINMAP = "TerrainMap";
    // The same text as for the unit status: a unit is written once, and two loaders each take
    // their part of it into their own table. If only one of the names changed, features and stats
    // would come from different documents.
    static constexpr const char* FILENAME_GAMEDATA_UNIT_FEATURE = "UnitStatus3";
    static constexpr const char* FILENAME_GAMEDATA_UNIT_STATUS = "UnitStatus3";
    static constexpr const char* FILENAME_GAMEDATA_MISSION = "Mission2";

    /// The resource of a table, word list or language: "Base/DataScript/Encrypt/Mission2" when data is enciphered.
    static std::string Path(std::string_view fileName);
    /// Such a resource as plain text. None when it is missing or cannot be deciphered; "" when it is not genuine.
    static std::optional<std::string> ReadText(std::string_view fileName);

    // Two numbers that stand for no record; both lie outside all the ranges below.
    static constexpr int CODE_INVALID = -1, CODE_NONE = 0;
    // Both limits belong to a range. Apart from CODE_UNIT, which spans three others, the ranges
    // don't overlap, so a code has at most one class. There are gaps between some of them: 50'000,
    // for instance, belongs to none.
    static constexpr int CODE_SYSTEM_OPTION_MIN = 1, CODE_SYSTEM_OPTION_MAX = 99;
    static constexpr int CODE_TERRAIN_MIN = 100, CODE_TERRAIN_MAX = 999;
    static constexpr int CODE_MISSION_MIN = 1'000, CODE_MISSION_MAX = 4'999;
    static constexpr int CODE_ACHIEVEMENT_MIN = 5'000, CODE_ACHIEVEMENT_MAX = 9'999;
    static constexpr int CODE_REWARD_MIN = 100'000, CODE_REWARD_MAX = 119'999;
    static constexpr int CODE_ACTION_MIN = 300'000, CODE_ACTION_MAX = 399'999;
    static constexpr int CODE_STRUCTURE_MIN = 400'000, CODE_STRUCTURE_MAX = 499'999;
    static constexpr int CODE_HERO_MIN = 500'000, CODE_HERO_MAX = 599'999;
    static constexpr int CODE_MINION_MIN = 600'000, CODE_MINION_MAX = 699'999;
    static constexpr int CODE_NEUTRAL_MIN = 700'000, CODE_NEUTRAL_MAX = 799'999;
    // Joins the adjacent ranges of heroes, minions and neutrals, 500'000 to 799'999. Structures
    // end at 499'999 and so don't count as units.
    static constexpr int CODE_UNIT_MIN = CODE_HERO_MIN, CODE_UNIT_MAX = CODE_NEUTRAL_MAX;
    static constexpr int CODE_AFFECT_MIN = 1'000'000, CODE_AFFECT_MAX = 1'999'999;
    static constexpr int CODE_SKILL_MIN = 2'000'000, CODE_SKILL_MAX = 2'999'999;
    static constexpr int CODE_HEROITEM_MIN = 3'000'000, CODE_HEROITEM_MAX = 3'999'999;
    static constexpr int CODE_GEM_MIN = 4'000'000, CODE_GEM_MAX = 4'999'999;
    static constexpr int CODE_EFFECT_MIN = 6'000'000, CODE_EFFECT_MAX = 6'999'999;
    static constexpr int CODE_TEXTURE_MIN = 7'000'000, CODE_TEXTURE_MAX = 7'999'999;
    static constexpr int CODE_SOUND_MIN = 8'000'000, CODE_SOUND_MAX = 8'999'999;
    static constexpr int CODE_TEXT_MIN = 9'000'000, CODE_TEXT_MAX = 9'999'999;
    static constexpr int CODE_PREFAB_MIN = 10'000'000, CODE_PREFAB_MAX = 99'999'999;

    // Rules out the two reserved numbers and nothing else: -2 and 50'000 pass, though no range
    // contains them.
    static constexpr bool ValidCode(int code) { return code != CODE_INVALID && code != CODE_NONE; }
    // Inclusive at both ends: 999 is still a terrain and 1'000 already a mission.
    static constexpr bool IsIn(int code, int first, int last) { return first <= code && code <= last; }
    static constexpr bool IsCode_SystemOption(int code) {
        return IsIn(code, CODE_SYSTEM_OPTION_MIN, CODE_SYSTEM_OPTION_MAX);
    }
    // Another name for the test above, in the spelling that the other checks use.
    static constexpr bool IsCodeSystemOption(int code) { return IsCode_SystemOption(code); }
    static constexpr bool IsCodeTerrain(int code) { return IsIn(code, CODE_TERRAIN_MIN, CODE_TERRAIN_MAX); }
    static constexpr bool IsCodeMission(int code) { return IsIn(code, CODE_MISSION_MIN, CODE_MISSION_MAX); }
    static constexpr bool IsCodeStructure(int code) { return IsIn(code, CODE_STRUCTURE_MIN, CODE_STRUCTURE_MAX); }
    static constexpr bool IsCodeHero(int code) { return IsIn(code, CODE_HERO_MIN, CODE_HERO_MAX); }
    static constexpr bool IsCodeMinion(int code) { return IsIn(code, CODE_MINION_MIN, CODE_MINION_MAX); }
    // Monsters have the range called neutral: 700'000 is true here and in `IsCodeUnit`, but false
    // in `IsCodeMinion`.
    static constexpr bool IsCodeMonster(int code) { return IsIn(code, CODE_NEUTRAL_MIN, CODE_NEUTRAL_MAX); }
    static constexpr bool IsCodeUnit(int code) { return IsIn(code, CODE_UNIT_MIN, CODE_UNIT_MAX); }
    static constexpr bool IsCodeAffect(int code) { return IsIn(code, CODE_AFFECT_MIN, CODE_AFFECT_MAX); }
    static constexpr bool IsCodeSkill(int code) { return IsIn(code, CODE_SKILL_MIN, CODE_SKILL_MAX); }
    // Scrolls are the codes of the hero item range, 3'000'000 to 3'999'999.
    static constexpr bool IsCodeScroll(int code) { return IsIn(code, CODE_HEROITEM_MIN, CODE_HEROITEM_MAX); }
    static constexpr bool IsCodeGem(int code) { return IsIn(code, CODE_GEM_MIN, CODE_GEM_MAX); }
    static constexpr bool IsCodeEffect(int code) { return IsIn(code, CODE_EFFECT_MIN, CODE_EFFECT_MAX); }
    static constexpr bool IsCodeTexture(int code) { return IsIn(code, CODE_TEXTURE_MIN, CODE_TEXTURE_MAX); }
    static constexpr bool IsCodeSound(int code) { return IsIn(code, CODE_SOUND_MIN, CODE_SOUND_MAX); }
    // Covers all codes of eight digits, the widest of the ranges.
    static constexpr bool IsCodePrefab(int code) { return IsIn(code, CODE_PREFAB_MIN, CODE_PREFAB_MAX); }
};
