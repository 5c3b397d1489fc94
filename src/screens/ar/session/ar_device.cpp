/*
 * Creates the AR device object once and links callers to the session without either knowing the
 * other. The session adds its handlers to lists held in a system of the game, and the static
 * questions run through those lists with AskAll. Without a handler a question is answered with
 * false and an error text, so asking early is allowed.
 */
#include "screens/ar/session/ar_device.h"

#include "battle/views/viewpoint.h"
#include "engine/core/game.h"
#include "engine/core/template.h"
#include "engine/store/settings_store.h"
#include "screens/ar/ar_ability.h"

namespace Tavro::Gameplay::AR {

namespace {

// Held by the game and not by a helper, so the lists and the device don't depend on a particular
// component.
struct DeviceRegistry {
    Engine::Ref<Engine::SceneObject> Device;
    Foundation::HandlerList<Engine::Routine()> Session;
    Foundation::HandlerList<ARDeviceSettingHelper::RequestSupprotedDelegate> DeviceSupported, SessionSupported;
};

DeviceRegistry& Registry() { return Engine::Game::Current().System<DeviceRegistry>(); }

}  // namespace

Engine::Ref<Engine::SceneObject>& ARDeviceSettingHelper::ARDevice() { return Registry().Device; }

auto ARDeviceSettingHelper::OnRequestSession() -> Foundation::HandlerList<Engine::Routine()>& {
    return Registry().Session;
}

auto ARDeviceSettingHelper::OnRequestDeviceSupported() -> Foundation::HandlerList<RequestSupprotedDelegate>& {
    return Registry().DeviceSupported;
}

auto ARDeviceSettingHelper::OnRequestSessionSupported() -> Foundation::HandlerList<RequestSupprotedDelegate>& {
    return Registry().SessionSupported;
}

void ARDeviceSettingHelper::OnStart() {
    // A further helper finds the device of the first and leaves it alone.
    if (ARDevice()) return;
    // If the content has no such template, ARDevice stays empty, IsApplicationSupported answers
    // false and no support test is set.
    if (const auto device = Engine::AssetTable::Current().Load<Engine::Template>(ARDevicePrefabPath)) {
        ARDevice() = device->Clone();
        Halvane::SetARSupportTest(&ARAbility::IsSupported);
    }
}

bool ARDeviceSettingHelper::IsDeviceSupported() {
    std::string text;
    return RequestDeviceSupported(text);
}

bool ARDeviceSettingHelper::IsSessionSupported() {
    std::string text;
    return RequestSessionSupported(text);
}

bool ARDeviceSettingHelper::RequestDeviceSupported(std::string& text) {
    // An empty answer means that nobody was asked, which differs from a handler's false: only then
    // is the text replaced by the error.
    const auto answer = AskAll(OnRequestDeviceSupported(), text);
    if (!answer) text = "[ARDeviceSettingHelper.RequestDeviceSupported] OnRequestDeviceSupported Event is null!";
    return answer.value_or(false);
}

bool ARDeviceSettingHelper::RequestSessionSupported(std::string& text) {
    const auto answer = AskAll(OnRequestSessionSupported(), text);
    if (!answer) text = "[ARDeviceSettingHelper.RequestSessionSupported] OnRequestSessionSupported Event is null!";
    return answer.value_or(false);
}

Engine::Routine ARDeviceSettingHelper::RequestSession() {
    // Waits only for the routine that the last handler returned, and ends at once if there is
    // none.
    if (const auto request = AskAll(OnRequestSession())) co_await *request;
}

bool ARDeviceSettingHelper::IsFinishFirstTimeExecution() {
    return Engine::SettingsStore::Current().GetInt("HV_IsFinishFirstTimeExecution") > 0;
}

}  // namespace Tavro::Gameplay::AR
