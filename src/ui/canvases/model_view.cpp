/*
 * Places the children of a canvas along z so that models and flat panels can be layered by sibling
 * order. A target finds or adds the utility on its parent canvas, registers itself there and asks
 * for a new layout; the tester changes the order and asks for the same. The layout reads the list
 * of targets and the common gap, so a target has to be registered before the refresh that should
 * make room for it.
 */
#include "ui/canvases/model_view.h"

#include <algorithm>

#include "engine/canvas/canvas.h"
#include "engine/core/game.h"
#include "framework/debug_logger.h"
#include "framework/object_extension.h"

namespace Tavro::Gameplay::Core::UI {

using Framework::DebugLogger;

Canvas* ModelViewCanvasUtility::TargetCanvas() const { return Object().Get<Canvas>(); }

void ModelViewCanvasUtility::OnStart() {
    Canvas& canvas = *Ref<Canvas>(TargetCanvas());
    canvas.SetMode(Engine::CanvasMode::Camera);
    // A canvas with a camera of its own keeps it, and the shared one stays null here, so OnDestroy
    // has nothing to remove. Otherwise the camera is looked up by name before one is created,
    // which lets several canvases use the same object.
    if (!canvas.HasOwnCamera()) {
        _sharedCamera = Engine::Game::Current().Scenes.FindObject(ModelViewCameraName);
        if (!_sharedCamera) _sharedCamera = SceneObject::Create(ModelViewCameraName);
        auto* camera = Framework::GameObjectExtension::GetOrAddComponent<Engine::Camera>(*_sharedCamera);
        camera->Clear = Engine::ClearMode::Colour;
        camera->Orthographic = true;
        canvas.SetCamera(camera);
    }
    RefreshPosZ();
}

void ModelViewCanvasUtility::OnDestroy() {
    const auto all = Engine::Game::Current().Scenes.FindAll<ModelViewCanvasUtility>(/*includeInactive=*/true);
    // The shared camera goes only with the last utility. Inactive ones count too, as they may
    // still draw through it.
    if (_sharedCamera && std::ranges::all_of(all, [this](const auto* other) { return other == this; }))
        _sharedCamera->Destroy();
}

void ModelViewCanvasUtility::RefreshPosZ() {
    // Smaller z is nearer. With z 0, a gap of 50 and the children panel, model, panel, the first
    // panel stands at 0, the model at -50 and the last panel at -100. The gap is taken once before
    // and once after a model; panels in a row share one z.
    float z = Object().LocalPosition().z;
    for (const auto& child : Object().Children()) {
        const bool isModel = std::ranges::any_of(
            _targetChilds, [&](const auto& target) { return target && &target->Object() == child.get(); });
        if (isModel) z -= ZGap;
        child->SetLocalPosition({Vec2(child->LocalPosition()), z});
        if (isModel) z -= ZGap;
    }
}

void ModelViewCanvasUtility::AddModelViewTarget(ModelViewTargetUtility* target) {
    // Removing it first keeps a target that registers again from standing in the list twice.
    RemoveModelViewTarget(target);
    _targetChilds.push_back(target);
    // One gap serves all models of the canvas, so the deepest target sets the room for each of
    // them.
    ZGap = std::max(ZGap, target->TargetZSize);
}

void ModelViewCanvasUtility::Validate() {
    Canvas& canvas = *Ref<Canvas>(TargetCanvas());
    canvas.SetMode(Engine::CanvasMode::Camera);
    if (canvas.HasOwnCamera()) canvas.Camera()->Orthographic = true;
    std::erase_if(_targetChilds, [this](const auto& target) {
        // Empty references go first and silently, since the checks below read the target's object.
        if (!target) return true;
        if (target->Object().Parent() == &Object()) return false;
        DebugLogger::LogWarning(
            "[ModelViewCanvasUtility.CheckTargetsParent]GameObject in TargetChilds need be this's(ModelViewCanvasUtility) child. remove {0} from TargetChilds.",
            target->Object().Name());
        return true;
    });
    RefreshPosZ();
}

void ModelViewCanvasUtility::Describe(Type<ModelViewCanvasUtility>& type) {
    type.Fields(TAVRO_MEMBERS(ModelViewCanvasUtility, ZGap));
    type.Operation("RefreshPosZ", &ModelViewCanvasUtility::RefreshPosZ)
        .Operation("Validate", &ModelViewCanvasUtility::Validate);
}

ModelViewCanvasUtility* ModelViewTargetUtility::CanvarsUtility() {
    SceneObject* parent = Object().Parent();
    // The parent must already be a canvas; only the utility is added on demand.
    if (parent && parent->Get<Canvas>())
        return Framework::GameObjectExtension::GetOrAddComponent<ModelViewCanvasUtility>(*parent);
    DebugLogger::Object::LogError(&Object(), "[ModelViewTargetUtility.CheckParentCanvarsUtility]{0}",
                                  parent ? "parent need content Canvas" : "Target need be child Object");
    return nullptr;
}

void ModelViewTargetUtility::RefreshPosZ() {
    if (ModelViewCanvasUtility* canvas = CanvarsUtility()) {
        canvas->AddModelViewTarget(this);
        canvas->RefreshPosZ();
    }
}

void ModelViewTargetUtility::Describe(Type<ModelViewTargetUtility>& type) {
    type.Fields(TAVRO_MEMBERS(ModelViewTargetUtility, TargetZSize));
    type.Operation("RefreshPosZ", &ModelViewTargetUtility::RefreshPosZ);
}

void ModelViewCanvasUtilityTester::Move(int places) {
    // Moving back from the first place stays at 0 instead of giving a negative index.
    TargetObj->SetSiblingIndex(std::max(TargetObj->SiblingIndex() + places, 0));
    if (auto* modelView = TargetObj->GetInParents<ModelViewCanvasUtility>()) modelView->RefreshPosZ();
}

void ModelViewCanvasUtilityTester::Describe(Type<ModelViewCanvasUtilityTester>& type) {
    type.Required(TAVRO_MEMBERS(ModelViewCanvasUtilityTester, TargetObj));
    type.Operation("MoveFront", &ModelViewCanvasUtilityTester::MoveFront)
        .Operation("MoveBack", &ModelViewCanvasUtilityTester::MoveBack);
}

}  // namespace Tavro::Gameplay::Core::UI
