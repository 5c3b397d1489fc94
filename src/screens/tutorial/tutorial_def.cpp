/*
 * Lists the fields of the tutorial's records for the type system, so that scenes can fill them in,
 * and reads and reports the player's progress through the misc-data agent. A field left out of its
 * list here would keep its default from the header.
 */
#include "screens/tutorial/tutorial_def.h"

#include "engine/core/type_registry.h"
#include "screens/tutorial/tutorial_flow.h"
#include "services/agents/misc_data_agent.h"

namespace Tavro::Gameplay::Halvane {

void UITutorialDef::DeployEvent::Describe(Engine::Type<DeployEvent>& type) {
    type.Fields(TAVRO_MEMBERS(DeployEvent, TimeSecs, Camp, CardID, CardLevel, DeployPos));
}

void UITutorialDef::ProgressEnterEvent::Describe(Engine::Type<ProgressEnterEvent>& type) {
    type.Fields(TAVRO_MEMBERS(ProgressEnterEvent, Progress, TutorialType, StartTimeSecs, AIName, AIProfession,
                              DeployEventList));
}

void UITutorialDef::FlowAction::Describe(Engine::Type<FlowAction>& type) {
    type.Fields(TAVRO_MEMBERS(FlowAction, ActionType, VexoEventAction, TutorialFlow, TopUIPosRect, LimitRect, LimitPos,
                              DeployPos, DeployCamp, DeployCardID, DeployCardLevel, HandCardIndex, TimeScaleTarget,
                              DelayTimeSecs, IsEnergyTop, HasLimit, IsRepeat, ShowTime, HasManaBoost, WillEnd,
                              SceneName, ObjectName, IsCancel, LobbyScrollActive, LobbyScrollIndex, QuestArg,
                              SubProgress));
}

void UITutorialDef::FlowEvent::Describe(Engine::Type<FlowEvent>& type) {
    type.Fields(TAVRO_MEMBERS(FlowEvent, CondType, EntityID, EntityCamp, SubProgress, EntityHP, EntityPosY,
                              BattleTimeSecs, IsAbove, IsBattle, IsReady, Actions));
}

// The 0 given without a record reads the same as a player who has completed no step.
int32_t TutorialProgress::Stored() {
    const auto* record = HVMiscDataAgent::Instance().MiscInfoData();
    return record ? record->TutorialProgress : 0;
}

// With 13 stored, reporting 13 sends nothing and gives false. A caller that waits for the server's
// answer must check this, as no answer will come.
bool TutorialProgress::Report(int32_t progress) {
    if (progress == Stored()) return false;
    HVMiscDataAgent::Instance().SendReqSetTutorialProgress(progress);
    return true;
}

}  // namespace Tavro::Gameplay::Halvane
