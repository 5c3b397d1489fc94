#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/scene_event.h"

namespace Tavro::Engine {

class Animator;
class Camera;
class SceneObject;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// The book of a pack: one of the animators below it, which follows the player's finger.
class UIBoosterPackAnimator : public Engine::Component {
public:
    /// The one that was chosen; null before that.
    Engine::SceneObject* Book() const;
    void SetBook(int index);
    void SetShowLength(int length);
    void SetPress(bool isPressed);
    void TriggerReleaseOnBook();
    void TriggerPlayback();
    void TriggerOpenBookEffect(int length);

    static void Describe(Engine::Type<UIBoosterPackAnimator>& type);

private:
    void OnCreate() override;
    void OnUpdate() override;
    void OnDisable() override;

    Engine::Ref<Engine::Camera> _camera;  // for books that stand in the world
    Engine::Ref<Engine::Animator> _openBookEffectAnimator;
    float _bookEffectChangeTime = 3;
    Engine::SceneEvent<> _onBookEffectChange;  // once in a hold of that many seconds

    std::vector<Engine::Ref<Engine::Animator>> _books;
    Engine::Ref<Engine::Animator> _book;
    float _holdTime = 0;
    bool _isPressed = false, _isChanged = false;
};

/// Lets the events of a clip call the nearest object above that has the operation.
class ClipEventRelay : public Engine::Component {
public:
    void Relay(const std::string& operation);

    static void Describe(Engine::Type<ClipEventRelay>& type);
};

}  // namespace Tavro::Gameplay::Halvane
