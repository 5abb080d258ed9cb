#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

/// Something that the shop sells.
struct ProductData {
    enum Type : int { Champ, Coin, Ruby, Energy, Ticket, Boost, ChampionStone, Item };
    enum class PriceType : int { Coin, Ruby, Cash };
    enum class AmountType : int { Count, Time, Day, Daily, Month };
    enum class EventType : int { None, New, Hot, Sale, OnePlus, Limited };

    // Packages that are sold once.
    static constexpr uint32_t MihoPackage = 414, PowerPackage = 415;
    static constexpr int GradeOfPackage = 2;    // of Miho
    static constexpr int RubyPacks = 0b111111;  // the bits of all
    static constexpr int MoneyForPoint = 20;    // of VIP

    /// The bit of an account's `promotion` that says that the first one has been bought; 0: nobody counts.
    static int BoughtBit(uint32_t code);
    int BoughtBit() const { return BoughtBit(code); }
    /// A ruby pack is given twice when it is offered so, and for the first time; scrolls take the place of that.
    int TimesGiven(bool hasScrolls, bool isOnePlusOne, int promotion) const;
    bool HidesAdverts() const { return type == Ruby && id != 2; }
    bool HasStones() const { return type == Ruby && id == 6; }  // of every champion

    /// Takes over what a row of the changing shop sells: "C:12:5:R:300". False when it makes no sense.
    bool Update(const std::string& text);
    bool operator==(const ProductData&) const = default;

    uint32_t code = 0;
    Type type = Champ;
    uint32_t id = 0;
    PriceType pType = PriceType::Coin;
    float price = 0;
    float dollar = 0;
    AmountType aType = AmountType::Count;
    uint32_t amount = 0;
    EventType eType = EventType::None;  // badge
    uint32_t bouns = 0;
    std::array<int, 4> dailyBonus{};  // of products that give something each day
    std::string name, info;
};

/// The shop's fixed catalogue.
class ProductManager {
public:
    static ProductManager* Singleton();
    ProductManager() { Load(); }
    void Load();

    std::vector<const ProductData*> getProductList() const;  // in the table's order
    const ProductData* getProduct(uint32_t code) const;      // null when there is none

    std::map<uint32_t, ProductData> productDic;

private:
    std::vector<uint32_t> order;
};
