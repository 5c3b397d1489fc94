#pragma once

#include <any>

#include "ui/icons/icon_data.h"

namespace Tavro::Engine {

class GridLayout;
class ProgressBar;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Core::UI {

TAVRO_ENUM(CanvasType, int32_t, Other, Image, Text)

/// One part of the icon's template.
class UIIconUnit : public Component {
public:
    IconUnitTypeEnum UnitType{};
    CanvasType UIType = CanvasType::Other;

    // Null, with an error in the log, when it is of another UIType.
    CanvasImage* Image() const;
    Text* Label() const;
    SceneObject* Other() const;

    static void Describe(Type<UIIconUnit>& type);

private:
    void OnCreate() override;
    bool Is(CanvasType wanted, std::string_view getter) const;

    Ref<SceneObject> _targetCanvasObject;
};

class IUIIconStarUnit {
public:
    virtual ~IUIIconStarUnit() = default;
    virtual void SetStar(int count) = 0;
};

/// A row of gold stars, filled up with grey ones, that shares the width of its container.
class UIIconStarUnit : public Component, public IUIIconStarUnit {
public:
    /// They stand a frame later.
    void SetStar(int count) override;

    static void Describe(Type<UIIconStarUnit>& type);

private:
    void OnCreate() override;
    void OnEnable() override { FitGridLater(); }
    void FitGrid();
    void FitGridLater();
    void MakeStars();

    Ref<SceneObject> _starImgae, _starGrayImgae;
    Ref<Engine::GridLayout> _container;
    int _maxStar = 6;
    int _lastStarNum = 0;
};

class IUIIconFragment {
public:
    virtual ~IUIIconFragment() = default;
    virtual void SetValue(int value, int maximum) = 0;
};

/// The bar of a fragment, with an effect for more than enough.
class UIIconFragmentUnit : public Component, public IUIIconFragment {
public:
    void SetValue(int value, int maximum) override;

    static void Describe(Type<UIIconFragmentUnit>& type);

private:
    Ref<SceneObject> _effectImage;
    Ref<Engine::ProgressBar> _progressbar;
    Ref<Text> _progressbarText;
};

class IUIIconCustomData {
public:
    virtual ~IUIIconCustomData() = default;

    /// Null when nothing is kept; throws std::bad_any_cast when something else is.
    template <class T>
    T* GetData() {
        return _data.has_value() ? &std::any_cast<T&>(_data) : nullptr;
    }
    template <class T>
    void SetData(T data) {
        _data = std::move(data);
    }

private:
    std::any _data;
};

/// Keeps anything for the owner of an icon.
class UIIconCustomData : public Component, public IUIIconCustomData {
public:
    static void Describe(Type<UIIconCustomData>&) {}
};

}  // namespace Tavro::Gameplay::Core::UI
