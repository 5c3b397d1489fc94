/*
 * Checks drawing on two levels. RenderTest uses a back-end that records calls, so order, culling
 * and shader values can be compared without a graphics device, while GlesTest renders offscreen
 * and reads pixels back. In both, a frame has to run before there is anything to look at. The
 * other tests cover what feeds the back-end, such as batches of triangles, the atlas, sprites,
 * combined meshes and the text of shaders, and need no game. Places and sizes are chosen so that
 * the expected results can be worked out by hand.
 */
#include <gtest/gtest.h>

#include "engine/render/camera.h"
#include "engine/render/gles_backend.h"
#include "engine/render/image_effect.h"
#include "engine/render/joined_draws.h"
#include "engine/render/recording_backend.h"
#include "engine/render/render_system.h"
#include "engine/render/renderer.h"
#include "engine/render/skinned_renderer.h"
#include "support/headless_game.h"

namespace Tavro::Engine {
namespace {

// _Color and _Cutoff belong to the material, with the defaults given here, while _Fog is marked
// global and isn't one of the material's values. Two passes make two calls for each draw.
constexpr const char* TestShader = R"(
colour _Color 1 1 1 1
float _Cutoff 0.5
global float _Fog
pass First
vertex
void main() { gl_Position = ToClip(aPosition); }
fragment
void main() { oColour = _Color + vec4(_Fog); }
pass Second
cull Off
vertex
void main() { gl_Position = ToClip(aPosition); }
fragment
void main() { oColour = _Color; }
)";

/// A game with a camera at the origin that looks along +Z, and a back-end that writes down what is drawn.
class RenderTest : public testing::Test {
protected:
    // The render system owns the back-end. Drawn just points to it and would dangle if a test set
    // another one.
    RenderTest() {
        auto backend = std::make_unique<RecordingBackend>();
        Drawn = backend.get();
        Shown().SetBackend(std::move(backend));
        Viewer = SceneObject::Create("Camera")->AddComponent<Camera>();
    }

    RenderSystem& Shown() { return Game.Game.System<RenderSystem>(); }

    /// A quad in front of the camera, with a material named as it is.
    MeshRenderer* Quad(const std::string& name, const Vec3& position, int queue = -1, int order = 0) {
        auto* object = SceneObject::Create(name);
        object->SetPosition(position);
        auto* renderer = object->AddComponent<MeshRenderer>();
        // Each quad has a material of its own, whose name is what identifies it in a recorded
        // call. A queue of -1 leaves the choice to the shader.
        auto material = std::make_shared<Material>(OnePass);
        material->Name = name;
        material->SetQueue(queue);
        renderer->SetSharedMesh(Mesh::Quad());
        renderer->SetSharedMaterial(material);
        renderer->SortingOrder = order;
        return renderer;
    }

    // Runs one frame and joins the material names of its calls, each followed by a space, hence
    // the space at the end of the expected texts.
    std::string DrawnOrder() {
        Game.Frame();
        std::string names;
        for (const auto& call : Drawn->Calls())
            names += call.Material + " ";
        return names;
    }

