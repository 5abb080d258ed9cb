/*
 * Fills the view of one champion and lets the player raise him, step to his neighbours, look at
 * his illustration and find ways to get him. Redraw() is the centre: it fetches the account's
 * current entry for curChampID into champ, and the Show methods fill their parts from that. Grade
 * 0 stands for a champion not owned and switches the layout from equipment and stars to the ways
 * of getting him. Side popups belong to LobbyManager and may be missing, so they are checked at
 * each use. The looks are handled in UILobbyChampPopup_Skins.cpp.
 */
#include "lobby/champions/UILobbyChampPopup.h"

#include <algorithm>

#include "account/ChampInfo.h"
#include "account/ChampSkinManager.h"
#include "account/MyInfo.h"
#include "account/ServerClock.h"
#include "account/states/ShopStates.h"
#include "data/ZKGlobalData.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/RefreshEffect.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/champions/UILobbyChamp.h"
#include "lobby/champions/UILobbyChampState.h"
#include "lobby/champions/UILobbySkillInfo.h"
#include "lobby/items/UILobbyItemListPopup.h"
#include "lobby/items/UILobbyItemMagicPopup.h"
#include "lobby/items/UILobbyItemPopup.h"
#include "lobby/shop/UILobbyGetChampEffectPopup.h"
#include "match/DungeonManager.h"
#include "ui/MessageBox.h"
#include "ui/ScreenParts.h"
#include "ui/ZKSoundContainer.h"

using engine::ToText;

void UILobbyChampPopup::Loaded() {
    // Parts are found by numbered names; one that the layout lacks stays null and is skipped when
    // drawing.
    for (size_t i = 0; i < feature.size(); ++i)
        feature[i] = FindPart<engine::Sprite>(object, "Side/Feature" + ToText(i) + "/Bar");
    skillPopup = FindPart(object->Parent(), "Skills");
    for (size_t i = 0; i < skillInfo.size(); ++i) {
        skillInfo[i] = FindPart<UILobbySkillInfo>(object, "Side/Skill" + ToText(i));
        // The skill slots share one view, which hangs beside this panel and not inside it.
        if (skillInfo[i]) skillInfo[i]->view = skillPopup;
    }
    for (size_t i = 0; i < equipSlot.size(); ++i)
        equipSlot[i] = FindPart<UILobbyItemSlot>(equipPanel, "Slot" + ToText(i));
    illustView = FindPart(object, "IllustView");
    howtoPopup = FindPart(object, "HowTo/Panel");
    for (const auto& part : {illustView, howtoPopup, skillPopup})
        ShowPart(part, false);

    ChampPopupState::Singleton()->Refresh.Listen(this, &UILobbyChampPopup::Refresh);
}

void UILobbyChampPopup::Open(const std::shared_ptr<ChampInfo>& champion) {
    if (!champion) return;
    // Compares the objects, not the ids: a new ChampInfo for the same champion also counts as
    // another.
    const bool isOther = champion != champ;
    champ = champion;
    // Must go along with champ, since Redraw() looks up the account's entry by this number.
    curChampID = champion->id;
    if (isOther) Redraw();
    if (!IsOpen()) LobbyManager::Singleton()->OpenPanel(this);
    // Goes back to the selected look, so one that was merely previewed doesn't stay.
    if (!isOther) InitSkin();
}

void UILobbyChampPopup::Frame() {
    UILobbyPanel::Frame();
    FitIllustration(illustTex);
    if (illustView && illustView->Visible()) FitIllustration(FindPart<engine::Picture>(illustView, "Illust"));
}

void UILobbyChampPopup::Step(int by) {
    const int count = ZKGlobalData::Singleton()->maxChamp;
    // Ids run from 1 to count and wrap at both ends. With 30 champions, a step back from 1 gives
    // (0 - 1 + 30) % 30 + 1 = 30, and a step on from 30 gives 60 % 30 + 1 = 1. Adding count keeps
    // the left side from going negative, for which % would give a negative rest.
    curChampID = static_cast<uint32_t>((static_cast<int>(curChampID) - 1 + by + count) % count + 1);
    // Without an entry the old champion stays in view, but the number has moved on, so the next
    // step gets past the gap.
    if (const auto next = MyInfo::Singleton()->getChamp(curChampID)) {
        champ = next;
        Refresh();
    }
    if (auto* state = LobbyManager::GetChampStatePopup()) state->Refresh();
    // The list takes the values with it; those that stand alone stay, to be compared.
    if (auto* items = LobbyManager::GetItemListPopup(); items && items->IsOpen()) items->OnClickClose();
}

