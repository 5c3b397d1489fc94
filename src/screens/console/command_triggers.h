#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "records/battle_enums.h"

namespace Tavro::Gameplay::Halvane {

/// Makes the button of its object send fixed commands, and draws their answers over the screen on request.
class WizardCommandTrigger : public Engine::Component {
public:
    bool ShowResponse = false;
    int ResponseTextSize = 40;
    float ResponseShowTime = 1.5f;
    std::vector<std::string> Command;

    void SendCommand();
    void CommandResponse(const std::string& text);

    static void Describe(Engine::Type<WizardCommandTrigger>& type);

private:
    void OnStart() override;
    void OnGui() override;
    void StopListening();
    Engine::Routine HideLater();

    std::string _responseMessage;  // drawn while there is one
    int _curNeedReponseCount = 0;
};

/// One whose command deploys a card into the running battle.
class DeployUnitCommandTrigger : public WizardCommandTrigger {
public:
    int32_t UnitID = 0, UnitLv = 1;
    HVCamp UnitCamp = HVCamp::Player1;
    float DeployX = 0, DeployY = 0;

    /// After its fields have changed.
    void RebuildCommand();

    static void Describe(Engine::Type<DeployUnitCommandTrigger>& type);

private:
    void OnCreate() override { RebuildCommand(); }
};

/// Sends a text straight to the server, past the client's own router.
struct CmdSender {
    static void SendCmd(const std::string& text);
};

/// A quest as its debugging sees it.
struct QuestDebugData {
    QuestDebugData(int32_t questId, int32_t progress, int32_t max) : QuestId(questId), Progress(progress), Max(max) {}

    int32_t Index = 0, QuestId, Progress, Max;
};

}  // namespace Tavro::Gameplay::Halvane
