/*
 * Gives the media tests a headless game and a sound output that records voices instead of playing
 * them. The constructor registers the component types, so that scene text can name them, and
 * installs an Ear as the output. For each voice the engine starts, Ear appends a Heard to Voices
 * and returns a Note, which writes later changes of volume, pitch and pause into that entry.
 * Entries are not removed when a voice ends, so Voices is the history of the test and Sounding
 * counts what is still on.
 */
#pragma once

#include <gtest/gtest.h>

#include <deque>

#include "art/art_types.h"
#include "assets/assets_types.h"
#include "engine/sound/sound_system.h"
#include "framework/framework.h"
#include "media/media_types.h"
#include "support/headless_game.h"
#include "support/paths.h"

namespace Tavro {

/// A game with the room's types and the shipped content, at 64 frames a second, that remembers what it lets hear.
class MediaTest : public testing::Test {
protected:
    // The defaults are the state before the engine has set anything: silent, paused, at normal
    // pitch.
    struct Heard {
        std::string Path;
        std::shared_ptr<const Engine::SoundClip> Clip;
        float Volume = 0, Pitch = 1;
        bool IsSounding = true, IsPaused = true;
    };

    MediaTest() {
        Game.Game.Content.AddRoot(BinaryDir() / "content");
        Framework::RegisterFrameworkTypes(Game.Game.Types);
        RegisterAssetsTypes(Game.Game.Types);
        RegisterArtTypes(Game.Game.Types);
        RegisterMediaTypes(Game.Game.Types);
        Framework::Framework::Init();
        Engine::SoundSystem::Current().SetOutput(std::make_unique<Ear>(Voices));
    }

    /// A scene from its text; its components have started.
    void Open(std::string_view json) {
        Game.Build(json);
        Game.Frame();
    }
    // For components the test knows to be there. To check that one is missing, use Game.Find and
    // Get instead.
    template <class T>
    T& The(std::string_view name) {
        return *Engine::Ref<T>(Object(name)->template Get<T>());
    }
    void Provide(std::string_view path, std::string text) { Game.Game.Content.Provide(path, std::move(text)); }
    int Warnings(std::string_view text) { return Game.Take(Engine::ConsoleEntryType::Warning, text); }
    int Errors(std::string_view text) { return Game.Take(Engine::ConsoleEntryType::Error, text); }
    int Sounding() const { return static_cast<int>(std::ranges::count(Voices, true, &Heard::IsSounding)); }

    // Declared before Game and so destroyed after it: a Note that dies with the game can still
    // write here. A deque keeps its elements in place as it grows at the end, which the references
    // held by the Notes depend on.
    std::deque<Heard> Voices;
    Engine::HeadlessGame Game;

private:
    Engine::Ref<Engine::SceneObject> Object(std::string_view name) const { return Game.Find(name); }

    struct Ear final : Engine::SoundOutput {
        struct Note final : Voice {
            explicit Note(Heard& to) : To(to) {}
            // The engine ends a voice by destroying it, so this is where it stops counting as
            // sounding.
            ~Note() override { To.IsSounding = false; }
            void SetVolume(float volume) override { To.Volume = volume; }
            void SetPitch(float pitch) override { To.Pitch = pitch; }
            void SetPaused(bool paused) override { To.IsPaused = paused; }
            void SetLooping(bool) override {}
            void SetPlacement(const Engine::SoundPlacement&) override {}
            Heard& To;
        };
        explicit Ear(std::deque<Heard>& voices) : Voices(voices) {}
        std::unique_ptr<Voice> Start(std::shared_ptr<const Engine::SoundClip> clip,
                                     const Engine::SoundEvent& event) override {
            return std::make_unique<Note>(Voices.emplace_back(Heard{event.Path, std::move(clip)}));
        }
        void SetListener(const Engine::SoundPlacement&) override {}
        std::deque<Heard>& Voices;
    };
};

// Returns an AssertionResult rather than a bool so that a failed EXPECT_TRUE prints the actual
// position. A distance equal to the tolerance passes.
inline testing::AssertionResult IsNear(const Engine::Vec3& is, const Engine::Vec3& should, float within = 1e-3f) {
    if (glm::distance(is, should) <= within) return testing::AssertionSuccess();
    return testing::AssertionFailure() << "it is at " << is.x << ", " << is.y << ", " << is.z;
}

}  // namespace Tavro
