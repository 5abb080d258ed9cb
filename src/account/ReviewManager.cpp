/*
 * Counts matches towards asking for a rating, in two rounds by player level, and keeps the round
 * and its three counters in the settings as four numbers separated by commas. CheckReview counts
 * and tells when the question is due; CancelReview and ConfirmReview take the answer, with the
 * back button treated as a cancel.
 */
#include "account/ReviewManager.h"

#include "account/AppToPlatform.h"
#include "account/MyInfo.h"
#include "data/EnumNames.h"
#include "data/ZKBuildOptionDefine.h"
#include "engine/base/Ini.h"
#include "engine/base/Text.h"
#include "engine/scene/Object.h"
#include "engine/system/Phone.h"
#include "engine/system/Settings.h"

static constexpr const char* Key = "CheckReview";
static constexpr int FirstTier = 10, SecondTier = 20, Rated = 99;
static constexpr int TierOver = 9;  // is added to the tier

ReviewManager* ReviewManager::Singletone() {
    static engine::Single<ReviewManager> manager;
    return &*manager;
}

void ReviewManager::Load() {
    checkInfo = {};
    const std::vector<std::string> texts = engine::Split(engine::Settings::Text(Key), ',');
    // Read into a copy, so that a damaged text leaves the defaults instead of a mixture.
    CheckInfo stored;
    if (texts.size() == 4 && engine::ReadInt(texts[0], stored.checkLevel) &&
        engine::ReadInt(texts[1], stored.practice) && engine::ReadInt(texts[2], stored.pvp) &&
        engine::ReadInt(texts[3], stored.campaign))
        checkInfo = stored;
}

void ReviewManager::Save() const {
    engine::Settings::SetText(Key, engine::Format("{0},{1},{2},{3}", checkInfo.checkLevel, checkInfo.practice,
                                                  checkInfo.pvp, checkInfo.campaign));
}

bool ReviewManager::CheckReview(CheckType type) {
    const int level = MyInfo::Singleton()->user->level;
    int& tier = checkInfo.checkLevel;
    if (tier == Rated || level < FirstTier) return false;
    if (level < SecondTier) {
        // Below level 20, tiers 0 and 10 go on counting; 19 means that this round is over.
        if (tier > FirstTier) return false;
        tier = FirstTier;
    } else if (tier < SecondTier) {
        // Tiers 0, 10 and 19 all begin the second round here, with the counters back at zero.
        checkInfo = {.checkLevel = SecondTier};
    } else if (tier != SecondTier) {
        return false;
    }

    const struct {
        int& count;
        int wanted;
    } counters[] = {{checkInfo.practice, 2}, {checkInfo.pvp, 2}, {checkInfo.campaign, 5}};
    // Picked by position, so the order above must match CheckType. The count is a reference and
    // changes checkInfo itself.
    const auto& [count, wanted] = counters[type];
    // The second practice match reaches 2 and fires; later ones leave that counter alone. This
    // path doesn't save, which is left to the answer.
    if (count != Fired && ++count >= wanted) {
        count = Fired;
        isAvailableReview = true;
        return true;
    }
    Save();
    return false;
}

void ReviewManager::ClosePopup() {
    if (popup) popup->Destroy();
    popup = nullptr;
}

void ReviewManager::CancelReview() {
    // Declining ends the round only when all three counters have fired: 10 becomes 19, 20 becomes
    // 29. Until then another counter can still ask.
    if (checkInfo.practice == Fired && checkInfo.pvp == Fired && checkInfo.campaign == Fired) {
        isAvailableReview = false;
        checkInfo = {.checkLevel = checkInfo.checkLevel + TierOver};
    }
    ClosePopup();
    Save();
}

/// The game's page in the store where this build is sold, from the host's configuration.
static std::string StorePage() {
    using Store = ZKInAppPurchaseEvent;
    const Store::Market market = ZKBuildOptionDefine::market;
    if (market != Store::Google && market != Store::Naver && market != Store::TStore) return "";
    return engine::Ini(AppToPlatform::Singleton()->GetConfig()).Get("StorePages", NameOf(market));
}

void ReviewManager::ConfirmReview() {
    checkInfo.checkLevel = Rated;
    // Saved before the store opens, so the answer is kept even if the player doesn't return.
    Save();
    ClosePopup();
    isAvailableReview = false;
    if (const std::string page = StorePage(); !page.empty()) engine::OpenUrl(page);
}

bool ReviewManager::OnClickBack() {
    // False tells the caller that the button wasn't used up here.
    if (!popup) return false;
    CancelReview();
    return true;
}
