/*
 * Drives trees of objects through their life and compares the exact text that Probe components
 * write down. Most tests start from the fixture's tree A(B, C), act on it, and read the log with
 * Probe::Take, which also empties it. Destroying takes two steps: references and look-ups lose the
 * object at once, while its Hidden and Destroyed hooks wait for the next run.app.Frame. The hook
 * tests therefore call Frame(0) to finish what Destroy began. The last tests leave the hooks aside
 * and check look-ups, sibling order and transforms.
 */
#include "engine/scene/Object.h"

#include <gtest/gtest.h>

#include "Probe.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Stages.h"
#include "support/ExpectNear.h"

using namespace engine;

namespace {

/// A tree A(B, C) with a probe on each, as a scene file would build it.
struct ObjectTest : testing::Test {
    HeadlessRun run;
    Object *a = nullptr, *b = nullptr, *c = nullptr;

    // The bare calls set up the whole tree without running hooks, and Complete then runs them.
    // Each hook can thus count on finished neighbours. Only the root's flag changes, so the
    // children of a hidden A are still marked visible themselves.
    void Build(bool visible = true) {
        a = Stages::MakeBare("A", nullptr);
        b = Stages::MakeBare("B", a);
        c = Stages::MakeBare("C", a);
        for (Object* each : {a, b, c})
            Stages::AddBare(each, KindOf<Probe>());
        Stages::SetBareVisible(a, visible);
        Stages::Complete({a});
    }
    Probe* On(Object* object) { return object->Get<Probe>(); }
};

}  // namespace

TEST_F(ObjectTest, HooksOfShowingAndHiding) {
    // prepare runs before the log is emptied and act after it, so heard lists only what act
    // causes.
    struct Case {
        const char* what;
        std::function<void()> prepare, act;
        const char* heard;
    };
    const std::string firstTime = "A.FirstShown B.FirstShown C.FirstShown ";
    // The lambdas capture by reference. The table is made before the first Build, when a, b and c
    // are still null, and each case must see the tree of its own round.
    const Case cases[] = {
        {"every FirstShown before every Shown", [] {}, [&] { a->SetVisible(true); },
         "A.FirstShown B.FirstShown C.FirstShown A.Shown B.Shown C.Shown"},
        {"what is set already does nothing", [&] { a->SetVisible(true); }, [&] { a->SetVisible(true); }, ""},
        {"FirstShown comes once", [&] { a->SetVisible(true), a->SetVisible(false); }, [&] { a->SetVisible(true); },
         "A.Shown B.Shown C.Shown"},
        {"a flag under a hidden parent is kept", [&] { b->SetVisible(false); }, [&] { a->SetVisible(true); },
         "A.FirstShown C.FirstShown A.Shown C.Shown"},
        {"one that hides itself in FirstShown gets no Shown",
         [&] { Probe::inside["B.FirstShown"] = [&] { b->SetVisible(false); }; }, [&] { a->SetVisible(true); },
         "A.FirstShown B.FirstShown C.FirstShown A.Shown C.Shown"},
        {"one hidden before its FirstShown waits for it",
         [&] { Probe::inside["A.FirstShown"] = [&] { c->SetVisible(false); }; },
         [&] { a->SetVisible(true), c->SetVisible(true); },
         "A.FirstShown B.FirstShown A.Shown B.Shown C.FirstShown C.Shown"},
        {"a disabled component gets FirstShown only", [&] { On(b)->SetEnabled(false); }, [&] { a->SetVisible(true); },
         "A.FirstShown B.FirstShown C.FirstShown A.Shown C.Shown"},
        {"the enabled flag of a shown one", [&] { a->SetVisible(true); },
         [&] { On(c)->SetEnabled(false), On(c)->SetEnabled(true); }, "C.Hidden C.Shown"},
        {"enabled by a neighbour while a tree appears",
         [&] {
             On(b)->SetEnabled(false);
             // B is enabled after the tree began to appear but before the round of Shown, so it
             // gets one Shown in its place in the tree, not an extra one.
             Probe::inside["A.FirstShown"] = [&] { On(b)->SetEnabled(true); };
         },
         [&] { a->SetVisible(true); }, "A.FirstShown B.FirstShown C.FirstShown A.Shown B.Shown C.Shown"},
        {"shown again inside Hidden: the others never notice",
         [&] {
             a->SetVisible(true);
             // A hears Hidden first and shows the tree again from inside it. B and C have not been
             // told anything yet, so nothing has to be taken back.
             Probe::inside["A.Hidden"] = [&] { a->SetVisible(true); };
         },
         [&] { a->SetVisible(false); }, "A.Hidden A.Shown"},
        {"moved under a hidden parent and back", [&] { a->SetVisible(true); },
         [&] {
             // Hidden and Shown follow from whether the parents are visible, not from the object's
             // own flag, which stays set. FirstShown does not come again.
             Object* hidden = Object::Make("D");
             hidden->SetVisible(false);
             b->SetParent(hidden);
             b->SetParent(a);
         },
         "B.Hidden B.Shown"},
        {"an exception ends that hook only",
         [&] { Probe::inside["A.FirstShown"] = [] { throw std::runtime_error("expected by this test"); }; },
         [&] { a->SetVisible(true); }, "A.FirstShown B.FirstShown C.FirstShown A.Shown B.Shown C.Shown"},
    };
    for (const Case& each : cases) {
        Build(false);
        each.prepare();
        // Drops the Loaded lines and whatever prepare caused.
        Probe::Take();
        each.act();
        EXPECT_EQ(Probe::Take(), each.heard) << each.what;
        a->Destroy();
        // The frame carries out the Destroy, so the next round starts without this tree. Its last
        // hooks are dropped from the log below.
        run.app.Frame(0);
        Probe::Take();
    }
}

