#pragma once

#include <memory>

#include "framework/ui_scene.h"
#include "services/agents/send_command_agent.h"
#include "services/login/older/answer_deadline.h"
#include "services/login/screens/player_create_screen.h"

// The older login's creation of a player.
namespace Tavro::Gameplay::Core::PlayerCreate {

/// The creation screen as its controller sees it.
class IUIPlayerCreate {
public:
    virtual ~IUIPlayerCreate() = default;

    Foundation::Event<> OnClickRandomBtn, OnClickCreateBtn;
    Foundation::Event<Common::Gender> OnClickGenderBtn;
    virtual std::string InputName() const = 0;
    virtual void SetInputName(std::string name) = 0;
};

class UIPlayerCreate : public LoadUISceneSystem::UIScene, public IUIPlayerCreate {
public:
    std::string InputName() const override;
    void SetInputName(std::string name) override;

    static void Describe(Engine::Type<UIPlayerCreate>& type);

private:
    void OnStart() override;
    void Choose(Common::Gender gender);

    Engine::Ref<Engine::InputField> _nameInput;
    Engine::Ref<Engine::Button> _randomButton, _createButton;
    GameModel::LoginSystem::UICharacter _male, _female;
};

/// Keeps its rectangle as wide as two objects are apart, and an offset more on each side.
class UIObjectAnchorHelper : public Engine::Component {
public:
    static void Describe(Engine::Type<UIObjectAnchorHelper>& type);

private:
    void OnUpdate() override;

    Engine::Ref<Engine::SceneObject> _leftAnchor, _rightAnchor;
    float _offset = 0;
};

/// Asks whether the account has a player, and creates one with what the screen holds. The server alone judges the name.
class PlayerCreator : public Foundation::Tracked {
public:
    PlayerCreator();

    void GetHavePlayer(Foundation::Handler<void(bool)> callback);
    void StartPlayerCreate(Engine::Ref<IUIPlayerCreate> screen, Foundation::Handler<void()> onFinish);
    /// Logs ten Chinese names of each script and type.
    static void RandomNameUnitTest();

private:
    void OnGetHavePlayerInfo(bool hasPlayer);
    void OnChangeGender(Common::Gender gender) { _gender = gender; }
    void OnRandomNameRequest();
    void OnCreatePlayerClickHandler();
    void OnCreatePlayerResponse(Common::CreatePlayerRespCmdHelper::Result result, int64_t playerId,
                                const std::string& name);

    PlayerAccount::PlayerCreateAgent _agent;
    Login::AnswerDeadline _deadline;
    Common::Gender _gender = Common::Gender::Male;
    bool _isCreating = false;
    Engine::Ref<IUIPlayerCreate> _screen;
    Foundation::Event<bool> _onHavePlayer;
    Foundation::Handler<void()> _onFinish;
};

/// The same exchange as PlayerCreateAgent's, on a peer that it is given.
class PlayerCreateProtocolAgent : public Utility::ServerAgentBase {
public:
    explicit PlayerCreateProtocolAgent(SubsystemCategory category);

    void SendGetHavePlayerInfoRequest(PlayerAccount::PlayerCreateAgent::HasPlayerCallback callback);
    void SendCreatePlayerRequest(const std::string& name, Common::Gender gender,
                                 PlayerAccount::PlayerCreateAgent::CreatePlayerCallback callback);

private:
    void OnGetMyPlayerInfoResponse(Framework::IServerPeer&, const Foundation::Params& parameters);
    void OnCreatePlayerResponse(Framework::IServerPeer&, const Foundation::Params& parameters);

    PlayerAccount::PlayerCreateAgent::HasPlayerCallback _onHasPlayer;
    PlayerAccount::PlayerCreateAgent::CreatePlayerCallback _onCreated;
};

}  // namespace Tavro::Gameplay::Core::PlayerCreate
