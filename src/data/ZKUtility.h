#pragma once

#include <cstdint>
#include <functional>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "data/GameTerms.h"
#include "data/ZKGameDataDefine.h"
#include "engine/base/Math.h"

class ZKEntityObject;
class ZKUnitEntity;
namespace engine {
class Object;
}

/// Small operations that many parts of the game share.
class ZKUtility {
public:
    static constexpr float RANGE_LIMIT_MIN = 1.0606601f;  // diagonal of a tile
    static constexpr float EPSILON_REAL32 = 0.001f;
    static constexpr double EPSILON_REAL64 = 1e-6;
    static constexpr float CAMERA_VISIBLE_SIGHT_TOLERANCE = 54;
    static constexpr float SQRT_CAM_VISIBLE_SIGHT_TOLERANCE = 2916;  // the square
    static constexpr float Infinity = std::numeric_limits<float>::infinity();
    static constexpr int8_t INDEX_SBYTE_INVALID = -1, INDEX_SBYTE_ZERO = 0;
    static constexpr int16_t INDEX_SHORT_INVALID = -1, INDEX_SHORT_ZERO = 0;
    static constexpr int32_t INDEX_INT_INVALID = -1, INDEX_INT_ZERO = 0;
    static constexpr int64_t INDEX_LONG_INVALID = -1;
    static constexpr const char *PATH_FROM_FILE = "file://", *PATH_FROM_HTTP = "http://", *PATH_FROM_FTP = "ftp://";
    static constexpr const char* NONE_NAME = "None";
    // These don't equal anything, themselves included: ask `IsInfinity`.
    static constexpr engine::Vector2 INVALID_VECTOR2{Infinity, Infinity};
    static constexpr engine::Vector3 INVALID_VECTOR3{Infinity, Infinity, Infinity};
    static constexpr engine::Vector3 SCALE_NORMAL{1, 1, 1}, SCALE_ZERO{0, 0, 0};

    enum Direction8 : int {
        Invalid = -1,
        Forward,
        Backward,
        Left,
        Right,
        ForwardLeft,
        ForwardRight,
        BackwardLeft,
        BackwardRight,
        Max,
        // The same by axes.
        VPlus = Forward,
        VMinus = Backward,
        HMinus = Left,
        HPlus = Right,
        HMinus_VPlus = ForwardLeft,
        HPlus_VPlus = ForwardRight,
        HMinus_VMinus = BackwardLeft,
        HPlus_VMinus = BackwardRight,
    };

    static constexpr const char* DIRECTION8NAME_INVALID = "InvalidDirection8";
    static constexpr const char* DIRECTION8NAME_FORWARD = "Forward";
    static constexpr const char* DIRECTION8NAME_BACKWARD = "Backward";
    static constexpr const char* DIRECTION8NAME_LEFT = "Left";
    static constexpr const char* DIRECTION8NAME_RIGHT = "Right";
    static constexpr const char* DIRECTION8NAME_FORWARDLEFT = "ForwardLeft";
    static constexpr const char* DIRECTION8NAME_FORWARDRIGHT = "ForwardRight";
    static constexpr const char* DIRECTION8NAME_BACKWARDLEFT = "BackwardLeft";
    static constexpr const char* DIRECTION8NAME_BACKWARDRIGHT = "BackwardRight";

    /// How the next of several entries is picked.
    enum class RouletteType {
        Invalid = -1,
        Random,
        LinearRepeat_Increase,
        LinearRepeat_Decrease,
        LinearClamp_Increase,
        LinearClamp_Decrease,
        LinearReverse_Increase,
        LinearReverse_Decrease,
    };
    static constexpr const char* ROULETTENAME_INVALID = "InvalidRoulette";
    static constexpr const char* ROULETTENAME_RANDOM = "Random";
    static constexpr const char* ROULETTENAME_LINEAR_REPEAT_INCREASE = "LinearRepeat_Increase";
    static constexpr const char* ROULETTENAME_LINEAR_REPEAT_DECREASE = "LinearRepeat_Decrease";
    static constexpr const char* ROULETTENAME_LINEAR_CLAMP_INCREASE = "LinearClamp_Increase";
    static constexpr const char* ROULETTENAME_LINEAR_CLAMP_DECREASE = "LinearClamp_Decrease";
    static constexpr const char* ROULETTENAME_LINEAR_REVERSE_INCREASE = "LinearReverse_Increase";
    static constexpr const char* ROULETTENAME_LINEAR_REVERSE_DECREASE = "LinearReverse_Decrease";
    static RouletteType ToRouletteType(std::string_view name);
    static std::string_view ToString(RouletteType type);

