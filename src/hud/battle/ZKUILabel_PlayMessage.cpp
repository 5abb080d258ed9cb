/*
 * Turns events of the match into banners and plays them in the order they came. `PlayMessage`
 * settles sprites, voice and duration at the moment of the event and queues them as plain names,
 * so a banner that waits does not depend on its units any more. `Frame` takes one banner at a time
 * from `reservedPlayMessage`, has `Show` put it on screen, counts its time down with a fade at the
 * end and hides it before the next. The widgets are looked up in the first `Frame`, so banners
 * queued earlier simply wait.
 */
#include "hud/battle/ZKUILabel_PlayMessage.h"

#include "data/GameTerms.h"
#include "data/ZKGlobalData.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/draw/Atlas.h"
#include "engine/scene/Tween.h"
#include "engine/scene/Values.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKComponent_Achievement.h"
#include "sim/ZKUnitEntity.h"
#include "ui/ScreenParts.h"
#include "ui/ZKSoundContainer.h"

using engine::Picture;
using engine::Sprite;
using Team = GameTerms::Team;
using Message = ZKUILabel_PlayMessage::PlayMessageQueue;

// The factor 3.3333 in `Frame` is 1 / `fadeSeconds`, so the two must be changed together.
static constexpr float fadeSeconds = 0.3f, dropSeconds = 0.3f;

void ZKUILabel_PlayMessage::Announce(Type type, const std::vector<ZKUnitEntity*>& units) {
    const ZKUIEvent_GamePlay* screen = ZKScene_GamePlay::Screen();
    // Without a screen or its banner view the event is dropped, not kept for later.
    if (screen && screen->playMessageView) screen->playMessageView->PlayMessage(type, units);
}

// What banners say ---------------------------------------------------------------------------------------------------

static std::string Words(const char* picture) {
    // The words are drawn into the sprite, so the language has to be part of its name.
    return picture + ZKLocalization::LocaleString();
}

/// The banner of whoever has killed something, with the killer's icon on its left.
static void TakeKiller(Message& message, const ZKUnitEntity& killer) {
    // A killer that is not blue counts as red, a neutral one too.
    const bool isBlue = killer.forceCode == GameTerms::Blue;
    message.team = isBlue ? GameTerms::Blue : GameTerms::Red;
    message.guideLineName = isBlue ? ZKUILabel_PlayMessage::GUIDE_LINE_BLUE : ZKUILabel_PlayMessage::GUIDE_LINE_RED;
    // For a killer that is no champion the name stays empty, which keeps the left icon hidden.
    if (killer.IsHero()) message.leftFrameName = ZKHeroDataDefine::HeroMiniIcon(&killer);
}

// `TakeKiller` has to run first, since the tower's picture follows from the team it sets. The
// voice depends on the listener instead: the same fall is announced differently to the killer's
// team and to the other.
static void TakeTower(Message& message, const ZKUnitEntity& killer) {
    TakeKiller(message, killer);
    message.messageTextName = Words("play_txt_05");
    message.rightFrameName =
        message.team == GameTerms::Blue ? ZKUILabel_PlayMessage::TOWER_BLUE : ZKUILabel_PlayMessage::TOWER_RED;
    message.soundName = killer.IsMyTeam() ? "VC_TowerDestruction" : "VC_TowerDestructionFoe";
}

// Chooses words and voice by the killer's `comboKill`, which is read as 0 if the killer has no
// achievements. Outside 1 to 3 no case applies, and the banner shows its line and icons without
// words or voice.
static void TakeKill(Message& message, const ZKUnitEntity& killer, const ZKUnitEntity& victim) {
    TakeKiller(message, killer);
    message.rightFrameName = ZKHeroDataDefine::HeroMiniIcon(&victim);
    const int combo = killer.Achievement() ? killer.Achievement()->comboKill : 0;
    // The words are the same for both teams, the voice is not: "VC_DoubleKill" for the killer's
    // team becomes "VC_DoubleKillFoe" for the other.
    const auto say = [&](const char* picture, const std::string& voice) {
        message.messageTextName = Words(picture);
        message.soundName = killer.IsMyTeam() ? voice : voice + "Foe";
    };
    if (combo == 0) engine::Log::Debug("ComboKillCount is Zero");
    // The team's count must already include this kill when the banner is made. With 1 kill for the
    // killer's team and 0 for the victim's it is the first of the match; with 1 to 1 it is an
    // ordinary kill and falls to the next case.
    if (combo == 1 && killer.TeamInfo()->killCount == 1 && victim.TeamInfo()->killCount == 0)
        say("play_txt_06", "VC_FirstKill");
    else if (combo == 1)
        say("play_txt_16", "VC_ChampionKill");
    else if (combo == 2)
        say("play_txt_07", "VC_DoubleKill");
    else if (combo == 3)
        say("play_txt_08", "VC_MasterKill");
}

