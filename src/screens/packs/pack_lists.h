#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/routine.h"
#include "framework/message_cmd.h"
#include "screens/packs/panel_animators.h"
#include "screens/rewards/exp_bar.h"
#include "screens/rewards/reward_data.h"
#include "ui/tweens/tween_animation_controller.h"

namespace Tavro::Engine {

class Button;
class CanvasImage;
class SceneObject;
class Text;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// A step of the pack show whose items come in one after the other; it is ready when the player has dismissed it.
class PackList : public Engine::Component, public MessageSystem::ICheckReady {
public:
    bool IsReady() const override { return _isReady; }
    void OnOpenUI(const MessageSystem::ReadyCollector& collect);
    virtual void OpenUI() = 0;
    void OnBtnClick();
    void OnGoOutStateTrigger();

    static void Describe(Engine::Type<PackList>& type);

protected:
    /// Shows the panel with so many of its items, which are those of the result. There may be fewer.
    template <class Item>
    std::vector<Item*> ShowItems(size_t count);

    bool _isReady = false;

private:
    Engine::Routine PlayIn(float waitTime);

    Engine::Ref<Engine::SceneObject> _canvas, _group;
    Engine::Ref<Core::UI::TweenAnimationDelayController> _tweens;
    Engine::Ref<PackPanelAnimator> _animator;
    Engine::Ref<Engine::Button> _button;
};

/// One reward of the list, as it stands afterwards.
class UIRewardListInfo : public Engine::Component {
public:
    void SetReward(const RewardData& reward);

    static void Describe(Engine::Type<UIRewardListInfo>& type);

private:
    Engine::Ref<Engine::SceneObject> _cardFace, _currencyFace, _newMark, _levelUpMark;
    Engine::Ref<Engine::Text> _amountText, _dustText;
    Engine::Ref<UIExpBar> _expBar;
};

/// All that came out of the pack.
class UIRewardList : public PackList {
public:
    void OpenUI() override;

    static void Describe(Engine::Type<UIRewardList>& type);

private:
    void OnStart() override;
};

namespace BoosterPack {

class UIHeadIcon : public Engine::Component {
public:
    void SetIcon(const std::string& name);

    static void Describe(Engine::Type<UIHeadIcon>& type);

private:
    Engine::Ref<Engine::CanvasImage> _image;
};

}  // namespace BoosterPack

/// The head icons that the pack's new cards unlocked.
class UIHeadIconList : public PackList {
public:
    void OpenUI() override;

    static void Describe(Engine::Type<UIHeadIconList>& type);

private:
    void OnStart() override;
};

}  // namespace Tavro::Gameplay::Halvane
