/*
 * Times how fast objects are made from an XML template and destroyed again. The template is
 * written to a temporary folder that serves as the app's content folder, and each round makes and
 * drops 100 copies.
 */
#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>

#include "engine/scene/App.h"
#include "engine/scene/Scene.h"

using namespace engine;

/// Copies of a row as a lobby list has dozens of: 20 objects with 50 values.
static void CopyTemplate(benchmark::State& state) {
    const auto folder = std::filesystem::temp_directory_path() / "template-benchmark";
    std::filesystem::create_directories(folder);
    std::ofstream file(folder / "Row.xml");
    file << "<Panel name=\"Row\" depth=\"3\">";
    for (int i = 0; i < 19; ++i)
        file << "<Sprite name=\"Icon" << i << "\" pos=\"10,20\" size=\"40,40\" sprite=\"Item_1\" color=\"#FF0000\"/>";
    file << "</Panel>";
    file.close();

    App app{{.headless = true, .contentFolder = folder.string()}};
    for (auto _ : state) {
        for (int i = 0; i < 100; ++i)
            Instantiate("Row")->Destroy();
        // The frame lets the app finish with the destroyed copies, so that they neither pile up
        // nor count.
        state.PauseTiming();
        app.Frame(0.01f);
        state.ResumeTiming();
    }
    // One item is one copy, so the rate is in copies a second.
    state.SetItemsProcessed(state.iterations() * 100);
    std::filesystem::remove_all(folder);
}
BENCHMARK(CopyTemplate)->Unit(benchmark::kMillisecond);
