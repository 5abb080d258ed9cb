#pragma once

#include <memory>
#include <string>
#include <vector>

#include "map/FOWSystem.h"

namespace engine {
class MeshData;
}

/// Lays the fog over the minimap.
class MinimapFog : public engine::Component {
public:
    void FirstShown() override;
    void Frame() override;

    /// A flat grid around the origin.
    static std::shared_ptr<engine::MeshData> CreatePlaneMesh(const std::string& name, int widthSegments,
                                                             int heightSegments, int width, int height, bool vertical);

    std::vector<engine::Vector2> cuv;  // of the four corners: the part of the fog that shows
};

/// Hands the fog to the surface that it sits on.
class FogAnalystic : public engine::Component {
public:
    void FirstShown() override { object->SetPosition(fogPos); }
    void Frame() override;

    engine::Vector3 fogPos;
    int type = 0;
};

/// Whether Blue sees the place where an object stands.
class FOWRenderers : public engine::Component {
public:
    bool isVisible() const { return mIsVisible; }
    void Rebuild() { mUpdate = true; }
    void LateUpdateStep(float timeDelta);

    bool mIsVisible = true, mUpdate = true;
};

/// Something of the scene that sees.
class FOWRevealer : public engine::Component {
public:
    void Loaded() override { mRevealer = FOWSystem::CreateRevealer(this); }
    void Hidden() override { mRevealer->isActive = false; }
    void Destroyed() override;
    void LateUpdateStep(float timeDelta);

    engine::Vector2 range;  // inner and outer
    FOWSystem::LOSChecks lineOfSightCheck = FOWSystem::LOSChecks::None;
    bool isActive = true;
    FOWSystem::RevealerRef mRevealer;
};

void RegisterFogViews();
