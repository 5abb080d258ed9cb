/*
 * Checks that text can set the fields of described types, that references are found by path, and
 * that messages reach components by operation name. The fixture describes a few small types before
 * a test body runs; the tests then look up a kind, let Set read text into a component, and compare
 * what it holds with what was expected. Messages go the other way round: an object is told a name,
 * and the components note down what they heard.
 */
#include "engine/scene/Registry.h"

#include <gtest/gtest.h>

#include "Probe.h"
#include "engine/scene/Values.h"

using namespace engine;

namespace {

enum class Mood { Calm, Wild };

struct Item {
    int count = 1;
};

class Base : public Component {
public:
    void OnPress(const std::string& text) { heard += "press " + text + " "; }
    int strength = 3;
    std::string heard;
};

// Holds a value of many sorts. Half and SetHalf work on whole, which stores twice the value, so
// "half" can be read and set through these two methods alone: "0.25" makes whole 0.5, and Half
// gives 0.25 back.
class Derived : public Base {
public:
    void OnValue(int value, Object* bound) { heard += std::to_string(value) + (bound ? bound->name : "") + " "; }
    void OnControl(Base* control) { heard += control ? "control " : "none "; }
    float Half() const { return whole / 2; }
    void SetHalf(float half) { whole = half * 2; }

    float whole = 1;
    bool on = false;
    uint8_t small = 7;
    std::string text = "old";
    Mood mood = Mood::Calm;
    Vector3 place;
    Color color;
    std::vector<int> numbers{9};
    std::vector<Vector2> points;
    Ref<Object> other;
    Ref<Base> partner;
};

}  // namespace

// Gives the names by which a Mood is read and written. A specialization has to stand in a
// namespace that encloses the template, so the unnamed namespace is closed before it and opened
// again after it.
template <>
struct engine::EnumNames<Mood> {
    static constexpr std::pair<std::string_view, Mood> all[] = {{"Calm", Mood::Calm}, {"Wild", Mood::Wild}};
};

namespace {

struct RegistryTest : testing::Test {
    // The member run is constructed before this body, so the headless run is already there when
    // the kinds are described.
    RegistryTest() {
        Describe<Item>("Item").Fields<&Item::count>();
        Describe<Base>("Base").Fields<&Base::strength>().Operations<&Base::OnPress>();
        Describe<Derived>("Derived")
            .Base<Base>()
            .Property<&Derived::Half, &Derived::SetHalf>("half")
            .Fields<&Derived::on, &Derived::small, &Derived::text, &Derived::mood, &Derived::place, &Derived::color,
                    &Derived::numbers, &Derived::points, &Derived::other, &Derived::partner>()
            .Operations<&Derived::OnValue, &Derived::OnControl>();
    }
    HeadlessRun run;
};

// Turns a field back into text. A property has a getter that gives the text itself; a plain field
// is written by its type from its place in the component. The name must be one that the kind has.
std::string Written(const Kind& kind, void* self, std::string_view name) {
    const Field* field = kind.FindField(name, self);
    return field->get ? field->get(self) : field->type->Write(field->place(self));
}

}  // namespace

