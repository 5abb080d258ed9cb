/*
 * Fills a result screen from two sources: GameInfo holds what the match brought, MyInfo holds
 * where the account stands now. Nothing is kept between calls, so each one shows the values of
 * that moment.
 */
#include "lobby/Gains.h"

#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "engine/base/Text.h"
#include "ui/ScreenParts.h"

using engine::ToText;

static void ShowGain(engine::Label* label, int gain, int boost) {
    if (!label) return;
    label->text = "+" + ToText(gain, "N0");
    ShowPart(label->object->Child(0), boost > 0);
}

// A whole of 0 can't be divided by, so the caller says what stands in: 1 fills the earlier bar, 0
// empties the present one. 150 of 600 gives 0.25.
static float Share(int part, int whole, float ofNothing) {
    return whole == 0 ? ofNothing : static_cast<float>(part) / static_cast<float>(whole);
}

void ShowExperience(engine::Bar* before, engine::Bar* now, engine::Label* plus) {
    constexpr float length = 400, below = -28;  // units
    const GameInfo::Result& result = GameInfo::Singleton()->result;
    const MyInfo& me = *MyInfo::Singleton();
    if (before) {
        before->object->SetVisible(!result.isLevelup);
        before->Set(Share(result.currentExp, result.currentNExp, 1));
    }
    const float share = Share(me.exp, me.nexp, 0);
    if (now) now->Set(share);
    ShowGain(plus, result.rewardExp, result.boostExp);
    // Comes after Set, as the label follows what the bar then reports. At 0.25 it stands at x =
    // 100.
    if (plus) plus->object->SetLocalPosition({length * (now ? now->Value() : share), below, 0});
}

void ShowCoins(engine::Label* total, engine::Label* plus) {
    const GameInfo::Result& result = GameInfo::Singleton()->result;
    SetText(total, ToText(MyInfo::Singleton()->coin, "N0"));
    ShowGain(plus, result.rewardGold, result.boostGold);
}

std::string PlayerTitle() {
    const UserInfo& user = *MyInfo::Singleton()->user;
    return "Lv." + ToText(user.level) + " " + user.nickname;
}
