/*
 * Fills the recipe table from the rows of the recipe data and answers lookups from it. A row
 * becomes a RecipeInfo under the code of the item it makes. The lookups hand out pointers into the
 * map itself, so they hold only until LoadData clears and refills it.
 */
#include "account/CraftManager.h"

#include "data/JsonRows.h"
#include "data/ServerValues.h"
#include "engine/base/Ref.h"
#include "engine/base/Text.h"

void RecipeInfo::Update(RequiredValues& row) {
    itemId = row.Uint("itemid");
    price = row.Uint("price");
    for (size_t i = 0; i < materials.size(); ++i) {
        // Slots count from 1 in the data: materials[0] comes from m1 and m1cnt, materials[3] from
        // m4 and m4cnt.
        const std::string name = "m" + engine::ToText(i + 1);
        materials[i] = {row.Uint(name), row.Uint(name + "cnt")};
    }
}

uint32_t RecipeInfo::FindMaterialCount(uint32_t code) const {
    for (const Material& material : materials)
        if (material.id == code) return material.count;
    return 0;
}

CraftManager* CraftManager::Singleton() {
    static engine::Single<CraftManager> manager;
    return &*manager;
}

void CraftManager::LoadData() {
    recipeDic.clear();
    ReadJsonRows("Recipe", "recipe", [this](RequiredValues& row) {
        const RecipeInfo recipe(row);
        // A row with a fault is left out. emplace keeps the first recipe of an item, so a second
        // one is blamed on its row and not stored.
        if (row.fault.empty() && !recipeDic.emplace(recipe.itemId, recipe).second) row.Blame("second recipe");
    });
}

const RecipeInfo* CraftManager::GetRecipe(uint32_t itemId) const {
    const auto found = recipeDic.find(itemId);
    return found == recipeDic.end() ? nullptr : &found->second;
}

std::vector<const RecipeInfo*> CraftManager::GetRecipes() const {
    std::vector<const RecipeInfo*> recipes;
    for (const auto& [code, recipe] : recipeDic)
        recipes.push_back(&recipe);
    return recipes;
}