// What it shows ------------------------------------------------------------------------------------------------------

void UILobbyChampPopup::Redraw() {
    // Without an entry in the account, the champion handed to Open() stays.
    if (const auto own = MyInfo::Singleton()->getChamp(curChampID)) champ = own;  // it may have been read anew
    if (!champ) return;
    const bool isOwned = champ->grade != 0;
    ShowName(isOwned);
    ShowFeatures();
    ShowStones();
    ShowButtons(isOwned);
    ShowPart(equipPanel, isOwned);
    ShowPart(gradeObj, isOwned);
    if (isOwned) {
        SetText(FindPart<engine::Label>(gradeObj, "Label"), "[b]" + ToText(champ->grade));
        for (int i = 0; i < ChampInfo::SlotMax; ++i)
            if (auto& slot = equipSlot[static_cast<size_t>(i)]) slot->InitWidthChampionEquip(champ->getEquip(i), i);
    }
    // The panel's parent holds the button that opens it as well, so both vanish for an owned
    // champion.
    if (howtoPopup) ShowPart(howtoPopup->Parent(), !isOwned);
    if (!isOwned) ShowWays(FindPart(object, "HowTo/Open/Ways"), champ->id);
    for (uint32_t i = 0; i < skillInfo.size(); ++i)
        if (skillInfo[i]) skillInfo[i]->SetSkill(champ->id, i);
    InitSkin();
}

void UILobbyChampPopup::ShowName(bool isOwned) {
    ShowPart(FindPart(object, "Info"), isOwned);
    ShowPart(FindPart(object, "Info2"), !isOwned);
    SetText(isOwned ? nameLabel.Get() : FindPart<engine::Label>(object, "Info2/Name"), champ->name());
    SetText(levelLabel, ToText(champ->level));
    SetText(FindPart<engine::Label>(object, "Side/Desc"), ZKHeroDataDefine::HeroDesc(champ->id));
}

void UILobbyChampPopup::ShowFeatures() {
    constexpr int full = 150, highest = 5;
    const int* summary = ChampInfo::Summary(champ->id);
    if (!summary) return;
    for (size_t i = 0; i < feature.size(); ++i)
        if (feature[i]) feature[i]->size.x = static_cast<float>(summary[i] * full / highest);
    // The summary's fourth number is no bar but picks the text, 2 for instance "ChampFeature2".
    SetText(featureLabel, ZKLocalization::getString("ChampFeature" + ToText(summary[3])));
}

void UILobbyChampPopup::ShowStones() {
    // At the highest grade there is no next goal, so the bar is full and the label shows the bare
    // count. Below it, 15 stones of 30 read "15/30" and fill half the bar.
    const bool isHighest = champ->grade >= ChampInfo::HighestGrade;
    const int needed = champ->reqStoneGradeUp();
    ShowPart(stoneSlider, true);
    if (!stoneSlider) return;
    SetText(FindPart<engine::Label>(stoneSlider, "Label"),
            isHighest ? ToText(champ->stone) : ToText(champ->stone) + "/" + ToText(needed));
    if (auto* bar = stoneSlider->Get<engine::Bar>())
        bar->SetQuiet(isHighest ? 1 : static_cast<float>(champ->stone) / static_cast<float>(needed));
}

/// Gold is what brings the player on.
static void MakeMain(engine::Object* button, const char* word, bool isMain) {
    // The word's colour changes with the sprite, dark on gold and light on blue, to stay readable.
    static constexpr engine::Color onGold{0.227f, 0.149f, 0.024f, 1}, onBlue{0.957f, 0.937f, 0.894f, 1};
    if (!button) return;
    if (auto* sprite = button->Get<engine::Sprite>()) sprite->sprite = isMain ? "Ui_button_ok" : "Ui_button_blue";
    if (auto* label = FindPart<engine::Label>(button, word)) label->color = isMain ? onGold : onBlue;
}

