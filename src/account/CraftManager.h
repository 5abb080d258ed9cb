#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

class RequiredValues;

/// What one item is made of in the workshop.
class RecipeInfo {
public:
    static constexpr int MaxMaterialCount = 4;

    struct Material {
        uint32_t id = 0;
        uint32_t count = 0;
    };

    RecipeInfo() = default;
    explicit RecipeInfo(RequiredValues& row) { Update(row); }
    void Update(RequiredValues& row);

    // Nothing, 0, outside of the slots.
    uint32_t GetMaterialID(int index) const { return At(index).id; }
    uint32_t GetMaterialCount(int index) const { return At(index).count; }
    uint32_t FindMaterialCount(uint32_t code) const;  // of the first slot with it; 0 when it isn't used

    uint32_t itemId = 0;  // what is made
    uint32_t price = 0;   // coins
    std::array<Material, MaxMaterialCount> materials;

private:
    Material At(int index) const {
        return index >= 0 && index < MaxMaterialCount ? materials[static_cast<size_t>(index)] : Material();
    }
};

/// The workshop's recipes.
class CraftManager {
public:
    static CraftManager* Singleton();
    CraftManager() { LoadData(); }
    void LoadData();

    const RecipeInfo* GetRecipe(uint32_t itemId) const;  // null when it cannot be made
    std::vector<const RecipeInfo*> GetRecipes() const;   // by the item's code

    std::map<uint32_t, RecipeInfo> recipeDic;  // by the item made
};
