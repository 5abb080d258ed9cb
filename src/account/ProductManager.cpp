/*
 * Loads the shop's fixed products from the ProductData rows into a map by code, plus a list of
 * codes that keeps the rows' order, since the map sorts by code. Lookups hand out pointers into
 * that map, so they hold only until the next Load. Products themselves work out how often a
 * purchase is given and can take new values from a text row.
 */
#include "account/ProductManager.h"

#include <algorithm>

#include "data/JsonRows.h"
#include "data/ServerValues.h"
#include "engine/base/Ref.h"
#include "engine/base/Text.h"

// The bit is the code's place in the list: 402 gives 1, 407 gives 32, PowerPackage gives 128.
// Reordering the list would change what an account's promotion means.
int ProductData::BoughtBit(uint32_t code) {
    static constexpr uint32_t counted[] = {402, 403, 404, 405, 406, 407, MihoPackage, PowerPackage};
    const auto* found = std::ranges::find(counted, code);
    return found == std::end(counted) ? 0 : 1 << (found - std::begin(counted));
}

int ProductData::TimesGiven(bool hasScrolls, bool isOnePlusOne, int promotion) const {
    // A bit of 0 is ruled out first, or uncounted products would look like a first purchase every
    // time. Code 403 has bit 2: with promotion 1 it is given twice, with promotion 3 once.
    const bool isFirst = BoughtBit() != 0 && !(promotion & BoughtBit());
    return !hasScrolls && (isOnePlusOne || isFirst) ? 2 : 1;
}

bool ProductData::Update(const std::string& text) {
    const std::vector<std::string> parts = engine::Split(text, ':');
    // Numbers go into locals first, so a bad row leaves the product as it was.
    uint32_t newCode = 0, newAmount = 0, newPrice = 0;
    if (parts.size() != 5 || !engine::ReadInt(parts[1], newCode) || !engine::ReadInt(parts[2], newAmount) ||
        !engine::ReadInt(parts[4], newPrice))
        return false;
    type = parts[0] == "C" ? ChampionStone : parts[0] == "I" ? Item : Champ;
    code = newCode;
    amount = newAmount;
    pType = parts[3] == "R" ? PriceType::Ruby : PriceType::Coin;
    price = static_cast<float>(newPrice);
    return true;
}

ProductManager* ProductManager::Singleton() {
    static engine::Single<ProductManager> manager;
    return &*manager;
}

static ProductData ReadProduct(RequiredValues& values) {
    ProductData product;
    product.code = values.Uint("code");
    product.type = static_cast<ProductData::Type>(values.Int("type"));
    product.id = values.Uint("id");
    product.price = static_cast<float>(values.Uint("price"));
    product.dollar = values.Single("price2");
    product.pType = static_cast<ProductData::PriceType>(values.Int("ptype"));
    product.amount = values.Uint("amount");
    product.aType = static_cast<ProductData::AmountType>(values.Int("atype"));
    product.eType = static_cast<ProductData::EventType>(values.Int("event"));
    product.name = values.Text("name");
    product.info = values.Text("info");
    if (product.aType == ProductData::AmountType::Daily) {
        const std::vector<int> amounts = values.Ints("bonus");
        if (amounts.size() != product.dailyBonus.size()) values.Blame("bonus");
        // The smaller size bounds the copy, so a row with a wrong count can't write past the
        // array.
        std::copy_n(amounts.begin(), std::min(amounts.size(), product.dailyBonus.size()), product.dailyBonus.begin());
    } else {
        product.bouns = values.Uint("bonus");
    }
    return product;
}

void ProductManager::Load() {
    productDic.clear();
    order.clear();
    ReadJsonRows("ProductData", "product", [this](RequiredValues& values) {
        ProductData product = ReadProduct(values);
        const uint32_t code = product.code;
        if (productDic.contains(code)) values.Blame("second row");
        // A faulty row enters neither container, so each listed code can be found in the map.
        if (!values.fault.empty()) return;
        productDic.emplace(code, std::move(product));
        order.push_back(code);
    });
}

std::vector<const ProductData*> ProductManager::getProductList() const {
    std::vector<const ProductData*> products;
    for (const uint32_t code : order)
        products.push_back(getProduct(code));
    return products;
}

const ProductData* ProductManager::getProduct(uint32_t code) const {
    const auto found = productDic.find(code);
    return found == productDic.end() ? nullptr : &found->second;
}
