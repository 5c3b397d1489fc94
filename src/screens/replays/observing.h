#pragma once

#include <optional>

#include "records/presence_records.h"
#include "screens/replays/battle_reservation.h"
#include "services/agents/player_activity_agent.h"
#include "ui/lists/list_binder.h"

namespace Tavro::Gameplay::Halvane {

/// A replay or running battle is asked for once, until it comes, is refused, or the session is lost.
void LockWhileBattleIsDue(const Engine::Ref<Engine::Button>& button);
/// Whether a battle has come whose scene is about to open. Another one would take its place there.
bool IsBattleOpening();

/// Reserves the next battle of a player, and shows the wait and every refusal.
class UIReplaySearch : public Engine::Component {
public:
    void SearchBattle(int64_t playerId, Foundation::Handler<void(HVObserverAck)> onResult = nullptr);
    static bool CheckID(const std::string& id) { return id.empty() || id.size() == 10; }
    /// Tells of a refusal, also of one to join a battle: that leaves a reservation as it is.
    void CheckObserverAck(HVObserverAck ack);
    void OnClickSearchBtn();
    void OnCancelSearch();

    static void Describe(Engine::Type<UIReplaySearch>& type);

private:
    void OnCreate() override;
    void OnDestroy() override;
    void ShowTarget();

    Engine::Ref<Engine::InputField> _input;
    Engine::Ref<Engine::Text> _targetName, _customErrorString;
    Engine::Ref<Engine::SceneObject> _searchingUI, _tooManyObserver, _targetNotExist, _accountPriorityTooLow, _idError;
    Engine::Ref<Engine::SceneObject> _customWindow, _battleFieldNoExist;
    Foundation::Handler<void(HVObserverAck)> _resultCallback;
};

/// A guild member who is online. They can be observed while they fight, and else be reserved.
class UIReplayGuildUnit : public UIUnit {
public:
    Engine::Event<const HVPlayerActivityData&> OnObservedBtnClickEvent;
    Engine::Event<int64_t> OnReservationBtnClickEvent;

    void RefreshUI(const HVPlayerActivityData& member);
    void OnObservedBtnClick();
    void OnReservationBtnClick();

    static void Describe(Engine::Type<UIReplayGuildUnit>& type);

private:
    void OnCreate() override { LockWhileBattleIsDue(_observedBtn); }

    Engine::Ref<Engine::CanvasImage> _headIcon;
    Engine::Ref<Engine::Text> _name, _rankScore;
    Engine::Ref<Engine::SceneObject> _fighting, _online, _reservationBtn;
    Engine::Ref<Engine::Button> _observedBtn;
    std::optional<HVPlayerActivityData> _data;
};

/// The members of the player's guild who can be watched.
class UIReplayGuildGroup : public UIGroup<UIReplayGuildUnit> {
public:
    void SendReqPlayerSearch();

    static void Describe(Engine::Type<UIReplayGuildGroup>& type);

private:
    void OnCreate() override;
    void OnEnable() override;
    void OnPlayerActivityCallback(const std::vector<HVPlayerActivityAgent::Entry>& entries);
    void OnObserved(const HVPlayerActivityData& member);
    void OnObserverJoinAck(HVObserverAck ack);
    void OnReservation(int64_t playerId);
    void OnSearchBattleResult(HVObserverAck ack);

    Engine::Ref<Engine::SceneObject> _welcomeJoinGuildText, _noGuildMemberOnline;
    Engine::Ref<UIReplaySearch> _uiReplaySearch;
    ListBinder<UIReplayGuildUnit, HVPlayerActivityData> _guildMemberDatas;
};

}  // namespace Tavro::Gameplay::Halvane
