#pragma once

#include <deque>
#include <string>

#include "foundation/recorder.h"
#include "framework/animator_behaviour.h"

// One animated object mirrors another: a sender reports its states and its way, a receiver follows the reports. States
// with the tag "Move" are those in which it travels. All four components are created disabled.

namespace Tavro::Gameplay::Core {

struct StateMessage {
    float Timestamp = 0;  // since the sender was enabled
    int32_t StateId = 0;
    float TransitionTime = 0;
    Engine::Vec3 Position{0};
    Engine::Quat Rotation{1, 0, 0, 0};
    float Speed = 0;
    int32_t StateTag = 0;
};

Foundation::Json ToJson(const StateMessage& message);
void FromJson(const Foundation::Json& json, StateMessage& message);

/// Reports each change of state; while it moves also sharp turns, and ten times a second anyway.
class StateSender : public AnimatorBehaviour {
public:
    Engine::Event<const StateMessage&> OnSendMessage;

    static void Describe(Engine::Type<StateSender>&) {}

private:
    void OnCreate() override { SetEnabled(false); }
    void OnEnable() override;
    void OnLateUpdate() override;
    void SendStateMessage(const Engine::AnimatorStateInfo& state, float transitionTime);

    double _startTime = 0, _lastRecordTime = 0;
    Engine::AnimatorStateInfo _stateInfo;
    Engine::Quat _lastRotation{1, 0, 0, 0};
};

/// Takes at most one change of state a frame, and while it moves only when it has come to the last reported place.
class StateReceiver : public AnimatorBehaviour {
public:
    void ReceiveStateMessage(const StateMessage& message) { _messages.push_back(message); }

    static void Describe(Engine::Type<StateReceiver>&) {}

private:
    void OnCreate() override { SetEnabled(false); }
    void OnEnable() override;
    void OnDisable() override { _messages.clear(); }
    void OnLateUpdate() override;

    bool HasArrived();
    /// Of the first in the queue; false when no more may follow in this frame.
    bool ApplyNext(bool mayChangeState);

    std::deque<StateMessage> _messages;
    bool _isStart = false;
    int32_t _stateId = -1, _stateTag = -1;
    float _networkTime = -1;
    Engine::Vec3 _beforePosition{0}, _targetPosition{0}, _predictPosition{0};
    Engine::Quat _beforeRotation{1, 0, 0, 0};
};

/// Records the sender of its object, as late as a network would deliver it, and writes the file when it is disabled.
class StateRecorder : public Engine::Component {
public:
    std::string FileName;

    static void Describe(Engine::Type<StateRecorder>& type) { type.Fields(TAVRO_MEMBERS(StateRecorder, FileName)); }

private:
    void OnCreate() override;
    void OnDisable() override;
    void RecordMessage(const StateMessage& message);

    Foundation::Recorder<StateMessage> _recorder;
};

/// Plays a recording into the receiver of its object.
class StateReplayer : public Engine::Component {
public:
    std::string FileName;

    static void Describe(Engine::Type<StateReplayer>& type) { type.Fields(TAVRO_MEMBERS(StateReplayer, FileName)); }

private:
    void OnCreate() override;
    void OnEnable() override;
    void OnUpdate() override;

    Engine::Ref<StateReceiver> _stateReceiver;
    Foundation::Replayer<StateMessage> _replayer;
};

}  // namespace Tavro::Gameplay::Core
