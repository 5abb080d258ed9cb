#pragma once

#include "engine/interface/Widgets.h"
#include "ui/Kit.h"

/// What all screens of the lobby share. A screen finds its parts in `Loaded`, before it is first shown, because answers
/// of the server reach it hidden too.
class LobbyScreen : public engine::Component {
public:
    void Frame() override;

    bool IsOpen() const { return Entrance::IsThere(object); }
    void Refresh() { isStale = true; }  // draws it anew on its next frame

protected:
    virtual void Redraw() {}

private:
    bool isStale = true;
};

/// A screen that fills the lobby, one at a time; the lobby's frame shows and hides it.
class UILobbyPanel : public LobbyScreen {
public:
    virtual void Open() { Refresh(); }  // right after it has been shown
    /// Closes the innermost popup of its own and answers true, or has none open. `all`: closes every one, answers
    /// false.
    virtual bool ClosePanel(bool all) { return (void)all, false; }
    virtual bool IsDeep() const { return false; }  // the way back leads to another page first
};

/// A screen over the panels.
class UILobbyPopup : public LobbyScreen {
public:
    virtual void Open();         // shows it, or draws the open one anew
    virtual bool OnClickBack();  // the back key: false when it isn't open
    virtual void OnClickClose();
    int Depth() const;  // in which it is drawn over others
};

/// What stays in reach while the player waits for opponents: over the box that says so, or back in its place.
void LiftOverBoxes(engine::Object* object, bool on);

/// Shows something as long as its button is held.
class ZKButton_OpenClosePanel : public engine::TouchTarget {
public:
    void OnPress(const engine::Notification&) override { Show(true); }
    void OnRelease(const engine::Notification&) override { Show(false); }
    void Hidden() override { Show(false); }

    engine::Ref<engine::Object> targetTransform;

private:
    void Show(bool on) {
        if (targetTransform) targetTransform->SetVisible(on);
    }
};

void RegisterUILobbyPanel();