/// A button that stands alone takes the middle.
void UILobbyChampPopup::ShowButtons(bool isOwned) {
    constexpr float aside = 138;
    if (!levelUpBtn || !gradeUpBtn) return;
    engine::Object &level = *levelUpBtn->object, &grade = *gradeUpBtn->object;
    const bool canRise = champ->grade < ChampInfo::HighestGrade;
    const bool hasStones = ChampInfo::CanRise(champ->grade, champ->stone);
    // Moves a button sideways and keeps the height that the layout gave it.
    const auto place = [](engine::Object& button, float x) {
        button.SetLocalPosition({x, button.LocalPosition().y, 0});
    };
    level.SetVisible(isOwned);
    // Goes dead at userMaxLevel alone; a champion held back by CanLevelUp() still has a button
    // that can be pressed.
    levelUpBtn->usable = champ->level < MyInfo::userMaxLevel;
    // With both buttons in view this one stands at 138 and the other at -138. At the highest grade
    // the other is hidden and this one moves to 0.
    place(level, canRise ? aside : 0);
    const int highest = MyInfo::Singleton()->user->level;
    const bool isAtLimit = !champ->CanLevelUp();
    SetPrice(&level, ItemInfo::Coin, isAtLimit ? 0 : champ->reqCoinLevelUp());
    ShowPart(FindPart(&level, "Icon"), !isAtLimit);
    // Shows the champion's level against the account's, such as "12/12", where the price would
    // stand.
    if (isAtLimit) SetText(FindPart<engine::Label>(&level, "Label"), ToText(champ->level) + "/" + ToText(highest));

    // Grade 0 is below the highest too, so the same button serves to summon a champion who isn't
    // owned yet.
    grade.SetVisible(canRise);
    place(grade, isOwned ? -aside : 0);
    SetPrice(&grade, ItemInfo::Coin, champ->reqCoinGradeUp());
    SetText(FindPart<engine::Label>(&grade, "Word"), ZKLocalization::getString(isOwned ? "champ_star" : "Summon"));
    ShowPart(FindPart(&grade, "GradeUpAlarm"), hasStones);
    // For a champion not owned just one of these two is gold: the summons once the stones suffice,
    // until then the ways of getting him.
    MakeMain(&grade, "Word", !isOwned && hasStones);
    MakeMain(FindPart(object, "HowTo/Open"), "Label", !hasStones);
}

// Levels and stars ---------------------------------------------------------------------------------------------------

void UILobbyChampPopup::OnClickLevelUp() {
    if (champ) champ->checkLevelUp();
}
void UILobbyChampPopup::OnClickGradeUp() {
    if (champ) champ->checkUpgrade();
}

void UILobbyChampPopup::ShowLevel() {
    // Static, as the champion who rose needn't be the one in view; the panels come from
    // LobbyManager, and either may be missing.
    RefreshCollection();
    if (UILobbyChampPopup* champion = LobbyManager::GetChampPanel()) champion->Refresh();
    if (auto* values = LobbyManager::GetChampStatePopup()) values->Refresh();
}

static engine::Task ShowUpgradeEffect() {
    // Lives until the coroutine ends, so it spans the two seconds of the effect.
    const MessageBox::Hold lock;
    const LobbyManager& lobby = *LobbyManager::Singleton();
    Entrance::Show(lobby.UpgradeEffect, true);
    ZKSoundContainer::PlaySound("UI_ChampUpgrade");
    co_await engine::WaitForSeconds{2};
    Entrance::Show(lobby.UpgradeEffect, false);
}

