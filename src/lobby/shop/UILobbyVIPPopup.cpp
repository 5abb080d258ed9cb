/*
 * Explains one VIP level at a time and shows how far the player himself has come. Opening starts
 * at his own level; turning changes only the explained level and then fills the whole popup anew.
 * The rows are worked out afresh on every fill, for the explained level and for the one below it,
 * so that what is new can be coloured. The progress display depends on the player's account and
 * not on the popup, so it can be drawn into any label and gauge.
 */
#include "lobby/shop/UILobbyVIPPopup.h"

#include <algorithm>

#include "account/MyInfo.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "ui/ScreenParts.h"

using engine::ToText;

void UILobbyVIPPopup::Loaded() {
    curLevelLabel = FindPart<engine::Label>(object, "Board/Level");
    VIPLabel = FindPart<engine::Label>(object, "Board/LvLabel");
    VIPSprite = FindPart<engine::Sprite>(object, "Board/LvGage");
}

void UILobbyVIPPopup::Open() {
    // Set before the base class opens, so that whatever is drawn on opening already explains this
    // level.
    level = MyInfo::Singleton()->vip;
    UILobbyPopup::Open();
}

void UILobbyVIPPopup::Turn(int step) {
    constexpr int levels = HighestLevel + 1;
    // Adding the number of levels keeps the sum from going negative, because % keeps the sign:
    // from 0 a step of -1 gives (0 - 1 + 17) % 17 = 16, and from 16 a step of 1 gives 34 % 17 = 0.
    level = (level + step + levels) % levels;
    Init();
}

void UILobbyVIPPopup::ShowProgress(engine::Label* text, engine::Sprite* gauge) {
    constexpr float width = 190, height = 13;
    const MyInfo& me = *MyInfo::Singleton();
    const int next = me.getVipBenefit(MyInfo::Exp);
    // A need of zero or less counts as the highest level too, which also keeps the division below
    // from having a zero under it.
    const bool isHighest = me.vip >= HighestLevel || next <= 0;
    SetText(text, isHighest ? "MAX" : ToText(me.vexp) + " / " + ToText(next));
    if (!gauge) return;
    const float share = isHighest ? 1 : static_cast<float>(me.vexp) / static_cast<float>(next);
    // The width is cut to whole units: 50 of 200 points give 0.25 * 190 = 47.5, drawn as 47.
    gauge->size = {static_cast<float>(static_cast<int>(std::clamp(share, 0.0f, 1.0f) * width)), height};
}

void UILobbyVIPPopup::Init() {
    SetText(curLevelLabel, engine::Format(ZKLocalization::getString("MyVIPLevel"), MyInfo::Singleton()->vip));
    ShowProgress(VIPLabel, VIPSprite);
    SetText(FindPart<engine::Label>(object, "Board/Benefits/Label"),
            engine::Format(ZKLocalization::getString("VIPLevel"), level));
    // Level 0 has none below it, so the list stays empty and isNew marks nothing there.
    const std::vector<Benefit> before = level > 0 ? Benefits(level - 1) : std::vector<Benefit>();
    FillRows(FindPart(object, "Board/Benefits/Rows"), "Lobby/VipRow", Benefits(level),
             [&](engine::Object* row, const Benefit& benefit) {
                 constexpr engine::Color known{0.957f, 0.937f, 0.894f, 1}, fresh{0.498f, 0.878f, 0.557f, 1};
                 // Icon, text and value are all compared, so a benefit whose number has changed is
                 // coloured like one that appears for the first time.
                 const bool isNew = level > 0 && std::find(before.begin(), before.end(), benefit) == before.end();
                 if (auto* icon = FindPart<engine::Sprite>(row, "Icon")) icon->sprite = benefit.icon;
                 for (const auto& [part, text] : {std::pair{"Label", &benefit.text}, {"Value", &benefit.value}})
                     if (auto* label = FindPart<engine::Label>(row, part)) {
                         label->text = *text;
                         label->color = isNew ? fresh : known;
                     }
             });
}

std::vector<UILobbyVIPPopup::Benefit> UILobbyVIPPopup::Benefits(int level) {
    const auto benefit = [level](int type) {
        return MyInfo::getVipBenefit(level, static_cast<MyInfo::VIP_BENEFIT>(type));
    };
    const auto text = [](const std::string& key) { return ZKLocalization::getString(key); };
    std::vector<Benefit> all;
    // This number is a hero's code and not an amount: it gives the name, and 100 more gives the
    // icon, so 7 takes the sprite "107".
    if (const int champion = benefit(MyInfo::Soul); champion > 0)
        all.push_back({ToText(100 + champion),
                       engine::Format(text("VIPBonus"), ZKHeroDataDefine::HeroName(static_cast<uint32_t>(champion))),
                       ToText(benefit(MyInfo::SoulCount))});
    if (const int stones = benefit(MyInfo::Stone); stones > 0)
        all.push_back({"ui_icon_enchantstone", text("VIPBonus2"), ToText(stones)});
    if (level > 0)
        all.push_back({"lobby_calendar", text("VIPBenefit0"),
                       level == HighestLevel ? "26, 28, 30" : ToText(benefit(MyInfo::CheckIn))});
    const struct {
        MyInfo::VIP_BENEFIT type;
        const char *icon, *unit = "";
    } numbers[] = {{MyInfo::Ticket, "Ui_icon_sweep"},
                   {MyInfo::Ruby, "Ui_icon_Ruby", "%"},
                   {MyInfo::Shop, "lobby_shop"},
                   {MyInfo::EventShop, "lobby_goblin"},
                   {MyInfo::Coin, "Ui_icon_Coin"},
                   {MyInfo::Energy, "Ui_icon_Energy"},
                   {MyInfo::Expedition, "lobby_expedition", "%"},
                   {MyInfo::Campaign, "Ui_icon_mode_elite_1"}};
    // The key of the text is made from the enum's own number, so renumbering VIP_BENEFIT would
    // change the texts. Rows keep the order of the array, without those at zero.
    for (const auto& number : numbers)
        if (benefit(number.type) > 0)
            all.push_back({number.icon, text("VIPBenefit" + ToText(static_cast<int>(number.type))),
                           ToText(benefit(number.type)) + number.unit});
    return all;
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyVIPPopup() {
    engine::Describe<UILobbyVIPPopup>("UILobbyVIPPopup")
        .Base<UILobbyPopup>()
        .Operations<&UILobbyVIPPopup::ButtonLeftClick, &UILobbyVIPPopup::ButtonRightClick>();
}
