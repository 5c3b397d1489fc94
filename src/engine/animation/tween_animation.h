#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/tween.h"
#include "engine/core/scene_event.h"

namespace Tavro::Engine {

/// A tween that is set up in a scene: it moves one value of its object (see ValueName) to an end value and back.
class TweenAnimation : public Component {
public:
    /// The animations of that id: on one object, or everywhere, inactive ones included.
    static std::vector<TweenAnimation*> Find(std::string_view id, const SceneObject* on = nullptr);

    std::string Id;
    ValueName Value;
    /// As it is written in a file. A change counts from the next Rebuild on, like one of all other settings.
    float EndFloat() const { return _end.Numbers.x; }
    void SetEndValue(const Vec4& value) { _end.Numbers = value; }
    /// Moves to where this object stands instead, whatever that is below.
    Ref<SceneObject> EndTarget;
    /// Comes from the end value instead of going there.
    bool IsFrom = false;
    /// The end value is added to where it starts; a rotation about the object's own axes, however often it goes round.
    bool IsRelative = false;
    float Duration = 1;
    float Delay = 0;
    Ease Curve = Ease::QuadOut;
    int Rounds = 1;
    bool BackAndForth = false;
    std::optional<bool> UsesUnscaledTime;  // unless it is said, on the screen's canvases
    /// Plays as soon as its object is there.
    bool AutoPlay = true;
    SceneEvent<> OnComplete;

    bool IsPlaying() const { return _tween && _tween->IsPlaying(); }

    void DoPlay();
    void DoPlayForward();
    void DoPlayBackwards();
    void DoPause();
    void DoTogglePause();
    void DoRewind();
    /// From the start; with the present value as the new start, on request.
    void DoRestart(bool fromHere);
    void DoComplete();
    void DoKill();
    /// Takes the settings, and the present value as the start, anew. What it played stops where it stands.
    void Rebuild();

    static void Describe(Type<TweenAnimation>& type);

private:
    void OnCreate() override;

    /// Built when it is first needed; null when its object lacks the value.
    Tween* Built();

    WrittenNumbers _end;
    TweenHandle _tween;
};

}  // namespace Tavro::Engine