// Carries the id and not the champion over the waits: the account may be read anew meanwhile, so
// the entry is looked up after the effect.
engine::Task UILobbyChampPopup::ShowRise(uint32_t id) {
    co_await ShowUpgradeEffect();
    RefreshCollection();
    if (UILobbyChampPopup* champion = LobbyManager::GetChampPanel()) champion->Refresh();
    const auto own = MyInfo::Singleton()->getChamp(id);
    // Grade 1 after a rise means that he has just been won, which calls for the welcome; from
    // grade 2 on there is a message and an effect on the stars.
    if (own && own->grade == 1) {
        auto item = std::make_shared<ItemInfo>();
        item->type = ItemInfo::Champ;
        item->code = own->id;
        item->level = 1;
        co_await UILobbyGetChampEffectPopup::GetChampEffectProcess(item);
        co_return MessageBox::Create("Champ", "shop29", "", MessageBox::MB_OK);
    }
    co_await MessageBox::Ask("Champ", "shop41", "", MessageBox::MB_OK);
    // Asked for again, since the panel found before the box may no longer be there.
    if (UILobbyChampPopup* champion = LobbyManager::GetChampPanel()) champion->GradeUpEffect();
}

void UILobbyChampPopup::GradeUpEffect() {
    if (IsOpen() && gradeObj) ShowRefreshEffect(FindPart(gradeObj, "Label"));
}

// Views of its own ---------------------------------------------------------------------------------------------------

void UILobbyChampPopup::OnClickStatePopup() {
    if (auto* state = LobbyManager::GetChampStatePopup()) state->Open();
}

void UILobbyChampPopup::OnClickClose() {
    // Closes the popups around the panel, not the panel itself.
    for (UILobbyPopup* popup : std::initializer_list<UILobbyPopup*>{
             LobbyManager::GetChampStatePopup(), LobbyManager::GetItemListPopup(), LobbyManager::GetItemPopup()})
        if (popup) popup->OnClickClose();
}

void UILobbyChampPopup::OnClickCloseButton() {
    OnClickClose();
    LobbyManager::Singleton()->OpenPanel(LobbyManager::GetChampListPanel());
}

void UILobbyChampPopup::OnClickIllustView() {
    OnClickClose();
    auto* illust = illustView ? FindPart<engine::Picture>(illustView, "Illust") : nullptr;
    if (!illust || !champ) return;
    illust->texture = ZKHeroDataDefine::HeroIllust(champ->id, selectedSkinID);
    Entrance::Show(illustView, true);
    // OnClickCloseIllustView() brings the menu back, so the illustration must be closed through it
    // and not merely hidden.
    ShowPart(LobbyManager::Singleton()->topMenu, false);
}

void UILobbyChampPopup::OnClickCloseIllustView() {
    Entrance::Show(illustView, false);
    ShowPart(LobbyManager::Singleton()->topMenu, true);
}

// Closes at most one view a call, and returns true if it found one that gave way.
bool UILobbyChampPopup::CloseInnermost() {
    if (Entrance::IsThere(illustView)) return OnClickCloseIllustView(), true;
    for (const auto& view : {howtoPopup, skillPopup})
        if (Entrance::IsThere(view)) return Entrance::Show(view, false), true;
    // Stops at the first popup whose OnClickBack() returns true, so the order of this list is the
    // order of closing.
    return std::ranges::any_of(
        std::initializer_list<UILobbyPopup*>{LobbyManager::GetItemMagicPopup(), LobbyManager::GetChampStatePopup(),
                                             LobbyManager::GetItemPopup(), LobbyManager::GetItemListPopup()},
        [](UILobbyPopup* popup) { return popup && popup->OnClickBack(); });
}

bool UILobbyChampPopup::ClosePanel(bool all) {
    // Seven are the three views and four popups that CloseInnermost() knows; the number has to
    // grow with them.
    constexpr int views = 7;  // one that refuses to close must not hold up the others for ever
    // A single step back ends here and returns true when an inner view has used it up.
    if (!all) return CloseInnermost();
    OnClickClose();  // a piece that is being raised refuses the back key alone
    for (int i = 0; i < views && CloseInnermost(); ++i) {
    }
    return false;
}

// How to get him -----------------------------------------------------------------------------------------------------

bool UILobbyChampPopup::CheckXMasSkinDate() {
    // The date is converted to the device's time first, because it is compared with the device's
    // clock.
    return ServerClock::ToDevice(engine::Date(2016, 2, 29)) > engine::Date::Now();
}

