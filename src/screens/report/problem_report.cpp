#include "screens/report/problem_report.h"

#include "engine/canvas/input_field.h"
#include "ui/framework/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UIProblemReport::OnStart() {
    _submitBtn->OnClick.Add(this, &UIProblemReport::Submit);
    for (const ReportOption& option : OptionsBtnTxts) {
        if (option.Btn) option.Btn->OnClick.Add(this, [this, option] { Choose(option); });
    }
    if (!OptionsBtnTxts.empty()) Choose(OptionsBtnTxts.front());
}

void UIProblemReport::Choose(const ReportOption& option) {
    _questionType = option.QuestionType;
    if (option.Txt) UISafeSet::SetText(_selectOptionText, option.Txt->Content());
}

void UIProblemReport::Submit() {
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
    type.Field("_selectOptionText", &Self::_selectOptionText).Field("_descriptionText", &Self::_descriptionText);
    type.Required("_submitBtn", &Self::_submitBtn);
    type.Field("OptionsBtnTxts", &Self::OptionsBtnTxts);
    type.Field("_activeWaitingUI", &Self::_activeWaitingUI).Field("_inactiveWatingUI", &Self::_inactiveWatingUI);
    type.Field("_submitSuccess", &Self::_submitSuccess).Field("_submitFailure", &Self::_submitFailure);
    type.Field("_submitNoContext", &Self::_submitNoContext);
}

}  // namespace Tavro::Gameplay::Halvane