TEST_F(ObjectTest, LoadedComesForHiddenOnesToo) {
    Build(false);
    EXPECT_EQ(Probe::Take(), "A.Loaded B.Loaded C.Loaded");
    a->Destroy();
    // The tree was not shown, so no Hidden comes before Destroyed.
    run.app.Frame(0);
    EXPECT_EQ(Probe::Take(), "A.Destroyed B.Destroyed C.Destroyed");

    // D hears Loaded at once, in the middle of the tree's own round. B's probe is gone before the
    // showing starts, so it misses those hooks, and its Destroyed waits for the next frame.
    Probe::inside["B.Loaded"] = [&] {  // what is made meanwhile is complete, and shown together with the tree
        Object::Make("D", b)->Add<Probe>();
        b->Remove(On(b));
    };
    Build();
    EXPECT_EQ(Probe::Take(),
              "A.Loaded B.Loaded D.Loaded C.Loaded A.FirstShown D.FirstShown C.FirstShown "
              "A.Shown D.Shown C.Shown");
    run.app.Frame(0);
    // FirstFrame goes to D last, though D stands before C in the tree.
    EXPECT_EQ(Probe::Take(), "A.FirstFrame C.FirstFrame D.FirstFrame B.Destroyed");
}

TEST_F(ObjectTest, DestroyingTakesTheTreeAlong) {
    Build();
    run.app.Frame(0);
    Probe::Take();
    // A Ref turns empty as soon as its object is destroyed, while the plain pointer held stays
    // usable until the hook is over.
    Ref<Object> root = a, child = b;
    Ref<Probe> component = On(b);
    Probe::frames = true;
    Probe::inside["A.Frame"] = [&] {
        Object* held = b;
        a->Destroy();
        // The second call must change nothing: each last hook is heard once.
        a->Destroy();
        EXPECT_FALSE(root || child || component);
        EXPECT_EQ(FindObject("A"), nullptr);
        EXPECT_EQ(FindObject("B"), nullptr);
        held->SetVisible(false);  // running code may go on with what it holds
        // A component made in a destroyed tree still gets Loaded, but no FirstShown or Shown. It
        // goes with the tree, and Destroyed follows.
        Object::Make("D", held)->Add<Probe>();
        // E starts out alive. Moving it under a destroyed parent dooms it too, which empties its
        // Ref.
        Ref<Object> late = Object::Make("E");
        late->SetParent(held);
        EXPECT_FALSE(late);
    };
    // B and C get no Frame hook, because A destroyed the tree before their turn.
    run.app.Frame(0);
    EXPECT_EQ(Probe::Take(),
              "A.Frame D.Loaded A.Hidden B.Hidden C.Hidden A.Destroyed B.Destroyed D.Destroyed "
              "C.Destroyed");
    run.app.Frame(0);
    EXPECT_EQ(Probe::Take(), "");
}

