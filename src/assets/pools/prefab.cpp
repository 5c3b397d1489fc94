#include "assets/pools/prefab.h"

#include "engine/core/game.h"

namespace Tavro::Framework {

using Engine::Game;
using Engine::SceneObject;

namespace {

/// An inactive object below which copies are made, so that none of their hooks runs yet.
struct Workshop {
    Engine::Ref<SceneObject> Object;
};

}  // namespace

SceneObject* Prefab::CloneInactive() const {
    auto& workshop = Game::Current().System<Workshop>().Object;
    if (!workshop) {
        workshop = SceneObject::Create("Workshop");
        workshop->SetActive(false);
        workshop->KeepAcrossScenes();
    }
    SceneObject* copy = _object->Clone(workshop.Get());
    copy->SetActive(false);
    return copy;
}

void Placement::Apply(SceneObject& instance) const {
    if (Parent) {
        instance.SetParent(Parent, /*keepWorldPose=*/false);
    } else {
        instance.MoveToScene(*Game::Current().Scenes.Active());
    }
    instance.SetPosition(Position);
    instance.SetRotation(Rotation);
}

}  // namespace Tavro::Framework
