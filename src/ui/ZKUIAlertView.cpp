/*
 * Runs a modal alert that the scene carries: a caller fetches it by its object's name, fills in
 * title, text, labels and callbacks, then shows it and switches on the blocking of touches.
 * FirstFrame checks the parts from the layout and hides the view; before that has succeeded,
 * GetAlertView answers null. Pressing a button hides the view and then runs the callback of that
 * place. A caller can also wait for isVisible to become false instead of passing callbacks.
 */
#include "ui/ZKUIAlertView.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "match/ZKCoroutineManager.h"

using engine::Log;

static constexpr const char* ObjectName = "AlertView";

// Set-up -------------------------------------------------------------------------------------------------------------

void ZKUIAlertView::FirstFrame() {
    const auto isMissing = [](const auto& part) { return !part; };
    // Each early return leaves isOperatable false, so GetAlertView doesn't hand out a view that
    // lacks a part.
    if (buttonLabelList.size() < 2 || std::ranges::any_of(buttonLabelList, isMissing))
        return Log::Debug("버튼이 2개가 없으면 안된다능.. 에러!");
    if (!bingbingIndicator) return Log::Debug("빙글거리는게 있어야한다능!! 에러!");
    if (!titleLabel || !mainTextLabel) return Log::Debug("TitleLabel, mainTextLabel둘다있어야한다능!! 에러!");
    isOperatable = true;
    // Kept before GetAlertView can hand the view out, because SetMainTextSize changes the scale in
    // place and Initialize needs the layout's own value to go back to.
    originalSize = mainTextLabel->object->LocalScale();
    Dispose();
}

// Each successful call resets the view, so fetching it again while it is open drops the callbacks
// of whoever opened it.
ZKUIAlertView* ZKUIAlertView::GetAlertView() {
    engine::Object* object = engine::FindObject(ObjectName);
    auto* view = object ? object->Get<ZKUIAlertView>() : nullptr;
    if (!view || !view->isOperatable) return nullptr;
    view->Initialize();
    return view;
}

// Title, text and button labels keep what the last user set; only the callbacks and the text's
// scale start afresh.
void ZKUIAlertView::Initialize() {
    callBackList = {};
    if (mainTextLabel) mainTextLabel->object->SetLocalScale(originalSize);
}

// What it says -------------------------------------------------------------------------------------------------------

std::string ZKUIAlertView::GetSpriteName(TitleType type) {
    // Indexed by TitleType, so the order has to follow the enum: Pause is 2 and gives
    // "1_popup_name_pause". A value past the end gives "".
    static constexpr const char* names[] = {"",
                                            "5_2_NO",
                                            "1_popup_name_pause",
                                            "1_friend_popup_fx",
                                            "1_popup_name_report",
                                            "1_popup_name_notice",
                                            "1_popup_name_item_get"};
    const auto index = static_cast<size_t>(type);
    return index < std::size(names) ? names[index] : "";
}

static bool AreTooMany(size_t count) {
    if (count > 2) Log::Debug("버튼은 두개인데 두개이상 주면안돼");
    return count > 2;
}

void ZKUIAlertView::SetButtonText(const std::vector<std::string>& texts) {
    if (AreTooMany(texts.size())) return;
    for (size_t i = 0; i < std::min(texts.size(), buttonLabelList.size()); ++i)
        if (buttonLabelList[i]) buttonLabelList[i]->text = texts[i];
}

void ZKUIAlertView::SetCallback(std::vector<Callback> callbacks) {
    // The list has two places, and a third callback would be written past its end. A single one
    // replaces the first place and leaves the second as it was.
    if (!AreTooMany(callbacks.size())) std::ranges::move(callbacks, callBackList.begin());
}

void ZKUIAlertView::SetInterfaceType(InputInterfaceType type) {
    static constexpr const char* values[] = {"", "LoadingIndicator", "OneButton", "TwoButton"};
    if (type != InputInterfaceType::Invalid)
        object->Send("OnCustomTriggerWithValue", std::string(values[static_cast<size_t>(type)]));
}

void ZKUIAlertView::SetTitle(TitleType type) {
    if (!titleLabel) return;
    titleLabel->sprite = GetSpriteName(type);
    titleLabel->TakeNaturalSize();
}

void ZKUIAlertView::SetMainText(const std::string& text) {
    if (mainTextLabel) mainTextLabel->text = text;
}

void ZKUIAlertView::SetMainTextSize(float factor) {
    // Factors multiply up: 0.5 given twice leaves a quarter of the size, until Initialize restores
    // it.
    if (mainTextLabel) mainTextLabel->object->SetLocalScale(mainTextLabel->object->LocalScale() * factor);
}

// Coming and going ---------------------------------------------------------------------------------------------------

void ZKUIAlertView::SetVisible(bool on) {
    if (!myPanel) myPanel = Get<engine::Panel>();
    if (myPanel) myPanel->SetEnabled(on);
    isVisible = on;
    for (engine::Object* child : object->Children())
        child->SetVisible(on);
}

void ZKUIAlertView::SetInputBlockingField(bool on) {
    auto* field = Get<engine::TouchArea>();
    if (!field) return Log::Debug("모달 창의 입력 블로킹 객체를 찾을 수 없다!");
    field->SetEnabled(on);
}

void ZKUIAlertView::Dispose() {
    SetVisible(false);
    SetInputBlockingField(false);
}

static engine::Task UntilHidden(engine::Ref<ZKUIAlertView> view) {
    // A null view counts as hidden, so the wait ends without reaching into it.
    const std::function<bool()> isHidden = [view] { return !view || !view->isVisible; };
    co_await engine::WaitUntil(isHidden);
}

engine::TaskHandle ZKUIAlertView::WaitForDispose() {
    // Show the view before waiting: while isVisible is false, the condition already holds.
    return ZKCoroutineManager::PlayCoroutine(UntilHidden(this));
}

void ZKUIAlertView::Choose(size_t button) {
    // Hiding has to come first, or a callback that shows the view again would have it closed right
    // afterwards. The copy below keeps the function alive when that callback calls GetAlertView,
    // which empties callBackList.
    Dispose();
    const Callback chosen = callBackList[button];  // it may open the view anew
    if (chosen) chosen();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterZKUIAlertView() {
    using View = ZKUIAlertView;
    engine::Describe<View>("ZKUIAlertView")
        .Fields<&View::titleLabel, &View::mainTextLabel, &View::buttonLabelList, &View::bingbingIndicator>()
        .Operations<&View::FirstBtnClicked, &View::SecondBtnClicked>();
}
