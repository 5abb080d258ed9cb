// From a stage on the map into its battle: what waits there, and who goes.

#include <algorithm>

#include "account/CampaignRules.h"
#include "account/ChampSkinManager.h"
#include "account/Limits.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "data/GameInfo.h"
#include "data/TutorialStep.h"
#include "data/ZKGlobalData.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "engine/system/Settings.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/modes/UILobbyCampaignMap.h"
#include "match/DungeonManager.h"
#include "net/Web.h"
#include "tutorial/TutorialManager.h"
#include "ui/MessageBox.h"

using engine::Object;
using engine::ToText;

// The number of places in a campaign team. Place 0 is the player's own champion and the other two
// are played by the computer, as ShowTeam labels them.
static constexpr int TeamSize = 3;

// The cost depends on the chosen level as well as on the stage. Both popups show this number and
// OnClickReady checks it, so what the player sees is what is asked of him.
int UILobbyCampaignMap::EnergyOf(const StageData& stage) const {
    return CampaignRules::Energy(stage, level);
}

// The stage ----------------------------------------------------------------------------------------------------------

/// Where no boss stands, nobody counts stars, and the story has the place to itself.
static void ShowBoss(const Object* info, const StageData& stage) {
    const bool isThere = stage.isBoss;
    ShowPart(FindPart(info, "Boss"), isThere);
    ShowPart(FindPart(info, "ClearRate"), isThere);
    // The figure is chosen only when a boss stands here, so BossID is not asked for on other
    // stages.
    if (auto* boss = FindPart<engine::Sprite>(info, "Boss/Figure"); boss && isThere)
        boss->sprite = "Ui_boss_" + ToText(stage.BossID());
    if (auto* story = FindPart<engine::Label>(info, "StageDescription/Label")) {
        // Width and wrapping limit change together, so the lines break at the label's edge: 250
        // beside a boss, 390 without one.
        story->size.x = story->wrap = isThere ? 250.0f : 390.0f;
        story->object->SetLocalPosition({isThere ? 76.0f : 0.0f, isThere ? 104.0f : 126.0f, 0});
    }
}

// Fills the popup from the stage chosen in DungeonManager. Redraw and BuyChances call it again
// while the popup is open, so it has to stay repeatable and set every part anew.
void UILobbyCampaignMap::OpenStageInfo() {
    const DungeonManager& dungeons = *DungeonManager::Singleton();
    const StageData* stage = DungeonManager::Singleton()->getStage();
    if (!stage || !stageInfoPopup) return;
    Entrance::Show(stageInfoPopup, true);
    // Dungeon code and stage number make up the text keys: code 2 and stage 5 give "2_5", hence
    // "Stage2_5" for the name and "StageDsc2_5" for the description.
    const std::string key = ToText(DungeonManager::Singleton()->getDungeon()->code) + "_" + ToText(dungeons.Stage());
    SetText(FindPart<engine::Label>(stageInfoPopup, "Frame/StageName"), ZKLocalization::getString("Stage" + key));
    const Object* info = FindPart(stageInfoPopup, "StageInfo");
    SetText(FindPart<engine::Label>(info, "StageDescription/Label"), ZKLocalization::getString("StageDsc" + key));
    // Stars are kept for each level separately. With 2 stars, Star1 and Star2 are shown and Star3
    // is hidden.
    const int stars = stage->clear[static_cast<size_t>(level)];
    for (int i = 1; i <= 3; ++i)
        ShowPart(FindPart(info, "ClearRate/Star" + ToText(i)), i <= stars);
    SetText(FindPart<engine::Label>(info, "Energy/Label"), ToText(EnergyOf(*stage)));
    ShowBoss(info, *stage);
    ShowRewards(*stage);
    ShowSweep(*stage);
    // Only level 1, the elite one, has limited plays. The button that buys more belongs to this
    // part and appears once none are left.
    ShowPart(FindPart(info, "ChancesLeft"), level == 1);
    SetText(FindPart<engine::Label>(info, "ChancesLeft/Label"),
            ToText(stage->restCount) + "/" + ToText(Prices::ElitePlays));
    ShowPart(FindPart(info, "ChancesLeft/BuyButton"), stage->restCount <= 0);
}

// The area is left alone while isMove is set. An open stage popup is filled again, so its energy,
// stars and chances follow the new data.
void UILobbyCampaignMap::Redraw() {
    if (!isMove) ShowArea();
    if (Entrance::IsThere(stageInfoPopup)) OpenStageInfo();
}

