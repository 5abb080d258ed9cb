/*
 * Times one animation step for 60 models at once. The clips are written as XML to a temporary
 * folder, which the app gets as its content folder; the models are then built from plain objects
 * whose names match the bones in the clips. Only Advance is called in the timed loop, so no frame
 * of the app is part of the result.
 */
#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>

#include "engine/scene/App.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Scene.h"

using namespace engine;

/// A full battle: 60 models of 20 bones each, half of them between two clips.
static void MoveModels(benchmark::State& state) {
    const auto folder = std::filesystem::temp_directory_path() / "clips-benchmark";
    std::filesystem::create_directories(folder);
    std::ofstream file(folder / "Hero.xml");
    file << "<Clips>";
    for (const char* clip : {"Idle", "Run"}) {
        file << "<Clip name=\"" << clip << "\" length=\"1\" wrap=\"loop\">";
        for (int i = 0; i < 20; ++i)
            file << "<Bone name=\"Bone" << i << "\" turn=\"0:0,0,0; 0.25:20,0,5; 0.75:-20,0,5; 1:0,0,0\"/>";
        file << "</Clip>";
    }
    file << "</Clips>";
    file.close();

    App app{{.headless = true, .contentFolder = folder.string()}};
    std::vector<Clips*> models;
    for (int i = 0; i < 60; ++i) {
        Object* model = Object::Make("Model");
        // Bones 0, 4, 8, 12 and 16 hang on the model itself, all others on its first child, Bone0.
        for (int bone = 0; bone < 20; ++bone)
            Object::Make("Bone" + std::to_string(bone), bone % 4 ? model->Child(0) : model);
        models.push_back(model->Add<Clips>());
        models.back()->SetFile("Hero");
        models.back()->Play("Run");
        // At 0.016 a step this fade would take 62.5 million steps, so the odd models stay between
        // two clips for the whole run.
        if (i % 2) models.back()->CrossFade("Idle", 1e6f);
    }
    for (auto _ : state)
        for (Clips* each : models)
            each->Advance(0.016f);
    std::filesystem::remove_all(folder);
}
BENCHMARK(MoveModels)->Unit(benchmark::kMicrosecond);
