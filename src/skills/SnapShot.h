#pragma once

#include <deque>
#include <vector>

#include "engine/scene/Object.h"

namespace engine {
class Skin;
}

/// Leaves fading pictures of a figure behind while it dashes.
class SnapShot : public engine::Component {
public:
    struct SnapShotRecord {
        std::vector<engine::Ref<engine::Object>> objs;  // the figure as it stood
        float disTime = 0;                              // when they go
    };

    void Loaded() override;  // removes itself from what has no skin
    void Frame() override;
    void Hidden() override;  // its pictures go with the figure

    bool CanBirth() const { return m_CanBirth; }
    void SetCanBirth(bool on) { m_CanBirth = on; }

    float m_LiveTime = 0.3f, m_BirthInterval = 0.1f;  // seconds
    bool m_CanBirth = true;
    float m_LastBirth = 0;
    std::vector<engine::Ref<engine::Skin>> m_SkinnedRenders;
    std::deque<SnapShotRecord> m_SnapShotList;  // the oldest first

private:
    void Birth(float now);
    void DropOldest();
};

void RegisterSnapShot();
