/*
 * Fills, addresses, times and resets the messages that the event bus carries. A message counts as
 * valid once it has a sender, a receiver and a type, and its arrival time is measured on the match
 * clock.
 */
#include "sim/ZKEventObject.h"

#include "data/ZKIDGenerator.h"
#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "sim/ZKEntityObject.h"
#include "sim/ZKFixedUpdator.h"

using Events = ZKEventDefine;

std::unique_ptr<ZKEventObject> ZKEventObject::Clone() const {
    auto copy = std::make_unique<ZKEventObject>(*this);
    copy->description.clear();
    // Postponing concerns the delivery of the original, so the copy starts without it.
    copy->isPostponedEvent = false;
    return copy;
}

ZKEventObject* ZKEventObject::GetInstantEventObject() {
    static engine::Single<ZKEventObject> instantObj;
    return &*instantObj;
}

// The times keep their old values, so a reused event needs SetTimeDelayed or SetReceivingTimeAsNow
// before it is sent; a stale arrivalTime would already be due.
void ZKEventObject::Initialize() {
    senderID = receiverID = Events::INVALID_ID;
    senderComponent = receiverComponent = Events::INVALID_COMPONENT;
    eventType = Events::Invalid;
    description.clear();
    isTrashed = true;
    boolArg = {};
    intArg = {};
    floatArg = {};
    vecTwoArg = {};
    vecThreeArg = {};
    isPostponedEvent = false;
}

bool ZKEventObject::IsValid() const {
    return senderID != Events::INVALID_ID && receiverID != Events::INVALID_ID && eventType != Events::Invalid;
}

void ZKEventObject::SendingSelf(const ZKEntityObject* unit) {
    SendTo(unit, unit);
    if (!engine::Log::DebugLines()) return;
    if (!unit) return engine::Log::Error("Sender is NULL!");
    if (ZKIDGenerator::IsInstantID(senderID)) return;
    engine::Log::Warning("Invalid SenderID : {0}", senderID);
    engine::Log::Warning("Invalid ReceiverID : {0}", receiverID);
}

void ZKEventObject::SendTo(const ZKEntityObject* sender, const ZKEntityObject* receiver) {
    senderID = sender ? sender->instanceID : Events::INVALID_ID;
    receiverID = receiver ? receiver->instanceID : Events::INVALID_ID;
}

void ZKEventObject::SetReceivingTimeAsNow() {
    SetTimeDelayed(0);
}
void ZKEventObject::SetTimeDelayed(float seconds) {
    sendingTime = ZKFixedUpdator::currentTime();
    // Sent at 10.0 with 0.05, it is due at 10.05: the step at 10.033 passes it over, the one at
    // 10.067 delivers it.
    arrivalTime = sendingTime + seconds;
}
