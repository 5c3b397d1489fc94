/*
 * Keeps a player online by handing requests straight to the servers' sessions, with a Line object
 * in place of a socket. Send numbers a request and SendControl passes it on; what the server sends
 * meanwhile comes back through Line into OnEvent, which stores it in Heard. Update then
 * acknowledges it and reports a battle's scene as loaded, after each request and each time the
 * world has served. A session may hold the Line longer than the player lives, so leaving cuts its
 * pointer to the player.
 */
#include "support/servers/scripted_player.h"

#include <ranges>

#include "devserver/services/entry/entry_service.h"
#include "devserver/world/boards.h"
#include "foundation/collection_extension.h"
#include "net/session/entry_commands.h"
#include "records/battle_payloads.h"
#include "records/battle_records.h"

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Framework;
using enum SubsystemCategory;

/// What the server takes for the player's connection.
class ScriptedPlayer::Line final : public ServerConnection {
public:
    explicit Line(ScriptedPlayer* player) : Listener(player) {}

    const std::string& ApplicationName() const override { return _application; }
    // False tells the server that nobody takes events here any more.
    bool SendEvent(uint8_t, const Params& event) override {
        if (Listener) Listener->OnEvent(event);
        return Listener != nullptr;
    }
    void Disconnect(StatusCode) override { Drop(); }
    void Drop() override { Listener = nullptr; }
    void Admit() override {}

    ScriptedPlayer* Listener;

private:
    const std::string _application;
};

namespace {

int64_t EnsurePlayer(LocalWorld& world, const std::string& name) {
    if (world.IdOf(name) == 0) world.AddPlayer(name);
    return world.IdOf(name);
}

// The ack is the value under key 0 or, if that is a serialized record, its second byte: bytes 9,
// 3, 7 give 3. A record of fewer than two bytes gives -1.
int32_t AckOf(const Params& answer) {
    const Value* first = answer.Find(0);
    if (!first) return -1;
    if (const auto* ack = first->Get<int16_t>()) return *ack;
    if (const auto* ack = first->Get<int32_t>()) return *ack;
    const auto* record = first->Get<Bytes>();
    return record && record->size() > 1 ? (*record)[1] : -1;
}

}  // namespace

ScriptedPlayer::ScriptedPlayer(LocalWorld& world, const std::string& name)
    : Id(EnsurePlayer(world, name)), _world(world), _line(std::make_shared<Line>(this)) {
    using namespace Gameplay::Common;
    const StartSessionRequestCmdHelper start{DiscreteSessionMode::AutoRecovery, 1000, std::nullopt};
    SendControl(start.Code, start.CreatePayload());
    // The key comes directly from the entry service, so no login is needed. It is issued for the
    // member id, which is the player id less the offset.
    const Guid key = world.Servers().Entry().IssueKey(Id - Players::IdOfMember(0));
    Ask(PeerManager, AuthenticateReqCmdHelper::Code, AuthenticateReqCmdHelper::CreatePayload(key));
    // Drops what signing in has brought, so that tests find only what comes later.
    Heard.clear();
    world.OnServed.Add(this, &ScriptedPlayer::Update);
}

ScriptedPlayer::~ScriptedPlayer() { Leave(); }

// Can be called again, as the destructor does: after Drop there is no listener, and SendControl
// sends nothing.
void ScriptedPlayer::Leave() {
    SendControl(StopSessionCode, {});
    _line->Drop();
}

// The player's own pointer to the line counts as one, a session's as the second. The start request
// is let through without the second, because the session only begins with it.
void ScriptedPlayer::SendControl(int16_t code, const Params& parameters) {
    // Servers that have ended hold no session with the line any more.
    const bool isOpen = _line->Listener && (_line.use_count() > 1 || code == StartSessionRequestCmdHelper::Code);
    if (isOpen) _world.Servers().Sessions.Receive(_line, ConnectionMode::TCP, 0, {{0, code}, {1, parameters}});
}

int32_t ScriptedPlayer::Send(SubsystemCategory category, int16_t code, Parameters parameters) {
    const size_t before = Heard.size();
    const ExternalCommandCmdHelper command{++_lastSent, static_cast<uint8_t>(category), code, std::move(parameters)};
    SendControl(command.Code, command.CreatePayload());
    // The first message heard during the call is taken as the answer: with 4 heard before, it is
    // the one at index 4. The ack is read before Update, which may send and hear more.
    const int32_t ack = Heard.size() > before ? AckOf(Heard[before].Content) : -1;
    Update();
    return ack;
}

void ScriptedPlayer::Say(int64_t boardId, const std::string& text) {
    using namespace Gameplay::Core::MsgBoard;
    const std::string message = Boards::IsChannel(boardId) ? text : HV::HVMsgData::Pack({.Msg = text});
    Ask(MsgBoardSubsystem, MsgBoardCode::ReqSendMsg, SendMsgRequestCmdHelper::Create("", boardId, message, 0));
}

void ScriptedPlayer::PlayCard(int32_t handIndex, float x, float y) {
    // The place is sent in hundredths, cut towards zero: 1.239 becomes 123. _lastSent is read
    // before Send raises it, so it is the number of the request before this one.
    Ask(HVBattleSystem, HV::BattleCode::ReqDeploy,
        HV::HVBattlePayload::ReqDeploy::Create(handIndex, static_cast<int32_t>(x * 100), static_cast<int32_t>(y * 100),
                                               0, _battleUid, static_cast<int32_t>(_lastSent)));
}

// Searches from the newest. The pointer leads into Heard and holds only until another message is
// added or the list is cleared.
const Params* ScriptedPlayer::Find(SubsystemCategory category, int16_t code) const {
    for (const Message& message : Heard | std::views::reverse) {
        if (message.Category == category && message.Code == code) return &message.Content;
    }
    return nullptr;
}

void ScriptedPlayer::OnEvent(const Params& event) {
    int16_t code = 0;
    Params parameters;
    if (!TryGetAndCastValue(event, 0, code) || code != ExternalCommandCmdHelper::Code) return;
    TryGetAndCastValue(event, 1, parameters);
    const auto command = ExternalCommandCmdHelper::ParsePayload(parameters).value();
    // Noted before the ticks are sorted out, so that they are acknowledged too although Heard
    // doesn't keep them.
    _lastHeard = command.SN;
    const auto category = static_cast<SubsystemCategory>(command.SubsystemCategory);
    if (category == HVBattleSystem && command.CommandCode == HV::BattleCode::EventTickSync) {
        ++TicksHeard;
        return;
    }
    Heard.push_back({category, command.CommandCode, command.CommandParams.value_or(Params())});
    if (category == HVBattleSystem && command.CommandCode == HV::BattleCode::EventInitInfo) {
        // Reads the message back from Heard, so it has to be stored first.
        _battleUid = Last<HV::HVInitInfoData>(category, command.CommandCode).BattlefieldUid;
        // Only noted here, since the server is still in the middle of sending; Update makes the
        // request afterwards.
        _isLoading = true;
    }
}

void ScriptedPlayer::Update() {
    // One acknowledgement covers all that came since the last: after numbers 5, 6 and 7 only 7 is
    // sent.
    if (std::exchange(_lastAcknowledged, _lastHeard) != _lastHeard)
        SendControl(AcknowledgementCmdHelper::Code, AcknowledgementCmdHelper{_lastHeard}.CreatePayload());
    // The flag is cleared before asking, because Ask runs Update again and would otherwise repeat
    // the request without end.
    if (std::exchange(_isLoading, false)) Ask(HVBattleSystem, HV::BattleCode::ReqClientLoadDone);
}

}  // namespace Tavro::DevServer
