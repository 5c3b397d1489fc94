// Takes a screenshot without a window: screenshot CONTENT PATH FILE.png [SECONDS] [WIDTHxHEIGHT] [LANGUAGE]
// PATH is a scene ("KitGallery"), a template of the interface ("ui/dialog"), or templates and models side by side
// ("models/walker,models/tree"), which get a camera and a light. "models/walker:Attack" shows the course of a clip.
// LANGUAGE is a name or a code ("ja"); without one it is English.
#include <cstdio>
#include <cstdlib>
#include <stdexcept>

#include "app/game_types.h"
#include "engine/animation/clip_binding.h"
#include "engine/canvas/canvas.h"
#include "engine/core/game.h"
#include "engine/core/template.h"
#include "engine/render/camera.h"
#include "engine/render/gles_backend.h"
#include "engine/render/light.h"
#include "engine/render/render_system.h"
#include "engine/render/renderer.h"
#include "engine/text/localisation.h"
#include "foundation/text.h"

using namespace Tavro::Engine;

namespace {

constexpr float Spacing = -1.15f;
constexpr int Moments = 7;

/// Puts a template or model beside those that stand there already; for a clip, its model at several moments.
bool SetUp(Game& game, const std::string& path) {
    auto& assets = game.Assets;
    const auto clip = assets.Load<AnimationClip>(path);
    const auto shown = assets.Load<Template>(clip ? path.substr(0, path.find(':')) : path);
    if (!shown) return false;
    for (int moment = 0; moment < (clip ? Moments : 1); ++moment) {
        const float place = Spacing * static_cast<float>(game.Scenes.Active()->Roots().size());
        SceneObject* object = shown->Clone();
        if (clip) ClipBinding(clip, *object).Apply(clip->Length * static_cast<float>(moment) / (Moments - 1), 1);
        object->SetPosition({place, 0, 0});
    }
    return true;
}

/// Shows a template of the interface, on paper unless it is a screen of its own; false for any other.
bool SetUpInterface(Game& game, const std::string& path) {
    const auto shown = game.Assets.Load<Template>(path);
    if (!shown || !shown->Prototype().Get<Rectangle>()) return false;
    SceneObject* screen = nullptr;
    if (!shown->Prototype().Get<Canvas>()) {
        const auto paper = R"([{"template": "ui/screen", "children": [{"template": "ui/paper"}]}])";
        screen = game.Scenes.Build("Paper", Tavro::Foundation::Json::Parse(paper), "screenshot")->Roots().front().get();
    }
    shown->Clone(screen)->SetActive(true);
    return true;
}

void Speak(const std::string& wanted) {
    auto& texts = Localisation::Current();
    for (const auto& language : texts.Languages()) {
        if (language.Name == wanted || language.Code == wanted) return texts.SetLanguage(language.Name);
    }
    throw std::runtime_error("There is no language \"" + wanted + "\".");
}

/// Steps back from everything that can be seen until it fits.
void PlaceCamera(Game& game) {
    Vec3 low(1e9f), high(-1e9f);
    for (Renderer* renderer : game.Scenes.FindAll<Renderer>()) {
        renderer->Block.Set("_SkinColor", Colour(0.122f, 0.655f, 0.627f, 1));
        low = glm::min(low, renderer->WorldBounds().Min());
        high = glm::max(high, renderer->WorldBounds().Max());
    }
    auto* camera = SceneObject::Create("Camera")->AddComponent<Camera>();
    camera->Orthographic = true;
    camera->OrthographicSize = std::max(high.y - low.y, (high.x - low.x) / camera->Aspect()) * 0.6f;
    camera->Background = {0.965f, 0.941f, 0.894f, 1};
    camera->Object().SetLocalEuler({18, 195, 0});
    camera->Object().SetPosition((low + high) * 0.5f - camera->Object().Forward() * 50.0f);
    SceneObject::Create("Light")->AddComponent<Light>()->Object().SetLocalEuler({50, 170, 0});
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 4) {
        std::fprintf(stderr, "screenshot CONTENT PATH FILE.png [SECONDS] [WIDTHxHEIGHT] [LANGUAGE]\n");
        return 2;
    }
    try {
        glm::ivec2 size(720, 1280);
        if (count > 5) std::sscanf(arguments[5], "%dx%d", &size.x, &size.y);
        Tavro::Foundation::ManualClock clock;
        const Tavro::Foundation::ClockScope clockScope(clock);
        Game game;
        game.Content.AddRoot(arguments[1]);
        Tavro::RegisterGameTypes(game.Types);
        Speak(count > 6 ? arguments[6] : "English");
        auto& render = game.System<RenderSystem>();
        render.SetBackend(std::make_unique<NullBackend>(size));  // only the last frame is drawn
        const auto frame = [&] {
            clock.AdvanceSeconds(1 / 60.0);
            game.Frame();
        };

        const std::string path = arguments[2];
        if (game.Scenes.CanLoad(path)) {
            const auto load = game.Scenes.Load(path);
            while (!load->Done)
                frame();
            if (load->Failed) return 1;  // the console has told why
        } else if (!SetUpInterface(game, path)) {
            for (const std::string& one : Tavro::Foundation::Split(path, ',')) {
                if (!SetUp(game, one)) {
                    std::fprintf(stderr, "There is no scene, template, model or clip \"%s\".\n", one.c_str());
                    return 1;
                }
            }
            PlaceCamera(game);
        }
        const double seconds = count > 4 ? std::atof(arguments[4]) : 0.5;
        for (double passed = 0; passed <= seconds; passed += 1 / 60.0)
            frame();
        render.SetBackend(OpenOffscreen(size));
        frame();
        return render.Capture().WritePng(arguments[3]) ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
