/*
 * Declares the level-up module and the data of its rows. A caller gives Set one AttrDisplayData
 * for the level and a list for the attributes; the module passes each to a row helper, which turns
 * it into three texts. The rows are plain components, not pop-up modules, so the page neither
 * stacks nor fits them.
 */
#pragma once

#include <string>
#include <vector>

#include "ui/icons/icon_data.h"
#include "ui/popup/ui_pop_up_base.h"

namespace Tavro::Gameplay::Core::UI {

class UIIcon;

/// An attribute before a level-up and after it.
struct AttrDisplayData {
    // Leaves IsShowMaxLevel false, so the row shows the bare values.
    AttrDisplayData(std::string name, int32_t before, int32_t now)
        : AttrName(std::move(name)), BeforeValue(before), NowValue(now) {}
    // Choosing this constructor is what switches the maximums on; even a maximum of 0 is then
    // shown, as in "6/0".
    AttrDisplayData(std::string name, int32_t before, int32_t now, int32_t beforeMax, int32_t nowMax)
        : AttrName(std::move(name)),
          BeforeValue(before),
          NowValue(now),
          BeforeMaxValue(beforeMax),
          NowMAxValue(nowMax),
          IsShowMaxLevel(true) {}

    std::string AttrName;
    int32_t BeforeValue, NowValue;
    int32_t BeforeMaxValue = 0, NowMAxValue = 0;
    bool IsShowMaxLevel = false;
};

/// The row that shows one.
class UIPopUpLevelUpDisplayDataHelper : public Component {
public:
    void Set(const AttrDisplayData& data);
    static void Describe(Type<UIPopUpLevelUpDisplayDataHelper>& type);

private:
    Ref<Text> _attrString, _attrBefore, _attrNow;
};

class IUIPopUpLevelUp {
public:
    virtual ~IUIPopUpLevelUp() = default;
    virtual void Set(const std::shared_ptr<IconInfoData>& icon, const AttrDisplayData& level,
                     const std::vector<AttrDisplayData>& attributes) = 0;
};

/// A middle module with the icon of what has risen, its level, and a table of its attributes.
class UIPopUpLevelUp : public UIPopUpBase, public IUIPopUpLevelUp {
public:
    void Set(const std::shared_ptr<IconInfoData>& icon, const AttrDisplayData& level,
             const std::vector<AttrDisplayData>& attributes) override;
    void ShowSample() override;

    static void Describe(Type<UIPopUpLevelUp>& type);

private:
    // The template of an attribute's row, and the parent of its clones.
    Ref<SceneObject> _displayPrefab, _scrollViewContainer;
    Ref<UIIcon> _icon;
    Ref<UIPopUpLevelUpDisplayDataHelper> _lvDisplayHelper;
};

}  // namespace Tavro::Gameplay::Core::UI
