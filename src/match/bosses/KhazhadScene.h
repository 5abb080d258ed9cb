/*
 * Supplies BossScene with the monster's number, the first view and the banner name for an entrance
 * whose boss is placed before the camera moves.
 */
#pragma once

#include "match/bosses/BossScene.h"

/// Khazhad has been waiting there all the time.
class KhazhadScene : public BossScene {
public:
    uint32_t Boss() const override { return 41; }

    engine::Ref<engine::Object> effect_1;
    std::string name = "Khazhad";

protected:
    View FirstView() const override { return {{-2.65f, 8.68f, -3.85f}, {17.6f, 43.2f, 0}, 28}; }
    void Open() override;
    engine::Task Play() override;
    std::string BannerName() const override { return name; }
};