// Builds sample items just for the preview: the drops first, as equipment, then on level 1 the
// champion stone. A stone code of 0 means that the stage has none.
void UILobbyCampaignMap::ShowRewards(const StageData& stage) {
    std::vector<std::shared_ptr<ItemInfo>> rewards;
    const auto add = [&rewards](ItemInfo::Type type, uint32_t code) {
        auto item = std::make_shared<ItemInfo>();
        item->type = type;
        item->code = code;
        item->count = 1;
        rewards.push_back(std::move(item));
    };
    for (const uint32_t code : stage.getDrops())
        add(ItemInfo::Equipment, code);
    if (level == 1 && stage.getChampStone() != 0) add(ItemInfo::Stone, stage.getChampStone());
    // The row layout must carry a UILobbyItemSlot, since it is used here without a test.
    FillRows(FindPart(stageInfoPopup, "StageInfo/Reward/Panel/Grid"), "Lobby/Slot_Item", rewards,
             [](Object* row, const std::shared_ptr<ItemInfo>& item) {
                 row->SetLocalScale({0.5f, 0.5f, 1});
                 auto* slot = row->Get<UILobbyItemSlot>();
                 slot->isToolTip = true;
                 slot->Init(item);
                 ShowPart(FindPart(row, "Name"), false);
             });
}

void UILobbyCampaignMap::CloseStageInfo() {
    Entrance::Show(stageInfoPopup, false);
}

// Refuses in a fixed order: no elite plays left, then no space, then too little energy. The energy
// check is not reached when space is lacking.
void UILobbyCampaignMap::OnClickReady() {
    const StageData* stage = DungeonManager::Singleton()->getStage();
    if (!stage) return;
    if (level == 1 && stage->restCount <= 0) return MessageBox::Create("Notice", "NoChances", "", MessageBox::MB_OK);
    MyInfo& me = *MyInfo::Singleton();
    if (me.isSpace() && me.checkEnergy(EnergyOf(*stage))) OpenSelectChampPopup();
}

/// Elite stages are played three times a day; more can be bought.
void UILobbyCampaignMap::OnClickBuyChances() {
    const StageData* stage = DungeonManager::Singleton()->getStage();
    if (!stage) return;
    // The same initCount decides how many purchases are left today and what the next one costs.
    const int vip = MyInfo::Singleton()->vip, left = Limits::LeftToday(MyInfo::Campaign, vip, stage->initCount);
    if (left == 0) return MessageBox::Create("Notice", "BuyCampaignChances2", "", MessageBox::MB_OK);
    const std::string rest = ToText(left) + "/" + ToText(MyInfo::getVipBenefit(vip, MyInfo::Campaign));
    LobbyManager::Run(BuyChances(MyInfo::GetEliteCampaignResetCost(stage->initCount), rest));
}

// The text is taken by value because the caller's string is gone by the time the player answers. A
// reference would then point at nothing.
engine::Task UILobbyCampaignMap::BuyChances(int price, std::string left) {
    const std::string text = engine::Format(ZKLocalization::getString("BuyCampaignChances1"), left);
    const int yes = co_await MessageBox::AskToBuy("Notice", text, price);
    // The stage is read again after the answer, since the plays may have come back while the
    // question stood open. In that case nothing is bought. Rubies are checked last, only for a
    // player who said yes.
    const bool isMorning = DungeonManager::Singleton()->getStage()->restCount > 0;  // which has brought them
    if (yes != 1 || isMorning || !MyInfo::Singleton()->checkRuby(price)) co_return;
    const int result = co_await Locked(Web().DungeonInit());
    if (result == WebServerRequest::Success) OpenStageInfo();
}

// The team -----------------------------------------------------------------------------------------------------------

static std::string KeyOf(int slot) {
    // One key for each place, "CampaignChamp0" to "CampaignChamp2". The key does not name the
    // player, so RestoreTeam has to check that a stored champion is his.
    return "CampaignChamp" + ToText(slot);
}

void UILobbyCampaignMap::OpenSelectChampPopup() {
    const StageData* stage = DungeonManager::Singleton()->getStage();
    if (!stage || !selectChampPopup) return;
    Entrance::Show(selectChampPopup, true);
    // A 0 marks an empty place. The team is emptied first because tapping a champion who is
    // already in it would take him out again.
    std::ranges::fill(curChamps.team, 0);
    // In a tutorial the team stays empty here, and AutoSelectChampForTutorial can fill it around a
    // given champion.
    if (!TutorialManager::isPlayTutorial()) RestoreTeam();
    ShowTeam();
    SetText(FindPart<engine::Label>(selectChampPopup, "StartButton/eCount"), ToText(EnergyOf(*stage)));
}

/// The champions who were chosen last and are still the player's, each once.
void UILobbyCampaignMap::RestoreTeam() {
    for (int slot = 0; slot < TeamSize; ++slot) {
        const auto champion = static_cast<uint32_t>(engine::Settings::Int(KeyOf(slot)));
        // Has guards against a champion stored under two keys: the second tap would remove him.
        if (ChampPicker::IsOwned(champion) && !curChamps.Has(champion)) OnTap(champion);
    }
    FillTeam();
}

/// Places that are still free go to whoever else is his.
void UILobbyCampaignMap::FillTeam() {
    // Ids start at 1 because 0 means an empty place. The loop runs on after the team is full;
    // OnTap then returns false and changes nothing.
    for (uint32_t id = 1; id <= static_cast<uint32_t>(ZKGlobalData::Singleton()->maxChamp); ++id)
        if (ChampPicker::IsOwned(id) && !curChamps.Has(id)) OnTap(id);
}

