#pragma once

#include "account/ProductManager.h"
#include "data/ItemInfo.h"
#include "engine/base/Task.h"
#include "engine/interface/Widgets.h"

class UILobbyItemSlot;

/// A thing that the shop sells, with its price; a tap buys it.
class UILobbyProductSlot : public engine::Component {
public:
    static UILobbyProductSlot* GetInstance(engine::Object* parent = nullptr);
    static std::string MoneyText(const ProductData& product);  // won for Koreans, dollars for all others

    void Loaded() override;
    void Frame() override;

    void Init(const ProductData* p);  // kept by the catalogue or the shop; what is shown is theirs
    void UpdateEvent();               // what a ruby pack gives more at the moment; one of the offers at most
    bool IsOnePlueOne() const;
    bool IsFirstBuy() const;
    bool IsSummonEvent() const;

    void OnClick();

    const ProductData* product = nullptr;
    bool SlotActivate = true;  // takes taps

private:
    bool IsDaily() const { return product->aType == ProductData::AmountType::Daily; }
    void ShowThing();
    void ShowPrice();
    void ShowAmount();
    void ShowDaily();
    std::string Question() const;
    engine::Task BuyGoods();  // of those that change

    engine::Ref<engine::Label> nameLabel, amountLabel, aTypeLabel;
    engine::Ref<engine::Sprite> iconSprite;
    engine::Ref<engine::Object> eventMark, amount, amountDaily, amountEvent, bonusMark;
    engine::Ref<UILobbyItemSlot> itemSlot;
};

void RegisterUILobbyProductSlot();
