/*
 * Sends console commands when a button is pressed and can show the answers on screen for a while.
 * SendCommand subscribes to the agent and counts the answers it expects; CommandResponse counts
 * them down, unsubscribes at zero and collects the text that OnGui draws. The deploy trigger only
 * builds its command from fields and inherits the rest, while CmdSender wraps a text into a
 * payload and sends that.
 */
#include "screens/console/command_triggers.h"

#include "engine/canvas/button.h"
#include "engine/panels/panels.h"
#include "engine/render/render_system.h"
#include "framework/debug_logger.h"
#include "records/subsystem_category.h"
#include "services/agents/send_command_agent.h"
#include "services/agents/simple_cmd_agent.h"
#include "services/console/command_router.h"

namespace Tavro::Gameplay::Halvane {

void WizardCommandTrigger::OnStart() {
    if (auto* button = Object().Get<Engine::Button>()) button->OnClick.Add(this, &WizardCommandTrigger::SendCommand);
}

void WizardCommandTrigger::SendCommand() {
    auto* agent = HVSimpleCmdAgent::Instance();
    if (!agent) return;
    StopListening();  // pressed again before the answer, it still hears each once
    agent->UIGmCommandCallFunc.Add(this, &WizardCommandTrigger::CommandResponse);
    // Raised before the first Send, so an answer that came during the loop couldn't end the
    // listening early. Two commands pressed twice before an answer make 4 expected.
    _curNeedReponseCount += static_cast<int>(Command.size());
    for (const std::string& text : Command)
        HVSimpleCmdAgent::Send(text);
}

void WizardCommandTrigger::StopListening() {
    if (auto* agent = HVSimpleCmdAgent::Instance())
        agent->UIGmCommandCallFunc.Remove(this, &WizardCommandTrigger::CommandResponse);
}

void WizardCommandTrigger::CommandResponse(const std::string& text) {
    // Counted even when answers aren't shown, or the trigger would never stop listening.
    if (--_curNeedReponseCount <= 0) StopListening();
    if (!ShowResponse) return;
    _responseMessage += "\n" + text;
    // Each answer shown starts its own timer.
    StartRoutine(HideLater());
}

Engine::Routine WizardCommandTrigger::HideLater() {
    co_await Engine::Seconds(ResponseShowTime);
    // While answers are still expected the text stays, and the timer of a later one clears it.
    if (_curNeedReponseCount <= 0) _responseMessage.clear();
}

void WizardCommandTrigger::OnGui() {
    if (_responseMessage.empty()) return;
    // On a screen of 1920 by 1080 the label starts at 640, 360.
    const Engine::Vec2 corner = Engine::RenderSystem::Current().Size() / 3;
    Engine::Panels::Current().Label({corner.x, corner.y, 200, 120}, _responseMessage,
                                    {.FontSize = static_cast<float>(ResponseTextSize), .Ink = {1, 0, 0, 1}});
}

void WizardCommandTrigger::Describe(Engine::Type<WizardCommandTrigger>& type) {
    using Self = WizardCommandTrigger;
    type.Fields(TAVRO_MEMBERS(Self, ShowResponse, ResponseTextSize, ResponseShowTime, Command));
    type.Operation("SendCommand", &Self::SendCommand);
}

void DeployUnitCommandTrigger::RebuildCommand() {
    // Replaces the whole list with one command: camp value 1, unit 205, level 1 and place 3, 4
    // give "UnitDeploy 1 205 1 3 4". The order of the arguments is part of the command.
    Command = {Foundation::Format("UnitDeploy {0} {1} {2} {3} {4}", static_cast<int>(UnitCamp), UnitID, UnitLv, DeployX,
                                  DeployY)};
}

void DeployUnitCommandTrigger::Describe(Engine::Type<DeployUnitCommandTrigger>& type) {
    using Self = DeployUnitCommandTrigger;
    type.Inherit<WizardCommandTrigger>();
    type.Fields(TAVRO_MEMBERS(Self, UnitID, UnitLv, UnitCamp, DeployX, DeployY));
}

void CmdSender::SendCmd(const std::string& text) {
    using Payload = SimpleCmdStringInputCmdHelper;
    // Code and payload come from the same type, so they stay matched. A failure is only logged;
    // the caller gets no sign of it.
    const bool isSent = Core::Utility::SendCommandAgent::SendCommand(SubsystemCategory::SimpleCmdSystem, Payload::Code,
                                                                     Payload::CreatePayload(text));
    if (!isSent) Framework::DebugLogger::LogError("[CmdSender.SendCmd] send Protocol failed errCode = {0}", isSent);
}

}  // namespace Tavro::Gameplay::Halvane