TEST_F(ObjectTest, LastHooksMayDestroyAndMakeMore) {
    Build();
    Object* other = Object::Make("X");
    other->Add<Probe>();
    run.app.Frame(0);
    // Both calls happen while the frame is clearing away. Y comes to life at once, and X is taken
    // down in the same frame, after the rest of A's tree.
    Probe::inside["A.Destroyed"] = [&] {
        other->Destroy();
        Object::Make("Y")->Add<Probe>();
    };
    a->Destroy();
    // Drops the lines from building the tree and X. The Hidden lines are not among them yet, as
    // they come with the frame.
    Probe::Take();
    run.app.Frame(0);
    EXPECT_EQ(Probe::Take(),
              "A.Hidden B.Hidden C.Hidden A.Destroyed Y.Loaded Y.FirstShown Y.Shown B.Destroyed "
              "C.Destroyed X.Hidden X.Destroyed");
    EXPECT_NE(FindObject("Y"), nullptr);
}

TEST_F(ObjectTest, ScenesGoButMarkedObjectsStay) {
    Build();
    Object::Make("Kept");
    // Marking a child keeps its root as well, or the path Kept/Part would lead nowhere.
    Survive(Object::Make("Part", FindObject("Kept")));
    Stages::CloseScenes();
    EXPECT_EQ(FindObject("A"), nullptr);
    EXPECT_NE(FindObject("Kept/Part"), nullptr);
    Stages::OpenScene("Next", true);
    Object* made = Object::Make("Kept");
    // After OpenScene, new objects belong to the scene it opened.
    EXPECT_EQ(made->Scene()->name, "Next");
    EXPECT_EQ(FindObject("Kept"), made) << "what survived stands last";
}

TEST_F(ObjectTest, LookUps) {
    // A: B(X(Deep), Shared), C(X(Deep, "Two words"), Shared), hidden H(X(OnlyHidden))
    Build();
    auto make = [](const char* name, Object* parent) { return Object::Make(name, parent); };
    Object *bx = make("X", b), *cx = make("X", c), *h = make("H", a);
    Object *bDeep = make("Deep", bx), *bShared = make("Shared", b);
    make("Deep", cx);
    Object *words = make("Two words", cx), *cShared = make("Shared", c);
    h->SetVisible(false);
    Object* hidden = make("OnlyHidden", make("X", h));
    cShared->SetTag("Mark");
    hidden->SetTag("Mark");

    EXPECT_EQ(a->Find("C/X/Two words"), words);
    // Find goes down a path from the direct children, matches case exactly and sees hidden objects
    // too.
    EXPECT_EQ(a->Find("H/X/OnlyHidden"), hidden);
    EXPECT_EQ(a->Find("Deep"), nullptr);
    EXPECT_EQ(a->Find("c/X"), nullptr);
    // The slash at the end asks for a child without a name, and there is none.
    EXPECT_EQ(a->Find("B/"), nullptr);
    EXPECT_EQ(a->FindDeep("Deep"), bDeep);
    // FindDeep leaves out the object it starts from, and FindDeepOrSelf includes it.
    EXPECT_EQ(a->FindDeep("A"), nullptr);
    EXPECT_EQ(a->FindDeepOrSelf("A"), a);
    EXPECT_EQ(a->FindDeep("OnlyHidden"), hidden);

    // FindObject searches the whole world. Its path may begin at any depth, but hidden objects do
    // not count. If one match for the first name lacks the rest of the path, the search goes on to
    // the next.
    EXPECT_EQ(FindObject("Shared"), bShared);
    EXPECT_EQ(FindObject("C/Shared"), cShared);
    EXPECT_EQ(FindObject("X/Two words"), words) << "the first X has no such child";
    EXPECT_EQ(FindObject("H"), nullptr);
    EXPECT_EQ(FindObject("A/H/X"), nullptr);
    // The hidden object carries the tag as well but is passed over.
    EXPECT_EQ(FindWithTag("Mark"), cShared);
    EXPECT_EQ(FindAllWithTag("Mark").size(), 1u);

    hidden->Add<Probe>();
    EXPECT_EQ(words->GetAbove<Probe>(), On(c));
    EXPECT_EQ(h->GetBelow<Component>(), On(hidden));
    // Four, because A itself and the hidden one count here. FindAll below leaves the hidden one
    // out and finds three.
    EXPECT_EQ(a->GetAllBelow<Probe>().size(), 4u);
    EXPECT_EQ(FindAll<Probe>().size(), 3u);
}

