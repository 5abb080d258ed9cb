#include "server/referee/Replay.h"

#include <sys/resource.h>
#include <unistd.h>

#include <cstdio>
#include <iostream>
#include <iterator>

#include "RegisterRooms.h"
#include "data/GameTerms.h"
#include "data/ZKGlobalData.h"
#include "engine/scene/App.h"
#include "match/BattleRecord.h"
#include "match/TrialMatch.h"
#include "match/ZKGameMissionBase.h"
#include "match/ZKScene_GamePlay.h"
#include "net/WSRequest.h"
#include "net/Web.h"
#include "server/referee/Battle.h"
#include "sim/CTCTurnData.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKTurnEvaluator.h"

using engine::Json;

namespace {

/// Gives the orders of a record before the steps where the player has given them.
class Player : public ZKIFixedUpdatee {
public:
    Player(ZKScene_GamePlay& match, const BattleRecord& record) : match(match), record(record) {
        match.FixedUpdator()->SetUpdator(this);
    }

    ~Player() override { match.FixedUpdator()->RemoveUpdator(); }

    bool IsThrough() const { return match.FixedUpdator()->stepsDone > record.steps; }

    std::string NameOfUpdatee() const override { return match.NameOfUpdatee(); }
    void TurnStarting(ZKFixedUpdator& updator) override { match.TurnStarting(updator); }
    void StepStarting(ZKFixedUpdator& updator) override {
        for (; next < record.orders.size() && record.orders[next].step <= updator.stepsDone; ++next)
            Give(record.orders[next]);
        match.StepStarting(updator);
    }
    void FixedStep(ZKFixedUpdator& updator) override { match.FixedStep(updator); }
    void LateFixedStep(ZKFixedUpdator& updator) override { match.LateFixedStep(updator); }
    void UpdateeDestroyed(ZKFixedUpdator& updator) override { match.UpdateeDestroyed(updator); }

private:
    void Give(const BattleRecord::Order& order) const {
        const ZKUnitEntity* hero = match.myCharacter;
        if (!hero || GameTerms::Current()->mode == GameTerms::Mode::Arena) return;
        if (order.IsOfLeader()) return match.SetAutomatic(order.IsForComputer());
        CTCTurnData event;
        if (event.ToData(order.bytes) && event.sender == hero->instanceID && HasButtonFor(event))
            ZKTurnEvaluator::PerformTurnEvent(event);
    }

    /// Some buttons are shown on lanes only.
    static bool HasButtonFor(const CTCTurnData& event) {
        const bool isOfStages = event.eventCode <= ZKTurnEventDefine::UseSkillToDirection;
        return isOfStages || GameTerms::Current()->isLaneMatch();
    }

    ZKScene_GamePlay& match;
    const BattleRecord& record;
    size_t next = 0;
};

}  // namespace

static bool HasEnded(const ZKScene_GamePlay& match) {
    return ZKGlobalData::Singleton()->gameState == ZKGlobalData::GameState::GameEnd ||
           match.GetMissionObject()->CurrentStatus() >= ZKGameMissionBase::Status::Succeeded;
}

const Json* FindReport() {
    using enum WebServerRequest::Code;
    for (const auto& packet : Web().requestList)
        for (const auto code : {game_finish, game_campaign_finish, game_chmode_finish, game_colosseum_finish})
            if (packet->command == code) return &packet->request;
    return nullptr;
}

static ZKScene_GamePlay* Enter(const Battle& battle) {
    constexpr int patience = 1000;  // frames
    battle.Open();
    Web().carrier = [](const std::shared_ptr<WSRequest>&) {};  // nobody hears it
    for (int frame = 0; frame < patience; ++frame) {
        engine::App::Current()->Frame(0.01f);
        ZKScene_GamePlay* match = ZKScene_GamePlay::Singleton();
        if (match && match->GetMissionObject() && match->FixedUpdator()) return match;
    }
    return nullptr;
}

Json PlayAgain(const Battle& battle, std::string_view text, const std::function<void(float)>& watch) {
    constexpr int patience = 1000;  // frames in which nothing goes on
    const auto record = BattleRecord::Read(text);
    if (!record) return {};
    engine::App app({.headless = true, .unseen = true});
    RegisterRooms();
    ZKScene_GamePlay* match = Enter(battle);
    if (!match) return {};
    Player player(*match, *record);
    if (watch) match->GameWorld()->watchUpdate.push_back(watch);
    for (int idle = 0; idle < patience;) {
        const int before = match->FixedUpdator()->stepsDone;
        HasEnded(*match) ? app.Frame(0.1f) : TrialMatch::Hurry();
        if (const Json* report = FindReport()) return *report;
        if (player.IsThrough() && !HasEnded(*match)) return {};
        idle = match->FixedUpdator()->stepsDone == before ? idle + 1 : 0;
    }
    return {};
}

// The process --------------------------------------------------------------------------------------------------------

int JudgeBattle() {
    constexpr int mostWork = 60, longest = 600;  // seconds; a busy machine takes its time
    const rlimit limit{mostWork, mostWork};
    setrlimit(RLIMIT_CPU, &limit);
    alarm(longest);
    if (nice(10) == -1) std::fputs("The referee is no humble process.\n", stderr);
    const std::string text(std::istreambuf_iterator<char>(std::cin), {});
    const auto question = Json::Parse(text);
    const auto battle = question ? Json::Parse((*question)["battle"].Text()) : std::nullopt;
    if (!battle) return 1;
    const Json report = PlayAgain(Battle::Read(*battle), (*question)["record"].Text());
    std::fputs(report.Write().c_str(), stdout);
    return 0;
}
