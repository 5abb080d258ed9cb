/*
 * Drives behaviour trees one tick at a time and compares both the result and the exact order in
 * which actions begin and are asked. The tree gets its handlers from a scripted agent, which
 * answers from a map and writes each call to heard. A table of cases covers the kinds of nodes;
 * further tests cover a reset during a tick, an action that may not begin and ids that the tree
 * does not have.
 */
#include <gtest/gtest.h>

#include <map>
#include <string>

#include "ai/BLUnitAI.h"
#include "engine/base/Log.h"

using Result = ZKAIBase::Result;

namespace {

/// Answers what the test says ("IsOnStun" with "R", "S" or "F"), and writes down what it is asked. It has the loops and
/// constants of every agent.
class Scripted : public ZKAIBase {
public:
    Handlers FindHandlers(int id) const override {
        const Handlers common = ZKAIBase::FindHandlers(id);
        // The handlers of the base class come first, so loops and constants really run and only
        // the remaining ids get scripted answers.
        if (common.tick) return common;
        return {static_cast<Handler>(&Scripted::Begin), static_cast<Handler>(&Scripted::Answer)};
    }
    Result Begin(BehaviourTree& sender) {
        heard += "+";
        return refused == BLUnitAI::NameOfAction(sender.activeId) ? Failure : Success;
    }
    Result Answer(BehaviourTree& sender) {
        const std::string name(BLUnitAI::NameOfAction(sender.activeId));
        heard += name.substr(name.size() - 1);
        if (resets) resets->Reset();
        const auto found = answers.find(name);
        return found == answers.end() ? Success : found->second;
    }

    std::map<std::string, Result> answers;
    std::string refused, heard;
    BehaviourTree* resets = nullptr;
};

// The three questions; the last letter of each is what is heard.
constexpr std::string_view Names[] = {"IsUnitAlive", "IsOnStun", "IsHPBelow40"};

struct Turn {
    std::string_view answers;  // of the three
    std::string_view heard;    // '+': it began
    char result;
};
struct Case {
    const char* what;
    BTDesign design;
    std::vector<Turn> turns;
};

// Leading spaces nest the nodes of a design. In the first case tick 2 hears only n, since a
// running child goes on without a new beginning and the one before it is not asked again. In the
// parallel that needs one, SR gives S although n still runs, yet SF gives F: a failure outweighs a
// success. A decorator's condition repeats the child while it runs, hands over the child's result
// when it succeeds, and skips the child when it fails.
const Case Cases[] = {
    {"a sequence goes on where it was",
     {"a", "9 sequence\n 0 IsUnitAlive\n 1 IsOnStun\n 2 IsHPBelow40"},
     {{"SRS", "+e+n", 'R'}, {"SRS", "n", 'R'}, {"SSS", "n+0", 'S'}, {"FSS", "+e", 'F'}}},
    {"an inverted selector",
     {"b", "9 selector inverted\n 0 IsUnitAlive\n 1 IsOnStun"},
     {{"FS ", "+e+n", 'F'}, {"FF ", "+e+n", 'S'}, {"S  ", "+e", 'F'}}},
    {"a parallel asks those that have not ended, also after a failure",
     {"c", "9 parallel all Success\n 0 IsUnitAlive\n 1 IsOnStun\n 2 IsHPBelow40"},
     {{"SRR", "+e+n+0", 'R'}, {"SFR", "n0", 'F'}, {"SSS", "+e+n+0", 'S'}}},
    {"a parallel that counts failures",
     {"d", "9 parallel all Failure\n 0 IsUnitAlive\n 1 IsOnStun"},
     {{"FR ", "+e+n", 'R'}, {"FF ", "n", 'S'}, {"SF ", "+e+n", 'F'}}},
    {"a parallel that needs one",
     {"e", "9 parallel any Success\n 0 IsUnitAlive\n 1 IsOnStun"},
     {{"SR ", "+e+n", 'S'}, {"SF ", "+e+n", 'F'}, {"RR ", "+e+n", 'R'}}},
    {"a decorator repeats its child while it runs, ends with it, or goes without",
     {"f", "9 while OnNotStunned\n 0 IsOnStun"},
     {{" SR", "+d+n", 'R'}, {" FR", "d+n", 'R'}, {" RS", "d+n", 'R'}, {" FS", "dn", 'F'}, {" SF", "+d", 'S'}}},
    {"an inverted decorator that goes without its child",
     {"g", "9 while OnNotStunned inverted\n 0 IsOnStun"},
     {{"  F", "+d", 'F'}}},
    {"a loop that never began", {"h", "9 while WhileLoop 5\n 0 IsOnStun"}, {{"   ", "", 'S'}}},
    {"a loop's key is the whole part of its number; one more pass follows its end",
     {"i", "9 sequence\n 0 StartLoop 5.9\n 1 while WhileLoop 5\n  2 sequence\n   3 IsOnStun\n   4 EndLoop 5.2"},
     {{" S ", "+n", 'R'}, {" S ", "+n", 'S'}}},
};

// A blank counts as Success. It stands for actions that a turn does not reach; heard shows whether
// one was asked after all.
Result ResultOf(char letter) {
    return letter == 'R' ? Result::Running : letter == 'F' ? Result::Failure : Result::Success;
}

}  // namespace

