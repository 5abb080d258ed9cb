#pragma once

#include <vector>

#include "engine/draw/Renderer.h"

namespace engine {

/// A band through points.
class Line : public Renderer {
public:
    std::vector<Vector3> points;
    bool world = true;  // points are in the world, not in the parent's space
    float startWidth = 0.1f, endWidth = 0.1f;
    Color startColor, endColor;
    void Collect(WorldList& into) override;
};

void DrawDebugLine(Vector3 from, Vector3 to, Color color);  // for one frame
void DrawDebugBox(const Bounds& box, Color color);

}  // namespace engine
