#pragma once

#include <memory>

#include "data/ItemInfo.h"
#include "engine/interface/Widgets.h"

// What the days, the wheel and the explorer bring.

/// The picture alone, where a frame of the item's rank would be too much.
void SetGiftPicture(engine::Picture* picture, const ItemInfo& gift);

/// Shows what has been given; for a scroll and for soul stones that is what they have `called`, after an effect.
void ShowGift(const ItemInfo& gift, const std::shared_ptr<ItemInfo>& called);
