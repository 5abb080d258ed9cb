#pragma once

#include <memory>
#include <vector>

#include "engine/base/Task.h"
#include "engine/scene/Object.h"

struct UserInfo;
namespace engine {
class Label;
class Picture;
class SceneLoad;
class Sprite;
}  // namespace engine

/// The screen between lobby and match: who plays, while the battlefield is loaded beside it. It goes when the match
/// starts. Panels alternate between the sides, Blue has the even ones.
class Loading : public engine::Component {
public:
    enum class State { Ready, Loading, Done };

    void FirstFrame() override;
    void Frame() override;

    State state = State::Ready;
    engine::Ref<engine::Object> panelLoading;
    std::vector<engine::Ref<engine::Object>> UserPanel;
    std::vector<engine::Ref<engine::Picture>> ChampPortrait;
    std::vector<engine::Ref<engine::Label>> ChampName, UserName, LoadingLabel;
    std::vector<engine::Ref<engine::Sprite>> UserIcon;
    engine::Ref<engine::Label> TipLabel;
    engine::Ref<engine::Object> ProgressObj;  // of a player who returns into a running match
    std::vector<engine::Ref<engine::Sprite>> ProgressBar;
    engine::Ref<engine::Label> progressLabel;
    std::shared_ptr<engine::SceneLoad> async;
    int loading = 0;  // percent told to the server

private:
    void ShowUser(size_t panel, uint32_t champion, int skin, int icon, const std::string& name, int percent);
    void ShowOpponents();
    void ShowRoom();
    void ShowPanels(size_t first);
    void ShowProgress(int percent);
    void ShowCatchingUp();
    engine::Task LoadLevelAsynchronously();
    engine::Task ShowOtherPanels();
    void LoadComplete();

    std::vector<std::shared_ptr<UserInfo>> shown = std::vector<std::shared_ptr<UserInfo>>(6);  // by panel
};

void RegisterLoading();
