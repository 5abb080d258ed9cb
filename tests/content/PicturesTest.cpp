#include <gtest/gtest.h>

#include <set>

#include <algorithm>

#include "RegisterRooms.h"
#include "account/ChampSkinManager.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Image.h"
#include "engine/scene/App.h"
#include "engine/scene/Resources.h"

using namespace engine;

// A picture that is missing is simply not drawn.
TEST(Pictures, EveryChampionHasAll) {
    App app{{.headless = true}};
    RegisterRooms();
    ZKBuildOptionDefine::useEncrypt = false;
    ResourceInfoManager::Singleton()->Initialize();
    ResourceInfoManager::Singleton()->StartLoadResourceInfo();
    const auto champions = static_cast<uint32_t>(ZKGlobalData::Singleton()->maxChamp);
    EXPECT_GE(champions, 21u);
    std::set<int> products;
    for (uint32_t champ = 1; champ <= champions; ++champ) {
        SCOPED_TRACE(champ);
        EXPECT_TRUE(ZKHeroDataDefine::HeroPortrait(champ)) << "tools/portraits takes his head";
        EXPECT_TRUE(ZKHeroDataDefine::HeroIllust(champ)) << "tools/portraits takes his illustrations";
        for (int skill = 0; skill <= 4; ++skill)
            EXPECT_TRUE(ZKHeroDataDefine::HeroSkillIcon(champ, skill)) << skill;
        EXPECT_GT(ImageSize("CircleIcon/cb_" + ToText(champ, "D2")).x, 0);
        EXPECT_GT(SpriteSize(ToText(100 + champ)).x, 0);

        int number = 0;
        for (const auto& skin : *ChampSkinManager::Singleton()->GetSkinList(champ)) {
            SCOPED_TRACE(skin->skinName);
            EXPECT_TRUE(ZKHeroDataDefine::HeroIllust(champ, number));
            EXPECT_TRUE(Resources::Has("Base/Character/Player/Prefabs/" + skin->prefabName, {"xml"}));
            EXPECT_TRUE(ZKLocalization::Contains(Format("SkinName{0}_{1}", champ, number)));
            EXPECT_EQ(number > 0, skin->pCode > 0 && products.insert(skin->pCode).second) << "needs a price of its own";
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
            if (number++ == 0) {
                EXPECT_GT(skin->illustPos4.x, 0);
            }
        }
        EXPECT_GE(number, 2);
    }
    for (const char* icon : {"0", "AI", "1", "2", "3", "4", "5", "6", "7", "8", "9", "10", "11", "12", "50", "51"})
        EXPECT_GT(SpriteSize(icon).x, 0) << icon;
}
