#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/animation_system.h"
#include "engine/animation/clip_binding.h"
#include "engine/core/component.h"
#include "engine/core/type_registry.h"

namespace Tavro::Engine {

/// Plays single clips on its object, for what needs no machine. By itself it plays the default clip whenever its object
/// appears.
class ClipPlayer : public Component, private IAnimated {
public:
    const std::vector<Asset<AnimationClip>>& Clips() const { return _clips; }
    /// The first of its clips; null when it has none.
    Asset<AnimationClip> DefaultClip() const { return _clips.empty() ? nullptr : _clips.front(); }

    float Speed = 1;
    bool Loops = false;

    /// Plays the default clip, or the one of that name, from where its time stands. False when there is none.
    bool Play(std::string_view clip = {});
    /// The clip stays in its pose; its time goes back to the start.
    void Stop();
    bool IsPlaying() const { return _playing != nullptr; }

    /// Where a clip stands, from 0 to 1. A clip that plays to its end goes back to the start.
    float NormalizedTime(std::string_view clip) const;
    void SetNormalizedTime(std::string_view clip, float time);

    static void Describe(Type<ClipPlayer>& type);

private:
    struct Playable {
        ClipBinding Binding;
        double Time = 0;  // in seconds
    };

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDeactivated() override;
    void Animate() override;
    Playable* Find(std::string_view clip) const;

    std::vector<Asset<AnimationClip>> _clips;
    bool _autoPlay = true;
    std::vector<std::unique_ptr<Playable>> _playables;  // beside the clips, once it is created
    Playable* _playing = nullptr;
};

}  // namespace Tavro::Engine
