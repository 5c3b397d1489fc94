/*
 * Checks the models of the units in the Monster table: their parts and clips, the timing of their
 * blows, and their look from several sides. Each test clones a bare figure from its template and,
 * where it needs a pose, applies a clip to it by hand at a chosen time, so no animator interferes.
 * The last test also renders the figures and leaves contact sheets.
 */
#include "cast/cast_test.h"
#include "engine/animation/animator.h"
#include "engine/animation/clip_binding.h"
#include "engine/core/template.h"
#include "engine/render/camera.h"
#include "engine/render/gles_backend.h"
#include "engine/render/light.h"
#include "engine/render/mesh.h"
#include "engine/render/render_system.h"
#include "engine/render/skinned_renderer.h"

namespace Tavro::Engine {
namespace {

// Loads figures and clips by the name of their model. Both live under "figures/", with the clip's
// name after a colon.
class CastModels : public CastTest {
protected:
    /// The bare figure, which no machine moves.
    SceneObject& Figure(const std::string& model) {
        // Each call makes a new clone, so a pose or a turn given to one figure does not carry over
        // to the next. The loaded template is dereferenced unchecked, so it must exist.
        return *Game.Game.Assets.Load<Template>("figures/" + model)->Clone();
    }
    Asset<AnimationClip> Clip(const std::string& model, const std::string& name) {
        return Game.Game.Assets.Load<AnimationClip>("figures/" + model + ":" + name);
    }
};

TEST_F(CastModels, EveryUnitHasItsOwnLightModelWithAllClipsAnchorsAndItsSidesColour) {
    // Triangle count and height together stand for a model's shape. Two units that agree in both
    // are taken to share a model.
    std::set<std::pair<size_t, float>> shapes;
    for (const std::string& model : Column("Monster", "ModelId")) {
        SCOPED_TRACE(model);
        ASSERT_TRUE(Game.Game.Content.ReadJson("models/" + model + ".json"));
        ASSERT_TRUE(Game.Game.Assets.Load<Template>("figures/" + model));
        SceneObject& figure = Figure(model);
        for (const char* clip :
             {"Deploy", "Idle", "Move", "Attack", "Attack2", "Skill", "Roar", "Hurt", "Death", "TimeOut"})
            EXPECT_TRUE(Clip(model, clip)) << clip;
        EXPECT_TRUE(figure.FindRecursively("A_Body"));
        EXPECT_TRUE(figure.FindRecursively("A_Muzzle"));

        const Mesh& mesh = *figure.GetInChildren<SkinnedRenderer>()->SharedMesh();
        const float height = mesh.CalculateBounds().Max().y;
        const size_t triangles = mesh.Triangles.Read().size() / 3;
        ASSERT_TRUE(figure.Find("Root/A_Icon"));
        // The icon's anchor has to be above the top of the mesh, so that the icon does not sink
        // into the figure.
        EXPECT_GT(figure.Find("Root/A_Icon")->Position().y, height);
        EXPECT_LE(triangles, 720u);
        EXPECT_TRUE(shapes.emplace(triangles, height).second) << "another unit has the same model";
        // At least one vertex must have an alpha of zero, the mark by which this test knows that
        // the model has parts in its side's colour.
        EXPECT_TRUE(std::ranges::any_of(mesh.Colours.Read(), [](Colour32 colour) { return colour.A == 0; }));
    }
}

TEST_F(CastModels, FiguresAreFurthestForwardWhenTheirBlowsLand) {
    int blows = 0;
    const auto patterns = Rows("AttackPattern");
    for (const auto& unit : Rows("Monster")) {
        for (const auto& [column, name] : {std::pair{"AttackPattern1", "Attack"}, {"AttackPattern2", "Attack2"}}) {
            // A pattern has a row for each level, so both the id and the unit's level must match.
            // A unit without a matching second pattern is skipped.
            const auto pattern = std::ranges::find_if(patterns, [&](const auto& row) {
                return Cell(row, "PatternId") == Cell(unit, column) &&
                       Cell(row, "PatternLv") == Cell(unit, "MonsterLv");
            });
            if (pattern == patterns.end()) continue;
            const std::string model = Cell(unit, "ModelId");
            SceneObject& figure = Figure(model);
            ClipBinding attack(Clip(model, name), figure);
            // Units with a speed of 0 stay put and strike with the head; for the others the whole
            // base moves forward.
            const SceneObject& mover = *figure.FindRecursively(Cell(unit, "MoveSpeed") == "0" ? "Head" : "Base");
            const auto forward = [&](float time) {
                attack.Apply(time, 1);
                return mover.LocalPosition().z;
            };
            for (const auto& cell : pattern->Children) {
                if (!cell.Name.starts_with("AttackTime") || cell.Text.empty()) continue;
                const float time = std::stof(cell.Text);
                // Each call poses the figure anew before it reads the position, so the order of
                // the three calls does not matter. A blow at 0.4 seconds must be further forward
                // than the poses at 0.35 and 0.45.
                EXPECT_GT(forward(time), std::max(forward(time - 0.05f), forward(time + 0.05f)))
                    << model << " at " << time;
                ++blows;
            }
        }
    }
    // Without this the test would pass if the patterns were not found or the columns had other
    // names.
    EXPECT_GT(blows, 60);
}

TEST_F(CastModels, AllAreSeenFromTheFrontFromBehindAndInTheMiddleOfABlow) {
    auto& render = Game.Game.System<RenderSystem>();
    render.SetBackend(OpenOffscreen({400, 480}));
    auto* camera = SceneObject::Create("Camera")->AddComponent<Camera>();
    camera->Orthographic = true;
    camera->OrthographicSize = 1.25f;
    camera->Object().SetLocalEuler({45, 0, 0});
    // The camera backs away from a point at 0.95 height along its own view direction, so the
    // rotation must be set first. Being orthographic, it shows figures at the same size whatever
    // the distance.
    camera->Object().SetPosition(Vec3(0, 0.95f, 0) - camera->Object().Forward() * 20.0f);
    SceneObject::Create("Light")->AddComponent<Light>()->Object().SetLocalEuler({50, 30, 0});

    auto models = Column("Monster", "ModelId");
    // The professions' symbols are figures too. The set drops those that a unit already uses.
    const auto config = Game.Game.Content.ReadJson("HV/Config/GameSystemConfig.json");
    for (const auto& profession : (*config)["ProfessionElements"].Items())
        models.insert(profession["SymbolModel"].AsString());

    const Colour teal(0.12f, 0.65f, 0.63f, 1), coral(0.91f, 0.38f, 0.3f, 1);
    // Moment is a fraction of the clip's length, so 0.42 falls at the same stage of a short clip
    // and a long one. Turn is in degrees about the upright axis.
    const struct {
        const char *Sheet, *Clip;
        float Moment, Turn;
        Colour Side;
    } views[] = {
        {"front", "Idle", 0, 192, coral}, {"back", "Move", 0.2f, 12, teal}, {"blow", "Attack", 0.42f, 115, teal}};
    for (const auto& view : views) {
        // The backdrop is the side's colour with 42 percent white: teal's red of 0.12 becomes 0.12
        // * 0.58 + 0.42, about 0.49.
        camera->Background = glm::mix(view.Side, Colour(1), 0.42f);
        std::vector<Image> pictures;
        for (const std::string& model : models) {
            ASSERT_TRUE(Game.Game.Assets.Load<Template>("figures/" + model)) << model;
            SceneObject& figure = Figure(model);
            const auto clip = Clip(model, view.Clip);
            ClipBinding(clip, figure).Apply(clip->Length * view.Moment, 1);
            figure.SetLocalEuler({0, view.Turn, 0});
            figure.GetInChildren<SkinnedRenderer>()->Block.Set("_SkinColor", view.Side);
            Game.Frame();
            const Image& picture = pictures.emplace_back(render.Capture());
            // The first pixel, in a corner, stands for the backdrop. 5000 of the 192000 pixels
            // must differ from it, or the figure is missing or far too small.
            EXPECT_GT(std::ranges::count_if(picture.Pixels, [&](Colour32 pixel) { return pixel != picture.Pixels[0]; }),
                      5000)
                << model;
            // Figures stay in the scene, so each is switched off after its picture or it would
            // appear in the next.
            figure.SetActive(false);
        }
        LeaveSheet(std::string("models_") + view.Sheet, pictures, {200, 240}, 10);
    }
}

}  // namespace
}  // namespace Tavro::Engine
