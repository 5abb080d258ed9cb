// The small map and what stands on it.

#include "data/GameTerms.h"
#include "data/ZKHeroDataDefine.h"
#include "engine/base/Log.h"
#include "engine/interface/Widgets.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "map/ZKTerrainMap.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKEntityManager.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKMeshEffectContainer.h"
#include "ui/ScreenParts.h"

using Activation = ZKEntityObject::ActivationType;
using Form = ZKGameDataDefine::EntityForm;
using engine::Object;
using engine::Sprite;

// Sets up the small map of lane matches and keeps a sign on it for units on the battlefield.
// SetMiniMap finds the parts and works out the two ratios from world to map; without them signs
// would all lie at the centre. UpdateMiniMap then walks the entity list at intervals, and
// ShowOnMiniMap creates, hides or moves the sign of each unit. The sign is stored in the unit
// itself, so the passes share it, and PingMiniMap reads its place from there.
void ZKUIEvent_GamePlay::SetMiniMap() {
    constexpr float marginX = 45, marginY = 30;
    const GameTerms* game = GameTerms::Current();
    if (!game->isLaneMatch()) return;
    miniMapPanel = FindPart(battleUI, "MiniMap");
    ShowPart(miniMapPanel, true);
    miniMapFog = FindPart(miniMapPanel, "MinimapFog");
    ShowPart(miniMapFog, false);
    miniMapObjectList = FindPart(miniMapPanel, "MinimapObjectList");

    auto* picture = miniMapPanel ? miniMapPanel->Get<Sprite>() : nullptr;
    if (!picture) return;
    if (game->map == GameTerms::Bridge) {
        // Kept before the picture changes: the panel below is shifted by the difference between
        // the old height and the new one.
        const float height = picture->size.y;
        picture->sprite = "map_2";
        picture->TakeNaturalSize();  // it is lower, and what hangs below it makes room for the fight
        if (auto* team = FindPart<engine::Widget>(battleUI, "TeamInfo")) team->top.offset += height - picture->size.y;
    }
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    float length = 0, breadth = 0;
    if (!world || !world->TerrainMap() || !world->TerrainMap()->GetMapSize(length, breadth)) return;
    // Must come after the picture has its final size. The margin is taken off before dividing: a
    // picture 245 wide and a world 100 long give 2, so a unit at x = 10 gets its sign at 20.
    worldToMinimapCoordRatio_X = (picture->size.x - marginX) / length;
    worldToMinimapCoordRatio_Y = (picture->size.y - marginY) / breadth;
}

void ZKUIEvent_GamePlay::UpdateMiniMap() {
    // Counts frames, not time: with a limit of 1, a pass over the units comes after about thirty
    // calls, however long those took.
    if (timeValue < UPDATE_TIME_MINIMAP_ICON_MINION) {
        timeValue += 1.0f / 30;
        return;
    }
    timeValue = 0;
    const ZKEntityManager* entities = ZKEntityManager::Singleton();
    if (!entities || !miniMapObjectList) return;
    for (ZKEntityObject* entity : entities->contEntityList)
        if (auto* unit = engine::As<ZKUnitEntity>(entity)) ShowOnMiniMap(*unit);
}

/// A sign is made once, when its unit first stands on the battlefield, and follows it from then on.
void ZKUIEvent_GamePlay::ShowOnMiniMap(ZKUnitEntity& unit) {
    // Being seen asks only that the unit is not deactivated, while making a sign asks for full
    // activation, because InitializeMiniMap leaves the sign of a unit in another state without its
    // looks.
    const bool isSeen = unit.currentActivation != Activation::Deactivated && unit.IsAlive() && unit.isUIVisible;
    if (!unit.miniMapTransform && isSeen && unit.currentActivation == Activation::Activated) GenerateMinimapIcon(&unit);
    if (!unit.miniMapTransform) return;
    unit.miniMapTransform->SetVisible(isSeen);
    // A hidden sign is not moved. It gets its place again in the pass that shows it. The map is
    // flat, so the world's z becomes its y.
    if (isSeen)
        unit.miniMapTransform->SetLocalPosition(
            {unit.position.x * worldToMinimapCoordRatio_X, unit.position.z * worldToMinimapCoordRatio_Y, 0});
}

