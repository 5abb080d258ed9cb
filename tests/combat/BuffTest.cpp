/*
 * Checks when buffs start, update and end on a unit, and what happens when hooks change buffs
 * midway. The fixture applies probe buffs to a hero, the tests advance the world by steps, and
 * probes append their name with + for a start or - for an end to one shared log. A string such as
 * "a+a-b+" thus proves the order across several buffs.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "support/TestWorld.h"

using Code = ZKBuffDefine::Code;

/// Writes down which of its hooks ran.
struct ProbeBuff : ZKBuffBase {
    ProbeBuff(std::string& log, char name, float duration, Code code = Code::Stun)
        : ZKBuffBase(code), log(log), name(name) {
        totalDuration = duration;
    }
    void OnBuffAffectStart() override { Note('+'); }
    void OnBuffAffectProcess() override {
        ++updates;
        if (onProcess) onProcess();
    }
    // Logs before the callback, so whatever the callback starts or ends appears after this buff's
    // own end.
    void OnBuffAffectEnd() override {
        Note('-');
        if (onEnd) onEnd();
    }
    void Note(char what) { log += {name, what}; }

    std::string& log;
    char name;
    int updates = 0;
    std::function<void()> onProcess, onEnd;
};

class BuffTest : public testing::Test {
protected:
    // Probes share Stun unless told otherwise, so a second Apply competes for the same slot. The
    // returned pointer lets a test read a buff after it has ended.
    std::shared_ptr<ProbeBuff> Apply(char name, float duration = INFINITY, ZKUnitEntity* caster = nullptr,
                                     Code code = Code::Stun) {
        auto buff = std::make_shared<ProbeBuff>(log, name, duration, code);
        buffs->ApplyBuff(buff, 1, caster);
        return buff;
    }

    // Must stay before the next two: members are initialised in declaration order, and the hero
    // comes from the world.
    TestWorld world;
    ZKUnitEntity* unit = world.Hero(GameTerms::Blue);
    ZKComponent_Buff* buffs = unit->Buff();
    std::string log;
};

TEST_F(BuffTest, RunsAsManyUpdatesAsItsDurationTakes) {
    // Updates aren't proportional to the duration: 1 gives 30, but 2 gives 61.
    const std::pair<float, int> cases[] = {{0, 0},  {0.5f, 15},  {1, 30},  {2, 61},
                                           {3, 91}, {3.5f, 106}, {5, 151}, {INFINITY, 200}};
    for (const auto& [duration, updates] : cases) {
        const auto buff = Apply('a', duration);
        world.Step(updates);
        EXPECT_EQ(buff->updates, updates) << duration;
        if (duration == INFINITY) continue;
        EXPECT_TRUE(buff->isActive) << duration;
        // The step after the last update ends the buff without updating it; with duration 0 that
        // is the very first step.
        world.Step();
        EXPECT_FALSE(buff->isActive || buffs->IsBuffActive(Code::Stun)) << duration;
        EXPECT_EQ(buff->updates, updates) << duration;
    }
}

TEST_F(BuffTest, ReplacesTheOldOneOfItsCode) {
    const auto first = Apply('a');
    const auto second = Apply('b');
    Apply('c', INFINITY, nullptr, Code::Silence);
    EXPECT_EQ(log, "a+a-b+c+");
    EXPECT_EQ(buffs->Item(Code::Stun), second.get());

    buffs->ApplyBuff(second, 2, nullptr);  // the same once more
    EXPECT_EQ(log, "a+a-b+c+b-b+");
    EXPECT_EQ(buffs->Item(Code::Stun), second.get());
}

TEST_F(BuffTest, RefusesEnemiesOfTheInvincibleAndStructures) {
    ZKUnitEntity* ally = world.Minion(GameTerms::Blue);
    ZKUnitEntity* enemy = world.Minion(GameTerms::Red);
    // Invincibility turns away the enemy caster, while the ally's b and the casterless c get
    // through, c replacing b.
    unit->SetInvincible(true);
    Apply('a', 1, enemy);
    buffs->ApplyBuff(Code::ThreeHitDeath, 1, enemy);
    EXPECT_EQ(log, "");
    EXPECT_FALSE(buffs->IsBuffActive(Code::ThreeHitDeath));
    Apply('b', 1, ally);
    Apply('c', 1, nullptr);
    EXPECT_EQ(log, "b+b-c+");

    ZKComponent_Buff* tower = world.Structure(GameTerms::Blue)->Buff();
    auto buff = std::make_shared<ProbeBuff>(log, 'd', 1);
    tower->ApplyBuff(buff, 1, nullptr);
    EXPECT_FALSE(buff->isActive);
    buff->isForced = true;
    tower->ApplyBuff(buff, 1, nullptr);
    EXPECT_TRUE(buff->isActive);
}

TEST_F(BuffTest, CodesWithoutABuffAreIgnored) {
    // Stun works when a buff object is passed, but its bare code makes nothing, just like these
    // numbers.
    for (int code : {-1, 62, 1000, int(Code::Stun)}) {
        buffs->ApplyBuff(Code(code), 1, unit);
        buffs->RemoveBuff(Code(code));
        EXPECT_FALSE(buffs->IsBuffActive(Code(code)));
    }
    buffs->ApplyBuff(Code::Effect_StoneSkin, 1, unit);
    EXPECT_TRUE(buffs->IsBuffActive(Code::Effect_StoneSkin));
}

TEST_F(BuffTest, HooksMayEndAndReplaceBuffs) {
    // Ends itself while it runs.
    auto self = Apply('a');
    self->onProcess = [&] { buffs->RemoveBuff(Code::Stun); };
    // Removal while ending must not end the buff twice: the log has a single a-.
    self->onEnd = [&] { buffs->RemoveBuff(Code::Stun); };
    std::weak_ptr<ProbeBuff> watch = self;
    // Gives up the test's own reference, so that expired() later proves the component let go too.
    self.reset();
    world.Step();
    EXPECT_EQ(log, "a+a-");
    EXPECT_TRUE(watch.expired());

    // Its end puts another one in the slot that is just being filled.
    Apply('b')->onEnd = [&] { Apply('x'); };
    // c ends b, whose callback starts x; x must then end before c may start, hence b-x+x-c+.
    const auto last = Apply('c');
    EXPECT_EQ(log, "a+a-b+b-x+x-c+");
    EXPECT_EQ(buffs->Item(Code::Stun), last.get());

    // One buff ends another of a later slot, which is then not updated.
    const auto later = Apply('d', INFINITY, nullptr, Code::Silence);
    last->onProcess = [&] { buffs->RemoveBuff(Code::Silence); };
    world.Step();
    EXPECT_EQ(later->updates, 0);
}

TEST_F(BuffTest, EndsByEventAndWithItsUnit) {
    Apply('a');
    Apply('b', INFINITY, nullptr, Code::Silence);
    ZKEventObject* event = world.world.EventManager()->GetEventObject();
    event->eventType = ZKEventDefine::RemoveBuff;
    event->SendingSelf(unit);
    event->receiverComponent = ZKEventDefine::ALL_COMPONENT;
    // Names the one buff to remove, so a under Stun survives until the unit dies.
    event->intArg[0] = Code::Silence;
    event->SetReceivingTimeAsNow();
    world.world.EventManager()->SendEvent(event);
    world.Step(2);
    EXPECT_EQ(log, "a+b+b-");

    unit->ChangeAliveState(false);
    world.Step(2);
    EXPECT_EQ(log, "a+b+b-a-");
}
