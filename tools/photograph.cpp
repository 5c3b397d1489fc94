// Takes a picture without a window: photograph CONTENT PATH FILE.png [SECONDS] [WIDTHxHEIGHT]
// PATH is a scene ("scenes/gallery"), or templates and models side by side ("models/walker,models/tree"), which
// get a camera and a light.
#include <cstdio>
#include <cstdlib>
#include <exception>

#include "engine/core/game.h"
#include "engine/core/template.h"
#include "engine/picture/camera.h"
#include "engine/picture/gles_backend.h"
#include "engine/picture/light.h"
#include "engine/picture/picture.h"
#include "engine/picture/renderer.h"
#include "foundation/text.h"

using namespace Tavro::Engine;

namespace {

// Negative because the camera is turned by 195 degrees, which puts -X on the right of the picture.
// Three names stand at 0, -1.15 and -2.3, from left to right.
constexpr float Spacing = -1.15f;

/// Steps back from everything that can be seen until it fits.
void PlaceCamera(Game& game) {
    // Starts inside out, so that the first bounds replace both corners.
    Vec3 low(1e9f), high(-1e9f);
    for (Renderer* renderer : game.Scenes.FindAll<Renderer>()) {
        renderer->Block.Set("_SkinColor", Colour(0.122f, 0.655f, 0.627f, 1));
        low = glm::min(low, renderer->WorldBounds().Min());
        high = glm::max(high, renderer->WorldBounds().Max());
    }
    auto* camera = SceneObject::Create("Camera")->AddComponent<Camera>();
    camera->FieldOfView = 25;
    camera->Background = {0.965f, 0.941f, 0.894f, 1};
    camera->Object().SetLocalEuler({18, 195, 0});
    const Vec3 size = high - low;
    // A width counts as the height it needs: at 720x1280, 4 across needs 4 / 0.5625 = 7.1, so the
    // camera stands about 17.8 away. Depth isn't counted.
    const float distance = std::max(size.y, size.x / camera->Aspect()) * 2.5f;
    camera->Object().SetPosition((low + high) * 0.5f - camera->Object().Forward() * distance);
    SceneObject::Create("Light")->AddComponent<Light>()->Object().SetLocalEuler({50, 170, 0});
}

}  // namespace

// Returns 2 for too few arguments, 1 for a failure and 0 once the picture is written.
int main(int count, char** arguments) {
    if (count < 4) {
        std::fprintf(stderr, "photograph CONTENT PATH FILE.png [SECONDS] [WIDTHxHEIGHT]\n");
        return 2;
    }
    try {
        glm::ivec2 size(720, 1280);
        // Numbers that can't be read leave their default: "800" changes the width alone.
        if (count > 5) std::sscanf(arguments[5], "%dx%d", &size.x, &size.y);
        // This clock moves by hand, so slow rendering doesn't change what is seen after a given
        // time. It is declared before the game and so outlives it.
        Tavro::Foundation::ManualClock clock;
        const Tavro::Foundation::ClockScope clockScope(clock);
        Game game;
        game.Console.OnEntry.Add([](const ConsoleEntry& entry) { std::fprintf(stderr, "%s\n", entry.Text.c_str()); });
        game.Content.AddRoot(arguments[1]);
        auto& picture = game.System<Picture>();
        picture.SetBackend(OpenOffscreen(size));

        const std::string path = arguments[2];
        if (game.Scenes.CanLoad(path)) {
            game.Scenes.Load(path);
        } else {
            float place = 0;
            for (const std::string& one : Tavro::Foundation::Split(path, ',')) {
                const auto shown = game.Assets.Load<Template>(one);
                if (!shown) {
                    std::fprintf(stderr, "There is no scene, template or model \"%s\".\n", one.c_str());
                    return 1;
                }
                shown->Clone()->SetPosition({place++ * Spacing, 0, 0});
            }
            // A loaded scene doesn't get this camera and must bring its own. The bounds are
            // measured here, so the clones must stand in place first.
            PlaceCamera(game);
        }
        const double seconds = count > 4 ? std::atof(arguments[4]) : 0.5;
        // The comparison includes the end, so 0 seconds still draw one frame for Capture; a
        // negative time draws none.
        for (double passed = 0; passed <= seconds; passed += 1 / 60.0) {
            clock.AdvanceSeconds(1 / 60.0);
            game.Frame();
        }
        return picture.Capture().WritePng(arguments[3]) ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
