/*
 * Shows who plays while the battlefield loads beside it, and removes itself when the match starts.
 * FirstFrame fills the panels from GameInfo or the room, then starts a task that adds the scene
 * and uncovers the remaining panels in steps. Frame stays idle until that task has set async, then
 * passes the progress on to the labels and the server and waits for the start event. The room's
 * users are kept by panel in shown, so that later frames can read their progress.
 */
#include "match/Loading.h"

#include <algorithm>
#include <cmath>

#include "account/ChampSkinManager.h"
#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "data/RoomInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "match/ZKScene_GamePlay.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKSlaveTurnClient.h"
#include "ui/MessageBox.h"

static constexpr int Unknown = -1;  // no percentage to show

/// To the nearest whole one, halves to the even neighbour.
static int Percent(float share) {
    return static_cast<int>(std::nearbyint(share * 100));
}

/// Friends may be fewer than their room has places for.
void Loading::ShowPanels(size_t first) {
    // Handles one pair, a panel of each side. A panel is visible only if its champion name has
    // been filled in, so ShowUser must have run before.
    for (size_t i = first; i < std::min(first + 2, UserPanel.size()); ++i)
        if (UserPanel[i]) UserPanel[i]->SetVisible(i < ChampName.size() && ChampName[i] && !ChampName[i]->text.empty());
}

void Loading::FirstFrame() {
    constexpr int tips = 8;
    state = State::Ready;
    NetworkManager::Singleton()->isEvent(NetworkManager::GS_Event::StartGame);  // of a battle without this screen
    if (GameInfo::Singleton()->mode == GameInfo::Mode::NormalMatch)
        ShowOpponents();
    else
        ShowRoom();
    ShowPanels(0);
    if (TipLabel) TipLabel->text = ZKLocalization::getString("tip" + std::to_string(engine::Random::Range(0, tips)));
    engine::Start(this, LoadLevelAsynchronously());
}

// Who plays ----------------------------------------------------------------------------------------------------------

void Loading::ShowUser(size_t panel, uint32_t champion, int skin, int icon, const std::string& name, int percent) {
    constexpr float width = 0.16f, height = 0.69f;  // of the illustration
    const auto set = [panel](const auto& labels, const std::string& text) {
        if (panel < labels.size() && labels[panel]) labels[panel]->text = text;
    };
    if (panel < ChampPortrait.size() && ChampPortrait[panel]) {
        ChampPortrait[panel]->texture = ZKHeroDataDefine::HeroIllust(champion, skin);
        // Skin data says which corner of the illustration to start from; without it, part keeps
        // the value it had.
        if (const auto data = ChampSkinManager::Singleton()->GetSkinData(champion, skin))
            ChampPortrait[panel]->part = {data->illustPos2.x, data->illustPos2.y, width, height};
    }
    set(ChampName, ZKHeroDataDefine::HeroName(champion));
    set(UserName, name);
    set(LoadingLabel, percent == Unknown ? "" : std::to_string(percent) + "%");
    if (panel < UserIcon.size() && UserIcon[panel]) UserIcon[panel]->sprite = std::to_string(icon);
}

void Loading::ShowOpponents() {
    const GameInfo& game = *GameInfo::Singleton();
    const auto players = static_cast<size_t>(game.players());
    for (size_t i = 0; i < players; ++i) {
        // In the shared lists the player's side has places 0 to 2 and the opponents 3 to 5, while
        // enemy starts at 0. For i = 1, panel 2 takes champs[1] and panel 3 takes enemy[1] with
        // skins[4].
        const int icon = i == 0 ? MyInfo::Singleton()->user->icon : game.icons[i];
        if (game.champs[i]) ShowUser(2 * i, game.champs[i], game.skins[i], icon, game.names[i], Unknown);
        const size_t other = i + 3;
        if (game.enemy[i])
            ShowUser(2 * i + 1, game.enemy[i], game.skins[other], game.icons[other], game.names[other], Unknown);
    }
}

void Loading::ShowRoom() {
    const GameInfo& game = *GameInfo::Singleton();
    if (!game.room) return;
    size_t next[] = {0, 1};  // free panels of Blue and Red
    for (int slot = 0; slot < game.room->GetUserLength(); ++slot) {
        // A reference, so adding 2 moves that side's next free panel, and an empty slot leaves no
        // gap: Blue users in slots 0 and 4 get panels 0 and 2.
        size_t& panel = next[slot % 2];
        const auto user = game.room->GetUser(slot);
        const auto enemy = static_cast<size_t>(slot / 2);
        if (user) {
            ShowUser(panel, user->hero, user->skin, user->icon, user->nickname, 0);
            if (panel < shown.size()) shown[panel] = user;
            panel += 2;
        } else if (game.mode == GameInfo::Mode::PvE && slot % 2 == 1) {
            // These panels get no entry in shown, so ShowProgress leaves their 100 as it is.
            if (game.enemy[enemy]) ShowUser(static_cast<size_t>(slot), game.enemy[enemy], 0, 0, "AI", 100);
            panel += 2;
        }
    }
}

