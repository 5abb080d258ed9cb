#include "hud/battle/ChampionBars.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Values.h"
#include "hud/battle/ZKWorldUI_StatusBar.h"

using engine::Clamp01;
using engine::Vector3;

// In units of a bar.
static constexpr float Width = 76, Height = 22, NameHeight = 18, BossWidth = 124, BossHeight = 44;  // with his name
static constexpr float Margin = 30;  // between two that come closer, in which they begin to make way

static float WidthOf(const ChampionBars::Place& bar) {
    return bar.isBoss ? BossWidth : Width;
}
/// How much two bars stand over each other: 0 beside, 1 from where they would touch.
static float Overlap(const ChampionBars::Place& a, const ChampionBars::Place& b) {
    return Clamp01(((WidthOf(a) + WidthOf(b)) / 2 + Margin - std::abs(a.at.x - b.at.x)) / Margin);
}

/// How much of a name lies below a bar that is so far above its own.
static float Covered(const ChampionBars::Place& name, const ChampionBars::Place& bar, float over) {
    constexpr float soft = 9;
    const float common = (name.nameWidth + WidthOf(bar)) / 2 + soft - std::abs(name.at.x - bar.at.x);
    return Clamp01(common / soft) * Clamp01((Height + NameHeight - over) / soft);
}

void ChampionBars::MoveApart(std::vector<Place>& places) {
    constexpr int rounds = 12;  // enough for ten bars in one heap
    constexpr float habit = 1 / 3.0f;
    std::vector<Place*> upwards;
    for (Place& each : places)
        upwards.push_back(&each);
    std::ranges::stable_sort(upwards, {}, [](const Place* each) {
        return each->at.y + each->lift * habit + (each->isBoss ? BossHeight : 0);  // else he changes places in a crowd
    });
    for (Place& each : places)
        each.lift = 0;
    for (int round = 0; round < rounds; ++round)
        for (size_t upper = 1; upper < upwards.size(); ++upper)
            for (size_t lower = 0; lower < upper; ++lower) {
                Place &above = *upwards[upper], &below = *upwards[lower];
                const float wanted = Height * Overlap(above, below);  // who comes from the side moves little by little
                const float missing = wanted - std::max(above.at.y + above.lift - below.at.y - below.lift, 0.0f);
                if (missing <= 0) continue;
                const float share = above.stays ? 0 : below.stays ? 1 : 0.5f;
                above.lift += missing * share;
                below.lift -= missing * (1 - share);
            }
    for (Place& each : places) {
        each.nameShows = 1;
        for (const Place& other : places) {
            const float over = other.at.y + other.lift - each.at.y - each.lift;
            if (&other == &each || over <= 0 || each.isBoss) continue;
            each.nameShows = std::min(each.nameShows, 1 - Covered(each, other, over));
        }
    }
}

void ChampionBars::LateFrame() {
    const engine::Camera* camera = engine::Camera::Main();
    if (!camera) return;
    shown.clear();
    places.clear();
    const Vector3 eye = camera->object->Position();
    const engine::Quaternion turned = camera->object->Rotation(), back = turned.Inverse();
    float unit = 0;  // of a bar, as a share of its distance
    for (const engine::Object* child : object->Children()) {
        auto* bar = child->Get<ZKWorldUI_StatusBar>();
        if (!bar || !(bar->IsOfChampion() || bar->IsOfBoss())) continue;
        const Vector3 way = back * (child->Position() - eye);
        if (!bar->IsShown() || way.z < engine::Camera::Near) {
            bar->makesWay = false;
            continue;
        }
        shown.push_back(bar);
        places.push_back({.at = {way.x / way.z, way.y / way.z},
                          .lift = bar->makesWay ? bar->lift : 0,
                          .stays = bar->isOwn,
                          .isBoss = bar->IsOfBoss(),
                          .nameWidth = bar->nameWidth});
        unit += child->LocalScale().y / way.z;
    }
    if (shown.empty()) return;
    unit /= static_cast<float>(shown.size());
    for (Place& each : places)
        each.at = each.at / unit;
    MoveApart(places);
    constexpr float speed = 12;  // of the rest of the way in a second
    const float step = 1 - std::exp(-speed * engine::Clock::FrameTime());
    for (size_t i = 0; i < shown.size(); ++i) {
        ZKWorldUI_StatusBar& bar = *shown[i];
        const float now = bar.makesWay ? step : 1;
        bar.lift += (places[i].lift - bar.lift) * now;
        bar.ShowName(bar.nameShows + (places[i].nameShows - bar.nameShows) * now);
        bar.makesWay = true;
        const Vector3 place = bar.object->Position();
        const float distance = (back * (place - eye)).z;
        bar.object->SetPosition(place + turned * engine::Up * (bar.lift * unit * distance));
    }
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterChampionBars() {
    engine::Describe<ChampionBars>("ChampionBars");
}
