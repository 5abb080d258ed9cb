#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "combat/ZKBuffBase.h"
#include "data/ZKBasisBuffDefine.h"
#include "data/ZKGameDataDefine.h"
#include "ui/HeldEffect.h"

/// Base of buffs that hold control states and stat modifiers from their start to their end and show one effect
/// meanwhile. What a class adds to that stands in its hooks.
class ModifierBuff : public ZKBuffBase {
public:
    using Type = ZKBasisBuffDefine::Type;
    using ValueType = ZKBasisBuffDefine::ValueType;
    using Socket = ZKGameDataDefine::SocketBoneType;

    struct Modifier {
        Type type;
        ValueType valueType = ValueType::Invalid;
        float value = 0;
    };
    /// Where the effect hangs: on a socket, or on the unit itself when that is `Invalid`.
    struct View {
        std::string effect;
        Socket socket = Socket::Invalid;
        bool turns = false;
        float seconds = 0;  // until it ends by itself; 0: with the buff
        bool asLargeAsUnit = false;
    };
    /// Lines for the trace log; {0} the code's name, {1} who applied it, {2} who carries it, {3} and {4} the values.
    struct Trace {
        std::string_view start, end;
        float value = 0, second = 0;
    };

    using ZKBuffBase::ZKBuffBase;

    void OnBuffAffectStart() override;
    void OnBuffAffectEnd() override;
    void OnBuffVisualStart() override;
    void OnBuffVisualEnd() override { buffEffect.Dispose(); }

    std::vector<int> buffIDs;  // of the modifiers, in their order
    HeldEffect buffEffect;

protected:
    virtual std::vector<Modifier> Modifiers() const { return {}; }
    virtual View Effect() const { return {}; }
    virtual Trace Lines() const { return {}; }

    int Apply(const Modifier& modifier) const;
    void Remove(int& id) const;                  // and forgets it
    engine::Object* Point(Socket socket) const;  // of the carrier; itself for `Invalid`
    bool IsCarrierStunned() const;
    /// The carrier's skill that made the buff takes part in his attack. Without a target it keeps its own.
    void TellSkill(int slot, ZKUnitEntity* target = nullptr) const;
    void Stun(ZKUnitEntity* target, float seconds) const;
    void Drive(bool drives) const;  // leads the carrier's feet; his last order goes on afterwards
    void PlayIdle() const;          // in place of whatever the carrier does
    void WriteTrace(std::string_view pattern) const;
};
