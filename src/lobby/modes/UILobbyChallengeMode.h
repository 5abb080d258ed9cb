#pragma once

#include <array>
#include <string>

#include "account/Prices.h"
#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"
#include "lobby/modes/ChampPicker.h"

/// Two dungeons with waves of monsters, one for coins and one for enchant stones: which, how hard, and who goes.
class UILobbyChallengeMode : public UILobbyPanel {
public:
    static constexpr int Places = 5;
    static constexpr int Difficulties = std::size(Prices::challenges);

    void Open() override;
    bool ClosePanel(bool all) override;
    bool IsDeep() const override { return Entrance::IsThere(levelSelectPanel); }
    void OpenSelectMode(int open, int eventInfo);  // 1 the first dungeon, 2 the second, 3 both

    void OnClickSelectMode(engine::Button* button);  // on a dungeon's card
    void OpenLevelPopup();
    void OnClickDifficulty(engine::Button* row);
    void SelectLevelSlot(int slotNum);
    void OnClickStart();
    void OnClickTimeReset();
    void OnClickHelp() { Entrance::Show(helpPanel, true); }
    void OnClickCloseHelp() { Entrance::Show(helpPanel, false); }

    // The team
    void OnClickMakeUpTeam() { OpenSelectChamp(); }
    void OpenSelectChamp();
    void OnClickChampSlot(engine::Button* place);
    void OnClickChamp(engine::Button* card) { OnClickChampByList(card); }
    void OnClickChampByList(engine::Button* card);
    void OnClickSaveTeam();
    void SetChamp(int slot, uint32_t champid);
    int SelectedChampCount() const { return tempChamps.Count(); }
    void SelectChampByList(uint32_t champ, bool check);
    void SaveTeamChampList() const;
    ChampPicker GetTeamChampList() const;  // as this device keeps it
    void UpdateTeamInfo();

    // From the layout.
    engine::Ref<engine::Object> dungeonSelectPanel, levelSelectPanel, champSelectPanel, helpPanel;
    engine::Ref<engine::Object> myChampTable, coolTimeObject, resetButtonObject;

    ChampPicker curChamps{Places}, tempChamps{Places};
    std::array<bool, 2> dungeonOpen{};  // today

private:
    void Redraw() override;
    void ShowCard(int dungeon);
    void ShowTeam();
    bool CloseTopmost();
    engine::Task AskWhatIsOpen();
    static engine::Task Start();
    bool isTold = false;           // which ones are open
    static std::string SaveKey();  // of the team that this device keeps
};

void RegisterUILobbyChallengeMode();
