#pragma once

#include <string>
#include <vector>

#include "foundation/enum_names.h"
#include "ui/buttons/ui_button.h"

namespace Tavro::Gameplay::Core::UI {

TAVRO_ENUM(ValueLabelType, int32_t, None, Money, Diamond, ActPower, PetExp, Tower, Guild, Arena)

/// A box in the title bar: a currency or counter, with a "+" beside it.
class UIPageTitleValueInfo : public Component {
public:
    Event<> OnAddButtonClick;

    ValueLabelType LabelType() const { return _type; }
    void SetValueText(const std::string& text);
    void OnButtonClick() { OnAddButtonClick(); }

    static void Describe(Type<UIPageTitleValueInfo>& type);

private:
    void OnStart() override;

    ValueLabelType _type = ValueLabelType::None;
    Ref<Text> _valueText;  // both are else the first of their kind below it
    Ref<UIButton> _addButton;
};

/// The title bar as pages see it.
class IUIPageTitle {
public:
    using GoBackHandler = Handler<void(IUIPageTitle&)>;

    virtual ~IUIPageTitle() = default;

    /// For whoever fills the boxes to raise: a "+" was clicked; a box was pressed or released.
    Event<IUIPageTitle&, ValueLabelType> OnClickAddValueButtonEvent;
    Event<IUIPageTitle&, ValueLabelType, bool> OnPressValueInfoEvent;

    virtual std::string PageName() const = 0;
    virtual void SetPageName(const std::string& name) = 0;
    virtual bool IsShowPageValue() const = 0;
    virtual void SetIsShowPageValue(bool show) = 0;
    virtual bool IsShowGoBackBtn() const = 0;
    virtual void SetIsShowGoBackBtn(bool show) = 0;
    virtual bool IsOpen() const = 0;
    /// Each press of the back button takes the latest handler off the stack and runs it.
    virtual void PushGoBackHandler(GoBackHandler handler) = 0;
    virtual void RemoveAllGoBackHandler() = 0;
    virtual void GoBack() = 0;
};

/// The bar across the top of a page: its name, boxes with values, and the way back.
class UIPageTitleInfo : public UIBase, public IUIPageTitle {
public:
    void OpenUI() override;
    void CloseUI() override;

    std::string PageName() const override;
    void SetPageName(const std::string& name) override;
    bool IsShowPageValue() const override { return _isShowPageValue; }
    void SetIsShowPageValue(bool show) override;
    bool IsShowGoBackBtn() const override { return _isShowGoBack; }
    void SetIsShowGoBackBtn(bool show) override;
    bool IsOpen() const override { return _isOpen; }
    void PushGoBackHandler(GoBackHandler handler) override { _gobackHandler.push_back(std::move(handler)); }
    void RemoveAllGoBackHandler() override { _gobackHandler.clear(); }
    void GoBack() override;

    static void Describe(Type<UIPageTitleInfo>& type);

protected:
    void OnStart() override;

    std::vector<Ref<UIPageTitleValueInfo>> _valueInfoList;

private:
    Ref<Text> _pageName;
    Ref<UIButton> _gobackButton;
    bool _isOpen = false, _isShowPageValue = true, _isShowGoBack = true;
    std::vector<GoBackHandler> _gobackHandler;
};

}  // namespace Tavro::Gameplay::Core::UI
