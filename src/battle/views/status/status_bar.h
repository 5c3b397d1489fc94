#pragma once

#include <vector>

#include "battle/views/status/status_info.h"
#include "engine/core/assets.h"
#include "engine/core/component.h"
#include "engine/core/math.h"

namespace Tavro::Engine {
class CanvasImage;
class LayoutGroup;
class Slider;
class Sprite;
class Text;
}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane::UI {

/// A part of a status bar.
class IUIStatusBarable {
public:
    virtual ~IUIStatusBarable() = default;
    virtual void Init(int level, float maxHP, float maxTime, bool shieldActive, float range) = 0;
    virtual void Release() = 0;
    virtual void SetHPRange(float maxHP, float minHP) = 0;
    virtual void SetHP(float hp) = 0;
    virtual void SetTimeRange(float maxTime, float minTime) = 0;
    virtual void SetTime(float time) = 0;
    virtual void SetShieldActive(bool active) = 0;
};

/// The root of a status bar: reads its unit in every frame and feeds all parts below it.
class UIStatusBarHelper : public Engine::Component {
public:
    Engine::Ref<IStatusInitable> StatusInfo;

    void Init(IStatusInitable& statusInfo);
    void Release();
    bool IsReady() const { return static_cast<bool>(StatusInfo); }
    void SetShieldActive(bool active);
    const std::vector<Engine::Ref<IUIStatusBarable>>& StatusObjects();

    static void Describe(Engine::Type<UIStatusBarHelper>&) {}

private:
    void OnUpdate() override;

    std::vector<Engine::Ref<IUIStatusBarable>> _statusObjects;
};

/// Level, hit points, remaining time and shield of a unit. Hit points show from the first damage on and the time from
/// its first lost second; all goes when either has run out. Thin lines divide the hit points into equal amounts.
class UIStatusHPBar : public Engine::Component, public IUIStatusBarable {
public:
    /// The look of the bar for units with a radius below `Range`.
    struct RangeInfo {
        float Range = 0;
        Engine::Vec2 SliderSize{0};
        Engine::Asset<Engine::Sprite> HPSprite, TimeSprite;

        static void Describe(Engine::Type<RangeInfo>& type);
    };

    void Init(int level, float maxHP, float maxTime, bool shieldActive, float range) override;
    void Release() override;
    void SetHPRange(float maxHP, float minHP) override;
    void SetHP(float hp) override;
    void SetTimeRange(float maxTime, float minTime) override;
    void SetTime(float time) override;
    void SetShieldActive(bool active) override;
    void SetLevel(int level);
    void SetRange(float range);

    /// How many lines the bar has, lit or not.
    int LineCount() const { return _lineCount; }

    static void Describe(Engine::Type<UIStatusHPBar>& type);

private:
    void OnCreate() override;
    void OnUpdate() override;
    void CheckVisible(Engine::Slider& slider, const Engine::Slider& other);
    void Collapse();
    int LinesWithin(float hp) const;
    void UpdateLineObjects();
    void UpdateLineImages();

    Engine::Ref<Engine::Text> _levelText;
    Engine::Ref<Engine::Slider> _hpSlider, _timeSlider;
    Engine::Ref<Engine::CanvasImage> _hpImage, _timeImage, _shieldImage;
    Engine::Ref<Engine::CanvasImage> _lineImage;  // the pattern of a line, never drawn itself
    Engine::Ref<Engine::LayoutGroup> _layoutGroup;
    float _unitHP = 100;
    std::vector<RangeInfo> _rangeInfos;  // by rising range

    Engine::Vec2 _sliderSizeCache{0};
    std::vector<Engine::Ref<Engine::CanvasImage>> _lineObjectCache;
    int _lineCount = 0;
    bool _isLineAnchorDirty = false;
};

}  // namespace Tavro::Gameplay::Halvane::UI
