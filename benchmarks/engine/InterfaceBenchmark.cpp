/*
 * Times two jobs of the interface on the same crowded screen: laying it out and turning it into
 * vertices, and finding the control under a finger. Both benchmarks first build a BattleScreen,
 * which holds the app together with the objects made in it. A drawing round goes in a fixed order:
 * change a text, lay out, then fill one list with the panels in the world and another with the
 * screen.
 */
#include <benchmark/benchmark.h>

#include <string>

#include "engine/scene/App.h"
#include "engine/draw/DrawList.h"
#include "engine/interface/Controls.h"
#include "engine/interface/Lists.h"
#include "engine/interface/Touches.h"
#include "engine/interface/Widgets.h"

using namespace engine;

namespace {

/// As much as a full battle shows: 60 status bars in the world, and a screen of buttons, bars and texts.
struct BattleScreen {
    // Members are initialised in the order of their declaration, so the app has to stay above
    // root, which is made in it.
    App app{{.headless = true}};
    Object* root = Object::Make("UI Root");
    std::vector<Label*> timers;

    BattleScreen() {
        root->SetLayer("UI");
        root->Add<Root>();
        Object* container = Object::Make("StatusBarContainer");
        for (int i = 0; i < 60; ++i) {
            Object* bar = Object::Make("StatusBar", container);
            bar->SetLocalPosition({static_cast<float>(i % 10) - 5, 0, static_cast<float>(i) / 10});
            bar->SetLocalScale({0.02f, 0.02f, 0.02f});
            // Depths run from 0 down to -59, so that no two bars share one.
            bar->Add<Panel>()->depth = -i;
            for (int k = 0; k < 3; ++k)
                Add(bar, k, {0, static_cast<float>(k) * 8}, {80, 8});
            Text(bar, "Champion " + std::to_string(i), 16);
        }
        // Ten rows of twenty: button 47 lies at x = 7 * 60 - 600 = -180 and y = 2 * 60 - 300 =
        // -180.
        for (int i = 0; i < 200; ++i) {
            Object* button = Add(
                root, i % 5, {static_cast<float>(i % 20) * 60 - 600, static_cast<float>(i / 20) * 60 - 300}, {56, 56});
            button->Add<Button>();
            // Depth 6 lies above the buttons' 0 to 4 and below the 10 of the texts.
            Add(button, 6, {}, {40, 40});
            timers.push_back(Text(button, std::to_string(i), 20));
        }
    }

    static Object* Add(Object* parent, int depth, Vector2 place, Vector2 size) {
        Object* object = Object::Make("Sprite", parent);
        object->SetLocalPosition({place.x, place.y, 0});
        auto* sprite = object->Add<Sprite>();
        sprite->sprite = "white";
        sprite->size = size;
        sprite->depth = depth;
        return object;
    }
    static Label* Text(Object* parent, const std::string& text, float font) {
        auto* label = Object::Make("Label", parent)->Add<Label>();
        label->text = text;
        label->font = font;
        label->depth = 10;
        return label;
    }
};

void DrawBattleScreen(benchmark::State& state) {
    BattleScreen screen;
    DrawList list, bars;
    int seconds = 0;
    for (auto _ : state) {
        // One text differs in each round, as with a running timer, so that the layout has
        // something new to deal with.
        screen.timers[0]->text = std::to_string(++seconds);
        LayOutInterface();
        // Both lists are used again in each round. Without clearing them the vertices would pile
        // up and the counters below would grow with the number of rounds.
        bars.Clear();
        bars.AddWorldPanels();
        list.Clear();
        list.AddInterface();
        benchmark::DoNotOptimize(list.vertices.data());
    }
    // Four vertices make a quad. The lists hold the last round only, so this is the count for one
    // picture.
    state.counters["quads"] = static_cast<double>((list.vertices.size() + bars.vertices.size()) / 4);
    state.counters["calls"] = static_cast<double>(list.commands.size() + bars.commands.size());
}
BENCHMARK(DrawBattleScreen)->Unit(benchmark::kMicrosecond);

void FindTouchedControl(benchmark::State& state) {
    // Not used by name, but it has to live as long as the loop: the search goes through the
    // objects it has made.
    BattleScreen screen;
    for (auto _ : state)
        benchmark::DoNotOptimize(Touches::ObjectUnder({640, 360}));
}
BENCHMARK(FindTouchedControl)->Unit(benchmark::kMicrosecond);

}  // namespace
