/*
 * Keeps one square grid of cells for each side and judges at intervals which cells its revealers
 * light. FirstFrame sizes the buffers and probes the colliders for heights, which has to come
 * before any sight line is followed. LateUpdateStep then goes round a cycle: UpdateBuffer clears
 * and relights mBuffer0 through Reveal, and UpdateTexture brings the shown side to the screen in
 * the steps after. IsVisible reads mBuffer0, while the smoothed mBuffer2 serves the picture alone,
 * so drawing doesn't change what units see.
 */
#include "map/FOWSystem.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "data/GameTerms.h"
#include "data/ZKPointInt2.h"
#include "engine/draw/Texture.h"
#include "engine/scene/App.h"
#include "engine/scene/Physics.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "sim/ZKFixedUpdator.h"

using engine::Clamp;
using engine::RoundToInt;
using engine::Vector3;

// The low byte of a cell tells whether it is seen now. UpdateBuffer clears only that byte, so the
// bytes that White has set above it stay and remember that the cell was lit once: 0xFFFFFFFF
// becomes 0xFFFFFF00, while a cell never lit is 0xFF000000.
static constexpr uint32_t White = 0xFFFFFFFF, Black = 0xFF000000, Seen = 0xFF;

/// The cells around a revealer.
struct FOWSystem::Area {
    int minX, minY, maxX, maxY;  // the last ones excluded; may reach beyond the grid
    int centerX, centerY;        // always on the grid
    int squaredRadius;

    int SquaredWay(int x, int y) const { return (x - centerX) * (x - centerX) + (y - centerY) * (y - centerY); }
    // Squares are compared to spare the root; a cell exactly at the radius is out of reach.
    bool InReach(int x, int y) const { return SquaredWay(x, y) < squaredRadius; }

    /// Calls for each cell of the square that lies on the grid.
    template <class Call>
    void ForEach(int gridSize, const Call& call) const {
        for (int y = std::max(minY, 0); y < std::min(maxY, gridSize); ++y)
            for (int x = std::max(minX, 0); x < std::min(maxX, gridSize); ++x)
                call(x, y);
    }
};

// Revealers ----------------------------------------------------------------------------------------------------------

FOWSystem::RevealerRef FOWSystem::CreateRevealer(const FOWRevealer*) {
    // Waits in a queue until the next UpdateBuffer, so the caller can still set it up before it
    // lights anything.
    mAdded->push_back(std::make_shared<Revealer>());
    return mAdded->back();
}

void FOWSystem::DeleteRevealer(const RevealerRef& revealer, const FOWRevealer*) {
    // Goes on lighting until the next UpdateBuffer takes it out.
    mRemoved->push_back(revealer);
}

// The grid -----------------------------------------------------------------------------------------------------------

void FOWSystem::FirstFrame() {
    const auto cells = static_cast<size_t>(textureSize) * static_cast<size_t>(textureSize);
    const float side = static_cast<float>(worldSizeX);
    // The last number is no length but a count of rows at either edge of the grid, which
    // UpdateBuffer and Smooth use as their border.
    mSize = {side, heightRange.y - heightRange.x, static_cast<float>(worldSizeY) * CellsPerUnit() / 2};
    // The grid is centred on the object, so its corner lies half a side away in both directions.
    mOrigin = object->Position() - Vector3{side / 2, 0, side / 2};
    mHeights.assign(cells, 0);
    for (int view : {0, 1}) {
        mBuffer0[static_cast<size_t>(view)].assign(cells, Black);
        mBuffer2[static_cast<size_t>(view)].assign(cells, Black);
    }
    mRevealers->clear();
    mAdded->clear();
    mRemoved->clear();
    // The remembered runs hold only for the heights they were found with, so they go whenever the
    // grid is made anew.
    known.clear();
    CreateGrid();
    UpdateBuffer(0);
    UpdateBuffer(1);
    UpdateTexture();
    // Comes after UpdateTexture, which may have put the next judgement off.
    mNextUpdate = 0;
}

