#pragma once

#include <optional>
#include <vector>

#include "screens/report/report_agent.h"
#include "ui/view/engine_names.h"
#include "ui/view/ui_message_helper.h"

namespace Tavro::Gameplay::Halvane {

/// The player picks what a report is about, writes it and sends it. The scene shows what came of it.
class UIProblemReport : public Engine::Component {
public:
    static void Describe(Engine::Type<UIProblemReport>& type);

private:
    void OnCreate() override { _reportAgent.emplace(); }
    void OnStart() override;
    void Choose(const ReportOption& option);
    void Submit();
    void OnResponse(const ReportResponse& response);

    Engine::Ref<Engine::Text> _selectOptionText;
    Engine::Ref<Engine::InputField> _descriptionText;
    Engine::Ref<Engine::Button> _submitBtn;
    std::vector<ReportOption> OptionsBtnTxts;
    Engine::Ref<UIMessageHelper> _activeWaitingUI, _inactiveWatingUI;
    Engine::SceneEvent<> _submitSuccess, _submitFailure, _submitNoContext;
    std::optional<ReportAgent> _reportAgent;
    QuestionType _questionType = QuestionType::Bug;
};

}  // namespace Tavro::Gameplay::Halvane
