/*
 * Wires the framework into the running game: pool actions, frame pacing, logging, the optional
 * bundle system and the cleanup handlers, and last the watermark. Init reads its choices from the
 * two configs and its hooks from SceneServices, so both must be filled in beforehand.
 * RegisterFrameworkTypes is a separate entry that hands the configs and components to the type
 * registry.
 */
#include "framework/framework.h"

#include "foundation/messenger.h"
#include "framework/console_logger.h"
#include "framework/development_tools.h"
#include "framework/image_picker.h"
#include "framework/message_components.h"
#include "framework/message_logger.h"
#include "framework/scene_object_pool.h"
#include "framework/scene_services.h"
#include "framework/singleton.h"
#include "framework/ui_scene.h"

namespace Tavro::Framework {

using Engine::SceneObject;

namespace {

void SetPoolActions() {
    // The initialiser of a static local runs once per process, so a later Init leaves the pool's
    // actions as they are.
    static const bool set = [] {  // the pool is the process's, not the game's
        SceneObjectPool::SetResetAction([](SceneObject& object) { object.SetActive(false); });
        SceneObjectPool::SetClearAction([](SceneObject& object) { object.Destroy(); });
        return true;
    }();
    (void)set;
}

}  // namespace

void FrameworkConfig::Describe(Engine::Type<FrameworkConfig>& type) {
    type.Fields(TAVRO_MEMBERS(FrameworkConfig, UseTargetFrameRate, TargetFrameRate));
}

void CoreSettingConfig::Describe(Engine::Type<CoreSettingConfig>& type) {
    type.Fields(TAVRO_MEMBERS(CoreSettingConfig, ShowWaterMark, WaterMarkObj));
}

void Framework::Init() {
    SetPoolActions();
    auto& game = Engine::Game::Current();
    const auto& config = FrameworkConfig::Instance();
    // The flag governs vertical sync alone; the target rate, 30 unless configured otherwise, is
    // assigned either way.
    if (config.UseTargetFrameRate) game.VerticalSync = false;
    game.TargetFrameRate = config.TargetFrameRate;
    Foundation::ShareLogger::Instance().SetInner(&VexoConsoleLogger::Instance());
    Gameplay::MessageSystem::MessageLogger::InitializeOnLoadMethod();

    auto& services = SceneServices::Current();
    // The bundle system is optional: an unset hook is skipped.
    if (services.InitBundleSystem) services.InitBundleSystem();
    services.OnCleanup.Add(&Foundation::Utilities::MessageManager::Cleanup);
    services.OnCleanup.Add(services.ReleaseSendLock);

    const auto& core = CoreSettingConfig::Instance();
    // Needs both the switch and a template; the copy is made below the singleton host.
    if (core.ShowWaterMark && core.WaterMarkObj) core.WaterMarkObj->Clone(SingletonHost::Instance());
}

void RegisterFrameworkTypes(Engine::TypeRegistry& types) {
    types.Add<FrameworkConfig, CoreSettingConfig, Keeper, Gameplay::Core::UIUpdateAgent, ImagePicker>();

    using namespace Gameplay::MessageSystem;
    types.Add<MessageBroadcaster, MessageReceiver, EventReceiver, MessageSystem::ScreenMessageBroadcaster,
              MessageSystem::MessageListener>();

    using namespace Gameplay::Core::LoadUISceneSystem;
    types.Add<ScenesEnumGenerator, UIScene, UIPopup>();
}

}  // namespace Tavro::Framework
