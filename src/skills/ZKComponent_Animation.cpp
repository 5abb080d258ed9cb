/*
 * Controls how a unit's model looks and moves: outlines, visibility, borrowed looks, light and
 * clips. `Initialize` must come first, because it wraps the renderers in the list that the other
 * methods walk. Each part holds one state at a time, and a change of state passes through `Reset`.
 * Borrowed looks are kept apart from that state in a pile whose last entry shows. A flinch is a
 * coroutine that writes light and lean frame by frame and puts both back at its end.
 */
#include "skills/ZKComponent_Animation.h"

#include <algorithm>

#include "data/GameTerms.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Clips.h"
#include "sim/ZKUnitEntity.h"

using RenderObject = ZKComponent_Animation::RenderObject;

// RenderObject -------------------------------------------------------------------------------------------------------

static constexpr const char* OutlinedLook = "Outlined/Silhouetted Diffuse";
static constexpr engine::Color Green{0, 1, 0, 1}, Warm{1, 0.97f, 0.55f, 1};

static void SetOutline(const RenderObject& of, engine::Color color, float width) {
    for (const auto& material : of.renderer->materials) {
        if (!material) continue;
        // A dressed part keeps its borrowed look and only has the outline's values stored in its
        // materials.
        if (!of.isDressed) material->SetLook(OutlinedLook);
        material->colors["_OutlineColor"] = color;
        material->numbers["_Outline"] = width;
    }
}

void RenderObject::Init() {
    if (!renderer || isAlpha) return;
    // The colour is read before `Light` ever changes it, since it is the base from which every
    // later brightness is reckoned.
    paint = renderer->FirstMaterial()->GetColor("_Color");
    SetOutline(*this, edge, edgeWidth);
}

static void Mark(RenderObject& figure, RenderObject::State state, engine::Color color, float width) {
    if (!figure.renderer || figure.state == state) return;
    // Going through `Reset` first shows a hidden part again. This holds for alpha parts too, which
    // then stay in the normal state because they take no outline.
    figure.Reset();
    if (figure.isAlpha) return;
    SetOutline(figure, color, width);
    figure.state = state;
}

void RenderObject::Transparent() {
    Mark(*this, State::transparent, Green, outline);
}

void RenderObject::Selected() {
    Mark(*this, State::selected, Warm, outlineSelect);
}

void RenderObject::Invisible() {
    if (!renderer || state == State::invisible) return;
    // This puts the usual outline back before hiding, since leaving the invisible state only
    // switches the renderer on.
    Reset();
    renderer->SetEnabled(false);
    state = State::invisible;
}

void RenderObject::Reset() {
    if (!renderer || state == State::normal) return;
    if (state == State::invisible)
        renderer->SetEnabled(true);
    else
        SetOutline(*this, edge, edgeWidth);
    state = State::normal;
}

void RenderObject::Dress(const std::string& look, float opacity) {
    if (!renderer || isAlpha) return;
    isDressed = !look.empty();
    for (const auto& material : renderer->materials) {
        if (!material) continue;
        // An empty look brings the outlined one back. Only the opacity of the colour is replaced,
        // so a brightness set by `Light` survives.
        material->SetLook(isDressed ? look : OutlinedLook);
        engine::Color color = material->GetColor("_Color");
        color.a = opacity;
        material->colors["_Color"] = color;
    }
}

// The strength is applied to the remembered paint, not to the present colour, so repeated calls do
// not add up: 0.5 at strength 1.8 gives 0.9 every time. The opacity stays as `Dress` left it.
void RenderObject::Light(float strength) {
    if (!renderer || isAlpha) return;
    for (const auto& material : renderer->materials)
        if (material)
            material->colors["_Color"] = {paint.r * strength, paint.g * strength, paint.b * strength,
                                          material->GetColor("_Color").a};
}

// ZKComponent_Animation ----------------------------------------------------------------------------------------------

