#pragma once

#include "art/render/scene_lights/scene_listener.h"
#include "engine/physics/collider.h"

namespace Tavro::Framework {

/// Hears the game from where its object stands.
class AudioLurexListener : public TechArt::SceneListener {
public:
    int ListenerNumber = 0;
    /// Faces as this one does, if there is one.
    Engine::Ref<Engine::SceneObject> DirectionReference;

    void SetListenerLocation();

    static void Describe(Engine::Type<AudioLurexListener>& type);

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override { SetListenerLocation(); }

    Engine::Ref<Engine::RigidBody> _rigidBody;
};

}  // namespace Tavro::Framework
