#pragma once

#include <vector>

#include "battle/views/models/model_controller.h"

namespace Tavro::Gameplay::Halvane {

/// Which models a group is to show, in order.
class IModelGroupInitable {
public:
    virtual ~IModelGroupInitable() = default;
    virtual const std::vector<ModelInitData>& Modelables() const = 0;
};

struct ModelGroupInitData : IModelGroupInitable {
    std::vector<ModelInitData> Models;

    ModelGroupInitData() = default;
    ModelGroupInitData(std::vector<ModelInitData> models) : Models(std::move(models)) {}

    const std::vector<ModelInitData>& Modelables() const override { return Models; }
};

/// The ghosts of a deploy marker: models that are spawned one after the other, and shown and faded together.
class ModelGroupController : public Engine::Component {
public:
    /// The group's anchor has moved to another model's.
    Foundation::Handler<void(Engine::SceneObject&)> OnRefreshStatusAnchor;

    /// The routine ends early when the group is released or opened anew.
    Engine::Routine Init(ModelGroupInitData data);
    void Release();

    /// It has controllers, and all of them are ready.
    bool IsReady() const;
    const std::vector<Engine::Ref<ModelController>>& ModelControllers() const { return _modelControllers; }
    /// The anchor of the model that stands farthest along Z; the group's own object when none stands beyond that.
    Engine::SceneObject& ModelGroupStatusAnchor() const { return _statusAnchor ? *_statusAnchor : Object(); }

    // Models that arrive later start with that alpha.
    void SetAlpha(float alpha, float duration);
    void ForcedSetAlpha(float alpha);
    void ForcedSetShadowActive(bool active);

    static void Describe(Engine::Type<ModelGroupController>& type);

private:
    ModelController& ControllerAt(size_t index);
    void OnSpawnModelAction(ModelController& controller);

    Engine::Asset<Engine::Material> _alphaMaterial, _materialInstance;
    std::vector<Engine::Ref<ModelController>> _modelControllers;  // kept for the next opening
    Engine::Ref<Engine::SceneObject> _statusAnchor;
    float _groupAlpha = 0;
    int _opening = 0;
};

}  // namespace Tavro::Gameplay::Halvane
