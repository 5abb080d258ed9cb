/*
 * Checks the event bus: events are taken from a pool, filled in, sent, and delivered by a later
 * world step. An event goes to components of one unit or of all units, or as a global event to
 * registered listeners. A probe component and small listeners write down what they hear, so the
 * tests can compare order and addressees. An event goes back to the pool after delivery unless a
 * listener postpones it.
 */
#include <gtest/gtest.h>

#include "sim/ProbeComponent.h"
#include "support/TestWorld.h"

using Events = ZKEventDefine;

namespace {

struct EventManagerTest : testing::Test {
    TestWorld world;
    ZKEventManager& bus = *world.world.EventManager();

    // Fills in an event without sending it, so that a test can still change it. It has to be sent
    // before the next call, because the pool hands out the same object until then.
    ZKEventObject& Take(Events::Type type, int receiver, int component = Events::ALL_COMPONENT, int argument = 0) {
        ZKEventObject& event = *bus.GetEventObject();
        event.eventType = type;
        event.senderID = 0;
        event.receiverID = receiver;
        event.receiverComponent = component;
        event.intArg[0] = argument;
        event.SetReceivingTimeAsNow();
        return event;
    }
    void Send(Events::Type type, int receiver, int component = Events::ALL_COMPONENT, int argument = 0) {
        bus.SendEvent(&Take(type, receiver, component, argument));
    }
};

/// Writes the arguments that it hears into a list that several listeners share.
struct Listener : ZKIEventListener {
    Listener(std::vector<std::string>& heard, std::string name) : heard(heard), name(std::move(name)) {}
    void OnEvent(ZKEventObject& event) override { heard.push_back(name + std::to_string(event.intArg[0])); }

    std::vector<std::string>& heard;
    std::string name;
};

}  // namespace

TEST_F(EventManagerTest, WhatAStepSendsArrivesInTheNextOneInOrder) {
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue);
    auto* probe = hero->object->Add<ProbeComponent>();
    world.Step(2);  // the hero's own first event
    probe->heard.clear();

    // Watchers run after the events of a step have been delivered, so what is sent here has to
    // wait for the next step. The first step sends 10 and 11, the second delivers them and sends
    // 20 and 21, and the third delivers those.
    world.world.watchUpdate.push_back([&](float) {
        if (probe->steps == 3) return;
        ++probe->steps;
        Send(Events::Any, hero->instanceID, Events::ALL_COMPONENT, 10 * probe->steps);
        Send(Events::Any, hero->instanceID, Events::ALL_COMPONENT, 10 * probe->steps + 1);
    });
    world.Step();
    EXPECT_EQ(probe->heard, std::vector<int>());
    world.Step();
    EXPECT_EQ(probe->heard, (std::vector{10, 11}));
    world.Step();
    EXPECT_EQ(probe->heard, (std::vector{10, 11, 20, 21}));
}

TEST_F(EventManagerTest, ADelayedEventLetsOthersPass) {
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue);
    auto* probe = hero->object->Add<ProbeComponent>();
    world.Step();
    probe->heard.clear();
    ZKEventObject& late = Take(Events::Any, hero->instanceID, Events::ALL_COMPONENT, 1);
    // Three steps make 0.1 s, yet the event arrives only in the fourth. The one sent after it has
    // no delay and overtakes it.
    late.SetTimeDelayed(0.1f);
    bus.SendEvent(&late);
    Send(Events::Any, hero->instanceID, Events::ALL_COMPONENT, 2);
    world.Step(3);
    EXPECT_EQ(probe->heard, std::vector{2});
    world.Step();
    EXPECT_EQ(probe->heard, (std::vector{2, 1}));
}

TEST_F(EventManagerTest, AddressesChooseComponents) {
    ZKUnitEntity* without = world.Minion(GameTerms::Blue);
    ZKUnitEntity* with = world.Minion(GameTerms::Red);
    auto* probe = with->object->Add<ProbeComponent>();
    world.Step();
    probe->heard.clear();

    const int id = with->instanceID;
    // Each argument names its case. Only 1 and 6 fit the probe: ITEM on its own unit, and ITEM on
    // all units. The others fail by component (2, 3, 4), by receiver (5, 8) or by their invalid
    // type (7).
    Send(Events::Any, id, ZKComponentBase::ITEM, 1);
    Send(Events::Any, id, ZKComponentBase::COMBAT, 2);
    Send(Events::Any, id, Events::INVALID_COMPONENT, 3);
    Send(Events::Any, id, 25, 4);
    Send(Events::Any, 77, Events::ALL_COMPONENT, 5);
    Send(Events::Any, Events::TO_ALL_UNIT, ZKComponentBase::ITEM, 6);
    Send(Events::Invalid, id, Events::ALL_COMPONENT, 7);
    Send(Events::Any, without->instanceID, Events::ALL_COMPONENT, 8);
    world.Step();
    EXPECT_EQ(probe->heard, (std::vector{1, 6}));
}