void ZKUIEvent_GamePlay::GenerateMinimapIcon(ZKUnitEntity* unit) {
    const std::string kind = unit->IsHero() ? "MiniMap_Hero_Entity" : "MiniMap_Unit_Entity";
    Object* icon = ownerScene->LoadPrefabFromFile("Base/UI/Prefabs/Game_Play/" + kind);
    // Stored before the checks below. A failed load leaves null here, so the next pass tries
    // again, whereas a sign without children counts as made and is not loaded a second time.
    unit->miniMapTransform = icon;
    if (!icon) return engine::Log::Debug("프리팹 호출 실패!");
    icon->SetParent(miniMapObjectList, false);
    if (!icon->ChildCount()) return;
    // Champions get a picture and a border, other units a single sprite. InitializeMiniMap relies
    // on this split.
    if (unit->IsHero()) {
        unit->miniMapTex = icon->Child(0)->Get<engine::Picture>();
        unit->border = FindPart<Sprite>(icon, "MiniMap_Unit_Entity_Border");
    } else {
        unit->miniMap = icon->Child(0)->Get<Sprite>();
    }
    InitializeMiniMap(unit);
}

// How signs look -----------------------------------------------------------------------------------------------------

/// The player's own champion lies over the others, in a golden ring.
static void StyleHero(ZKUnitEntity& hero) {
    // Lifts face and ring together: others use depths 9 and 10, the player's own 11 and 12, so its
    // face also covers the rings of the rest. Structures at 7 and minions at 5 lie below them all.
    const int above = hero.IsPlayer() ? 2 : 0;
    ShowPart(FindPart(hero.miniMapTransform, "Own"), hero.IsPlayer());
    if (hero.miniMapTex) {
        hero.miniMapTex->picture = "CircleIcon/" + ZKHeroDataDefine::HeroMiniIcon(&hero);
        hero.miniMapTex->depth = 9 + above;
    }
    if (!hero.border) return;
    hero.border->sprite = ZKHeroDataDefine::MiniMapHeroBorder(hero.forceCode);
    hero.border->depth = 10 + above;
    if (hero.forceCode == GameTerms::Red) hero.border->color = {0.85f, 0.12f, 0.12f, 1};
}

void ZKUIEvent_GamePlay::InitializeMiniMap(ZKUnitEntity* unit) {
    struct Structure {
        Form form;
        const char* sprite;
        float size;
    };
    static constexpr Structure structures[] = {{Form::Structure_Citadel_Blue, "minimap_hq_blue", 20},
                                               {Form::Structure_Citadel_Red, "minimap_hq_red", 20},
                                               {Form::Structure_Turret_Blue, "minimap_turret_blue", 15},
                                               {Form::Structure_Turret_Red, "minimap_turret_red", 15}};
    constexpr engine::Color red{1, 0, 0, 1}, other{0.11f, 0.9f, 0.95f, 1};

    Sprite* sign = unit->miniMap;
    // Emptied first, so that a unit which is not active shows no leftover picture after the return
    // below.
    if (sign) sign->sprite.clear();
    if (unit->currentActivation != Activation::Activated || !unit->miniMapTransform) return;
    if (unit->IsHero()) return StyleHero(*unit);
    if (!sign) return;
    // The form decides picture and size, and the picture already carries the side's colour, so no
    // tint is set. Whatever is not in the table falls through to the minion's sign.
    for (const Structure& each : structures) {
        if (each.form != unit->formCode) continue;
        sign->sprite = each.sprite;
        sign->size = {each.size, each.size};
        sign->depth = 7;
        return;
    }
    sign->sprite = "minimap_minion";
    sign->depth = 5;
    // Only Red is told apart; units of any other side share the second colour.
    sign->color = unit->forceCode == GameTerms::Red ? red : other;
    unit->miniMapTransform->SetLocalScale({0.4f, 0.4f, 1});
}

void ZKUIEvent_GamePlay::PingMiniMap(ZKUnitEntity* target, UIButtonPing::TYPE type) {
    static constexpr const char* effects[] = {"Ping_Map_Warning", "Ping_Map_Help", "Ping_Map_Upo"};
    constexpr float seconds = 5;
    // The type is also the index into the three effect names, so it is checked against both ends
    // before use.
    if (!target || !miniMapObjectList || type < UIButtonPing::Warning || type > UIButtonPing::Upo) return;
    const bool isCentre = type == UIButtonPing::Upo;
    // Upo is shown at the middle of the map and needs no sign of the target, though a target must
    // still be given. The other two need the sign for its position.
    if (!isCentre && !target->miniMapTransform) return;
    ZKMeshEffectWrapper* effect = ZKMeshEffectContainer::GetMeshEffect(effects[type]);
    if (!effect || !effect->meshEffect) return;
    effect->meshEffect->SetParent(miniMapObjectList, false);
    // The position is copied once and the effect hangs on the list, not on the sign, so it stays
    // put for its five seconds while the unit walks on.
    effect->meshEffect->SetLocalPosition(isCentre ? engine::Vector3{} : target->miniMapTransform->LocalPosition());
    effect->StartEffect(seconds);
}
