#pragma once

#include <string>

#include "engine/interface/Controls.h"
#include "engine/interface/Widgets.h"

class Graduation;
class ZKUnitEntity;

/// The bar of life and mana above a unit. Draws itself anew when the unit's values change, not every frame.
class ZKWorldUI_StatusBar : public engine::Component {
public:
    void Loaded() override;
    void FirstFrame() override;

    void SetOwner(ZKUnitEntity* Owner);
    ZKUnitEntity* Owner() const { return owner; }
    void SetScale(engine::Vector2 scale) { savedScaleValue = scale; }
    void AddScale(float x, float y) { object->SetLocalScale({x, y, object->LocalScale().z}); }
    void Activate(bool on);
    void UpdateVisibility();  // every frame

    bool Initialize(ZKUnitEntity* OwnerEntity);  // false before the bar's first frame
    void CombatStatusChanged() { UpdateVisualInfo(); }
    void UpdateVisualInfo();
    void UpdateLife();
    void UpdateMagic();
    void UpdateLevel();
    void UpdateUnitExperience();
    void HeroNickNameSetting();
    bool IsOfChampion() const;
    bool IsOfBoss() const;
    bool IsShown() const { return mainPanel && mainPanel->alpha > 0; }
    void ShowName(float share);
    static std::string ScoreHeroIcon(const ZKUnitEntity* hero);  // its name

    // From the layout; a bar may lack any of them.
    engine::Ref<engine::Bar> slider_Life, slider_Magic, slider_Experience;
    engine::Ref<engine::Label> levelLabel, nickName;
    engine::Ref<engine::Object> ownFrame;  // tells the player's champion from his allies,
    engine::Color ownColor;                // as does the colour of his life

    engine::Ref<ZKUnitEntity> owner;
    engine::Ref<engine::Panel> mainPanel;
    engine::Ref<Graduation> graduation;
    engine::Object* selfTransform = nullptr;
    engine::Vector3 selfPosition;  // where it was made
    engine::Vector2 savedScaleValue;
    bool started = false, initialized = false;
    bool isOwn = false;  // the player's champion

    // How it makes way for others, see `ChampionBars`.
    bool makesWay = false;
    float lift = 0, nameShows = 1, nameWidth = 0;

    // As drawn last.
    float prevSavedLifePoint = 0, prevSavedLifePointMax = 0;
    float prevSavedMagicPoint = 0, prevSavedMagicPointMax = 0;
    float prevSaveExperience = 0, prevSaveExperienceMax = 0;
    int prevSavedLevel = 0;

private:
    void ShowWhose();
    void Arrange();

    engine::Ref<ZKUnitEntity> observed;  // tells of its changes
};

void RegisterZKWorldUI_StatusBar();
