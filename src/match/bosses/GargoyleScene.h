#pragma once

#include "match/bosses/BossScene.h"

/// The Gargoyle is a statue until it breaks its stone.
class GargoyleScene : public BossScene {
public:
    uint32_t Boss() const override { return 28; }
    void FirstShown() override;

    engine::Ref<engine::Object> gargoyleStone;
    std::string name = "Gargoyle";

protected:
    View FirstView() const override { return {{-10, 10, -10}, {22.47f, 47.46f, 0}, 25}; }
    engine::Task Play() override;
    std::string BannerName() const override { return name; }
};
