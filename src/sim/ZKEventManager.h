#pragma once

#include <initializer_list>
#include <map>
#include <memory>
#include <vector>

#include "sim/ZKEventObject.h"

/// The message bus of a match. What is sent in one step arrives in the next one, in the order sent.
class ZKEventManager {
public:
    static constexpr int POOL_SIZE = 1000;

    static ZKEventManager* Singleton();  // of the current world; null outside a match
    ZKEventManager();

    ZKEventObject* GetEventObject();  // free until it is sent: fill and send it before asking for another
    void SendEvent(ZKEventObject* event);
    /// Tells components of a unit what has become of it, with the first whole numbers that go along.
    void SendToSelf(const ZKEntityObject* unit, ZKEventDefine::Type type, std::initializer_list<int> values = {},
                    int component = ZKEventDefine::ALL_COMPONENT);
    void UpdateStep(float fixedTime);  // delivers what is due

    void AddToGlobalEventListener(ZKIEventListener* listener);
    void RemoveFromGlobalEventListener(ZKIEventListener* listener);
    void AddToSpecificEventListener(ZKEventDefine::Type type, ZKIEventListener* listener);
    void RemoveFromSpecificEventListener(ZKEventDefine::Type type, ZKIEventListener* listener);

    void ProcessEvent(ZKEventObject& event);
    void ProcessGlobalEvent(ZKEventObject& event);
    void ProcessUnitEvent(ZKEventObject& event);
    void ProcessTotalUnitEvent(ZKEventObject& event);

private:
    std::vector<ZKEventObject*> onAirEvents;                   // in the order sent
    std::vector<std::unique_ptr<ZKEventObject>> cachedEvents;  // the pool
    std::vector<ZKIEventListener*> globalEventListeners;
    std::map<ZKEventDefine::Type, std::vector<ZKIEventListener*>> specificEventListeners;
};
