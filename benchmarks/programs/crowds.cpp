// Plays matches as somebody watches them, and prints how often another body is in the way of a champion who fights, in
// the match and in what is drawn of it, and how figures are moved aside for that. The last numbers stand for all that
// each match has computed: changes to what is drawn leave them as they are.
//     crowds [MATCHES]
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "RegisterRooms.h"
#include "data/GameInfo.h"
#include "engine/scene/App.h"
#include "match/TrialMatch.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKSlaveTurnClient.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"

using engine::Vector3;

namespace {

constexpr float frame = 1 / 60.0f;
constexpr float longest = 30 * 60;  // seconds of match time
constexpr int championCount = 21;

struct Outcome {
    int map = 0;
    // Both crowded counts are shares of fights: the first goes by the places in the simulation,
    // the second by those of the drawn objects.
    int fights = 0, crowded = 0, crowdedPictures = 0;  // frames of champions
    int stands = 0, slides = 0;                        // frames of all who stand
    float farthest = 0, fastest = 0;                   // aside: units, units a second
    unsigned checksum = 0;
};

bool IsBody(const ZKUnitEntity& unit) {
    return unit.IsAlive() && unit.isUIVisible && !unit.IsStructure() &&
           unit.CurrentActivation() == ZKEntityObject::ActivationType::Activated;
}

// Follows one match and adds to the Outcome it was given, which must outlive it. Look is to be
// called once for each frame, since speeds come from the difference between two calls.
class Watcher {
public:
    explicit Watcher(Outcome& outcome) : outcome(outcome) {}

    void Look() {
        bodies.clear();
        for (const GameInfo::Team side : {GameInfo::Neutral, GameInfo::Blue, GameInfo::Red})
            for (const ZKUnitEntity* unit : ZKGameWorld::Singleton()->GetTeamInfoByForce(side)->ourUnitList)
                if (IsBody(*unit)) bodies.push_back(unit);
        for (const ZKUnitEntity* hero : bodies) {
            // A champion counts as fighting only while his normal attack is under way; his other
            // skills do not count.
            const ZKSkillScriptBase* attack = hero->IsHero() ? hero->Skill()->normalAttack : nullptr;
            if (!attack || !attack->IsSkillProcessing()) continue;
            ++outcome.fights;
            outcome.crowded += IsCrowded(*hero, [](const ZKUnitEntity& unit) { return unit.Position(); });
            outcome.crowdedPictures +=
                IsCrowded(*hero, [](const ZKUnitEntity& unit) { return unit.object->Position(); });
        }
        Compare();
    }

private:
    struct Drawn {
        Vector3 place, aside;
    };

    template <class Place>
    bool IsCrowded(const ZKUnitEntity& hero, const Place& place) const {
        // In units, along the ground. One other body nearer than this is enough, of whatever side,
        // and more of them do not raise the count.
        constexpr float near = 0.7f;
        return std::ranges::any_of(bodies, [&](const ZKUnitEntity* other) {
            return other != &hero && OnGround(place(*other) - place(hero)).Length() < near;
        });
    }

    /// With the last frame.
    void Compare() {
        constexpr float sliding = 0.5f;  // units a second
        const double moment = ZKFixedUpdator::Singleton()->pictureTime.Moment();
        std::map<const ZKUnitEntity*, Drawn> now;
        for (const ZKUnitEntity* unit : bodies) {
            // The path gives the place where the unit belongs at this moment; what the drawn
            // object differs from it is how far it was moved aside.
            const Vector3 place = unit->picturePath.At(moment), aside = unit->object->Position() - place;
            now[unit] = {place, aside};
            outcome.farthest = std::max(outcome.farthest, aside.Length());
            const auto last = drawn.find(unit);
            // Who was not there in the last frame has nothing to be compared with. He counts for
            // the farthest distance, but not for speeds or stands.
            if (last == drawn.end()) continue;
            // The change of the offset, not of the place: 0.01 units more in one frame are 0.6
            // units a second, which is above the limit for sliding.
            const float speed = engine::Distance(aside, last->second.aside) / frame;
            // Exact equality is meant: a unit whose path has moved at all is walking, and a shift
            // beside it is not counted as a slide.
            const bool stands = place == last->second.place;
            outcome.fastest = std::max(outcome.fastest, speed);
            outcome.stands += stands;
            outcome.slides += stands && speed > sliding;
        }
        // Replaces everything, so units that are gone are forgotten, and one that comes back
        // starts anew.
        drawn = std::move(now);
    }

