// The first stage of the campaign.

#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "lobby/LobbyManager.h"
#include "lobby/modes/UILobbyCampaignMap.h"
#include "match/DungeonManager.h"
#include "match/ZKScene_GamePlay.h"
#include "tutorial/TutorialManager.h"
#include "tutorial/UITutorialPopup.h"
#include "ui/ScreenParts.h"

engine::Task UITutorialPopup::Tutorial9() {
    LobbyManager& lobby = *LobbyManager::Singleton();
    co_await Speech(701, Nickname());
    HideSpeech();
    UILobbyCampaignMap* map = lobby.campaignPanel;
    if (!map) GiveUp("no campaign");
    co_await Focus(lobby.mainPanel->object, "Menu3");
    const int next = DungeonManager::Singleton()->MaxStage();  // stages are counted from 0
    const int area = next / DungeonManager::StagesPerDungeon + 1, stage = next % DungeonManager::StagesPerDungeon + 1;
    co_await Focus(map->object, "WorldMap/Area" + engine::ToText(area) + "/" + engine::ToText(area * 100 + stage));
    co_await Focus(map->object, "StageInfo/ReadyButton");
    map->AutoSelectChampForTutorial(TutorialManager::GetMainChamp());
    for (int tries = 0; tries < 3; ++tries) {  // the first that isn't refused leads out of here
        co_await Focus(map->object, "SelectChamp/StartButton");
        co_await AnswerToQuestion();
    }
}

/// A battle like any other, but that it can't be left by the options.
engine::Task UITutorialPopup::Tutorial9_1() {
    if (ZKUIEvent_GamePlay* screen = ZKScene_GamePlay::Screen(); screen && screen->GetBattleUI())
        ShowPart(screen->GetBattleUI()->FindDeep("OptionButton"), false);
    TutorialManager::isPlayTutorial() = false;
    co_await Advance();
    TutorialManager::isPlayTutorial() = true;
}
