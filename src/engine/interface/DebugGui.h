#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Math.h"

namespace engine::gui {

// Immediate controls for developers, called from `DebugGui` hooks. Rectangles are pixels from the top left; without one
// a control takes the next place of the row or column that it stands in.

void Label(std::string_view text);
void Label(const Rect& place, std::string_view text);
bool Button(std::string_view text, float width = 0);
bool Button(const Rect& place, std::string_view text);
bool Toggle(bool on, std::string_view text);
bool Toggle(const Rect& place, bool on, std::string_view text);
float Slider(float value, float low, float high, float width = 0);
float Slider(const Rect& place, float value, float low, float high);
void Box(const Rect& place, std::string_view title);

Rect Window(int id, const Rect& place, std::string_view title,
            const std::function<void()>& content);  // comes back moved
Vector2 BeginScroll(Vector2 position, float width, float height);
Vector2 BeginScroll(const Rect& place, Vector2 position, const Rect& content);
void EndScroll();
void BeginRow();
void EndRow();

void SetTextColor(Color color);
void SetFontSize(int box, int button, int label);
bool HasPointer();            // one of the controls has it
bool Covers(Vector2 screen);  // one of the controls lies there, in pixels from the bottom left

void Begin();  // by the frame loop, before the hooks

}  // namespace engine::gui
