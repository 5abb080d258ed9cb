/*
 * Shows a unit's life, mana, level and experience in a bar and redraws only what has changed.
 * `SetOwner` ties the bar to a unit and listens to its combat component, whose changes lead to
 * `UpdateVisualInfo`; each value is compared there with the one drawn last. `UpdateVisibility`
 * runs beside that: it completes the setup once the bar has had its first frame, notices whether
 * the owner is the player's champion and shows or hides the bar through the panel's alpha.
 */
#include "hud/battle/ZKWorldUI_StatusBar.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "combat/ZKComponent_Combat.h"
#include "data/UserInfo.h"
#include "data/ZKHeroDataDefine.h"
#include "engine/base/Text.h"
#include "engine/draw/TextLayout.h"
#include "engine/scene/Values.h"
#include "hud/battle/BattleButton.h"
#include "hud/battle/Graduation.h"
#include "sim/ZKUnitEntity.h"

static constexpr float LeastChange = 0.001f;

/// Whether a value or its maximum has moved far enough to be drawn; keeps both when it has.
static bool HasChanged(float value, float most, float& drawn, float& drawnMost) {
    // Compares with what was drawn last, not with the last value seen, so small steps add up:
    // after three steps of 0.0004 the distance is 0.0012 and the bar is drawn.
    if (std::abs(value - drawn) <= LeastChange && std::abs(most - drawnMost) <= LeastChange) return false;
    drawn = value;
    drawnMost = most;
    return true;
}

void ZKWorldUI_StatusBar::Loaded() {
    selfTransform = object;
    selfPosition = object->Position();
    mainPanel = Get<engine::Panel>();
    graduation = Get<Graduation>();
    if (graduation) graduation->Init();
}

void ZKWorldUI_StatusBar::FirstFrame() {
    if (slider_Experience) slider_Experience->SetQuiet(0);
    if (slider_Life) slider_Life->object->SetVisible(true);
    // `Initialize` refuses to work before this is set, so the quiet zero above cannot overwrite
    // experience it has drawn.
    started = true;
}

// False means not yet: `UpdateVisibility` tries again until it succeeds. The owner must be set
// before the name and the values, which are read from it.
bool ZKWorldUI_StatusBar::Initialize(ZKUnitEntity* OwnerEntity) {
    if (!started || !OwnerEntity) return false;
    owner = OwnerEntity;
    HeroNickNameSetting();
    UpdateVisualInfo();
    object->name = owner->object->name + "_StatusBar";
    return initialized = true;
}

void ZKWorldUI_StatusBar::SetOwner(ZKUnitEntity* Owner) {
    owner = Owner;
    if (!owner) return;
    // `observed` remembers who was registered last, so setting the same owner again adds no second
    // observer.
    if (owner != observed && owner->Combat()) {
        observed = owner;
        // The registration is not removed when the bar goes, so the callback holds a reference it
        // can test instead of a bare `this`.
        owner->Combat()->AddObserver([bar = engine::Ref(this)](ZKComponent_Combat&) {
            if (bar) bar->CombatStatusChanged();
        });
    }
    if (mainPanel && owner->IsDead()) mainPanel->alpha = 0;
}

void ZKWorldUI_StatusBar::Activate(bool on) {
    // Hiding is allowed at any time, showing only with an owner whose `isUIVisible` is set. If
    // nothing would change, the object is left alone.
    if (on != object->Visible() && (!on || (owner && owner->isUIVisible))) object->SetVisible(on);
}

/// The match says late whose champion is whose.
void ZKWorldUI_StatusBar::ShowWhose() {
    // Flips the state instead of setting it, so it may be called only when `isOwn` is wrong. The
    // swap keeps the colour not in use in `ownColor`, and a second call restores both. `Arrange`
    // needs an owner.
    isOwn = !isOwn;
    if (ownFrame) ownFrame->SetVisible(isOwn);
    if (engine::Sprite* life = slider_Life ? slider_Life->Get<engine::Sprite>() : nullptr)
        std::swap(life->color, ownColor);
    Arrange();
}

bool ZKWorldUI_StatusBar::IsOfChampion() const {
    return owner && owner->IsHero();
}
bool ZKWorldUI_StatusBar::IsOfBoss() const {
    // What marks a boss here is the bar: a unit that is no champion but has a label for its name.
    return owner && !owner->IsHero() && nickName;
}

void ZKWorldUI_StatusBar::ShowName(float share) {
    nameShows = share;
    if (nickName) nickName->color.a = share;
}