    Outcome& outcome;
    std::vector<const ZKUnitEntity*> bodies;
    // Of the last frame. The units serve as keys only and are not looked into through this map, so
    // one that is gone does no harm here.
    std::map<const ZKUnitEntity*, Drawn> drawn;
};

Outcome Play(int number) {
    TrialMatch match;
    match.map = number % 2 ? GameInfo::Bridge : GameInfo::Arena;
    // Two numbers in a row share a line-up, one for each map. The champions are taken in turn and
    // start over after 21: numbers 6 and 7 begin at 18 and get 19, 20, 21, 1, 2, 3.
    int next = number / 2 * static_cast<int>(match.champions.size());
    for (uint32_t& champion : match.champions)
        champion = static_cast<uint32_t>(1 + next++ % championCount);
    Outcome outcome;
    outcome.map = match.map;
    engine::App app({.headless = true});
    RegisterRooms();
    match.Open();
    TrialMatch::BeginWith(number + 1);
    Watcher watcher(outcome);
    while (!app.Quitting() && ZKFixedUpdator::currentTime() <= longest) {
        // Always the same step, however long the computing takes. Watcher divides by the same
        // constant to get speeds.
        app.Frame(frame);
        TrialMatch::LeaveToComputer();
        // Look and the checksum need both, and there are frames in which they need not exist.
        if (!ZKGameWorld::Singleton() || !ZKFixedUpdator::Singleton()) continue;
        watcher.Look();
        // Multiplying before adding makes the order of the frames count, not just their sum. The
        // unsigned number may overflow and simply wraps.
        outcome.checksum = outcome.checksum * 31 + static_cast<unsigned>(ZKSlaveTurnClient::CheckSum());
    }
    return outcome;
}

void Print(const char* name, int map, const std::vector<Outcome>& all) {
    Outcome sum;
    std::string checksums;
    for (const Outcome& match : all) {
        if (match.map != map) continue;
        sum.fights += match.fights;
        sum.crowded += match.crowded;
        sum.crowdedPictures += match.crowdedPictures;
        sum.stands += match.stands;
        sum.slides += match.slides;
        sum.farthest = std::max(sum.farthest, match.farthest);
        sum.fastest = std::max(sum.fastest, match.fastest);
        checksums += " " + std::to_string(match.checksum);
    }
    // If nothing was counted, the divisor 1 makes it 0 percent.
    const auto percent = [](int part, int whole) { return 100.0 * part / std::max(whole, 1); };
    std::printf(
        "%s: crowded %.1f%% of the time, in pictures %.1f%%; aside up to %.2f units, %.1f a second; "
        "%.2f%% of those who stand slide;%s\n",
        name, percent(sum.crowded, sum.fights), percent(sum.crowdedPictures, sum.fights),
        static_cast<double>(sum.farthest), static_cast<double>(sum.fastest), percent(sum.slides, sum.stands),
        checksums.c_str());
}

}  // namespace

int main(int count, char** arguments) {
    const int matches = count > 1 ? std::atoi(arguments[1]) : 4;
    int ends[2];
    if (pipe(ends) != 0) return 1;
    // All matches run at the same time, so their number is also the number of processes.
    for (int number = 0; number < matches; ++number) {  // each in a process of its own
        if (fork() != 0) continue;
        const Outcome outcome = Play(number);
        _exit(write(ends[1], &outcome, sizeof outcome) == sizeof outcome ? 0 : 1);
    }
    // Otherwise the loop below would never see the end of the pipe.
    close(ends[1]);
    std::vector<Outcome> all;
    for (Outcome outcome; read(ends[0], &outcome, sizeof outcome) == sizeof outcome;)
        all.push_back(outcome);
    while (wait(nullptr) > 0) {
    }
    // Results arrive in the order in which the matches finish, which changes from run to run.
    // Sorted, the same checksums print the same line, so two runs can be compared as text.
    std::ranges::sort(all, {}, &Outcome::checksum);
    Print("arena", GameInfo::Arena, all);
    Print("bridge", GameInfo::Bridge, all);
    return 0;
}
