#pragma once

#include <cstdint>
#include <map>
#include <utility>
#include <vector>

#include "ui/buttons/ui_button.h"

namespace Tavro::Gameplay::Core::UI {

class IUIButtonGroup {
public:
    virtual ~IUIButtonGroup() = default;

    virtual void AddButton(int32_t btnID, IUIButton* button) = 0;
    virtual bool RemoveButton(int32_t btnID) = 0;
    virtual bool RemoveButton(int32_t btnID, IUIButton*& button) = 0;
    virtual bool IsGroupButton(int32_t btnID) const = 0;
    virtual IUIButton* GetButton(int32_t btnID) const = 0;
};

/// Buttons by their ids. Those that can be moved stand below it while they belong to it; it destroys none.
class UIButtonGroup : public Component, public IUIButtonGroup {
public:
    void AddButton(int32_t btnID, IUIButton* button) override;
    bool RemoveButton(int32_t btnID) override;
    bool RemoveButton(int32_t btnID, IUIButton*& button) override;
    bool IsGroupButton(int32_t btnID) const override { return _groupButtonList.contains(btnID); }
    IUIButton* GetButton(int32_t btnID) const override;

    static void Describe(Type<UIButtonGroup>&) {}

private:
    std::map<int32_t, Ref<IUIButton>> _groupButtonList;
};

class IUIButtonGroupController {
public:
    virtual ~IUIButtonGroupController() = default;

    virtual void AddUIButtonGroup(int32_t groupID, IUIButtonGroup* group) = 0;
    virtual bool RemoveUIButtonGroup(int32_t groupID) = 0;
    virtual bool RemoveUIButtonGroup(int32_t groupID, IUIButtonGroup*& group) = 0;
    virtual IUIButtonGroup* GetUIButtonGroup(int32_t groupID) const = 0;
    virtual IUIButton* GetButton(int32_t btnID) const = 0;
    virtual bool ChangeBtnGroup(int32_t btnID, int32_t newGroupID) = 0;
};

/// Groups of buttons by their ids; it moves a button from one to another.
class UIButtonGroupController : public Component, public IUIButtonGroupController, public IUIBase {
public:
    void AddUIButtonGroup(int32_t groupID, IUIButtonGroup* group) override;
    bool RemoveUIButtonGroup(int32_t groupID) override;
    bool RemoveUIButtonGroup(int32_t groupID, IUIButtonGroup*& group) override;
    IUIButtonGroup* GetUIButtonGroup(int32_t groupID) const override;
    /// The first group that was added and holds the button; else 0 and false.
    bool GetGroupIDForBtnID(int32_t btnID, int32_t& groupID) const;
    IUIButton* GetButton(int32_t btnID) const override;
    bool ChangeBtnGroup(int32_t btnID, int32_t newGroupID) override;
    void OpenUI() override {}
    void CloseUI() override {}

    static void Describe(Type<UIButtonGroupController>&) {}

private:
    using Groups = std::vector<std::pair<int32_t, Ref<IUIButtonGroup>>>;
    Groups::const_iterator Find(int32_t groupID) const;

    Groups _groupID2Group;
};

}  // namespace Tavro::Gameplay::Core::UI
