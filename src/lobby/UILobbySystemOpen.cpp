/*
 * Decides by the player's level which features are open, remembers on the device which openings
 * have been shown, and keeps a lock over the buttons of closed ones. CheckOpenSystem offers one
 * new feature at a time, and offers it again until CompleteOpenSystem has stored it. ButtonOf
 * finds a feature's button in the lobby, and CheckLockIcon puts a lock there or takes it away. The
 * locks are kept in a map by feature, which Init empties for each visit because they belong to the
 * scene.
 */
#include "lobby/UILobbySystemOpen.h"

#include "account/MyInfo.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "engine/system/Settings.h"
#include "lobby/LobbyManager.h"
#include "lobby/modes/UILobbyQuickMatch.h"
#include "ui/MessageBox.h"
#include "ui/ScreenParts.h"

using engine::Object;
using Feature = UILobbySystemOpen::OpenSystem;

// The position in the list must match the enum's order, as the value is used as an index
// unchecked. The names are also the keys under which the settings store what has been shown, so
// changing a spelling, however odd, would make the device forget it.
const char* UILobbySystemOpen::NameOf(OpenSystem feature) {
    static constexpr const char* names[] = {"None",
                                            "Attendance",
                                            "PracticeDivinearena",
                                            "Practice_Normal",
                                            "Attendance7",
                                            "TreasureHunt",
                                            "Achievement",
                                            "PVP_DivineBridge",
                                            "Ranking",
                                            "CustomRoom",
                                            "ItemUpgrade",
                                            "ItemExtract",
                                            "PVP_DivineArena",
                                            "ItemCraft",
                                            "ItemMagic",
                                            "SoulStoenShop",
                                            "RankGame",
                                            "Arena",
                                            "Challenge"};
    return names[static_cast<int>(feature)];
}

UILobbySystemOpen* UILobbySystemOpen::Singletone() {
    static engine::Single<UILobbySystemOpen> instance;
    return &*instance;
}

// Levels -------------------------------------------------------------------------------------------------------------

bool UILobbySystemOpen::IsOpen(OpenSystem feature) {
    return ::IsOpen(feature, MyInfo::Singleton()->user->level);
}

// Goes through the table from its end and counts only rows of exactly the player's level. If two
// features open at level 5, the later row comes first, and the other one follows on the next call
// after CompleteOpenSystem. The title is None whenever the answer is false.
bool UILobbySystemOpen::CheckOpenSystem(OpenSystem& title) const {
    title = OpenSystem::None;
    for (auto row = openSystemData.rbegin(); row != openSystemData.rend(); ++row) {
        if (row->level != MyInfo::Singleton()->user->level) continue;
        if (IsShown(row->title)) continue;
        title = row->title;
        return true;
    }
    return false;
}

bool UILobbySystemOpen::IsShown(OpenSystem feature) {
    return engine::Settings::Int(NameOf(feature)) != 0;
}

void UILobbySystemOpen::CompleteOpenSystem(OpenSystem feature) {
    engine::Settings::SetInt(NameOf(feature), 1);
}

// Each row names a menu and the child to look for in it. ItemExtract and ItemCraft lead to the
// same button.
Object* UILobbySystemOpen::ButtonOf(OpenSystem feature) {
    enum Menu { Left, Right, Main, Match };
    static constexpr struct {
        OpenSystem feature;
        Menu menu;
        const char* button;
    } rows[] = {
        {OpenSystem::ItemExtract, Left, "TabButton3"},   {OpenSystem::ItemCraft, Left, "TabButton3"},
        {OpenSystem::TreasureHunt, Left, "TabButton4"},  {OpenSystem::Attendance, Right, "TabButton4"},
        {OpenSystem::Attendance7, Right, "TabButton5"},  {OpenSystem::Achievement, Right, "TabButton2"},
        {OpenSystem::PVP_DivineBridge, Match, "Bridge"}, {OpenSystem::PVP_DivineArena, Match, "Arena"},
        {OpenSystem::Ranking, Main, "Ranking"},          {OpenSystem::Arena, Main, "Menu5"},
        {OpenSystem::Challenge, Main, "Menu4"},
    };
    const LobbyManager* lobby = LobbyManager::Singleton();
    // The main panel is read below without another check, so nothing can be looked up before it
    // exists.
    if (!lobby || !lobby->mainPanel) return nullptr;
    const UILobbyQuickMatch* match = lobby->quickMatchPanel;
    // Indexed by Menu, so the order here has to follow that enum. A menu that is null just yields
    // no button.
    const Object* menus[] = {lobby->leftMenu, lobby->rightMenu, lobby->mainPanel->object,
                             match ? match->object : nullptr};
    for (const auto& row : rows)
        if (row.feature == feature && menus[row.menu]) return menus[row.menu]->Find(row.button);
    return nullptr;
}

