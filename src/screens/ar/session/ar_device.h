#pragma once

#include <string>

#include "engine/core/scene_object.h"
#include "foundation/event.h"

namespace Tavro::Gameplay::AR {

/// Brings the AR device object into the game, if the content has one, and passes questions on to its session.
class ARDeviceSettingHelper : public Engine::Component {
public:
    static constexpr char ARDevicePrefabPath[] = "HV\\AR\\ARDevice";

    /// Answers a question; the text says why.
    using RequestSupprotedDelegate = bool(std::string& text);

    static Engine::Ref<Engine::SceneObject>& ARDevice();
    // The session registers here. Of several, the last one's answer counts.
    static Foundation::HandlerList<Engine::Routine()>& OnRequestSession();
    static Foundation::HandlerList<RequestSupprotedDelegate>& OnRequestDeviceSupported();
    static Foundation::HandlerList<RequestSupprotedDelegate>& OnRequestSessionSupported();

    static bool IsApplicationSupported() { return static_cast<bool>(ARDevice()); }
    static bool IsDeviceSupported();
    /// The camera is allowed, too.
    static bool IsSessionSupported();
    static bool RequestDeviceSupported(std::string& text);
    static bool RequestSessionSupported(std::string& text);
    /// Asks for the camera, where that is still possible.
    static Engine::Routine RequestSession();
    static bool IsFinishFirstTimeExecution();

    static void Describe(Engine::Type<ARDeviceSettingHelper>&) {}

private:
    void OnStart() override;
};

/// Calls all that are registered, and hands back what the last one answered.
template <class R, class... A>
std::optional<R> AskAll(const Foundation::HandlerList<R(A&...)>& handlers, A&... arguments) {
    std::optional<R> answer;
    const auto snapshot = handlers.Snapshot();
    for (const auto& handler : *snapshot) {
        if (!handler.IsGone()) answer = handler(arguments...);
    }
    return answer;
}

}  // namespace Tavro::Gameplay::AR
