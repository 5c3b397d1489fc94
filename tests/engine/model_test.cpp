/*
 * Loads binary models through the assets and checks the parts that come out of them: a template to
 * clone, animation clips, meshes and a skin that follows its bones. The path alone gives the
 * template, while a colon and a name after it pick one part. The fixture adds the built content
 * folder, from which the tests read real files.
 */
#include "engine/render/model.h"

#include <gtest/gtest.h>

#include "engine/core/template.h"
#include "engine/render/skinned_renderer.h"
#include "support/headless_game.h"
#include "support/paths.h"

namespace Tavro::Engine {
namespace {

class ModelTest : public testing::Test {
protected:
    ModelTest() { Game.Game.Content.AddRoot(BinaryDir() / "content"); }
    HeadlessGame Game;
};

TEST_F(ModelTest, AModelIsATemplateWhoseSkinRestsWhereItWasMade) {
    auto* walker = Game.Game.Assets.Load<Template>("models/walker")->Clone();
    auto* body = walker->GetInChildren<SkinnedRenderer>();
    ASSERT_TRUE(body);
    ASSERT_TRUE(body->SharedMaterial());
    const auto& rest = body->SharedMesh()->Positions.Read();
    const Mesh& pose = body->Pose();
    for (size_t i = 0; i < rest.size(); ++i)
        ASSERT_LT(glm::distance(pose.Positions[i], rest[i]), 1e-5f);

    // Hands follow arms, and what is right in the file is right here.
    SceneObject* arm = walker->FindRecursively("ArmR");
    ASSERT_TRUE(arm);
    EXPECT_GT(arm->Position().x, 0);
    // The pose has to be worked out again from where the bones stand now: raising the arm by 1
    // must lift the top of the mesh by more than 0.2.
    arm->SetLocalPosition(arm->LocalPosition() + Vec3(0, 1, 0));
    EXPECT_GT(body->Pose().CalculateBounds().Max().y, body->SharedMesh()->CalculateBounds().Max().y + 0.2f);
}

TEST_F(ModelTest, IsReadOnceForAllItsPartsAndFreedWithTheLast) {
    auto& assets = Game.Game.Assets;
    auto clip = assets.Load<AnimationClip>("models/walker:Move");
    ASSERT_TRUE(clip);
    // From here on the file is garbage, so the next two loads succeed only if the model read for
    // clip is still in memory, and clip is what holds it.
    Game.Game.Content.Provide("models/walker.glb", "not to be read again");
    EXPECT_TRUE(assets.Load<AnimationClip>("models/walker:Attack"));
    EXPECT_TRUE(assets.Load<Template>("models/walker"));
    clip = nullptr;
    EXPECT_TRUE(assets.FindLoaded<Model>().empty());
}

TEST_F(ModelTest, TrianglesFaceTheWayTheirNormalsPoint) {
    const auto mesh = Game.Game.Assets.Load<Mesh>("models/tree:Body");
    ASSERT_TRUE(mesh);
    const auto& triangles = mesh->Triangles.Read();
    for (size_t i = 0; i < triangles.size(); i += 3) {
        const Vec3 a = mesh->Positions[triangles[i]], b = mesh->Positions[triangles[i + 1]],
                   c = mesh->Positions[triangles[i + 2]];
        // Corners run so that the cross product points to the side of the normal; a triangle wound
        // the other way would give a negative number.
        EXPECT_GT(glm::dot(glm::cross(b - a, c - a), mesh->Normals[triangles[i]]), 0) << "triangle " << i / 3;
    }
}

TEST_F(ModelTest, ABrokenFileIsAnErrorThatNamesIt) {
    auto bytes = Game.Game.Content.ReadBytes("models/tree.glb").value();
    EXPECT_NO_THROW(Model::Read(bytes, "tree"));
    bytes.resize(bytes.size() / 2);
    EXPECT_THROW(Model::Read(bytes, "tree"), ContentError);
    Game.Game.Content.Provide("models/broken.glb", "not a model");
    // Model::Read throws, but a load through the assets turns that into an empty result and one
    // console entry with the path.
    EXPECT_FALSE(Game.Game.Assets.Load<Model>("models/broken"));
    EXPECT_EQ(Game.Take(ConsoleEntryType::Exception, "models/broken"), 1);
}

}  // namespace
}  // namespace Tavro::Engine