TEST_F(EventManagerTest, GlobalEventsReachTheirListenersFirst) {
    std::vector<std::string> heard;
    Listener all(heard, "all"), one(heard, "one"), two(heard, "two");
    bus.AddToGlobalEventListener(&all);
    bus.AddToGlobalEventListener(&all);  // counts once
    bus.AddToSpecificEventListener(Events::LevelUp, &two);
    bus.AddToSpecificEventListener(Events::LevelUp, &one);
    bus.AddToSpecificEventListener(Events::LevelUp, &two);  // counts twice
    Send(Events::LevelUp, Events::GLOBAL_EVENT, Events::INVALID_COMPONENT, 5);
    Send(Events::Any, Events::GLOBAL_EVENT, Events::INVALID_COMPONENT, 6);
    world.Step();
    // Listeners for the one type come first, in the order they were added, and those for all types
    // after them. The second event is of another type, so only the general listener hears it.
    EXPECT_EQ(heard, (std::vector<std::string>{"two5", "one5", "two5", "all5", "all6"}));

    heard.clear();
    // Takes out one of the two entries, the earlier one, which leaves one before two.
    bus.RemoveFromSpecificEventListener(Events::LevelUp, &two);
    bus.RemoveFromGlobalEventListener(&all);
    Send(Events::LevelUp, Events::GLOBAL_EVENT, Events::INVALID_COMPONENT, 7);
    world.Step();
    EXPECT_EQ(heard, (std::vector<std::string>{"one7", "two7"}));
}

TEST_F(EventManagerTest, EventsAreReusedOnceDelivered) {
    ZKEventObject* first = bus.GetEventObject();
    EXPECT_EQ(bus.GetEventObject(), first);  // it is not sent yet
    Send(Events::Any, Events::GLOBAL_EVENT, Events::INVALID_COMPONENT, 5);
    ZKEventObject* second = bus.GetEventObject();
    EXPECT_NE(second, first);
    world.Step();
    // Delivery has put the event back and wiped it, so the type and the argument from the last use
    // are gone.
    EXPECT_EQ(bus.GetEventObject(), first);
    EXPECT_EQ(first->eventType, Events::Invalid);
    EXPECT_EQ(first->intArg[0], 0);

    // Sends more events than the pool holds. The bus must still hand out a free one, and after
    // delivery it starts again with the first.
    for (int i = 0; i < ZKEventManager::POOL_SIZE + 5; ++i)
        Send(Events::Any, Events::GLOBAL_EVENT, Events::INVALID_COMPONENT, 5);
    EXPECT_TRUE(bus.GetEventObject()->isTrashed);
    world.Step();
    EXPECT_EQ(bus.GetEventObject(), first);
}

TEST_F(EventManagerTest, AListenerMayKeepAnEvent) {
    struct Keeper : ZKIEventListener {
        void OnEvent(ZKEventObject& event) override {
            // Only the first delivery is postponed. The event then stays out of the pool with its
            // arguments, and the pointer can be sent again.
            if (++count == 1) event.Postpone();
            kept = &event;
        }
        ZKEventObject* kept = nullptr;
        int count = 0;
    } keeper;
    bus.AddToGlobalEventListener(&keeper);
    Send(Events::Any, Events::GLOBAL_EVENT, Events::INVALID_COMPONENT, 5);
    world.Step();
    // Stops the test here if nothing was heard, since kept would still be null below.
    ASSERT_EQ(keeper.count, 1);
    EXPECT_FALSE(keeper.kept->isTrashed);
    EXPECT_EQ(keeper.kept->intArg[0], 5);
    bus.SendEvent(keeper.kept);
    world.Step();
    EXPECT_EQ(keeper.count, 2);
    // The second delivery was not postponed, so the event is free again.
    EXPECT_TRUE(keeper.kept->isTrashed);
}
