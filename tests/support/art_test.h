#pragma once

#include <gtest/gtest.h>

#include "art/art_types.h"
#include "engine/render/recording_backend.h"
#include "engine/render/render_system.h"
#include "support/headless_game.h"
#include "support/paths.h"

namespace Tavro::Engine {

/// A game with the art room's types and the shipped content, at 64 frames a second, that records its drawing.
class ArtTest : public testing::Test {
protected:
    ArtTest() {
        Game.Game.Content.AddRoot(BinaryDir() / "content");
        RegisterArtTypes(Game.Game.Types);
        RenderSystem::Current().SetBackend(std::make_unique<RecordingBackend>());
    }

    /// A scene from its text, in the place of the former one. No frame has run in it.
    void Open(const std::string& json) {
        Game.Game.Content.Provide("Scenes/Void.json", "[]");
        Game.Game.Scenes.Load("Void");
        Game.Frame(2);
        _scene = Game.Build(json);
    }
    /// Active or not.
    SceneObject& At(std::string_view name) const {
        for (const auto& root : _scene->Roots()) {
            if (SceneObject* found = root->FindRecursively(name)) return *found;
        }
        return *Ref<SceneObject>(Game.Find(name));
    }
    template <class T>
    T& The(std::string_view name) const {
        return *Ref<T>(At(name).template Get<T>());
    }
    static void Restart(Component& component) {
        component.SetEnabled(false);
        component.SetEnabled(true);
    }
    /// The last frame's draws with that shader.
    static std::vector<RecordingBackend::Call> Drawn(std::string_view shader) {
        auto calls = static_cast<RecordingBackend&>(RenderSystem::Current().Backend()).Calls();
        std::erase_if(calls, [&](const auto& call) { return call.Shader != shader; });
        return calls;
    }
    int Warnings(std::string_view text) { return Game.Take(ConsoleEntryType::Warning, text); }
    int Logged(std::string_view text) { return Game.Take(ConsoleEntryType::Log, text); }

    template <int N>
    static testing::AssertionResult Near(const glm::vec<N, float>& is,
                                         const std::type_identity_t<glm::vec<N, float>>& should, float within = 2e-3f) {
        if (glm::distance(is, should) <= within) return testing::AssertionSuccess();
        auto failure = testing::AssertionFailure() << "it is";
        for (int i = 0; i < N; ++i)
            failure << " " << is[i];
        return failure;
    }

    HeadlessGame Game;

private:
    Scene* _scene = nullptr;
};

}  // namespace Tavro::Engine
