/*
 * Builds every xml resource that holds a scene, a template or clips inside a headless app, and
 * demands that TemplateProblems has nothing to tell afterwards. Before the first file is built,
 * ExpectNames replaces the setters of chosen fields in the Kind tables, so that reading a name of
 * a picture, sound, text or operation also looks it up. A name that isn't found becomes the error
 * of that field's ReadContext. The setters have to be in place before the loop starts, because a
 * file that is already read isn't checked again.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <set>

#include "RegisterRooms.h"
#include "data/LocalText.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/Xml.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Effects.h"
#include "engine/draw/Image.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Skin.h"
#include "engine/draw/WorldList.h"
#include "engine/interface/Choice.h"
#include "engine/interface/Controls.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Touches.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/App.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Registry.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "engine/scene/Tween.h"
#include "engine/scene/Values.h"
#include "engine/system/Audio.h"
#include "hud/input/ZKSkillUIManager.h"
#include "lobby/modes/UILobbyTipPanel.h"

using namespace engine;

namespace {

/// The game goes on without a picture or a sound that isn't there. From now on a layout that names one has a mistake in
/// that line: `isThere` gets the component, whose field holds the text by then, and the name.
template <auto Member, auto isThere>
void Expect(std::string_view name = engine::detail::MemberName<Member>()) {
    using T = typename engine::detail::MemberOf<decltype(Member)>::Class;
    using Value = typename engine::detail::MemberOf<decltype(Member)>::Value;
    const auto field = std::ranges::find(KindOf<T>().fields, name, &Field::name);
    ASSERT_NE(field, KindOf<T>().fields.end()) << name;
    // The value is read first because some checks look at the component instead of the name. The
    // lambda captures nothing: Member and isThere reach it as template arguments.
    field->set = [](void* self, std::string_view text, ReadContext& context) {
        T& component = *static_cast<T*>(self);
        ValueTypeOf<Value>().Read(&(component.*Member), text, context);
        // One field can hold several names: "A; B" is looked up as "A" and "B". An empty piece is
        // passed over, so an empty field or a semicolon at the end is no mistake. If several names
        // are missing, the error tells the last one.
        for (const std::string& name : Split(text, ';'))
            if (!name.empty() && !isThere(component, std::string(Trim(name))))
                context.error = Format("{0} names \"{1}\", which isn't there", component.KindInfo().name, Trim(name));
        return context.error.empty();
    };
}

/// Some class of those that layouts use has it; which one gets it is only known when the whole screen stands.
bool IsOperation(const std::string& handler) {
    // Gathered at the first call and kept, since it means reading every xml file once more.
    static const std::set<const Kind*> kinds = [] {
        std::set<const Kind*> found;
        for (const std::string& path : Resources::List("", {"xml"}))
            for (XmlReader reader(Resources::Bytes(path, {"xml"}).value_or("")); reader.Read();)
                if (const Kind* kind = Registry::Find(reader.Name())) found.insert(kind);
        return found;
    }();
    // "Panel.Close" becomes "Close". Without a dot rfind gives npos, and npos + 1 wraps round to
    // 0, so the whole text is the operation.
    const std::string operation = handler.substr(handler.rfind('.') + 1);
    return std::ranges::any_of(kinds, [&](const Kind* kind) {
        // No component exists here to search, so self starts as null and only the returned pointer
        // counts.
        void* self = nullptr;
        return kind->FindOperation(operation, self) != nullptr;
    });
}

// Tells whether ask ran without a log entry, for lookups whose failure shows in the log. The hook
// refers to the local isQuiet, so it must be taken off before this function returns.
bool IsQuiet(const std::function<void()>& ask) {
    bool isQuiet = true;
    Log::SetHook([&isQuiet](const LogEntry&) { isQuiet = false; });
    ask();
    Log::SetHook({});
    return isQuiet;
}

void ExpectNames() {
    constexpr auto isSprite = [](auto&, const std::string& name) { return Atlas::Find(name) != nullptr; };
    constexpr auto isPicture = [](auto&, const std::string& name) { return Atlas::FindPicture(name) != nullptr; };
    // An image counts as there when it has a width.
    constexpr auto isTexture = [](auto&, const std::string& name) { return ImageSize(name).x > 0; };
    constexpr auto isLook = [](auto&, const std::string& name) { return IsQuiet([&] { Look::Named(name); }); };
    // The name goes unused: ShapeData takes the whole mesh, which already holds the new shape
    // because the setter reads before it checks.
    constexpr auto isShape = [](Mesh& mesh, const std::string&) { return IsQuiet([&] { ShapeData(mesh); }); };
    constexpr auto isSound = [](auto&, const std::string& name) { return SoundExists(name); };
    constexpr auto isTemplate = [](auto&, const std::string& name) { return TemplateExists(name); };
    constexpr auto isText = [](Label& label, const std::string& key) {
        // The text is a key only if an enabled LocalText belongs to the label. Without one,
        // whatever the label says is accepted.
        const auto* local = label.Get<LocalText>();
        const bool isAlikeInAll = key.find(' ') != key.npos;  // such as "1 vs 1"
        return !local || !local->Enabled() || isAlikeInAll || ZKLocalization::Contains(key);
    };
    constexpr auto isOperation = [](auto&, const std::string& name) { return IsOperation(name); };
    Expect<&Sprite::sprite, isSprite>();
    Expect<&Button::normal, isSprite>();
    Expect<&Button::hover, isSprite>();
    Expect<&Button::pressed, isSprite>();
    Expect<&Button::disabled, isSprite>();
    Expect<&Picture::picture, isPicture>();
    Expect<&UILobbyTipPanel::tipTextures, isPicture>();
    Expect<&Mesh::texture, isTexture>();
    Expect<&Particles::texture, isTexture>();
    Expect<&Mesh::look, isLook>();
    Expect<&Particles::look, isLook>();
    Expect<&Skin::look, isLook>();
    Expect<&Mesh::shape, isShape>();
    Expect<&Sound::clip, isSound>();
    Expect<&ZKSkillUIManager::templates, isTemplate>();
    Expect<&Label::text, isText>();
    // These fields are registered under shorter names than their members have, so the name is
    // passed. With a wrong one the ASSERT_NE in Expect fails.
    Expect<&Button::pressName, isOperation>("press");
    Expect<&Button::releaseName, isOperation>("release");
    Expect<&Button::clickName, isOperation>("click");
    Expect<&TouchArea::pressName, isOperation>("press");
    Expect<&TouchArea::releaseName, isOperation>("release");
    Expect<&TouchArea::clickName, isOperation>("click");
    Expect<&Toggle::changeName, isOperation>("change");
    Expect<&Bar::changeName, isOperation>("change");
    Expect<&Choice::changeName, isOperation>("change");
    Expect<&InputField::changeName, isOperation>("change");
    Expect<&InputField::submitName, isOperation>("submit");
    Expect<&Tween::atEnd, isOperation>();
}

/// Makes the file's objects without running any of their hooks.
void Build(const std::string& path, Scene* scene) {
    // The builder is stepped until it has no more to do, and only then are the outermost objects
    // destroyed. The scene is null for a file that isn't one.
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
    ZKBuildOptionDefine::useEncrypt = false;
    ExpectNames();
    for (const std::string& path : Resources::List("", {"xml"})) {
        XmlReader reader(Resources::Bytes(path, {"xml"}).value_or(""));
        // Goes past whatever stands before the root element, such as the xml declaration or a
        // comment.
        while (reader.Read() && reader.Node() != XmlNode::Element) {
        }
        const Kind* kind = Registry::Find(reader.Name());
        // The root element decides how the file is loaded. Clips with a name are left out here,
        // and so is a root that is neither an Object nor a kind that can make a component.
        if (reader.IsElement("Scene"))
            Build(path, Scene::Current());
        else if (reader.IsElement("Clips") && !reader.Has("name"))
            LoadClips(path);
        else if (reader.IsElement("Object") || (kind && kind->makeComponent))
            Build(path, nullptr);
        app.Frame(0);
    }
    std::string problems;
    // Joined into one text, so that a single failure shows all the problems together.
    for (const std::string& problem : TemplateProblems())
        problems += problem + "\n";
    EXPECT_EQ(problems, "");
}

}  // namespace
