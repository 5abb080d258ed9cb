#include "lobby/shop/UILobbyVIPPopup.h"

#include "account/MyInfo.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "ui/ScreenParts.h"

using engine::ToText;

void UILobbyVIPPopup::Loaded() {
    curLevelLabel = FindPart<engine::Label>(object, "Board/Level");
    VIPLabel = FindPart<engine::Label>(object, "Board/LvLabel");
    VIPSprite = FindPart<engine::Sprite>(object, "Board/LvGage");
    LevelStat = FindPart<engine::Label>(object, "Board/Benefits/Label");
}

void UILobbyVIPPopup::Open() {
    level = MyInfo::Singleton()->vip;
    UILobbyPopup::Open();
}

void UILobbyVIPPopup::Turn(int step) {
    constexpr int levels = HighestLevel + 1;
    level = (level + step + levels) % levels;
    Init();
}

void UILobbyVIPPopup::ShowProgress(engine::Label* text, engine::Sprite* gauge) {
    constexpr float width = 190, height = 13;
    const MyInfo& me = *MyInfo::Singleton();
    const int next = me.getVipBenefit(MyInfo::Exp);
    const bool isHighest = me.vip >= HighestLevel || next <= 0;
    SetText(text, isHighest ? "MAX" : ToText(me.vexp) + " / " + ToText(next));
    if (!gauge) return;
    const float share = isHighest ? 1 : static_cast<float>(me.vexp) / static_cast<float>(next);
    gauge->size = {static_cast<float>(static_cast<int>(std::clamp(share, 0.0f, 1.0f) * width)), height};
}

void UILobbyVIPPopup::Init() {
    SetText(curLevelLabel, engine::Format(ZKLocalization::getString("MyVIPLevel"), MyInfo::Singleton()->vip));
    ShowProgress(VIPLabel, VIPSprite);
    SetText(LevelStat, Benefits(level));
}

std::string UILobbyVIPPopup::Benefits(int level) {
    const auto benefit = [level](int type) {
        return MyInfo::getVipBenefit(level, static_cast<MyInfo::VIP_BENEFIT>(type));
    };
    const auto line = [](const std::string& key, const auto&... values) {
        return engine::Format(ZKLocalization::getString(key), values...);
    };
    std::string text = "\n" + line("VIPLevel", level);
    if (const int champion = benefit(MyInfo::Soul); champion > 0)
        text +=
            line("VIPBonus", ZKHeroDataDefine::HeroName(static_cast<uint32_t>(champion)), benefit(MyInfo::SoulCount));
    if (const int stones = benefit(MyInfo::Stone); stones > 0) text += line("VIPBonus2", stones);
    if (level == HighestLevel)
        text += line("VIPBenefit0", "26,28,30");
    else if (level > 0)
        text += line("VIPBenefit0", benefit(MyInfo::CheckIn));
    for (int type = MyInfo::Ticket; type <= MyInfo::Campaign; ++type)
        if (benefit(type) > 0) text += line("VIPBenefit" + ToText(type), benefit(type));
    return text;
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyVIPPopup() {
    engine::Describe<UILobbyVIPPopup>("UILobbyVIPPopup")
        .Base<UILobbyPopup>()
        .Operations<&UILobbyVIPPopup::ButtonLeftClick, &UILobbyVIPPopup::ButtonRightClick>();
}
