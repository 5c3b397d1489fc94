#pragma once

#include <vector>

#include "battle/views/models/model_controller.h"

// What a model's template may tell the view that shows it.

namespace Tavro::Gameplay::Halvane {

/// The model consists of several animated parts.
class MultiModelSetting : public Engine::Component {
public:
    struct Setting {
        Engine::Ref<Engine::SceneObject> Model;
        bool CanRotate = false;
        /// What this part refuses to play.
        std::vector<ModelController::AnimState> FilterStates;

        static void Describe(Engine::Type<Setting>& type);
    };

    std::vector<Setting> Settings;
    /// The one machine whose states play effects.
    Engine::Ref<Engine::Animator> EffectTrigger;

    static void Describe(Engine::Type<MultiModelSetting>& type);
};

class IUnitSetting {
public:
    virtual ~IUnitSetting() = default;
    /// Whether the unit turns towards its target.
    virtual bool CanRotate() const = 0;
};

class UnitSetting : public Engine::Component, public IUnitSetting {
public:
    bool CanRotate() const override { return _canRotate; }

    static void Describe(Engine::Type<UnitSetting>& type);

private:
    bool _canRotate = true;
};

/// The model leans back by so many degrees, so that a camera above sees more of its front.
class EntityAngleHelper : public Engine::Component {
public:
    float Angle = 0;

    static void Describe(Engine::Type<EntityAngleHelper>& type);
};

}  // namespace Tavro::Gameplay::Halvane
