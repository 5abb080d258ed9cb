/*
 * Plays a recorded battle again without a screen and finds out how it ended. JudgeBattle reads the
 * question from standard input and calls PlayAgain, which sets up the app and the battle and then
 * takes one of two ways: Repeat feeds a single player's orders into a fresh match, ComeBack feeds
 * the recorded server packets of an online match to a client that rejoins. Both run frames until
 * the client has queued its own request about the end, which FindReport picks out. The app, the
 * match and the request list are shared by the whole process, so one process plays one battle.
 */
#include "server/referee/Replay.h"

#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <iostream>
#include <iterator>
#include <span>

#include "RegisterRooms.h"
#include "account/MyInfo.h"
#include "data/GameTerms.h"
#include "data/UserInfo.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Cipher.h"
#include "engine/base/Text.h"
#include "engine/scene/App.h"
#include "match/BattleRecord.h"
#include "match/TrialMatch.h"
#include "match/ZKGameMissionBase.h"
#include "match/ZKScene_GamePlay.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/WSRequest.h"
#include "net/Web.h"
#include "net/game/Packets.h"
#include "server/referee/Battle.h"
#include "sim/CTCTurnData.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKTurnEvaluator.h"

using engine::Json;

namespace {

/// Gives the orders of a record before the steps where the player has given them.
class Player : public ZKIFixedUpdatee {
public:
    // Takes the match's place at its updator. Every call is passed on to the match, so it runs as
    // usual, with the orders slipped in before its steps. Match and record are held by reference
    // and must outlive this object.
    Player(ZKScene_GamePlay& match, const BattleRecord& record) : match(match), record(record) {
        match.FixedUpdator()->SetUpdator(this);
    }

    ~Player() override { match.FixedUpdator()->RemoveUpdator(); }

    // True only once a step beyond the record is done: with 100 recorded steps it is false at 100
    // and true at 101.
    bool IsThrough() const { return match.FixedUpdator()->stepsDone > record.steps; }

    std::string NameOfUpdatee() const override { return match.NameOfUpdatee(); }
    void TurnStarting(ZKFixedUpdator& updator) override { match.TurnStarting(updator); }
    void StepStarting(ZKFixedUpdator& updator) override {
        // `next` only moves forward, so each order is given once, and the orders must be sorted by
        // step. With orders for steps 3, 5, 5 and 8 and 5 steps done, the first three are given
        // and the last one waits.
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
        // The order is dropped and not kept for later, since `next` moves on regardless.
        if (!hero || GameTerms::Current()->mode == GameTerms::Mode::Arena) return;
        if (order.IsOfLeader()) return match.SetAutomatic(order.IsForComputer());
        CTCTurnData event;
        // An order counts only if its bytes can be read, it comes from the player's own hero and
        // the match has a button for it. Anything else is passed over and the replay goes on.
        if (event.ToData(order.bytes) && event.sender == hero->instanceID && HasButtonFor(event))
            ZKTurnEvaluator::PerformTurnEvent(event);
    }

    /// Some buttons are shown on lanes only.
    static bool HasButtonFor(const CTCTurnData& event) {
        // Relies on the order of the enum: the codes up to UseSkillToDirection count everywhere,
        // those behind it, such as SkillUpButtonPressed, in lane matches only.
        const bool isOfStages = event.eventCode <= ZKTurnEventDefine::UseSkillToDirection;
        return isOfStages || GameTerms::Current()->isLaneMatch();
    }

    ZKScene_GamePlay& match;
    const BattleRecord& record;
    size_t next = 0;
};

}  // namespace

static bool HasEnded(const ZKScene_GamePlay& match) {
    // Either sign is enough. The comparison relies on every status from Succeeded onwards meaning
    // that the mission is over.
    return ZKGlobalData::Singleton()->gameState == ZKGlobalData::GameState::GameEnd ||
           match.GetMissionObject()->CurrentStatus() >= ZKGameMissionBase::Status::Succeeded;
}

// The pointer leads into the packet in the request list, so it is good only as long as that packet
// lives.
const Json* FindReport() {
    using enum WebServerRequest::Code;
    for (const auto& packet : Web().requestList)
        for (const auto code : {game_finish, game_campaign_finish, game_chmode_finish, game_colosseum_finish})
            if (packet->command == code) return &packet->request;
    return nullptr;
}

// Runs frames until the loaded scene has a match with both its mission and its updator, as the
// callers use them at once. Gives null after 1000 frames of 0.01 seconds, 10 seconds of game time.
static ZKScene_GamePlay* Enter() {
    constexpr int patience = 1000;  // frames
    for (int frame = 0; frame < patience; ++frame) {
        engine::App::Current()->Frame(0.01f);
        ZKScene_GamePlay* match = ZKScene_GamePlay::Singleton();
        if (!match || !match->GetMissionObject() || !match->FixedUpdator()) continue;
        match->isPlayedAgain = true;
        return match;
    }
    return nullptr;
}

// Online matches -----------------------------------------------------------------------------------------------------

/// As the first of those who are in the room.
static void SignIn(std::span<const std::span<const uint8_t>> room) {
    for (const auto packet : room) {
        const auto row = ReadPacket<MsgSC_GameRoomUserTableAns>(packet);
        // Packets of other kinds and rows that are no members are skipped. If nobody is found, the
        // user's number stays as it was.
        if (!row || row->m_dwOpcode != MsgSC_GameRoomUserTableAns::Member) continue;
        MyInfo::Singleton()->user->usn = row->user.usn;
        return;
    }
}