// Unlike the banners for kills and towers, this one changes its words as well as its voice with
// the side the killer is on.
static void TakeEndOfStreak(Message& message, const ZKUnitEntity& killer, const ZKUnitEntity& victim) {
    TakeKiller(message, killer);
    message.rightFrameName = ZKHeroDataDefine::HeroMiniIcon(&victim);
    message.messageTextName = Words(killer.IsMyTeam() ? "play_txt_10" : "play_txt_09");
    message.soundName = killer.IsMyTeam() ? "VC_ChampionControlFoe" : "VC_ChampionControl";
}

// Such an event belongs to nobody: the team stays neutral and both icon names stay empty, so just
// the line and the words appear.
static void TakeEvent(Message& message, const char* picture, const char* voice) {
    message.guideLineName = ZKUILabel_PlayMessage::GUIDE_LINE_PURPLE;
    message.messageTextName = Words(picture);
    message.soundName = voice;
}

void ZKUILabel_PlayMessage::PlayMessage(Type type, const std::vector<ZKUnitEntity*>& units) {
    const GameTerms* game = GameTerms::Current();
    // Events during a rejoin or outside a lane match are dropped for good; they are not made up
    // for later.
    if (ZKGlobalData::Singleton()->isRejoining || !game->isLaneMatch()) return;
    const ZKUnitEntity* killer = units.empty() ? nullptr : units[0];
    const ZKUnitEntity* victim = units.size() < 2 ? nullptr : units[1];
    // The helpers below take references, so the units they need must be known to exist before the
    // `switch` dereferences them.
    if (type == Type::TowerDestroyed && !killer) return;
    if ((type == Type::ChampionKill || type == Type::Thwarted) && !(killer && victim)) return;

    Message message;
    message.typeCode = type;
    switch (type) {
        case Type::Start:
            if (game->map == GameTerms::Arena)
                TakeEvent(message, "play_txt_01", "VC_DivineArenaStart");
            else
                TakeEvent(message, "play_txt_24", "VC_DivineBridgeStart");
            break;
        case Type::SpawnMinion:
            TakeEvent(message, "play_txt_02", "VC_MinionCreate");
            break;
        case Type::SpawnSuperMinion:
            TakeEvent(message, "play_txt_03", "VC_SuperMinionCreate");
            // Twice as long as the default of 1.5 seconds.
            message.displayTime = 3;
            break;
        case Type::AwakeEntking:
            TakeEvent(message, "play_txt_04", "VC_EntAppear");
            break;
        case Type::TowerDestroyed:
            TakeTower(message, *killer);
            break;
        case Type::ChampionKill:
            TakeKill(message, *killer, *victim);
            break;
        case Type::Thwarted:
            TakeEndOfStreak(message, *killer, *victim);
            break;
        default:
            break;
    }
    reservedPlayMessage.push_back(std::move(message));
}

// One after another --------------------------------------------------------------------------------------------------

void ZKUILabel_PlayMessage::Initialize() {
    // The layout may give a frame without an icon, or no frame at all. What is missing leaves its
    // reference empty, and the later steps skip it.
    const auto bind = [](const std::vector<engine::Ref<engine::Object>>& frame, engine::Ref<Sprite>& border,
                         engine::Ref<Picture>& icon) {
        if (!frame.empty() && frame[0]) border = frame[0]->Get<Sprite>();
        if (frame.size() > 1 && frame[1]) icon = frame[1]->Get<Picture>();
    };
    if (objGuideLine) sprGuideLine = objGuideLine->Get<Sprite>();
    if (objMessageText) sprMessageText = objMessageText->Get<Sprite>();
    bind(objLeftFrame, sprLeftFrame, texLeftFrame);
    bind(objRightFrame, sprRightFrame, texRightFrame);
    // Comes after the binding, because it hides the parts through the references just filled.
    HideAll();
    Initialized = true;
}

void ZKUILabel_PlayMessage::Frame() {
    if (!Initialized) Initialize();
    // The frame that shows a banner does not count against its time; the countdown starts with the
    // next one.
    if (!isShowMessage) {
        if (reservedPlayMessage.empty()) return;
        // `Show` gets a reference into the queue, so the banner may be removed only afterwards.
        Show(reservedPlayMessage.front());
        reservedPlayMessage.pop_front();
        return;
    }
    if (remainDisplayTime > 0) {
        remainDisplayTime -= engine::Clock::FrameTime();
        // Fades over the last 0.3 seconds: with 0.15 left, alpha is 1 - 0.15 * 3.3333, about 0.5.
        // A long frame can push the remaining time below zero, and the clamp keeps alpha from
        // following it.
        if (remainDisplayTime < fadeSeconds)
            SetColor({1, 1, 1, engine::Clamp(1 - (fadeSeconds - remainDisplayTime) * 3.3333f, 0.0f, 1.0f)});
        return;
    }
    // Reached one frame after the time ran out. The next banner is taken in the frame after this,
    // so everything is hidden for a frame between two banners.
    remainDisplayTime = 0;
    isShowMessage = false;
    HideAll();
}

