#include "battle/views/acts/act_controller.h"

#include "battle/views/acts/acts.h"
#include "foundation/clock.h"

namespace Tavro::Gameplay::Halvane {

void ActController::CreateAct(int32_t id, EntityUnit& actor) {
    const ActGroupData* group = IsPlaying() ? nullptr : ActSetting::Instance().GetData(id);
    if (!group) return;
    InitActs(*group, actor);
    PlayAct();
}

void ActController::InitActs(const ActGroupData& groupData, EntityUnit& actor) {
    for (size_t index = 0; index < groupData.ActDatas.size(); ++index) {
        const auto act = ActFactory::CreateAct(groupData.ActDatas[index]);
        if (!act) {
            Framework::DebugLogger::LogError("Act is null, ActFactory create fail!");
            continue;
        }
        if (!_currentActs.empty()) act->SetStartCondition(*_currentActs.back());
        act->Index = static_cast<int>(index);
        act->OnEnd.Add(this, &ActController::OnActEnd);
        act->SetActor(actor);
        _currentActs.push_back(act);
    }
}

void ActController::PlayAct() {
    for (const auto& act : _currentActs) {
        if (act->StartCondition() == StartType::Normal) act->StartDelay();
    }
}

void ActController::OnUpdate() {
    // An act may end, and its group with it, inside its own start.
    for (const auto& act : std::vector(_currentActs))
        act->Update(Foundation::Clock::Current().DeltaTime());
}

void ActController::OnActEnd(ActBase&) {
    if (++_currentEndNum < _currentActs.size()) return;
    OnEnd();
    ReleaseActs();
}

void ActController::ReleaseActs() {
    _currentEndNum = 0;
    for (const auto& act : std::exchange(_currentActs, {}))
        act->Release();
}

}  // namespace Tavro::Gameplay::Halvane
