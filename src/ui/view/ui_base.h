#pragma once

#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Core::UI {

class IUIBase {
public:
    virtual ~IUIBase() = default;
    virtual void OpenUI() = 0;
    virtual void CloseUI() = 0;
};

/// The base of every view: it is shown and hidden with its object.
class UIBase : public Component, public IUIBase {
public:
    void OpenUI() override { Object().SetActive(true); }
    void CloseUI() override { Object().SetActive(false); }

    static void Describe(Type<UIBase>& type);
};

/// A widget that code makes, moves and destroys.
class IUISceneBehaviour {
public:
    virtual ~IUISceneBehaviour() = default;
    /// Null makes it a root of its scene.
    virtual void SetParent(SceneObject* parent) = 0;
    /// At once, or at the end of the frame.
    virtual void DestroySelf(bool isImmediate) = 0;
    virtual void SetActive(bool active) = 0;

    template <class T>
    T* GetComponent() const {
        return Widget().Get<T>();
    }

protected:
    virtual SceneObject& Widget() const = 0;
};

/// What stays as it is when a widget gets another parent.
enum class KeepOnMove { LocalValues, WorldPose };

/// Makes a component an IUISceneBehaviour through its own object.
template <class Base, KeepOnMove Keeps = KeepOnMove::LocalValues>
class SceneBehaviour : public Base, public IUISceneBehaviour {
public:
    void SetParent(SceneObject* parent) override { Widget().SetParent(parent, Keeps == KeepOnMove::WorldPose); }
    void DestroySelf(bool isImmediate) override { isImmediate ? Widget().DestroyNow() : Widget().Destroy(); }
    void SetActive(bool active) override { Widget().SetActive(active); }

protected:
    SceneObject& Widget() const override { return this->Object(); }
};

}  // namespace Tavro::Gameplay::Core::UI

namespace Tavro::Gameplay::Halvane {

/// The base of the game's screen controllers.
class UIHelper : public Core::UI::UIBase {
public:
    /// Runs when the component starts.
    virtual void Start() {}
    /// Exactly as a press would; a missing button does nothing.
    void DoClick(Engine::Button* button);

    static void Describe(Engine::Type<UIHelper>& type);

protected:
    void OnStart() override { Start(); }
};

}  // namespace Tavro::Gameplay::Halvane