    HeadlessGame Game;
    RecordingBackend* Drawn;
    Camera* Viewer;
    Asset<Shader> OnePass = Shader::Parse("one", "colour _Color 1 1 1 1\npass\nvertex\nv\nfragment\nf\n");
};

// Order counts before distance within a queue: solidLast is nearest but has order 5, and
// glassOnTop is farthest but has order 1. Near to far lets the depth test reject hidden solid
// pixels early, while see-through things must go far to near, as each blends over what is already
// behind it.
TEST_F(RenderTest, DrawsByQueueThenOrderThenSolidNearToFarAndSeeThroughFarToNear) {
    Quad("glassNear", {0, 0, 2}, Shader::Transparent);
    Quad("glassFar", {0, 0, 9}, Shader::Transparent);
    Quad("glassOnTop", {0, 0, 20}, Shader::Transparent, 1);
    Quad("solidFar", {0, 0, 8});
    Quad("solidNear", {0, 0, 3});
    Quad("solidLast", {0, 0, 1}, -1, 5);
    Quad("ground", {0, 0, 5}, Shader::Opaque - 10);
    EXPECT_EQ(DrawnOrder(), "ground solidNear solidFar solidLast glassFar glassNear glassOnTop ");
}

TEST_F(RenderTest, DrawsOnlyWhatIsEnabledInViewAndOnALayerOfTheCamera) {
    Quad("seen", {0, 0, 5});
    Quad("behind", {0, 0, -5});
    Quad("farLeft", {-50, 0, 5});
    Quad("switchedOff", {0, 0, 5})->SetEnabled(false);
    Quad("otherLayer", {0, 0, 5})->Object().SetLayer(3);
    Viewer->CullingMask = ~(1u << 3);
    EXPECT_EQ(DrawnOrder(), "seen ");
}

TEST_F(RenderTest, FindsValuesInBlockThenMaterialThenDefaultsThenGlobals) {
    auto* renderer = Quad("quad", {0, 0, 5});
    auto shader = Shader::Parse("test", TestShader);
    renderer->SetSharedMaterial(std::make_shared<Material>(shader));
    Shown().Globals.Set("_Color", Vec4(0.1f));  // declared by the shader, so this never counts
    Shown().Globals.Set("_Fog", 0.25f);

    // Each use runs a frame and reads the first recorded pass, so it gives the value in force
    // after the last change: 1 by default, then 0.5 from the material, then 0.75 from the block.
    const auto colour = [&] {
        Game.Frame();
        return Drawn->Calls().at(0).Values.Get<Vec4>("_Color");
    };
    EXPECT_EQ(colour(), Vec4(1));
    renderer->SharedMaterial()->Set("_Color", Vec4(0.5f));
    EXPECT_EQ(colour(), Vec4(0.5f));
    renderer->Block.Set("_Color", Vec4(0.75f));
    EXPECT_EQ(colour(), Vec4(0.75f));

    EXPECT_EQ(Drawn->Calls().size(), 2u) << "one call for each pass";
    EXPECT_TRUE(renderer->SharedMaterial()->Has("_Cutoff"));
    EXPECT_FALSE(renderer->SharedMaterial()->Has("_Fog"));
}

TEST_F(RenderTest, ARendererWithAMaterialOfItsOwnLeavesTheSharedOneAlone) {
    auto* first = Quad("first", {0, 0, 5});
    auto* second = Quad("second", {0, 0, 5});
    // Taken before OwnMaterial, since afterwards SharedMaterial of first gives its private copy
    // and no longer the common one.
    const auto shared = first->SharedMaterial();
    second->SetSharedMaterial(shared);
    first->OwnMaterial()->Set("_Color", Vec4(0.5f));
    EXPECT_EQ(first->OwnMaterial(), first->SharedMaterial().get()) << "the copy is made once";
    EXPECT_EQ(second->SharedMaterial()->Get<Vec4>("_Color"), Vec4(1));
    EXPECT_EQ(shared->Get<Vec4>("_Color"), Vec4(1));
}

TEST_F(RenderTest, AMeshDrawnForOneFrameKeepsTheValuesItWasGiven) {
    ShaderValues block;
    block.Set("_Color", Vec4(0.5f));
    Shown().DrawMesh(Mesh::Quad(), Mat4(1), std::make_shared<Material>(OnePass), 0, nullptr, 0, &block);
    // Changed between the request and the frame: the recorded 0.5 shows that the values were
    // copied at the call. The empty second frame shows that a request lasts for one frame.
    block.Set("_Color", Vec4(0));
    Game.Frame();
    ASSERT_EQ(Drawn->Calls().size(), 1u);
    EXPECT_EQ(Drawn->Calls()[0].Values.Get<Vec4>("_Color"), Vec4(0.5f));
    Game.Frame();
    EXPECT_TRUE(Drawn->Calls().empty());
}

TEST_F(RenderTest, PointsOfTheWorldAndOfTheScreenLeadToEachOther) {
    Viewer->Object().SetPosition({1, 2, -3});
    Viewer->Object().SetLocalEuler({10, -20, 0});
    const Vec3 world(0.5f, 1, 8);
    for (const bool orthographic : {false, true}) {
        Viewer->Orthographic = orthographic;
        const Vec3 screen = Viewer->WorldToScreen(world);
        EXPECT_LT(glm::distance(Viewer->ScreenToWorld(screen), world), 1e-3f);
        const Ray ray = Viewer->ScreenRay(Vec2(screen));
        // Projects the point onto the ray. The result fits At only if the direction has length 1,
        // so the check covers that too.
        const float along = glm::dot(world - ray.Origin, ray.Direction);
        EXPECT_LT(glm::distance(ray.At(along), world), 1e-3f);
    }
    Viewer->Object().SetPosition({0, 0, 0});
    Viewer->Object().SetLocalEuler({0, 0, 0});
    EXPECT_GT(Viewer->WorldToScreen({1, 0, 5}).x, 360) << "+X is to the right";
    EXPECT_GT(Viewer->WorldToScreen({0, 1, 5}).y, 640) << "+Y is up";
}

TEST(TriangleBatch, CutsWhatIsAddedToItsClipWithTextureAndColour) {
    TriangleBatch batch;
    batch.SetClip(Rect{0, 0, 10, 10});
    batch.AddQuad({20, 0, 5, 5}, {0, 0, 1, 1}, {255, 255, 255});
    EXPECT_TRUE(batch.IsEmpty());

    // Reaches from 5 to 15 and is cut at 10. The texture must be cut with it, not squeezed: at x =
    // 10, u is (10 - 5) / 10 = 0.5.
    batch.AddQuad({5, 0, 10, 10}, {0, 0, 1, 1}, {255, 255, 255});
    const Bounds bounds = batch.Mesh().CalculateBounds();
    EXPECT_EQ(bounds.Min(), Vec3(5, 0, 0));
    EXPECT_EQ(bounds.Max(), Vec3(10, 10, 0));
    for (size_t i = 0; i < batch.Mesh().Uv.Count(); ++i)
        EXPECT_NEAR(batch.Mesh().Uv[i].x, (batch.Mesh().Positions[i].x - 5) / 10, 1e-5f);
}

TEST(TriangleBatch, KeepsNeighboursOfOneTextureInOneRange) {
    const auto texture = std::make_shared<Texture>(Image(1, 1));
    TriangleBatch batch, other;
    for (const auto& shown : {texture, texture, Texture::White()}) {
        batch.SetTexture(shown);
        batch.AddQuad({0, 0, 1, 1}, {0, 0, 1, 1}, {255, 255, 255});
    }
    other.SetTexture(Texture::White());
    other.AddQuad({0, 0, 1, 1}, {0, 0, 1, 1}, {255, 255, 255});
    batch.Append(other, Mat4(1));
    // A quad has six indices, so each range holds two: the first two share a texture, and the
    // white one is joined by the white quad from other.
    ASSERT_EQ(batch.Ranges().size(), 2u);
    EXPECT_EQ(batch.Ranges()[0].Count, 12u);
    EXPECT_EQ(batch.Ranges()[1].Count, 12u);
}

TEST(TriangleBatch, JoinsTheDrawsOfOneTextureUnlessSomethingCoversThem) {
    const auto frame = std::make_shared<Texture>(Image(1, 1)), label = std::make_shared<Texture>(Image(1, 1));
    // Left edges of framed labels, in the order in which they are drawn.
    const auto draws = [&](std::vector<float> places) {
        TriangleBatch batch;
        for (const float x : places) {
            for (const auto& texture : {frame, label}) {
                batch.SetTexture(texture);
                // The left edge also goes into u, so that a quad can still be recognised by its
                // first corner after it has moved to another range.
                batch.AddQuad({x, 0, 2, 2}, {x, 0, 1, 1}, {255, 255, 255});
            }
        }
        JoinDraws(batch);
        std::string order;
        for (const auto& range : batch.Ranges()) {
            order += range.Texture == frame ? "f" : "l";
            for (uint32_t i = range.First; i < range.First + range.Count; i += 6)
                order += std::to_string(static_cast<int>(batch.Mesh().Uv[batch.Mesh().Triangles[i]].x));
        }
        return order;
    };
    EXPECT_EQ(draws({0, 3, 6, 9}), "f0369l0369");
    // The frame at 5 covers 5 to 7 and overlaps the label at 4, which covers 4 to 6. It has to
    // stay after that label, so a second pair of ranges begins there.
    EXPECT_EQ(draws({0, 4, 5, 9}), "f04l04f59l59") << "the third covers the second's label";
}

TEST(TextureAtlas, GivesEachPictureRoomOfItsOwn) {
    TextureAtlas atlas(64);
    std::vector<std::pair<Sprite, Colour32>> added;
    for (uint8_t i = 0; i < 40; ++i) {
        const Colour32 colour(i, static_cast<uint8_t>(255 - i), 7);
        // The sprites are kept, since the room of one that nobody holds may be given to a later
        // picture.
        added.emplace_back(atlas.Add(Image(5 + i % 7, 3 + i % 11, colour)), colour);
    }
    for (const auto& [sprite, colour] : added) {
        const auto& page = sprite.Texture->Image();
        const int left = static_cast<int>(sprite.Uv.X * 64 + 0.5f), bottom = static_cast<int>(sprite.Uv.Y * 64 + 0.5f);
        // Runs from -1 up to and including the size, which takes in one pixel on each side. Smooth
        // filtering can read there, and a neighbour's colour would bleed in.
        for (int y = -1; y <= static_cast<int>(sprite.Size.y); ++y) {
            for (int x = -1; x <= static_cast<int>(sprite.Size.x); ++x)
                EXPECT_EQ(page.At(left + x, bottom + y), colour) << "its edge is repeated around it";
        }
    }
    EXPECT_GT(atlas.Pages().size(), 1u);
    EXPECT_EQ(atlas.Add(Image(100, 10)).Texture->Width(), 100) << "too large for a page";
}

TEST(TextureAtlas, TakesBackTheRoomOfWhatNobodyHolds) {
    TextureAtlas atlas(64);
    const Sprite lasting = atlas.Add(Image(8, 8, {1, 2, 3}));
    for (int round = 0; round < 20; ++round) {
        // Goes at the end of each round and frees the room of its sprites. If that weren't taken
        // back, the first page would fill up and the next front() would land on another one.
        std::vector<Sprite> passing;
        for (int i = 0; i < 30; ++i)
            passing.push_back(atlas.Add(Image(6 + round, 6 + i % 9)));
        EXPECT_GT(atlas.Pages().size(), round > 3 ? 1u : 0u);
        EXPECT_EQ(passing.front().Texture, lasting.Texture) << "the first page has room again";
    }
    EXPECT_EQ(atlas.Pages().size(), 1u);
    EXPECT_TRUE(atlas.Holds(lasting));
    EXPECT_EQ(lasting.Texture->Image().At(8, 8), Colour32(1, 2, 3));
}

TEST(Sprite, IsDrawnWithASmallerCopyWhereItIsShownSmall) {
    Image stripes(64, 32);
    for (int i = 0; i < 64 * 32; ++i)
        stripes.Pixels[static_cast<size_t>(i)] = i % 2 ? Colour32(200, 100, 0) : Colour32(0, 0, 255, 0);
    const Sprite sprite = Sprite::Of(stripes);
    EXPECT_EQ(sprite.At(1).Uv, sprite.Uv);
    EXPECT_EQ(sprite.KnownAt(0.25f).Uv, sprite.Uv) << "none was made yet";

    // At makes the smaller copy, while KnownAt just looks for one, so the same question gets
    // different answers before and after this line.
    const auto small = sprite.At(0.25f);
    EXPECT_EQ(sprite.KnownAt(0.25f).Uv, small.Uv);
    EXPECT_EQ(sprite.KnownAt(0.29f).Uv, small.Uv) << "a step more is no reason to draw it whole";
    EXPECT_EQ(sprite.KnownAt(0.5f).Uv, sprite.Uv) << "that would be too small";
    const Image& page = small.Texture->Image();
    const int left = static_cast<int>(std::lround(small.Uv.X * static_cast<float>(page.Width))),
              bottom = static_cast<int>(std::lround(small.Uv.Y * static_cast<float>(page.Height)));
    EXPECT_EQ(std::lround(small.Uv.Width * static_cast<float>(page.Width)), 16);
    // Each of the 16 columns stands for 4 of the 64, half of them clear: the alpha of 255 / 2
    // rounds to 128, while the colour is weighted by alpha and stays pure orange.
    for (int x = 0; x < 16; ++x)
        EXPECT_EQ(page.At(left + x, bottom + 7), Colour32(200, 100, 0, 128)) << "what is clear lends no colour";
}

TEST(Mesh, CombinesMovedCopiesInOrderAndFillsUpWhatOneLacks) {
    Mesh coloured = *Mesh::Quad();
    coloured.Colours = std::vector<Colour32>(4, {1, 2, 3});
    Mat4 moved(1);
    moved[3] = Vec4(10, 0, 0, 1);
    // Three quads of 4 corners each. The middle one alone has colours, so the others get white.
    // Its indices are shifted by the 4 corners before it, so entry 6, its first, is 4.
    const Mesh::Placed parts[] = {{Mesh::Quad().get()}, {&coloured, moved}, {Mesh::Quad().get()}};
    const auto combined = Mesh::Combine(parts);
    EXPECT_EQ(combined->Positions.Count(), 12u);
    EXPECT_EQ(combined->Positions[4], coloured.Positions[0] + Vec3(10, 0, 0));
    ASSERT_EQ(combined->Colours.Count(), 12u);
    EXPECT_EQ(combined->Colours[3], Colour32(255, 255, 255));
    EXPECT_EQ(combined->Colours[4], Colour32(1, 2, 3));
    EXPECT_EQ(combined->Colours[11], Colour32(255, 255, 255));
    EXPECT_EQ(combined->Triangles[6], 4u);
}

/// Keeps what a renderer shows to a camera.
struct KeptDrawing final : DrawList {
    explicit KeptDrawing(const Camera& viewer) : Seer(viewer) {}
    const Camera& Viewer() const override { return Seer; }
    // The mesh is copied, so it can be read after Draw has returned. The matrix is dropped, so
    // positions stay as they were handed over, and a further Add replaces what was kept.
    void Add(const Mesh& mesh, const Mat4&) override { Shown = mesh; }
    void Add(const TriangleBatch& batch, const Mat4&) override { Shown = batch.Mesh(); }
    const Camera& Seer;
    Mesh Shown;
};

TEST_F(RenderTest, ALineIsAsWideAsItSaysFromWhereverItIsSeen) {
    auto* line = SceneObject::Create("Line")->AddComponent<LineRenderer>();
    line->Points = {{-1, 0, 10}, {1, 0, 10}, {3, 0, 10}};
    // The width grows evenly from 0.5 to 1.5, so it is 1 at the middle point. The line is 4 long,
    // and 2 repeats for each unit make u = 8 at its end.
    line->StartWidth = 0.5f;
    line->EndWidth = 1.5f;
    line->TextureRepeat = 2;
    for (const Vec3& from : {Vec3(0, 0, 0), Vec3(0, 20, 10)}) {
        Viewer->Object().SetPosition(from);
        KeptDrawing drawing(*Viewer);
        line->Draw(drawing);
        const Mesh& band = drawing.Shown;
        ASSERT_EQ(band.Positions.Count(), 6u);
        EXPECT_NEAR(glm::distance(band.Positions[0], band.Positions[1]), 0.5f, 1e-5f);
        EXPECT_NEAR(glm::distance(band.Positions[2], band.Positions[3]), 1, 1e-5f);
        EXPECT_NEAR(glm::distance(band.Positions[4], band.Positions[5]), 1.5f, 1e-5f);
        // Each point has two corners, one on either side. The line between them must be square to
        // the direction of the viewer, or the band would look narrower than its width.
        const Vec3 across = glm::normalize(band.Positions[1] - band.Positions[0]);
        EXPECT_NEAR(glm::dot(across, glm::normalize(from - line->Points[0])), 0, 1e-5f) << "flat to the viewer";
        EXPECT_FLOAT_EQ(band.Uv[4].x, 8);
    }
}

TEST_F(RenderTest, ASkinFollowsItsBonesByWeight) {
    auto* root = SceneObject::Create("Root");
    auto* arm = SceneObject::Create("Arm", root);
    auto skin = std::make_shared<Skin>();
    // Bones come first, then weights: the first corner follows root, the second follows arm and
    // the third follows both by half.
    skin->Influences = {{{0}, {1}}, {{1}, {1}}, {{0, 1}, {0.5f, 0.5f}}};
    skin->BindPoses = {Mat4(1), Mat4(1)};
    auto mesh = std::make_shared<Mesh>();
    mesh->Positions = {{0, 0, 0}, {1, 0, 0}, {2, 0, 0}};
    mesh->Triangles = {0, 1, 2};
    mesh->Skin = skin;
    auto* renderer = root->AddComponent<SkinnedRenderer>();
    renderer->SetSharedMesh(mesh);
    renderer->SetBones({root, arm});

    arm->SetLocalPosition({0, 4, 0});
    root->SetPosition({100, 0, 0});  // moves everything alike, so it doesn't show in the object's own space
    root->SetLocalScale({1, 2, 1});
    // The pose is in the object's own space, so the scale of root doesn't show, and arm lifts its
    // corner by 4. Baking applies the scale: 4 x 2 = 8, and the corner that follows arm by half
    // gets 4.
    EXPECT_EQ(renderer->Pose().Positions[1], Vec3(1, 4, 0));
    Mesh baked;
    renderer->Bake(baked);
    EXPECT_EQ(baked.Positions[0], Vec3(0, 0, 0));
    EXPECT_EQ(baked.Positions[1], Vec3(1, 8, 0)) << "with the scale of the object";
    EXPECT_EQ(baked.Positions[2], Vec3(2, 4, 0));

    arm->DestroyNow();
    EXPECT_EQ(renderer->Pose().Positions[1], Vec3(1, 0, 0)) << "a bone that is gone leaves its part at rest";
    EXPECT_EQ(baked.Positions[1], Vec3(1, 8, 0)) << "what was baked stays";
}

TEST(Shader, SaysWhereItsTextIsWrong) {
    const std::pair<const char*, const char*> cases[] = {
        {"colour _Color 1 1\npass\n", "line 1: _Color needs 4 numbers"},
        {"queue Sometimes\n", "line 1: no queue is called \"Sometimes\""},
        {"pass\nblend Maybe\n", "line 2: \"Maybe\" is none of the names"},
        {"pass A\nvertex\nx\n", "pass \"A\" lacks a stage"},
    };
    for (const auto& [text, problem] : cases) {
        try {
            // Has to throw; if it returns, the failure is noted and the next case still runs. The
            // message may say more than the expected part, so that part is searched for in it.
            Shader::Parse("test", text);
            ADD_FAILURE() << text;
        } catch (const std::runtime_error& error) {
            EXPECT_NE(std::string(error.what()).find(problem), std::string::npos) << error.what();
        }
    }
}

/// Draws for real, without a window.
class GlesTest : public testing::Test {
protected:
    // A camera that sees 2 units up and down spreads 4 units over 128 pixels: 32 to a unit, with x
    // from -1 to 1. A quad at 0.5, 1.5 thus fills x from 32 to 64 and y from 96 to 128, counted
    // from the lower left.
    GlesTest() { Shown().SetBackend(OpenOffscreen({64, 128})); }

