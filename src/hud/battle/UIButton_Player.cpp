/*
 * Binds a portrait to a champion by its slot and keeps its health, level, respawn time and frame
 * up to date. Loaded sets the team size for the mode, which IsAlly and the lookup in FirstFrame
 * depend on; a portrait without a champion hides itself. A click on an ally toggles the camera's
 * following, one on an opponent attacks. The followed slot is shared by the portraits, and each
 * compares it with its own in Frame to drop its highlight when the camera or the player has moved
 * on.
 */
#include "hud/battle/UIButton_Player.h"

#include <cmath>

#include "account/MyInfo.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Combat.h"
#include "data/GameTerms.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/draw/Camera.h"
#include "engine/interface/Controls.h"
#include "engine/scene/Tween.h"
#include "engine/scene/Values.h"
#include "hud/battle/BattleButton.h"
#include "hud/input/ZKCameraManager.h"
#include "hud/input/ZKClickLandAndMove.h"
#include "map/Component_Fog.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKUnitEntity.h"
#include "ui/ScreenParts.h"

using Mode = GameTerms::Mode;
using engine::Vector2;
using CameraState = ZKCameraManager::State;

static constexpr int firstEnemy = 10;  // slots of opponents in layouts, but for the arena's
static constexpr float pingSeconds = 1.5f, pingGrowth = 0.5f;

// Null for an empty place or a slot out of range; FirstFrame then hides the portrait.
static ZKUnitEntity* HeroAt(const ZKGamePlay_TeamInfo* team, int index) {
    if (!team || index < 0 || index >= static_cast<int>(team->contHero.size())) return nullptr;
    return team->contHero[static_cast<size_t>(index)];
}

void UIButton_Player::Loaded() {
    Focus->slot = -1;
    const Mode mode = GameTerms::Current()->mode;
    const bool isCrowded = mode == Mode::Arena || mode == Mode::Challenge;
    const bool isAlone = GameTerms::Current()->isStage();
    TeamCount = isCrowded ? 5 : 3;
    // With teams of three, slots 3 to 9 belong to nobody. In a stage the portraits from 10 up go
    // as well.
    if ((!isCrowded && slot >= 3 && slot < firstEnemy) || (isAlone && slot >= firstEnemy)) object->SetVisible(false);
}

void UIButton_Player::FirstFrame() {
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    if (!world) return;
    if (IsAlly()) {
        player = HeroAt(world->TeamInfo(), slot);
    } else {
        // Moves the opponents' slots up to directly behind the allies'. With teams of three, slot
        // 11 becomes 11 + 3 - 10 = 4, and 4 - 3 picks the second opponent. The result is never
        // below TeamCount, so IsAlly still says no afterwards.
        if (GameTerms::Current()->mode != Mode::Arena && slot >= firstEnemy) slot += TeamCount - firstEnemy;
        player = HeroAt(world->EnemyInfo(), slot - TeamCount);
    }
    if (!player) return object->SetVisible(false);

    if (player == BattleButton::OwnHero() && GameTerms::Current()->isLaneMatch()) ShowOwn();
    if (portrait) BattleButton::ShowFace(*portrait, *player);
    const std::string frame = player->forceCode == GameTerms::Blue ? "frame_team_blue" : "frame_team_red";
    if (auto* sprite = Get<engine::Sprite>()) sprite->sprite = frame;
    if (auto* button = Get<engine::Button>()) button->normal = frame;
}

void UIButton_Player::ShowOwn() {
    if (auto* sprite = Get<engine::Sprite>()) sprite->size = {56, 66};
    if (auto* highlight = blow ? blow->Get<engine::Sprite>() : nullptr) highlight->size = {60, 71};
    if (exp) exp->object->SetVisible(true);
}

void UIButton_Player::Frame() {
    if (!player) return;
    if (pingTime > 0) {
        // Held at exactly 0, so that the test below is true once, in the frame in which the ping
        // ends.
        pingTime = std::max(0.0f, pingTime - engine::Clock::FrameTime());
        if (pingTime == 0 && ping) ping->object->SetVisible(false);
    }
    // lv is what the label shows; the text is built again only when the level differs from it.
    if (level && lv != player->level) level->text = engine::ToText(lv = player->level);

    ShowAlive();
    if (!IsAlly()) {
        const ZKGameWorld* world = ZKGameWorld::Singleton();
        const bool isAttacked = world && world->Target == player;
        ShowPart(blow, isAttacked);
        ShowPart(arrow, isAttacked);
    } else if (isFocus) {
        const auto* camera = ZKCameraManager::Singleton();
        const bool isFollowing =
            camera && camera->currentState == CameraState::FollowTarget && camera->followingTarget == player;
        // The shared slot is cleared only if it is still this one: another portrait may have taken
        // it meanwhile. The highlight goes out in either case.
        if (!isFollowing && Focus->slot == slot) Focus->slot = -1;
        if (!isFollowing || Focus->slot != slot) ShowFollowed(false);
    }
}

/// Allies never hide from their own side: who isn't to be seen joins the match later.
bool UIButton_Player::IsExpected() const {
    return IsAlly() && !player->isUIVisible;
}

