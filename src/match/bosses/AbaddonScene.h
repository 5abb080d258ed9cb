#pragma once

#include "match/bosses/BossScene.h"

/// Abaddon lies about in pieces until he puts himself together.
class AbaddonScene : public BossScene {
public:
    uint32_t Boss() const override { return 14; }
    void FirstShown() override;

    engine::Ref<engine::Object> abaddonPieces;  // they stay
    std::string name = "Abaddon";

protected:
    View FirstView() const override { return {{-10, 10, -10}, {22.47f, 47.46f, 0}, 36}; }
    engine::Task Play() override;
    std::string BannerName() const override;
};
