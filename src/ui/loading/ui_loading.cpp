/*
 * Reads the progress of a scene change for its loading screen and broadcasts a message, under a
 * configurable key, when the fade-out is announced. A separate component broadcasts the canvas of
 * its object at its start.
 */
#include "ui/loading/ui_loading.h"

#include "engine/canvas/canvas.h"
#include "foundation/messenger.h"
#include "framework/message_cmd.h"
#include "framework/scene_services.h"

namespace Tavro::Gameplay::Core::UI {

float UILoading::Progress() const {
    const auto& progress = Framework::SceneServices::Current().SceneChangeProgress;
    // The callback may be unset; the result is then 1.
    return progress ? progress() : 1;
}

void UILoading::OnFadeOutAnnounced() { Foundation::Utilities::MessageManager::Broadcast(_onStartFadeOutMessageKey); }

void UILoading::Describe(Type<UILoading>& type) {
    type.Inherit<UILoadingScreen>();
    type.Fields(TAVRO_MEMBERS(UILoading, _onStartFadeOutMessageKey));
}

}  // namespace Tavro::Gameplay::Core::UI

namespace Tavro::Gameplay::Halvane {

void UILoadingCanvas::OnStart() {
    MessageSystem::MessageCmd::OnLoadingSceneStart.BroadcastIfHeard(Object().Get<Engine::Canvas>());
}

}  // namespace Tavro::Gameplay::Halvane
