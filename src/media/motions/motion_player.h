#pragma once

#include <vector>

#include "media/motions/curve_players.h"
#include "media/motions/progress_players.h"

namespace Tavro::Framework::MotionSystem {

/// One motion: it places its anchor by a progress player and a curve player, and calls back on the way.
class MotionPlayer : public Engine::Component {
public:
    /// The motion waits for the routine that a callback returns, if it returns one.
    using Callback = std::function<Engine::Routine(MotionPlayer&)>;
    using Callbacks = std::vector<Callback>;

    float Progress = 0;
    // In the frame of its object; rotations are in degrees.
    Engine::Vec3 FromPosition{0}, ToPosition{0}, FromRotation{0}, ToRotation{0}, FromScale{1}, ToScale{1};
    /// What moves; its own object when a file names none.
    Engine::Ref<Engine::SceneObject> MotionAnchor;
    Engine::Ref<BaseCurvePlayer> CurvePlayer;
    Callbacks OnStartCallbacks, OnUpdateCallbacks, OnStopCallbacks;

    float Rate() const { return glm::distance(FromPosition, ToPosition); }
    BaseProgressPlayer* ProgressPlayer() const { return _progressPlayer.Get(); }
    void SetProgressPlayer(BaseProgressPlayer* player);

    void Play() { Ask(&BaseProgressPlayer::Play); }
    /// Pauses, or goes on.
    void Pouse() { Ask(&BaseProgressPlayer::Pouse); }
    void Stop() { Ask(&BaseProgressPlayer::Stop); }
    void ResetPlay() { Ask(&BaseProgressPlayer::ResetPlay); }

    static void Describe(Engine::Type<MotionPlayer>& type);

private:
    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;

    void Ask(void (BaseProgressPlayer::*operation)());
    Engine::Routine CallBack(Callbacks MotionPlayer::*list);

    Engine::Ref<BaseProgressPlayer> _progressPlayer;
};

}  // namespace Tavro::Framework::MotionSystem