void FOWSystem::CreateGrid() {
    const float unitsPerCell = 1 / CellsPerUnit(), top = mOrigin.y + mSize.y;
    for (const engine::Collider* collider : engine::FindAll<engine::Collider>()) {
        // An empty mask lets every layer count.
        const bool counts = raycastMask.empty() || std::find(raycastMask.begin(), raycastMask.end(),
                                                             collider->object->Layer()) != raycastMask.end();
        if (!counts || collider->volume || !collider->Active()) continue;
        // A probe goes down on every cell that the collider may reach.
        const engine::Bounds bounds = collider->WorldBounds();
        const auto cell = [&](float way) { return RoundToInt(way * CellsPerUnit()); };
        const Vector3 low = bounds.Min() - mOrigin, high = bounds.Max() - mOrigin;
        // The margins make up for rounding and for the probe's thickness; the upper ones are
        // larger by one because the last cell is excluded. ForEach needs no centre or radius,
        // hence the zeros.
        const Area area{cell(low.x - raycastRadius) - 1,
                        cell(low.z - raycastRadius) - 1,
                        cell(high.x + raycastRadius) + 2,
                        cell(high.z + raycastRadius) + 2,
                        0,
                        0,
                        0};
        area.ForEach(textureSize, [&](int x, int y) {
            const engine::Ray down{{mOrigin.x + static_cast<float>(x) * unitsPerCell, top,
                                    mOrigin.z + static_cast<float>(y) * unitsPerCell},
                                   -engine::Up};
            float distance = 0;
            // What lies deeper than the height range doesn't count.
            if (!collider->Hit(down, raycastRadius, distance) || distance > mSize.y) return;
            // Scales the height of the surface to a byte: with the origin at height 0 and a range
            // of 10, a surface at 2 gives 2 / 10 * 255 = 51.
            const int height = Clamp(RoundToInt((top - distance - raycastRadius) / mSize.y * 255), 0, 255);
            uint8_t& highest = mHeights[static_cast<size_t>(y * textureSize + x)];
            // Several colliders may reach the same cell; the highest one stands.
            highest = std::max(highest, static_cast<uint8_t>(height));
        });
    }
}

// Cells lie row by row along x. With 2 cells per unit and 128 in a row, a place 3 units along x
// and 4 along z from the origin is cell 8 * 128 + 6 = 1030. Places beyond the grid are taken to
// its nearest edge, so the index fits the buffers.
size_t FOWSystem::CellOf(Vector3 position) const {
    const auto cell = [this](float way) { return Clamp(RoundToInt(way * CellsPerUnit()), 0, textureSize - 1); };
    return static_cast<size_t>(cell(position.z - mOrigin.z) * textureSize + cell(position.x - mOrigin.x));
}

void FOWSystem::IsVisible(Vector3 position, bool& toBlue, bool& toRed) const {
    toBlue = toRed = forceShowAll;
    // Before FirstFrame has filled the buffers nobody sees anything, unless everything is shown.
    if (forceShowAll || mBuffer0[0].empty()) return;
    const size_t cell = CellOf(position);
    toBlue = mBuffer0[0][cell] & Seen;
    toRed = mBuffer0[1][cell] & Seen;
}

bool FOWSystem::IsVisible(int view, Vector3 position) const {
    const View& cells = mBuffer0[static_cast<size_t>(view)];
    return !cells.empty() && cells[CellOf(position)] & Seen;
}

// Seeing -------------------------------------------------------------------------------------------------------------

FOWSystem::Area FOWSystem::AreaOf(const Revealer& revealer) const {
    const float cells = CellsPerUnit(), radius = revealer.outer;
    const Vector3 place = revealer.pos - mOrigin;
    // With 2 cells per unit, a place 50 units from the origin and a radius of 13, the bounds are
    // 74 and 126, the centre 100 and the squared radius 676. The bounds may leave the grid, since
    // ForEach cuts them; the centre is clamped because sight lines are counted from it.
    return {RoundToInt((place.x - radius) * cells),
            RoundToInt((place.z - radius) * cells),
            RoundToInt((place.x + radius) * cells),
            RoundToInt((place.z + radius) * cells),
            Clamp(RoundToInt(place.x * cells), 0, textureSize - 1),
            Clamp(RoundToInt(place.z * cells), 0, textureSize - 1),
            RoundToInt(radius * radius * (cells * cells))};
}

