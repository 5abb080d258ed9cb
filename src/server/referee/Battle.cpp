/*
 * Turns a battle into JSON and back, and makes the process the client that is about to fight it.
 * Write and Read mirror each other and share their member names, so a field added to one has to be
 * added to the other. Open works in a fixed order: first the tables and the account, then the
 * choices for this battle, then the scene. What it fills lies in singletons, so it holds for the
 * whole process and not for one Battle.
 */
#include "server/referee/Battle.h"

#include <algorithm>

#include "account/ArenaInfo.h"
#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "data/ResourceInfoManager.h"
#include "data/RoomInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKHeroDataDefine.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "match/DungeonManager.h"
#include "net/web/Answers.h"
#include "sim/ZKFixedUpdator.h"

using engine::Json;
using Mode = GameTerms::Mode;

// As text ------------------------------------------------------------------------------------------------------------

static Json WriteList(const std::vector<uint32_t>& champions) {
    Json list = Json::List();
    for (const uint32_t champion : champions)
        list.Add(champion);
    return list;
}
static std::vector<uint32_t> ReadList(const Json& list) {
    std::vector<uint32_t> champions;
    for (const Json& champion : list.Elements())
        champions.push_back(static_cast<uint32_t>(champion.Integer()));
    return champions;
}

Json Battle::Write() const {
    Json told = Json::List();
    // Each answer becomes a list of two, the command's number and the answer itself; Read takes
    // them apart by these positions.
    for (const auto& [command, answer] : answers)
        told.Add(Json::List({int{command}, answer}));
    return Json::Object({{"mode", static_cast<int>(mode)},
                         {"rule", int{rule}},
                         {"dungeon", dungeon},
                         {"stage", stage},
                         {"difficulty", difficulty},
                         {"map", int{map}},
                         {"squad", WriteList(squad)},
                         {"enemies", WriteList(enemies)},
                         {"formation", formation},
                         {"opponent", opponent},
                         {"answers", std::move(told)},
                         {"turns", turns},
                         {"winner", winner},
                         {"number", number},
                         {"begun", begun}});
}

Battle Battle::Read(const Json& battle) {
    const auto number = [&](const char* name) { return static_cast<int>(battle[name].Integer()); };
    // `begun` is read without the lambda, which narrows to int: milliseconds would fill an int
    // after 2,147,483,647 of them, in less than 25 days.
    Battle read{.mode = static_cast<Mode>(number("mode")),
                .rule = static_cast<GameTerms::Rule>(number("rule")),
                .dungeon = number("dungeon"),
                .stage = number("stage"),
                .difficulty = number("difficulty"),
                .map = static_cast<GameTerms::Map>(number("map")),
                .squad = ReadList(battle["squad"]),
                .enemies = ReadList(battle["enemies"]),
                .formation = battle["formation"].Text(),
                .opponent = number("opponent"),
                .turns = number("turns"),
                .winner = number("winner"),
                .number = number("number"),
                .begun = battle["begun"].Integer()};
    // Keeps the order in which they were written, as PrepareAccount hands them on in that order.
    for (const Json& answer : battle["answers"].Elements())
        read.answers.emplace_back(static_cast<WebServerRequest::Code>(answer.At(0).Integer()), answer.At(1));
    return read;
}

// Takes the winner and the turns as they were recorded. SideThatHasWon falls back on this when the
// replay has brought no report.
Json Battle::WithoutEnd() const {
    return Json::Object(
        {{"winner", winner}, {"playtime", turns / ZKFixedUpdator::TURN_COUNT_EVERY_SECOND}, {"isGivenUp", 1}});
}

// The client ---------------------------------------------------------------------------------------------------------

static void PrepareAccount(const Battle& battle) {
    ResourceInfoManager* tables = ResourceInfoManager::Singleton();
    tables->Initialize();
    tables->StartLoadResourceInfo();
    ZKHeroDataDefine::Init();
    MyInfo& me = *MyInfo::Singleton();
    me.Initialize();
    me.arena->index = battle.opponent;
    // Each recorded answer goes to the reader of its command as a success, so the account fills up
    // without a server being asked.
    for (const auto& [command, answer] : battle.answers)
        FindAnswerReader(command)(answer, WebServerRequest::Success);
    // Comes after the answers, so that none of them can replace the formation of this battle.
    me.arena->setFormation(ArenaInfo::Attack, battle.formation);
}

static void Choose(const Battle& battle) {
    GameInfo& game = *GameInfo::Singleton();
    game.mode = battle.mode;
    game.rule = battle.rule;
    game.team = GameInfo::Blue;
    game.match = GameInfo::Three;
    game.map = battle.map;
    // Gets no argument, so mode, rule and map are put in place before it is called.
    game.mission = ZKGlobalData::ConvertGameModeToMission();
    game.room->gameid = static_cast<uint32_t>(battle.number);
    // Cleared first, because the copies below fill only as many places as the battle names. A
    // squad of two sets the first two entries and leaves the rest empty; one longer than the array
    // is cut off.
    game.champs = game.enemy = {};
    std::copy_n(battle.squad.begin(), std::min(battle.squad.size(), game.champs.size()), game.champs.begin());
    std::copy_n(battle.enemies.begin(), std::min(battle.enemies.size(), game.enemy.size()), game.enemy.begin());
    MyInfo::Singleton()->user->hero = game.champs[0];
    DungeonManager& dungeons = *DungeonManager::Singleton();
    dungeons.SetDungeon(battle.dungeon);
    dungeons.SetStage(battle.stage);
    dungeons.SetLevel(battle.difficulty);
    Web().GameID = engine::ToText(battle.number);
}

void Battle::Open() const {
    ZKGlobalData::Singleton()->isStartedFromIntro = true;
    // The account comes before the choices: Choose sets the user's hero, and an answer read after
    // it could overwrite that.
    PrepareAccount(*this);
    Choose(*this);
    switch (mode) {
        case Mode::Campaign:
            return engine::LoadScene("Campaign");
        case Mode::Challenge:
            return engine::LoadScene("Challenge");
        case Mode::Arena:
            return engine::LoadScene("Arena");
        // Online matches come this way, as does every mode without a case above.
        default:
            return engine::LoadScene("Loading");
    }
}
