#include "battle/session/modes/battle_time.h"

#include <algorithm>
#include <cmath>

#include "battle/session/battle_agent.h"
#include "foundation/clock.h"
#include "framework/debug_logger.h"
#include "framework/message_cmd.h"
#include "simulation/battle_field.h"

namespace Tavro::Gameplay::Halvane {

void BattleTimeHelper::OnUpdate() {
    const auto& agent = HVBattleAgent::Instance();
    if (!agent.IsBattleReady() || agent.BattleField()->CurTick == _tickCache) return;
    _tickCache = agent.BattleField()->CurTick;
    const float played = static_cast<float>(_tickCache) * BattleRules::WorldStepDeltaSec;
    _remainTime = std::max(HVBattleField::GetTickEndTime() - played, 0.0f);
    MessageSystem::MessageCmd::BrocastRemainTime.Broadcast(_remainTime);
}

void BattleTimeScaleHelper::Describe(Engine::Type<BattleTimeScaleHelper>& type) {
    type.Fields(TAVRO_MEMBERS(BattleTimeScaleHelper, TimeScale));
}

void BattleTimeScaleHelper::OnCreate() {
    MessageSystem::MessageCmd::SetTimeScale.AddListener(this, &BattleTimeScaleHelper::SetTimeScaleAction);
}

void BattleTimeScaleHelper::SetTimeScaleAction(float scale) {
    auto& clock = Foundation::Clock::Current();
    if (std::abs(scale - clock.TimeScale()) < 1e-6f) return;
    Framework::DebugLogger::Log("[BattleTimeScaleHelper.SetTimeScaleAction] Set TimeScale {0} -> {1}.",
                                clock.TimeScale(), scale);
    clock.SetTimeScale(scale);
}

}  // namespace Tavro::Gameplay::Halvane
