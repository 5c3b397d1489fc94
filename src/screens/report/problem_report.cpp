/*
 * Runs the form in which a player picks a topic, writes a description and submits both. Choose
 * remembers the question type, Submit hands it to the report agent with the text, and OnResponse
 * fires the scene event that fits the answer.
 */
#include "screens/report/problem_report.h"

#include "engine/canvas/input_field.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UIProblemReport::OnStart() {
    _submitBtn->OnClick.Add(this, &UIProblemReport::Submit);
    for (const ReportOption& option : OptionsBtnTxts) {
        // The listener keeps its own copy of the option, so it doesn't depend on the vector's
        // elements staying where they are.
        if (option.Btn) option.Btn->OnClick.Add(this, [this, option] { Choose(option); });
    }
    // The first option counts as chosen from the start, so type and label agree before any click.
    if (!OptionsBtnTxts.empty()) Choose(OptionsBtnTxts.front());
}

void UIProblemReport::Choose(const ReportOption& option) {
    _questionType = option.QuestionType;
    if (option.Txt) UISafeSet::SetText(_selectOptionText, option.Txt->Content());
}

void UIProblemReport::Submit() {
    // An empty description ends here, before the waiting display starts and before anything is
    // sent.
    if (!_descriptionText || _descriptionText->Content().empty()) return _submitNoContext();
    if (_activeWaitingUI) _activeWaitingUI->SendMessage();
    _reportAgent->OnResponse().Add(this, &UIProblemReport::OnResponse);
    _reportAgent->SendReq(_questionType, _descriptionText->Content());
}

void UIProblemReport::OnResponse(const ReportResponse& response) {
    if (_inactiveWatingUI) _inactiveWatingUI->SendMessage();
    _reportAgent->OnResponse().Remove(this, &UIProblemReport::OnResponse);
    if (response.Status == ReportResponse::Success) _submitSuccess();
    if (response.Status == ReportResponse::Failure) _submitFailure();
}

void UIProblemReport::Describe(Engine::Type<UIProblemReport>& type) {
    using Self = UIProblemReport;
    type.Fields(TAVRO_MEMBERS(Self, _selectOptionText, _descriptionText));
    type.Required(TAVRO_MEMBERS(Self, _submitBtn));
    type.Fields(TAVRO_MEMBERS(Self, OptionsBtnTxts, _activeWaitingUI, _inactiveWatingUI, _submitSuccess, _submitFailure,
                              _submitNoContext));
}

}  // namespace Tavro::Gameplay::Halvane
