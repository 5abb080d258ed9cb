/*
 * Runs a skill button: each frame it redraws the button from the skill's state, and it turns
 * touches into casts. A press on an aimed skill becomes a drag once the finger has moved far
 * enough, and otherwise a tap on release; skills without aim go through OnClick. A tap while the
 * champion is held up is remembered in isOwed and made good by UseAfterwards. Frame must have
 * found the champion and his skill before input has an effect, and the casts end in TryUsingSkill.
 */
#include "hud/battle/UIButtonSkill.h"

#include "account/MyInfo.h"
#include "ai/ZKPlayerControlAI.h"
#include "combat/ZKComponent_Buff.h"
#include "data/ZKGlobalData.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "hud/battle/BattleButton.h"
#include "hud/input/MoveToPixel.h"
#include "hud/input/PlayerOrder.h"
#include "hud/input/ZKTouchMaster.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"
#include "tutorial/TutorialManager.h"
#include "ui/ScreenParts.h"
#include "ui/ZKSoundContainer.h"

using engine::Color;
using engine::Notification;
using engine::Object;
using engine::Vector2;

static constexpr float dragThreshold = 400;  // squared units
static constexpr Color dim{0.4f, 0.4f, 0.4f, 1}, bright{1, 1, 1, 1}, unseen{1, 1, 1, 0};
static constexpr int iconDepth = 1, draggedIconDepth = 20;

// Set-up -------------------------------------------------------------------------------------------------------------

void UIButtonSkill::FirstFrame() {
    // EndDrag puts the icon back here, so this has to be read before a drag can move it.
    if (icon) iconHome = icon->LocalPosition();
    // The final skill has two level lights, the others four. Entries that the layout doesn't
    // supply are empty, hence the null check in HIdeButtonWithOutIcon.
    levelLight.resize(slot == ZKSkillScriptDefine::SLOT_GUNG ? 2 : 4);
    for (const auto& light : levelLight)
        ShowPart(light, false);
    for (Object* part : {SkillUpSprite.Get(), manaLock.Get(), toggleState.Get()})
        ShowPart(part, false);
    if (coolTimeLabel) coolTimeLabel->object->SetVisible(false);
    if (skillIcon) skillIcon->color = dim;
    if (progressBar) progressBar->color = unseen;
}

// Succeeds even when the slot holds no skill: Frame then stops at its own check of skillData. The
// icon comes after the check of myCharacter, which ChangeSkillIconTexture uses unchecked.
bool UIButtonSkill::Initialize() {
    myCharacter = BattleButton::OwnHero();
    if (!myCharacter || !myCharacter->Skill()) return false;
    skillData = myCharacter->Skill()->GetSkillBySlotType(slot);
    ChangeSkillIconTexture();
    return initialized = true;
}

void UIButtonSkill::ChangeSkillIconTexture() {
    if (skillIcon)
        skillIcon->texture =
            ZKHeroDataDefine::HeroSkillIcon(ZKUniqueCodeInfo::GetMiddleCode(myCharacter->entityCode), slot);
}

void UIButtonSkill::Frame() {
    if (!initialized && !Initialize()) return;
    if (!myCharacter || !myCharacter->Skill() || !skillData) return;
    // Goes first, so that a finger that has vanished cancels the drag before anything else is
    // worked out for this frame.
    if (isPressed) FollowFinger();
    UpdateCheckSkillLevelUp();
    UpdateCheckSkillLevel();
    UpdateManaLock();
    // Renewed each frame, because OnPress, OnClick and UseAfterwards choose between aiming and
    // casting at once by it.
    isDraggable = skillData->useType != ZKSkillScriptDefine::SkillUseType::Self;
    const bool isDead = myCharacter->IsDead();
    if (skillIcon) skillIcon->grey = isDead;
    Activate(!isDead && myCharacter->Skill()->IsSkillUsable(slot));
    UpdateProgressBar(skillData->RemainingCoolTime());
    if (isOwed) UseAfterwards();
}

// What it shows ------------------------------------------------------------------------------------------------------

void UIButtonSkill::Activate(bool Flag) {
    // The colour is touched on a change alone. That works from the start because FirstFrame dims
    // the icon and activate begins as false.
    if (Flag == activate) return;
    activate = Flag;
    if (skillIcon) skillIcon->color = activate ? bright : dim;
}

