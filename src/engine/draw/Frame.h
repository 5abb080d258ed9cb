#pragma once

#include <memory>
#include <vector>

#include "engine/draw/Camera.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/WorldList.h"

namespace engine {

/// One frame as plain data: what the cameras see and in which order it comes to the screen. Filling it costs no call to
/// the graphics card.
class Frame {
public:
    /// What one camera sees, and in which light.
    struct Sight {
        WorldList list;
        Clear clear = Clear::Color;
        Color background;
        bool grey = false;
        bool ground = false;  // at height 0: it keeps light from what is near it
        Vector3 toLight;
        Color light, ambient;
        int width = 0, height = 0;  // in pixels
        float line = 1;             // pixels of a thin outline, as thick in small views as elsewhere
    };
    /// An interface, or the panels that stand in the world.
    struct Layer {
        DrawList list;
        Matrix toScreen;
        std::vector<int> sights;  // one for each command: of a view or an effect, else -1
    };
    struct Step {
        enum Kind { World, Flat } kind;
        int index;  // of a sight or a layer
    };

    void Fill(int width, int height);

    int width = 0, height = 0;
    std::vector<Step> steps;
    const Sight& SightAt(int index) const { return *sights[static_cast<size_t>(index)]; }
    const Layer& LayerAt(int index) const { return *layers[static_cast<size_t>(index)]; }
    Color fade;  // over everything

    /// Drawn over everything else: pieces in pixels from the bottom left, for developers. Whoever fills it empties it
    /// first.
    static DrawList& OnTop();

private:
    void FindWorld(const std::vector<const Object*>& interfaces);
    void AddWorld(const Camera& camera);
    void AddInterface(const Camera* camera);  // the first one draws all of it; null without one
    void AddOnTop();
    float Aspect() const;
    Matrix Lens(const Camera& camera) const;
    int TakeSight(const Camera& camera, int sightWidth, int sightHeight);
    void Collect(const Camera& camera, WorldList& into) const;
    int TakeLayer(const Matrix& toScreen);
    void FillLayer(int index, const Camera* camera);

    std::vector<std::unique_ptr<Sight>> sights;  // kept, with their memory, for the next frame
    std::vector<std::unique_ptr<Layer>> layers;
    int usedSights = 0, usedLayers = 0;
    std::vector<Renderer*> world, loose;  // what no interface holds
};

}  // namespace engine
