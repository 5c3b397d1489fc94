#include "battle/views/acts/acts.h"

#include "battle/views/motion/scale_controller.h"
#include "battle/views/units/entity_unit.h"

namespace Tavro::Gameplay::Halvane {

void ActBase::SetActor(EntityUnit& actor) { _actor = &actor; }

void ActBase::SetStartCondition(ActBase& preAct) {
    const auto start = [this](ActBase&) { StartDelay(); };
    if (_startType == StartType::PreActStart) preAct.OnStart.Add(this, start);
    if (_startType == StartType::PreActEnd) preAct.OnEnd.Add(this, start);
}

void ActBase::Update(float deltaTime) {
    if (_actState != State::StartDelay || !_actor) return;
    if (_currentTime >= _delayTime) return StartAct();
    _currentTime += deltaTime;
}

void ActBase::StartAct() {
    _actState = State::Running;
    StartAction(*_actor, &_run.emplace());
    OnStart(*this);
}

void ActBase::EndAct() {
    _currentTime = 0;
    _actState = State::End;
    _run.reset();
    OnEnd(*this);
}

void ActBase::Release() {
    _run.reset();
    if (_actor) ResetAct(*_actor);
    _currentTime = 0;
    OnStart.Clear();
    OnEnd.Clear();
    _actor = nullptr;
    _actState = State::Sleep;
}

ScaleAct::ScaleAct(const ActData& data) : ActBase(data.StartType, data.DelayTime), _curve(data.Curve) {
    if (data.Args.empty()) {
        Framework::DebugLogger::LogError("ScaleAct's arg count is wrong.");
    } else {
        _scale = data.Args.front();
    }
}

void ScaleAct::StartAction(EntityUnit& actor, const Foundation::Tracked* run) {
    actor.ScaleController()->OnStop.Add(run, [this] { EndAct(); });
    actor.ScaleController()->Scale(_scale, _curve);
}

void ScaleAct::ResetAct(EntityUnit& actor) { actor.ScaleController()->ChangeToCurrentScale(); }

void ShaderAct::StartAction(EntityUnit& actor, const Foundation::Tracked* run) {
    actor.RendererController().OnChangeState.Add(run, [this](RendererState state) {
        if (state == RendererState::Default) EndAct();
    });
    actor.SwitchRendererState(_switchState, RendererState::None);
}

std::shared_ptr<ActBase> ActFactory::CreateAct(const ActData& data) {
    switch (data.ActType) {
        case ActType::Scale: return std::make_shared<ScaleAct>(data);
        case ActType::Shader: return std::make_shared<ShaderAct>(data.SwitchRendererState);
    }
    return nullptr;
}

}  // namespace Tavro::Gameplay::Halvane
