#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <set>
#include <string>

#include "engine/SampleScene.h"
#include "engine/base/Random.h"
#include "engine/draw/Shot.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "support/TemporaryFolder.h"

using namespace engine;

static std::string Draw(const std::string& file, int width, int height) {
    Random::Seed(7);
    App app({.headless = true});
    MakeSampleScene();
    app.Run(10, 0.03f);
    EXPECT_TRUE(Shot(file, width, height));
    std::ifstream written(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(written), {}};
}

/// With the clocks turned by hand nothing of a picture is left to chance. SHOTS=folder keeps it for looking at.
TEST(Shot, SameSceneGivesSamePicture) {
    TemporaryFolder folder;
    const char* kept = std::getenv("SHOTS");
    std::string path = kept ? kept : folder.path.string();
    std::string first = Draw(path + "/Sample.png", 640, 360);
    EXPECT_GT(first.size(), 50000u) << "a picture of one colour is far smaller";
    EXPECT_TRUE(first == Draw(path + "/Again.png", 640, 360));
}

/// The scene to look at has one of each thing that can be seen or touched, and they all load.
TEST(Shot, SampleShowsEverything) {
    TemporaryFolder folder;
    App app({.headless = true});
    LoadScene("Sample");
    app.Run(30, 0.03f);
    std::set<const Kind*> shown;
    for (const Component* each : FindAll<Component>())
        shown.insert(&each->KindInfo());
    for (const char* base : {"Widget", "TouchTarget", "Renderer"})
        for (const Kind* kind : Registry::DerivedFrom(*Registry::Find(base)))
            EXPECT_TRUE(kind->name == base || shown.contains(kind)) << kind->name;
    EXPECT_TRUE(TemplateProblems().empty());

    const char* kept = std::getenv("SHOTS");
    const std::string file = (kept ? kept : folder.path.string()) + "/Everything.png";
    EXPECT_TRUE(kept ? Shot(file) : Shot(file, 640, 360));
    EXPECT_GT(std::filesystem::file_size(file), 100'000u);
}

TEST(Shot, TellsWhenThePictureCannotBeWritten) {
    App app({.headless = true});
    EXPECT_FALSE(Shot("/no/such/folder/Picture.png", 64, 64));
    EXPECT_FALSE(Shot("Picture.png", 0, 64));
}
