#pragma once

#include <vector>

#include "ui/view/ui_base.h"

namespace Tavro::Gameplay::Core::UI {

/// A module of the modular pop-up, as its page sees it.
class IUIPopUpBase {
public:
    virtual ~IUIPopUpBase() = default;

    /// It asks for the pop-up to be closed.
    Event<> OnClosePage;

    /// The pop-up has closed: it forgets this use.
    virtual void Clear() = 0;
    /// With the size of the board and its margin.
    virtual void FitBackGround(float width, float height, float offset) = 0;
    virtual void HideChildren() = 0;
    virtual void ActiveHideChildren() = 0;
    /// Fills itself with something, for authors who look at it alone.
    virtual void ShowSample() {}
};

/// The base of every module. One that isn't in use is scaled to nothing.
class UIPopUpBase : public SceneBehaviour<UIBase>, public IUIPopUpBase {
public:
    void Clear() override;
    void FitBackGround(float, float, float) override {}
    void HideChildren() override;
    void ActiveHideChildren() override;
    void ClosePage() { OnClosePage(); }

    static void Describe(Type<UIPopUpBase>& type);

protected:
    /// Has the page's layout give it this width.
    static void SetLayoutWidth(LayoutElement* element, float width);

private:
    std::vector<Ref<SceneObject>> _tempHideChildren;
};

}  // namespace Tavro::Gameplay::Core::UI
