#pragma once

#include <array>
#include <memory>
#include <span>
#include <string_view>

class BehaviourTree;

/// What a node of a behaviour tree hands to its handler.
struct BTParameters {
    std::string_view name;  // of the action
    std::string_view text;
    int number = 0;  // the key of a loop
};

/// Base of everything that runs a behaviour tree and answers its questions.
class ZKAIBase {
public:
    enum class Result { Running, Success, Failure };
    using Handler = Result (ZKAIBase::*)(const BTParameters&);

    /// What stands behind an action's name. `init` runs first when the action begins; its failure is the action's.
    struct Action {
        std::string_view name;
        Handler tick;
        Handler init = nullptr;
    };

    ZKAIBase();
    virtual ~ZKAIBase();

    virtual const Action* FindAction(std::string_view name) const;  // its own, then those of its base
    virtual void Process();                                         // one tick of its tree

    void SetTree(std::unique_ptr<BehaviourTree> tree);
    Result TickTree();  // `Failure` without a tree
    void ResetTree();

protected:
    template <class Agent>
    static Handler As(Result (Agent::*handler)(const BTParameters&)) {
        return static_cast<Handler>(handler);
    }
    static const Action* FindIn(std::span<const Action> actions, std::string_view name);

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

    Result TickAlwaysRunningAction(const BTParameters&) { return Running; }
    Result TickBooleanTrueAction(const BTParameters&) { return Success; }
    Result TickBooleanFalseAction(const BTParameters&) { return Failure; }
    Result TickPrintfAction(const BTParameters&) { return Success; }  // a label in the design
    Result TickStartLoopAction(const BTParameters& loop);
    Result TickEndLoopAction(const BTParameters& loop);
    Result TickWhileLoopDecorator(const BTParameters& loop);

    std::array<Loop, 8> whileLoopDic{};  // shared by all trees that the agent runs
    std::unique_ptr<BehaviourTree> baseTree;
};
