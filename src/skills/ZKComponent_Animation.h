#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Task.h"
#include "sim/ZKComponentBase.h"

namespace engine {
class Clips;
class Renderer;
}  // namespace engine

/// Plays the clips of a unit's model and changes how it looks. Presentation only.
class ZKComponent_Animation : public ZKComponentBase {
public:
    using PlayLinkedAnimation = std::function<void(std::string_view clip)>;

    static constexpr int BlowLayer = 1;  // of attack clips, above stances and walks, below skills
    static constexpr float outline = 0.00075f, outlineSide = 0.0018f, outlineSelect = 0.003f;

    /// One renderer of the model.
    struct RenderObject {
        enum class State { normal, transparent, invisible, selected };

        void Init();
        void Transparent();
        void Selected();
        void Invisible();
        void Reset();
        void Dress(const std::string& look, float opacity);  // an empty look is the model's own
        void Light(float strength);                          // 1 is normal

        State state = State::normal;
        engine::Ref<engine::Renderer> renderer;
        std::string shaderName;
        engine::Color paint;
        engine::Color edge{0, 0, 0, 1};  // the outline that it has by itself
        float edgeWidth = outline;
        bool isAlpha = false;  // keeps its own look
        bool isDressed = false;
    };

    void SetType() override { type = ANIMATION; }
    bool Initialize() override;
    void Hidden() override { EndFlinch(); }

    void PlayAnimation(std::string_view clip, float speed = 1);  // nothing when the model has no such clip
    float ClipLength(std::string_view clip) const;               // seconds, the same on every client; 0 without one

    /// The unit leans away from whoever has hit it and lights up for a moment; `share` is what that cost of its life.
    void Flinch(const ZKUnitEntity* shooter, float share);

    void SetTransparent();
    void SetSeleted();
    void SetInvisible();
    void ResetRenderState();
    void ShowSide();  // an outline in the colour of its side
    void SetView(bool) {}
    int PutOnLook(std::string look, float opacity);  // over the model's own; use `BodyLook`
    void TakeOffLook(int id);

    engine::Ref<engine::Object> animationObject;  // the model
    engine::Ref<engine::Clips> selfAnimation;
    std::vector<PlayLinkedAnimation> linkedAnimation;  // whoever mirrors the clips; never removed
    std::vector<RenderObject> renderObjectList;

private:
    struct Worn {
        int id;
        std::string look;
        float opacity;
    };
    void ShowLook();
    engine::Task PlayFlinch(engine::Vector3 way, float strength);
    void EndFlinch();
    engine::TaskHandle flinch;
    std::vector<Worn> looks;  // the newest is seen
    int lastLook = 0;
};