/// Parents before their children. The parts of one skin share its material and show with it: it stands for them.
static std::vector<engine::Renderer*> RenderersOf(engine::Object* model) {
    std::vector<engine::Renderer*> found;
    const auto isPartOfSkin = [&](const engine::Renderer& part) {
        return !part.materials.empty() && std::ranges::any_of(found, [&](const engine::Renderer* other) {
            return !other->materials.empty() && other->materials[0] == part.materials[0];
        });
    };
    std::vector<engine::Object*> objects{model};
    // The list grows while it is walked, hence the index: an iterator would not survive
    // `push_back`.
    for (size_t i = 0; i < objects.size(); ++i) {
        for (engine::Object* child : objects[i]->Children())
            objects.push_back(child);
        auto* renderer = objects[i]->Get<engine::Renderer>();
        if (renderer && !isPartOfSkin(*renderer)) found.push_back(renderer);
    }
    return found;
}

// Parts whose look has one of these words count as alpha: they get no outline, borrowed look or
// light, but can still be hidden.
static bool KeepsItsLook(std::string_view look) {
    const auto has = [&](std::string_view word) { return look.find(word) != std::string_view::npos; };
    return has("Additive") || has("Alpha") || has("Transparent");
}

static int LayerOf(std::string_view clip) {
    // This test comes first, so a clip that starts with "Attack" goes to the blow layer even if
    // "Skill" follows. "Skill1" gets 2 and "Idle" 0.
    if (clip.starts_with("Attack")) return clip == "Attack_Stance" ? 0 : ZKComponent_Animation::BlowLayer;
    const auto has = [&](std::string_view word) { return clip.find(word) != std::string_view::npos; };
    return has("Skill") || has("Special") ? 2 : 0;
}

bool ZKComponent_Animation::Initialize() {
    renderObjectList.clear();
    for (engine::Renderer* renderer : RenderersOf(object)) {
        RenderObject& added = renderObjectList.emplace_back();
        added.renderer = renderer;
        // The look must be read before `Init`, which replaces it with the outlined one unless the
        // part is alpha.
        added.shaderName = renderer->FirstMaterial()->look;
        added.isAlpha = KeepsItsLook(added.shaderName);
        added.Init();
    }
    if (!animationObject) animationObject = object;
    if (!selfAnimation) selfAnimation = Get<engine::Clips>();
    if (selfAnimation)
        for (engine::ClipState& state : selfAnimation->States())
            state.layer = LayerOf(state.Name());
    return true;
}

void ZKComponent_Animation::PlayAnimation(std::string_view clip, float speed) {
    if (!selfAnimation) return engine::Log::Debug("{0} has no clips", object->name);
    engine::ClipState* state = selfAnimation->State(clip);
    // An unknown clip ends here, so the linked animations are not told of it either.
    if (!state) return;
    state->speed = speed;
    if (clip == "Die") {
        selfAnimation->Stop();
    } else if (clip == "Run") {
        // A run already under way is not stopped, so repeated calls do not start it afresh.
        if (!selfAnimation->Playing(clip)) selfAnimation->Stop();
        state->weight = 1;
    } else if (clip == "Win") {
        selfAnimation->Stop();
        // The higher layer lets "Win" play over "Idle", which is started beneath it on its own
        // layer.
        state->layer = 5;
        selfAnimation->CrossFade("Idle");
    }
    selfAnimation->CrossFade(clip);
    for (size_t i = 0; i < linkedAnimation.size(); ++i)
        linkedAnimation[i](clip);
}

float ZKComponent_Animation::ClipLength(std::string_view clip) const {
    return selfAnimation ? selfAnimation->Length(clip) : 0;
}

void ZKComponent_Animation::SetTransparent() {
    std::ranges::for_each(renderObjectList, &RenderObject::Transparent);
}
void ZKComponent_Animation::SetSeleted() {
    std::ranges::for_each(renderObjectList, &RenderObject::Selected);
}
void ZKComponent_Animation::SetInvisible() {
    std::ranges::for_each(renderObjectList, &RenderObject::Invisible);
}
void ZKComponent_Animation::ResetRenderState() {
    std::ranges::for_each(renderObjectList, &RenderObject::Reset);
}

