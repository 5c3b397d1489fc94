#pragma once

#include <string>
#include <vector>

#include "engine/animation/ease.h"
#include "engine/core/curve.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Halvane {

class ShakeController;
class UIBattleEndingAnimator;

/// Names the winner, counts both shares of the field up, and pushes the seam between the sides towards the loser.
class UIBattleEnding : public Engine::Component {
public:
    enum class WinType : int32_t { Draw = 0, PlayerWinner = 1, EnemyWinner = 2 };

    /// Something that moves with the seam, once that has gone more than this part of its way.
    struct ScoreBarItem {
        Engine::Ref<Engine::SceneObject> Object;
        float Ratio = 0;
        static void Describe(Engine::Type<ScoreBarItem>& type);
    };

    float SumScoreValue() const { return _playerScoreValue + _enemyScoreValue; }

    // What the tweens write, in percent of the field.
    void SetPlayerScoreValue(float value);
    void SetEnemyScoreValue(float value);
    /// From the mean of both shares to the own one.
    void SetScoreBarValue(float value);

    static void Describe(Engine::Type<UIBattleEnding>& type);

private:
    void OnCreate() override;
    void OnBattleEndingAction();
    void RefreshInfo();
    void RefreshWinnerType();
    void RefreshScore();
    Engine::Routine PlayAudio();
    Engine::Routine PlayScoreTweener();
    void Count(float from, float to, void (UIBattleEnding::*set)(float));

    Engine::Ref<UIBattleEndingAnimator> _animatorController;
    std::string _winnerTypeName = "WinnerType", _winnerTriggerName = "WinnerTrigger";
    Engine::Ref<Engine::Text> _winnerOfOthers;  // the verdict for who only watches
    Engine::Ref<Engine::Text> _playerName, _playerInteger, _playerDecimal, _enemyName, _enemyInteger, _enemyDecimal;
    Engine::Ref<Engine::CanvasImage> _playerIcon, _enemyIcon;
    float _audioDelayTime = 0;
    std::string _audioName;  // of a draw; a winner brings their own
    float _delayTime = 0, _easeTime = 1;
    Engine::Ease _easeType = Engine::Ease::Linear;
    float _playerScoreValue = 0, _enemyScoreValue = 0;
    std::vector<ScoreBarItem> _scoreBarItems;
    float _scoreBarRange = 1920;
    Engine::Curve _scoreBarCurve = Engine::Curve::Line(0, 0, 1, 0);
    Engine::Ref<ShakeController> _scoreBarShakeController;
};

}  // namespace Tavro::Gameplay::Halvane