static Json SideThatHasWon(const Battle& battle) {
    const Json* report = FindReport();
    if (!report) return battle.WithoutEnd();
    const GameTerms::Team own = GameTerms::Current()->team;
    // The report tells the result from the client's own point of view, so it is turned into a
    // side: "W" means the own team, anything else the enemy's.
    const GameTerms::Team side = (*report)["result"].Text() == "W" ? own : ZKGlobalData::GetMyEnemyForce();
    return Json::Object({{"winner", int{side}}, {"playtime", (*report)["playtime"]}});
}

/// As a client does who comes back to it: first it hears who is there, then what they have done without it.
static Json ComeBack(const Battle& battle, std::string_view text, const std::function<void(float)>& watch) {
    constexpr int patience = 1000;  // frames in which nothing goes on
    const std::string record = engine::FromBase64(text).value_or("");
    // The packets are views into `record`, which therefore has to live until the last of them is
    // dispatched.
    const auto packets = SplitPackets(std::span(reinterpret_cast<const uint8_t*>(record.data()), record.size()));
    // The first storage answer parts the record: what stands before it describes the room, and
    // from there on come the turns. Without one, everything counts as the room.
    const auto turns =
        std::ranges::find_if(packets, [](const auto packet) { return IdOf(packet) == MsgSC_StorageAns::Id; });
    // The user's number and the rejoin mode are set before the first packet is dispatched, so that
    // its handlers find them.
    SignIn({packets.begin(), turns});
    GameServerRequest& session = *NetworkManager::Singleton()->gameServer;
    session.mode = GameServerRequest::Mode::ReJoin;
    std::for_each(packets.begin(), turns, [&](const auto packet) { session.Dispatch(packet); });
    ZKScene_GamePlay* match = Enter();
    if (!match) return {};
    if (watch) match->GameWorld()->watchUpdate.push_back(watch);
    // Only now, because the turns need the match that Enter has waited for.
    std::for_each(turns, packets.end(), [&](const auto packet) { session.Dispatch(packet); });
    // Stops at a report, when the client is no longer rejoining, or after 1000 frames in a row
    // without a new step. One step sets the count back to 0.
    for (int idle = 0; idle < patience && !FindReport() && ZKGlobalData::Singleton()->isRejoining;) {
        const int before = match->FixedUpdator()->stepsDone;
        engine::App::Current()->Frame(0.1f);
        idle = match->FixedUpdator()->stepsDone == before ? idle + 1 : 0;
    }
    return SideThatHasWon(battle);
}

// Battles of one player ----------------------------------------------------------------------------------------------

static Json Repeat(std::string_view text, const std::function<void(float)>& watch) {
    constexpr int patience = 1000;  // frames in which nothing goes on
    const auto record = BattleRecord::Read(text);
    ZKScene_GamePlay* match = record ? Enter() : nullptr;
    if (!match) return {};
    Player player(*match, *record);
    if (watch) match->GameWorld()->watchUpdate.push_back(watch);
    for (int idle = 0; idle < patience;) {
        const int before = match->FixedUpdator()->stepsDone;
        // Once the match is over, ordinary frames carry the client on to its report; until then
        // Hurry drives it.
        HasEnded(*match) ? engine::App::Current()->Frame(0.1f) : TrialMatch::Hurry();
        // Asked before the check for the record's end, so that a report made in the very last step
        // still counts.
        if (const Json* report = FindReport()) return *report;
        if (player.IsThrough() && !HasEnded(*match)) return {};
        idle = match->FixedUpdator()->stepsDone == before ? idle + 1 : 0;
    }
    return {};
}

// --------------------------------------------------------------------------------------------------------------------

Json PlayAgain(const Battle& battle, std::string_view record, const std::function<void(float)>& watch) {
    // The order matters: the app has to exist and the rooms have to be registered before Open
    // loads a scene. The carrier is replaced before the first frame is run here, so the client's
    // requests go nowhere.
    engine::App app({.headless = true, .unseen = true});
    RegisterRooms();
    battle.Open();
    Web().carrier = [](const std::shared_ptr<WSRequest>&) {};  // nobody hears it
    // Relies on the modes behind NormalMatch being the online ones.
    return battle.mode > GameTerms::Mode::NormalMatch ? ComeBack(battle, record, watch) : Repeat(record, watch);
}

// The process --------------------------------------------------------------------------------------------------------

int JudgeBattle() {
    constexpr int mostWork = 60, longest = 600;  // seconds; a busy machine takes its time
    // Work is counted in processor time, the alarm in time on the clock. Whichever runs out first
    // ends the process before it has written a report, and the referee counts that as a lost try.
    const rlimit limit{mostWork, mostWork};
    setrlimit(RLIMIT_CPU, &limit);
    alarm(longest);
    if (nice(10) == -1) std::fputs("The referee is no humble process.\n", stderr);
    // Reads until the input is closed, so the asking side has to shut down its end after the
    // question.
    const std::string text(std::istreambuf_iterator<char>(std::cin), {});
    const auto question = Json::Parse(text);
    // The battle is JSON inside a JSON string, hence the second parse.
    const auto battle = question ? Json::Parse((*question)["battle"].Text()) : std::nullopt;
    if (!battle) return 1;
    const Json report = PlayAgain(Battle::Read(*battle), (*question)["record"].Text());
    std::fputs(report.Write().c_str(), stdout);
    return 0;
}
