#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/Renderer.h"
#include "hud/BattleScreen.h"
#include "hud/battle/UIFeaturePopup.h"
#include "hud/battle/UIOptionPopup.h"
#include "hud/battle/UIVotePopup.h"
#include "sim/ZKComponent_Inventory.h"

/// Pictures of the popups, for looking at: SHOTS=folder.
TEST(BattleSheet, Popups) {
    const char* folder = std::getenv("SHOTS");
    if (!folder) GTEST_SKIP() << "SHOTS names no folder";
    BattleScreen battle;
    ResourceInfoManager::Singleton()->featureInfo = FeatureInfo::Load();
    const auto keep = [&](const std::string& name) {
        battle.screen.Frame();
        EXPECT_TRUE(engine::Shot(std::string(folder) + "/" + name + ".png"));
    };

    battle.hero->Inventory()->SetMoneyReal(600);
    auto* upgrades = battle.Open<UIFeaturePopup>("UpgradePopup");
    upgrades->OpenWithInitList(0, -1, 1);
    upgrades->OnClickList(1);
    keep("Upgrades1");
    upgrades->OpenWithInitList(0, 1, 3);
    keep("Upgrades3");
    upgrades->OpenWithInitList(0, 1, 4);
    keep("Upgrades4");
    upgrades->ClosePopup();

    auto* options = battle.Open<UIOptionPopup>("OptionPopup");
    keep("Options");
    options->object->SetVisible(false);

    auto* vote = battle.Open<UIVotePopup>("VotePopup");
    vote->StartVote(false);
    vote->Vote(1, true);
    vote->Vote(2, false);
    keep("Vote");
    vote->OnClickYes();
    keep("VoteMini");
}
