/*
 * Checks how templates, copies and scenes become living objects. The tests hand XML texts to
 * TestContent under their paths, and Instantiate, Copy, LoadScene and AddScene make objects of
 * them; the types named in the texts are described by the fixture first. Probe notes the hooks
 * that run, and Take returns the notes and starts afresh, so their order can be compared as text.
 * Mistakes in the data are gathered in TemplateProblems. A scene change needs frames to run, so
 * those tests call Frame or Run between a request and its result.
 */
#include "engine/scene/Scene.h"

#include <gtest/gtest.h>

#include "Probe.h"
#include "engine/scene/Physics.h"
#include "engine/scene/Stages.h"
#include "engine/scene/Values.h"
#include "support/TestContent.h"

using namespace engine;

namespace {

// No component but a plain value: in the data it is an element inside a Holder, and each such
// element becomes one entry of rewards.
struct Reward {
    std::string item;
    int count = 1;
    Ref<Object> board;
};

/// Has one field of every sort that data may set.
class Holder : public Component {
public:
    int number = 7;
    std::string text;
    Color color;
    Vector3 way;
    Ref<Object> other;
    Ref<BoxCollider> box;
    std::vector<std::string> names;
    std::vector<Reward> rewards;
    int Doubled() const { return doubled; }
    void SetDoubled(int value) { doubled = value; }

private:
    // Reached from data through Doubled and SetDoubled, so templates and copies have to go through
    // the getter and setter.
    int doubled = 0;
};

class SceneTest : public testing::Test {
protected:
    SceneTest() {
        Describe<Probe>("Probe");
        Describe<Reward>("Reward").Fields<&Reward::item, &Reward::count, &Reward::board>();
        Describe<Holder>("Holder")
            .Fields<&Holder::number, &Holder::text, &Holder::color, &Holder::way, &Holder::other, &Holder::box,
                    &Holder::names, &Holder::rewards>()
            .Property<&Holder::Doubled, &Holder::SetDoubled>("doubled");
        // The notes are static and shared between tests, so they are cleared before and after each
        // one.
        Probe::Reset();
    }
    ~SceneTest() override { Probe::Reset(); }

