#pragma once

#include <string>

#include "engine/scene/Object.h"

class ItemInfo;

// How screens name an item and set it against another one.

std::string ItemTitle(const ItemInfo& item);                   // "Lv.12 Jade Tiger Gloves", in the colour of its grade
std::string ItemPart(const ItemInfo& item);                    // "Gloves"
std::string ItemOptionLines(const ItemInfo& item);             // what it gives, drawn options in green
void ShowBoundChampion(engine::Object* frame, uint32_t bind);  // his portrait on "icon"; 0: no frame

/// What a champion gains and loses with the item in place of the worn one, a coloured line for each stat.
std::string ItemDifferences(const ItemInfo& item, const ItemInfo& worn);
/// 1 when the item is stronger than the other one, -1 when it is weaker, 0 when there is no telling.
int CompareItems(const ItemInfo& item, const ItemInfo& other);
