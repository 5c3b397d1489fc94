#include "screens/tutorial/tutorial_def.h"

#include "engine/core/type_registry.h"
#include "screens/tutorial/tutorial_flow.h"
#include "services/agents/misc_data_agent.h"

namespace Tavro::Gameplay::Halvane {

void UITutorialDef::DeployEvent::Describe(Engine::Type<DeployEvent>& type) {
    type.Field("TimeSecs", &DeployEvent::TimeSecs);
    type.Field("Camp", &DeployEvent::Camp);
    type.Field("CardID", &DeployEvent::CardID);
    type.Field("CardLevel", &DeployEvent::CardLevel);
    type.Field("DeployPos", &DeployEvent::DeployPos);
}

void UITutorialDef::ProgressEnterEvent::Describe(Engine::Type<ProgressEnterEvent>& type) {
    type.Field("Progress", &ProgressEnterEvent::Progress);
    type.Field("TutorialType", &ProgressEnterEvent::TutorialType);
    type.Field("StartTimeSecs", &ProgressEnterEvent::StartTimeSecs);
    type.Field("AIName", &ProgressEnterEvent::AIName);
    type.Field("AIProfession", &ProgressEnterEvent::AIProfession);
    type.Field("DeployEventList", &ProgressEnterEvent::DeployEventList);
}

void UITutorialDef::FlowAction::Describe(Engine::Type<FlowAction>& type) {
    type.Field("ActionType", &FlowAction::ActionType);
    type.Field("VexoEventAction", &FlowAction::VexoEventAction);
    type.Field("TutorialFlow", &FlowAction::TutorialFlow);
    type.Field("TopUIPosRect", &FlowAction::TopUIPosRect);
    type.Field("LimitRect", &FlowAction::LimitRect);
    type.Field("LimitPos", &FlowAction::LimitPos);
    type.Field("DeployPos", &FlowAction::DeployPos);
    type.Field("DeployCamp", &FlowAction::DeployCamp);
    type.Field("DeployCardID", &FlowAction::DeployCardID);
    type.Field("DeployCardLevel", &FlowAction::DeployCardLevel);
    type.Field("HandCardIndex", &FlowAction::HandCardIndex);
    type.Field("TimeScaleTarget", &FlowAction::TimeScaleTarget);
    type.Field("DelayTimeSecs", &FlowAction::DelayTimeSecs);
    type.Field("IsEnergyTop", &FlowAction::IsEnergyTop);
    type.Field("HasLimit", &FlowAction::HasLimit);
    type.Field("IsRepeat", &FlowAction::IsRepeat);
    type.Field("ShowTime", &FlowAction::ShowTime);
    type.Field("HasManaBoost", &FlowAction::HasManaBoost);
    type.Field("WillEnd", &FlowAction::WillEnd);
    type.Field("SceneName", &FlowAction::SceneName);
    type.Field("ObjectName", &FlowAction::ObjectName);
    type.Field("IsCancel", &FlowAction::IsCancel);
    type.Field("LobbyScrollActive", &FlowAction::LobbyScrollActive);
    type.Field("LobbyScrollIndex", &FlowAction::LobbyScrollIndex);
    type.Field("QuestArg", &FlowAction::QuestArg);
    type.Field("SubProgress", &FlowAction::SubProgress);
}

void UITutorialDef::FlowEvent::Describe(Engine::Type<FlowEvent>& type) {
    type.Field("CondType", &FlowEvent::CondType);
    type.Field("EntityID", &FlowEvent::EntityID);
    type.Field("EntityCamp", &FlowEvent::EntityCamp);
    type.Field("SubProgress", &FlowEvent::SubProgress);
    type.Field("EntityHP", &FlowEvent::EntityHP);
    type.Field("EntityPosY", &FlowEvent::EntityPosY);
    type.Field("BattleTimeSecs", &FlowEvent::BattleTimeSecs);
    type.Field("IsAbove", &FlowEvent::IsAbove);
    type.Field("IsBattle", &FlowEvent::IsBattle);
    type.Field("IsReady", &FlowEvent::IsReady);
    type.Field("Actions", &FlowEvent::Actions);
}

int32_t TutorialProgress::Stored() {
    const auto* record = HVMiscDataAgent::Instance().MiscInfoData();
    return record ? record->TutorialProgress : 0;
}

bool TutorialProgress::Report(int32_t progress) {
    if (progress == Stored()) return false;
    HVMiscDataAgent::Instance().SendReqSetTutorialProgress(progress);
    return true;
}

}  // namespace Tavro::Gameplay::Halvane
