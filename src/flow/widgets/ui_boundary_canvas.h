#pragma once

#include <string>
#include <vector>

#include "engine/core/scene_object.h"

namespace Tavro::Gameplay::Halvane {

/// The frame around the picture and a strip at its top, which stay across scenes. Which scenes are loaded decides
/// whether they are shown. The first one that starts is the only one.
class UIBoundaryCanvas : public Engine::Component {
public:
    /// The frame, as far as the switch allows it.
    void SetActive(bool active);
    /// The strip; it goes only when its animation has run.
    void SetTopActive(bool active);
    /// The switch.
    void SetBoundaryActive(bool on);
    void RefreshBoundaryActive();
    void RefreshTopBoundary();

    static void Describe(Engine::Type<UIBoundaryCanvas>& type);

private:
    void OnStart() override;
    void SetLoading(bool isLoading);
    /// A scene has come, 1, or gone, -1.
    void Count(const std::string& scene, int change);

    bool _hideInLoadingScene = true;
    std::vector<std::string> _hideScenes, _showScenes, _topHideScenes, _topShowScenes;
    Engine::Ref<Engine::SceneObject> _topBoundary;
    Engine::Ref<Engine::SceneObject> _boundaryImage;  // else its first child

    bool _isLoading = false, _showBoundary = true;
    int _hideSceneCount = 0, _showSceneCount = 0, _topHideSceneCount = 0, _topShowSceneCount = 0;
};

}  // namespace Tavro::Gameplay::Halvane
