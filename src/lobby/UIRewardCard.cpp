/*
 * Plays a reward card's life: it flies in face down, may tremble above the others, and turns over
 * to show its item. Deal and Ready leave it at rest; Init gives it an item and a delay, and from
 * then on Advance counts the delay down and turns the card. Halfway through the turn the back
 * gives way to the face, and Shine lights it by the item's worth. Tremble, Settle and Deal move
 * the card through Hold, which records its size and lean so that the next movement can start from
 * them.
 */
#include "lobby/UIRewardCard.h"

#include <algorithm>

#include "engine/draw/Effects.h"
#include "engine/scene/Tween.h"
#include "engine/scene/Values.h"
#include "lobby/UILobbyItemSlot.h"
#include "ui/ScreenParts.h"
#include "ui/ZKSoundContainer.h"

using engine::Object;
using engine::Tween;
using engine::TweenKind;

// Among equipment only single pieces of Rare or better stand out: Epic is Precious, the other ones
// Fine. Stacks are Plain whatever their grade.
UIRewardCard::Worth UIRewardCard::WorthOf(const ItemInfo& item) {
    if (item.type == ItemInfo::Champ) return Grand;
    if (item.type == ItemInfo::Stone) return Fine;
    if (item.type != ItemInfo::Equipment || item.IsStack() || item.grade() < ItemInfo::Rare) return Plain;
    return item.grade() == ItemInfo::Epic ? Precious : Fine;
}

engine::Color UIRewardCard::LightOf(const ItemInfo& item) {
    // In the order of Worth, which is the index. Stones count as Fine but get a colour of their
    // own instead of the green.
    static constexpr engine::Color lights[] = {
        {0.75f, 0.8f, 0.95f, 1}, {0.36f, 0.85f, 0.42f, 1}, {0.3f, 0.62f, 1, 1}, {1, 0.72f, 0.24f, 1}};
    return item.type == ItemInfo::Stone ? engine::Color{0.22f, 0.85f, 0.8f, 1} : lights[WorthOf(item)];
}

void UIRewardCard::Loaded() {
    backCard = FindPart(object, "BackCard");
    itemCard = FindPart(object, "Item");
    goldSlot = FindPart(itemCard, "SlotGold");
    // Deal moves the card away and needs to know where it belongs, so this is read before any
    // flight.
    place = object->LocalPosition();
}

void UIRewardCard::Lay(float back, float face) {
    // Only the width changes, which makes the card seem to turn. A side of no width is hidden
    // altogether.
    if (backCard) backCard->SetLocalScale({back, 1, 1});
    if (itemCard) itemCard->SetLocalScale({face, 1, 1});
    ShowPart(backCard, back > 0);
    ShowPart(itemCard, face > 0);
}

void UIRewardCard::Ready() {
    // Stops Advance until Init is called again.
    isEnd = true;
    for (const char* light : {"Rays", "Edge", "Flash", "Sparks"})
        ShowPart(FindPart(object, light), false);
    Lay(1, 0);
}

void UIRewardCard::Init(float delay, std::shared_ptr<ItemInfo> next) {
    item = std::move(next);
    curTime = 0;
    delayTime = delay;
    isEnd = false;
    constexpr int strong = 3;
    ShowPart(goldSlot, item && item->EpicTier() == strong);
    if (auto* slot = itemCard ? itemCard->Get<UILobbyItemSlot>() : nullptr) {
        slot->InitWithGacharResult(item);
        // Must come after the slot has been filled, because that may show the mark again.
        ShowPart(slot->newSprite, false);  // all of them are
        SetText(FindPart<engine::Label>(itemCard, "Title"), item ? item->name() : "");
    }
    Lay(1, 0);
}

void UIRewardCard::Advance(float seconds) {
    if (isEnd) return;
    // The call that uses up the delay doesn't turn yet. With a delay of 0.1 and steps of 0.06 it
    // falls to 0.04, then to -0.02, and the third call starts the turn.
    if (delayTime > 0) {
        delayTime -= seconds;
        return;
    }
    // Zero only on the first step of the turn, so the sound plays once.
    if (curTime == 0) ZKSoundContainer::PlaySound("UI_gacha_turn", nullptr, pitch);
    constexpr float half = maxTime / 2;
    // Taken before the time moves on, so Shine runs once, even if one long frame jumps over the
    // middle. At 0.125 seconds the back has half its width, at 0.375 the face has; a step of 0.6
    // shows the whole face at once and ends.
    const bool wasBack = curTime < half;
    curTime += seconds;
    if (curTime < half) return Lay(1 - curTime / half, 0);
    if (wasBack) Shine();
    Lay(0, std::min((curTime - half) / half, 1.0f));
    isEnd = curTime >= maxTime;
}

