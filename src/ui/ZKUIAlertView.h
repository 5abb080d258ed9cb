#pragma once

#include <array>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Task.h"
#include "engine/interface/Widgets.h"

/// A view that a scene brings along on its object "AlertView": a title, a text, and up to two buttons or a sign that it
/// waits.
class ZKUIAlertView : public engine::Component {
public:
    enum class TitleType { Invalid, Retire, Pause, Invitation, Notice, Announcement, Acquired_Item };
    enum class InputInterfaceType { Invalid, LoadingIndicator, OneButton, TwoButton };
    using Callback = std::function<void()>;

    /// The alert view, as new; null without one that is complete.
    static ZKUIAlertView* GetAlertView();
    static std::string GetSpriteName(TitleType type);  // "" for none

    void FirstFrame() override;

    void Initialize();
    void SetButtonText(const std::vector<std::string>& texts);  // more than two change nothing
    void SetCallback(std::vector<Callback> callbacks);
    void SetInterfaceType(InputInterfaceType type);  // the layout's `Trigger` shows what belongs to it
    void SetTitle(TitleType type);
    void SetMainText(const std::string& text);
    void SetMainTextSize(float factor);
    void SetVisible(bool on);
    void SetInputBlockingField(bool on);  // keeps touches from what lies behind
    void Dispose();
    engine::TaskHandle WaitForDispose();  // until it is hidden

    void FirstBtnClicked() { Choose(0); }
    void SecondBtnClicked() { Choose(1); }

    bool isOperatable = false;  // complete
    bool isVisible = false;

    // From the layout.
    engine::Ref<engine::Sprite> titleLabel;
    engine::Ref<engine::Label> mainTextLabel;
    std::vector<engine::Ref<engine::Label>> buttonLabelList = std::vector<engine::Ref<engine::Label>>(2);
    engine::Ref<engine::Object> bingbingIndicator;  // turns while something is awaited

    std::array<Callback, 2> callBackList;
    engine::Vector3 originalSize;  // the text's scale

private:
    void Choose(size_t button);
    engine::Ref<engine::Panel> myPanel;
};

void RegisterZKUIAlertView();
