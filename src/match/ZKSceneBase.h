#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Object.h"

/// Controller of a scene, on its object "SceneRoot": the app root's current scene. Opens the screen's interface and
/// shows frame rate and memory to developers.
class ZKSceneBase : public engine::Component {
public:
    static constexpr int FPS_VARIFY_COUNT = 20;
    static constexpr const char* GAMEOBJECTNAME_SCENEROOT = "SceneRoot";
    static constexpr const char* GAMEOBJECTNAME_CAMERAMANAGER = "CameraManager";
    static constexpr const char* GAMEOBJECTNAME_LIGHTMANAGER = "LightManager";
    static constexpr const char* GAMEOBJECTNAME_UISCREENSPACE = "UIScreenSpace";
    static constexpr char UIEVENT_TYPE_SEPARATOR = ':';
    static constexpr char UIEVENT_PARAMETER_SEPARATOR = '^';

    void Loaded() override;

    virtual bool Initialize();  // false before `started`
    virtual void UpdateLate() {}
    virtual void InitializeBaseGameObject();
    virtual void OnUIEvent(const std::string&, const std::vector<std::string>&) {}  // name, parameters

    void RegisterUIEvent(std::string_view event);            // "Shop:12^A"
    void CallGUIScreenSpacePrefab(const std::string& path);  // opens an interface, as high as the screen's shape asks
    engine::Object* LoadPrefabFromFile(const std::string& path);  // a new instance, or null
    static float DesignHeight(float aspect, float own);           // of an interface on a screen of that shape

    void InitializeFPS();
    void UpdateFPS();  // every frame
    void DrawFPS();
    void DrawMem();

    engine::Ref<engine::Object> object_CameraManager, object_LightManager, object_UIScreenSpace;
    bool started = false, initialized = false;
    float currFPS = 0;
    float FPSMin = 0, FPSMax = 0;  // from `startCountFPSTime` on
    float startCountFPSTime = 0;
    bool firstUpdate = true;
    std::array<float, FPS_VARIFY_COUNT> contPreviousFPS{};
    int lastChangedIndex = 0;  // the oldest
    float averageFPS = 0;
    engine::Rect rect_FPSLabel, rectMem;  // pixels
};
