/*
 * Holds the server's clock as two offsets from the device's time, measured when the server's times
 * arrive; the time methods only add or subtract them. During a battle a loop sends a ping, waits,
 * and then looks at a flag that the answer lowers. Too many misses in a row make it close the
 * connection.
 */
#include "flow/config/web_config_loader.h"
#include "foundation/clock.h"
#include "framework/message_cmd.h"
#include "framework/singleton.h"
#include "services/agents/misc_data_agent.h"
#include "services/session_owner.h"

namespace Tavro::Gameplay::Halvane {

using Foundation::Clock;
using Foundation::DateTime;

// --- The server's clock ---

void HVMiscDataAgent::SendReqRetrieveServerTime() {
    Request(MiscDataCode::ReqRetrieveServerTime, "[HVMiscDataAgent.SendReqRetrieveServerTime]");
}

void HVMiscDataAgent::OnEventRetrieveServerTime(const DateTime& local, const DateTime& utc) {
    // One reading of the device's clock serves both offsets. If the device shows 10:00 and the
    // server 18:00 local and 09:58 UTC, they become +8 h and -2 min; at 10:05 on the device
    // ServerLocalTime then gives 18:05.
    const DateTime now = Clock::Current().Now();
    const auto log = [](std::string_view name, const DateTime& time) {
        constexpr std::array kinds{"Unspecified", "Utc", "Local"};
        Log().Debug("[HVMiscDataAgent.OnEventRetrieveServerTime] {0} = {1}/{2}", name,
                    kinds.at(static_cast<size_t>(time.Kind())), time);
    };
    log("serverLocalTime", local);
    log("serverUtcTime", utc);
    log("clientTime", now);
    _knowsServerClock = true;
    _serverLocalTimeSpan = local - now;
    _serverUtcTimeSpan = utc - now;
    Log().Debug("[HVMiscDataAgent.OnEventRetrieveServerTime] _serverLocalTimeSpan = {0}", _serverLocalTimeSpan);
    Log().Debug("[HVMiscDataAgent.OnEventRetrieveServerTime] _serverUtcTimeSpan = {0}", _serverUtcTimeSpan);
    // Raised last, so that listeners already find both offsets and HasCome in force.
    OnServerClock();
}

DateTime HVMiscDataAgent::ServerLocalTime() const { return Clock::Current().Now() + _serverLocalTimeSpan; }
DateTime HVMiscDataAgent::ServerUtcTime() const { return Clock::Current().Now() + _serverUtcTimeSpan; }

DateTime HVMiscDataAgent::ServerTimeToClientTime(const DateTime& serverTime) const {
    return serverTime - _serverLocalTimeSpan;
}

// The offset fits a time read from the device's clock. On a device with the right time, eight
// hours ahead of UTC, it is -8 h: 18:00 becomes 10:00 UTC, and ToLocal makes it 18:00 again.
DateTime HVMiscDataAgent::GetLocalZoneTime(const DateTime& time) const {
    return (time.WithKind(Foundation::DateTimeKind::Utc) + _serverUtcTimeSpan).ToLocal();
}

// --- The ping ---

void HVMiscDataAgent::ReadPingSettings() {
    const auto& config = Core::WebConfigLoader::Instance();
    _pingWaitSecs = config.BattlePingWaitSecs();
    _pingWaitTimesInt = config.BattlePingWaitTimesInt();
    Log().Info("[HVMiscDataAgent.~ctor] _pingWaitSecs = {0}", _pingWaitSecs);
    Log().Info("[HVMiscDataAgent.~ctor] _pingWaitTimesInt = {0}", _pingWaitTimesInt);
}

void HVMiscDataAgent::StartPing() {
    StopPing();
    _pingingCoroutine = Framework::SingletonHost::StartRoutine(PingLoop());
}

void HVMiscDataAgent::StopPing() {
    _isPinging = false;
    if (_pingingCoroutine) Engine::Game::Current().Routines.Stop(std::exchange(_pingingCoroutine, {}));
}

void HVMiscDataAgent::SendReqPing() {
    _isPinging = true;
    _timeLastPing = Clock::Current().Now();
    Request(MiscDataCode::ReqPing, std::nullopt, "[HVMiscDataAgent.SendReqPing] {0}", _timeLastPing);
}

void HVMiscDataAgent::OnRespPing() {
    _isPinging = false;
    const auto roundTrip = Clock::Current().Now() - _timeLastPing;
    Log().Debug("[HVMiscDataAgent.OnRespPing] RTT = {0}ms",
                static_cast<int32_t>(roundTrip.Ticks / Foundation::TimeSpan::PerMillisecond));
}

Engine::Routine HVMiscDataAgent::PingLoop() {
    while (true) {
        SendReqPing();
        co_await Engine::Seconds(_pingWaitSecs);
        // A limit below 1 turns the count off, and the loop pings until StopPing.
        if (!_isPinging || _pingWaitTimesInt < 1) {
            _badPingThreshold = 0;
            continue;
        }
        Log().Warn("[HVMiscDataAgent.PingLoop] BadConnection");
        MessageSystem::MessageCmd::BadConnection.Broadcast();
        _isPinging = false;
        // With a limit of 3, the third miss in a row ends the loop. The count then stays at 3, so
        // in the next loop a missed first ping ends it at once; an answered ping sets it back to
        // 0.
        if (++_badPingThreshold >= _pingWaitTimesInt) break;
    }
    Log().Warn("[HVMiscDataAgent.PingLoop] Bye Bye Bye");
    if (const auto connection = Core::IGameServerConnection::Instance) connection->SelfDisconnect();
}

}  // namespace Tavro::Gameplay::Halvane
