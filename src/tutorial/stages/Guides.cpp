// Guides to what a new level has opened: what it is good for, and where it is.

#include <algorithm>

#include "data/ZKBuildOptionDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Log.h"
#include "engine/scene/Tween.h"
#include "tutorial/TutorialManager.h"
#include "tutorial/UITutorialPopup.h"
#include "ui/ScreenParts.h"
#include "ui/ZKSoundContainer.h"

using engine::Object;
using engine::Ref;
using engine::Task;
using engine::TweenKind;
using Feature = UILobbySystemOpen::OpenSystem;

struct Guide {
    Feature feature;
    const char* sign;               // announces it
    bool isButtonShown = false;     // the hand shows where it is
    float pause = 0;                // seconds, once the player has pressed there
    const char* picture = nullptr;  // a part of the popup that explains it
};

/// What isn't here opens without a word.
static constexpr Guide guides[] = {
    {Feature::Attendance, "lobby_calendar", true},
    {Feature::PracticeDivinearena, "lobby_battle"},
    {Feature::Attendance7, "lobby_seven", true},
    {Feature::TreasureHunt, "lobby_expedition", true},
    {Feature::Achievement, "lobby_achieve", true},
    {Feature::PVP_DivineBridge, "lobby_battle"},
    {Feature::CustomRoom, "lobby_friends"},
    {Feature::ItemUpgrade, "ui_icon_enchantstone", false, 0, "ItemUpgradeGuide"},
    {Feature::ItemExtract, "lobby_workshop", true, 0.5f},
    {Feature::PVP_DivineArena, "lobby_battle", true},
    {Feature::ItemCraft, "lobby_workshop", true, 0.5f},
    {Feature::ItemMagic, "Ui_dice", false, 0, "ItemMagicGuide"},
    {Feature::Arena, "lobby_arena"},
    {Feature::Challenge, "lobby_challenge"},
};

namespace {

/// The popup guides, until it is through or its task is cut off.
class Guiding {
public:
    explicit Guiding(UITutorialPopup* popup) : popup(popup) { popup->isSystemOpen = true; }
    ~Guiding() {
        if (popup) popup->isSystemOpen = false;
    }
    Guiding(const Guiding&) = delete;

private:
    Ref<UITutorialPopup> popup;
};

}  // namespace

void UITutorialPopup::StartSystemOpen(Feature title) {
    if (title != Feature::None && !isSystemOpen) engine::Start(this, StartSystemOpenProcess(title));
}

void UITutorialPopup::StartFirstVisit(std::vector<Feature> titles) {
    if (!ZKBuildOptionDefine::useTutorial || TutorialManager::isPlayTutorial() || IsSystemOpen()) return;
    std::erase_if(titles, UILobbySystemOpen::IsShown);
    UITutorialPopup* popup = titles.empty() ? nullptr : OpenPopup();
    if (popup) engine::Start(popup, popup->ShowFirstVisit(std::move(titles)));
}

Task UITutorialPopup::ShowFirstVisit(std::vector<Feature> titles) {
    for (const Feature title : titles)
        co_await StartSystemOpenProcess(title);
}

/// A player who couldn't be shown the button has still been told of it: he isn't told again each time.
Task UITutorialPopup::StartSystemOpenProcess(Feature title) {
    const Guiding guiding(this);
    step = 0;
    Expect();
    try {
        co_await SystemOpen(title);
    } catch (const LessonOver& over) {
        engine::Log::Warning("guide to {0} ends early: {1}", UILobbySystemOpen::NameOf(title), over.why);
    }
    Rest();
    UILobbySystemOpen::Singletone()->CompleteOpenSystem(title);
    co_await engine::NextFrame{};
}

Task UITutorialPopup::SystemOpen(Feature title) {
    const auto* guide = std::ranges::find(guides, title, &Guide::feature);
    if (guide == std::end(guides)) co_return;
    if (openSystemEffect) {
        if (auto* icon = FindPart<engine::Sprite>(openSystemEffect, "icon")) icon->sprite = guide->sign;
        SetText(FindPart<engine::Label>(openSystemEffect, "Name"),
                ZKLocalization::getString(std::string("SO_") + UILobbySystemOpen::NameOf(title)));
    }
    co_await OpenSystemEffect();
    const Ref<Object> picture = guide->picture ? FindPart(object, guide->picture) : nullptr;
    ShowPart(picture, true);
    co_await SetSpeechSO(title, 0, {});
    HideSpeech();
    ShowPart(picture, false);
    SetTouchBlock(true);  // the second of two quick taps would press what lay below
    co_await engine::WaitForSeconds{0.4f};
    SetTouchBlock(false);
    if (guide->isButtonShown) co_await Focus(Ref<Object>(UILobbySystemOpen::ButtonOf(title)));
    if (guide->pause > 0) co_await engine::WaitForSeconds{guide->pause};
}

Task UITutorialPopup::OpenSystemEffect() {
    constexpr float arriving = 0.35f, shown = 2, leaving = 0.5f;  // seconds
    const Ref<Object> icon = FindPart(openSystemEffect, "icon");
    SetTouchBlock(true);
    ShowPart(openSystemEffect, true);
    ZKSoundContainer::PlaySound("UI_Reward");
    if (icon)
        engine::Tween::RunFrom(icon, TweenKind::Scale, engine::One * 0.2f, engine::One, arriving, 0,
                               engine::Ease::Bounce);
    co_await engine::WaitForSeconds{shown};
    if (icon) engine::Tween::Run(icon, TweenKind::Scale, engine::Zero, leaving, 0, engine::Ease::In);
    co_await engine::WaitForSeconds{leaving};
    ShowPart(openSystemEffect, false);
    SetTouchBlock(false);
}
