#pragma once

#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Halvane {

/// The base of every row, tile and card of a list: a number, a selection, and a mask that can be laid over it.
class UIUnit : public Engine::Component {
public:
    Engine::Event<UIUnit*> OnClick, OnSelectionChange;
    Engine::Event<UIUnit*, bool> OnToggleChanged;
    /// Its number in its group, from 1; 0 while it is pooled. A screen may give it another.
    int Index = 0;

    // For the buttons and toggles of its template.
    void Click() { OnClick(this); }
    void OnToggle(bool isOn) { OnToggleChanged(this, isOn); }

    bool IsSelected() const { return _isSelected; }
    /// Tells of it also when nothing has changed.
    void SetSelected(bool selected);

    /// Whether the mask was last shown.
    bool IsMask() const { return _isMask; }
    virtual void ShowMask(bool show, int cdmax = 0);
    /// Gives the mask its shape; it stays as visible as it was.
    void SetMaskOutline(Engine::Asset<Engine::Sprite> sprite);

    static void Describe(Engine::Type<UIUnit>& type);

protected:
    void OnStart() override;

    /// A radial gauge over the whole unit; made, hidden, when it is first asked for.
    Engine::SceneObject& CardMask();
    void SetCardMask(Engine::SceneObject* mask) { _mask = mask; }

    bool _preBuildMask = false;

private:
    Engine::Colour _maskColor{0, 0, 0, 1};
    Engine::Ref<Engine::SceneObject> _mask;
    bool _isSelected = false, _isMask = false;
};

}  // namespace Tavro::Gameplay::Halvane