/// The own champion's bar is on top, below it those of enemy champions and bosses, of allied champions and of all
/// others; among equals the nearer one.
void ZKWorldUI_StatusBar::Arrange() {
    constexpr int apart = 20000;  // no battlefield is as deep
    // The kind outweighs the position: the own champion at z 10 gets -1000 + 60000 = 59000, an
    // enemy champion at z -5 gets 500 + 40000 = 40500. This holds while the z of two units differs
    // by less than 200.
    const int kind = isOwn ? 3 : !IsOfChampion() && !IsOfBoss() ? 0 : owner->IsMyTeam() ? 1 : 2;
    if (mainPanel) mainPanel->depth = static_cast<int>(owner->object->Position().z * -100) + kind * apart;
}

void ZKWorldUI_StatusBar::UpdateVisibility() {
    if (!initialized) Initialize(owner);
    if (!owner || !mainPanel) return;
    // Compared anew at each call, since the answer of `OwnHero` can change after the bar was set
    // up.
    if (isOwn != (owner == BattleButton::OwnHero())) ShowWhose();
    mainPanel->alpha = owner->IsAlive() && owner->isUIVisible && owner->VisibleToCamera() ? 1 : 0;
}

// Values -------------------------------------------------------------------------------------------------------------

void ZKWorldUI_StatusBar::UpdateVisualInfo() {
    if (!owner) return;
    UpdateLife();
    UpdateMagic();
    UpdateLevel();
    UpdateUnitExperience();
    Arrange();
}

void ZKWorldUI_StatusBar::UpdateLife() {
    if (!owner || !slider_Life) return;
    const float life = owner->LifePoint(), most = owner->LifePointMax();
    // The maximum is watched too: if it rises from 1000 to 1250 while life stays at 500, the
    // filled part has to shrink although life did not move.
    if (!HasChanged(life, most, prevSavedLifePoint, prevSavedLifePointMax)) return;
    if (graduation) graduation->SetLiftPoint(static_cast<int>(most));
    slider_Life->SetQuiet(BattleButton::Share(life, most));
}

void ZKWorldUI_StatusBar::UpdateMagic() {
    if (!owner || !slider_Magic) return;
    const float magic = owner->MagicPoint(), most = owner->MagicPointMax();
    if (HasChanged(magic, most, prevSavedMagicPoint, prevSavedMagicPointMax))
        slider_Magic->SetQuiet(BattleButton::Share(magic, most));
}

void ZKWorldUI_StatusBar::UpdateLevel() {
    // The level drawn last starts at 0, so a unit of level 0 leaves the label as the layout made
    // it.
    if (!owner || !levelLabel || owner->level == prevSavedLevel) return;
    levelLabel->text = engine::ToText(prevSavedLevel = owner->level);
}

void ZKWorldUI_StatusBar::UpdateUnitExperience() {
    if (!owner || !slider_Experience || !owner->Combat()) return;
    const auto gathered = static_cast<float>(owner->Combat()->AccumulatedCurrentLevelExperience());
    const auto required = static_cast<float>(owner->Combat()->RequiredExperienceToNextLevel());
    // The two numbers only decide whether to draw; the share itself comes from `ExperienceShare`.
    // The required amount is compared as well, because it can change with the level.
    if (HasChanged(gathered, required, prevSaveExperience, prevSaveExperienceMax))
        slider_Experience->SetQuiet(BattleButton::ExperienceShare(*owner));
}

void ZKWorldUI_StatusBar::HeroNickNameSetting() {
    if (!nickName) return;
    // A player's nickname goes before the champion's name, and what is no champion is named as a
    // boss by its code. The owner must be set, as it is not tested here.
    if (owner->linkedUserData)
        nickName->text = owner->linkedUserData->nickname;
    else
        nickName->text = owner->IsHero() ? ScoreHeroIcon(owner) : ZKHeroDataDefine::BossName(owner->entityCode);
    const float width = engine::MeasureText(nickName->text, nickName->font, 0, false, false).x;
    // The width the name really takes: 180 in a label of 150 counts as 150, while 90 stays 90.
    nameWidth = std::min(width, nickName->size.x);  // longer ones shrink
}

std::string ZKWorldUI_StatusBar::ScoreHeroIcon(const ZKUnitEntity* hero) {
    return ZKHeroDataDefine::HeroName(hero);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterZKWorldUI_StatusBar() {
    engine::Describe<ZKWorldUI_StatusBar>("ZKWorldUI_StatusBar")
        .Fields<&ZKWorldUI_StatusBar::slider_Life, &ZKWorldUI_StatusBar::slider_Magic,
                &ZKWorldUI_StatusBar::slider_Experience, &ZKWorldUI_StatusBar::levelLabel,
                &ZKWorldUI_StatusBar::nickName, &ZKWorldUI_StatusBar::ownFrame, &ZKWorldUI_StatusBar::ownColor>();
}