void UIButtonSkill::UpdateManaLock() {
    // A skill that is toggled on shows no lock, whatever it costs. Otherwise a cost of 60 with 50
    // magic points locks, and with 60 points it doesn't.
    const bool isLocked = !skillData->toggleState && skillData->mpCost > myCharacter->MagicPoint();
    if (isLocked == isManaLock) return;
    isManaLock = isLocked;
    ShowPart(manaLock, isLocked);
}

void UIButtonSkill::UpdateCheckSkillLevelUp() {
    const int points = myCharacter->Skill()->AvailableSkillPoint();
    // IsSkillUpAvailable is asked again only when the number of points changes. The starting value
    // of -1 lets the first count through, even 0.
    if (points == latestAvailableSkillPoint) return;
    latestAvailableSkillPoint = points;
    ShowPart(SkillUpSprite, points > 0 && myCharacter->Skill()->IsSkillUpAvailable(slot));
}

void UIButtonSkill::UpdateCheckSkillLevel() {
    const int level = skillData->CurrentSkillLevel();
    if (level == latestSkillLevel) return;
    latestSkillLevel = level;
    // Level 2 shows lights 0 and 1 and leaves the others as they are; a level below 1 hides the
    // whole row.
    for (size_t i = 0; i < levelLight.size(); ++i)
        if (level < 1 || static_cast<int>(i) < level) ShowPart(levelLight[i], level > 0);
}

void UIButtonSkill::UpdateProgressBar(float RemainTime) {
    // An idle button returns here. Once a cool time has begun, the call in which it runs out still
    // goes through to the end, to ring, empty the bar and hide the label; the next call returns
    // here again.
    if (!isProgressCoolTime) {
        if (RemainTime <= 0) return;
        isProgressCoolTime = true;
        if (progressBar) progressBar->color = dim;
    }
    isProgressCoolTime = RemainTime > 0;
    constexpr float longWait = 3;  // seconds; what is ready sooner would ring all the time
    if (!isProgressCoolTime && skillData->totalCoolTime >= longWait) ZKSoundContainer::PlaySound("UI_Ready");
    if (progressBar)
        progressBar->fill = isProgressCoolTime ? BattleButton::Share(RemainTime, skillData->totalCoolTime) : 0;
    if (!coolTimeLabel) return;
    // One is added so that the last fraction of a second doesn't read 0.
    coolTimeLabel->text = engine::ToText(engine::ToInt(RemainTime) + 1);
    coolTimeLabel->object->SetVisible(isProgressCoolTime);
}

// Press and drag -----------------------------------------------------------------------------------------------------

/// The finger that drags another skill aims it; nobody else takes that aim back.
static bool IsAnotherDragged() {
    const ZKTouchMaster* touches = ZKTouchMaster::Singleton();
    return touches && touches->IsHandedOn();
}

void UIButtonSkill::OnPress(const Notification& touch) {
    // A running drag keeps its finger: a second press can't replace touchId. Skills without aim
    // are never pressed in this sense and are left to OnClick.
    if (isDrag || !myCharacter || !activate || !isDraggable || ZKGlobalData::Singleton()->isRejoining) return;
    touchId = touch.touch;
    firstPosition = touch.position;
    isPressed = true;
}

void UIButtonSkill::FollowFinger() {
    Vector2 finger;
    // The touch can end without OnRelease being called; then the press is dropped and nothing is
    // cast.
    if (!engine::Touches::Find(touchId, finger)) return CancelPress();
    // The limit is 20 units, squared to save a root, and is measured in layout units rather than
    // pixels. A move of 12 by 16 gives 144 + 256 = 400 and is still a tap; 13 by 16 gives 425 and
    // starts the drag.
    if (isDrag)
        HoldIconBelow(finger);
    else if (Vector2::SqrLength(engine::Touches::InUnits(object, finger - firstPosition)) > dragThreshold)
        StartDrag();
}

