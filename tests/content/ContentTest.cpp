#include <gtest/gtest.h>

#include <algorithm>

#include "RegisterRooms.h"
#include "engine/base/Xml.h"
#include "engine/scene/App.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Registry.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"

using namespace engine;

namespace {

/// Makes the file's objects without running any of their hooks.
void Build(const std::string& path, Scene* scene) {
    auto file = TemplateFile(path);
    if (!file) return;
    TemplateBuilder builder(file, nullptr, scene);
    while (builder.Step()) {
    }
    for (Object* object : builder.outermost)
        object->Destroy();
}

TEST(Content, HasNoMistakes) {
    App app{{.headless = true}};
    RegisterRooms();
    for (const std::string& path : Resources::List("", {"xml"})) {
        XmlReader reader(Resources::Bytes(path, {"xml"}).value_or(""));
        while (reader.Read() && reader.Node() != XmlNode::Element) {
        }
        const Kind* kind = Registry::Find(reader.Name());
        if (reader.IsElement("Scene"))
            Build(path, Scene::Current());
        else if (reader.IsElement("Clips") && !reader.Has("name"))
            LoadClips(path);
        else if (reader.IsElement("Object") || (kind && kind->makeComponent))
            Build(path, nullptr);
        app.Frame(0);
    }
    std::string problems;
    for (const std::string& problem : TemplateProblems())
        problems += problem + "\n";
    EXPECT_EQ(problems, "");
}

}  // namespace
