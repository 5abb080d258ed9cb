#pragma once

#include <array>
#include <memory>
#include <string>

#include "data/ZKEventDefine.h"
#include "engine/base/Math.h"

class ZKEntityObject;

/// A message on the match's event bus. The bus owns the pool of them: take one, fill it and send it before asking for
/// the next.
class ZKEventObject {
public:
    virtual ~ZKEventObject() = default;
    virtual std::unique_ptr<ZKEventObject> Clone() const;  // outside of the pool
    static ZKEventObject* GetInstantEventObject();         // a spare one, to be handed to a listener at once

    void Initialize();  // everything but the times as it was, free again
    void Dispose() { Initialize(); }
    bool IsValid() const;

    void SendingSelf(const ZKEntityObject* unit);
    void SendTo(const ZKEntityObject* sender, const ZKEntityObject* receiver);
    void SetReceivingTimeAsNow();  // arrives in the next step
    void SetTimeDelayed(float seconds);
    bool IsSendingToAllComponent() const { return receiverComponent == ZKEventDefine::ALL_COMPONENT; }
    void Postpone() { isPostponedEvent = true; }  // keeps the event after its delivery

    int senderID = ZKEventDefine::INVALID_ID;
    int senderComponent = ZKEventDefine::INVALID_COMPONENT;
    int receiverID = ZKEventDefine::INVALID_ID;  // a unit, or `GLOBAL_EVENT` or `TO_ALL_UNIT`
    int receiverComponent = ZKEventDefine::INVALID_COMPONENT;
    ZKEventDefine::Type eventType = ZKEventDefine::Invalid;
    std::string description;  // for the log
    bool isTrashed = true;    // free
    float sendingTime = 0;    // match clock
    float arrivalTime = 0;
    std::array<bool, ZKEventDefine::MAX_ARGS> boolArg{};
    std::array<int, ZKEventDefine::MAX_ARGS> intArg{};
    std::array<float, ZKEventDefine::MAX_ARGS> floatArg{};
    std::array<engine::Vector2, ZKEventDefine::MAX_ARGS> vecTwoArg;
    std::array<engine::Vector3, ZKEventDefine::MAX_ARGS> vecThreeArg;
    bool isPostponedEvent = false;
};

/// Hears events of the bus.
class ZKIEventListener {
public:
    virtual ~ZKIEventListener() = default;
    virtual void OnEvent(ZKEventObject& event) = 0;
};