// Follows the line cell by cell in whole numbers (Bresenham). From (0, 0) to (2, 1) it tests (0,
// 0) and (1, 0), then arrives. The last cell is never tested: a wall is itself seen, and only what
// lies behind it is hidden. Any height above 0 blocks.
bool FOWSystem::IsLineClear(int x, int y, int endX, int endY) const {
    const int stepX = endX > x ? 1 : -1, stepY = endY > y ? 1 : -1;
    const int wayX = std::abs(endX - x), wayY = std::abs(endY - y);
    int error = wayX - wayY;
    while (x != endX || y != endY) {
        if (mHeights[static_cast<size_t>(y * textureSize + x)] > 0) return false;
        const int twice = 2 * error;
        if (twice > -wayY) {
            error -= wayY;
            x += stepX;
        }
        // Uses the error doubled before the step in x, so one round can move both ways and go
        // diagonally.
        if (twice < wayX) {
            error += wayX;
            y += stepY;
        }
    }
    return true;
}

/// Where the sight line to a cell begins, both counted from the centre: `inner` cells on the way there.
static ZKPointInt2 LineStart(int x, int y, float inner) {
    const Vector3 start = Vector3{static_cast<float>(x), static_cast<float>(y), 0}.Normalized() * inner;
    // For the way (3, 4) and an inner radius of 1 the line begins at (0.6, 0.8), rounded to (1,
    // 1).
    return {RoundToInt(start.x), RoundToInt(start.y)};
}

/// The same for units, whose lines all begin one cell away. Most of the time would go into these roots.
class UnitLineStarts {
public:
    // The table covers ways of -24 to 24 cells in both directions; for longer ones Sees works out
    // the start itself.
    static constexpr int Reach = 24;

    UnitLineStarts() {
        for (int y = -Reach; y <= Reach; ++y)
            for (int x = -Reach; x <= Reach; ++x)
                At(x, y) = LineStart(x, y, 1);
    }
    ZKPointInt2& At(int x, int y) { return starts[static_cast<size_t>(y + Reach)][static_cast<size_t>(x + Reach)]; }

private:
    std::array<std::array<ZKPointInt2, 2 * Reach + 1>, 2 * Reach + 1> starts;
};

/// Whether nothing stands between the centre and that cell.
bool FOWSystem::Sees(const Area& area, float inner, int x, int y) const {
    // Filled once, at the first call.
    static UnitLineStarts ofUnits;
    constexpr int reach = UnitLineStarts::Reach;
    const int wayX = x - area.centerX, wayY = y - area.centerY;
    // The table was made for an inner radius of exactly 1, so any other one must not use it.
    const bool isOfUnit = inner == 1 && std::abs(wayX) <= reach && std::abs(wayY) <= reach;
    const ZKPointInt2 start = isOfUnit ? ofUnits.At(wayX, wayY) : LineStart(wayX, wayY, inner);
    const int fromX = area.centerX + start.x, fromY = area.centerY + start.y;
    // Near the edge the start can fall outside the grid, where there is no height to read; such a
    // cell counts as unseen.
    const bool onGrid = fromX >= 0 && fromY >= 0 && fromX < textureSize && fromY < textureSize;
    return onGrid && IsLineClear(fromX, fromY, x, y);
}

size_t FOWSystem::PlaceHash::operator()(const Place& place) const {
    // The inner radius is left out: places that differ in it alone get the same hash and have to
    // be told apart by comparing them.
    return static_cast<size_t>((place.squaredRadius * 1021 + place.y) * 1021 + place.x);
}

/// The runs of cells that are seen from there, cut off by no bounds.
const std::vector<FOWSystem::Run>& FOWSystem::SeenFrom(const Area& area, float inner) {
    const auto [found, isNew] = known.try_emplace({area.centerX, area.centerY, area.squaredRadius, inner});
    std::vector<Run>& runs = found->second;
    // Goes by whether the entry is new and not by whether it is empty, so a place that sees
    // nothing is not worked out again.
    if (!isNew) return runs;
    // One cell more than the root, so that rounding down loses no cell in reach: 676 gives 27. The
    // square is the same on all sides of the centre, because revealers in one cell share the
    // result though their own bounds may round differently.
    const int reach = static_cast<int>(std::sqrt(static_cast<float>(area.squaredRadius))) + 1;
    const Area all{area.centerX - reach, area.centerY - reach, area.centerX + reach + 1, area.centerY + reach + 1,
                   area.centerX,         area.centerY,         area.squaredRadius};
    all.ForEach(textureSize, [&](int x, int y) {
        if (!all.InReach(x, y) || !Sees(all, inner, x, y)) return;
        // Cells come row by row from low to high x, so only the last run can be continued. A run
        // starts empty and grows by the line below: cells 4, 5 and 7 of a row become the runs 4 to
        // 6 and 7 to 8, ends excluded.
        if (runs.empty() || runs.back().y != y || runs.back().end != x)
            runs.push_back({static_cast<int16_t>(y), static_cast<int16_t>(x), static_cast<int16_t>(x)});
        ++runs.back().end;
    });
    return runs;
}

