/*
 * Turns the size of the app's screen, in pixels, into widget offsets, an object's scale or the
 * height of the interface. The three components work independently and share only the helpers for
 * width and aspect. A `SafeArea` without a widget or a root, or a `UICameraSize` without a root,
 * changes nothing.
 */
#include "ui/ScreenFit.h"

#include <cmath>

#include "engine/interface/InterfaceTree.h"
#include "engine/scene/App.h"
#include "engine/scene/Values.h"
#include "engine/system/Phone.h"

static float ScreenWidth() {
    return static_cast<float>(engine::App::Current()->Width());
}
static float ScreenAspect() {
    return ScreenWidth() / static_cast<float>(engine::App::Current()->Height());
}

void SafeArea::FirstFrame() {
    auto* widget = Get<engine::Widget>();
    const engine::Root* root = engine::SurroundingsOf(object).root;
    if (!widget || !root) return;
    const engine::Rect area = engine::Device::SafeArea();
    const auto units = [root](float pixels) { return static_cast<int>(pixels * root->UnitsPerPixel()); };
    const auto move = [this](engine::Anchor& own, engine::Anchor& other, int by) {
        own.offset += by;
        if (width) other.offset += by;
    };
    if (left) move(widget->left, widget->right, units(area.x));
    // Zero or negative: on 2400 pixels, an area that begins at 100 and is 2200 wide gives -100
    // pixels before the conversion to units.
    if (right) move(widget->right, widget->left, units(area.x + area.width - ScreenWidth()));
}

void AutoWide::FirstFrame() {
    constexpr float longest = 1.78f, share = 0.7f;
    // 16:9 is about 1.7778, just under the limit, and keeps its full size.
    if (ScreenAspect() >= longest) object->SetLocalScale({share, share, 1});
}

float UICameraSize::HeightFor(float aspect, int mode) {
    constexpr float wide = 1.7777778f, narrow = 1.4f;
    // Gives 720 at 16:9 and 962 at 4:3; longer screens get less than 720, such as 598 at 2:1.
    if (mode == 1) return std::trunc(((wide - aspect) / -0.44f + 1) * -240 + 960);
    return aspect < narrow ? 960 : 720;
}

void UICameraSize::FirstFrame() {
    if (auto* root = Get<engine::Root>()) root->SetHeight(HeightFor(ScreenAspect(), mode));
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterScreenFit() {
    engine::Describe<SafeArea>("SafeArea")
        .Fields<&SafeArea::left, &SafeArea::right, &SafeArea::top, &SafeArea::bottom, &SafeArea::width>();
    engine::Describe<AutoWide>("AutoWide");
    engine::Describe<UICameraSize>("UICameraSize").Fields<&UICameraSize::mode>();
}
