#include "ui/title_bar/ui_page_title_info.h"

#include "engine/canvas/text.h"
#include "framework/debug_logger.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Core::UI {

void UIPageTitleValueInfo::OnStart() {
    if (!_valueText) _valueText = Object().GetInChildren<Text>();
    if (!_addButton) _addButton = Object().GetInChildren<UIButton>();
    if (_addButton) _addButton->OnClickCallBack.Add(this, &UIPageTitleValueInfo::OnButtonClick);
}

void UIPageTitleValueInfo::SetValueText(const std::string& text) { Halvane::UISafeSet::SetText(_valueText, text); }

void UIPageTitleValueInfo::Describe(Type<UIPageTitleValueInfo>& type) {
    type.Fields(TAVRO_MEMBERS(UIPageTitleValueInfo, _type, _valueText, _addButton));
}

void UIPageTitleInfo::OnStart() {
    if (_gobackButton) _gobackButton->OnClickCallBack.Add(this, &UIPageTitleInfo::GoBack);
}

void UIPageTitleInfo::OpenUI() {
    _isOpen = true;
    UIBase::OpenUI();
}

void UIPageTitleInfo::CloseUI() {
    _isOpen = false;
    UIBase::CloseUI();
}

std::string UIPageTitleInfo::PageName() const { return _pageName ? _pageName->Content() : std::string(); }

void UIPageTitleInfo::SetPageName(const std::string& name) {
    if (name != PageName()) Halvane::UISafeSet::SetText(_pageName, name);
}

void UIPageTitleInfo::SetIsShowPageValue(bool show) {
    if (std::exchange(_isShowPageValue, show) == show) return;
    for (const auto& box : _valueInfoList)
        Halvane::UISafeSet::SetActive(box, show);
}

void UIPageTitleInfo::SetIsShowGoBackBtn(bool show) {
    if (std::exchange(_isShowGoBack, show) != show) Halvane::UISafeSet::SetActive(_gobackButton, show);
}

void UIPageTitleInfo::GoBack() {
    if (_gobackHandler.empty())
        return Framework::DebugLogger::Log("The UI PageTitle has no GoBack handler in the stack.");
    const GoBackHandler handler = std::move(_gobackHandler.back());
    _gobackHandler.pop_back();
    handler.Notify(*this);
}

void UIPageTitleInfo::Describe(Type<UIPageTitleInfo>& type) {
    type.Inherit<UIBase>();
    type.Fields(TAVRO_MEMBERS(UIPageTitleInfo, _pageName, _valueInfoList, _gobackButton));
    type.Operation("GoBack", &UIPageTitleInfo::GoBack);
}

}  // namespace Tavro::Gameplay::Core::UI
