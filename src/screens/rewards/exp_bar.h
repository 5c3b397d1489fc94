#pragma once

#include <vector>

#include "engine/animation/tween.h"
#include "engine/core/component.h"
#include "engine/core/routine.h"
#include "foundation/event.h"
#include "media/effects/effect_player.h"

namespace Tavro::Engine {

class Slider;
class Text;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// Runs tweens of one value one after the other.
class TweenProgressHelper : public Engine::Component {
public:
    using Setter = std::function<void(float)>;
    using Getter = std::function<float()>;

    Foundation::Event<> OnFinishEvent;

    /// Each run goes from start to end; the first begins that much further on.
    void StartProgress(Setter set, int count, float firstOffset, float start, float end, float duration);
    /// Each run begins with `setStep`, and then asks for its ends. One whose ends are equal takes no time.
    void StartProgress(Setter set, std::function<void(int)> setStep, Getter start, Getter end, int count,
                       float duration);
    /// Where it stands, without the finish event.
    void StopProgress();

    static void Describe(Engine::Type<TweenProgressHelper>&) {}

private:
    void OnDisable() override { StopProgress(); }
    Engine::Routine Run(Setter set, std::function<void(int)> setStep, Getter start, Getter end, int count,
                        float duration);

    Engine::TweenHandle _tween;
};

/// A card's level and experience: the template "rewards/exp_bar".
class UIExpBar : public Engine::Component {
public:
    Foundation::Event<> OnFinishEvent;
    /// With the new level.
    Foundation::Event<int> OnLevelUpEvent;

    int Lv() const { return _lv; }
    void SetLv(int level);
    void SetValue(int level, float current, float max, bool isTopLevel = false);
    /// Fills the bar level by level. `maxima` has an entry for each level from the first to the last.
    void LevelUp(int startLevel, int endLevel, float current, float gain, std::vector<float> maxima);
    void Stop();

    static void Describe(Engine::Type<UIExpBar>& type);

private:
    void OnCreate() override;
    void BeginStep(int step);
    float EndOfStep();
    void ShowExp(float exp);

    Engine::Ref<Engine::Text> _lvText, _expText, _maxText;
    Engine::Ref<Engine::Slider> _slider;
    float _duration = 0.5f;  // of one level
    Engine::Ref<TweenProgressHelper> _progress;

    int _lv = 0, _startLv = 0;
    size_t _step = 0;
    float _startExp = 0, _remainExp = 0, _usedExp = 0;
    bool _isTopLevel = false;
    std::vector<float> _maxima;
};

/// Plays an effect while a slider moves.
class UIExpBarSliderEffect : public Engine::Component {
public:
    static void Describe(Engine::Type<UIExpBarSliderEffect>& type);

private:
    void OnUpdate() override;

    Engine::Ref<Engine::Slider> _slider;
    Engine::Ref<Framework::EffectSystem::EffectPlayer> _effectPlayer;
    float _lastValue = 0;
};

}  // namespace Tavro::Gameplay::Halvane