/// Small and under the finger, where it hides nothing that the finger aims at.
void UIButtonSkill::HoldIconBelow(Vector2 finger) {
    constexpr float size = 0.5f, distance = 64;
    if (!icon) return;
    // Starts from the finger each frame, so the offset that follows doesn't add up.
    MoveToPixel(icon, finger);
    icon->SetLocalPosition(icon->LocalPosition() - engine::Vector3{0, distance, 0});
    icon->SetLocalScale(engine::One * size);
}

/// The icon goes with the finger from now on, and the finger aims on the battlefield.
void UIButtonSkill::StartDrag() {
    // The skill is begun without a target, and the drag supplies the aim. If it is refused,
    // isPressed is cleared, so the later release doesn't count as a tap either.
    if (IsAnotherDragged() || !myCharacter->Skill()->TryUsingSkill(slot, false)) {
        isPressed = false;
        return;
    }
    isDrag = true;
    if (ZKTouchMaster* touches = ZKTouchMaster::Singleton()) touches->HandOn(touchId);
    HIdeButtonWithOutIcon(true);
    if (TutorialManager::isPlayTutorial()) TutorialManager::Singleton()->DragSkill();
}

// Undoes what StartDrag and HoldIconBelow did to the look of the button. Both ways out of a drag,
// OnRelease and CancelPress, come through here.
void UIButtonSkill::EndDrag() {
    isDrag = false;
    HIdeButtonWithOutIcon(false);
    if (!icon) return;
    icon->SetLocalPosition(iconHome);
    icon->SetLocalScale(engine::One);
}

void UIButtonSkill::OnRelease(const Notification& touch) {
    if (!isPressed || touch.touch != touchId) return;
    if (touch.canceled) return CancelPress();
    touchId = NoTouch;
    isPressed = false;
    // No drag has begun, so the finger has hardly moved: it was a tap.
    if (!isDrag) return TapAim();
    // The release is the answer to the aim: it goes on to the battlefield.
    if (ZKTouchMaster* touches = ZKTouchMaster::Singleton()) touches->touchOnWidget = false;
    EndDrag();
}

/// The finger has gone without a release: nothing is cast.
void UIButtonSkill::CancelPress() {
    // Also called by Hidden, with or without a press. Before a drag there is only the press to
    // forget; during one, a skill that still waits for its aim has to be told to stop waiting.
    touchId = NoTouch;
    isPressed = false;
    if (!isDrag) return;
    if (skillData && skillData->isSkillUIOnCollectingStage) skillData->CancelInfoCollect();
    EndDrag();
}

// Switches the sprites off instead of hiding the objects. Which lights are visible is up to
// UpdateCheckSkillLevel, and that choice is still there when the sprites come back.
void UIButtonSkill::HIdeButtonWithOutIcon(bool hide) {
    if (skillIcon) skillIcon->depth = hide ? draggedIconDepth : iconDepth;
    if (auto* own = Get<engine::Sprite>()) own->SetEnabled(!hide);
    for (Object* light : levelLight)
        if (auto* sprite = light ? light->Get<engine::Sprite>() : nullptr) sprite->SetEnabled(!hide);
}

// Use ----------------------------------------------------------------------------------------------------------------

static engine::Vector3 WalkOf(const ZKUnitEntity& hero) {
    const ZKPlayerControlAI* agent = hero.PlayerAgent();
    // Without an agent the result is the same at the tap and afterwards, so such a champion never
    // counts as sent elsewhere.
    return agent ? agent->walkDestination : engine::Zero;
}

// More than a question: while the champion is held up it records the tap and where he was going,
// and a later tap overwrites that place. When he is free it returns isOwed, so a new tap doesn't
// overtake one that is still owed.
bool UIButtonSkill::IsPostponed() {
    if (!myCharacter->Skill()->IsHeldUp()) return isOwed;
    BattleButton::ShowTouch(object);
    walkThen = WalkOf(*myCharacter);
    return isOwed = true;
}

void UIButtonSkill::TapAim() {
    if (!IsPostponed() && !IsAnotherDragged()) UseOnTarget(!MyInfo::Singleton()->VirtualPad());
}