// The battlefield ----------------------------------------------------------------------------------------------------

engine::Task Loading::ShowOtherPanels() {
    // Starts 0.1 seconds after the loading task, so the second pair appears at about 0.3 seconds
    // and the third at 0.5. With fewer than three players a side it ends earlier.
    const int players = GameInfo::Singleton()->players();
    if (players < 2) co_return;
    co_await engine::WaitForSeconds{0.2f};
    ShowPanels(2);
    if (players < 3) co_return;
    co_await engine::WaitForSeconds{0.2f};
    ShowPanels(4);
}

/// The players come in while the battlefield is being built.
engine::Task Loading::LoadLevelAsynchronously() {
    const GameInfo& game = *GameInfo::Singleton();
    co_await engine::WaitForSeconds{0.1f};
    engine::Start(this, ShowOtherPanels());
    // Kept in the member before the wait, since Frame reads the progress from it while the scene
    // loads.
    async = engine::AddScene("Stage" + std::to_string(game.map));
    co_await async;
    if (async->failed) ZKScene_GamePlay::GiveUp(engine::Format("There is no battlefield {0}", game.map));
}

void Loading::Frame() {
    if (!async) return;
    const int percent = Percent(async->progress);
    if (GameInfo::Singleton()->mode != GameInfo::Mode::NormalMatch) ShowProgress(percent);
    if (percent == 100 && ZKGlobalData::Singleton()->isRejoining) ShowCatchingUp();
    if (!MessageBox::IsFree()) return;  // it would go with this screen, and with it the word of a lost line
    // Has to stay last, since LoadComplete destroys the object this component sits on.
    if (NetworkManager::Singleton()->isEvent(NetworkManager::GS_Event::StartGame)) LoadComplete();
}

void Loading::ShowProgress(int percent) {
    // Only a rise below 100 is sent: frames at 0, 30, 30 and 45 send 30 and 45.
    if (percent < 100 && percent > loading) {
        loading = percent;
        NetworkManager::Singleton()->gameServer->SendGameLoading(percent);
    }
    for (size_t panel = 0; panel < std::min(shown.size(), LoadingLabel.size()); ++panel) {
        if (!shown[panel] || !LoadingLabel[panel]) continue;
        // Compares pointers, not names. The player's own label follows this frame's progress, the
        // others what their UserInfo holds.
        const bool isOwn = shown[panel] == MyInfo::Singleton()->user;
        LoadingLabel[panel]->text = std::to_string(isOwn ? percent : shown[panel]->loading) + "%";
    }
}

/// How many of the turns that were played without this player have been caught up on.
void Loading::ShowCatchingUp() {
    const ZKFixedUpdator* updator = ZKFixedUpdator::Singleton();
    const ZKSlaveTurnClient* client = ZKSlaveTurnClient::Singleton();
    if (!updator || !client) return;
    const int goal = client->restoreTurnMax;
    // A goal of 0 gives a full bar without dividing by it, a negative one an empty bar. Turn 300
    // of 1200 fills a quarter and shows 25%, and the clamp holds the bar at full once the goal is
    // passed.
    const float share =
        goal < 0    ? 0.0f
        : goal == 0 ? 1.0f
                    : std::clamp(static_cast<float>(updator->CurrentTurn()) / static_cast<float>(goal), 0.0f, 1.0f);
    if (TipLabel) TipLabel->object->SetVisible(false);
    if (ProgressObj) ProgressObj->SetVisible(true);
    for (const auto& bar : ProgressBar)
        if (bar) bar->fill = share;
    if (progressLabel) progressLabel->text = std::to_string(Percent(share)) + "%";
}

void Loading::LoadComplete() {
    engine::Log::Debug("Loading Scene off!!");
    if (panelLoading) panelLoading->Destroy();
    object->Destroy();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterLoading() {
    engine::Describe<Loading>("Loading")
        .Fields<&Loading::panelLoading, &Loading::UserPanel, &Loading::ChampPortrait, &Loading::ChampName,
                &Loading::UserName, &Loading::LoadingLabel, &Loading::UserIcon, &Loading::TipLabel,
                &Loading::ProgressObj, &Loading::ProgressBar, &Loading::progressLabel>();
}