    RenderSystem& Shown() { return Game.Game.System<RenderSystem>(); }

    /// Sees two units up and down from where it stands.
    Camera* AddCamera(const Vec3& position, const Colour& background) {
        auto* camera = SceneObject::Create("Camera")->AddComponent<Camera>();
        camera->Object().SetPosition(position);
        camera->Orthographic = true;
        camera->OrthographicSize = 2;
        camera->Background = background;
        return camera;
    }

    MeshRenderer* AddQuad(const Vec3& position, const Asset<Texture>& texture) {
        auto* object = SceneObject::Create("Quad");
        object->SetPosition(position);
        auto* renderer = object->AddComponent<MeshRenderer>();
        renderer->SetSharedMesh(Mesh::Quad());
        renderer->SetSharedMaterial(std::make_shared<Material>(Textured));
        renderer->OwnMaterial()->Set("_MainTex", texture);
        return renderer;
    }

    HeadlessGame Game;
    Asset<Shader> Textured = Shader::Parse("test", R"(
        texture _MainTex white
        pass
        vertex
            out vec2 vUv;
            void main() { gl_Position = ToClip(aPosition); vUv = aUv; }
        fragment
            in vec2 vUv;
            void main() { oColour = texture(_MainTex, vUv); }
)");
    const Colour32 Red{255, 0, 0}, Green{0, 255, 0}, Blue{0, 0, 255};
};

TEST_F(GlesTest, ShowsFacesThatGoClockwiseWhereTheCameraSeesThem) {
    AddCamera({0, 0, 0}, {0, 0, 1, 1});
    Image image(1, 2, Red);
    image.At(0, 1) = Green;  // above the red
    auto texture = std::make_shared<Texture>(image);
    // The texture is just two pixels high, and smoothing would mix red with green at the points
    // read below.
    texture->Filter = TextureFilter::Nearest;
    AddQuad({0.5f, 1.5f, 5}, texture);
    AddQuad({-0.5f, -1.5f, 5}, texture)->Object().SetLocalEuler({0, 180, 0});  // shows its back
    Game.Frame();

    const Image seen = Shown().Capture();
    ASSERT_EQ(seen.Width, 64);
    EXPECT_EQ(seen.At(48, 120), Green);
    EXPECT_EQ(seen.At(48, 104), Red);
    // This point lies within the second quad, so the background here means that its back was left
    // out.
    EXPECT_EQ(seen.At(16, 8), Blue);
    EXPECT_EQ(seen.At(16, 120), Blue);
}

TEST_F(GlesTest, AShaderSeesEachOfItsTexturesAsItIsNow) {
    AddCamera({0, 0, 0}, {0, 0, 1, 1});
    const auto shader = Shader::Parse("two", R"(
        texture _MainTex white
        texture _GlowTex white
        pass
        vertex
            void main() { gl_Position = ToClip(aPosition); }
        fragment
            void main() {
                vec2 middle = vec2(0.5);
                oColour = vec4(texture(_MainTex, middle).r, texture(_GlowTex, middle).gb, 1.0);
            }
)");
    const auto main = std::make_shared<Texture>(Image(1, 1, Red)), glow = std::make_shared<Texture>(Image(1, 1, Green));
    auto* quad = AddQuad({0.5f, 1.5f, 5}, main);
    quad->OwnMaterial()->SetShader(shader);
    quad->OwnMaterial()->Set("_GlowTex", glow);
    const auto seen = [&] {
        Game.Frame();
        return Shown().Capture().At(48, 112);
    };
    // Red is read from one texture, green and blue from the other, so the shader shows yellow here
    // and a mix-up of the two would give another colour.
    EXPECT_EQ(seen(), Colour32(255, 255, 0));
    // Paste changes a texture that has been drawn already, so the new pixels must reach the
    // graphics side: main loses its red, and 0, 255, 0 is left.
    main->Paste(Image(1, 1, Blue), 0, 0);
    EXPECT_EQ(seen(), Colour32(0, 255, 0));
    glow->Paste(Image(1, 1, Blue), 0, 0);
    EXPECT_EQ(seen(), Colour32(0, 0, 255));
}

TEST_F(GlesTest, CamerasLeaveOutWhatOverlaysHideAndShowTheRestAsBefore) {
    struct Mirror : ImageEffect {
        int Rows = 0;
        void OnRenderImage(const Asset<Texture>& source, const DrawTarget&) override { Rows = source->Height(); }
    };
    auto* camera = AddCamera({0, 0, 0}, {0, 0, 1, 1});
    // Perspective and a turned quad make the picture depend on the whole projection, so any shift
    // or stretch caused by leaving out rows would show.
    camera->Orthographic = false;
    AddQuad({0.3f, 0.4f, 5}, std::make_shared<Texture>(Image(1, 1, Red)))->Object().SetLocalEuler({0, 30, 0});
    AddQuad({0, -1.6f, 5}, std::make_shared<Texture>(Image(1, 1, Green)));
    const auto drawn = [&] {
        // Each picture gets a new back-end, so that nothing from an earlier frame can remain in
        // it.
        Shown().SetBackend(OpenOffscreen({64, 128}));
        Game.Frame();
        return Shown().Capture();
    };
    const Image whole = drawn();
    Game.Build(R"([{"name": "Overlay", "Canvas": {}, "children": [
        {"name": "Apron", "anchor": "fillBottom", "height": 40, "OpaqueArea": {}},
        {"name": "Curtain", "anchor": "fillTop", "height": 20, "OpaqueArea": {}},
        {"name": "Badge", "anchor": "centre", "size": 30, "OpaqueArea": {}}
    ]}])");
    const Image open = drawn();
    const auto row = [](const Image& image, int y) { return std::vector(&image.At(0, y), &image.At(0, y) + 64); };
    for (int y = 0; y < 128; ++y) {
        // Of 128 rows the apron hides the lower 40 and the curtain the upper 20, from 108 on. The
        // badge is narrower than the screen, so the rows it touches must still be drawn.
        const bool isOpen = y >= 40 && y < 108;
        EXPECT_EQ(row(open, y), isOpen ? row(whole, y) : std::vector<Colour32>(64, open.At(0, 0))) << y;
    }
    EXPECT_NE(row(open, 30), row(whole, 30)) << "the green one is hidden";
    const auto* mirror = camera->Object().AddComponent<Mirror>();
    drawn();
    EXPECT_EQ(mirror->Rows, 128) << "it may show any part elsewhere";
}