void UIButton_Player::ShowAlive() {
    const auto& user = player->linkedUserData;
    // A champion without a user, and the player's own, are never shown as away.
    const bool isOthers = GameTerms::Current()->isMultiPlay() && user && user != MyInfo::Singleton()->user;
    const bool isAway = isOthers && !user->IsThere();
    ShowPart(away, isAway);
    if (portrait) portrait->grey = isAway || IsExpected() || player->IsDead();
    if (hp) hp->fill = IsExpected() ? 0 : BattleButton::Share(player->LifePoint(), player->LifePointMax());
    if (exp && player == BattleButton::OwnHero()) exp->fill = BattleButton::ExperienceShare(*player);

    const State next = player->IsDead() ? State::Gray : State::Normal;
    // Rounded up, so 4.2 seconds read 5 and the last part of a second reads 1. At 0 the label
    // stays blank.
    const int wait = static_cast<int>(std::ceil(player->respawnTimer));  // none where the dead stay dead
    if (timer && next == State::Gray) timer->text = wait > 0 ? engine::ToText(wait) : "";
    // The text above is set before this return because the seconds run on while the state stays
    // Gray. Clearing it is needed just once, on the way back to Normal.
    if (next == state) return;
    state = next;
    if (timer && state == State::Normal) timer->text.clear();
}

void UIButton_Player::ShowFollowed(bool on) {
    isFocus = on;
    ShowPart(blow, on);
}

// Refuses an opponent whom the player couldn't pick on the battlefield: dead, invincible, hidden
// by a buff, a bush or the fog, or outside the camera's view. OnClick uses the answer as its
// permission to attack.
bool UIButton_Player::SetTarget() {
    ZKGameWorld* world = ZKGameWorld::Singleton();
    const GameTerms* game = GameTerms::Current();
    if (!player || !world || ZKGlobalData::Singleton()->isRejoining || game->mode == Mode::Arena || IsAlly())
        return false;

    const auto has = [this](ZKBasisBuffDefine::Type state) {
        // A champion without this component counts as having none of the buffs.
        return player->BasisBuff() && player->BasisBuff()->IsBuffActive(state);
    };
    if (player->IsDead() || has(ZKBasisBuffDefine::Invincible) || has(ZKBasisBuffDefine::Hide)) return false;
    if (player->IsHideBush() || (player->Fog() && !player->Fog()->IsVisible(game->team))) return false;

    const engine::Camera* camera = engine::Camera::Main();
    if (!camera || !camera->Shows(player->object->Position())) return false;

    if (!ZKClickLandAndMove::TargetSelecting()) world->SkillTarget = player;
    return true;
}

void UIButton_Player::OnClick() {
    const Mode mode = GameTerms::Current()->mode;
    if (!player || mode == Mode::Arena || mode == Mode::Challenge) return;
    if (!IsAlly()) {
        // SetTarget returns true only with a world present, so the world needs no check of its own
        // here.
        if (SetTarget()) ZKGameWorld::Singleton()->Attack(player);
        return;
    }
    // A second click on the followed ally lets the camera go. The dead and those who have yet to
    // join can't be followed, but a follow that has begun can still be ended.
    if (isFocus) {
        ZKCameraManager::SetCameraType(CameraState::MoveWithDragging);
        Focus->slot = -1;
        ShowFollowed(false);
    } else if (player->IsAlive() && !IsExpected()) {
        ZKCameraManager::SetCameraType(CameraState::FollowTarget);
        ZKCameraManager::SetFollowingTarget(player);
        // Taking over the shared slot is enough to switch allies: the portrait that had it sees
        // the difference in its next Frame and drops its highlight.
        Focus->slot = slot;
        ShowFollowed(true);
    }
}

void UIButton_Player::Ping(ZKUnitEntity*, UIButtonPing::TYPE type) {
    if (!ping) return;
    // In the order of UIButtonPing::TYPE, whose value is the index. The range test has to come
    // before the lookup, as an enum can carry other numbers.
    static constexpr const char* pictures[] = {"ping_danger", "ping_help", "ping_upo"};
    if (type < UIButtonPing::Warning || type > UIButtonPing::Upo) return;
    ping->sprite = pictures[type];
    ping->object->SetVisible(true);
    engine::Tween::RunFrom(ping->object, engine::TweenKind::Scale, engine::Zero, engine::One, pingGrowth, 0,
                           engine::Ease::Bounce);
    // A new ping during an old one starts the full 1.5 seconds again; the growth takes the first
    // 0.5 of them.
    pingTime = pingSeconds;
}

void UIButton_Player::SetLock(bool setlock) {
    ShowPart(lockSprite, setlock);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUIButton_Player() {
    engine::Describe<UIButton_Player>("UIButton_Player")
        .Fields<&UIButton_Player::slot, &UIButton_Player::portrait, &UIButton_Player::blow, &UIButton_Player::arrow,
                &UIButton_Player::lockSprite, &UIButton_Player::timer, &UIButton_Player::level, &UIButton_Player::hp,
                &UIButton_Player::exp, &UIButton_Player::ping, &UIButton_Player::away>()
        .Operations<&UIButton_Player::OnClick>();
}
