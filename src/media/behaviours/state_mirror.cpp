/*
 * Turns an animated object's states and movement into timed messages and replays them on another
 * object. The sender emits a StateMessage when the state changes or, while moving, on a turn or
 * after a time gap. The receiver queues messages and works through them in late update, steering
 * towards the reported place and cross-fading between states. Recorder and replayer put a file
 * between the two, using the JSON functions here. Timestamps count from the sender's enabling, and
 * the receiver's reset to -1 lets a fresh sequence starting at 0 through.
 */
#include "media/behaviours/state_mirror.h"

#include "engine/core/game.h"

namespace Tavro::Gameplay::Core {

using Engine::Vec3;
using Foundation::Clock;
using Foundation::Json;

namespace {

constexpr Engine::AnimatorName SpeedTag = "Speed", MoveTag = "Move";
constexpr double MinSendGap = 0.1;
// The dot product of two unit quaternions is the cosine of half the angle between them, so 90
// degrees gives cos 45 = 0.7071.
constexpr float MinStopDot = 0.7071f;     // a quarter turn
// Compared with a squared length, so the object counts as arrived within 0.1 units.
constexpr float MinStopDistance = 0.01f;  // squared
constexpr float MaxSpeedUp = 2;

template <class Vector>
Json PartsToJson(const Vector& vector) {
    Json parts;
    for (int i = 0; i < Vector::length(); ++i)
        parts.Add(double{vector[i]});
    return parts;
}

template <class Vector>
void PartsFromJson(const Json& json, Vector& vector) {
    // Checked before anything is written, since more items than components would write past the
    // end of the vector.
    if (std::ssize(json.Items()) != Vector::length()) throw Foundation::JsonError("A recorded pose is broken.");
    for (int i = 0; const Json& part : json.Items())
        vector[i++] = static_cast<float>(part.AsNumber());
}

}  // namespace

Json ToJson(const StateMessage& message) {
    return Json::Object{{"Timestamp", double{message.Timestamp}},
                        {"StateId", message.StateId},
                        {"TransitionTime", double{message.TransitionTime}},
                        {"Position", PartsToJson(message.Position)},
                        {"Rotation", PartsToJson(message.Rotation)},
                        {"Speed", double{message.Speed}},
                        {"StateTag", message.StateTag}};
}

// The keys have to match those of ToJson, or recordings that were already saved can't be read.
void FromJson(const Json& json, StateMessage& message) {
    message.Timestamp = static_cast<float>(json["Timestamp"].AsNumber());
    message.StateId = static_cast<int32_t>(json["StateId"].AsInteger());
    message.TransitionTime = static_cast<float>(json["TransitionTime"].AsNumber());
    PartsFromJson(json["Position"], message.Position);
    PartsFromJson(json["Rotation"], message.Rotation);
    message.Speed = static_cast<float>(json["Speed"].AsNumber());
    message.StateTag = static_cast<int32_t>(json["StateTag"].AsInteger());
}

void StateSender::OnEnable() {
    if (!Animator()) return SetEnabled(false);
    _startTime = Clock::Current().Time();
    SendStateMessage(Animator()->CurrentState(), 0);
}

void StateSender::OnLateUpdate() {
    const Engine::Animator* animator = Animator();
    if (!animator) return;
    const bool isInTransition = animator->IsInTransition();
    // During a transition the state being entered is reported, so the receiver can start its
    // cross-fade without waiting for this one to end.
    const Engine::AnimatorStateInfo state = isInTransition ? animator->NextState() : animator->CurrentState();
    if (state.FullPathHash != _stateInfo.FullPathHash)
        return SendStateMessage(state, isInTransition ? animator->TransitionTime() : 0);
    if (!_stateInfo.IsTag(MoveTag)) return;
    if (glm::dot(_lastRotation, Object().Rotation()) < MinStopDot ||
        Clock::Current().Time() - _lastRecordTime >= MinSendGap)
        SendStateMessage(_stateInfo, 0);
}

void StateSender::SendStateMessage(const Engine::AnimatorStateInfo& state, float transitionTime) {
    // State, rotation and time are renewed together, so any message, also one for a new state,
    // restarts the time gap and the turn check.
    _stateInfo = state;
    _lastRotation = Object().Rotation();
    _lastRecordTime = Clock::Current().Time();
    OnSendMessage({.Timestamp = static_cast<float>(_lastRecordTime - _startTime),
                   .StateId = state.FullPathHash,
                   .TransitionTime = transitionTime,
                   .Position = Object().Position(),
                   .Rotation = _lastRotation,
                   .Speed = Animator()->GetFloat(SpeedTag),
                   .StateTag = state.TagHash});
}

void StateReceiver::OnEnable() {
    _networkTime = -1;
    _stateId = _stateTag = -1;
    _isStart = false;
}

void StateReceiver::OnLateUpdate() {
    if (!Animator()) return;
    // Decided once, before the queue changes the target. HasArrived may move the object, and is
    // not called unless the receiver is in a moving state.
    const bool mayChangeState = _stateTag != MoveTag.Id() || HasArrived();
    // The first message after enabling places the object directly. The flag is not touched while
    // the queue is empty, because the left side is tested first.
    if (!_messages.empty() && !std::exchange(_isStart, true)) {
        Object().SetPosition(_messages.front().Position);
        Object().SetRotation(_messages.front().Rotation);
    }
    while (!_messages.empty() && ApplyNext(mayChangeState)) {
    }
    // Still on the way: it faces the predicted place, which lies beyond the target, so the
    // direction stays defined near the target.
    if (_stateTag == MoveTag.Id() && !mayChangeState)
        Object().SetRotation(Engine::LookRotation(_predictPosition - Object().Position(), Object().Up()));
    // Kept for the next frame's HasArrived, which needs the last movement and a pose to go back
    // to.
    _beforePosition = Object().Position();
    _beforeRotation = Object().Rotation();
}

bool StateReceiver::HasArrived() {
    const Vec3 left = _targetPosition - Object().Position();
    if (glm::dot(left, left) <= MinStopDistance) return true;
    // Compares the way left with the last movement. With the target at 5, and a move from 4.8 to
    // 5.2, the product is -0.2 * 0.4 = -0.08, so the target was passed and the pose at 4.8 is
    // restored. A standing object gives 0 and has not arrived.
    if (glm::dot(left, Object().Position() - _beforePosition) >= 0) return false;
    // It has gone past.
    Object().SetPosition(_beforePosition);
    Object().SetRotation(_beforeRotation);
    return true;
}

bool StateReceiver::ApplyNext(bool mayChangeState) {
    const StateMessage message = _messages.front();
    // Not newer than the last one applied, so it is dropped and the loop goes on to the next.
    if (message.Timestamp <= _networkTime) {
        _messages.pop_front();
        return true;
    }
    // One unit ahead in the reported direction. From (0, 0, 4) with no rotation, a moving state
    // gives target (0, 0, 5) and prediction (0, 0, 6); other states give (0, 0, 4) and (0, 0, 5).
    const Vec3 lead = message.Rotation * Vec3(0, 0, 1);
    _targetPosition = message.Position + (message.StateTag == MoveTag.Id() ? lead : Vec3(0));
    _predictPosition = _targetPosition + lead;

    Engine::Animator& animator = *Animator();
    const bool isNewState = message.StateId != _stateId;
    // The message stays queued until the object arrives, and playback speeds up towards MaxSpeedUp
    // to catch up. The target above is already that of the waiting message, so arrival is measured
    // against it. A state that doesn't loop is left at once.
    if (isNewState && !mayChangeState && animator.CurrentState().Loop) {
        animator.Speed = Engine::Lerp(animator.Speed, MaxSpeedUp, Clock::Current().DeltaTime());
        return false;
    }
    if (isNewState) {
        animator.SetFloat(SpeedTag, message.Speed);
        animator.CrossFade(message.StateId, message.TransitionTime);
        animator.Speed = 1;
        _stateId = message.StateId;
        _stateTag = message.StateTag;
    }
    _networkTime = message.Timestamp;
    _messages.pop_front();
    // Messages for the same state just move the target, so several may be applied in one frame; a
    // new state ends the loop.
    return !isNewState;
}

void StateRecorder::OnCreate() {
    // Subscribed once for good; RecordMessage itself ignores what arrives while the recorder is
    // disabled.
    if (auto* sender = Object().Get<StateSender>()) sender->OnSendMessage.Add(this, &StateRecorder::RecordMessage);
    SetEnabled(false);
}

void StateRecorder::RecordMessage(const StateMessage& message) {
    if (IsEnabled())
        _recorder.Record(
            message, static_cast<float>(Clock::Current().Time()) + Engine::Game::Current().Random.Range(0.01f, 0.1f));
}

void StateRecorder::OnDisable() {
    // Saving has to come before clearing, which empties the recorder for the next take.
    _recorder.Save(FileName);
    _recorder.Clear();
}

void StateReplayer::OnCreate() {
    _stateReceiver = Object().Get<StateReceiver>();
    _replayer.OnReplay = [this](const StateMessage& message) {
        if (_stateReceiver) _stateReceiver->ReceiveStateMessage(message);
    };
    SetEnabled(false);
}

void StateReplayer::OnEnable() {
    // Disabling an enabled receiver clears its queue, and enabling it again resets its network
    // time, so old messages can't mix with the recording or make its early timestamps look
    // outdated.
    _stateReceiver->SetEnabled(false);
    _replayer.Load(FileName);
    _replayer.Start();
    _stateReceiver->SetEnabled(_replayer.IsPlaying());
}

void StateReplayer::OnUpdate() {
    _replayer.IsPlaying() ? _replayer.Update(Clock::Current().DeltaTime()) : SetEnabled(false);
}

}  // namespace Tavro::Gameplay::Core
