#pragma once

#include <memory>

#include "engine/input/pointer_event.h"
#include "ui/tooltips/tooltip_data.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Core::Tooltip {

/// Shows a tooltip object while its control is pressed or selected. One is shown at a time.
class UITooltip : public Engine::Component, public Engine::IPressHandler, public Engine::ISelectHandler {
public:
    /// The running game's texts, for those that have none of their own.
    static std::shared_ptr<ITextContent>& ContentProvider();

    /// Objects with a component that gives the id, and the texts.
    Engine::Ref<Engine::SceneObject> ConstTipIDProviderGo, ConstContentProviderGo;
    /// Asked when there is no such object.
    std::shared_ptr<IIntKey> TipIDProvider;

    /// That of an object; one that has none gets one.
    static UITooltip& Get(Engine::SceneObject& target);
    /// It has the children "Title Text" and "Description Text".
    void SetTooltipGo(Engine::SceneObject* tooltip) { _tipGO = tooltip; }
    void Show();
    void Hide();

    void OnPointerDown(const Engine::Pointer&) override { Show(); }
    void OnPointerUp(const Engine::Pointer&) override { Hide(); }
    void OnSelect() override { Show(); }
    void OnDeselect() override { Hide(); }

    static void Describe(Engine::Type<UITooltip>& type);

private:
    Engine::Text* Label(std::string_view name) const;

    Engine::Ref<Engine::SceneObject> _tipGO;
};

}  // namespace Tavro::Gameplay::Core::Tooltip
