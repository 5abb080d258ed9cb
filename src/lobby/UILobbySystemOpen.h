#pragma once

#include <map>

#include "account/OpenSystem.h"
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
    using OpenSystem = ::OpenSystem;

    static UILobbySystemOpen* Singletone();
    static const char* NameOf(OpenSystem feature);

    void Init() { dicLockIocn.clear(); }            // the locks of the last visit went with its scene
    static bool IsOpen(OpenSystem feature);         // to this player
    bool CheckOpenSystem(OpenSystem& title) const;  // what has just opened and hasn't been shown yet
    static bool IsShown(OpenSystem feature);        // on this device
    void CompleteOpenSystem(OpenSystem feature);    // it has been shown now

    static engine::Object* ButtonOf(OpenSystem feature);  // in the lobby; null for those without

    LockIcon* GetLockIcon(engine::Object* button, OpenSystem feature);  // puts it over the button
    void RemoveLockIcon(OpenSystem feature);
    /// Over the button while the feature is closed, else gone.
    LockIcon* CheckLockIcon(engine::Object* button, OpenSystem feature);
    void CheckLobbyLockIcon();

    std::map<OpenSystem, engine::Ref<LockIcon>> dicLockIocn;
};

void RegisterLockIcon();
