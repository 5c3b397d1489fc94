#include "assets/patch/tutorial_data_provider.h"

#include "assets/frame_waits.h"
#include "engine/store/settings_store.h"

namespace Tavro::Gameplay::Halvane::Tutorial {

using Engine::Routine;
using Engine::SettingsStore;

Routine TutorialDataProvider::Init(StatusCallback onFinish) {
    const int32_t step = SettingsStore::Current().GetInt(CacheKey, static_cast<int32_t>(TutorialStep::Finish));
    co_await Framework::LaterFrame();
    _isInit = true;
    SettingsStore::Current().SetInt(CacheKey, step);
    if (onFinish) onFinish(true, static_cast<TutorialStep>(step));
}

Routine TutorialDataProvider::QueryStepStatus(StatusCallback onGetStatus) {
    if (!_isInit) {
        co_await Init(onGetStatus);
        co_return;
    }
    const auto step = static_cast<TutorialStep>(SettingsStore::Current().GetInt(CacheKey));
    _isInit = step != TutorialStep::Invalid;
    if (onGetStatus) onGetStatus(_isInit, step);
}

Routine TutorialDataProvider::UpdateStepStatus(TutorialStep status, std::function<void(bool success)> onFinish) {
    co_await Framework::LaterFrame();
    SettingsStore::Current().SetInt(CacheKey, static_cast<int32_t>(status));
    if (onFinish) onFinish(true);
}

}  // namespace Tavro::Gameplay::Halvane::Tutorial
