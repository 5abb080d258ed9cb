#pragma once

#include <string>

#include "engine/interface/Touches.h"

namespace engine {

class Label;

/// A line of text that the player types.
class InputField : public TouchTarget {  // "Input" in layouts
public:
    void Loaded() override;
    void OnClick(const Notification&) override;
    void Frame() override;
    void Hidden() override;
    void UpdateLook() override;

    const std::string& Text() const { return text; }
    void Set(std::string next);
    void SetQuiet(std::string next);
    void Select(bool on);
    static InputField* Selected();

    std::string hint;
    int longest = 0;    // characters; 0: any
    Ref<Object> label;  // none: the first label in the tree
    Label* TextLabel() const;
    float CaretPlace() const;  // how far into the label's text, in units
    std::string selectName, deselectName, changeName, submitName;
    Handlers<InputField*> select, deselect, change, submit;

private:
    void Type();
    void Take(const std::string& next, size_t place);
    void Tell(Handlers<InputField*>& handlers, const std::string& name);
    const std::string& ShownText() const;  // with what the system's input method is still putting together
    size_t ShownCaret() const;
    size_t Fitting(size_t from, float room) const;
    std::string text, laidOut;  // `laidOut`: as the label last got it
    mutable std::string composed;
    size_t caret = 0, shownFrom = 0;  // bytes
    bool telling = false;
};

}  // namespace engine
