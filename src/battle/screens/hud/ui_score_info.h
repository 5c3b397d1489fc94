#pragma once

#include "battle/screens/hud/sliding_widget.h"

namespace Tavro::Engine {
class Slider;
}

namespace Tavro::Gameplay::Halvane {

/// How much of the field each side holds. Each of its texts and sliders may be missing.
class UIScoreInfo : public SlidingWidget {
public:
    void RefreshScore();
    /// In percent.
    void RefreshScoreValue(float ownShare, float otherShare);

    static void Describe(Engine::Type<UIScoreInfo>& type);

private:
    void OnUpdate() override;

    Engine::Ref<Engine::Text> _playerScore, _enemyScore;
    Engine::Ref<Engine::Slider> _playerSlider, _enemySlider;
    Engine::Vec2 _shownShares{-1};
};

}  // namespace Tavro::Gameplay::Halvane
