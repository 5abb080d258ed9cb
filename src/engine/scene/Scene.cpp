/*
 * Brings in scenes by name, beside the running ones or in their place. `LoadScene` and `AddScene`
 * only note the wish in `changes`; the methods of `SceneChanges` carry it out at their points in
 * the frame. An added scene is built in portions by `Arrive`, in the order of asking, and reported
 * and removed by `Finish`. A scene to load alone is built in one go by `Change`, which first ends
 * the loads that belong to the old scenes.
 */
#include "engine/scene/Scene.h"

#include <algorithm>
#include <chrono>

#include "engine/base/Log.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Skin.h"
#include "engine/scene/App.h"
#include "engine/scene/Clips.h"
#include "engine/scene/ContentFile.h"
#include "engine/scene/Resources.h"
#include "engine/scene/SceneChanges.h"
#include "engine/scene/Stages.h"
#include "engine/scene/Template.h"

namespace engine {

namespace {

// How much of a frame goes to a scene that is read beside the running ones. Nobody waits for headless frames: there it
// is the same every time.
constexpr std::chrono::milliseconds ReadingAFrame(8);
// The clock is read only before every 50th step, so a portion can run over its time by the steps
// in between.
constexpr int StepsAtOnce = 50, StepsAFrame = 500;

struct Arrival {
    std::string name;
    std::shared_ptr<SceneLoad> load;
    std::unique_ptr<TemplateBuilder> builder;
    bool complete = false;
    bool old = false;  // asked for before the scene change that is due: goes with the old scene
};

// Old arrivals stand before the others: `LoadScene` marks all that are there, and `AddScene`
// appends.
struct Changes {
    std::string requested{};          // the scene to load alone; empty: none
    std::vector<Arrival> arrivals{};  // in the order in which they were asked for
};

Single<Changes> changes;

std::string ScenePath(const std::string& name) {
    return "Scenes/" + name;
}

bool SceneExists(const std::string& name) {
    const bool exists = Resources::Has(ScenePath(name), {"xml"});
    if (!exists) Log::Error("There is no scene {0}", name);
    return exists;
}

/// Reads on; false when the scene is not complete yet.
bool ReadOn(Arrival& arrival) {
    if (!arrival.builder) {
        auto file = ContentFile::Load(ScenePath(arrival.name));
        // A file that cannot be loaded counts as complete too, so that it does not hold up the
        // arrivals behind it and `Finish` reports it.
        arrival.load->failed = arrival.complete = !file;
        if (!file) return true;
        Scene* scene = Stages::OpenScene(arrival.name, false);
        arrival.builder = std::make_unique<TemplateBuilder>(file, nullptr, scene);
    }
    const bool isHeadless = App::Current()->Headless();
    const auto begun = std::chrono::steady_clock::now();
    for (int step = 1; !isHeadless || step <= StepsAFrame; ++step) {
        if (step % StepsAtOnce == 0 && !isHeadless && std::chrono::steady_clock::now() - begun > ReadingAFrame) break;
        if (arrival.builder->Step()) continue;
        arrival.complete = true;
        Stages::Complete(arrival.builder->outermost);
        return true;
    }
    // Stops short of 1, which `Finish` sets at the end.
    arrival.load->progress = arrival.builder->Progress() * 0.95f;
    return false;
}

}  // namespace

void LoadScene(const std::string& name) {
    if (!SceneExists(name)) return;
    // A later request marks again: after `LoadScene` A, `AddScene` B, `LoadScene` C, the load of B
    // goes with the old scene.
    changes->requested = name;
    for (Arrival& arrival : changes->arrivals)
        arrival.old = true;
}

std::shared_ptr<SceneLoad> AddScene(const std::string& name) {
    auto load = std::make_shared<SceneLoad>();
    if (SceneExists(name))
        changes->arrivals.push_back({.name = name, .load = load, .builder = nullptr});
    else
        load->failed = true, load->Finish();
    return load;
}

void SceneChanges::Arrive() {
    if (!changes.Made()) return;
    for (size_t i = 0; i < changes->arrivals.size(); ++i) {
        Arrival& arrival = changes->arrivals[i];
        if (!changes->requested.empty() && !arrival.old) return;  // it joins the scene that comes
        // An unfinished scene ends the call, so only one is under construction at a time.
        if (!arrival.complete && !ReadOn(arrival)) return;
    }
}

void SceneChanges::Finish() {
    if (!changes.Made()) return;
    for (size_t i = 0; i < changes->arrivals.size(); ++i) {
        if (!changes->arrivals[i].complete) continue;
        auto load = changes->arrivals[i].load;
        // The load was copied out because erasing destroys the arrival. `i--` makes the loop look
        // at the same place again; at 0 it wraps, and `++i` brings it back to 0.
        changes->arrivals.erase(changes->arrivals.begin() + static_cast<ptrdiff_t>(i--));
        if (!load->failed) load->progress = 1;
        load->Finish();
    }
}

void SceneChanges::Change() {
    if (!changes.Made() || changes->requested.empty()) return;
    const std::string name = std::exchange(changes->requested, {});
    // Loaded before anything is closed: if it fails, the old scenes run on.
    auto file = ContentFile::Load(ScenePath(name));
    if (!file) return;

    std::vector<Arrival> arrivals = std::exchange(changes->arrivals, {});
    auto staying =
        std::stable_partition(arrivals.begin(), arrivals.end(), [](const Arrival& arrival) { return arrival.old; });
    // Those that stay have no scene opened yet, since `Arrive` stops in front of them while a
    // request is due; `CloseScenes` therefore takes nothing of theirs.
    changes->arrivals.assign(std::make_move_iterator(staying), std::make_move_iterator(arrivals.end()));
    Stages::CloseScenes();
    for (auto arrival = arrivals.begin(); arrival != staying; ++arrival) {
        arrival->load->failed = true;
        arrival->load->Finish();
    }

    TemplateBuilder builder(file, nullptr, Stages::OpenScene(name, true));
    while (builder.Step()) {
    }
    Stages::Complete(builder.outermost);
}

void DropUnusedResources() {
    DropTemplateFiles();
    DropUnusedClips();
    DropUnusedSkins();
    Atlas::Drop();
}

}  // namespace engine