void FOWSystem::Reveal(Revealer& revealer, View& view) {
    const Area area = AreaOf(revealer);
    const auto at = [&](int x, int y) -> uint32_t& { return view[static_cast<size_t>(y * textureSize + x)]; };
    const auto light = [&](const Run& run) { std::fill_n(&at(run.begin, run.y), run.end - run.begin, White); };
    const auto forEachSeen = [&](const auto& call) {
        for (const Run& run : SeenFrom(area, revealer.inner)) {
            // The shared runs are cut to this revealer's own bounds.
            const int begin = std::max<int>(run.begin, area.minX), end = std::min<int>(run.end, area.maxX);
            if (run.y >= area.minY && run.y < area.maxY && begin < end)
                call(Run{run.y, static_cast<int16_t>(begin), static_cast<int16_t>(end)});
        }
    };
    switch (revealer.los) {
        case LOSChecks::None:
            // Looks at the distance alone and sets only the low byte, so a cell lit this way isn't
            // remembered once it is cleared.
            return area.ForEach(textureSize, [&](int x, int y) {
                if (area.InReach(x, y)) at(x, y) |= Seen;
            });
        case LOSChecks::OnlyOnce:
            // The revealer keeps its own runs until somebody clears them; a changed place or
            // radius has no effect before that.
            if (revealer.cachedBuffer.empty())
                forEachSeen([&](const Run& run) { revealer.cachedBuffer.push_back(run); });
            for (const Run& run : revealer.cachedBuffer)
                light(run);
            return;
        case LOSChecks::EveryUpdate: {
            const float cells = CellsPerUnit();
            const int close = RoundToInt(revealer.inner * revealer.inner * (cells * cells));
            area.ForEach(textureSize, [&](int x, int y) {
                // Cells within the inner radius are lit whatever stands there, and the centre even
                // if that radius is 0.
                const int way = area.SquaredWay(x, y);
                if (way < close || way == 0) at(x, y) = White;
            });
            return forEachSeen(light);
        }
        case LOSChecks::Fast:
            return forEachSeen(light);
    }
}

// Judging ------------------------------------------------------------------------------------------------------------

void FOWSystem::SetMyTeam() {
    // Every team but Blue is shown Red's view.
    showForce = GameTerms::Current()->team == GameTerms::Blue ? 0 : 1;
}

// Each step does one part of the work: judging, bringing the texture up to date, then one step
// that only moves on to Blending. With an interval of 0.5, a judgement at 10 lets the next one
// come at the first step after 10.5.
void FOWSystem::LateUpdateStep(float) {
    const float now = ZKFixedUpdator::currentTime();
    switch (mState) {
        case State::Blending:
            if (mNextUpdate >= now) return;
            mNextUpdate = now + updateFrequency;
            [[fallthrough]];
        // Reached directly, this judges at once without waiting for the interval.
        case State::NeedUpdate:
            UpdateBuffer(0);
            UpdateBuffer(1);
            mState = State::UpdateTexture0;
            return;
        case State::UpdateTexture0:
        case State::UpdateTexture1:
            return UpdateTexture();
    }
}

