#pragma once

#include "art/art_types.h"
#include "engine/render/camera.h"
#include "engine/render/image_effect.h"
#include "engine/render/recording_backend.h"
#include "engine/render/render_system.h"
#include "support/headless_game.h"
#include "support/paths.h"

namespace Tavro::TechArt {

/// A game with the real content and the art's types, whose drawing is written down.
class LookTest : public testing::Test {
protected:
    LookTest() {
        Game.Game.Content.AddRoot(BinaryDir() / "content");
        RegisterArtTypes(Game.Game.Types);
        auto backend = std::make_unique<Engine::RecordingBackend>();
        Recording = backend.get();
        Render().SetBackend(std::move(backend));
    }

    static Engine::RenderSystem& Render() { return Engine::RenderSystem::Current(); }
    static Engine::Vec4 Global(const char* name) { return Render().Globals.Get<Engine::Vec4>(name); }
    static Engine::Camera& Eye() { return *Render().MainCamera(); }

    /// A camera at the origin with these further components, and these further objects; one frame is run.
    void Stage(const std::string& onCamera, const std::string& objects = "") {
        Game.Build(R"([{"name": "Eye", "tag": "MainCamera", "Camera": {"far": 100})" +
                   (onCamera.empty() ? "" : "," + onCamera) + "}" + (objects.empty() ? "" : "," + objects) + "]");
        Game.Frame();
    }
    /// The same with a scene's manager that has these fields, at a quality level.
    void ManagedStage(int level, const std::string& fields = "", const std::string& objects = "") {
        Render().QualityLevel = level;
        Stage("", R"({"name": "Look", "ArtSceneManager": {)" + fields + "}}" + (objects.empty() ? "" : "," + objects));
    }
    /// An object with these members, added to what runs.
    Engine::SceneObject& Add(const std::string& members) {
        const std::string name = "Added" + std::to_string(++_added);
        Game.Build(R"([{"name": ")" + name + "\"," + members + "}]", name);
        return *Game.Find(name);
    }
    template <class T>
    T& The() {
        T* found = Game.Game.Scenes.FindFirst<T>(true);
        if (!found) throw std::logic_error("There is no " + Foundation::ShortTypeName<T>());
        return *found;
    }

    /// A value as each of the last frame's draws of that pass saw it.
    template <class T = Engine::Vec4>
    std::vector<T> Seen(const std::string& shader, size_t pass, const char* value) const {
        std::vector<T> seen;
        for (const auto& call : Recording->Calls()) {
            if (call.Shader == "Hidden/PostEffect/" + shader && call.Pass == pass)
                seen.push_back(call.Values.Get<T>(value));
        }
        return seen;
    }

    Engine::HeadlessGame Game;
    Engine::RecordingBackend* Recording;

private:
    int _added = 0;
};

inline testing::AssertionResult IsNear(const Engine::Vec4& value, const Engine::Vec4& expected, float share = 1e-4f) {
    if (glm::all(glm::lessThanEqual(glm::abs(value - expected), glm::abs(expected) * share + 1e-6f)))
        return testing::AssertionSuccess();
    return testing::AssertionFailure() << value.x << ", " << value.y << ", " << value.z << ", " << value.w;
}

}  // namespace Tavro::TechArt
