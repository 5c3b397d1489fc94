#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "framework/message_cmd.h"
#include "screens/packs/light_ball.h"
#include "screens/packs/pack_book.h"
#include "screens/packs/pack_effects.h"
#include "screens/packs/pack_flow.h"
#include "screens/rewards/reward_data.h"
#include "simulation/catalogue/catalogue_enums.h"
#include "ui/input/trigger_helpers.h"

namespace Tavro::Engine {

class CanvasGroup;
class SceneObject;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// Which light balls a number of rewards takes.
struct ArrangeData {
    int Count = 0;
    std::string IndexString;  ///< "0,2,4": a ball for each reward

    static void Describe(Engine::Type<ArrangeData>& type);
};

/// The opening of a pack: the player holds its book, lets go, and taps the lights that come out of it.
class UIBoosterPack : public Engine::Component, public MessageSystem::ICheckReady {
public:
    /// Every reward was revealed, or the rest skipped.
    bool IsReady() const override { return _isSkipped || (_isOpen && _revealedCount >= _clickObjs.size()); }
    void Skip();

    // For the animations.
    void OnBookHoldStateEnter();
    void OnBookChangeStateEnter();
    void OnBookOpenStateEnter();
    void OnBookOpenStateTrigger();
    void OnBookPlayback();
    void OnLightBallFlyFinish();
    void OnExit();

    static void Describe(Engine::Type<UIBoosterPack>& type);

private:
    void OnCreate() override;
    void OnStart() override;
    void OnDisable() override { Release(); }
    void OnDestroy() override;
    void Open();
    void Release();
    void Arrange();
    void Place(size_t reward, size_t ball);
    void CreateEffects();
    void StopHints();
    void OnRewardClosed(const RewardData& reward);
    void EndOpening();
    bool ShowsTrueRarity() const { return _isChanged && _shownRarity != _highestRarity; }

    Engine::Ref<Engine::SceneObject> _canvas;
    Engine::Ref<Engine::CanvasGroup> _raycaster;  // lets taps reach the light balls
    Engine::Ref<BoosterPackFlowHelper> _flowHelper;
    Engine::Ref<UIBoosterPackAnimator> _bookAnimator;
    Engine::Ref<UIEffectSetting> _effectSetting;
    Engine::Ref<UIEventListener> _bookButton;
    Engine::Ref<Engine::SceneObject> _skipButton, _flyTarget, _openBookEffect;
    std::vector<Engine::Ref<Engine::SceneObject>> _lightBalls;
    std::vector<ArrangeData> _arrangeDatas;

    std::vector<Engine::Ref<UIRewardClickObj>> _clickObjs;
    size_t _revealedCount = 0;
    HVRarity _shownRarity = HVRarity::Normal, _highestRarity = HVRarity::Normal;
    SwitchedEffect _hint, _hintAfterChange, _hintChange, _longPress, _open, _openAfterChange;
    bool _isChanged = false, _isOpen = false, _isSkipped = false;
};

}  // namespace Tavro::Gameplay::Halvane
