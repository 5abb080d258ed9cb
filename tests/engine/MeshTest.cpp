/*
 * Builds meshes from shape names, joins them into skins and fills frames without a window, then
 * looks at the resulting points, materials and draw steps. The fixture holds a headless app for
 * each test. The early tests deal with single meshes: closed surfaces, shared point data and
 * materials of their own. The later ones follow a model from its parts through Skin to a baked
 * pose or a list of draw steps. Comparing data pointers is how the tests tell sharing from mere
 * equality.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <map>

#include "engine/SampleScene.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Frame.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Skin.h"
#include "engine/scene/App.h"
#include "engine/scene/RegisterEngine.h"
#include "engine/scene/Scene.h"

using namespace engine;

class MeshTest : public testing::Test {
protected:
    // The shape and size are set after Add, so Build has to run again before data matches them.
    Mesh* Make(const std::string& shape, Vector3 size = One) {
        Mesh* mesh = Object::Make(shape)->Add<Mesh>();
        mesh->shape = shape;
        mesh->size = size;
        mesh->Build();
        return mesh;
    }

    App app{{.headless = true}};
};

/// Every solid fills its size, has no holes and faces outward, whatever its bevel.
TEST_F(MeshTest, SolidsAreWhole) {
    // Both outlines span 1 by 1 about the middle, so the size of {1, 2, 1} gives the same bounds
    // as for the other shapes. The vase starts and ends on the axis, which closes it at both ends.
    const std::vector<Vector2> arrow{{0, 0.5f},      {0.5f, 0},  {0.2f, 0}, {0.2f, -0.5f},
                                     {-0.2f, -0.5f}, {-0.2f, 0}, {-0.5f, 0}};
    const std::vector<Vector2> vase{{0, -0.5f}, {0.3f, -0.5f}, {0.5f, -0.1f}, {0.2f, 0.3f}, {0.25f, 0.5f}, {0, 0.5f}};
    for (const char* shape : {"box", "ball", "capsule", "cylinder", "cone", "extrude", "lathe", "tube"})
        for (float bevel : {0.0f, 0.1f, 0.25f, 0.5f})
            for (int sides : {0, 6}) {
                SCOPED_TRACE(testing::Message() << shape << " bevel " << bevel << " sides " << sides);
                Mesh* mesh = Object::Make("Solid")->Add<Mesh>();
                mesh->shape = shape;
                mesh->size = {1, 2, 1};
                mesh->bevel = bevel;
                mesh->sides = sides;
                mesh->outline = mesh->shape == "lathe" ? vase : arrow;
                // Reversing the outline tests that the winding of the input does not turn the
                // faces inward.
                if (sides) std::reverse(mesh->outline.begin(), mesh->outline.end());  // either way round
                mesh->path = {{0, -1, 0}, {0.1f, 0, 0}, {0, 1, 0}};
                mesh->Build();
                const MeshData& data = *mesh->data;

                Bounds box = data.GetBounds();
                if (mesh->shape != "tube") {  // its size is its thickness
                    EXPECT_NEAR(box.extents.y, 1, 0.001f);
                    EXPECT_LE(box.extents.x, 0.501f);
                    // A hexagon seen flat side on reaches 0.5 * cos 30 degrees = 0.433, just above
                    // this limit.
                    EXPECT_GT(box.extents.x, 0.42f);  // few sides cut the circle
                }

                using Place = std::array<int, 3>;
                // Points are compared on a grid of 1/10000, so corners that are stored several
                // times, for instance with different normals, count as one place.
                auto place = [&](int i) {
                    Vector3 p = data.points[static_cast<size_t>(i)] * 10000;
                    return Place{RoundToInt(p.x), RoundToInt(p.y), RoundToInt(p.z)};
                };
                // Counts directed edges. Two neighbouring triangles with the same winding walk
                // their common edge in opposite directions, so a closed surface brings every
                // balance to 0. A hole leaves +1 one way and -1 the other.
                std::map<std::pair<Place, Place>, int> edges;
                float volume = 0;
                for (size_t i = 0; i < data.triangles.size(); i += 3) {
                    Vector3 corner[3];
                    for (size_t k = 0; k < 3; ++k) {
                        int from = data.triangles[i + k], to = data.triangles[i + (k + 1) % 3];
                        corner[k] = data.points[static_cast<size_t>(from)];
                        // An edge whose ends fall on one place has no length and borders on
                        // nothing.
                        if (place(from) == place(to)) continue;
                        ++edges[{place(from), place(to)}];
                        --edges[{place(to), place(from)}];
                    }
                    // Adds the signed volume of the tetrahedron between the triangle and the
                    // origin. Faces that look outward give a positive total, and a solid turned
                    // inside out a negative one.
                    volume += Dot(corner[0], Cross(corner[1], corner[2])) / 6;
                }
                EXPECT_GT(volume, 0.2f);
                int open = 0;
                for (const auto& [edge, balance] : edges)
                    open += balance != 0;
                EXPECT_EQ(open, 0);
            }
}

TEST_F(MeshTest, EqualShapesShareTheirPoints) {
    // Equal settings lead to the same data pointer, so code that changes the points of one mesh
    // would change the other as well.
    Mesh *a = Make("ball"), *b = Make("ball"), *other = Make("ball", {1, 2, 1});
    EXPECT_EQ(a->data, b->data);
    EXPECT_NE(a->data, other->data);
}

TEST_F(MeshTest, MaterialsBelongToOneObject) {
    Mesh *a = Make("box"), *b = Make("box");
    a->FirstMaterial()->SetLook("Transparent/Diffuse");
    a->FirstMaterial()->colors["_Color"] = {1, 0, 0, 0.3f};
    EXPECT_EQ(b->FirstMaterial()->look, "Diffuse");
    EXPECT_EQ(b->FirstMaterial()->GetColor("_Color"), Color());

    // Neither value was set here, so these are the defaults for names that a material does not
    // hold.
    EXPECT_EQ(b->FirstMaterial()->GetColor("_OutlineColor"), (Color{0, 0, 0, 1}));
    EXPECT_FLOAT_EQ(b->FirstMaterial()->GetNumber("_Outline"), 0.00075f);
    // Nothing is compared after this. The test passes if filling the frame gets over the null
    // slot.
    b->materials = {nullptr, b->materials[0]};  // an empty slot is no fault
    Object::Make("Camera")->Add<Camera>();
    Frame().Fill(640, 360);
}

TEST_F(MeshTest, NormalsFromTriangles) {
    MeshData roof;  // a flat side, and a slope that rises toward +x
    // The two triangles share no points, so no normal is averaged. The slope has the edges (0, 0,
    // 1) and (1, 1, 0), whose cross product is (-1, 1, 0).
    roof.points = {{0, 0, 0}, {0, 0, 1}, {1, 0, 0}, {5, 0, 0}, {5, 0, 1}, {6, 1, 0}};
    roof.triangles = {0, 1, 2, 3, 4, 5};
    roof.ComputeNormals();
    EXPECT_EQ(roof.normals[0], Up);
    EXPECT_EQ(roof.normals[5], (Vector3{-0.70710678f, 0.70710678f, 0}));
}

// Joined models ------------------------------------------------------------------------------------------------------

static Vector3 Center(const MeshData& data, size_t from, size_t count) {
    // The mean of count points starting at from. The range must lie inside points, and count must
    // not be 0, as it is the divisor.
    Vector3 sum;
    for (size_t i = from; i < from + count; ++i)
        sum += data.points[i];
    return sum / static_cast<float>(count);
}

TEST_F(MeshTest, BakedPoseStandsWhereTheModelStands) {
    Object* model = Object::Make("Model");
    Object* arm = Object::Make("Arm", model);
    Object* hand = Object::Make("Hand", arm);
    arm->SetLocalPosition({0, 1, 0});
    hand->SetLocalPosition({1, 0, 0});
    hand->Add<Mesh>();
    Skin* skin = model->Add<Skin>();

    // The pose changes after the skin was made, so Bake has to follow the bones as they stand now.
    // The hand's offset (1, 0, 0) turns to (0, 1, 0), and with the arm's own height of 1 it ends
    // at (0, 2, 0).
    arm->SetLocalEuler({0, 0, 90});  // the arm points up
    model->SetPosition({7, 0, 0});
    model->SetLocalEuler({0, 90, 0});
    auto baked = skin->Bake();
    // The model's own place and turn are left out of the baked points.
    EXPECT_EQ(Center(*baked, 0, baked->points.size()), (Vector3{0, 2, 0}));

    // An object with the model's place and turn puts the baked points back on the hand, at (7, 2,
    // 0).
    Object* copy = Object::Make("Copy");
    copy->SetPosition(model->Position());
    copy->SetRotation(model->Rotation());
    EXPECT_EQ(copy->ToWorldPoint(Center(*baked, 0, baked->points.size())), hand->Position());
}

TEST_F(MeshTest, ModelsOfEqualPartsShareOneMeshAndGoOutTogether) {
    Object::Make("Camera")->Add<Camera>();
    for (int i = 0; i < 60; ++i) {
        // Ten models to a row, x from -5 to 4 and z from 10 to 15, in front of the camera.
        Object* model = MakePuppet({static_cast<float>(i % 10) - 5, -2, 10 + static_cast<float>(i / 10)}, 0, {}, {});
        // One model with a colour of its own must not split the draw call.
        if (i == 7) model->Get<Skin>()->FirstMaterial()->colors["_Color"] = {1, 0, 0, 1};
    }
    Frame frame;
    frame.Fill(1280, 720);
    // ASSERT rather than EXPECT, because SightAt(0) below needs that one step.
    ASSERT_EQ(frame.steps.size(), 1u);
    int models = 0, calls = 0;
    // Steps with an outline stand for the models here: their counts must add up to 60 within a
    // single step.
    for (const WorldList::Step& step : frame.SightAt(0).list.steps)
        if (step.look.outline) {
            models += step.count;
            ++calls;
        }
    EXPECT_EQ(models, 60);
    EXPECT_EQ(calls, 1);
}

TEST_F(MeshTest, CopiesLookLikeTheirOriginalAndGoTheirOwnWay) {
    RegisterEngine();
    Object* model = MakePuppet(Zero, 0, {1, 0, 0, 1}, {});
    model->Get<Skin>()->FirstMaterial()->SetLook("Transparent/Diffuse");
    Object* copy = Copy(model);
    // The points stay shared after copying, while the material is separate, as the change below
    // shows.
    EXPECT_EQ(copy->Get<Skin>()->data, model->Get<Skin>()->data);
    EXPECT_EQ(copy->Get<Skin>()->FirstMaterial()->look, "Transparent/Diffuse");
    copy->Get<Skin>()->FirstMaterial()->SetLook("Diffuse");
    EXPECT_EQ(model->Get<Skin>()->FirstMaterial()->look, "Transparent/Diffuse");
}

TEST_F(MeshTest, AModelsMeshMayGoToAnother) {
    Object* model = Object::Make("Model");
    Object* hand = Object::Make("Hand", model);
    Object::Make("Coat", model)->Add<Mesh>();
    Object* weapon = Object::Make("Weapon", hand);
    Object::Make("Blade", weapon)->Add<Mesh>();
    // The weapon gets its skin before the model does. The model's skin then passes over the blade
    // and takes the coat alone, which makes one bone.
    Skin* blade = weapon->Add<Skin>();
    Skin* whole = model->Add<Skin>();
    ASSERT_TRUE(blade->data);
    EXPECT_EQ(whole->bones.size(), 1u) << "the weapon is a model of its own";

    // This object has no meshes below it, so its skin gets data, materials and bones from outside.
    // The null bone checks that an empty entry does no harm.
    Skin* worn = Object::Make("Worn", hand)->Add<Skin>();
    worn->data = blade->data;
    worn->materials = blade->materials;
    worn->bones = {hand, nullptr};
    hand->SetPosition({3, 0, 0});
    // Bake answers in the skin's own space, so the middle is taken to the world before it is
    // compared with the hand's place.
    EXPECT_EQ(worn->object->ToWorldPoint(Center(*worn->Bake(), 0, worn->data->points.size())), (Vector3{3, 0, 0}));
}

TEST_F(MeshTest, PartsFollowTheWholeModel) {
    Object* model = MakePuppet(Zero, 0, {1, 0, 0, 1}, {});
    Skin* skin = model->Get<Skin>();
    Mesh* coat = model->Find("Coat")->Get<Mesh>();
    // The change is made on the part's material and must arrive at the skin's.
    coat->FirstMaterial()->SetLook("Custom/ChiwooRim");  // code that goes through all renderers of a unit
    EXPECT_EQ(skin->FirstMaterial()->look, "Custom/ChiwooRim");
    EXPECT_EQ(skin->FirstMaterial()->GetColor("_Color"), Color()) << "the parts' colours are part of the mesh";

    // The coat's points come first in the joined mesh, from 0 to points - 1. Once it is hidden,
    // its first and last point must coincide.
    size_t points = coat->data->points.size();
    coat->object->SetVisible(false);
    auto baked = skin->Bake();
    EXPECT_EQ(baked->points[0], baked->points[points - 1]) << "a hidden part shrinks to nothing";
}
