#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"

class ChampInfo;
class UILobbyItemSlot;
class UILobbySkillInfo;

/// One champion in full: his levels and stars, skills, equipment and looks, and for one who isn't there yet the way to
/// him.
class UILobbyChampPopup : public UILobbyPanel {
public:
    using UILobbyPanel::Open;

    void Loaded() override;
    void Frame() override;
    void Open(const std::shared_ptr<ChampInfo>& champion);
    bool ClosePanel(bool all) override;
    bool IsDeep() const override { return true; }  // behind the collection

    void OnClickLevelUp();
    void OnClickGradeUp();
    void GradeUpEffect();
    // What is seen when a champion has risen, whether he is looked at or not.
    static void ShowLevel();
    static engine::Task ShowRise(uint32_t id);  // an effect, then a welcome or a word
    void OnClickStatePopup();
    void clickNext() { Step(1); }
    void clickPrev() { Step(-1); }
    void OnClickClose();
    void OnClickCloseButton();

    void OnClickIllustView();
    void OnClickCloseIllustView();
    void OpenHowToChamp();
    void OnClickCloseHowtoChamp();
    void OnClickGoToChampAcuire(engine::Button* row);

    // Looks.
    void SelectSkinButton(int selSkinID);
    void OnClickSkin(engine::Button* button);
    void OnClickBuySkinRuby();
    bool CheckSkinEvent() const;  // looks are on sale

    static bool CheckXMasSkinDate();                          // some champions are marked as limited until then
    static bool IsInCampaign(uint32_t id);                    // its bosses drop his soul stones
    static void ShowWays(engine::Object* ways, uint32_t id);  // on a "Lobby/ChampWays"

    std::shared_ptr<ChampInfo> champ;

    // From the layout.
    engine::Ref<engine::Label> nameLabel, levelLabel, featureLabel;
    engine::Ref<engine::Object> stoneSlider, gradeObj, equipPanel;
    engine::Ref<engine::Button> levelUpBtn, gradeUpBtn;
    engine::Ref<engine::Picture> illustTex;

    std::array<engine::Ref<engine::Sprite>, 3> feature;
    std::array<engine::Ref<UILobbyItemSlot>, 6> equipSlot;
    std::array<engine::Ref<UILobbySkillInfo>, 5> skillInfo;

private:
    void Redraw() override;
    void ShowName(bool isOwned);
    void ShowFeatures();
    void ShowStones();
    void ShowButtons(bool isOwned);
    void Step(int by);
    bool CloseInnermost();
    void FitIllustration(engine::Picture* picture) const;
    void InitSkin();
    void OpenBuySkin();
    engine::Task BuySkin(uint32_t product);
    static void GoToChampShop();

    uint32_t curChampID = 1;
    int selectedSkinID = 0;
    std::vector<engine::Ref<engine::Object>> skinButtonList;
    engine::Ref<engine::Object> illustView, howtoPopup, skillPopup;
};

void RegisterUILobbyChampPopup();
