/*
 * Keeps a deadline for each locked request, and a routine that looks through them once a second.
 * When one has passed, the routine notifies the player, disconnects the session and ends, so
 * watching goes on only after another Start. Table and routine both belong to the running game.
 */
#include "services/request_guard.h"

#include <algorithm>
#include <chrono>
#include <map>
#include <utility>

#include "engine/core/game.h"
#include "foundation/log.h"
#include "framework/singleton.h"
#include "services/player_notice.h"
#include "services/session_owner.h"

namespace Tavro::Gameplay::Halvane {

using namespace Foundation;
using namespace std::chrono_literals;

namespace {

constexpr float CheckPeriodSecs = 1;
// As the check comes once a second, a missing answer is noticed some 5 to 6 seconds after its
// lock.
constexpr Clock::Duration GeneralTimeoutThreshold = 5s;

/// Deadlines are times of the monotonic clock: a correction of the device's clock must not end a session.
struct Guard {
    // Keyed by system type and op code, so two requests of the same kind share one deadline.
    std::map<std::pair<uint8_t, int16_t>, Clock::Duration> Deadlines;
    Engine::Routine Check;

    static Guard& Current() { return Engine::Game::Current().System<Guard>(); }

    bool HasTimeout() const {
        const auto now = Clock::Current().Monotonic();
        return std::ranges::any_of(Deadlines, [now](const auto& entry) { return now > entry.second; });
    }
};

Engine::Routine CheckLoop() {
    do {
        co_await Engine::Seconds(CheckPeriodSecs);
    } while (!Guard::Current().HasTimeout());

    ShareLogger::Instance().Warn("[HVSendReqHelper.CheckLoop] hasTimeout");
    // The deadlines are cleared by the notice's confirmation, not here.
    if (const auto notice = Core::IPlayerNotice::Instance)
        notice->Show("Timeout", "Please Check Internet", &HVSendReqHelper::Clear);
    if (const auto connection = Core::IGameServerConnection::Instance) connection->SelfDisconnect();
}

}  // namespace

void HVSendReqHelper::Start() {
    auto* host = Framework::SingletonHost::Helper();
    if (!host) return;
    auto& check = Guard::Current().Check;
    // A second Start replaces the running loop, so that two never check side by side.
    if (check) host->StopRoutine(check);
    check = host->StartRoutine(CheckLoop());
}

void HVSendReqHelper::Lock(uint8_t systemType, int16_t opCode) {
    ShareLogger::Instance().Info("[HVSendReqHelper.Lock] {0}-{1}", systemType, opCode);
    // Locking a pair again overwrites its deadline, and the 5 seconds start over.
    Guard::Current().Deadlines[{systemType, opCode}] = Clock::Current().Monotonic() + GeneralTimeoutThreshold;
}

void HVSendReqHelper::Unlock(uint8_t systemType, int16_t opCode) {
    ShareLogger::Instance().Info("[HVSendReqHelper.Unlock] {0}-{1}", systemType, opCode);
    Guard::Current().Deadlines.erase({systemType, opCode});
}

void HVSendReqHelper::Clear() { Guard::Current().Deadlines.clear(); }

}  // namespace Tavro::Gameplay::Halvane
