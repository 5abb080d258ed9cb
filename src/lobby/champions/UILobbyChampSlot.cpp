/*
 * Fills a champion's card in one of two ways. Init sets name, marks, level and stones at once and
 * leaves the picture to Frame, where all cards share one turn per frame; InitWithReward loads the
 * picture itself and hides what tells of level and stones. The owned state goes from Init through
 * SetSlotActivate to ShowStones, and all of it reads champ, so champ has to be set first. Taps are
 * handed on to the detail popup or to the champion himself.
 */
#include "lobby/champions/UILobbyChampSlot.h"

#include "account/ChampInfo.h"
#include "account/ChampSkinManager.h"
#include "account/MyInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Clock.h"
#include "engine/base/Ref.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Tween.h"
#include "engine/scene/Values.h"
#include "lobby/LobbyManager.h"
#include "lobby/champions/UILobbyChampPopup.h"
#include "ui/ScreenParts.h"

using engine::ToText;

static constexpr engine::Color GoldEdge{1, 0.79f, 0.3f, 1}, NightEdge{0.29f, 0.37f, 0.58f, 1};

UILobbyChampSlot* UILobbyChampSlot::GetInstance(engine::Object* parent) {
    engine::Object* made = engine::Instantiate("Lobby/ChampionCard", parent);
    return made ? made->Get<UILobbyChampSlot>() : nullptr;
}

// In the collection --------------------------------------------------------------------------------------------------

/// Reading a picture takes a while, so that a table full of new cards gets one a frame: each turns over as it comes.
void UILobbyChampSlot::Frame() {
    // One value shared by all cards: the last frame in which a picture was loaded. A card that
    // comes too late in a frame keeps isPictureDue and tries again in the next.
    static engine::Single<int64_t> latest;
    if (!isPictureDue || *latest == engine::Clock::FrameCount()) return;
    *latest = engine::Clock::FrameCount();
    // Has to be asked before ShowPicture, which sets the texture. A card that already shows a
    // picture just swaps it, without turning.
    if (portrait && !portrait->texture) TurnOver();
    ShowPicture();
}

void UILobbyChampSlot::TurnOver() {
    engine::Tween::RunFrom(object, engine::TweenKind::Scale, {0.1f, 1, 1}, engine::One, 0.2f, 0, engine::Ease::Out);
}

void UILobbyChampSlot::ShowPicture() {
    const ChampSkinManager& skins = *ChampSkinManager::Singleton();
    // Cleared before the checks below, so that a card without portrait or champion does not use up
    // another frame's turn.
    isPictureDue = false;
    if (!portrait || !champ) return;
    const int skin = skins.GetSelectedSkin(champ->id);
    portrait->texture = ZKHeroDataDefine::HeroIllust(champ->id, skin);
    // Without data for the skin, the picture keeps the part it had.
    if (const auto data = skins.GetSkinData(champ->id, skin))
        portrait->part = {data->illustPos3.x, data->illustPos3.y, 0.21f, 0.67f};
}

/// Whether he can gain a star or a level.
static bool CanGrow(const ChampInfo& champ) {
    // Grade 0 means that he is not owned. CanRise may hold for him too, but then it means a
    // summon, which ShowStones offers with a button of its own.
    if (champ.grade == 0) return false;
    return ChampInfo::CanRise(champ.grade, champ.stone) || champ.CanLevelUp();
}

void UILobbyChampSlot::Init(std::shared_ptr<ChampInfo> next) {
    const auto newest = static_cast<uint32_t>(ZKGlobalData::Singleton()->maxChamp);
    champ = std::move(next);
    if (!champ) return;
    SetText(nameLabel, ZKHeroDataDefine::HeroName(champ->id));
    isPictureDue = true;
    // Has to come before SetSlotActivate, which overwrites the flag that is read here. A card
    // still without a picture is left out, as Frame will turn it when the picture comes; otherwise
    // it would turn twice.
    if (!SlotActivate() && champ->grade != 0 && portrait && portrait->texture) TurnOver();  // he has just come
    SetSlotActivate(champ->grade != 0);
    ShowPart(object->Find("NewChamp"), champ->id == newest);
    if (UILobbyChampPopup::CheckXMasSkinDate())
        ShowPart(object->Find("Limited"), champ->id == 9 || champ->id == 11 || champ->id == 17 || champ->id == 19);
    ShowPart(object->Find("NewIcon"), CanGrow(*champ));
}

