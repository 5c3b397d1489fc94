/*
 * Tracks the player's own room and the request that may still bring one, and raises events for the
 * screens. A room arrives some time after it was asked for, so the player can give it up before it
 * is there. _request remembers what is still due, and _leaves holds the leave requests without an
 * answer, oldest first; together they tell late messages about a given-up room from those about
 * the current one. This relies on answers coming in the order of the requests. A tournament room
 * takes two steps, first the key, then the room.
 */
#include "services/agents/pvp_room_agent.h"

#include "foundation/clock.h"
#include "net/session/service_agent.h"
#include "records/subsystem_category.h"
#include "services/console/console_line.h"
#include "services/session_owner.h"

namespace Tavro::Gameplay::Halvane {

PvpRoomAgent::PvpRoomAgent() : GameAgent(SubsystemCategory::PvpRoomSystem) {
    using enum HVPvpRoomProxyCommand;
    using Resp = HVPvpRoomRespInfoDataBase;
    using Self = PvpRoomAgent;
    // After a yes the room is still due: it comes as an event.
    const auto entering = [](auto event) {
        // While the leave of a given-up room is unanswered, an entering answer belongs to that
        // room and is dropped together with its event. Otherwise a refusal ends the request, as no
        // room will follow, and listeners hear either outcome.
        return [event](PvpRoomAgent& agent, const Resp& answer) {
            if (agent.IsBehind()) return;
            if (answer.AckCode != RoomAck::Success) agent._request = RoomRequest::None;
            (agent.*event)(answer.AckCode);
        };
    };
    // The rows with Unlocking belong to the four requests that call Lock on their op code. The
    // leave row takes an entry from _leaves in its fallback too, or the next leave answer would be
    // matched with the wrong entry.
    std::vector table{
        Answer<Resp>(RespCreate, "OnRespCreateRoom", entering(&Self::OnCreateRoom)).Answering(ReqCreate),
        Answer<Resp>(RespJoin, "OnRespJoinRoom", entering(&Self::OnJoinPvPRoom)),
        Answer<Resp>(RespLeave, "OnRespLeaveRoom", &Self::OnRespLeaveRoom).Otherwise([this] { TakeLeaving(); }),
        Answer<Resp>(RespGetList, "OnRespGetRoomList", &Self::OnGetRoomList),
        Answer<Resp>(RespSetReady, "OnRespSetReady").Answering(ReqSetReady),
        Answer<Resp>(RespStartMatch, "OnRespStartMatch").Answering(ReqStartMatch),
        Record(RespCreateTournamentKey, "OnRespCreateTournamentKey", &Self::OnRespCreateTournamentKey)
            .Unlocking(ReqCreateTournamentKey),
        Answer<Resp>(RespCreateTournament, "OnRespCreateTournament", entering(&Self::OnCreateTournament))
            .Unlocking(ReqCreateTournament),
        Answer<Resp>(RespQueryTournament, "OnRespQueryTournament", &Self::OnTournamentCheck)
            .Unlocking(ReqQueryTournament),
        Answer<Resp>(RespJoinTournament, "OnRespJoinTournament", entering(&Self::OnTournamentJoin))
            .Unlocking(ReqJoinTournament),
        Answer<Resp>(RespCheckOwnRoom, "OnRespCheckOwnRoom"),
        Record(EventInfo, "OnEventRoomInfo", &Self::OnEventRoomInfo),
        Record(EventSomeoneJoin, "OnEventSomeoneJoin", &Self::OnEventSomeoneJoin),
        Record(EventSomeoneLeave, "OnEventSomeoneLeave", &Self::OnEventSomeoneLeave),
        Record(EventGetList, "OnEventRoomList", &Self::OnEventRoomList),
        Record(EventMemberUpdate, "OnEventMemberUpdate", &Self::OnEventMemberUpdate),
        Signal(EventBattleStarted, &Self::OnEventBattleStarted),
    };
    for (auto& row : table)
        row.Complaint = "Parse failed";
    Handle(std::move(table));
}

// --- Requests ---

void PvpRoomAgent::SendReqCreateRoom(PvpRoomType roomType, std::string roomName, int64_t playerId) {
    // Comes first, since it may send a leave: sent after the create, that leave would hit the new
    // room.
    AskForRoom(RoomRequest::Room);
    Request(HVPvpRoomReqCreateInfoData{.RoomType = roomType, .RoomName = roomName, .PlayerId = playerId},
            "[PvpRoomAgent.SendReqCreateCustomRoom] roomName = {0}", roomName);
}

void PvpRoomAgent::SendReqJoinRoom(PvpRoomType roomType, std::string customKey, PvpRoomJoinType joinType) {
    AskForRoom(RoomRequest::Room);
    Request(HVPvpRoomReqJoinInfoData{.RoomType = roomType, .CustomKey = customKey, .JoinType = joinType},
            "[PvpRoomAgent.SendReqJoinRoom] roomType = {0}, customKey = {1}, joinType = {2}", roomType, customKey,
            joinType);
}

void PvpRoomAgent::SendReqLeaveRoom() { Leave(/*isOfRoomGivenUp=*/false); }

void PvpRoomAgent::Leave(bool isOfRoomGivenUp) {
    if (!Request(HVPvpRoomReqLeaveInfoData{}, "[PvpRoomAgent.SendReqLeaveRoom]")) return;
    const double now = Foundation::Clock::Current().UnscaledTime();
    // Only a leave that went out is queued. Should its answer be lost, the entry runs out after
    // LongestPause, so IsBehind cannot hold back rooms forever; unscaled time keeps the deadline
    // independent of the game's speed.
    _leaves.push_back({isOfRoomGivenUp, now + Core::ServiceSystem::ServiceAgent::LongestPause});
}

void PvpRoomAgent::SendReqGetRoomList(PvpRoomType roomType) {
    _requestRoomType = roomType;
    Request(HVPvpRoomReqGetListInfoData{.RoomType = roomType}, "[PvpRoomAgent.SendReqGetRoomList] roomType = {0}",
            roomType);
}

void PvpRoomAgent::SendReqStartMatch() {
    Request(HVPvpRoomReqStartMatchInfoData{}, "[PvpRoomAgent.SendReqStartMatch]");
}

void PvpRoomAgent::SendReqSetReady(bool isReady) {
    Request(HVPvpRoomReqSetReadyInfoData{.IsReady = isReady}, "[PvpRoomAgent.SendReqSetReady] isReady = {0}", isReady);
}

void PvpRoomAgent::SendReqCheckOwnRoom() {
    Request(HVPvpRoomReqCheckOwnRoomInfoData{}, "[PvpRoomAgent.SendReqCheckOwnRoom]");
}

void PvpRoomAgent::OnClientCommand(const ConsoleWords& words) {
    ConsoleLine(words)
        .On("SetLogEnable", [](const std::string&, bool) {})  // every name stands for the shared logger
        .On("ReqCreateCustomRoom", [this](const std::string& name) { SendReqCreateRoom(PvpRoomType::Custom, name, 0); })
        .On("ReqJoinRoom", this, &PvpRoomAgent::SendReqJoinRoom)
        .On("ReqLeaveRoom", this, &PvpRoomAgent::SendReqLeaveRoom)
        .On("ReqGetRoomList", this, &PvpRoomAgent::SendReqGetRoomList)
        .On("ReqSetReady", this, &PvpRoomAgent::SendReqSetReady)
        .On("ReqStartMatch", this, &PvpRoomAgent::SendReqStartMatch)
        .On("ReqCheckOwnRoom", this, &PvpRoomAgent::SendReqCheckOwnRoom)
        .On("ReqCreateTournamentKey", this, &PvpRoomAgent::SendReqCreateTournamentKey)
        .On("ReqQueryTournament", this, &PvpRoomAgent::SendReqQueryTournament)
        .On("ReqJoinTournament", this, &PvpRoomAgent::SendReqJoinTournament)
        .On("ReqCreateTournament", [this] {
            if (!TournamentRoomKey.empty()) return SendReqCreateTournament(TournamentRoomKey);
            Log().Error("[PvpRoomAgent.ReqCreateTournament] _tournamentRoomKey is empty");
        });
}

// --- The own room ---

void PvpRoomAgent::ForgetPlayer() {
    _ownRoom.reset();
    _request = RoomRequest::None;
    // A given-up entry kept here would make IsBehind ignore the next player's rooms until its
    // deadline.
    _leaves.clear();
    _requestRoomType = PvpRoomType::Custom;
    TournamentRoomKey.clear();
    IsTournamentMode = IsTournamentHost = false;
}

int64_t PvpRoomAgent::GetPlayerId() const {
    const int64_t id = OwnPlayerId();
    if (id == 0) Log().Debug("[PvpRoomAgent.GetPlayerId] DataDepositoryCenter.TryGetData failed!!");
    return id;
}

bool PvpRoomAgent::IsOwner() const {
    return _ownRoom && _ownRoom->Owner() && _ownRoom->Owner()->PlayerId == GetPlayerId();
}

const PvpRoomAgent::Member* PvpRoomAgent::GetOwnMemberInfoData() const {
    if (!_ownRoom) return nullptr;
    // The projection reads PlayerId through the list's pointers. Use the result at once and don't
    // store it: the next room event may replace or remove the member.
    const auto own = std::ranges::find(_ownRoom->AllList(), GetPlayerId(), &Member::PlayerId);
    return own == _ownRoom->AllList().end() ? nullptr : own->get();
}

// A room given up while still due must be left before the next request goes out. Create A, quit,
// create B: _request goes Room, RoomGivenUp, Room, and the leave is sent between the two creates.
// A's answer and room are then skipped, the leave answer removes the entry, and B's answer counts.
void PvpRoomAgent::AskForRoom(RoomRequest request) {
    if (std::exchange(_request, request) == RoomRequest::RoomGivenUp) Leave(/*isOfRoomGivenUp=*/true);
}

// Drops the leaves past their deadline first, then tells whether one for a given-up room is still
// open. A plain leave of the own room holds nothing back.
bool PvpRoomAgent::IsBehind() {
    const double now = Foundation::Clock::Current().UnscaledTime();
    std::erase_if(_leaves, [now](const Leaving& leaving) { return leaving.Deadline < now; });
    return std::ranges::any_of(_leaves, &Leaving::IsOfRoomGivenUp);
}

bool PvpRoomAgent::QuitRoom() {
    // There is no room to leave yet. The mark has OnEventRoomInfo leave it on arrival, or
    // AskForRoom before the next request.
    if (_request == RoomRequest::Room) _request = RoomRequest::RoomGivenUp;
    if (_request == RoomRequest::Key) _request = RoomRequest::None;
    if (_tournamentCallback) ClearTournamentEvents();
    if (_ownRoom) SendReqLeaveRoom();
    return _ownRoom.has_value();
}

// Matches a leave answer with the oldest entry. With an own room's leave and then a given-up one
// open, the first answer gives false and the second true. IsBehind runs first to drop what has
// expired, and its false also keeps front() from an empty queue.
bool PvpRoomAgent::TakeLeaving() {
    const bool isOfRoomGivenUp = IsBehind() && _leaves.front().IsOfRoomGivenUp;
    if (!_leaves.empty()) _leaves.pop_front();
    return isOfRoomGivenUp;
}

void PvpRoomAgent::OnRespLeaveRoom(RoomAck ack) {
    // The leave of a given-up room says nothing about the present one, so _ownRoom stays and
    // listeners hear nothing.
    if (TakeLeaving()) return;
    _ownRoom.reset();
    OnLeavePvPRoom(ack);
}

void PvpRoomAgent::OnEventRoomInfo(const HVPvpRoomEventInfoInfoData& event) {
    if (!event.RoomInfo) return Log().Error("[PvpRoomAgent.OnEventRoomInfo] Parse failed");
    if (IsBehind()) return;
    _ownRoom.emplace(*event.RoomInfo);
    Log().Debug("[PvpRoomAgent.OnEventRoomInfo]");
    _ownRoom->Print(Log());
    // A room given up while it was due is left on arrival. That leave is queued as a plain one, so
    // its answer clears _ownRoom and raises OnLeavePvPRoom.
    if (std::exchange(_request, RoomRequest::None) == RoomRequest::RoomGivenUp) SendReqLeaveRoom();
    OnMemberListUpdate();
}

void PvpRoomAgent::OnEventSomeoneJoin(const HVPvpRoomEventSomeoneJoinInfoData& event) {
    if (!event.MemberInfo) return Log().Error("[PvpRoomAgent.OnEventSomeoneJoin] Parse failed");
    Log().Debug("[PvpRoomAgent.OnEventSomeoneJoin] infoData = {0}", *event.MemberInfo);
    if (!_ownRoom) return Log().Error("[PvpRoomAgent.OnEventSomeoneJoin] no OwnRoom");
    _ownRoom->Add(*event.MemberInfo, MatchByRoom::PvpRoom::ClientGroupId());
    _ownRoom->Print(Log());
    OnMemberListUpdate();
}

void PvpRoomAgent::OnEventSomeoneLeave(const HVPvpRoomEventSomeoneLeaveInfoData& event) {
    Log().Debug("[PvpRoomAgent.OnEventSomeoneLeave] playerId = {0}", event.PlayerId);
    if (!_ownRoom) return Log().Error("[PvpRoomAgent.OnEventSomeoneLeave] no OwnRoom");
    bool isEmpty = false;
    _ownRoom->Remove(event.PlayerId, isEmpty);
    _ownRoom->Print(Log());
    OnMemberListUpdate();
}

void PvpRoomAgent::OnEventMemberUpdate(const HVPvpRoomEventMemberUpdateInfoData& event) {
    if (!event.MemberInfo) return Log().Error("[PvpRoomAgent.OnEventMemberUpdate] Parse failed");
    Log().Debug("[PvpRoomAgent.OnEventMemberUpdate] infoData = {0}", *event.MemberInfo);
    if (!_ownRoom) return Log().Error("[PvpRoomAgent.OnEventMemberUpdate] no OwnRoom");
    _ownRoom->Update(*event.MemberInfo);
    _ownRoom->Print(Log());
    // Listeners get only the changed member; OnMemberListUpdate is for changes in who is in the
    // room.
    OnMemberUpdate(*event.MemberInfo);
}

void PvpRoomAgent::OnEventRoomList(const HVPvpRoomEventGetListInfoData& event) {
    // An absent list counts as an empty one, so listeners still get an update.
    const auto list = event.RoomList.value_or(MatchByRoom::PvpRoomBaseListInfoData());
    Log().Debug("[PvpRoomAgent.OnEventRoomList] data count = {0}", list.RoomList.size());
    list.Print(Log());
    OnRoomListUpdate(list);
}

void PvpRoomAgent::OnEventBattleStarted() {
    Log().Debug("[PvpRoomAgent.OnEventBattleStarted]");
    // The battle takes the place of the room: no leave is sent and OnLeavePvPRoom isn't raised.
    _ownRoom.reset();
    _request = RoomRequest::None;
}

// --- Tournaments ---

void PvpRoomAgent::SendReqCreateTournamentKey() {
    const HVPvpRoomReqCreateTournamentKeyInfoData request;
    Log().Debug("[PvpRoomAgent.SendReqCreateTournamentKey]");
    Request(request, "[PvpRoomAgent.SendReqCreateTournamentKey] OpCode = {0}", static_cast<int16_t>(request.OpCode));
    Lock(request.OpCode);
}

void PvpRoomAgent::SendReqCreateTournament(std::string roomKey) {
    constexpr size_t keyLength = 4;
    if (roomKey.size() != keyLength)
        Log().Error("[PvpRoomAgent.SendReqCreateTournament] roomKey over size = {0}", roomKey.size());
    AskForRoom(RoomRequest::Room);
    const HVPvpRoomReqCreateTournamentInfoData request{.RoomKey = roomKey};
    Request(request, "[PvpRoomAgent.SendReqCreateTournament] roomKey = {0}", roomKey);
    Lock(request.OpCode);
}

void PvpRoomAgent::SendReqQueryTournament(std::string roomKey) {
    const HVPvpRoomReqQueryTournamentInfoData request{.RoomKey = roomKey};
    Request(request, "[PvpRoomAgent.SendReqQueryTournament] roomKey = {0}", roomKey);
    Lock(request.OpCode);
}

void PvpRoomAgent::SendReqJoinTournament(std::string roomKey) {
    AskForRoom(RoomRequest::Room);
    const HVPvpRoomReqJoinTournamentInfoData request{.RoomKey = roomKey};
    Request(request, "[PvpRoomAgent.SendReqJoinTournament] roomKey = {0}", roomKey);
    Lock(request.OpCode);
}

void PvpRoomAgent::OnRespCreateTournamentKey(const HVPvpRoomRespCreateTournamentKeyInfoDataBase& answer) {
    Log().Debug("[PvpRoomAgent.OnRespCreateTournamentKey] ackCode = {0} , _tournamentRoomKey = {1}", answer.AckCode,
                TournamentRoomKey);
    if (_request == RoomRequest::Room) return;  // the room is being made with the key of a host who had given up
    // Stored before the event and whatever the ack: TournamentProcCreateRoom reads the key from
    // here, and listeners have to check the ack before they use it.
    TournamentRoomKey = answer.RoomKey;
    OnTournamentKey(answer.AckCode);
}

// Runs key, room, callback: the key's answer goes to TournamentProcCreateRoom, which asks for the
// room, and the room's answer goes to TournamentProcResp. The listeners are in place before the
// key is asked for. A new login ends the run without calling the callback.
void PvpRoomAgent::SendReqTournamentRoom(TournamentCallback callback) {
    _tournamentCallback = std::move(callback);
    AskForRoom(RoomRequest::Key);
    OnTournamentKey.Add(this, &PvpRoomAgent::TournamentProcCreateRoom);
    OnCreateTournament.Add(this, &PvpRoomAgent::TournamentProcResp);
    Core::IGameServerConnection::OnReLogin().Add(this, &PvpRoomAgent::ClearTournamentEvents);
    TournamentProcGetKey();
}

void PvpRoomAgent::TournamentProcCreateRoom(RoomAck ack) {
    if (ack == RoomAck::Success) return SendReqCreateTournament(TournamentRoomKey);
    // No room request follows a refused key, so nothing is due any more; the callback gets an
    // empty key.
    _request = RoomRequest::None;
    _tournamentCallback.Notify(ack, "");
    ClearTournamentEvents();
}

void PvpRoomAgent::TournamentProcResp(RoomAck ack) {
    // Notified before the clearing, which drops the callback. After a yes _request stays at Room,
    // until the room itself arrives in OnEventRoomInfo.
    _tournamentCallback.Notify(ack, TournamentRoomKey);
    ClearTournamentEvents();
}

void PvpRoomAgent::ClearTournamentEvents() {
    Core::IGameServerConnection::OnReLogin().Remove(this, &PvpRoomAgent::ClearTournamentEvents);
    _tournamentCallback = nullptr;
    OnTournamentKey.Remove(this, &PvpRoomAgent::TournamentProcCreateRoom);
    OnCreateTournament.Remove(this, &PvpRoomAgent::TournamentProcResp);
    // Unlike the Remove calls above, Clear drops every listener of these three events, the
    // screens' too; a screen that is still interested must add itself again.
    OnTournamentCheck.Clear();
    OnTournamentJoin.Clear();
    OnLeavePvPRoom.Clear();
}

}  // namespace Tavro::Gameplay::Halvane
