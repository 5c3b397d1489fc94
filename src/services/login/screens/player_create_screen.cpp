#include "services/login/screens/player_create_screen.h"

#include "engine/animation/animator.h"
#include "engine/animation/tween_animation.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/input_field.h"
#include "engine/text/localisation.h"
#include "flow/machine/game_flow.h"
#include "framework/debug_logger.h"
#include "framework/delay_do_helper.h"
#include "services/login/pipeline/player_login.h"
#include "ui/random_name_system.h"

namespace Tavro::GameModel::LoginSystem {

using Gameplay::Common::Gender;
using Gameplay::Core::GameFlow;

void UICharacter::Describe(Engine::Type<UICharacter>& type) {
    type.Fields(TAVRO_MEMBERS(UICharacter, Button, ButtonImage, Tween));
}

void UICharacter::Show(bool isChosen) const {
    const float brightness = isChosen ? 1.0f : 54 / 255.0f;
    if (ButtonImage) ButtonImage->SetColour({brightness, brightness, brightness, 1});
    if (!Tween) return;
    if (isChosen) return Tween->DoRestart(/*fromHere=*/false);
    Tween->DoPlayBackwards();
}

void UIPlayerCreate::Describe(Engine::Type<UIPlayerCreate>& type) {
    type.Inherit<UIScene>();
    type.Required(TAVRO_MEMBERS(UIPlayerCreate, _nameInput));
    type.Fields(
        TAVRO_MEMBERS(UIPlayerCreate, _randomButton, _createButton, _creating, _male, _female, _gender, _isCanShowUI));
}

void UIPlayerCreate::OnCreate() {
    UIScene::OnCreate();
    auto& login = PlayerLogin::Instance();
    login.Messages.OnMessage.Add(this, [this] { ShowCreating(false); });
    if (login.Info.IsSkipCreatePlayer) return CreatePlayerProcess();
    login.GetState<PlayerCreateState>()->OnCreatePlayer.Add(this, &UIPlayerCreate::OnCreatePlayer);
    SetButtonOnClickEvent(_randomButton, [this] { OnRandomNameRequest(); });
    SetButtonOnClickEvent(_createButton, [this] { CreatePlayerProcess(); });
    SetButtonOnClickEvent(_male.Button, [this] { Choose(Gender::Male); });
    SetButtonOnClickEvent(_female.Button, [this] { Choose(Gender::Female); });
    Choose(_gender);
}

void UIPlayerCreate::SetButtonOnClickEvent(const Engine::Ref<Engine::Button>& button, std::function<void()> action) {
    if (!button) return Framework::DebugLogger::LogError("[UIPlayerCreate.SetButtonOnClickEvent] button is null.");
    button->OnClick.Add(this, std::move(action));
}

void UIPlayerCreate::Choose(Gender gender) {
    _gender = gender;
    _male.Show(gender == Gender::Male);
    _female.Show(gender == Gender::Female);
}

void UIPlayerCreate::OnRandomNameRequest() {
    using namespace Gameplay::Core::NameSystem;
    using enum NameLocalization;
    const std::string& language = Engine::Localisation::Current().CurrentLanguage().Name;
    const auto names = language == "Chinese (Traditional)" ? ChineseTraditional
                       : language == "Japanese"            ? Japanes
                                                           : English;
    _nameInput->Suggest(
        RandomNameSystem().GenerateName(names, _gender == Gender::Male ? NameType::Male : NameType::Female));
}

void UIPlayerCreate::CreatePlayerProcess() {
    if (std::exchange(_isCreating, true)) return;
    ShowCreating(true);
    StartRoutine(PlayerLogin::Instance().CreatePlayer(_isCanShowUI, {this, &UIPlayerCreate::OnCreatePlayerFinish}));
}

void UIPlayerCreate::ShowCreating(bool isShown) const {
    if (_creating) _creating->SetActive(isShown);
}

void UIPlayerCreate::OnCreatePlayer(PlayerCreateState::Create create) { create(_nameInput->Content(), _gender); }

void UIPlayerCreate::OnCreatePlayerFinish(bool isSuccess, IState*) {
    const PlayerLoginInfo& info = PlayerLogin::Instance().Info;
    if (isSuccess) {
        info.Publish();
        return GameFlow::Controller()->SetTrigger(GameFlow::IsFinished);
    }
    _isCreating = false;
    ShowCreating(false);
    if (info.IsSkipCreatePlayer) Framework::DelayDoHelper::DelayDoAction({this, &UIPlayerCreate::CreatePlayerProcess});
}

}  // namespace Tavro::GameModel::LoginSystem
