#pragma once

#include <array>
#include <unordered_map>

#include "data/ZKBasisBuffDefine.h"
#include "data/ZKStatusData.h"
#include "sim/ZKComponentBase.h"

/// One modifier on a unit.
struct ZKAppliedBasisBuff {
    int buffID = -1;
    ZKBasisBuffDefine::Type type = ZKBasisBuffDefine::Type::Invalid;
    ZKBasisBuffDefine::ValueType valueType = ZKBasisBuffDefine::ValueType::Invalid;
    float value = 0;
    int resetCount = 0;  // the component's, when it came
};

/// Control states, counted, and stat modifiers, summed. Whoever applies one keeps its ID and removes exactly that.
class ZKComponent_BasisBuff : public ZKComponentBase {
public:
    using Type = ZKBasisBuffDefine::Type;
    using ValueType = ZKBasisBuffDefine::ValueType;

    void SetType() override { type = BASIS_BUFF; }
    void Reset() override;  // ends the states, not the stat modifiers

    int ApplyBasicBuff(Type buffType, ValueType calcType = ValueType::Invalid, float value = 0);  // answers the ID
    void RemoveBuff(int basicBuffID);  // -1 and unknown ones are ignored
    bool IsBuffActive(Type state) const { return IsState(state) && unitStateArray[state] > 0; }
    bool IsContainBuff(int basicBuffID) const { return currentActiveBuffList.contains(basicBuffID); }
    static bool IsSpecialEffect(Type type) { return type < Type::MaxControlCount; }

    std::array<int, ZKBasisBuffDefine::MaxControlCount> unitStateArray{};
    ZKStatusData sumOfAffectStat;
    std::unordered_map<int, ZKAppliedBasisBuff> currentActiveBuffList;  // by ID; never walked
    int resetCount = 0;                                                 // states from before a reset have ended

private:
    static bool IsState(Type type) { return type >= 0 && type < Type::MaxControlCount; }
    void Count(const ZKAppliedBasisBuff& buff, int sign);
    void Recalculate(Type changed);
};
