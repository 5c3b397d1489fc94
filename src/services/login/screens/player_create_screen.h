#pragma once

#include <functional>

#include "framework/ui_scene.h"
#include "services/login/pipeline/server_states.h"

namespace Tavro::Engine {
class Button;
class CanvasImage;
class InputField;
class TweenAnimation;
}  // namespace Tavro::Engine

namespace Tavro::GameModel::LoginSystem {

/// One of the two figures that a new player chooses from.
struct UICharacter {
    Engine::Ref<Engine::Button> Button;
    Engine::Ref<Engine::CanvasImage> ButtonImage;
    Engine::Ref<Engine::TweenAnimation> Tween;

    void Show(bool isChosen) const;
    static void Describe(Engine::Type<UICharacter>& type);
};

/// Lets the player name themselves and choose a figure, creates the player and enters the game.
class UIPlayerCreate : public Gameplay::Core::LoadUISceneSystem::UIScene {
public:
    static void Describe(Engine::Type<UIPlayerCreate>& type);

private:
    void OnCreate() override;

    void SetButtonOnClickEvent(const Engine::Ref<Engine::Button>& button, std::function<void()> action);
    void Choose(Gameplay::Common::Gender gender);
    void OnRandomNameRequest();
    void CreatePlayerProcess();
    void ShowCreating(bool isShown) const;
    void OnCreatePlayer(PlayerCreateState::Create create);
    void OnCreatePlayerFinish(bool isSuccess, IState*);

    Engine::Ref<Engine::InputField> _nameInput;
    Engine::Ref<Engine::Button> _randomButton, _createButton;
    Engine::Ref<Engine::SceneObject> _creating;  // covers the page meanwhile
    UICharacter _male, _female;
    Gameplay::Common::Gender _gender = Gameplay::Common::Gender::Male;
    bool _isCanShowUI = true;
    bool _isCreating = false;
};

}  // namespace Tavro::GameModel::LoginSystem
