/*
 * Gives a scene its common services: it becomes the manager's current scene, finds child objects
 * by name, cuts interface events into a name and parameters, opens the screen's interface and
 * measures the frame rate. CallGUIScreenSpacePrefab has to run before InitializeBaseGameObject if
 * its interface is to be found, since it gives the object the name that is looked for.
 * InitializeFPS sets when the extremes begin to count, UpdateFPS refreshes the numbers and
 * rectangles, and the two Draw methods rely on what it left.
 */
#include "match/ZKSceneBase.h"

#include <algorithm>
#include <numeric>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/interface/DebugGui.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "match/ZKGameManager.h"

void ZKSceneBase::Loaded() {
    ZKGameManager::Singleton()->currScene = this;
}

bool ZKSceneBase::Initialize() {
    // Can be asked repeatedly: the answer is false until `started` is set, and the next call after
    // that marks the scene initialized.
    if (started) initialized = true;
    return started;
}

void ZKSceneBase::InitializeBaseGameObject() {
    auto find = [this](const char* name) {
        engine::Object* found = object->Find(name);
        if (!found) engine::Log::Debug("Can't find SceneRoot's child GameObject : {0}", name);
        return found;
    };
    object_CameraManager = find(GAMEOBJECTNAME_CAMERAMANAGER);
    object_LightManager = find(GAMEOBJECTNAME_LIGHTMANAGER);
    object_UIScreenSpace = find(GAMEOBJECTNAME_UISCREENSPACE);
}

void ZKSceneBase::RegisterUIEvent(std::string_view event) {
    const size_t colon = event.find(UIEVENT_TYPE_SEPARATOR);
    const std::string name(event.substr(0, colon));
    // "Shop" has no parameters, while "Shop:" has one empty one, because the last piece is added
    // whatever its length. "Shop:12^A" gives "12" and "A".
    if (colon == event.npos) return OnUIEvent(name, {});
    std::vector<std::string> parameters;
    std::string_view rest = event.substr(colon + 1);
    for (size_t end; (end = rest.find(UIEVENT_PARAMETER_SEPARATOR)) != rest.npos; rest.remove_prefix(end + 1))
        parameters.emplace_back(rest.substr(0, end));
    parameters.emplace_back(rest);
    OnUIEvent(name, parameters);
}

// Interface ----------------------------------------------------------------------------------------------------------

float ZKSceneBase::DesignHeight(float aspect, float own) {
    // The limits lie a little above 3:2 (1.5) and 16:10 (1.6), so that rounding does not push
    // those screens into the next class. 5:3 gets 680, and 16:9, about 1.78, keeps the layout's
    // own height.
    if (aspect < 1.51f) return 760;
    if (aspect < 1.61f) return 710;
    return aspect < 1.7f ? 680 : own;
}

namespace {

/// Gives an interface the height that the shape of the screen asks for, anew whenever the window has changed.
struct InterfaceHeight : engine::Component {
    static constexpr int Order = -100;  // before anybody measures

    void Frame() override {
        const engine::App* app = engine::App::Current();
        const float height =
            ZKSceneBase::DesignHeight(static_cast<float>(app->Width()) / static_cast<float>(app->Height()), own);
        if (auto* root = Get<engine::Root>(); root->DesignHeight() != height) root->SetHeight(height);
    }

    float own = 0;  // of the layout
};

}  // namespace

void ZKSceneBase::CallGUIScreenSpacePrefab(const std::string& path) {
    engine::Object* screen = LoadPrefabFromFile(path);
    if (!screen) return engine::Log::Debug("Can't load prefab object! {0}", path);
    screen->SetParent(object, false);
    screen->name = GAMEOBJECTNAME_UISCREENSPACE;
    const auto* root = screen->Get<engine::Root>();
    if (!root) return;
    auto* height = screen->Add<InterfaceHeight>();
    // Read before the first Frame, which may overwrite the root's height; afterwards the layout's
    // own value could not be had from it.
    height->own = root->DesignHeight();
    height->Frame();
}

engine::Object* ZKSceneBase::LoadPrefabFromFile(const std::string& path) {
    return engine::Instantiate(path);
}

// Frame rate and memory ----------------------------------------------------------------------------------------------

void ZKSceneBase::InitializeFPS() {
    firstUpdate = true;
    // The first ten seconds stay out of the lowest and highest rate.
    startCountFPSTime = engine::Clock::Time() + 10;
}

void ZKSceneBase::UpdateFPS() {
    const auto left = static_cast<float>(engine::App::Current()->Width() / 2 + 70);
    rect_FPSLabel = {left, 0, 150, 20};
    rectMem = {left, 20, 300, 20};
    const float frameTime = engine::Clock::FrameTime();
    currFPS = frameTime > 0 ? 1 / frameTime : 0;
    if (engine::Clock::Time() >= startCountFPSTime) {
        // The first counted frame sets both; starting from zero, the minimum would stay there.
        FPSMin = firstUpdate ? currFPS : std::min(FPSMin, currFPS);
        FPSMax = firstUpdate ? currFPS : std::max(FPSMax, currFPS);
        firstUpdate = false;
    }
    // A ring of the last 20 rates. Unfilled slots are zero, so after five frames at 60 the average
    // reads 300 / 20 = 15.
    contPreviousFPS[lastChangedIndex] = currFPS;
    lastChangedIndex = (lastChangedIndex + 1) % FPS_VARIFY_COUNT;
    averageFPS = std::accumulate(contPreviousFPS.begin(), contPreviousFPS.end(), 0.0f) / FPS_VARIFY_COUNT;
}

void ZKSceneBase::DrawFPS() {
    engine::gui::Label(rect_FPSLabel, engine::Format("FPS : {0:00.0} AVG : {1:00.0}", currFPS, averageFPS));
}
void ZKSceneBase::DrawMem() {
    const double megabytes = static_cast<double>(engine::App::MemoryInUse()) * 0.000001;
    engine::gui::Label(rectMem, engine::Format("Mem : {0:0.#}M ", megabytes));
}
