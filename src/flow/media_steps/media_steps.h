#pragma once

#include <string>
#include <vector>

#include "flow/states/game_data_loader_helper.h"

namespace Tavro::Gameplay::Core {

/// Asks for sound banks through the asset manager. It doesn't wait for them.
class AudioLoaderHelper : public GameDataLoaderHelper {
public:
    std::vector<std::string> Banks;
    bool PreloadSamples = false;

    Engine::Routine PreloadHandler() override { return Load(); }

    static void Describe(Engine::Type<AudioLoaderHelper>& type);

private:
    Engine::Routine Load();
};

/// Brings in the scene of the touch effects when its state's scenes have replaced the old ones. A root that is kept
/// across scenes under the scene's name counts as the scene.
class ClickEffectLoaderHelper : public GameDataLoaderHelper {
public:
    Engine::Routine PreloadHandler() override;
    Engine::Routine PostloadHandler() override;

    static void Describe(Engine::Type<ClickEffectLoaderHelper>& type);

private:
    void LoadClickEffectScene(Engine::Scene* oldScene, Engine::Scene* newScene);
    bool IsSceneLoaded() const;

    std::string _clickEffect;
    bool _keepInState = true;
};

}  // namespace Tavro::Gameplay::Core