void ZKUILabel_PlayMessage::Show(const PlayMessageQueue& message) {
    isShowMessage = true;
    remainDisplayTime = message.displayTime;
    // A part without a name is left as it is, so it stays hidden only because `HideAll` ran after
    // the banner before.
    const auto show = [](Sprite* part, const std::string& name) {
        if (!part || name.empty()) return;
        part->sprite = name;
        part->object->SetVisible(true);
    };
    show(sprGuideLine, message.guideLineName);
    show(sprMessageText, message.messageTextName);
    // The pictures of words differ in width, and without this a new one would be stretched to the
    // size of the last.
    if (sprMessageText && !message.messageTextName.empty()) sprMessageText->TakeNaturalSize();

    // The right icon belongs to the side that lost something, so it gets the opposite colour.
    // Neutral stays neutral.
    const Team other = message.team == GameTerms::Blue  ? GameTerms::Red
                       : message.team == GameTerms::Red ? GameTerms::Blue
                                                        : GameTerms::Neutral;
    // Both icons are placed by the width of the words, so the sprite of the words must be set
    // before.
    ShowFrame(sprLeftFrame, texLeftFrame, message.leftFrameName, message.team, -1);
    ShowFrame(sprRightFrame, texRightFrame, message.rightFrameName, other, 1);
    if (!message.soundName.empty()) ZKSoundContainer::PlayVoice(message.soundName);
    // The fade of the banner before left the parts transparent; without this the new one would not
    // be seen.
    SetColor({1, 1, 1, 1});
}

/// The icon drops in beside the words.
void ZKUILabel_PlayMessage::ShowFrame(Sprite* frame, Picture* icon, const std::string& name, Team side, int way) const {
    constexpr int gap = 10;
    constexpr float height = 203, drop = 50;
    if (!frame || name.empty()) return;
    // A tower's sprite takes the place of the frame itself. The icon is emptied because it may
    // still hold the champion of an earlier banner.
    if (name.find("tower") != name.npos) {
        frame->sprite = name;
        if (icon) icon->picture.clear();
    } else {
        frame->sprite = side == GameTerms::Blue  ? "frame_Master_blue"
                        : side == GameTerms::Red ? "frame_Master_red"
                                                 : "frame_Master";
        if (icon) icon->picture = "CircleIcon/" + name;
    }
    const auto half = [](const std::string& sprite) { return static_cast<int>(engine::SpriteSize(sprite).x) / 2; };
    // The position is measured from the middle. With words 400 wide and a frame 100 wide, it is
    // 200 + 50 + 10 = 260 to the right, or -260 to the left. The frame's sprite must be chosen
    // before, since its width counts.
    const auto x =
        static_cast<float>(way * (half(sprMessageText ? sprMessageText->sprite : "") + half(frame->sprite) + gap));
    engine::Object* object = frame->object;
    object->SetVisible(true);
    // Both tweens run for the same 0.3 seconds: the icon shrinks from 2.5 times its size while it
    // falls from 253 to 203.
    engine::Tween::RunFrom(object, engine::TweenKind::Scale, {2.5f, 2.5f, 1}, engine::One, dropSeconds);
    engine::Tween::RunFrom(object, engine::TweenKind::Position, {x, height + drop, 0}, {x, height, 0}, dropSeconds);
}

void ZKUILabel_PlayMessage::SetColor(engine::Color color) {
    // The icons are listed beside their frames because each widget gets its colour by itself.
    engine::Widget* const parts[] = {sprGuideLine,  sprMessageText, sprLeftFrame,
                                     sprRightFrame, texLeftFrame,   texRightFrame};
    for (engine::Widget* part : parts)
        if (part) part->color = color;
}

void ZKUILabel_PlayMessage::HideAll() {
    Sprite* const parts[] = {sprGuideLine, sprMessageText, sprLeftFrame, sprRightFrame};
    for (Sprite* part : parts)
        if (part) part->object->SetVisible(false);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterZKUILabel_PlayMessage() {
    // Only the objects come from the layout; `Initialize` finds the widgets on them.
    engine::Describe<ZKUILabel_PlayMessage>("ZKUILabel_PlayMessage")
        .Fields<&ZKUILabel_PlayMessage::objGuideLine, &ZKUILabel_PlayMessage::objMessageText,
                &ZKUILabel_PlayMessage::objLeftFrame, &ZKUILabel_PlayMessage::objRightFrame>();
}
