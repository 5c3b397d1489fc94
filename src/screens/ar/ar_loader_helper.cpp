/*
 * Clears the scene object pool in the release step, and in the postload step only logs and lets a
 * frame pass.
 */
#include "screens/ar/ar_loader_helper.h"

#include "foundation/clock.h"
#include "framework/debug_logger.h"
#include "framework/scene_object_pool.h"

namespace Tavro::Gameplay::AR {

void ARLoaderHelper::PreReleaseDelegate() {
    Framework::SceneObjectPool::Clear();
    Framework::DebugLogger::Log("[ARLoaderHelper.PreReleaseDelegate] Done @ {0}.", Foundation::Clock::Current().Now());
}

Engine::Routine ARLoaderHelper::PostloadHandler() {
    Framework::DebugLogger::Log("[ARLoaderHelper.PostloadHandler] Done");
    // The one co_await also makes the function a coroutine, which ends a frame later.
    co_await Engine::NextFrame();
}

}  // namespace Tavro::Gameplay::AR
