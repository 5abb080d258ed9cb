#include <gtest/gtest.h>

#include <map>
#include <string>

#include "ai/BLUnitAI.h"
#include "support/Allocations.h"

using Result = ZKAIBase::Result;

namespace {

/// Answers every question of the sub-tree that walks lanes with what the test says, and writes down who asked.
class Walker : public ZKAIBase {
public:
    const Action* FindAction(std::string_view name) const override {
        static const Action actions[] = {
            {"IsOnFinalPath", As(&Walker::Answer)},      {"SetNextPathToFastestPath", As(&Walker::Answer)},
            {"SetNextPath", As(&Walker::Answer)},        {"MoveToDestination", As(&Walker::Answer), As(&Walker::Begin)},
            {"IncrementPathIndex", As(&Walker::Answer)},
        };
        const Action* found = FindIn(actions, name);
        return found ? found : ZKAIBase::FindAction(name);
    }
    Result Begin(const BTParameters&) {
        heard += "begin ";
        return Success;
    }
    Result Answer(const BTParameters& asked) {
        heard += std::string(asked.name) + " ";
        return answers.contains(asked.name) ? answers.find(asked.name)->second : Success;
    }
    std::string Take() { return std::exchange(heard, ""); }

    std::map<std::string, Result, std::less<>> answers{{"IsOnFinalPath", Failure}, {"MoveToDestination", Running}};
    std::string heard;
};

}  // namespace

TEST(BehaviourTree, WalksALanePointByPoint) {
    Walker walker;
    const auto tree = BLUnitAI::InstantiateTree(BLUnitAI::AICollection_MoveListOfPath, &walker);
    EXPECT_EQ(tree->Tick(), Result::Running);
    EXPECT_EQ(walker.Take(), "IsOnFinalPath SetNextPathToFastestPath SetNextPath begin MoveToDestination ");
    EXPECT_EQ(tree->Tick(), Result::Running);
    EXPECT_EQ(walker.Take(), "MoveToDestination ");  // goes on where it was

    walker.answers["MoveToDestination"] = Result::Success;
    EXPECT_EQ(tree->Tick(), Result::Running);
    EXPECT_EQ(walker.Take(), "MoveToDestination IncrementPathIndex ");
    walker.answers["IsOnFinalPath"] = Result::Success;
    EXPECT_EQ(tree->Tick(), Result::Running);  // one more pass after the loop's end
    EXPECT_EQ(walker.Take(), "IsOnFinalPath ");
    EXPECT_EQ(tree->Tick(), Result::Success);
    EXPECT_EQ(walker.Take(), "IsOnFinalPath ");

    walker.answers = {{"IsOnFinalPath", Result::Failure}, {"MoveToDestination", Result::Running}};
    tree->Tick();
    tree->Reset();
    walker.Take();
    tree->Tick();
    EXPECT_EQ(walker.Take(), "IsOnFinalPath SetNextPathToFastestPath SetNextPath begin MoveToDestination ");
}
