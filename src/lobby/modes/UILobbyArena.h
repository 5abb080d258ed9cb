#pragma once

#include "account/ArenaInfo.h"
#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"

/// The arena: the own rank and defence, three opponents to fight, the two teams and past fights.
class UILobbyArena : public UILobbyPanel {
public:
    enum Mode : int { EditDefence, EditAttack, Versus };  // of the board with the teams

    void Loaded() override;
    void Frame() override;
    void Open() override;
    bool ClosePanel(bool all) override;

    void OnClickBattle1() { OpenBattle(0); }
    void OnClickBattle2() { OpenBattle(1); }
    void OnClickBattle3() { OpenBattle(2); }
    void OnClickRefresh();
    void OnClickCharge();
    void OnClickReset();
    void OnClickRanking();
    void OnClickHistory();
    void OnClickHistoryClose() { Entrance::Show(historyPopup, false); }
    void OnClickHelp() { Entrance::Show(helpPopup, true); }
    void OnClickHelpClose() { Entrance::Show(helpPopup, false); }
    bool checkTeam() const;  // without a defence nobody fights

    // Teams
    void OnClickSetFormation();
    void OnClickSetAttack();
    void OpenBattlePopup();
    void OnClickSlot1() { OnClickSlot(1); }
    void OnClickSlot2() { OnClickSlot(2); }
    void OnClickSlot3() { OnClickSlot(3); }
    void OnClickSlot4() { OnClickSlot(4); }
    void OnClickSlot5() { OnClickSlot(5); }
    void OnClickSlot6() { OnClickSlot(6); }
    void OnClickSlot7() { OnClickSlot(7); }
    void OnClickSlot8() { OnClickSlot(8); }
    void OnClickSlot9() { OnClickSlot(9); }
    void OnClickChamp(engine::Button* card);
    void OnClickSave();
    void OnClickClosePopup();
    void OnClickBattle();
    void GameStart();

    // From the layout. Boards:
    engine::Ref<engine::Object> formationPopup, helpPopup, historyPopup;
    // The panel:
    engine::Ref<engine::Label> myRank, myRecode, myRankRate, myPower, countLabel, timeLabel;
    engine::Ref<engine::Object> resetButton, chargeButton, refreshButton, opponents, searching, nobody;
    // The teams:
    engine::Ref<engine::Object> teamView, champView, champTable, settingButton, saveButton, battleButton, Attack,
        Defence;
    engine::Ref<engine::Label> bluePower, redPower, titleLabel, blueLabel;
    engine::Ref<engine::Object> historyTable;

    int mode = EditDefence;
    int selectSlot = 0;  // 1 to 9; 0: none
    float refreshTime = 0, historyTime = -30;

private:
    static constexpr float Pause = 30;  // seconds between two questions of the same kind

    void Redraw() override;
    void Init();
    void InitFormation();
    void InitHistory();
    void ShowDefence();
    void ShowOpponents();
    void ShowTeam();
    void ShowRival();

    void OpenBattle(int opponent);
    void OnClickSlot(int slot);
    engine::Task MeetOpponent();
    engine::Task SaveDefence();
    engine::Task BuySlot(int slot);
    engine::Task Fight();
    void Edit(Mode next);
    void Look(Mode next);  // at the board as it is then
    void Restore();        // the edited team
    void Recount(int row);
    void LoadAttack();
    int Row() const { return mode == EditDefence ? ArenaInfo::Defence : ArenaInfo::Attack; }
    static bool IsOpenSlot(int slot);

    ArenaInfo::Formation tempformation{};  // the edited team as it was
    bool isAsked = false;                  // for the own team, since the lobby is there
};

void RegisterUILobbyArena();