    // Simulation: ranges run from edge to edge of the footprints.
    static bool CheckTargetIsInRange(const ZKUnitEntity* a, const ZKUnitEntity* b, float range);
    static bool CheckTargetIsInRange(const ZKUnitEntity* a, const ZKUnitEntity* b, float range, float& edgeDistance);
    static bool CheckTargetIsInSqrRange(const ZKUnitEntity* a, const ZKUnitEntity* b, float sqrRange, float& sqrResult);
    // Whether a default attack ("normal") or a skill ("special") can hurt the unit.
    static bool IsNormalPhysicalAttackEffective(const ZKUnitEntity* unit);
    static bool IsSpecialPhysicalAttackEffective(const ZKUnitEntity* unit);
    static bool IsNormalMagicalAttackEffective(const ZKUnitEntity* unit);
    static bool IsSpecialMagicalAttackEffective(const ZKUnitEntity* unit);
    static bool IsTargetDead(const ZKUnitEntity* unit);

    using UnitCheckCondition = std::function<bool(ZKUnitEntity*)>;
    using UnitCheckExecution = std::function<void(ZKUnitEntity*)>;
    static void IterateUnitChecking(GameTerms::Team team, const UnitCheckCondition& condition,
                                    const UnitCheckExecution& execution);
    static engine::Object* GetSocketBone(const ZKUnitEntity* unit, ZKGameDataDefine::SocketBoneType type);

    // Numbers.
    static constexpr bool EqualEpsilon(float a, float b) { return !(a - b > EPSILON_REAL32 || b - a > EPSILON_REAL32); }
    static constexpr bool EqualEpsilon(double a, double b) {
        return !(a - b > EPSILON_REAL64 || b - a > EPSILON_REAL64);
    }
    static constexpr bool IsInfinity(float value) { return value == Infinity; }
    static constexpr bool IsInfinity(engine::Vector2 v) { return IsInfinity(v.x) && IsInfinity(v.y); }
    static constexpr bool IsInfinity(engine::Vector3 v) {
        return IsInfinity(v.x) && IsInfinity(v.y) && IsInfinity(v.z);
    }
    template <class T>
    static constexpr T GetLimitedNumber(std::type_identity_t<T> min, std::type_identity_t<T> max, T destination) {
        return destination < min ? min : destination > max ? max : destination;
    }
    /// Answers -1 when the number was too low, 1 when it was too high, else 0.
    template <class T>
    static constexpr int GetLimitedNumber(std::type_identity_t<T> min, std::type_identity_t<T> max,
                                          std::type_identity_t<T> destination, T& limited) {
        limited = GetLimitedNumber<T>(min, max, destination);
        return destination < min ? -1 : destination > max ? 1 : 0;
    }
    /// "1234567.5" as "1,234,567.5".
    static std::string BuildDemicalString(std::string_view number, char point = '.', char group = ',', int size = 3);

    // Geometry of the simulation.
    static float ConvertDirectionToAngleAxisY(int direction8);  // degrees
    static constexpr float SqrMagnitudeByGround(engine::Vector3 a, engine::Vector3 b) {
        return (a.x - b.x) * (a.x - b.x) + (a.z - b.z) * (a.z - b.z);
    }
    /// How far a straight way leads before a wall or structure: `result` is `end` or the last free tile's centre.
    static void CalcBlockingPoint(engine::Vector3 start, engine::Vector3 end, engine::Vector3& result, bool& isBlocked);
    /// The point itself, or the centre of the nearest tile without a wall or structure.
    static engine::Vector3 NearestOpenGround(engine::Vector3 position);
    static void CalculateTwoDParabola(engine::Vector3 start, engine::Vector3 end, float gravity, float speed,
                                      float& arrivalTime, engine::Vector3& initialSpeed);
    static bool IsPositionBlockedTile(engine::Vector3 position);               // by a wall
    static bool IsPositionBlockedWithStructureTile(engine::Vector3 position);  // by a structure

    // What the local player sees: never read inside the simulation.
    static bool IsPositionVisibleToCamera(engine::Vector3 position);
    static engine::Vector3 TowardsCamera(engine::Vector3 position, float distance);
    static engine::Object* GetWorldUITransform();
    static engine::Object* FindTransform(const engine::Object* tree, std::string_view name);  // without the root
    static void ChangeLayersRecursively(engine::Object* tree, std::string_view layer);

    // Enciphered resources and unwanted words.
    static std::string GetMD5String(std::string_view source);
    static std::optional<std::string> Decrypt(std::string_view toDecrypt);  // none when it cannot be deciphered
    static std::string Encrypt(std::string_view toEncrypt);
    /// Opens an enciphered resource: its payload, "" when it is not genuine, none when it cannot be deciphered.
    static std::optional<std::string> Verify(std::string_view cipher);
    static void LoadFilterString();
    static bool ContainsDirtyWord(std::string_view msg);
    static std::string ChatFilter(std::string_view message);
    static constexpr int ShortestName = 4, LongestName = 16;  // by width
    static int NameWidth(std::string_view name);              // Hangul, Hanzi and kana count twice
};
