/*
 * Leaves still copies of a skinned figure at intervals and destroys them when their time is up.
 * `Loaded` collects the skins, `Frame` adds and drops records, and `Hidden` clears the queue.
 * Births join at the back, so the front is the oldest.
 */
#include "skills/SnapShot.h"

#include "engine/base/Clock.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Skin.h"
#include "engine/scene/Values.h"

static engine::Object* Freeze(const engine::Skin& skin) {
    const engine::Object* figure = skin.object;
    engine::Object* frozen = engine::Object::Make(figure->name);
    frozen->SetLocalScale(figure->LocalScale());
    frozen->SetPosition(figure->Position());
    frozen->SetRotation(figure->Rotation());
    auto* mesh = frozen->Add<engine::Mesh>();
    mesh->data = skin.Bake();
    mesh->materials = skin.materials;
    return frozen;
}

void SnapShot::Loaded() {
    for (engine::Skin* skin : object->GetAllBelow<engine::Skin>())
        m_SkinnedRenders.emplace_back(skin);
    // Without skins there is nothing to copy, so the component does not stay to run each frame.
    if (m_SkinnedRenders.empty()) object->Remove(this);
}

void SnapShot::Birth(float now) {
    m_LastBirth = now;
    SnapShotRecord& record = m_SnapShotList.emplace_back();
    record.disTime = now + m_LiveTime;
    for (const auto& skin : m_SkinnedRenders)
        if (skin) record.objs.emplace_back(Freeze(*skin));
}

void SnapShot::DropOldest() {
    // A reference may have become empty if the copy was destroyed elsewhere.
    for (const auto& frozen : m_SnapShotList.front().objs)
        if (frozen) frozen->Destroy();
    m_SnapShotList.pop_front();
}

void SnapShot::Frame() {
    const float now = engine::Clock::Time();
    // One record at most is born and one dropped per frame. With the default 0.1 and 0.3 seconds,
    // about three stand at a time.
    if (m_CanBirth && now > m_LastBirth + m_BirthInterval) Birth(now);
    if (!m_SnapShotList.empty() && now > m_SnapShotList.front().disTime) DropOldest();
}

void SnapShot::Hidden() {
    while (!m_SnapShotList.empty())
        DropOldest();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterSnapShot() {
    engine::Describe<SnapShot>("SnapShot")
        .Fields<&SnapShot::m_LiveTime, &SnapShot::m_BirthInterval, &SnapShot::m_CanBirth>();
}
