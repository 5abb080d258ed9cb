// Plays random line-ups of champions against each other, each from both sides, on the two battlefields in turn, and
// prints how often each champion's side wins, and what he does for it.
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <numeric>
#include <random>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "RegisterRooms.h"
#include "data/GameInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKGlobalData.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/scene/App.h"
#include "match/TrialMatch.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKComponent_Achievement.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKUnitEntity.h"

namespace {

constexpr int championCount = 21, sourceCount = 6;  // of damage: default attacks, the four skills, everything else
constexpr int tracedShare = 8;      // damage is read from the trace of every eighth match: it costs time
constexpr float longest = 60 * 60;  // seconds of match time

// The three counts are replaced by the running totals at each reading, while damage grows by what
// the trace has gained since the last one.
struct Deeds {
    int kills = 0, deaths = 0, assists = 0;
    std::array<float, sourceCount> damage{};  // to champions
};

/// What one match came to; small enough to arrive in one piece through a pipe.
struct Outcome {
    // The first three play for Blue, the last three for Red; deeds uses the same places.
    std::array<int, 6> champions{};
    std::array<Deeds, 6> deeds{};
    // A match that is cut off at the longest time has not ended, nor has one whose app quits with
    // another code than 0.
    bool ended = false, blueHasWon = false, traced = false;
    int map = 0, seconds = 0;
};
// All workers write to the same pipe. Linux keeps a write of up to 4096 bytes whole, while parts
// of larger ones could mix.
static_assert(sizeof(Outcome) <= 4096);

// Four numbers in a row share one shuffle, and so the same six champions. Of 4 to 7, for example,
// 4 and 5 are played in the arena, 6 and 7 on the bridge, and the odd ones with the sides swapped.
// That way neither side nor map favours a champion in the sums.
TrialMatch MatchOf(int number, unsigned seed) {
    std::array<uint32_t, championCount> all;
    // Champions are numbered from 1 to 21. Taking the first six of a shuffled list makes sure that
    // nobody appears twice in a match.
    std::iota(all.begin(), all.end(), 1);
    std::shuffle(all.begin(), all.end(), std::mt19937(seed + static_cast<unsigned>(number / 4)));
    TrialMatch match;
    match.map = number / 2 % 2 ? GameInfo::Bridge : GameInfo::Arena;
    std::copy_n(all.begin(), match.champions.size(), match.champions.begin());
    // Swaps the two halves: A B C D E F becomes D E F A B C.
    if (number % 2) std::rotate(match.champions.begin(), match.champions.begin() + 3, match.champions.end());
    return match;
}

// Gives the column of damage: "NormalSkill" is 0, a name with "_Skill3" in it is 3, and one
// without a digit from 1 to 4 after "_Skill" falls to 5, everything else.
size_t SourceOf(std::string_view name) {
    if (name == "NormalSkill") return 0;
    const size_t at = name.find("_Skill");
    // A character below '0' wraps round to a huge number, so the range check of the next line
    // turns it away as well.
    const size_t slot = at == name.npos || at + 6 >= name.size() ? 0 : static_cast<size_t>(name[at + 6] - '0');
    return slot >= 1 && slot <= 4 ? slot : sourceCount - 1;
}

/// Adds up the hits that champions have given each other since the last call.
void ReadTrace(std::map<std::string, Deeds*, std::less<>>& heroes) {
    // The tracer's own buffer, not a copy. It is emptied at the end, so that no hit is counted
    // twice and the text does not pile up over a match.
    std::string& log = ZKDebugTracer::logBuilder();
    constexpr std::string_view entry = "\nApplyDamage : ";
    std::string_view rest = log;
    // Hands out the text before the given mark and moves on behind the mark. If the mark is
    // missing, it hands out all that remains and leaves nothing.
    const auto upTo = [&rest](std::string_view end) {
        const std::string_view part = rest.substr(0, rest.find(end));
        rest.remove_prefix(std::min(rest.size(), part.size() + end.size()));
        return part;
    };
    for (size_t at = rest.find(entry); at != rest.npos; at = rest.find(entry)) {
        rest.remove_prefix(at + entry.size());
        // The order matters, as each call moves on in the text: first the line with the source,
        // then "shooter ==> victim" on the next one. The amount follows the next " > ".
        const std::string_view source = upTo("\n"), shooter = upTo(" ==> "), victim = upTo("\n");
        upTo(" > ");
        const auto hero = heroes.find(shooter);
        // Hits that involve anybody but the listed champions are dropped. The number can be read
        // straight from the view, since it points into a string that ends with a zero.
        if (hero != heroes.end() && heroes.contains(victim))
            hero->second->damage[SourceOf(source)] += std::strtof(rest.data(), nullptr);
    }
    log.clear();
}

// Called after each step of a match. Once the world is gone it changes nothing, so the outcome
// keeps the last reading.
void ReadDeeds(Outcome& outcome) {
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    if (!world) return;
    // With std::less<> the names can be looked up by the views that are cut from the trace,
    // without building strings.
    std::map<std::string, Deeds*, std::less<>> heroes;
    for (const GameInfo::Team side : {GameInfo::Blue, GameInfo::Red})
        for (const ZKUnitEntity* hero : world->GetTeamInfoByForce(side)->contHero) {
            const int champion = static_cast<int>(ZKUniqueCodeInfo::GetMiddleCode(hero->entityCode));
            const auto place = std::find(outcome.champions.begin(), outcome.champions.end(), champion);
            if (place == outcome.champions.end()) continue;
            Deeds& deeds = outcome.deeds[static_cast<size_t>(place - outcome.champions.begin())];
            const ZKComponent_Achievement& record = *hero->Achievement();
            deeds.kills = record.KillCount;
            deeds.deaths = record.DeathCount;
            deeds.assists = record.AssistCount;
            // The trace knows champions by the names of their objects, so these are the keys for
            // reading it.
            heroes[hero->object->name] = &deeds;
        }
    if (outcome.traced) ReadTrace(heroes);
}

Outcome Play(int number, unsigned seed) {
    const TrialMatch match = MatchOf(number, seed);
    Outcome outcome;
    std::copy(match.champions.begin(), match.champions.end(), outcome.champions.begin());
    outcome.map = match.map;
    // Chooses whole groups of four: 0 to 3, then 32 to 35. A traced line-up is thus traced from
    // both sides and on both maps.
    outcome.traced = number / 4 % tracedShare == 0;
    engine::App app({.headless = true, .unseen = true});
    RegisterRooms();
    match.Open();
    ZKBuildOptionDefine::useDebugTracer = outcome.traced;
    // The shift leaves 31 bits, which fit into an int that is not negative. Unlike the line-up,
    // this seed is drawn for each number by itself.
    TrialMatch::BeginWith(static_cast<int>(std::mt19937(seed + static_cast<unsigned>(number))() >> 1));
    while (!app.Quitting() && ZKFixedUpdator::currentTime() <= longest) {
        TrialMatch::Advance();
        ReadDeeds(outcome);
    }
    const GameInfo::Result& result = GameInfo::Singleton()->result;
    outcome.ended = app.Quitting() && app.ExitCode() == 0;
    outcome.blueHasWon = result.victory == GameInfo::Result::Win;
    outcome.seconds = result.gameTime;
    return outcome;
}

/// One process for each core plays its share; what it found comes through the pipe.
std::vector<Outcome> PlayAll(int count, unsigned seed) {
    int ends[2];
    if (pipe(ends) != 0) return {};
    // The library may answer 0 when it does not know the number of cores.
    const int workers = static_cast<int>(std::max(1u, std::thread::hardware_concurrency()));
    for (int worker = 0; worker < workers; ++worker) {
        // The parent goes on to the next worker. It does so after a failed fork too; the matches
        // of that share are then missing, and main reports it by its exit code.
        if (fork() != 0) continue;
        close(ends[0]);
        // Shares are interleaved: of 8 workers, number 3 plays 3, 11, 19 and so on.
        for (int number = worker; number < count; number += workers) {
            const Outcome outcome = Play(number, seed);
            if (write(ends[1], &outcome, sizeof outcome) != sizeof outcome) _exit(1);
        }
        // Without this the child would return to the loop and fork workers of its own.
        _exit(0);
    }
    // The reading below ends when no process holds the writing end any more, so the parent must
    // give up its own.
    close(ends[1]);
    std::vector<Outcome> all;
    for (Outcome outcome; read(ends[0], &outcome, sizeof outcome) == sizeof outcome;) {
        all.push_back(outcome);
        // Progress goes to stderr, which keeps the tables on stdout clean for a file.
        if (all.size() % 100 == 0) std::fprintf(stderr, "%zu of %d\r", all.size(), count);
    }
    while (wait(nullptr) > 0) {
    }
    return all;
}

struct Sum {
    int matches = 0, wins = 0, traced = 0;
    Deeds deeds;
};

void PrintChampions(const std::vector<Outcome>& all) {
    // Indexed by champion number; place 0 stays empty because the numbers start at 1.
    std::array<Sum, championCount + 1> sums;
    for (const Outcome& match : all)
        for (size_t i = 0; i < match.champions.size(); ++i) {
            Sum& sum = sums[static_cast<size_t>(match.champions[i])];
            const Deeds& deeds = match.deeds[i];
            ++sum.matches;
            // True for Blue's three when Blue has won and for Red's three when it has not: at
            // place 4 of a match that Blue lost, false == false adds a win.
            sum.wins += match.blueHasWon == (i < 3);
            sum.traced += match.traced;
            sum.deeds.kills += deeds.kills;
            sum.deeds.deaths += deeds.deaths;
            sum.deeds.assists += deeds.assists;
            for (size_t source = 0; source < sourceCount; ++source)
                sum.deeds.damage[source] += deeds.damage[source];
        }
    std::puts(
        "champion      wins   kills deaths assists   damage to champions in a match: attacks, skills 1 to 4, other");
    for (size_t champion = 1; champion < sums.size(); ++champion) {
        const Sum& sum = sums[champion];
        if (!sum.matches) continue;
        const auto each = [&sum](int value) { return static_cast<double>(value) / sum.matches; };
        std::printf("%-12s %4.1f%%  %5.1f  %5.1f   %5.1f  ",
                    ZKHeroDataDefine::HeroName(static_cast<uint32_t>(champion)).c_str(), 100 * each(sum.wins),
                    each(sum.deeds.kills), each(sum.deeds.deaths), each(sum.deeds.assists));
        // Divided by the traced matches only, as the others carry no damage. The lower bound of 1
        // prints 0 for a champion who was never traced.
        for (const float damage : sum.deeds.damage)
            std::printf(" %6.0f", static_cast<double>(damage) / std::max(1, sum.traced));
        std::puts("");
    }
}

void PrintLengths(const std::vector<Outcome>& all) {
    for (const int map : {static_cast<int>(GameInfo::Arena), static_cast<int>(GameInfo::Bridge)}) {
        int count = 0, early = 0, late = 0, unended = 0, blue = 0;
        double seconds = 0;
        for (const Outcome& match : all) {
            if (match.map != map) continue;
            ++count;
            unended += !match.ended;
            // Both bounds are strict: a match of exactly 480 or 1200 seconds counts neither as
            // early nor as late.
            early += match.seconds < 8 * 60;
            late += match.seconds > 20 * 60;
            blue += match.blueHasWon;
            seconds += match.seconds;
        }
        if (!count) continue;
        std::printf(
            "%s: %d matches, %.1f minutes on average, %d below 8, %d above 20, %d without an end; Blue wins %.1f%%\n",
            map == GameInfo::Arena ? "arena" : "bridge", count, seconds / 60 / count, early, late, unended,
            100.0 * blue / count);
    }
}

}  // namespace

int main(int count, char** arguments) {
    const int matches = count > 1 ? std::atoi(arguments[1]) : 6000;
    const int seed = count > 2 ? std::atoi(arguments[2]) : 1;
    // Text that is no number is read as 0, so a wrong first argument ends here, while a wrong
    // second one means seed 0.
    if (matches <= 0 || seed < 0) {
        std::fputs("usage: balance [MATCHES] [SEED]\n", stderr);
        return 2;
    }
    const std::vector<Outcome> all = PlayAll(matches, static_cast<unsigned>(seed));
    PrintChampions(all);
    PrintLengths(all);
    // Fails if the result of any match did not arrive, as when a worker died halfway.
    return all.size() == static_cast<size_t>(matches) ? 0 : 1;
}