// A share of 0.1 or more gives full strength. 0.07 gives 0.7, and 0.02 would give 0.2 but is
// raised to 0.4, so that small hits still show. Hidden units and those out of the camera's view
// are passed over.
void ZKComponent_Animation::Flinch(const ZKUnitEntity* shooter, float share) {
    constexpr float full = 0.1f, least = 0.4f;
    if (!unitEntity || !object->Shown() || !unitEntity->isUIVisible || !unitEntity->VisibleToCamera()) return;
    const engine::Vector3 way = shooter ? unitEntity->Position() - shooter->Position() : engine::Vector3{};
    // The old flinch must end first, or two coroutines would write the same rotation and light.
    flinch.Stop();
    flinch = engine::Start(this, PlayFlinch(way, engine::Clamp(share / full, least, 1.0f)));
}

engine::Task ZKComponent_Animation::PlayFlinch(engine::Vector3 way, float strength) {
    constexpr float flash = 0.12f, back = 0.05f, lean = 0.3f;  // seconds
    constexpr float brightness = 0.8f, degrees = 14;
    // The axis lies flat and at right angles to the blow: a push along (0, 0, 1) leans about (1,
    // 0, 0).
    const engine::Vector3 axis = engine::Vector3{way.z, 0, -way.x}.Normalized();
    const bool isFigure = !unitEntity->IsStructure();
    const engine::Quaternion before = animationObject->LocalRotation();  // it may still lean from the last hit
    for (float time = 0; time < lean; time += engine::Clock::FrameTime()) {
        // The flash fades evenly and is gone after 0.12 seconds, while the lean falls with the
        // square: at 0.15 seconds half the time is left, so at full strength 14 * 0.25 = 3.5
        // degrees remain.
        const float light = std::max(1 - time / flash, 0.0f), left = 1 - time / lean;
        for (RenderObject& part : renderObjectList)
            part.Light(1 + brightness * strength * light);
        // The axis is brought from the world into the unit's own frame anew each time, since the
        // unit may turn while it leans.
        const engine::Vector3 own = unitEntity->object->Rotation().Inverse() * axis;
        const auto leaning = engine::Quaternion::About(own, degrees * strength * left * left);
        if (isFigure) animationObject->SetLocalRotation(engine::Slerp(before, leaning, std::min(time / back, 1.0f)));
        co_await engine::NextFrame{};
    }
    // The last round still leaves a small lean, because the loop ends without writing the final
    // zero.
    EndFlinch();
}

void ZKComponent_Animation::EndFlinch() {
    for (RenderObject& part : renderObjectList)
        part.Light(1);
    // Structures never lean, and turrets stand turned.
    if (animationObject && unitEntity && !unitEntity->IsStructure()) animationObject->SetLocalRotation({});
}

void ZKComponent_Animation::ShowSide() {
    constexpr engine::Color blue{0.15f, 0.5f, 1, 1}, red{1, 0.16f, 0.12f, 1};
    for (RenderObject& part : renderObjectList) {
        part.edge = unitEntity->ForceCode() == GameTerms::Red ? red : blue;
        part.edgeWidth = outlineSide;
        // The new edge is stored for each part but drawn only on those in the normal state. A
        // selected or transparent part keeps its mark and takes the edge at its `Reset`.
        if (part.renderer && !part.isAlpha && part.state == RenderObject::State::normal)
            SetOutline(part, part.edge, part.edgeWidth);
    }
}

// The newest look covers the older ones. The id lets the caller take off exactly this one later,
// wherever it lies in the pile.
int ZKComponent_Animation::PutOnLook(std::string look, float opacity) {
    looks.push_back({++lastLook, std::move(look), opacity});
    ShowLook();
    return lastLook;
}

void ZKComponent_Animation::TakeOffLook(int id) {
    // Taking off a covered look leaves the top one showing, and an unknown id changes nothing.
    if (std::erase_if(looks, [id](const Worn& worn) { return worn.id == id; })) ShowLook();
}

void ZKComponent_Animation::ShowLook() {
    // With the pile empty, this entry's empty look and full opacity make `Dress` return each part
    // to its outlined look.
    static const Worn own{0, "", 1};
    const Worn& worn = looks.empty() ? own : looks.back();
    for (RenderObject& part : renderObjectList)
        part.Dress(worn.look, worn.opacity);
}
