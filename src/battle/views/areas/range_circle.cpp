#include "battle/views/areas/range_circle.h"

#include "assets/factories/resource_factory.h"
#include "battle/session/modes/base_adapter.h"
#include "battle/views/field/field_config.h"

namespace Tavro::Gameplay::Halvane {

void CircleAreaMarker::Describe(Engine::Type<CircleAreaMarker>& type) {
    type.Required(TAVRO_MEMBERS(CircleAreaMarker, _renderer));
    type.Operation("SetColor", &CircleAreaMarker::SetColor);
}

void CircleAreaMarker::SetColor(const Engine::Colour& colour) {
    if (auto* material = _renderer->OwnMaterial()) material->Set("_TintColor", colour);
}

Engine::Routine MarkerController::Init(const IMarkerInitable& markerable, HVCamp camp) {
    Release();
    const auto attach = [this, request = _request, range = markerable.TerritoryRange()](CircleAreaMarker* marker) {
        if (request != _request) return ResourceFactory::DespawnInstance(marker, ResourcePoolType::Scene);
        Engine::SceneObject& ring = marker->Object();
        ring.SetParent(&Object(), /*keepWorldPose=*/false);
        ring.SetLocalPosition({0, 0.2f, 0});
        ring.SetLocalEuler(Engine::Vec3(0));
        ring.SetLocalScale(Engine::Vec3(2 * range));
        _rootMarker = marker;
    };
    const auto& config = BattleMarkerConfig::Instance();
    const bool isOwn = BaseAdapter::Instance().CheckOwnSide(camp);
    return ResourceFactory::AsyncSpawnInstance<CircleAreaMarker>(
        isOwn ? config.BlueCircleAreaPrefabPath : config.RedCircleAreaPrefabPath, FileNameType::Prefab,
        ResourcePoolType::Scene, {this, attach});
}

void MarkerController::Release() {
    ++_request;
    if (const auto marker = std::exchange(_rootMarker, nullptr))
        ResourceFactory::DespawnInstance(marker.Get(), ResourcePoolType::Scene);
}

void ChangeTintColor::Describe(Engine::Type<ChangeTintColor>& type) {
    type.Fields(TAVRO_MEMBERS(ChangeTintColor, _tintColor, _colorName));
    type.Operation("SetColor", &ChangeTintColor::SetColor);
}

void ChangeTintColor::OnEnable() {
    const auto renderers = Object().GetAllInChildren<Engine::MeshRenderer>();
    _modelMeshRenderer.assign(renderers.begin(), renderers.end());
}

void ChangeTintColor::SetColor(const Engine::Colour& colour) {
    _tintColor = colour;
    for (const auto& renderer : _modelMeshRenderer) {
        if (auto* material = renderer ? renderer->OwnMaterial() : nullptr) material->Set(_colorName, _tintColor);
    }
}

}  // namespace Tavro::Gameplay::Halvane