TEST_F(GlesTest, CamerasDrawInOrderIntoTargetsAndPartsOfTheScreen) {
    auto* whole = AddCamera({0, 0, 0}, {0, 0, 1, 1});
    // The cameras stand 100 apart and see 2 units up and down, so none sees what is put before
    // another.
    auto* corner = AddCamera({0, 100, 0}, {1, 0, 0, 1});
    corner->Depth = 1;
    // Half the width and a quarter of the height make 32 by 32 pixels at the lower left: 10, 10
    // lies inside, while 40, 10 and 10, 40 lie outside.
    corner->Viewport = {0, 0, 0.5f, 0.25f};
    auto* painter = AddCamera({0, 200, 0}, {0, 1, 0, 1});
    // The lowest depth draws first, so the target is filled before whole shows it on the quad in
    // the same frame.
    painter->Depth = -1;
    painter->Target = Texture::Target(16, 16);
    AddQuad({0.5f, 1.5f, 5}, painter->Target);
    Game.Frame();

    const Image seen = Shown().Capture();
    EXPECT_EQ(seen.At(48, 120), Green) << "the target, on a quad";
    EXPECT_EQ(seen.At(10, 10), Red) << "the corner, over the whole";
    EXPECT_EQ(seen.At(40, 10), Blue);
    EXPECT_EQ(seen.At(10, 40), Blue);
    EXPECT_EQ(Shown().Backend().Read(painter->Target.get()).At(3, 3), Green);
    EXPECT_EQ(Shown().MainCamera(), whole);
}

}  // namespace
}  // namespace Tavro::Engine
