#pragma once

#include <array>
#include <map>

#include "engine/interface/Widgets.h"

/// Lies over the button of a feature that is still closed, and says when it opens.
class LockIcon : public engine::Component {
public:
    int openLevel() const { return level; }
    void SetopenLevel(int next);
    void OnClick();

private:
    int level = 0;
};

/// Opens the lobby's features one after another as the player's level rises.
class UILobbySystemOpen {
public:
    /// The names are also keys of stored settings.
    enum class OpenSystem : int {
        None,
        Attendance,
        PracticeDivinearena,
        Practice_Normal,
        Attendance7,
        TreasureHunt,
        Achievement,
        PVP_DivineBridge,
        Ranking,
        CustomRoom,
        ItemUpgrade,
        ItemExtract,
        PVP_DivineArena,
        ItemCraft,
        ItemMagic,
        SoulStoenShop,
        RankGame,
        Arena,
        Challenge,
    };
    struct OpenSystemData {
        OpenSystem title;
        int level;
    };

    static UILobbySystemOpen* Singletone();
    static const char* NameOf(OpenSystem feature);

    void Init() { dicLockIocn.clear(); }         // the locks of the last visit went with its scene
    int GetOpenLevel(OpenSystem feature) const;  // 0: always open
    static bool IsOpen(OpenSystem feature);
    bool CheckOpenSystem(OpenSystem& title) const;  // what has just opened and hasn't been shown yet
    static bool IsShown(OpenSystem feature);        // on this device
    void CompleteOpenSystem(OpenSystem feature);    // it has been shown now

    static engine::Object* ButtonOf(OpenSystem feature);  // in the lobby; null for those without

    LockIcon* GetLockIcon(engine::Object* button, OpenSystem feature);  // puts it over the button
    void RemoveLockIcon(OpenSystem feature);
    /// Over the button while the feature is closed, else gone.
    LockIcon* CheckLockIcon(engine::Object* button, OpenSystem feature);
    void CheckLobbyLockIcon();

    static const std::array<OpenSystemData, 13> openSystemData;
    std::map<OpenSystem, engine::Ref<LockIcon>> dicLockIocn;
};

void RegisterLockIcon();
