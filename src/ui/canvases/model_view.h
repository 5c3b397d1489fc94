#pragma once

#include <vector>

#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Core::UI {

class ModelViewTargetUtility;

/// Lets a canvas show models between its panels: one shared orthographic camera looks at it, and its children stand
/// nearer and nearer in their order, each model in a slab of depth of its own.
class ModelViewCanvasUtility : public Component {
public:
    static constexpr char ModelViewCameraName[] = "ModelViewCamera";

    /// The depth before and behind each model; it only grows.
    float ZGap = 50;

    Canvas* TargetCanvas() const;
    void RefreshPosZ();
    void AddModelViewTarget(ModelViewTargetUtility* target);
    void RemoveModelViewTarget(ModelViewTargetUtility* target) { std::erase(_targetChilds, target); }
    /// After an author has changed the tree: drops the targets that are no longer its children.
    void Validate();

    static void Describe(Type<ModelViewCanvasUtility>& type);

private:
    void OnStart() override;
    void OnDestroy() override;

    std::vector<Ref<ModelViewTargetUtility>> _targetChilds;
    Ref<SceneObject> _sharedCamera;
};

/// Marks a child of a canvas as a model.
class ModelViewTargetUtility : public Component {
public:
    /// The depth that it needs.
    float TargetZSize = 50;

    /// That of its parent, added when there is none; null, with an error in the log, when the parent is no canvas.
    ModelViewCanvasUtility* CanvarsUtility();
    void RefreshPosZ();

    static void Describe(Type<ModelViewTargetUtility>& type);

private:
    void OnStart() override { RefreshPosZ(); }
};

/// Moves a child of such a canvas through the order, for trying it out.
class ModelViewCanvasUtilityTester : public Component {
public:
    Ref<SceneObject> TargetObj;

    void MoveFront() { Move(1); }
    void MoveBack() { Move(-1); }

    static void Describe(Type<ModelViewCanvasUtilityTester>& type);

private:
    void Move(int places);
};

}  // namespace Tavro::Gameplay::Core::UI
