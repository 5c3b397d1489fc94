/*
 * Shows one page of a list at a time, with its number and the number of pages. A click first moves
 * _currentPage, round the ring if need be, and then has ChangePage draw it. The full-screen button
 * turns forward like the next button.
 */
#include "flow/title/ui_patch_helper.h"

#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/localised_text.h"
#include "engine/canvas/text.h"

namespace Tavro::Gameplay::Halvane {

void UIPatchData::Describe(Engine::Type<UIPatchData>& type) {
    type.Fields(TAVRO_MEMBERS(UIPatchData, Pic, TitleKey, ContentKey));
}

void UIPatchHelper::Describe(Engine::Type<UIPatchHelper>& type) {
    using Self = UIPatchHelper;
    type.Required(
        TAVRO_MEMBERS(Self, _pic, _title, _content, _currentPageText, _maxPageText, _preBtn, _nextBtn, _fullScreenBtn));
    type.Fields(TAVRO_MEMBERS(Self, _datas));
}

void UIPatchHelper::OnStart() {
    _preBtn->OnClick.Add(this, &UIPatchHelper::OnPreBtnClick);
    _nextBtn->OnClick.Add(this, &UIPatchHelper::OnNextBtnClick);
    _fullScreenBtn->OnClick.Add(this, &UIPatchHelper::OnNextBtnClick);
    ChangePage(1);
}

void UIPatchHelper::OnPreBtnClick() {
    PrePage();
    ChangePage(_currentPage);
}

void UIPatchHelper::OnNextBtnClick() {
    NextPage();
    ChangePage(_currentPage);
}

void UIPatchHelper::ChangePage(int page) {
    // With no pages PageCount is 0, so even page 1 stops here and the controls keep what they
    // showed.
    if (page < 1 || page > PageCount()) return;
    const UIPatchData& data = _datas[static_cast<size_t>(page - 1)];
    _pic->SetSprite(data.Pic);
    _title->SetTerm(data.TitleKey);
    _content->SetTerm(data.ContentKey);
    // Writes _currentPage, not page, so callers must have set the field first; for OnStart it is 1
    // from the beginning.
    _currentPageText->SetContent(std::to_string(_currentPage));
    _maxPageText->SetContent(std::to_string(PageCount()));
}

}  // namespace Tavro::Gameplay::Halvane