// Locks --------------------------------------------------------------------------------------------------------------

LockIcon* UILobbySystemOpen::GetLockIcon(Object* button, OpenSystem feature) {
    if (!button) return nullptr;
    // Adds an empty entry if there is none yet. It may stay empty when no icon can be made, which
    // is why RemoveLockIcon checks it before destroying.
    engine::Ref<LockIcon>& lock = dicLockIocn[feature];
    if (!lock)
        if (Object* made = engine::Instantiate("Lobby/LockIcon", button->Parent())) lock = made->Get<LockIcon>();
    if (!lock) return nullptr;
    Object* badge = lock->object;
    // A lock made earlier is used again, and moves along if the button now has another parent. It
    // has to be the button's sibling to share its coordinates.
    if (badge->Parent() != button->Parent()) badge->SetParent(button->Parent(), false);
    badge->SetVisible(true);
    // Brings an anchored button to its current place first; otherwise the lock could copy an
    // outdated position.
    if (auto* widget = button->Get<engine::Widget>()) widget->UpdateAnchors();
    badge->SetPosition(button->Position());
    badge->SetLocalScale(engine::One);
    lock->SetopenLevel(OpenLevel(feature));
    auto *from = button->Get<engine::TouchTarget>(), *to = badge->Get<engine::TouchTarget>();
    if (from && to) {  // it takes the touches that are meant for the button
        // The area is given by its corner, but the target wants a centre: x = -50 with a width of
        // 100 becomes 0.
        const engine::Rect area = from->TouchRect();
        to->area = {area.width, area.height};
        to->areaCenter = {area.x + area.width / 2, area.y + area.height / 2};
    }
    return lock;
}

void UILobbySystemOpen::RemoveLockIcon(OpenSystem feature) {
    // Finding nothing is the usual case, as CheckLockIcon calls this for every open feature,
    // locked before or not.
    const auto found = dicLockIocn.find(feature);
    if (found == dicLockIocn.end()) return;
    if (found->second) found->second->object->Destroy();
    dicLockIocn.erase(found);
}

LockIcon* UILobbySystemOpen::CheckLockIcon(Object* button, OpenSystem feature) {
    // Can be repeated after each change of level: a closed feature keeps its one lock, with
    // position and level set anew, and an open one loses it.
    if (!IsOpen(feature)) return GetLockIcon(button, feature);
    RemoveLockIcon(feature);
    return nullptr;
}

void UILobbySystemOpen::CheckLobbyLockIcon() {
    // ItemCraft is left out, since its button is the one that ItemExtract already locks. If a
    // button can't be found, a closed feature gets no lock, but an open one still has its old lock
    // removed.
    for (const OpenSystem feature :
         {OpenSystem::ItemExtract, OpenSystem::TreasureHunt, OpenSystem::Attendance, OpenSystem::Attendance7,
          OpenSystem::Achievement, OpenSystem::Ranking, OpenSystem::Arena, OpenSystem::Challenge})
        CheckLockIcon(ButtonOf(feature), feature);
}

void LockIcon::SetopenLevel(int next) {
    // Kept beside the label's text because OnClick puts the number into its message.
    level = next;
    SetText(FindPart<engine::Label>(object, "Label"), engine::ToText(next));
}

void LockIcon::OnClick() {
    MessageBox::Create("", engine::Format(ZKLocalization::getString("SO_LockMessage"), level), "", MessageBox::MB_OK);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterLockIcon() {
    engine::Describe<LockIcon>("LockIcon").Operations<&LockIcon::OnClick>();
}
