#pragma once

#include <map>
#include <string>

#include "records/battle_enums.h"
#include "ui/tweens/tween_animation_controller.h"

namespace Tavro::Engine {
class Toggle;
}

namespace Tavro::Gameplay::Halvane {

/// Where one side's emotes appear. An emote is a place in EmojiConfig's battle list; its icon is loaded on first use.
class UIBattleEmoji : public Engine::Component {
public:
    /// One that the list doesn't have shows nothing.
    void PlayEmoticon(int index);

    static void Describe(Engine::Type<UIBattleEmoji>&) {}

private:
    void OnDestroy() override;
    void PlayEmotionIcon(int index);
    void LoadEmotionIcon(int index, const std::string& iconName);
    void OnLoadEmotionIconFinish(int index, Core::UI::TweenAnimationController* icon);

    std::map<int, Engine::Ref<Core::UI::TweenAnimationController>> _tweenControllers;  // none while it loads
};

/// The button with the list of emotes, and the emotes of both sides.
class UIBattleEmoticons : public Engine::Component {
public:
    /// For the list's buttons, which give their index as a text.
    void SendEmojiMessage(const std::string& text);
    void SendEmojiAction(int index);
    void PlayEmoticonAction(HVCamp camp, int index);

    static void Describe(Engine::Type<UIBattleEmoticons>& type);

private:
    void OnCreate() override;
    void OnValueChangedAction(bool isOn);
    /// Closes the list when the next finger lifts, wherever that is.
    Engine::Routine CheckActive();

    Engine::Ref<Core::UI::TweenAnimationController> _tweenController;
    Engine::Ref<Engine::Toggle> _toggle;
    Engine::Ref<UIBattleEmoji> _playerEmoji, _enemyEmoji;
};

}  // namespace Tavro::Gameplay::Halvane