void UILobbyChampSlot::SetSlotActivate(bool isOwned) {
    // Kept even without a champion; the parts below need one.
    _slotActivate = isOwned;
    if (!champ) return;
    if (portrait) portrait->grey = !isOwned;
    ShowPart(object->Find("Night"), !isOwned);
    if (auto* frame = FindPart<engine::Sprite>(object, "Frame")) frame->color = isOwned ? GoldEdge : NightEdge;
    ShowPart(grade, isOwned);
    if (grade) SetText(FindPart<engine::Label>(grade, "Label"), "[b]" + ToText(champ->grade));
    SetText(levelLabel, "[F3C02A]LV.[F0F0F0]" + ToText(champ->level));
    if (levelLabel) ShowPart(levelLabel->object, isOwned);
    ShowStones(isOwned);
}

// Three cases: an owned champion shows the gauge; one not owned with enough stones shows the
// summon button in its place; one not owned with too few shows the gauge and the ways to get more.
void UILobbyChampSlot::ShowStones(bool isOwned) {
    const int needed = champ->reqStoneGradeUp();
    const bool canSummon = !isOwned && ChampInfo::CanRise(champ->grade, champ->stone);
    ShowPart(gauage, !canSummon);
    ShowPart(gradeUpButton, canSummon);
    const bool isFar = !isOwned && !canSummon;
    ShowPart(object->Find("Ways"), isFar);
    if (isFar) UILobbyChampPopup::ShowWays(object->Find("Ways"), champ->id);
    if (canSummon) SetText(FindPart<engine::Label>(gradeUpButton, "label"), ZKLocalization::getString("Summon"));
    if (!gauage) return;
    // At the highest grade there is no next step, so the count stands alone and the bar is full
    // without a division. Below it, 15 stones of 20 needed give "15/20" and a bar at 0.75.
    const bool isFull = champ->grade >= ChampInfo::HighestGrade;
    SetText(FindPart<engine::Label>(gauage, "Label - Percent"),
            isFull ? ToText(champ->stone) : ToText(champ->stone) + "/" + ToText(needed));
    if (auto* bar = gauage->Get<engine::Bar>())
        bar->SetQuiet(isFull ? 1 : static_cast<float>(champ->stone) / static_cast<float>(needed));
}

void UILobbyChampSlot::OnClick() {
    if (UILobbyChampPopup* detail = LobbyManager::GetChampPanel(); detail && champ) detail->Open(champ);
}

void UILobbyChampSlot::OnClickGradeUp() {
    if (champ) champ->checkUpgrade();
}

// As a reward --------------------------------------------------------------------------------------------------------

void UILobbyChampSlot::InitWithReward(std::shared_ptr<ChampInfo> next) {
    champ = std::move(next);
    if (!champ) return;
    // Takes back a picture still due from an earlier Init; otherwise Frame would replace the one
    // set here with the selected skin and its other part.
    isPictureDue = false;
    SetText(nameLabel, ZKHeroDataDefine::HeroName(champ->id));
    if (portrait) {
        portrait->texture = ZKHeroDataDefine::HeroIllust(champ->id);
        if (const auto skin = ChampSkinManager::Singleton()->GetSkinData(champ->id, 0))
            portrait->part = {skin->illustPos4.x, skin->illustPos4.y, 0.35f, 0.75f};
    }
    for (const auto& part : {gauage, gradeUpButton, grade})
        ShowPart(part, false);
    if (levelLabel) ShowPart(levelLabel->object, false);
    ShowPart(object->Find("Ways"), false);

    engine::Object* stars = FindPart(object, "gradeBig");
    ShowPart(stars, true);
    for (int i = 0; stars && i < stars->ChildCount(); ++i) {
        engine::Object* star = stars->Child(i);
        star->SetVisible(i < champ->grade);
        // Centres the visible stars, 35 apart, in whole numbers. Grade 3 starts at -105 / 2 + 17 =
        // -35 and gives -35, 0 and 35; grade 2 gives -18 and 17.
        star->SetLocalPosition({static_cast<float>(champ->grade * -35 / 2 + 17 + 35 * i), 0, 0});
    }
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyChampSlot() {
    using Slot = UILobbyChampSlot;
    // Just the parts that come from the layout are described; champ and the two flags are set by
    // code.
    engine::Describe<Slot>("UILobbyChampSlot")
        .Fields<&Slot::nameLabel, &Slot::levelLabel, &Slot::portrait, &Slot::grade, &Slot::gauage,
                &Slot::gradeUpButton>()
        .Operations<&Slot::OnClick, &Slot::OnClickGradeUp>();
}
