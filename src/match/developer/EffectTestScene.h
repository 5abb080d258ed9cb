#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Task.h"
#include "engine/draw/Effects.h"
#include "engine/scene/Object.h"

/// Shows effects to those who make them: a tap on the ground plays the chosen one there, a drag lets it fly.
class EffectTestScene : public engine::Component {
public:
    void FirstFrame() override;
    void Frame() override;
    void DebugGui() override;

    void LoadCaching();
    void ShowEffect();
    static engine::Particles* GetParticleSystem(const engine::Object* effectTransform);  // the one to watch, or null

    std::string effectPrefab;  // the template shown last
    bool isAliveObject = false;
    std::string fps;
    std::string selectPrefab;                // the chosen template, or ""
    std::vector<std::string> effectPrefabs;  // templates to choose from
    engine::Vector3 startPos, endPos;        // on the ground: where the touch began, and where it is
    bool isTouched = false;                  // there has been a touch
    engine::Ref<engine::Particles> curPS;    // of the last effect that was tapped
    float projectileSpeed = 1;               // 1 to 20, whole

private:
    engine::Task CountFrames();
    engine::Task Tap(engine::Vector3 place);
    engine::Task Fly();
};

void RegisterEffectTestScene();
