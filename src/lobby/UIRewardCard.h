#pragma once

#include <memory>

#include "data/ItemInfo.h"
#include "engine/interface/Widgets.h"

/// A card of the gacha: lies face down, waits, then turns over.
class UIRewardCard : public engine::Component {
public:
    static constexpr bool Animates = true;
    static constexpr float maxTime = 0.5f;  // seconds of turning

    void Loaded() override;
    void Init(float delay, std::shared_ptr<ItemInfo> item);
    void Ready();  // face down for good
    void Advance(float seconds);

    float delayTime = 0, curTime = 0;  // seconds until it turns, and since then
    bool isEnd = true;

private:
    void Lay(float back, float face);  // their widths
    engine::Ref<engine::Object> backCard, itemCard, goldSlot;
};

void RegisterUIRewardCard();