TEST_F(RegistryTest, FieldsAreReadFromText) {
    struct Case {
        const char *field, *text;
        const char* written;  // null: refused
    };
    // Numbers may have spaces around them, while text keeps its own. A uint8_t takes 255 and
    // refuses 256 instead of wrapping round. Two numbers leave z at 0, one fills all three axes,
    // and a colour without alpha becomes opaque.
    const Case cases[] = {
        {"strength", " 12 ", "12"},
        {"strength", "1.5", nullptr},
        {"half", "0.25", "0.25"},
        {"on", "true", "true"},
        {"on", "yes", nullptr},
        {"small", "255", "255"},
        {"small", "256", nullptr},
        {"text", " as it is; ", " as it is; "},
        {"mood", "Wild", "Wild"},
        {"mood", "wild", nullptr},
        {"place", "1, -0.5,2", "1,-0.5,2"},
        {"place", "1,2", "1,2,0"},
        {"place", "2", "2,2,2"},
        {"place", "1,,2", nullptr},
        {"place", "1,2,3,4", nullptr},
        {"color", "#FF8000", "#FF8000FF"},
        {"color", "#ff800040", "#FF800040"},
        {"color", "FF8000", nullptr},
        {"color", "#GG8000", nullptr},
        {"numbers", "1; 2;3", "1;2;3"},
        {"numbers", "", ""},
        {"points", "1,2;3,4", "1,2;3,4"},
        {"missing", "1", nullptr},
    };
    const Kind* kind = Registry::Find("Derived");
    ASSERT_TRUE(kind && kind->Is(*Registry::Find("Base")));
    for (const Case& each : cases) {
        // A fresh component for every row, so no value is left over from the row before.
        auto* made = Object::Make("A")->Add(*kind);
        void* self = kind->fromComponent(made);
        ReadContext context;
        EXPECT_EQ(kind->Set(self, each.field, each.text, context), each.written != nullptr)
            << each.field << " = " << each.text;
        EXPECT_EQ(context.error.empty(), each.written != nullptr) << context.error;
        // Refused rows end here; "missing" has no field that Written could look up.
        if (!each.written) continue;
        EXPECT_EQ(Written(*kind, self, each.field), each.written);
    }
    // The two are Base itself and Derived.
    EXPECT_EQ(Registry::DerivedFrom(*Registry::Find("Base")).size(), 2u);
    EXPECT_EQ(Registry::Find("base"), nullptr);
}

TEST_F(RegistryTest, ReferencesAreReadByPath) {
    Object* root = Object::Make("Root");
    Object* a = Object::Make("A", root);
    Object* board = Object::Make("Board", root);
    Object* child = Object::Make("Child", a);
    auto* made = a->Add<Derived>();
    board->Add<Derived>();
    struct Case {
        const char* path;
        Object* found;
    };
    // Paths start at A, or at the root after a leading slash. "Board" is refused because it is A's
    // sibling, not its child.
    const Case cases[] = {{"../Board", board}, {"Child", child},     {"/", root}, {"/A/Child", child}, {".", a},
                          {"Board", nullptr},  {"../../..", nullptr}};
    for (const Case& each : cases) {
        ReadContext context{.object = a, .root = root};
        EXPECT_EQ(made->KindInfo().Set(made, "other", each.path, context), each.found != nullptr) << each.path;
        // One component serves all rows, so the rows after "." also show that a refused path
        // clears the reference instead of leaving A in it.
        EXPECT_EQ(made->other, each.found) << each.path;
    }
    ReadContext context{.object = a, .root = root};
    EXPECT_TRUE(made->KindInfo().Set(made, "partner", "../Board", context));
    // Board has just a Derived, which a reference to its base type accepts.
    EXPECT_EQ(made->partner, board->Get<Base>());
    EXPECT_FALSE(made->KindInfo().Set(made, "partner", "Child", context)) << "has no such component";
    EXPECT_TRUE(made->KindInfo().Set(made, "partner", "", context));
}

TEST_F(RegistryTest, MessagesReachEveryComponentThatHasTheOperation) {
    Object* object = Object::Make("A");
    // Neither the hidden object nor the disabled component below keeps a message from arriving.
    object->SetVisible(false);
    object->Add<Probe>();
    auto* base = object->Add<Base>();
    auto* derived = object->Add<Derived>();
    derived->SetEnabled(false);
    object->Send("OnPress", "x");
    // The text becomes the int and the object is passed along, so Derived notes "12A". Text that
    // is no number arrives as 0, without an object.
    object->Send("OnValue", Message{.text = "12", .object = object});
    object->Send("OnValue", "no number");
    object->Send("OnControl", Message{.sender = base});
    object->Send("Missing");
    EXPECT_EQ(base->heard, "press x ");
    EXPECT_EQ(derived->heard, "press x 12A 0 control ");
}
