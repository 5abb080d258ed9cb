#include <benchmark/benchmark.h>

#include "data/RegisterData.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKBuildOptionDefine.h"
#include "engine/scene/App.h"

/// All tables that the game is shipped with, language and upgrades too: less than 100 ms.
static void LoadAllTables(benchmark::State& state) {
    engine::App app({.headless = true});
    RegisterData();
    ZKBuildOptionDefine::useEncrypt = state.range(0) != 0;
    ResourceInfoManager* tables = ResourceInfoManager::Singleton();
    tables->Initialize();
    for (auto _ : state)
        tables->StartLoadResourceInfo();
    if (tables->LoadingStatus() != ZKResourceInfoDefine::DataLoadStatus::Complete) state.SkipWithError("not loaded");
}
BENCHMARK(LoadAllTables)->ArgName("enciphered")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);
