#include "screens/notifications/push_messaging.h"

#include <atomic>
#include <memory>

#include "engine/device/push_service.h"
#include "flow/config/web_config_loader.h"
#include "framework/debug_logger.h"
#include "framework/singleton.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Engine::PushDependencyStatus;
using Framework::DebugLogger;

/// All that the worker thread touches.
struct DependencyAnswer {
    std::atomic<PushDependencyStatus> Status{};
    std::atomic<bool> HasArrived{false};
};

Engine::Routine ListenOnceAvailable(std::shared_ptr<const DependencyAnswer> answer) {
    while (!answer->HasArrived)
        co_await Engine::NextFrame();
    const PushDependencyStatus status = answer->Status;
    if (status != PushDependencyStatus::Available) {
        DebugLogger::LogError("[PushServiceCheckHelper] The dependencies are not available: {0}",
                              Foundation::EnumName(status));
        co_return;
    }
    DebugLogger::Log("[PushServiceCheckHelper] The check is done.");
    Framework::SingletonHost::Instance()->AddComponent<PushServiceHelper>();
}

}  // namespace

Engine::Routine PushServiceCheckHelper::PostloadHandler() {
    if (!Core::WebConfigLoader::Instance().IsUsePushMessaging()) {
        DebugLogger::Log("[PushServiceCheckHelper] Push messaging is skipped.");
        co_return;
    }
    DebugLogger::Log("[PushServiceCheckHelper] Push messaging runs.");
    const auto answer = std::make_shared<DependencyAnswer>();
    Engine::PushService::Current().CheckDependencies([answer](PushDependencyStatus status) {
        answer->Status = status;
        answer->HasArrived = true;
    });
    Framework::SingletonHost::StartRoutine(ListenOnceAvailable(answer));
}

void PushServiceHelper::OnStart() {
    auto& service = Engine::PushService::Current();
    service.OnTokenReceived.Add(
        this, [](const std::string&) { DebugLogger::Log("[PushServiceHelper] A registration token has arrived."); });
    service.OnMessageReceived.Add(this, [](const Engine::PushMessage& message) {
        DebugLogger::Log("[PushServiceHelper] A message has arrived from {0}", message.Sender);
    });
}

}  // namespace Tavro::Gameplay::Halvane
