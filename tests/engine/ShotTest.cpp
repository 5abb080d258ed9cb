#include <gtest/gtest.h>

#include <fstream>
#include <iterator>
#include <string>

#include "engine/App.h"
#include "engine/Random.h"
#include "engine/Renderer.h"
#include "engine/SampleScene.h"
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

TEST(Shot, TellsWhenThePictureCannotBeWritten) {
    App app({.headless = true});
    EXPECT_FALSE(Shot("/no/such/folder/Picture.png", 64, 64));
    EXPECT_FALSE(Shot("Picture.png", 0, 64));
}
