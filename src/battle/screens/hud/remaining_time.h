#pragma once

#include <string>
#include <vector>

#include "battle/screens/hud/sliding_widget.h"

// What shows the time that is left. Each hears of it in seconds, about ten times a second, and serves one battle.

namespace Tavro::Gameplay::Halvane {

/// The clock.
class UITimeInfo : public SlidingWidget {
public:
    bool IsActivedEndHint = false;

    void BrocastRemainTimeAction(float seconds);

    static void Describe(Engine::Type<UITimeInfo>& type);

private:
    void OnCreate() override;
    void CheckEndHint(float seconds);
    void UpdateRemainTime(float seconds);

    Engine::Ref<Engine::Text> _minute, _semicolon, _second;
    float _endHintTime = 60;
    Engine::Colour _endHintColor{1, 0, 0, 1};
    int _timeCache = 0;
};

/// Shows and sounds each of the last seconds once.
class UIBattleFinalCountDown : public Engine::Component {
public:
    void BrocastRemainTimeAction(float seconds);

    static void Describe(Engine::Type<UIBattleFinalCountDown>& type);

private:
    void OnCreate() override;

    float _activeTime = 10;  // the next second to announce
    Engine::Ref<Core::UI::TweenAnimationController> _tweenController;
    Engine::Ref<Engine::CanvasImage> _timeIcon;
    // By the seconds that are left.
    std::vector<Engine::Asset<Engine::Sprite>> _numberIcon;
    std::vector<std::string> _audioName;
};

/// The seconds until a side has won because it holds most of the field. There is one for each side.
class UIWinCountDown : public Engine::Component {
public:
    void BrocastRemainTimeAction(float remaining);

    static void Describe(Engine::Type<UIWinCountDown>& type);

private:
    void OnCreate() override;
    void Show(int seconds);

    bool _isOwnSide = false;
    Engine::Ref<Engine::SceneObject> _plate, _alarm;  // shown while the seconds run
    float _growth = 0;                                // with each second, as a part of its size
    Engine::Ref<Engine::Text> _seconds;
    Engine::Ref<Core::UI::TweenAnimationController> _tweenController;
    std::string _audioName;
    int _shownSeconds = 0;
};

/// Switches objects on when the end is near.
class UIBattleHint : public Engine::Component {
public:
    bool IsActived = false;

    void BrocastRemainTimeAction(float seconds);
    void SetHintsActive(bool active);

    static void Describe(Engine::Type<UIBattleHint>& type);

private:
    void OnCreate() override;
    void OnDestroy() override { SetHintsActive(false); }

    float _activeTime = 60;
    std::vector<Engine::Ref<Engine::SceneObject>> _hints;
};

/// The same for an overlay, which goes when the fight is over.
class UIBattleWarningMask : public Engine::Component {
public:
    bool IsActived = false;

    void BrocastRemainTimeAction(float seconds);

    static void Describe(Engine::Type<UIBattleWarningMask>& type);

private:
    void OnCreate() override;
    void OnDestroy() override { SetShown(false); }
    void SetShown(bool isShown);

    float _activeTime = 60;
    Engine::Ref<Engine::SceneObject> _warningMask;
};

}  // namespace Tavro::Gameplay::Halvane
