/*
 * Shows the popup for a new account level and keeps track of the single open one. Open puts a new
 * popup under the interface root and starts Show, which plays the effect, fills the lines and
 * finally allows closing. The waits between these steps go through Pause, so a tap shortens
 * whatever is left. OnClickOKButton removes the popup and tells the tutorial, if one is running.
 */
#include "lobby/UILevelUpPopup.h"

#include "account/MyInfo.h"
#include "account/Prices.h"
#include "data/ZKLocalization.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Tween.h"
#include "engine/scene/Values.h"
#include "match/ZKGameManager.h"
#include "tutorial/TutorialManager.h"
#include "ui/ScreenParts.h"
#include "ui/ZKSoundContainer.h"

using engine::Label;
using engine::ToText;

static engine::Root* InterfaceRoot() {
    for (engine::Root* root : engine::Root::All())
        if (root->object->Layer() == "UI") return root;
    return nullptr;
}

void UILevelUpPopup::Open() {
    const engine::Root* root = InterfaceRoot();
    if (!root) return engine::Log::Error("Not found UIRoot");
    if (*instance) (*instance)->object->Destroy();
    engine::Object* made = engine::Instantiate("Lobby/LevelUpPopup", root->object);
    *instance = made ? made->Get<UILevelUpPopup>() : nullptr;
    if (!*instance) return;
    made->SetVisible(true);
    // The task belongs to the new popup, not to the caller.
    engine::Start(instance->Get(), (*instance)->Show());
    ZKGameManager::Singleton()->TrackingLevelUp();
}

void UILevelUpPopup::OnClickOKButton() {
    if (!*instance) return;
    (*instance)->object->Destroy();
    *instance = nullptr;
    if (TutorialManager::isPlayTutorial()) TutorialManager::Singleton()->CloseResultPopup();
}

// An open popup takes the key even while it can't be closed yet, so nothing behind it reacts.
bool UILevelUpPopup::OnClickBack() {
    if (!*instance) return false;
    if ((*instance)->setCloseButton) OnClickOKButton();
    return true;
}

int UILevelUpPopup::GetAddBonusEnegy() {
    return Prices::EnergyForLevel(MyInfo::Singleton()->user->level);
}

// Ends in the frame after a tap. As isHurried is never reset, later pauses then don't wait at all,
// and the remaining lines appear together.
engine::Task UILevelUpPopup::Pause(float seconds) {
    for (float left = seconds; left > 0 && !isHurried; left -= engine::Clock::FrameTime())
        co_await engine::NextFrame{};
}

engine::Task UILevelUpPopup::Show() {
    ZKSoundContainer::PlaySound("UI_levelup");
    ShowPart(frame, false);
    ShowPart(levelupEffect, true);
    co_await Pause(2);
    if (levelupEffect) {
        constexpr float seconds = 0.5f;
        // A tap during the first wait also cuts the movement from 0.5 to 0.1 seconds.
        const float way = isHurried ? 0.1f : seconds;
        engine::Tween::Run(levelupEffect, engine::TweenKind::Scale, {0.47f, 0.47f, 1}, way);
        engine::Tween::Run(levelupEffect, engine::TweenKind::Position, {0, 156, 0}, way);
    }
    co_await Pause(0.5f);
    const engine::Object* board = frame;
    engine::Object* button = FindPart(board, "OKButton");
    // All five lines are hidden, though only three are filled below, so the layout's other two
    // never show.
    for (int i = 1; i <= 5; ++i)
        ShowPart(FindPart(board, "Desc/Label" + ToText(i)), false);
    ShowPart(button, false);
    ShowPart(frame, true);
    const int level = MyInfo::Singleton()->user->level;
    SetText(FindPart<Label>(board, "Level/Value"), ToText(level));
    // In the order of the texts "levelup1" to "levelup3". At level 10 the third line gets 10.
    const int gains[] = {1, GetAddBonusEnegy(), level};
    for (int i = 1; i <= 3; ++i) {
        if (auto* line = FindPart<Label>(board, "Desc/Label" + ToText(i))) {
            line->text = engine::Format(ZKLocalization::getString("levelup" + ToText(i)), gains[i - 1]);
            line->object->SetVisible(true);
            engine::SetAlpha(line->object, 0);
            engine::Tween::Alpha(line->object, 1, 0.2f);
        }
        co_await Pause(0.5f);
    }
    ShowPart(button, true);
    // Set last: until the OK button is shown, OnClickBack doesn't close the popup.
    setCloseButton = true;
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILevelUpPopup() {
    engine::Describe<UILevelUpPopup>("UILevelUpPopup")
        .Fields<&UILevelUpPopup::levelupEffect, &UILevelUpPopup::frame>()
        .Operations<&UILevelUpPopup::ClickOK, &UILevelUpPopup::Hurry>();
}