    // Joins the problems into one text, so that a failed comparison with "" shows them in full.
    static std::string Problems() {
        std::string all;
        for (const std::string& problem : TemplateProblems())
            all += problem + "\n";
        return all;
    }
};

/// "Name(Child Child(...))" with the components in front: "Holder:Name".
std::string Describe(const Object* object) {
    std::string text;
    for (const Component* component : object->Components())
        text += component->KindInfo().name + ":";
    text += object->name;
    if (object->ChildCount() > 0) {
        text += "(";
        // The last child closes the bracket, the others are followed by a space. An object without
        // children gets no brackets.
        for (const Object* child : object->Children())
            text += Describe(child) + (child == object->Children().back() ? ")" : " ");
    }
    return text;
}

TEST_F(SceneTest, TemplatesSetValuesOfEverySort) {
    // The references name objects that stand further down in the text, so they can be resolved
    // only after the whole tree exists. "List/Row" starts at the Holder's own object, "/List" at
    // the template's root.
    TestContent content{{"Lobby/Board.xml", R"(
        <Holder name="Board" tag="Lobby" layer="UI" pos="100,-50" rot="0,90,0" scale="2" number="12" text="a &lt; b;&#10;c"
                color="#FF000080" way="1,0,2" names="Ann; Bob" doubled="5" other="List/Row" box="/List">
            <Reward item="Gold" count="20" board="List"/>
            <Reward item="Gem"/>
            <Object name="List">
                <BoxCollider size="2,3,4" enabled="false"/>
                <Holder name="Row" hidden="true" other="../.."/>
            </Object>
        </Holder>)"}};
    Object* parent = Object::Make("Parent");
    // The path is found although its letter case differs from that of the file.
    Object* board = Instantiate("lobby/board", parent);
    ASSERT_TRUE(board);
    EXPECT_EQ(Problems(), "");
    EXPECT_EQ(Describe(parent), "Parent(Holder:Board(BoxCollider:List(Holder:Row)))");
    EXPECT_EQ(board->Tag(), "Lobby");
    // Two numbers leave z at 0, and the single number for scale fills all three axes.
    EXPECT_TRUE((board->LocalPosition() == Vector3{100, -50, 0}));
    EXPECT_TRUE((board->LocalScale() == Vector3{2, 2, 2}));
    EXPECT_NEAR(board->LocalEuler().y, 90, 0.01f);

    auto* holder = board->Get<Holder>();
    Object* row = board->Find("List/Row");
    EXPECT_EQ(holder->number, 12);
    EXPECT_EQ(holder->text, "a < b;\nc");
    // The text has red first and alpha last, while the number has red in its lowest byte and alpha
    // in its highest: #FF000080 becomes 0x800000FF.
    EXPECT_EQ(ToRgba(holder->color), 0x800000FFu);
    EXPECT_EQ(holder->names, (std::vector<std::string>{"Ann", "Bob"}));
    EXPECT_EQ(holder->Doubled(), 5);
    EXPECT_EQ(holder->other, row);
    // The path names an object; the reference takes the component of its own type from there.
    EXPECT_EQ(holder->box, board->Child(0)->Get<BoxCollider>());
    EXPECT_FALSE(holder->box->Enabled());
    ASSERT_EQ(holder->rewards.size(), 2u);
    // A path inside a Reward starts at the object whose Holder contains it.
    EXPECT_EQ(holder->rewards[0].board, board->Child(0));
    EXPECT_EQ(holder->rewards[1].count, 1);
    // Row names no layer and gets the one set on Board.
    EXPECT_EQ(row->Layer(), "UI");
    EXPECT_FALSE(row->Visible());
    // Two steps up, from Row to List and on to Board.
    EXPECT_EQ(row->Get<Holder>()->other, board);
    EXPECT_EQ(row->Get<Holder>()->number, 7);
}

TEST_F(SceneTest, ATemplateInsideAnotherIsChangedWhereItSaysSo) {
    // What stands inside an element with a template is matched with the template's content. The
    // inner Holder changes the second Holder, "Icon" the first child of that name, and "Star" and
    // "Frame", which match nothing, are added.
    TestContent content{{"Slot.xml", R"(
        <Holder name="Slot" number="1" text="base" other="/Icon">
            <Holder number="2"/>
            <Object name="Icon"><Probe/></Object>
            <Object name="Icon"/>
        </Holder>)"},
                        {"Board.xml", R"(
        <Object name="Board" layer="UI">
            <Object name="Plain" template="Slot"/>
            <Holder name="Changed" template="Slot" text="own">
                <Holder text="second"/>
                <Object name="Icon" hidden="true"><Object name="Star"/></Object>
                <Object name="Frame"/>
            </Holder>
        </Object>)"}};
    Object* board = Instantiate("Board");
    EXPECT_EQ(Problems(), "");
    EXPECT_EQ(Describe(board),
              "Board(Holder:Holder:Plain(Probe:Icon Icon) Holder:Holder:Changed(Probe:Icon(Star) Icon Frame))");
    Object* changed = board->Child(1);
    auto holders = changed->GetAllBelow<Holder>();
    EXPECT_EQ(holders[0]->text, "own");
    EXPECT_EQ(holders[0]->number, 1);
    EXPECT_EQ(holders[0]->other, changed->Child(0));  // "/" is the template's own root
    EXPECT_EQ(holders[1]->text, "second");
    // The change sets the text alone, so the number from Slot remains.
    EXPECT_EQ(holders[1]->number, 2);
    EXPECT_FALSE(changed->Child(0)->Visible());
    EXPECT_EQ(changed->Child(0)->Layer(), "UI");
    // The other copy of Slot is not touched by the changes.
    EXPECT_TRUE(board->Child(0)->Child(0)->Visible());
}

TEST_F(SceneTest, CopiesAreCompleteBeforeTheirHooksRun) {
    TestContent content{
        {"Deep/Exact_Name.xml", R"(<Object tag="T"><Probe/><Object name="A"><Probe/></Object></Object>)"}};
    Vector3 where;
    Probe::inside["Exact_Name.Loaded"] = [&] { where = FindWithTag("T") ? Zero : Vector3{1, 2, 3}; };
    Object* parent = Object::Make("Parent");
    parent->SetPosition({5, 0, 0});
    // Under a hidden parent the copy is loaded but not shown, so its remaining hooks wait until
    // the parent becomes visible.
    parent->SetVisible(false);
    Object* made = Instantiate("deep/exact_name", {1, 2, 3}, Quaternion::FromEuler({0, 90, 0}), parent);
    EXPECT_EQ(Probe::Take(), "Exact_Name.Loaded A.Loaded");
    EXPECT_TRUE((made->Position() == Vector3{1, 2, 3}));
    // The given place is in the world: with the parent at x = 5, a world x of 1 is a local x of
    // -4.
    EXPECT_TRUE((made->LocalPosition() == Vector3{-4, 2, 3}));
    parent->SetVisible(true);
    // The first hook runs for the whole tree before the second starts, so Shown may rely on
    // FirstShown having run on the children too.
    EXPECT_EQ(Probe::Take(), "Exact_Name.FirstShown A.FirstShown Exact_Name.Shown A.Shown");
    EXPECT_EQ(Instantiate("Deep/Missing"), nullptr);
    EXPECT_TRUE(TemplateExists("Deep/Exact_Name"));
    EXPECT_FALSE(TemplateExists("Deep/Missing"));
}

TEST_F(SceneTest, CopiesOfLivingObjectsPointIntoThemselves) {
    TestContent content{{"Row.xml", R"(
        <Holder name="Row" other="Icon" box="Icon"><Reward item="Gem" board="Icon"/>
            <BoxCollider name="Icon" size="4"/></Holder>)"}};
    Object* original = Instantiate("Row");
    auto* before = original->Get<Holder>();
    Object* outside = Object::Make("Outside");
    before->number = 99;
    before->SetDoubled(4);
    // The path "Icon" leads nowhere after this. The copy's references are still right, because
    // they follow the objects and not the path they were once read from.
    original->Child(0)->name = "Renamed";
    original->SetLocalPosition({0, 3, 0});

    Object* copy = Copy(original, original);  // even below itself
    // The copy holds what was there before it was hung in. If it took in itself, a third Row would
    // appear here.
    EXPECT_EQ(Describe(original), "Holder:Row(BoxCollider:Renamed Holder:Row(BoxCollider:Renamed))");
    auto* holder = copy->Get<Holder>();
    EXPECT_EQ(holder->number, 99);
    EXPECT_EQ(holder->Doubled(), 4);
    EXPECT_EQ(holder->other, copy->Child(0));
    EXPECT_EQ(holder->box, copy->Child(0)->Get<BoxCollider>());
    EXPECT_EQ(holder->rewards[0].board, copy->Child(0));
    EXPECT_TRUE((holder->box->size == Vector3{4, 4, 4}));
    EXPECT_TRUE((copy->LocalPosition() == Vector3{0, 3, 0}));
    before->other = outside;
    // Outside is not part of what is copied, so the reference goes on pointing to the same object.
    EXPECT_EQ(Copy(original)->Get<Holder>()->other, outside);
}

TEST_F(SceneTest, MistakesNameFileAndLineAndAreSkipped) {
    // A misspelt element without a name makes nothing. One with a name still becomes an object,
    // without the component, and keeps its children.
    TestContent content{
        {"Bad.xml", R"(<Holder name="Bad" number="many" weight="3">
    <Hodler/>
    <Hodler name="Kept"><Object name="Inside" sprite="x"/></Hodler>
    <Holder other="Nowhere" number="5"/>
    <Object name="Sub" template="Missing" pos="a,b"/>
</Holder>)"},
        {"Broken.xml", "<Object name=\"A\">\n<Object>\n</Objekt>"},
        {"Endless.xml", R"(<Object name="Endless"><Object name="Again" template="Endless"/></Object>)"}};
    Object* bad = Instantiate("Bad");
    EXPECT_EQ(Describe(bad), "Holder:Holder:Bad(Kept(Inside) Sub)");
    EXPECT_EQ(bad->Get<Holder>()->number, 7);
    // The wrong reference in the same element does not stop its number from being set.
    EXPECT_EQ(bad->GetAllBelow<Holder>()[1]->number, 5);
    std::string lines;
    // Keeps what stands before the first space, which is the file and the line.
    for (const std::string& problem : TemplateProblems())
        lines += problem.substr(0, problem.find(' ')) + " ";
    EXPECT_EQ(lines, "Bad.xml:2: Bad.xml:3: Bad.xml:3: Bad.xml:5: Bad.xml:5: Bad.xml:1: Bad.xml:1: Bad.xml:4: ")
        << Problems();
    size_t count = TemplateProblems().size();
    Instantiate("Bad");
    EXPECT_EQ(TemplateProblems().size(), count);  // each is told once

    // A text that is not well formed gives nothing at all, unlike one with mistakes in its values.
    // The line told is that of the wrong closing tag.
    EXPECT_EQ(Instantiate("Broken"), nullptr);
    EXPECT_EQ(TemplateProblems().back().substr(0, 13), "Broken.xml:3:");
    EXPECT_TRUE(Instantiate("Endless"));
    // One more for Broken and one for Endless, whose template contains itself: the nesting is
    // stopped and told, and the outer object is still made.
    EXPECT_EQ(TemplateProblems().size(), count + 2);
}

// Scenes -------------------------------------------------------------------------------------------------------------

TEST_F(SceneTest, AChangeComesAtTheEndOfTheFrame) {
    TestContent content{{"Scenes/One.xml", R"(<Scene><Object name="A"><Probe/></Object><Object name="B"><Probe/>
                            </Object></Scene>)"},
                        {"Scenes/Two.xml", R"(<Scene ambient="#FF0000"><Holder name="C" other="/D/E"><Probe/></Holder>
                            <Object name="D"><Object name="E"/></Object></Scene>)"}};
    engine::App& app = content.app;
    LoadScene("Two");
    LoadScene("One");  // the last one wins
    // Asking for a scene runs no hooks yet; that waits for the frame.
    EXPECT_EQ(Probe::Take(), "");
    app.Frame(0.02f);
    EXPECT_EQ(Scene::Current()->name, "One");
    EXPECT_EQ(Probe::Take(), "A.Loaded B.Loaded A.FirstShown B.FirstShown A.Shown B.Shown");
    app.Frame(0.02f);
    // The objects arrive at the end of a frame, so their first own frame is the next one.
    EXPECT_EQ(Probe::Take(), "A.FirstFrame B.FirstFrame");

    Object* kept = Object::Make("Kept");
    // Marking the child is enough to keep the root above it, and with it the whole tree.
    Survive(Object::Make("Child", kept));
    Ref<Object> old = FindObject("A");
    LoadScene("Two");
    LoadScene("Nowhere");  // unknown: changes nothing
    EXPECT_TRUE(old);
    app.Frame(0.02f);
    // A Ref turns empty when its object is destroyed, so it can be tested after the change.
    EXPECT_FALSE(old);
    // The old scene is taken down completely before the first object of the new one is loaded.
    EXPECT_EQ(Probe::Take(), "A.Hidden A.Destroyed B.Hidden B.Destroyed C.Loaded C.FirstShown C.Shown");
    EXPECT_EQ(FindObject("Kept/Child"), kept->Child(0));
    EXPECT_EQ(Scene::Current()->ambient, (Color{1, 0, 0, 1}));
    // In a scene a leading slash starts above the root objects, so "/D/E" leads from C to another
    // root's child, even one that stands later in the text.
    EXPECT_EQ(FindObject("C")->Get<Holder>()->other, FindObject("E"));
    EXPECT_EQ(Problems(), "");
}

// Takes the shared pointer by value, so the coroutine keeps the load alive while it waits. The
// text behind heard belongs to the caller and has to outlive the task.
Task Wait(std::shared_ptr<SceneLoad> load, std::string* heard) {
    co_await load;
    *heard = Probe::Take();
}

TEST_F(SceneTest, AddedScenesArriveBesideTheRunningFrames) {
    std::string rows;
    // Enough objects that making them takes more than one frame.
    for (int i = 0; i < 600; ++i)
        rows += "<Object name=\"Row\"/>";
    TestContent content{{"Scenes/Loading.xml", R"(<Scene><Object name="Screen"/></Scene>)"},
                        {"Scenes/Stage1.xml", "<Scene><Object name=\"Map\"><Probe/>" + rows + "</Object></Scene>"}};
    engine::App& app = content.app;
    LoadScene("Loading");
    app.Frame(0.02f);
    auto load = AddScene("Stage1");
    std::string heard;
    TaskHandle waiting = Start(FindObject("Screen"), Wait(load, &heard));
    float progress = 0;
    int frames = 0;
    // The limit of 100 frames turns a load that does not finish into a failed test instead of an
    // endless loop.
    for (; !load->Done() && frames < 100; ++frames) {
        // Nothing of the new scene can be found until it is complete, even though part of the work
        // is done already.
        EXPECT_EQ(FindObject("Map"), nullptr);
        EXPECT_GE(load->progress, progress);
        progress = load->progress;
        app.Frame(0.02f);
    }
    EXPECT_GT(frames, 1);
    // Holds the value from before the last frame, so progress must have been told while the load
    // was still under way.
    EXPECT_GT(progress, 0);
    EXPECT_EQ(load->progress, 1);
    EXPECT_FALSE(load->failed);
    EXPECT_EQ(heard, "Map.Loaded Map.FirstShown Map.Shown Map.FirstFrame");  // woken in the same frame
    // An added scene does not become the current one.
    EXPECT_EQ(Scene::Current()->name, "Loading");
    EXPECT_EQ(FindObject("Map")->ChildCount(), 600);

    auto missing = AddScene("Stage99");
    // An unknown scene is done and failed at once, without a frame in between.
    EXPECT_TRUE(missing->Done() && missing->failed);
    auto old = AddScene("Stage1");
    app.Frame(0.02f);
    LoadScene("Loading");  // what is under way goes with the old scene, what is asked for now joins the new one
    auto late = AddScene("Stage1");
    app.Run(20, 0.02f);
    EXPECT_TRUE(old->failed);
    EXPECT_FALSE(late->failed);
    EXPECT_TRUE(late->Done());
    // The two are Loading and the Stage1 asked for last; the one that was under way has not
    // arrived.
    EXPECT_EQ(Scene::All().size(), 2u);
    LoadScene("Loading");
    AddScene("Loading");  // so small that it's read within a frame
    app.Run(3, 0.02f);
    // The same scene may be there twice, once loaded and once added. The Stage1 from before went
    // with the change.
    EXPECT_EQ(Scene::All().size(), 2u);
}

}  // namespace
