#pragma once

#include <array>
#include <memory>

class BehaviourTree;

/// Base of everything that runs a behaviour tree and answers its questions. Handlers hear the tree that asks, which
/// tells what the node says. Their names tell what they answer: `Is...` and `Check...` at once, `SetTrueWhen...` runs
/// until it succeeds, `SetFalseWhen...` until it fails, `While...` as long as something holds.
class ZKAIBase {
public:
    enum class Result { Running, Success, Failure };
    using Handler = Result (ZKAIBase::*)(BehaviourTree& sender);
    using ResetHandler = void (ZKAIBase::*)(BehaviourTree& sender);

    /// What stands behind an action or decorator. `init` runs first when it begins; its failure is the action's.
    struct Handlers {
        Handler init = nullptr, tick = nullptr;
        ResetHandler reset = nullptr;
    };

    ZKAIBase();
    virtual ~ZKAIBase();

    virtual Result Tick(BehaviourTree& sender);  // stands in for a missing handler
    virtual void Reset(BehaviourTree&) {}
    virtual void Process();  // one tick of its tree
    virtual Handlers FindHandlers(int id) const;

    void SetTree(std::unique_ptr<BehaviourTree> tree);
    Result TickTree();  // `Failure` without a tree
    void ResetTree();

    Result TickAlwaysRunningAction(BehaviourTree&) { return Running; }
    Result TickBooleanTrueAction(BehaviourTree&) { return Success; }
    Result TickBooleanFalseAction(BehaviourTree&) { return Failure; }
    Result TickPrintfAction(BehaviourTree&) { return Success; }  // a label in the design
    Result TickStartLoopAction(BehaviourTree& sender);
    Result TickEndLoopAction(BehaviourTree& sender);
    Result TickWhileLoopDecorator(BehaviourTree& sender);

protected:
    static constexpr Result Running = Result::Running, Success = Result::Success, Failure = Result::Failure;
    static constexpr Result SuccessIf(bool holds) { return holds ? Success : Failure; }
    static constexpr Result SuccessWhen(bool holds) { return holds ? Success : Running; }
    static constexpr Result FailureWhen(bool holds) { return holds ? Failure : Running; }

private:
    struct Loop {
        int key = 0;
        bool runs = false;
    };
    Loop* FindLoop(int key);

    std::array<Loop, 8> whileLoopDic{};  // shared by all trees that the agent runs
    std::unique_ptr<BehaviourTree> baseTree;
};
