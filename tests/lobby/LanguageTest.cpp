/*
 * Looks for Korean words that stay on the screen after a change to English. Each screen that the
 * lobby's scene holds is opened in Korean, the language is changed through the settings popup as a
 * player would do it, and then the shown labels are searched for Hangul. Panels stay open during
 * the change, while popups are closed before it and opened again after it.
 */
#include "account/MyInfo.h"
#include "engine/interface/Widgets.h"
#include "lobby/LobbyStand.h"
#include "lobby/UILobbyPanel.h"
#include "lobby/items/UILobbyWorkshop.h"
#include "lobby/shop/UILobbyGachar.h"
#include "lobby/social/UILobbySettingPopup.h"
#include "ui/MessageBox.h"

static bool HasHangul(const std::string& text) {  // U+AC00 to U+D7A3
    // Written as i + 1 < size() because size() - 1 would wrap around for an empty text. The bytes
    // are read as UTF-8: U+AC00 begins with EA B0 and U+D7A3 with ED 9E, and following bytes lie
    // below C0, so none is taken for a lead byte.
    for (size_t i = 0; i + 1 < text.size(); ++i) {
        const auto lead = static_cast<unsigned char>(text[i]), next = static_cast<unsigned char>(text[i + 1]);
        if ((lead == 0xEA && next >= 0xB0) || lead == 0xEB || lead == 0xEC || (lead == 0xED && next <= 0x9E))
            return true;
    }
    return false;
}

/// On every screen of the lobby, also on panels that are open below the settings.
TEST(Language, ANewOneLeavesNoWordOfTheOldOne) {
    LobbyStand stand{ZKLocalization::Korean};
    MyInfo::Singleton()->user->nickname = "Minerva";
    LobbyManager& lobby = stand.Enter();
    UILobbySettingPopup& settings = *LobbyManager::GetSettingPopup();
    const auto choose = [&](const char* language) {
        settings.Open();
        stand.Run(0.05f);
        settings.object->Find("Board/Language/Choice")->Get<engine::Choice>()->Set(language);
        settings.OnClickClose();
    };
    for (LobbyScreen* screen : lobby.Screens()) {
        const std::string& name = screen->object->name;
        auto* popup = engine::As<UILobbyPopup>(screen);
        // The settings are the tool of this test and can't be its subject too.
        if (popup == &settings || !lobby.object->Find(name)) continue;
        // Closes a popup but leaves a panel where it is, so that the panel lives through the
        // change of language below the settings.
        const auto leave = [&] {
            MessageBox::Close();
            if (popup) popup->OnClickClose();
        };
        choose("한국어");
        lobby.OpenScreen(name);
        if (name == "Workshop") lobby.workshopPanel->OnClickSelectArchemy();
        if (name == "Gachar") LobbyManager::GetGacharPanel()->OnClickSelectRubyBook();
        stand.Run(name == "Gachar" ? 2 : 0.1f);
        leave();
        choose("English");
        if (popup) lobby.OpenScreen(name);
        stand.Run(0.1f);
        // Begins at the root, so labels outside the lobby's own object are searched as well.
        for (const engine::Label* label : lobby.object->Root()->GetAllBelow<engine::Label>()) {
            if (label->object->name == "ChampionName") continue;  // is looked after now and then
            EXPECT_FALSE(label->object->Shown() && HasHangul(label->text))
                << name << ", " << label->object->name << ": " << label->text;
        }
        leave();
        lobby.OnClickHome();
    }
}
