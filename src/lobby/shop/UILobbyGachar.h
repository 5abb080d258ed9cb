#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Date.h"
#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"

class GacharEffect;
class ItemInfo;
class UIRewardCard;
namespace engine {
class Camera;
class Clips;
}  // namespace engine

/// Four books from which the player draws cards: one for an advert now and then, ten for money. The cards turn over one
/// by one; a tap hurries them.
class UILobbyGachar : public UILobbyPanel {
public:
    void Loaded() override;
    void Frame() override;
    void Hidden() override;
    void Open() override { Init(); }
    bool ClosePanel(bool all) override;
    bool IsDeep() const override;

    void Init();  // all books stand closed
    void OnClickSelectCoinBook() { SelectBook(0); }
    void OnClickSelectRubyBook() { SelectBook(1); }
    void OnClickSelectWeaponBook() { SelectBook(2); }
    void OnClickSelectArmorBook() { SelectBook(3); }
    void OnClickOneButton();
    void OnClickTenButton();
    void OnClickGacharButton();
    void OnClickGachaAccept();
    void OnClickGachaOneMore();
    void OnClickChampInfo();
    void OnClickHurry() { isHurried = true; }
    void SetAlarm();  // a mark on each book that has a free card
    engine::Task ShowResult(std::vector<std::shared_ptr<ItemInfo>> items);
    static std::string GetTitle(int type);

    int selectType = 0;   // the chosen book
    int selectCount = 1;  // cards: 1 or 10
    enum Step : int { ChooseBook, ChooseCount, Drawn };
    int step = ChooseBook;
    engine::TaskHandle drawing;  // until the last card lies open

    engine::Ref<engine::Object> bookPanel;  // from the scene: the books and their camera

private:
    static constexpr int Books = 4;

    engine::Object* Model(int book) const;
    engine::Clips* Moves(int book) const;
    float Play(const char* clip, const char* then) const;  // the chosen book; the length
    void ShowEffect(int type) const;

    void SelectBook(int book);
    engine::Task OnClickBook(int book);
    engine::Task CloseBook();
    void Redraw() override {
        if (step == ChooseCount) ShowCount();
    }
    void ShowCount();
    void UpdatePrice();
    void PlaceBooks();
    void AwaitCalm();
    bool CanPayTen() const;
    engine::Task WatchAdvert();
    engine::Task Draw();
    engine::Task TurnPages(std::shared_ptr<ItemInfo> best);
    std::vector<UIRewardCard*> Deal(size_t count);
    engine::Task TurnCard(UIRewardCard* card, std::shared_ptr<ItemInfo> item);
    engine::Task Pause(float seconds, float hurried);
    void ShowButtons();

    engine::Ref<engine::Object> selectBook, countStep, resultPanel, tenRewards, oneReward, hush;
    engine::Ref<engine::Object> acceptButton, oneMoreButton, champInfoButton;
    std::array<engine::Ref<engine::Object>, Books> containers;
    engine::Ref<engine::Camera> bookCamera;
    float approach = 0;  // of the viewer to the turning pages, to 1
    bool isHurried = false;
    float calm = 0;  // seconds without a tap
};

void RegisterUILobbyGachar();
