#pragma once

#include <memory>

#include "data/ItemInfo.h"
#include "engine/interface/Widgets.h"

/// A card of the gacha: lies face down, waits, then turns over, in as much light as its item is worth.
class UIRewardCard : public engine::Component {
public:
    static constexpr bool Animates = true;
    static constexpr float maxTime = 0.5f;  // seconds of turning

    enum Worth : int { Plain, Fine, Precious, Grand };  // the last one: a champion
    static Worth WorthOf(const ItemInfo& item);
    static engine::Color LightOf(const ItemInfo& item);

    void Loaded() override;
    void Init(float delay, std::shared_ptr<ItemInfo> item);
    void Ready();                                           // face down for good
    void Deal(engine::Vector3 from, float delay);           // flies to its place from there, among its neighbours
    void Tremble(const ItemInfo& promised, float seconds);  // rises over the others,
    void Settle();                                          // and is back among them
    void Advance(float seconds);

    float delayTime = 0, curTime = 0;  // seconds until it turns, and since then
    bool isEnd = true;
    float pitch = 1;  // of its sound

private:
    void Lay(float back, float face);  // their widths
    void Hold(float nextSize, float nextLean);
    void Raise(bool on);
    void Shine();

    engine::Ref<engine::Object> backCard, itemCard, goldSlot;
    engine::Vector3 place;
    float size = 1, lean = 0;  // as it is held: times its own, degrees
    std::shared_ptr<ItemInfo> item;
};

void RegisterUIRewardCard();
