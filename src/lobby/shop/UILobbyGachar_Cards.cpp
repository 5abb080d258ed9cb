// The show: pages that turn, and the cards that come out of them.

#include <algorithm>
#include <cmath>

#include "account/states/ShopStates.h"
#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Effects.h"
#include "engine/scene/Values.h"
#include "engine/system/Input.h"
#include "lobby/UIRewardCard.h"
#include "lobby/shop/UILobbyGachar.h"
#include "lobby/shop/UILobbyGetChampEffectPopup.h"
#include "ui/MessageBox.h"
#include "ui/ScreenParts.h"
#include "ui/ZKSoundContainer.h"

using engine::Object;

static constexpr float SecondsApart = 0.05f;  // from card to card, as they fly

// The limit is read anew in each frame, counted from the same start. A tap at 0.1 s of
// Pause(0.26f, 0.1f) therefore ends it at the next check, and while `isHurried` stays set the
// later pauses are short as well. Two equal values make a pause that no tap can shorten.
engine::Task UILobbyGachar::Pause(float seconds, float hurried) {
    const float start = engine::Clock::Time();
    while (engine::Clock::Time() - start < (isHurried ? hurried : seconds))
        co_await engine::NextFrame{};
}

/// Each card sounds a step higher than the one before.
static float PitchOf(size_t card) {
    static constexpr int semitones[] = {0, 3, 5, 7, 10, 12, 15, 17, 19, 22};  // D F G A C
    // Twelve semitones double the pitch: card 5 has 12 and sounds at 2, an octave above card 0 at
    // 1. The remainder starts the scale again from card 10 on.
    return std::exp2(static_cast<float>(semitones[card % std::size(semitones)]) / 12);
}

/// The viewer is drawn into the book. Half-way its light tells when something precious is to come.
engine::Task UILobbyGachar::TurnPages(std::shared_ptr<ItemInfo> best) {
    ShowEffect(2 * selectType + 1);
    const engine::Ref<ZKSoundWrapper> rustle = ZKSoundContainer::PlaySound("UI_gacha");
    const float length = Play("Page", "Idle_Open");
    Object* promise = FindPart(bookPanel, "Effects/Promise");
    // True from the start when there is nothing to announce, which keeps the branch below shut.
    // The null test comes first because `best` is null for an empty draw.
    bool isPromised = !best || UIRewardCard::WorthOf(*best) < UIRewardCard::Precious;
    for (float time = 0; time < length; time += engine::Clock::FrameTime()) {
        approach = time / length;
        // Taps in the first fifth are ignored. With pages of 2 s they count after 0.4 s and the
        // light comes after 0.9 s, so an early tap also skips the promise.
        if (approach > 0.2f && engine::Input::Primary().down) {  // a tap hurries, but for the second one of two
            if (rustle) rustle->Stop();
            break;
        }
        if (!isPromised && approach > 0.45f) {
            isPromised = true;
            ZKSoundContainer::PlaySound("UI_gacha_promise");
            if (auto* tint = promise ? promise->Get<engine::Tint>() : nullptr)
                tint->color = engine::Lerp(UIRewardCard::LightOf(*best), {1, 1, 1, 1}, 0.4f);
            ShowEffect(-1);
            ShowPart(promise, true);
        }
        co_await engine::NextFrame{};
    }
    // Both ways out, the end of the pages and a tap, pass here, so the view and the light are put
    // back in either case. The white flash covers the change from the book to the cards.
    approach = 0;
    ShowPart(promise, false);
    ShowEffect(-1);
    ShowPart(bookPanel, false);
    engine::FadeScreen({1, 1, 1, 1}, 0.9f, 0, 0.25f);
}

