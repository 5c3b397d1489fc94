#pragma once

#include <optional>
#include <string>

#include "ui/view/ui_base.h"

namespace Tavro::Gameplay::Core::UI {

class IUIButton {
public:
    virtual ~IUIButton() = default;

    virtual bool IsVisible() const = 0;
    virtual void SetIsVisible(bool visible) = 0;
    virtual bool IsAutoRecover() const = 0;
    virtual void SetIsAutoRecover(bool recovers) = 0;
    virtual bool IsInteractable() const = 0;
    virtual void SetIsInteractable(bool interactable) = 0;
    /// How long a click locks it; 0 or less frees it at once.
    virtual void SetAutoRecoverTime(float seconds) = 0;

    Event<> OnClickCallBack;
};

/// Stands beside a canvas button and turns its click into a callback. It can lock itself after each click, for seconds
/// of real time, so that a double tap sends no request twice.
class UIButton : public Component, public IUIButton {
public:
    bool IsVisible() const override { return Object().IsActive(); }
    void SetIsVisible(bool visible) override { Object().SetActive(visible); }
    bool IsAutoRecover() const override { return _isAutoRecover; }
    void SetIsAutoRecover(bool recovers) override { _isAutoRecover = recovers; }
    bool IsInteractable() const override;
    void SetIsInteractable(bool interactable) override;
    void SetAutoRecoverTime(float seconds) override;

    /// Null, with an error in the log, when its object has none.
    Button* CanvasButton() const;

    static void Describe(Type<UIButton>& type);

protected:
    void OnStart() override;

private:
    void OnUpdate() override;
    void Clicked();

    mutable Ref<Button> _canvasButton;
    bool _isAutoRecover = false;
    float _autoRecoverTime = 5;
    std::optional<double> _recoverTime;  // when the lock ends
};

/// A button that code makes and puts into a group.
class UIGroupButton : public SceneBehaviour<UIButton, KeepOnMove::WorldPose> {
public:
    static void Describe(Type<UIGroupButton>& type);
};

class UIGroupButtonWithName : public UIGroupButton {
public:
    void SetName(const std::string& name);
    static void Describe(Type<UIGroupButtonWithName>& type);

private:
    Ref<Text> _buttonName;
};

}  // namespace Tavro::Gameplay::Core::UI
