#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/scene/Object.h"

class FOWRevealer;
namespace engine {
class Texture;
}

/// The fog of war of a battlefield: what Blue and what Red see of it, on a square grid of cells, judged anew in every
/// third of a second of match time. Cell (x, y) is element y x `textureSize` + x; rows run along z.
class FOWSystem : public engine::Component {
public:
    static constexpr int Order = -100;  // sees walls before a match begins to use it

    enum RevealForce : int { Blue = 1, Red = 2, NotUsed = 4 };  // bits
    enum class RenderState { OnlyDisplay, Normal };
    enum class LOSChecks { None, OnlyOnce, EveryUpdate, Fast };
    enum class State { Blending, NeedUpdate, UpdateTexture0, UpdateTexture1 };

    /// Cells beside each other in a row, the last one excluded.
    struct Run {
        int16_t y, begin, end;
    };

    /// Something that sees. Shared by the fog and whoever moves it.
    struct Revealer {
        bool isActive = false;
        int force = 0;  // `RevealForce`: whose views it lights
        RenderState renderState = RenderState::OnlyDisplay;
        LOSChecks los = LOSChecks::None;
        engine::Vector3 pos;
        float inner = 0;                // cells between its own and the beginning of its sight lines
        float outer = 0;                // how far it sees, world units
        std::vector<Run> cachedBuffer;  // of `OnlyOnce`: the cells that it sees; empty: not known yet
    };
    using RevealerRef = std::shared_ptr<Revealer>;

    static FOWSystem* Singleton() { return *instance; }  // null in a scene without fog

    static RevealerRef CreateRevealer(const FOWRevealer* placed = nullptr);
    static void DeleteRevealer(const RevealerRef& revealer, const FOWRevealer* placed = nullptr);
    void IsVisible(engine::Vector3 position, bool& toBlue, bool& toRed) const;
    bool IsVisible(int view, engine::Vector3 position) const;  // 0 Blue, 1 Red

    void SetMyTeam();  // shows what the local player's team sees
    void LateUpdateStep(float timeDelta);
    const std::shared_ptr<engine::Texture>& texture0() const { return mTexture0; }
    float blendFactor() const { return mBlendFactor; }

    void Loaded() override { *instance = this; }
    void FirstFrame() override;
    virtual void CreateGrid();

    int worldSizeX = 256;          // world units along x, and along z
    int worldSizeY = 256;          // how deep the battlefield is
    int textureSize = 128;         // cells a side
    float updateFrequency = 0.1f;  // least seconds between two judgements
    engine::Vector2 heightRange{0, 10};
    std::vector<std::string> raycastMask;  // layers whose colliders hide what is behind them; none: all
    float raycastRadius = 0;
    bool forceShowAll = false;

    int showForce = 0;                   // the view that is displayed: 0 Blue, 1 Red
    std::vector<uint8_t> mHeights;       // above 0: no sight through here
    engine::Vector3 mOrigin, mSize;      // of cell (0, 0); z of the size: half the battlefield's depth, in cells
    using View = std::vector<uint32_t>;  // colours; what is seen has red in it
    std::array<View, 2> mBuffer0;        // as judged
    std::array<View, 2> mBuffer2;        // smooth; only the displayed one is kept up to date
    std::shared_ptr<engine::Texture> mTexture0;
    float mBlendFactor = 0;
    float mNextUpdate = 0;  // match time
    int mScreenHeight = 0;
    State mState = State::Blending;

    // Of all fogs: those that reveal, and those that join or leave at the next judgement.
    static inline engine::Single<std::vector<RevealerRef>> mRevealers, mAdded, mRemoved;

private:
    struct Area;
    void UpdateBuffer(int view);
    void UpdateTexture();
    void Smooth(int view);
    void Reveal(Revealer& revealer, View& view);
    const std::vector<Run>& SeenFrom(const Area& area, float inner);
    Area AreaOf(const Revealer& revealer) const;
    bool Sees(const Area& area, float inner, int x, int y) const;
    bool IsLineClear(int x, int y, int endX, int endY) const;
    size_t CellOf(engine::Vector3 position) const;
    float CellsPerUnit() const { return static_cast<float>(textureSize) / static_cast<float>(worldSizeX); }

    /// What was seen from a cell, as far as somebody sees: units pass the same ones again and again, and walls stay.
    struct Place {
        int x, y, squaredRadius;
        float inner;

        bool operator==(const Place&) const = default;
    };
    struct PlaceHash {
        size_t operator()(const Place& place) const;
    };
    std::unordered_map<Place, std::vector<Run>, PlaceHash> known;

    static inline engine::Single<engine::Ref<FOWSystem>> instance;
};

void RegisterFOWSystem();