// Around it ----------------------------------------------------------------------------------------------------------

void UIRewardCard::Hold(float nextSize, float nextLean) {
    size = nextSize;
    lean = nextLean;
    object->SetLocalScale({size, size, 1});
    object->SetLocalEuler({0, 0, lean});
}

/// Over everything, while all others wait in the dark.
void UIRewardCard::Raise(bool on) {
    constexpr int among = 111, above = 113;
    if (auto* panel = object->Get<engine::Panel>()) panel->depth = on ? above : among;
}

void UIRewardCard::Deal(engine::Vector3 from, float delay) {
    constexpr float flight = 0.32f, small = 0.1f, turned = 200;
    Ready();
    Raise(false);
    // Set at once and not just by the tween, so that the card is already small and turned while it
    // waits for its delay.
    Hold(small, turned);
    Tween::RunFrom(object, TweenKind::Position, from, place, flight, delay, engine::Ease::Out);
    // Halfway along it has 0.55 of its size and 100 degrees left to turn; it arrives upright and
    // at full size.
    const auto fly = [this](float share, bool) { Hold(engine::Lerp(small, 1, share), turned * (1 - share)); };
    Tween::RunOwn(object, flight, fly, delay, engine::Ease::Out);
}

static void Light(Object* part, engine::Color color) {
    if (auto* sprite = part ? part->Get<engine::Sprite>() : nullptr) sprite->color = color;
    ShowPart(part, true);
}

void UIRewardCard::Tremble(const ItemInfo& promised, float seconds) {
    Object *rays = FindPart(object, "Rays"), *edge = FindPart(object, "Edge");
    for (Object* light : {rays, edge})
        Light(light, LightOf(promised));
    if (rays) Tween::RunFrom(rays, TweenKind::Scale, {0.2f, 0.2f, 1}, engine::One, seconds, 0, engine::Ease::In);
    Raise(true);
    const bool isGrand = WorthOf(promised) == Grand;
    Tween::RunOwn(object, seconds, [this, isGrand, seconds](float share, bool) {
        constexpr float shakes = 13;  // a second
        // Full after a quarter of the time: a champion's card then stands at 1.45 times its size,
        // others at 1.25. The swing keeps growing to the end, up to 5 or 3 degrees.
        const float larger = (isGrand ? 0.45f : 0.25f) * std::min(share * 4, 1.0f);
        const float swing = (isGrand ? 5.0f : 3.0f) * share;
        Hold(1 + larger, swing * engine::Sin(share * seconds * shakes * 2 * engine::Pi));
    });
}

void UIRewardCard::Settle() {
    // Size and lean are copied at the start, since Hold overwrites both members with every step.
    const auto sink = [this, from = size, leaning = lean](float share, bool last) {
        Hold(engine::Lerp(from, 1, share), leaning * (1 - share));
        // Only at the end, so the card stays over its neighbours while it is still larger than
        // they are.
        if (last) Raise(false);
    };
    Tween::RunOwn(object, 0.3f, sink, 0, engine::Ease::Both);
}

/// The card's face appears.
void UIRewardCard::Shine() {
    if (!item) return;
    const Worth worth = WorthOf(*item);
    const engine::Color light = LightOf(*item);
    if (Object* flash = FindPart(object, "Flash")) {
        Light(flash, engine::Color{1, 1, 1, 1});
        // For alpha the tween uses the first number of the vector: 1 or 0.6 down to 0.
        Tween::RunFrom(flash, TweenKind::Alpha, {worth >= Precious ? 1 : 0.6f, 0, 0}, {}, 0.3f);
    }
    if (Object* edge = worth >= Fine ? FindPart(object, "Edge") : nullptr) {
        Light(edge, light);
        // From Precious upwards the edge keeps glowing at 0.7, while on Fine cards it fades out.
        Tween::RunFrom(edge, TweenKind::Alpha, engine::One, {worth >= Precious ? 0.7f : 0, 0, 0}, 0.9f);
    }
    if (Object* sparks = FindPart(object, "Sparks")) {
        if (auto* tint = sparks->Get<engine::Tint>()) tint->color = light;
        ShowPart(FindPart(sparks, "Many"), worth >= Precious);
        // Off and on again, so that showing them is a real change even when they are still visible
        // from an earlier turn.
        sparks->SetVisible(false);
        sparks->SetVisible(true);
    }
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUIRewardCard() {
    engine::Describe<UIRewardCard>("UIRewardCard");
}
