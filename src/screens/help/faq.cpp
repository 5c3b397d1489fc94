#include "screens/help/faq.h"

#include <utility>

#include "engine/canvas/rectangle.h"
#include "engine/canvas/text.h"
#include "engine/core/game.h"
#include "engine/text/localisation.h"
#include "framework/debug_logger.h"
#include "tables/activity_rows.h"
#include "ui/scrolling/scroll_element_moving_top.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UIFaqElement::OnCreate() { _toggle->OnValueChanged.Add(this, &UIFaqElement::OnToggle); }

void UIFaqElement::Init(UIFaqElementInfo info) {
    _info = std::move(info);
    UISafeSet::SetText(_title, _info.Name);
    UISafeSet::SetText(_content, _info.Content);
}

void UIFaqElement::OnToggle(bool isOn) {
    if (isOn) OnSelectEvent(*this);
    UISafeSet::SetActive(_content, isOn);
}

void UIFaqElement::Describe(Engine::Type<UIFaqElement>& type) {
    using Self = UIFaqElement;
    type.Required(TAVRO_MEMBERS(Self, _toggle));
    type.Fields(TAVRO_MEMBERS(Self, _title, _content, _rectTransfrom));
    type.Operation("ToggleOn", &Self::ToggleOn).Operation("ToggleOff", &Self::ToggleOff);
}

void UIFaq::OnStart() {
    using enum FAQTab;
    for (const auto& [toggle, tab] :
         {std::pair{_firstToggle, First}, {_secondToggle, Second}, {_threeToggle, Three}, {_fourToggle, Four}}) {
        if (!toggle) continue;
        if (tab == _defatultTab) toggle->SetIsOn(true);
        toggle->OnValueChanged.Add(this, [this, tab = tab](bool isOn) {
            if (isOn) OnSwitchTab(tab);
        });
    }
    _objPool.emplace(*_faqElementSource, _scrollContent.Get());
    GetElementDataFormExcel();
    OnSwitchTab(_defatultTab);
}

void UIFaq::GetElementDataFormExcel() {
    if (_inDebug) return GenerateElementData();
    const auto* table = AttributeData::FAQSoParser::Instance();
    if (!table) return Framework::DebugLogger::LogError("[UIFaq][GetElementDataFormExcel] Not Found FAQSoParser.");
    for (const auto* row : table->GetDataList([](const auto&) { return true; }))
        _infoDict[row->Tab].push_back(ToFaqInfo(*row));
}

UIFaqElementInfo UIFaq::ToFaqInfo(const AttributeData::FAQAttrData& row) {
    const auto translate = [](const std::string& term) {
        const std::string* text = Engine::Localisation::Current().Find(term);
        if (!text) Framework::DebugLogger::LogError("[UIFaq][ToFaqInfo] Localize Not Parser Key {0}", term);
        return text ? *text : std::string();
    };
    return {row.ID, translate(row.Name), translate(row.Content)};
}

void UIFaq::GenerateElementData() {
    Foundation::Random& random = Engine::Game::Current().Random;
    for (int32_t tab = 1; tab <= 4; ++tab) {
        const std::string tabName = Foundation::EnumName(static_cast<FAQTab>(tab));
        for (int32_t i = 0; i < random.Range(5, 15); ++i) {
            const int32_t id = tab * 100 + i;
            std::string answer;
            for (int32_t left = random.Range(1, 5); left > 0; --left)
                answer += Foundation::Format("{0}ABCDEFG\n\n\nABCD{1}", id, tabName);
            _infoDict[tab].push_back({id, std::to_string(id) + tabName, std::move(answer)});
        }
    }
}

std::vector<UIFaqElementInfo> UIFaq::SearchByTab(FAQTab tab) const {
    const auto found = _infoDict.find(static_cast<int32_t>(tab));
    return found == _infoDict.end() ? std::vector<UIFaqElementInfo>() : found->second;
}

void UIFaq::OnSwitchTab(FAQTab tab) {
    if (const auto open = std::exchange(_selectFaq, nullptr)) open->ToggleOff();
    ClearElements();
    AddElements(SearchByTab(tab));
    UISafeSet::SetActive(_emptyHint, _faqs.empty());
    if (_scrollElementMoveingTop) _scrollElementMoveingTop->ContentGoTop();
}

void UIFaq::ClearElements() {
    for (const auto& [id, element] : std::exchange(_faqs, {}))
        element->OnSelectEvent.Remove(this, &UIFaq::OnSelectElement);
    _objPool->DespwanAll();
}

void UIFaq::AddElements(const std::vector<UIFaqElementInfo>& infos) {
    for (const UIFaqElementInfo& info : infos)
        AddElement(info);
}

void UIFaq::AddElement(const UIFaqElementInfo& info) {
    UIFaqElement& element = _objPool->Spawn();
    _faqs[info.ID] = &element;
    element.Init(info);
    element.OnSelectEvent.Add(this, &UIFaq::OnSelectElement);
    element.Object().SetSiblingIndex(static_cast<int>(_scrollContent->ChildCount()));
}

void UIFaq::OnSelectElement(UIFaqElement& element) {
    if (_scrollElementMoveingTop) _scrollElementMoveingTop->SetTargetAndMove(element.RectT());
    _selectFaq = &element;
}

void UIFaq::Describe(Engine::Type<UIFaq>& type) {
    using Self = UIFaq;
    type.Required(TAVRO_MEMBERS(Self, _scrollContent, _faqElementSource));
    type.Fields(TAVRO_MEMBERS(Self, _inDebug, _defatultTab, _firstToggle, _secondToggle, _threeToggle, _fourToggle,
                              _scrollElementMoveingTop, _emptyHint));
}

}  // namespace Tavro::Gameplay::Halvane
