/*
 * Ties the fog of war to the scene: hands its texture to surfaces, keeps its answer for objects
 * and tells it about those that see. Both kinds of fog surface fetch the texture anew each frame
 * through ShowFog. A revealer shares one record with the fog, made when the component loads,
 * filled in LateUpdateStep and given up in Destroyed. LateUpdateStep therefore has to run between
 * the two.
 */
#include "map/FogViews.h"

#include <algorithm>

#include "engine/draw/Mesh.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Values.h"

using engine::Vector3;

// In a scene without fog the surface keeps the texture it had. Asking each frame also picks up a
// fog that appears later.
static void ShowFog(const engine::Component& view) {
    const FOWSystem* fog = FOWSystem::Singleton();
    auto* surface = view.Get<engine::Renderer>();
    if (fog && surface) surface->FirstMaterial()->texture = fog->texture0();
}

// MinimapFog

void MinimapFog::FirstShown() {
    auto* mesh = Get<engine::Mesh>();
    if (!mesh) return;
    mesh->data = CreatePlaneMesh("minimapmesh", 1, 1, 10, 10, false);
    // Takes no more corners than either side holds: with two given, points 2 and 3 keep their
    // plain coordinates.
    std::copy_n(cuv.begin(), std::min(cuv.size(), mesh->data->uv.size()), mesh->data->uv.begin());
    mesh->data->Changed();
}

void MinimapFog::Frame() {
    ShowFog(*this);
}

std::shared_ptr<engine::MeshData> MinimapFog::CreatePlaneMesh(const std::string& name, int widthSegments,
                                                              int heightSegments, int width, int height,
                                                              bool vertical) {
    constexpr int most = 254;
    const int columns = std::clamp(widthSegments, 1, most), rows = std::clamp(heightSegments, 1, most);
    const int stepX = width / columns, stepZ = height / rows;
    auto mesh = std::make_shared<engine::MeshData>();
    mesh->name = name;
    for (int r = 0; r <= rows; ++r)
        for (int c = 0; c <= columns; ++c) {
            // Centred on the origin: 10 wide in one column puts the points at x = -5 and 5.
            const float x = static_cast<float>(c * stepX) - static_cast<float>(width) * 0.5f;
            const float z = static_cast<float>(r * stepZ) - static_cast<float>(height) * 0.5f;
            mesh->points.push_back(vertical ? Vector3{x, z, 0} : Vector3{x, 0, z});
            mesh->uv.push_back({static_cast<float>(c) / static_cast<float>(columns),
                                static_cast<float>(r) / static_cast<float>(rows)});
        }
    mesh->colors.assign(mesh->points.size(), {0, 0, 0, 0});
    for (int r = 0; r < rows; ++r)
        for (int c = 0; c < columns; ++c) {
            // With one column and one row, a = 0 and b = 2, which gives the triangles 0, 2, 1 and
            // 2, 3, 1, wound the same way.
            const int a = r * (columns + 1) + c, b = a + columns + 1;
            mesh->triangles.insert(mesh->triangles.end(), {a, b, a + 1, b, b + 1, a + 1});
        }
    mesh->ComputeNormals();
    return mesh;
}

// FogAnalystic

void FogAnalystic::Frame() {
    ShowFog(*this);
}

// FOWRenderers

void FOWRenderers::LateUpdateStep(float) {
    // Without fog the last answer stays; it begins as true, so objects there count as seen.
    if (const FOWSystem* fog = FOWSystem::Singleton()) mIsVisible = fog->IsVisible(0, object->Position());
    mUpdate = false;
}

// FOWRevealer

void FOWRevealer::Destroyed() {
    FOWSystem::DeleteRevealer(mRevealer, this);
    mRevealer.reset();
}

void FOWRevealer::LateUpdateStep(float) {
    // Passed on before the early return, or the fog would not learn that this one is switched off.
    mRevealer->isActive = isActive;
    // Kept cells hold for OnlyOnce alone. Moving does not clear them, so that check suits what
    // stands still; switching off and on again makes the fog find them anew.
    if (!isActive || lineOfSightCheck != FOWSystem::LOSChecks::OnlyOnce) mRevealer->cachedBuffer.clear();
    if (!isActive) return;
    mRevealer->pos = object->Position();
    mRevealer->inner = range.x;
    mRevealer->outer = range.y;
    mRevealer->los = lineOfSightCheck;
}

// --------------------------------------------------------------------------------------------------------------------

template <>
struct engine::EnumNames<FOWSystem::LOSChecks> {
    using Check = FOWSystem::LOSChecks;
    static constexpr std::pair<std::string_view, Check> all[] = {{"None", Check::None},
                                                                 {"OnlyOnce", Check::OnlyOnce},
                                                                 {"EveryUpdate", Check::EveryUpdate},
                                                                 {"Fast", Check::Fast}};
};

void RegisterFogViews() {
    engine::Describe<FOWRevealer>("FOWRevealer")
        .Fields<&FOWRevealer::range, &FOWRevealer::lineOfSightCheck, &FOWRevealer::isActive>();
    engine::Describe<FOWRenderers>("FOWRenderers");
    engine::Describe<MinimapFog>("MinimapFog").Fields<&MinimapFog::cuv>();
    engine::Describe<FogAnalystic>("FogAnalystic").Fields<&FogAnalystic::fogPos, &FogAnalystic::type>();
}