/// What is precious glows before it turns, and everybody holds his breath.
engine::Task UILobbyGachar::TurnCard(UIRewardCard* card, std::shared_ptr<ItemInfo> item) {
    const UIRewardCard::Worth worth = UIRewardCard::WorthOf(*item);
    const bool isPrecious = worth >= UIRewardCard::Precious;
    if (isPrecious) {
        const float suspense = worth == UIRewardCard::Grand ? 0.9f : 0.7f;
        Entrance::Show(hush, true);
        ZKSoundContainer::PlaySound("UI_gacha_rise");
        card->Tremble(*item, suspense);
        // Hurried, the suspense is 0.25 s for both worths, but it is not left out.
        co_await Pause(suspense, 0.25f);
    }
    card->Init(isPrecious ? 0 : 0.1f, item);
    if (!isPrecious) {
        // Ten plain cards take about 2.6 s one after the other, or 1 s when hurried.
        co_await Pause(0.26f, 0.1f);
        co_return;
    }
    co_await Pause(0.3f, 0.3f);  // its face appears
    if (worth == UIRewardCard::Grand) {
        // The row stops here until the player has closed the celebration; the next card turns only
        // afterwards.
        co_await UILobbyGetChampEffectPopup::GetChampEffectProcess(item);
    } else {
        ZKSoundContainer::PlaySound("UI_gacha_get_02");
        co_await Pause(0.7f, 0.1f);
    }
    Entrance::Show(hush, false);
    card->Settle();
    co_await Pause(0.1f, 0.1f);
}

/// So many cards fly out of the book and lie down, in the light of its colour.
std::vector<UIRewardCard*> UILobbyGachar::Deal(size_t count) {
    static constexpr engine::Color lights[Books] = {
        {1, 0.66f, 0.25f, 0.42f}, {1, 0.3f, 0.45f, 0.42f}, {0.35f, 0.55f, 1, 0.42f}, {0.25f, 0.85f, 0.6f, 0.42f}};
    if (auto* rays = FindPart<engine::Sprite>(resultPanel, "Rays")) rays->color = lights[selectType];
    const bool isOne = count == 1;
    ShowPart(resultPanel, true);
    ShowPart(tenRewards, !isOne);
    ShowPart(oneReward, isOne);
    // These may still be visible from the draw before. The buttons stay hidden until ShowResult
    // has turned the last card.
    for (Object* later : {hush.Get(), acceptButton.Get(), oneMoreButton.Get(), champInfoButton.Get()})
        ShowPart(later, false);

    std::vector<UIRewardCard*> cards = (isOne ? oneReward : tenRewards)->GetAllBelow<UIRewardCard>();
    for (size_t i = 0; i < cards.size(); ++i) {
        // A panel may hold more cards than were drawn: with 7 items the cards 7 to 9 of ten are
        // hidden.
        cards[i]->object->SetVisible(i < count);
        cards[i]->Deal(engine::Zero, SecondsApart * static_cast<float>(i));
        cards[i]->pitch = PitchOf(i);
    }
    ZKSoundContainer::PlaySound(isOne ? "UI_gacha_get_01" : "UI_gacha_deal");
    return cards;
}

// The items are taken by value because they are read again after each wait. An empty list is
// harmless: no card turns, and the buttons still appear.
engine::Task UILobbyGachar::ShowResult(std::vector<std::shared_ptr<ItemInfo>> items) {
    isHurried = false;
    ShowPart(countStep, false);
    std::shared_ptr<ItemInfo> best;
    // Among equals the first one stays the best, since only a greater worth replaces it.
    for (const auto& item : items)
        if (!best || UIRewardCard::WorthOf(*item) > UIRewardCard::WorthOf(*best)) best = item;
    {
        // The inner braces end the lock as soon as the pages are done, before the cards are dealt.
        const MessageBox::Hold lock(MessageBox::MB_LOCKHIDDEN);
        co_await TurnPages(best);
    }

    const std::vector<UIRewardCard*> cards = Deal(items.size());
    // Items beyond the cards of the panel are not shown, and neither list is read past its end.
    const size_t count = std::min(items.size(), cards.size());
    // Waits until the last card has landed: ten cards give 0.35 + 0.5 = 0.85 s.
    co_await Pause(0.35f + SecondsApart * static_cast<float>(count), 0.35f);
    for (size_t i = 0; i < count; ++i)
        co_await TurnCard(cards[i], items[i]);
    co_await Pause(0.5f, 0.5f);
    ShowButtons();
}
