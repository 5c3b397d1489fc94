#pragma once

#include <string>

#include "engine/canvas/button.h"
#include "engine/canvas/input_field.h"
#include "engine/core/scene_object.h"
#include "flow/scenes/additive_scenes.h"
#include "screens/deck_choice/deck_showcase.h"
#include "screens/social/social_data_provider.h"
#include "ui/view/ui_message_helper.h"

namespace Tavro::Gameplay::Halvane {

/// The way into a guild battle, or in tournament mode into a room with a key.
class UIGuildChooseDeckHelper : public DeckShowcase {
public:
    void Start() override;
    void GoMatchBattle();
    void CancelMatchBattle();

    static void Describe(Engine::Type<UIGuildChooseDeckHelper>& type);

private:
    void OnCreate() override { _dataProvider->Init(); }
    void OnDestroy() override;
    void OnUpdate() override { _gate.Step(); }
    void OnDisable() override { _gate.Release(); }
    /// Shows the blocker until the answer has come, or has failed to.
    void AwaitAnswer();
    void GoTouramentBattle();
    void GoGuildBattle();
    void ShowTournamentKey(const std::string& key);
    void InvalidRoomKey();
    void TournamentRoomResult(RoomAck ack, const std::string& key);
    void TournamentJoinResult(RoomAck ack);
    void LeaveTournamentRoomResult(RoomAck ack);
    void LeaveGuildRoomResult(RoomAck ack);
    void OnLeft(RoomAck ack);
    void OnRespMatch(RoomAck ack);
    /// Tells why, and leads who has taken up an invitation back to where the open ones are.
    void BackOut(std::string_view reason);

    Engine::Ref<UISocialDataProvider> _dataProvider;
    Engine::Ref<UIMessageHelper> _startWaiting, _finishWaiting;
    Engine::Ref<Engine::Button> _cancelMatchButton;
    Engine::Ref<Engine::SceneObject> _showTournamentRoomKeyWindow, _wrongTournamentRoomKeyWindow;
    Engine::Ref<Engine::InputField> _tournamentRoomKeyField;
    Engine::Ref<Engine::Text> _keyReminder;  // stays once the window has closed
    Engine::Ref<Engine::Text> _waitingHint;
    Engine::Ref<Framework::SceneAdditiveHelper> _backToLobby;
    RequestGate _gate;
};

/// Goes on to the battle entry as a tournament's host.
class UITournamentBattleCreate : public Engine::Component {
public:
    Engine::Ref<Framework::SceneAdditiveHelper> SceneHelper;

    void GoCreate();

    static void Describe(Engine::Type<UITournamentBattleCreate>& type);

private:
    void OnCreate() override;

    Engine::Ref<Engine::Text> _lentCards;  // of which level everybody's are
};

/// Goes on to the battle entry as a guest, once the server knows the key that was typed.
class UITournamentBattleApply : public Engine::Component {
public:
    Engine::Ref<Engine::InputField> IdField;
    Engine::Ref<Engine::Button> ConfirmBtn, CancelBtn;
    Engine::Ref<Engine::SceneObject> ErrorPopup;
    Engine::Ref<Framework::SceneAdditiveHelper> SceneHelper;

    void CheckRoomKey();

    static void Describe(Engine::Type<UITournamentBattleApply>& type);

private:
    void OnCreate() override;
    void OnEnable() override { IdField->SetContent({}); }
    void RoomCheckResult(RoomAck ack);
    void OnInvalidRoomId() { ErrorPopup->SetActive(true); }

    std::string _roomKeyCache;
};

}  // namespace Tavro::Gameplay::Halvane