TEST_F(ObjectTest, PlacesAmongSiblings) {
    Build();
    auto order = [&] {
        std::string names;
        for (Object* child : a->Children())
            names += child->name;
        return names;
    };
    Object* d = Object::Make("D", a);
    int place = b->Place();
    b->SetParent(nullptr);
    // Leaving closes the gap. Coming back puts B last, so the old place has to be set again by
    // hand.
    EXPECT_EQ(order(), "CD");
    EXPECT_EQ(b->Place(), 1) << "after A, among the roots";
    b->SetParent(a);
    EXPECT_EQ(order(), "CDB");
    b->SetPlace(place);
    EXPECT_EQ(order(), "BCD");
    // Places outside the range are clamped: 99 makes B the last and -1 makes D the first.
    b->SetPlace(99);
    d->SetPlace(-1);
    EXPECT_EQ(order(), "DCB");
    a->SetParent(b);
    EXPECT_EQ(a->Parent(), nullptr) << "nothing hangs under itself";
    EXPECT_EQ(a->Child(3), nullptr);
}

TEST_F(ObjectTest, PlacesInTheWorld) {
    Build();
    a->SetLocalPosition({10, 0, 0});
    a->SetLocalEuler({0, 90, 0});
    a->SetLocalScale({2, 2, 2});
    b->SetLocalPosition({0, 0, 1});
    // The parent's scale makes 1 forward into 2, its turn points that along +x, and its position
    // adds 10.
    ExpectNear(b->Position(), {12, 0, 0}, 0.0001f, "turned and doubled by the parent");
    ExpectNear(b->Forward(), Right, 0.0001f, "forward");
    // The version has to change when a parent moves, even though B's local values stay the same.
    // Whoever keeps a world value can compare it.
    unsigned version = b->TransformVersion();
    a->Move({0, 5, 0});
    EXPECT_NE(b->TransformVersion(), version);
    ExpectNear(b->Position(), {12, 5, 0}, 0.0001f, "follows");

    b->SetPosition({10, 5, -4});
    // From A at (10, 5, 0) the offset is (0, 0, -4). Undoing the turn gives (4, 0, 0), and undoing
    // the scale gives (2, 0, 0).
    ExpectNear(b->LocalPosition(), {2, 0, 0}, 0.0001f, "a world value keeps parent and scale");
    b->SetParent(nullptr);
    ExpectNear(b->Position(), {10, 5, -4}, 0.0001f, "keeps the place");
    ExpectNear(b->LocalScale(), {2, 2, 2}, 0.0001f, "keeps the size");
    ExpectNear(b->Forward(), Right, 0.0001f, "keeps the turn");
    // With false the local numbers stay and the world place changes instead.
    b->SetParent(a, false);
    ExpectNear(b->LocalPosition(), {10, 5, -4}, 0.0001f, "keeps the local values");

    b->SetParent(nullptr);
    b->SetPosition({0, 0, 0});
    b->SetEuler({0, 90, 0});
    b->Move({0, 0, 3});
    ExpectNear(b->Position(), {3, 0, 0}, 0.0001f, "along its own axes");
    b->Move({0, 0, 3}, false);
    ExpectNear(b->Position(), {3, 0, 3}, 0.0001f, "along the world's axes");
    // From the point (0, 0, 3) B lies at (3, 0, 0). A quarter turn about Up makes that (0, 0, -3),
    // which is the origin.
    b->TurnAbout({0, 0, 3}, Up, 90);
    ExpectNear(b->Position(), {0, 0, 0}, 0.0001f, "about a point");
    ExpectNear(b->Forward(), -Forward, 0.0001f, "and turned by it");
    b->LookAt({0, -5, 0});
    ExpectNear(b->Forward(), -Up, 0.0001f, "looks at a point");
    // Looking at its own place gives a zero direction, so the old turn must stay.
    b->LookAt(b->Position());
    ExpectNear(b->Forward(), -Up, 0.0001f, "no direction changes nothing");
}