TEST(BehaviourTree, NodesAnswerTickByTick) {
    for (const Case& each : Cases) {
        Scripted agent;
        // One tree serves all turns of a case, so what is still running carries over from tick to
        // tick.
        BehaviourTree tree(each.design, &agent);
        for (size_t i = 0; i < each.turns.size(); ++i) {
            const Turn& turn = each.turns[i];
            for (size_t k = 0; k < 3; ++k)
                agent.answers[std::string(Names[k])] = ResultOf(turn.answers[k]);
            // The third letter serves two names, of which no design uses both.
            agent.answers["OnNotStunned"] = ResultOf(turn.answers[2]);
            EXPECT_EQ(tree.Tick(), ResultOf(turn.result)) << each.what << ", tick " << i + 1;
            EXPECT_EQ(std::exchange(agent.heard, ""), turn.heard) << each.what << ", tick " << i + 1;
        }
    }
}

TEST(BehaviourTree, ResetsWaitForTheEndOfATick) {
    static const BTDesign design{"reset", "9 sequence\n 0 IsUnitAlive\n 1 IsOnStun"};
    Scripted agent;
    BehaviourTree tree(design, &agent);
    agent.answers["IsOnStun"] = Result::Running;
    // Both actions now call Reset from inside the tick, which still finishes with +e+n and
    // Running. Without a reset the next tick would hear only n.
    agent.resets = &tree;
    EXPECT_EQ(tree.Tick(), Result::Running);
    EXPECT_EQ(std::exchange(agent.heard, ""), "+e+n");
    agent.resets = nullptr;
    tree.Tick();
    EXPECT_EQ(agent.heard, "+e+n");  // anew
}

TEST(BehaviourTree, AnActionThatMayNotBeginFails) {
    static const BTDesign design{"init", "0 IsOnStun"};
    Scripted agent;
    BehaviourTree tree(design, &agent);
    agent.refused = "IsOnStun";
    EXPECT_EQ(tree.Tick(), Result::Failure);
    EXPECT_EQ(agent.heard, "+");
}

TEST(BehaviourTree, KnowsItsOwnActionsOnly) {
    static std::string problems;
    problems.clear();
    static const BTDesign design{"ids", "9 sequence\n 0 IsOnStun\n 1 BooleanFalse"};
    Scripted agent;
    BehaviourTree tree(design, &agent);
    const int known = static_cast<int>(BLUnitAI::ActionType::BooleanFalse);
    EXPECT_FALSE(tree.SetTickForward(130, &ZKAIBase::TickBooleanTrueAction));
    // IsOnStun has no scripted answer and so succeeds, which leaves the sequence's result to the
    // action whose handler is replaced.
    EXPECT_TRUE(tree.SetTickForward(known, &ZKAIBase::TickBooleanTrueAction));
    EXPECT_EQ(tree.Tick(), Result::Success);

    const auto before = engine::Log::SetHook([](const engine::LogEntry& entry) { problems += entry.text; });
    EXPECT_EQ(tree.TickAgent(130, true, "", 0), Result::Failure);
    tree.ResetAgent(130, "", 0);
    engine::Log::Deliver();
    engine::Log::SetHook(before);
    // Entries are joined without a break, so equality proves that the two calls logged one entry
    // between them.
    EXPECT_EQ(problems, "Tree evaluation error: Invalid ID: 130");
}
