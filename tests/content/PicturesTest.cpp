/*
 * Checks that pictures exist for champions, their skins, bosses and products, and for the names
 * that the sources assign to widgets. The first two tests build names from the game's data and
 * look them up. The last one reads the .cpp files as text and picks the names out with regular
 * expressions, so it depends on how such assignments are written.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <regex>
#include <set>
#include <sstream>

#include "RegisterRooms.h"
#include "account/ChampSkinManager.h"
#include "account/ProductManager.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/BuildFolders.h"
#include "engine/base/Text.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Image.h"
#include "engine/scene/App.h"
#include "engine/scene/Resources.h"
#include "match/DungeonManager.h"

using namespace engine;

// A picture that is missing is simply not drawn.
TEST(Pictures, EveryChampionHasAll) {
    App app{{.headless = true}};
    RegisterRooms();
    ZKBuildOptionDefine::useEncrypt = false;
    ResourceInfoManager::Singleton()->Initialize();
    ResourceInfoManager::Singleton()->StartLoadResourceInfo();
    const auto champions = static_cast<uint32_t>(ZKGlobalData::Singleton()->maxChamp);
    // Keeps the loop from passing with few champions or none when the tables weren't loaded.
    EXPECT_GE(champions, 21u);
    // Lives outside the loop, so a product code may occur only once among all champions.
    std::set<int> products;
    for (uint32_t champ = 1; champ <= champions; ++champ) {
        SCOPED_TRACE(champ);
        EXPECT_TRUE(ZKHeroDataDefine::HeroPortrait(champ)) << "tools/portraits takes his head";
        EXPECT_TRUE(ZKHeroDataDefine::HeroIllust(champ)) << "tools/portraits takes his illustrations";
        for (int skill = 0; skill <= 4; ++skill)
            EXPECT_TRUE(ZKHeroDataDefine::HeroSkillIcon(champ, skill)) << skill;
        EXPECT_GT(ImageSize("CircleIcon/cb_" + ToText(champ, "D2")).x, 0);
        // Champion 7 has the sprite "107".
        EXPECT_GT(SpriteSize(ToText(100 + champ)).x, 0);

        // The skin's place in the list is also part of its names: the second skin of champion 3
        // has the text SkinName3_1.
        int number = 0;
        for (const auto& skin : *ChampSkinManager::Singleton()->GetSkinList(champ)) {
            SCOPED_TRACE(skin->skinName);
            EXPECT_TRUE(ZKHeroDataDefine::HeroIllust(champ, number));
            EXPECT_TRUE(Resources::Has("Base/Character/Player/Prefabs/" + skin->prefabName, {"xml"}));
            EXPECT_TRUE(ZKLocalization::Contains(Format("SkinName{0}_{1}", champ, number)));
            // Both sides must agree. The first skin has number 0, so it may not bring a new
            // product code; every later one needs a positive code that no skin before it had. A
            // code of 0 is never inserted, because && stops before it.
            EXPECT_EQ(number > 0, skin->pCode > 0 && products.insert(skin->pCode).second) << "needs a price of its own";
            // Position and size use a scale on which the illustration ends at 1. The first part is
            // 0.292 wide, so its x must lie above 0 and can be 0.708 at most.
            const struct {
                Vector2 from, size;
            } parts[] = {{skin->illustPos, {0.292f, 0.2875f}},
                         {skin->illustPos2, {0.16f, 0.69f}},
                         {skin->illustPos3, {0.21f, 0.67f}}};
            for (const auto& part : parts) {
                EXPECT_GT(std::min(part.from.x, part.from.y), 0);
                EXPECT_LE(part.from.x + part.size.x, 1);
                EXPECT_LE(part.from.y + part.size.y, 1);
            }
            // Only the first skin needs the fourth position. The condition also counts the skin,
            // so it has to run once in each round.
            if (number++ == 0) {
                EXPECT_GT(skin->illustPos4.x, 0);
            }
        }
        // The first skin and at least one more.
        EXPECT_GE(number, 2);
    }
    for (const char* icon : {"0", "AI", "1", "2", "3", "4", "5", "6", "7", "8", "9", "10", "11", "12", "50", "51"})
        EXPECT_GT(SpriteSize(icon).x, 0) << icon;
}

TEST(Pictures, AreThereForBossesAndProducts) {
    const App app{{.headless = true}};
    RegisterRooms();
    ZKBuildOptionDefine::useEncrypt = false;
    for (int dungeon = 0; dungeon < DungeonManager::Singleton()->Count(); ++dungeon)
        for (const StageData& stage : DungeonManager::Singleton()->getDungeon(dungeon)->stageList)
            if (stage.isBoss) {
                EXPECT_TRUE(Atlas::Find("Ui_boss_" + ToText(stage.BossID()))) << dungeon;
            }
    for (const ProductData* product : ProductManager::Singleton()->getProductList())
        if (product->type == ProductData::Ruby) {
            EXPECT_TRUE(Atlas::Find("Ui_icon_product" + ToText(product->id)));
        }
}

/// Code gives widgets pictures by name, or by the beginning of a name and a number.
TEST(Pictures, AreThereWhenCodeNamesThem) {
    namespace fs = std::filesystem;
    const App app{{.headless = true}};
    const std::vector<std::string> all = Resources::List("", {"svg", "png", "jpg", "txt"});
    // It is enough that a path begins with the name, in upper or lower case, since code may add a
    // number to it.
    const auto isKnown = [&all](const std::string& name) {
        return std::ranges::any_of(all, [&](const std::string& path) { return Lower(path).starts_with(Lower(name)); });
    };
    // The first expression takes all from the assignment to its semicolon, even over several
    // lines. The second takes each literal up to a brace: "Icon_{0}" gives "Icon_". Its first
    // group holds a "+ " before the literal, which marks the end of a longer name.
    const std::regex giving("(?:->|\\.)(sprite|picture) = ([^;]*);"), text("(\\+ )?\"([^\"{]+)[^\"]*\"");
    int count = 0;
    for (const fs::path& file :
         fs::recursive_directory_iterator(fs::path(BuiltContentFolder()).parent_path() / "src")) {
        if (file.extension() != ".cpp") continue;
        std::ostringstream stream;
        stream << std::ifstream(file).rdbuf();
        const std::string code = stream.str();
        for (std::sregex_iterator each(code.begin(), code.end(), giving), end; each != end; ++each) {
            // Sprites are looked for in their own folder, while the name of a picture is taken as
            // a path from the top.
            const std::string folder = (*each)[1] == "sprite" ? "Sprites/" : "", value = (*each)[2];
            for (std::sregex_iterator at(value.begin(), value.end(), text); at != end; ++at, ++count) {
                const bool isEnding = (*at)[1].matched;
                const std::string name = (*at)[2];
                // An ending such as the "_on" in `name + "_on"` can't be looked up alone, so it
                // passes.
                EXPECT_TRUE(isEnding || Atlas::Find(name) || isKnown(folder + name)) << file << " names " << name;
            }
        }
    }
    // If the expressions no longer fit the code, nothing would be checked; this count, which
    // includes the endings, notices it.
    EXPECT_GT(count, 30);
}
