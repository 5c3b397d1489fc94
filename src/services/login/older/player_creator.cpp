/*
 * Finds out whether the account has a player and, if it has none, creates one from the name and
 * gender given on a screen. UIPlayerCreate turns button clicks into events; PlayerCreator listens
 * to them, sends requests through its agent and reads or suggests the name through
 * IUIPlayerCreate. Both of its requests start a deadline that the answer stops. StartPlayerCreate
 * has to supply the screen before the click handlers can run, as they use it directly.
 * PlayerCreateProtocolAgent offers the same two exchanges by command code, with one callback slot
 * for each.
 */
#include "services/login/older/player_creator.h"

#include "engine/canvas/button.h"
#include "engine/canvas/input_field.h"
#include "engine/canvas/rectangle.h"
#include "engine/text/localisation.h"
#include "foundation/log.h"
#include "framework/script_localization.h"
#include "services/login/older/older_connection.h"
#include "ui/dialog/ask.h"
#include "ui/random_name_system.h"

namespace Tavro::Gameplay::Core::PlayerCreate {

using Common::Gender;
using Foundation::ShareLogger;
using NameSystem::NameLocalization;
using NameSystem::NameType;
using NameSystem::RandomNameSystem;
namespace Created = Common::CreatePlayerRespCmdHelper;
namespace Terms = Framework::ScriptLocalization;

void UIPlayerCreate::Describe(Engine::Type<UIPlayerCreate>& type) {
    using Self = UIPlayerCreate;
    type.Inherit<UIScene>();
    type.Required(TAVRO_MEMBERS(Self, _nameInput, _randomButton, _createButton));
    type.Fields(TAVRO_MEMBERS(Self, _male, _female));
}

std::string UIPlayerCreate::InputName() const { return _nameInput->Content(); }

void UIPlayerCreate::SetInputName(std::string name) { _nameInput->Suggest(std::move(name)); }

void UIPlayerCreate::OnStart() {
    _randomButton->OnClick.Add(this, [this] { OnClickRandomBtn(); });
    _createButton->OnClick.Add(this, [this] { OnClickCreateBtn(); });
    _male.Button->OnClick.Add(this, [this] { Choose(Gender::Male); });
    _female.Button->OnClick.Add(this, [this] { Choose(Gender::Female); });
    // Gives the screen a choice before the first click. PlayerCreator starts with male as well, so
    // the two agree even if this event is raised before the creator has subscribed.
    Choose(Gender::Male);
}

// Both characters are updated on each choice, so exactly one is shown as chosen, and listeners are
// told after the screen has changed.
void UIPlayerCreate::Choose(Gender gender) {
    _male.Show(gender == Gender::Male);
    _female.Show(gender == Gender::Female);
    OnClickGenderBtn(gender);
}

void UIObjectAnchorHelper::Describe(Engine::Type<UIObjectAnchorHelper>& type) {
    using Self = UIObjectAnchorHelper;
    type.Fields(TAVRO_MEMBERS(Self, _leftAnchor, _rightAnchor, _offset));
}

void UIObjectAnchorHelper::OnUpdate() {
    auto* rectangle = Object().Get<Engine::Rectangle>();
    if (!rectangle || !_leftAnchor || !_rightAnchor) return;
    // Local positions are compared, so the anchors need a common parent for the difference to be
    // their distance. With anchors at x = -100 and x = 150 and an offset of 10, the width is 150 +
    // 100 + 20 = 270. The left anchor has to have the smaller x, or the difference turns negative.
    rectangle->SetWidth(_rightAnchor->LocalPosition().x - _leftAnchor->LocalPosition().x + 2 * _offset);
}

PlayerCreator::PlayerCreator() : _agent(Login::GameServerConnection::GameServicePeer()) {}

void PlayerCreator::GetHavePlayer(Foundation::Handler<void(bool)> callback) {
    _onHavePlayer.Add(std::move(callback));
    _deadline.Start();
    _agent.SendGetHavePlayerInfoRequest({this, &PlayerCreator::OnGetHavePlayerInfo});
}

void PlayerCreator::OnGetHavePlayerInfo(bool hasPlayer) {
    // Stopped before the callback runs, because PlayerCreateEvent drops this creator from within
    // it when the account has a player.
    _deadline.Stop();
    _onHavePlayer(hasPlayer);
}

void PlayerCreator::StartPlayerCreate(Engine::Ref<IUIPlayerCreate> screen, Foundation::Handler<void()> onFinish) {
    _screen = screen;
    _onFinish = std::move(onFinish);
    screen->OnClickCreateBtn.Add(this, &PlayerCreator::OnCreatePlayerClickHandler);
    screen->OnClickRandomBtn.Add(this, &PlayerCreator::OnRandomNameRequest);
    screen->OnClickGenderBtn.Add(this, &PlayerCreator::OnChangeGender);
    // IUIPlayerCreate has no means of showing itself, so the cast asks whether the object is a UI
    // scene too; one that isn't is left as it is. The handlers are attached first, so the scene
    // becomes active with its buttons already answered.
    if (auto* scene = dynamic_cast<LoadUISceneSystem::IUIScene*>(screen.Get())) scene->SetSceneActive(true);
}

void PlayerCreator::OnRandomNameRequest() {
    const std::string& language = Engine::Localisation::Current().CurrentLanguage().Name;
    // English and Japanese have their own names; any other language, simplified Chinese included,
    // gets the traditional Chinese ones.
    const auto names = language == "English"    ? NameLocalization::English
                       : language == "Japanese" ? NameLocalization::Japanes
                                                : NameLocalization::ChineseTraditional;
    _screen->SetInputName(
        RandomNameSystem().GenerateName(names, _gender == Gender::Male ? NameType::Male : NameType::Female));
}

// The exchange reads the old flag and sets it in one step: the first click gets false and goes on,
// and a second gets true and returns, until OnCreatePlayerResponse clears the flag. The name is
// read from the screen at the click, so later typing doesn't change the request.
void PlayerCreator::OnCreatePlayerClickHandler() {
    // Only the first of two answers would be heard: its no, and not the other's new player.
    if (std::exchange(_isCreating, true)) return;
    _deadline.Start();
    _agent.SendCreatePlayerRequest(_screen->InputName(), _gender, {this, &PlayerCreator::OnCreatePlayerResponse});
}

void PlayerCreator::OnCreatePlayerResponse(Created::Result result, int64_t playerId, const std::string& name) {
    using enum Created::Result;
    _deadline.Stop();
    // Cleared for each result, so that after a refused name the player can change it and press the
    // button again.
    _isCreating = false;
    auto& log = ShareLogger::Instance();
    log.Debug("[CharacterCreateHelper.OnCreatePlayerResponse] Get:{0}, {1}, {2}", result, playerId, name);
    const auto tell = [](Terms::Term text) { UI::ShowNotice(Terms::UI_Popup::Prompt, text); };
    switch (result) {
        // Both results end the step, since the flow needs the account to have a player and not
        // that this very request made it.
        case Success:
        case AlreadyHasPlayer:  // whose answer was lost
            log.Debug("[CharacterCreateHelper.OnCreatePlayerResponse] end");
            return _onFinish.Notify();
        // The three naming refusals tell the player what to change, while other results are just
        // logged. None of them notifies _onFinish, so the creation screen stays for another try.
        case NamingRuleInvalidLength: tell(Terms::Error_CreatePlayer::NameInvalidFormat); break;
        case NamingRuleInvalidChar: tell(Terms::Error_CreatePlayer::NameInvalidSymbol); break;
        case NameUsed: tell(Terms::Error_CreatePlayer::NameUsed); break;
        default: break;
    }
    log.Error("[PlayerCreateAgent.OnCreatePlayerResponse] result = {0}", result);
}

// Two scripts with three types of ten names each make 60 names under six headings. The output is
// for reading by eye; nothing is checked.
void PlayerCreator::RandomNameUnitTest() {
    for (const auto& [script, names] : {std::pair("CHT", NameLocalization::ChineseTraditional),
                                        std::pair("CHS", NameLocalization::ChineseSimplified)}) {
        for (const NameType type : {NameType::All, NameType::Male, NameType::Female}) {
            ShareLogger::Instance().Warn("Random 10 {0} {1} Type", script, type);
            for (int i = 0; i < 10; ++i)
                ShareLogger::Instance().Debug("{0}", RandomNameSystem().GenerateName(names, type));
        }
    }
}

PlayerCreateProtocolAgent::PlayerCreateProtocolAgent(SubsystemCategory category) : ServerAgentBase(category) {
    _handlerDict = {
        {Common::GetMyPlayerInfoRespCmdHelper::Code, {this, &PlayerCreateProtocolAgent::OnGetMyPlayerInfoResponse}},
        {Created::Code, {this, &PlayerCreateProtocolAgent::OnCreatePlayerResponse}}};
}

void PlayerCreateProtocolAgent::SendGetHavePlayerInfoRequest(
    PlayerAccount::PlayerCreateAgent::HasPlayerCallback callback) {
    // There is one slot for this kind of request, so a second call before the answer replaces the
    // first callback. Send one at a time.
    _onHasPlayer = std::move(callback);
    SendCommand(Common::GetMyPlayerInfoReqCmdHelper::Code, Foundation::Params());
}

void PlayerCreateProtocolAgent::SendCreatePlayerRequest(
    const std::string& name, Gender gender, PlayerAccount::PlayerCreateAgent::CreatePlayerCallback callback) {
    _onCreated = std::move(callback);
    SendCommand(Common::CreatePlayerReqCmdHelper::Code,
                Common::CreatePlayerReqCmdHelper::CreatePayload(name, gender, 0, 0));
}

void PlayerCreateProtocolAgent::OnGetMyPlayerInfoResponse(Framework::IServerPeer&,
                                                          const Foundation::Params& parameters) {
    bool hasPlayer = false;
    // An answer that can't be parsed leaves the callback in its slot without notifying it, so a
    // caller that must not wait forever needs a time limit of its own.
    if (!Common::GetMyPlayerInfoRespCmdHelper::ParsePayload(parameters, hasPlayer))
        return ShareLogger::Instance().Error("[GameServerAgent.OnGetMyPlayerInfoResponse] parse failed");
    // The slot is emptied before the callback runs, so the callback can send a new request without
    // its own handler being wiped afterwards.
    std::exchange(_onHasPlayer, nullptr).Notify(hasPlayer);
}

void PlayerCreateProtocolAgent::OnCreatePlayerResponse(Framework::IServerPeer&, const Foundation::Params& parameters) {
    Created::Result result{};
    int64_t playerId = 0;
    std::string name;
    if (!Created::ParsePayload(parameters, result, playerId, name))
        return ShareLogger::Instance().Error("[GameServerAgent.OnCreatePlayerResponse] parse failed");
    // Emptied first for the same reason as _onHasPlayer. The result is passed on as parsed,
    // refusals included, so the callback has to tell success from failure.
    std::exchange(_onCreated, nullptr).Notify(result, playerId, name);
}

}  // namespace Tavro::Gameplay::Core::PlayerCreate
