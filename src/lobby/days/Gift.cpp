/*
 * Chooses the picture for a gift and the window that presents it.
 */
#include "lobby/days/Gift.h"

#include "account/PostData.h"
#include "lobby/LobbyManager.h"

void SetGiftPicture(engine::Picture* picture, const ItemInfo& gift) {
    if (!picture) return;
    // These two types get their picture number from icon(); for the others the code itself is the
    // number.
    const bool isInTable = gift.type == ItemInfo::Equipment || gift.type == ItemInfo::Craft;
    picture->texture = ItemInfo::GetItemTexture(isInTable ? gift.icon() : static_cast<int>(gift.code));
}

void ShowGift(const ItemInfo& gift, const std::shared_ptr<ItemInfo>& called) {
    LobbyManager* lobby = LobbyManager::Singleton();
    if (!lobby) return;
    const bool isCalling = PostData::IsSummon(gift) || gift.type == ItemInfo::Stone;
    // Without a `called` item, even a scroll or stones go to the plain reward popup.
    if (isCalling && called) return lobby->ShowSummonEffect(called, nullptr);
    lobby->ShowRewardPopup(std::make_shared<ItemInfo>(gift), nullptr);
}