// Puts a champion in or takes him out, and returns false when there is no room. After he is put
// in, the place he landed in is looked up and stored. After he is taken out no place matches, so
// nothing is written.
bool UILobbyCampaignMap::OnTap(uint32_t champion) {
    if (!curChamps.Tap(champion)) return false;
    for (int slot = 0; slot < TeamSize; ++slot)
        if (curChamps.team[static_cast<size_t>(slot)] == champion)
            engine::Settings::SetInt(KeyOf(slot), static_cast<int>(champion));
    return true;
}

void UILobbyCampaignMap::OnClickChamp(Object* card) {
    // The card's name is the champion's id. A missing card counts as 0 and is ignored.
    const auto champion = static_cast<uint32_t>(card ? engine::IntOr(card->name) : 0);
    if (champion == 0) return;
    if (!OnTap(champion)) return ChampPicker::TellFull();
    ShowTeam();
}

// Writes the place directly: unlike OnTap it stores nothing in the settings and does not look for
// duplicates. A slot outside the team makes at() throw.
void UILobbyCampaignMap::SetChamp(int slot, uint32_t champid) {
    curChamps.team.at(static_cast<size_t>(slot)) = champid;
    ShowTeam();
}

void UILobbyCampaignMap::AutoSelectChampForTutorial(uint32_t mainChamp) {
    std::ranges::fill(curChamps.team, 0);
    // The given champion goes in first, while there is surely room. FillTeam then passes over him
    // and adds others the player owns.
    OnTap(mainChamp);
    FillTeam();
    ShowTeam();
}

// Draws both the champion cards and the three places from curChamps, so it has to follow each
// change of the team.
void UILobbyCampaignMap::ShowTeam() {
    curChamps.ShowCards(champTable);
    const UserInfo& user = *MyInfo::Singleton()->user;
    for (int slot = 0; slot < TeamSize; ++slot) {
        const Object* place = FindPart(selectChampPopup, "TeamInfo/Champ" + ToText(slot));
        const uint32_t champion = curChamps.team[static_cast<size_t>(slot)];
        const int skin = champion ? ChampSkinManager::Singleton()->GetSelectedSkin(champion) : 0;
        if (auto* portrait = FindPart<engine::Picture>(place, "Portrait")) {
            constexpr float width = 0.16f, height = 0.69f;  // of the illustration
            portrait->texture = champion ? ZKHeroDataDefine::HeroIllust(champion, skin) : nullptr;
            // The portrait is a cut-out whose corner comes from the skin data. A corner at 0.3,
            // 0.2 shows the part from 0.3 to 0.46 across and from 0.2 to 0.89 down.
            if (const auto data = ChampSkinManager::Singleton()->GetSkinData(champion, skin))
                portrait->part = {data->illustPos2.x, data->illustPos2.y, width, height};
        }
        ShowPart(FindPart(place, "Empty"), champion == 0);
        SetText(FindPart<engine::Label>(place, "Top/Champname"),
                champion ? ZKHeroDataDefine::HeroName(champion) : std::string());
        const bool isPlayer = slot == 0;
        if (auto* icon = FindPart<engine::Sprite>(place, "Bottom/Icon"))
            icon->sprite = isPlayer ? ToText(user.icon) : "AI";
        SetForeignText(FindPart<engine::Label>(place, "Bottom/Name"), isPlayer ? user.nickname : "AI");
    }
}

// The team stays in curChamps, but the next opening empties it and builds it again from the
// settings.
void UILobbyCampaignMap::OnClickCloseSelectChampPopup() {
    Entrance::Show(selectChampPopup, false);
}

// Into battle --------------------------------------------------------------------------------------------------------

void UILobbyCampaignMap::OnClickStartStage() {
    std::ranges::copy(curChamps.team, GameInfo::Singleton()->champs.begin());
    // Only place 0 is required, as it is the player's own. A team with the other places filled and
    // this one empty is refused.
    if (curChamps.team[0] == 0) return MessageBox::Create("Notice", "PlzSelHero", "", MessageBox::MB_OK);
    LobbyManager::Run(
        StartStage(SelectedChampCount() == TeamSize || MyInfo::Singleton()->tutorial < TutorialStep::Done));
}

// Asks about a short team first, then asks the server. GameInfo gets its mode, side and size only
// after the server agrees, and before the scene loads. A refusal at either step leaves the popup
// as it was.
engine::Task UILobbyCampaignMap::StartStage(bool isTeamComplete) {
    if (!isTeamComplete) {
        const int yes = co_await MessageBox::Ask("Notice", "PlzCheckHeroCnt", "", MessageBox::MB_OK);
        if (yes != 1) co_return;
    }
    const int result = co_await Locked(Web().DungeonStart());
    if (result != WebServerRequest::Success) co_return;
    GameInfo& game = *GameInfo::Singleton();
    game.mode = GameInfo::Mode::Campaign;
    game.team = GameInfo::Blue;
    game.match = GameInfo::Three;
    engine::LoadScene("Campaign");
}
