#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/canvas/toggle.h"
#include "ui/lists/view_pool.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::AttributeData {

struct FAQAttrData;

}  // namespace Tavro::Gameplay::AttributeData

namespace Tavro::Gameplay::Halvane {

class ScrollElementMovingTop;

TAVRO_ENUM(FAQTab, int32_t, None, First, Second, Three, Four)

/// A question and its answer, translated.
struct UIFaqElementInfo {
    int32_t ID = 0;
    std::string Name, Content;
};

/// A question in the list; its answer shows while its toggle is on.
class UIFaqElement : public Engine::Component {
public:
    Engine::Event<UIFaqElement&> OnSelectEvent;

    void Init(UIFaqElementInfo info);
    void ToggleOn() { _toggle->SetIsOn(true); }
    void ToggleOff() { _toggle->SetIsOn(false); }
    int32_t ID() const { return _info.ID; }
    Engine::Rectangle* RectT() const { return _rectTransfrom.Get(); }

    static void Describe(Engine::Type<UIFaqElement>& type);

private:
    void OnCreate() override;
    void OnToggle(bool isOn);

    UIFaqElementInfo _info;
    Engine::Ref<Engine::Text> _title, _content;
    Engine::Ref<Engine::Toggle> _toggle;
    Engine::Ref<Engine::Rectangle> _rectTransfrom;
};

/// The help screen: the questions of the help table in four tabs.
class UIFaq : public Engine::Component {
public:
    void OnSwitchTab(FAQTab tab);
    /// Empty for a tab without rows.
    std::vector<UIFaqElementInfo> SearchByTab(FAQTab tab) const;

    static void Describe(Engine::Type<UIFaq>& type);

private:
    void OnStart() override;
    void GetElementDataFormExcel();
    void GenerateElementData();
    static UIFaqElementInfo ToFaqInfo(const AttributeData::FAQAttrData& row);
    void ClearElements();
    void AddElements(const std::vector<UIFaqElementInfo>& infos);
    void AddElement(const UIFaqElementInfo& info);
    void OnSelectElement(UIFaqElement& element);

    bool _inDebug = false;  // made-up entries of all lengths, to try the layout
    FAQTab _defatultTab = FAQTab::First;
    Engine::Ref<Engine::SceneObject> _scrollContent, _emptyHint;
    Engine::Ref<UIFaqElement> _faqElementSource, _selectFaq;
    Engine::Ref<Engine::Toggle> _firstToggle, _secondToggle, _threeToggle, _fourToggle;
    Engine::Ref<ScrollElementMovingTop> _scrollElementMoveingTop;
    std::optional<ObjectPool<UIFaqElement>> _objPool;
    std::map<int32_t, std::vector<UIFaqElementInfo>> _infoDict;  // by tab
    std::map<int32_t, Engine::Ref<UIFaqElement>> _faqs;          // by id
};

}  // namespace Tavro::Gameplay::Halvane