void UIButtonSkill::UseOnTarget(bool mayAim, bool isLeaving) {
    if (!myCharacter->Skill()->IsSkillReady(slot)) return;
    // With mayAim the skill is tried even if no target was found. Without it, a missing target
    // ends in the no-target sign and nothing is cast.
    const bool onTarget = ZKGameWorld::Singleton()->TakeTarget(*skillData, mayAim, isLeaving);
    onTarget || mayAim ? Try(onTarget) : BattleButton::ShowNoTarget(object);
}

/// A skill that is tapped before the last one, or a stun, is over comes right afterwards, aimed at who is there then. A
/// champion who has been sent elsewhere meanwhile doesn't run back for it.
void UIButtonSkill::UseAfterwards() {
    // Death cancels the debt. If he is alive but still held up, or another skill is being dragged,
    // it stays for the next frame.
    isOwed = myCharacter->IsAlive();
    if (!isOwed || myCharacter->Skill()->IsHeldUp() || IsAnotherDragged()) return;
    // Must be cleared before the cast: UseSkill asks IsPostponed, which returns isOwed for a free
    // champion and would put the skill off again.
    isOwed = false;
    if (myCharacter->Buff()->IsBuffActive(ZKBuffDefine::TownPortalBuff)) return;  // he has thought better of it
    // By now the player looks at something else: no aim opens.
    isDraggable ? UseOnTarget(false, !(WalkOf(*myCharacter) == walkThen)) : UseSkill();
}

void UIButtonSkill::OnClick(const Notification&) {
    // An aimed skill is handled on release by TapAim, so a click passes it by unless it is toggled
    // on.
    if (!skillData || !activate || (isDraggable && !skillData->toggleState) || IsAnotherDragged()) return;
    const bool isAimed = skillData->useType != ZKSkillScriptDefine::SkillUseType::Self;
    if (isAimed && MyInfo::Singleton()->VirtualPad() && !ZKGameWorld::Singleton()->TakeTarget(*skillData, false))
        return BattleButton::ShowNoTarget(object);
    UseSkill();
}

// Repeats the conditions of OnPress, which it bypasses, and then takes the same path as a finger:
// TapAim for an aimed skill, OnClick for the rest.
void UIButtonSkill::Tap() {
    if (!myCharacter || !activate || !object->Shown() || ZKGlobalData::Singleton()->isRejoining) return;
    isDraggable ? TapAim() : OnClick({});
}

void UIButtonSkill::UseSkill() {
    if (!myCharacter || IsPostponed()) return;
    if (!skillData->IsSkillAvailable) return engine::Log::Warning("Skill Available is false!!!!");
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    // Passes on whether the world has a target at present; it doesn't look for a new one.
    Try(world && world->Target);
}

void UIButtonSkill::Try(bool onTarget) {
    // The touch effect appears only if the skill was accepted.
    if (myCharacter->Skill()->TryUsingSkill(slot, onTarget)) BattleButton::ShowTouch(object);
}

// Levels -------------------------------------------------------------------------------------------------------------

bool UIButtonSkill::IsLevelUp() const {
    // The visible sprite is itself the state: UpdateCheckSkillLevelUp decides, and OnUpgrade
    // relies on it.
    return SkillUpSprite && SkillUpSprite->Visible();
}

void UIButtonSkill::OnUpgrade() {
    if (IsLevelUp() && myCharacter) UpgradeSkill();
}

void UIButtonSkill::UpgradeSkill() {
    // Gives an order and leaves the level alone. The lights follow once UpdateCheckSkillLevel
    // reads a new level from the skill.
    PlayerOrder order(*myCharacter, ZKTurnEventDefine::SkillUpButtonPressed);
    order.skill = static_cast<uint8_t>(slot);
    order.Give();
    ZKSoundContainer::PlaySound("UI_Upgrade");
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUIButtonSkill() {
    engine::Describe<UIButtonSkill>("UIButtonSkill")
        .Fields<&UIButtonSkill::slot, &UIButtonSkill::SkillUpSprite, &UIButtonSkill::manaLock,
                &UIButtonSkill::toggleState, &UIButtonSkill::levelLight, &UIButtonSkill::icon,
                &UIButtonSkill::skillIcon, &UIButtonSkill::progressBar, &UIButtonSkill::coolTimeLabel>()
        .Operations<&UIButtonSkill::OnUpgrade>();
}