void FOWSystem::UpdateBuffer(int index) {
    // Those added come in before the removed ones go out, so a revealer that was made and deleted
    // since the last judgement doesn't stay behind. The call for the first side empties both
    // queues, and the second side works with the same list.
    for (; !mAdded->empty(); mAdded->pop_back())
        mRevealers->push_back(std::move(mAdded->back()));
    for (; !mRemoved->empty(); mRemoved->pop_back()) {
        const auto leaving = std::find(mRevealers->begin(), mRevealers->end(), mRemoved->back());
        if (leaving != mRevealers->end()) mRevealers->erase(leaving);
    }

    View& view = mBuffer0[static_cast<size_t>(index)];
    const int border = static_cast<int>(mSize.z);  // rows that the battlefield does not reach
    uint32_t *cell = view.data() + textureSize * border, *end = view.data() + view.size() - 2 * border;
    constexpr int atOnce = 16;  // the processor takes them together
    for (; end - cell >= atOnce; cell += atOnce)
        for (int i = 0; i < atOnce; ++i)
            cell[i] &= ~Seen;
    // The cells left over when the count is no multiple of 16: of 40 cells, the last 8.
    for (; cell < end; ++cell)
        *cell &= ~Seen;
    const int force = index == 0 ? RevealForce::Blue : RevealForce::Red;
    // A revealer whose force holds both bits lights in both views.
    for (const RevealerRef& revealer : *mRevealers)
        if (revealer->isActive && revealer->force & force) Reveal(*revealer, view);
    if (index == showForce && !engine::App::Unseen()) Smooth(index);
}

// Gives each cell the mean of the low bytes of the 3 by 3 cells around it: along a straight edge,
// three seen cells of nine give 3 * 255 / 9 = 85, six give 170. Beyond the grid its outermost row
// or column is repeated.
void FOWSystem::Smooth(int index) {
    const View& view = mBuffer0[static_cast<size_t>(index)];
    View& smooth = mBuffer2[static_cast<size_t>(index)];
    const auto size = static_cast<size_t>(textureSize);
    const int border = static_cast<int>(mSize.z);
    for (int y = border; y < textureSize - border; ++y) {
        const uint32_t* row = &view[static_cast<size_t>(y) * size];
        const uint32_t* below = y > 0 ? row - size : row;
        const uint32_t* above = y + 1 < textureSize ? row + size : row;
        const auto column = [&](size_t x) { return (below[x] & Seen) + (row[x] & Seen) + (above[x] & Seen); };
        uint32_t* into = &smooth[static_cast<size_t>(y) * size];
        // The sums of three columns slide along the row, so each column is added up once instead
        // of three times.
        uint32_t left = column(0), middle = left;
        for (size_t x = 0; x < size; ++x) {
            const uint32_t right = x + 1 < size ? column(x + 1) : middle;
            into[x] = (into[x] & ~Seen) | (left + middle + right) / 9;
            left = middle;
            middle = right;
        }
    }
}

void FOWSystem::UpdateTexture() {
    // Any other value would reach beyond the two buffers.
    if (showForce != 0 && showForce != 1) return;
    const auto shown = static_cast<size_t>(showForce);
    const int height = engine::App::Current()->Height();
    if (!mTexture0 || mScreenHeight != height) {
        // The next judgement comes when it comes on devices whose screen stayed the same: what units see is simulation.
        if (mState == State::UpdateTexture0)
            mNextUpdate =
                std::max(mNextUpdate, ZKFixedUpdator::currentTime() + 4.5f * ZKFixedUpdator::currentStepDelta);
        mScreenHeight = height;
        mTexture0 = engine::Texture::Make(textureSize, textureSize);
        mTexture0->pixels = mBuffer0[shown];
        mTexture0->Send();
        mState = State::Blending;
        return;
    }
    if (mState == State::UpdateTexture0) {
        // An unseen run skips the pixels but passes through the same states, so its judgements
        // fall on the same steps.
        if (!engine::App::Unseen()) {
            std::copy(mBuffer2[shown].begin(), mBuffer2[shown].end(), mTexture0->pixels.begin());
            mTexture0->Send();
        }
        mBlendFactor = 0;
        mState = State::UpdateTexture1;
    } else if (mState == State::UpdateTexture1) {
        mState = State::Blending;
    }
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterFOWSystem() {
    // Lists the settings only; the heights, cells and remembered runs are left out, as FirstFrame
    // begins them anew.
    engine::Describe<FOWSystem>("FOWSystem")
        .Fields<&FOWSystem::worldSizeX, &FOWSystem::worldSizeY, &FOWSystem::textureSize, &FOWSystem::updateFrequency,
                &FOWSystem::heightRange, &FOWSystem::raycastMask, &FOWSystem::raycastRadius,
                &FOWSystem::forceShowAll>();
}