bool UILobbyChampPopup::IsInCampaign(uint32_t id) {
    return std::ranges::any_of(DungeonManager::Singleton()->dungeonList, [id](const DungeonData& dungeon) {
        // Only boss stages count; a champion's stones named by an ordinary stage don't make a way.
        return std::ranges::any_of(
            dungeon.stageList, [id](const StageData& stage) { return stage.isBoss && stage.getChampStone() == id; });
    });
}

void UILobbyChampPopup::ShowWays(engine::Object* ways, uint32_t id) {
    auto* row = FindPart<engine::Grid>(ways, "Row");
    if (!row) return;
    const bool isInCampaign = IsInCampaign(id);
    ShowPart(FindPart(row->object, "Campaign"), isInCampaign);
    // Keeps the row centred: with cells 100 wide, three start at -100 and two, without the
    // campaign, at -50.
    row->object->SetLocalPosition({row->cell.x * (isInCampaign ? -1.0f : -0.5f), 0, 0});
    row->AskLayOut();
}

void UILobbyChampPopup::OpenHowToChamp() {
    if (!howtoPopup || !champ) return;
    // Heights for the rows from the top. They are handed out to the visible rows alone, so without
    // Slot1 the second moves up to 378 and the third to 247.
    constexpr float places[] = {378, 247, 115};
    size_t next = 0;
    for (const char* name : {"Slot1", "Slot2", "Slot3"}) {
        engine::Object* row = FindPart(howtoPopup, name);
        if (!row) continue;
        const bool isWay = row->name != "Slot1" || IsInCampaign(champ->id);
        row->SetVisible(isWay);
        if (isWay) row->SetLocalPosition({211, places[next++], 0});
    }
    constexpr float top = 522, below = 86;  // of the board, which hangs from its head
    // Reaches from the top to a margin below the last row: 522 - 115 + 86 = 493 for three rows,
    // 361 for two. At least one row must have been placed, or next - 1 would have no valid place.
    if (auto* board = FindPart<engine::Sprite>(howtoPopup, "Board")) board->size.y = top - places[next - 1] + below;
    Entrance::Show(howtoPopup, true);
}

void UILobbyChampPopup::OnClickCloseHowtoChamp() {
    Entrance::Show(howtoPopup, false);
}

void UILobbyChampPopup::OnClickGoToChampAcuire(engine::Button* row) {
    OnClickCloseHowtoChamp();
    LobbyManager& lobby = *LobbyManager::Singleton();
    // The name of the row's object decides where to go, so the layout has to keep these names.
    // Another name, or no row, just closes the panel.
    const std::string name = row ? row->object->name : "";
    // The lobby goes home first, and the new screen is opened from there.
    if (name == "Slot1") return lobby.OnClickHome(), lobby.OnClickModeSelectCampaign();
    if (name == "Slot2") return lobby.OnClickHome(), lobby.LeftMenuGacharClick();
    if (name == "Slot3") GoToChampShop();
}

void UILobbyChampPopup::GoToChampShop() {
    LobbyManager& lobby = *LobbyManager::Singleton();
    lobby.OnClickHome();
    lobby.OnClickShopChamp();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyChampPopup() {
    using P = UILobbyChampPopup;
    engine::Describe<P>("UILobbyChampPopup")
        .Base<UILobbyPanel>()
        .Fields<&P::nameLabel, &P::levelLabel, &P::featureLabel, &P::stoneSlider, &P::gradeObj, &P::equipPanel,
                &P::levelUpBtn, &P::gradeUpBtn, &P::illustTex>()
        .Operations<&P::OnClickLevelUp, &P::OnClickGradeUp, &P::OnClickStatePopup, &P::clickNext, &P::clickPrev,
                    &P::OnClickClose, &P::OnClickCloseButton, &P::OnClickIllustView, &P::OnClickCloseIllustView,
                    &P::OpenHowToChamp, &P::OnClickCloseHowtoChamp, &P::OnClickGoToChampAcuire, &P::OnClickSkin,
                    &P::OnClickBuySkinRuby>();
}
