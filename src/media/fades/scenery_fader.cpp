/*
 * Fades renderers that lie in a narrowed battle view and near enough to the camera. Backup records
 * each renderer's shader and looks for its transparent twin, which may arrive later. OnUpdate
 * picks a target alpha at intervals, and late updates step towards it, choosing the shader and
 * then writing the colour. _targets, _originalShader and _transparShader share one index.
 */
#include "media/fades/scenery_fader.h"

#include <algorithm>
#include <map>

#include "assets/factories/resource_factory.h"
#include "engine/core/game.h"
#include "framework/debug_logger.h"
#include "framework/material_extension.h"

namespace Tavro::Framework {

using Engine::Shader;

namespace {

const std::string OpaquePath = "/Opaque", TranspartPath = "/Transparent_Blend";
const std::string ShaderPathPrefix = "TechArtSystem/Shaders/EnvGlossHigh/";
/// Those that are loaded when they are needed, so that a bundle may hold them.
const std::map<std::string, std::string> ShaderToFile{
    {"TA_Env_HighGloss/Wind/Transparent_Blend", "Env_GlossHiWind_Blend.shader"},
    {"TA_Env_HighGloss/Obj/Transparent_Blend", "Env_GlossHiObj_Blend.shader"},
    {"TA_Env_HighGloss/Obj_Cube/Transparent_Blend", "Env_GlossHiObjEnv_Blend.shader"}};

}  // namespace

void HVMeshAlphaModifier::Describe(Engine::Type<HVMeshAlphaModifier>& type) {
    type.Inherit<AlphaModifier>();
    type.Fields(TAVRO_MEMBERS(HVMeshAlphaModifier, RefreshRate, _customAlpha, _customFOV, _camMgr));
}

HVMeshAlphaModifier::Targets HVMeshAlphaModifier::FindTargets() {
    // Inactive renderers are included because the list is made only once.
    const auto found = Object().GetAllInChildren<Engine::Renderer>(/*includeInactive=*/true);
    return {found.begin(), found.end()};
}

void HVMeshAlphaModifier::Backup() {
    ListAlphaModifier::Backup();
    _lastUpdateTime = Foundation::Clock::Current().Time();
    // Sized before the lookups, since these write by index and a load may finish at any time.
    _transparShader.resize(_targets.size());
    for (size_t i = 0; i < _targets.size(); ++i) {
        const auto material = _targets[i]->SharedMaterial();
        // An entry is added even when there is no shader, which keeps the indices aligned; the
        // lookup is skipped then because it reads the shader's name.
        if (_originalShader.emplace_back(material ? material->Shader() : nullptr)) FindTransparentShader(i);
    }
}

void HVMeshAlphaModifier::FindTransparentShader(size_t index) {
    const std::string& name = _originalShader[index]->Name;
    if (!name.ends_with(OpaquePath)) return;
    // "TA_Env_HighGloss/Obj/Opaque" becomes "TA_Env_HighGloss/Obj/Transparent_Blend", which the
    // map leads to "Env_GlossHiObj_Blend.shader".
    const std::string twin = name.substr(0, name.size() - OpaquePath.size()) + TranspartPath;
    if (const auto file = ShaderToFile.find(twin); file != ShaderToFile.end()) {
        // Until the shader arrives its slot is empty, and OnSetAlpha stays with the original.
        Gameplay::ResourceFactory::AutoAsyncSpawnAsset<Shader>(
            ShaderPathPrefix + file->second, Gameplay::FileNameType::None, Gameplay::ResourcePoolType::Scene,
            {this, [this, index](Engine::Asset<Shader> shader) { _transparShader[index] = std::move(shader); }});
    } else if (!(_transparShader[index] = Shader::Find(twin))) {
        DebugLogger::LogError("[HVMeshAlphaModifier.Backup] Shader {0} not found!", twin);
    }
}

void HVMeshAlphaModifier::OnUpdate() {
    const double now = Foundation::Clock::Current().Time();
    if (now - _lastUpdateTime <= RefreshRate) return;
    // Sets just the target; Step moves the alpha in the late updates.
    SetHVAlpha(IsInTheWay() ? _customAlpha : 1);
    _lastUpdateTime = now;
}

bool HVMeshAlphaModifier::IsInTheWay() {
    if (!_camMgr) _camMgr = Engine::Game::Current().Scenes.FindFirst<IBattleCameraProvider>();
    Engine::Camera* camera = _camMgr ? _camMgr->BattleCamera() : nullptr;
    // Without a camera nothing is in the way, so the target goes back to 1.
    if (!camera) return false;
    // The camera is changed only while the frustum is built: 60 becomes 60 * 0.8 * 0.5 = 24.
    // Without the restoring line below, the view would shrink with each decision.
    const float fieldOfView = std::exchange(camera->FieldOfView, camera->FieldOfView * _customFOV * 0.5f);
    const Engine::Frustum narrowed(camera->Projection() * camera->View());
    camera->FieldOfView = fieldOfView;

    // Heights are dropped, and the length of foot is the camera's ground distance to the world's
    // origin. With the camera at (0, 10, -20) that is 20: a renderer at z = -5 is 15 away and
    // counts, one at z = 5 is 25 away and doesn't.
    const Engine::Vec3 flat(1, 0, 1), foot = camera->Object().Position() * flat;
    return std::ranges::any_of(_targets, [&](const Engine::Ref<Engine::Renderer>& renderer) {
        return renderer && narrowed.Touches(renderer->WorldBounds()) &&
               glm::distance(renderer->Object().Position() * flat, foot) < glm::length(foot);
    });
}

void HVMeshAlphaModifier::OnSetAlpha(float alpha) {
    for (size_t i = 0; i < _targets.size(); ++i) {
        // The target decides, not the current alpha, so the transparent shader is there from the
        // first step of a fade to 0.
        if (Engine::Material* material = _targets[i] ? _targets[i]->OwnMaterial() : nullptr)
            material->SetShader(_transparShader[i] && _targetAlpha < _originAlpha[i] ? _transparShader[i]
                                                                                     : _originalShader[i]);
    }
    Write(alpha);
}

void HVMeshAlphaModifier::Write(float alpha) {
    // The qualified call avoids the override above, which calls Write and would recurse without
    // end.
    ListAlphaModifier::OnSetAlpha(alpha);
    for (const auto& renderer : _targets) {
        if (Engine::Material* material = renderer ? renderer->OwnMaterial() : nullptr)
            MaterialExtension::SetColorWithZWrite(*material, MaterialExtension::GetMainColor(*material));
    }
}

}  // namespace Tavro::Framework
