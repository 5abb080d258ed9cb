/*
 * Plays the celebration of one champion at a time on the lobby's single popup. The static entry
 * waits for a celebration that is still running, shows the popup and starts the course as the
 * popup's own task, whose handle makes later callers queue. The course goes from the card through
 * a white flash to the poster or the stones, then waits to be closed. Touches never steer it
 * directly: they only change two flags, one that cuts the present pause short and one that lets
 * the course end.
 */
#include "lobby/shop/UILobbyGetChampEffectPopup.h"

#include "account/ChampInfo.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Tween.h"
#include "engine/scene/Values.h"
#include "lobby/LobbyManager.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/champions/UILobbyChampSlot.h"
#include "ui/ScreenParts.h"
#include "ui/ZKSoundContainer.h"

using engine::Clock;

void UILobbyGetChampEffectPopup::Loaded() {
    backEffect = FindPart(object, "BackEffect");
    champCard = FindPart(object, "ChampCard");
    champDetail = FindPart(object, "ChampDetail");
    changeStone = FindPart(object, "ChangeStone");
    whiteBoard = FindPart(object, "WhiteBoard");
    next = FindPart(object, "Next");
}

/// The popup runs it itself, so that it ends well whatever becomes of who waits. One champion after the other.
engine::Task UILobbyGetChampEffectPopup::GetChampEffectProcess(Item champ) {
    engine::Ref<UILobbyGetChampEffectPopup> popup = LobbyManager::GetChampEffectPopup();
    if (!champ) co_return;
    // A loop, not a single test: when one celebration ends, several callers may wake, and the
    // first of them starts the next one while the others must wait again. The popup can vanish
    // during the wait, so it is tested in each round and once more below.
    while (popup && popup->running.Running())
        co_await popup->running;
    if (!popup) co_return;
    Entrance::Show(popup->object, true);
    popup->running = engine::Start(popup.Get(), popup->GetChampEffect(std::move(champ)));
    co_await popup->running;
}

// Its course ---------------------------------------------------------------------------------------------------------

engine::Task UILobbyGetChampEffectPopup::Pause(float seconds) {
    const float end = Clock::Time() + seconds;
    // Cleared on entry, so a tap ends only the pause it falls into. Without taps the three pauses
    // add up to 3.5 s before the player may go on.
    isHurried = false;
    while (!isHurried && Clock::Time() < end)
        co_await engine::NextFrame{};
}

engine::Task UILobbyGetChampEffectPopup::GetChampEffect(Item champ) {
    isNext = false;
    // The popup is used again and again, so whatever the last celebration left visible is hidden
    // first.
    for (engine::Object* part : {champDetail.Get(), changeStone.Get(), whiteBoard.Get(), next.Get()})
        ShowPart(part, false);
    ShowPart(backEffect, true);
    ShowPart(champCard, false);  // its movement begins anew
    ShowCard(*champ);
    ShowPart(champCard, true);
    const engine::Ref<ZKSoundWrapper> drums = ZKSoundContainer::PlaySound("UI_champ_card");
    co_await Pause(2);

    ShowPart(whiteBoard, true);
    engine::Tween::RunFrom(FindPart(whiteBoard, "Sprite"), engine::TweenKind::Alpha, {}, {1, 0, 0}, 0.5f);
    // As long as the fade of the board, which is then taken away together with the card.
    co_await Pause(0.5f);
    ShowPart(whiteBoard, false);
    ShowPart(champCard, false);
    engine::FadeScreen({1, 1, 1, 1}, 1, 0, 0.25f);
    // `equiped` means here that the champion was owned before: then he turns into stones,
    // otherwise his poster is shown. The sound below follows the same choice.
    champ->equiped ? ShowStones(*champ) : ShowPoster(*champ);
    if (drums) drums->Stop();
    ZKSoundContainer::PlaySound(champ->equiped ? "UI_Reward" : "UI_champ_new");
    co_await Pause(1);

    // Set only after the last pause. A tap before this point has cleared a flag that was false
    // anyway, so it cannot close the popup too early.
    isNext = true;
    ShowPart(next, true);
    const engine::WaitUntil closed([this] { return !isNext; });
    co_await closed;
    Entrance::Show(object, false);
}

/// The row stays in the middle.
static void ShowStars(engine::Object* stars, int grade) {
    constexpr float half = 21;
    if (!stars) return;
    // Each further star moves the row 21 to the left, half of a step of 42: one star gives 0,
    // three give -42, five give -84.
    stars->SetLocalPosition({half - half * static_cast<float>(grade), stars->LocalPosition().y, 0});
    for (int i = 0; i < stars->ChildCount(); ++i)
        stars->Child(i)->SetVisible(i < grade);
}

void UILobbyGetChampEffectPopup::ShowCard(const ItemInfo& champ) {
    auto* card = FindPart<UILobbyChampSlot>(champCard, "Move/Face/ChampionCard");
    if (!card) return;
    // A record made for display only; the player's own champion is not touched. The grade travels
    // in the item's `level`.
    auto record = std::make_shared<ChampInfo>(champ.code);
    record->grade = champ.level;
    card->InitWithReward(std::move(record));
}

void UILobbyGetChampEffectPopup::ShowStones(const ItemInfo& champ) {
    ShowPart(changeStone, true);
    const int stones = ChampInfo::StonesForOwned(champ.level);
    SetText(FindPart<engine::Label>(changeStone, "Line/Message"),
            engine::Format(ZKLocalization::getString("shop35"), ZKHeroDataDefine::HeroName(champ.code), stones));
    engine::Object* place = FindPart(changeStone, "Slot/Slot");
    if (!place) return;
    auto* slot = place->GetBelow<UILobbyItemSlot>();
    // A slot from an earlier celebration is filled again; a new one is made only when the place is
    // empty, so slots do not pile up.
    if (!slot) slot = UILobbyItemSlot::GetInstance(place);
    if (!slot) return;
    auto stone = std::make_shared<ItemInfo>();
    stone->type = ItemInfo::Stone;
    stone->code = champ.code;
    stone->count = stones;
    slot->InitWithItemInfo(std::move(stone));
}

void UILobbyGetChampEffectPopup::ShowPoster(const ItemInfo& champ) {
    ShowPart(champDetail, true);
    if (auto* poster = FindPart<engine::Picture>(champDetail, "Poster"))
        poster->texture = ZKHeroDataDefine::HeroIllust(champ.code);
    SetText(FindPart<engine::Label>(champDetail, "Bottom/Name"), ZKHeroDataDefine::HeroName(champ.code));
    ShowStars(FindPart(champDetail, "Bottom/Grade"), champ.level);
}

// Touches ------------------------------------------------------------------------------------------------------------

void UILobbyGetChampEffectPopup::OnClickCloseSoulstone() {
    // Both flags change at any time, but only one matters: during the pauses the first, at the end
    // the second.
    isHurried = true;
    isNext = false;
}

bool UILobbyGetChampEffectPopup::OnClickBack() {
    // Unlike a tap, going back does not hurry the pauses; it closes only once all is shown.
    isNext = false;
    return IsOpen();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyGetChampEffectPopup() {
    engine::Describe<UILobbyGetChampEffectPopup>("UILobbyGetChampEffectPopup")
        .Base<UILobbyPopup>()
        .Operations<&UILobbyGetChampEffectPopup::OnClickCloseSoulstone>();
}
