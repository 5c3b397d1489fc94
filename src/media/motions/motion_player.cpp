#include "media/motions/motion_player.h"

#include "media/motions/motion_factory.h"

namespace Tavro::Framework::MotionSystem {

void MotionPlayer::Describe(Engine::Type<MotionPlayer>& type) {
    type.Fields(TAVRO_MEMBERS(MotionPlayer, Progress));
    type.Field("_motionAnchor", &MotionPlayer::MotionAnchor);
    type.Fields(TAVRO_MEMBERS(MotionPlayer, FromPosition, ToPosition, FromRotation, ToRotation, FromScale, ToScale));
    type.Operation("Play", &MotionPlayer::Play).Operation("Pouse", &MotionPlayer::Pouse);
    type.Operation("Stop", &MotionPlayer::Stop).Operation("ResetPlay", &MotionPlayer::ResetPlay);
}

void MotionPlayer::OnCreate() {
    if (!MotionAnchor) MotionAnchor = &Object();
    SetProgressPlayer(Object().Get<BaseProgressPlayer>());
    CurvePlayer = Object().Get<BaseCurvePlayer>();
}

void MotionPlayer::OnDestroy() {
    SetProgressPlayer(nullptr);
    AsyncMotionFactory::Unregister(*this);
}

void MotionPlayer::SetProgressPlayer(BaseProgressPlayer* player) {
    if (_progressPlayer)
        _progressPlayer->OnStartHook = _progressPlayer->OnUpdateHook = _progressPlayer->OnStopHook = nullptr;
    _progressPlayer = player;
    if (!player) return;
    player->OnStartHook = [this] { return CallBack(&MotionPlayer::OnStartCallbacks); };
    player->OnUpdateHook = [this] { return CallBack(&MotionPlayer::OnUpdateCallbacks); };
    player->OnStopHook = [this] { return CallBack(&MotionPlayer::OnStopCallbacks); };
}

void MotionPlayer::Ask(void (BaseProgressPlayer::*operation)()) {
    if (_progressPlayer) (_progressPlayer.Get()->*operation)();
}

Engine::Routine MotionPlayer::CallBack(Callbacks MotionPlayer::*list) {
    Progress = _progressPlayer->Progress();
    const Engine::Ref<MotionPlayer> self = this;  // the routine is the progress player's
    for (size_t i = 0; self && i < (this->*list).size(); ++i) {
        const Callback callback = (this->*list)[i];  // it may empty the list
        const Engine::Routine routine = callback(*this);
        if (routine) co_await routine;
    }
}

void MotionPlayer::OnUpdate() {
    if (!MotionAnchor) return;
    if (auto* curve = dynamic_cast<IPositionCurve*>(CurvePlayer.Get())) {
        curve->SetPositions(FromPosition, ToPosition);
        MotionAnchor->SetLocalPosition(curve->GetPosition(Progress, Rate()));
    }
    if (auto* curve = dynamic_cast<IRotationCurve*>(CurvePlayer.Get())) {
        curve->SetRotations(Engine::FromEuler(FromRotation), Engine::FromEuler(ToRotation));
        MotionAnchor->SetLocalRotation(curve->GetRotation(Progress, Rate()));
    }
    if (auto* curve = dynamic_cast<IScaleCurve*>(CurvePlayer.Get())) {
        curve->SetScales(FromScale, ToScale);
        MotionAnchor->SetLocalScale(curve->GetScale(Progress, Rate()));
    }
}

}  // namespace Tavro::Framework::MotionSystem
