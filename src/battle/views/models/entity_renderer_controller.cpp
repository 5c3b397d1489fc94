#include "battle/views/models/entity_renderer_controller.h"

#include <algorithm>
#include <bit>

#include "assets/factories/resource_factory.h"
#include "engine/animation/tween.h"
#include "engine/render/material.h"
#include "engine/render/renderer.h"
#include "framework/material_extension.h"
#include "framework/singleton.h"

namespace Tavro::Gameplay::Halvane {

using Engine::Asset;
using Engine::Material;
using Framework::DebugLogger;

namespace {

constexpr Engine::ValueId EffectColorId{"_EffectColor"}, EffectColorScaleId{"_EffectColorScale"},
    EffectViewAdjustId{"_EffectViewAdjust"}, CutoffId{"_Cutoff"}, EdgeColorId{"_EdgeColor"}, GlowTexId{"_GlowTex"},
    ZWriteModeId{"_ZwriteMode"};
constexpr Engine::ValueId TintIds[] = {EffectColorId, EffectColorScaleId, EffectViewAdjustId};
constexpr Engine::ValueId InheritedTextures[] = {"_MainTex", GlowTexId, "_GlossTex", "_MatcapSpecTex", "_SpecTex"};
constexpr float DeathDissolveSeconds = 2;

/// "X_Opaque" has the twin "X_AlphaBlend".
Asset<Engine::Shader> BlendedTwinOf(const Material& material) {
    constexpr std::string_view opaque = "_Opaque";
    if (!material.Shader() || !material.Shader()->Name.ends_with(opaque)) return nullptr;
    const std::string& name = material.Shader()->Name;
    return Engine::Shader::Find(name.substr(0, name.size() - opaque.size()) + "_AlphaBlend");
}

Engine::Routine CountdownAction(float time, Foundation::Handler<void()> callback) {
    co_await Engine::Seconds(time);
    callback.Notify();
}

}  // namespace

RendererSwitch SwitchRendererFlags(RendererState flags, RendererState state, RendererState switchOffFlags) {
    const auto on = static_cast<unsigned>(state), off = static_cast<unsigned>(switchOffFlags);
    const unsigned rest = static_cast<unsigned>(flags) & ~off;
    const bool dropped = HasFlag(flags, switchOffFlags) && rest < off;
    RendererSwitch result{static_cast<RendererState>(rest | on), std::nullopt};
    if (dropped || on > rest) result.Look = static_cast<RendererState>(std::bit_floor(rest | on));
    return result;
}

template <class Action>
void EntityRendererController::ForEachMaterial(const Action& action) {
    for (const Part& part : _parts) {
        if (Material* material = part.Renderer ? part.Renderer->OwnMaterial() : nullptr) action(*material);
    }
}

template <class Action>
Engine::Routine EntityRendererController::After(float seconds, Action action) {
    return Framework::SingletonHost::StartRoutine(CountdownAction(seconds, {&*_life, action}));
}

void EntityRendererController::Init(const std::vector<Engine::Renderer*>& renderers, const std::string& modelName,
                                    bool isOwnCamp) {
    _life.reset();
    _parts.clear();
    _currentState = RendererState::Default;
    _isOwnCamp = isOwnCamp;
    _overallAlpha = std::min(_overallAlpha, 1.0f);
    for (Engine::Renderer* renderer : renderers) {
        if (const auto material = renderer->SharedMaterial())
            _parts.push_back({renderer, material->Copy(), BlendedTwinOf(*material)});
    }
    if (_parts.empty()) return DebugLogger::LogError("{0} don't have any SkinnedMeshRenderer component", modelName);

    _life.emplace();
    for (const auto& [state, switchOffFlags] : std::exchange(_cachedOnReadyEvents, {}))
        SwitchState(state, switchOffFlags);
}

void EntityRendererController::Dispose() {
    if (IsReady()) ForceReturnDefaultState();
    _life.reset();
    _dissolve.reset();
    _parts.clear();
    _cachedOnReadyEvents.clear();
    _currentState = RendererState::None;
    _currentOnBuffSetting = nullptr;
    _currentOnGlowTexName.clear();
    _overallAlpha = 1;
    _overallAlphaCallback.Clear();
}

// ---- Requests

void EntityRendererController::SwitchState(RendererState state, RendererState switchOffFlags) {
    if (!IsReady()) return _cachedOnReadyEvents.push_back({state, switchOffFlags});
    const auto [flags, look] = SwitchRendererFlags(_currentState, state, switchOffFlags);
    _currentState = flags;
    // A tint or glow that was asked for before Init waits behind other switches.
    if (HasFlag(switchOffFlags, RendererState::OnBuff) && !HasFlag(flags, RendererState::OnBuff))
        _currentOnBuffSetting = nullptr;
    if (HasFlag(switchOffFlags, RendererState::OnGlow) && !HasFlag(flags, RendererState::OnGlow))
        _currentOnGlowTexName.clear();
    if (!look) return;
    Enter(*look);
    OnChangeState(state);
}

void EntityRendererController::ForceReturnDefaultState() {
    if (!IsReady()) return DebugLogger::LogWarning("EntityRenderController isn't init ready.");
    SwitchState(RendererState::Default, static_cast<RendererState>(0xFFFE));
}

void EntityRendererController::SetOnGlowRenderer(const std::string& glowTexName) {
    if (glowTexName.empty()) return;
    _currentOnGlowTexName = glowTexName;
    SwitchState(RendererState::OnGlow, RendererState::OnGlow);
}

void EntityRendererController::SetOnBuffRenderer(const ShaderSetting* setting) {
    if (!setting) {
        DebugLogger::LogWarning("[EntityRenderController.TurnOnBuffRendererState] OnBuff shader setting is null.");
    } else if (std::exchange(_currentOnBuffSetting, setting) != setting) {
        SwitchState(RendererState::OnBuff, RendererState::OnBuff);
    }
}

void EntityRendererController::SetOnBuffBornAlpha(float alpha, Foundation::Handler<void(float)> callback) {
    _overallAlpha = alpha;
    _overallAlphaCallback.Add(std::move(callback));
    SwitchState(RendererState::OnBuffBorn, RendererState::OnBuffBorn);
}

// ---- Looks

void EntityRendererController::Enter(RendererState look) {
    const auto& art = ArtSetting::Instance();
    switch (look) {
        case RendererState::None: break;
        case RendererState::Default: EnterDefault(); break;
        case RendererState::OnHit: EnterOnhit(); break;
        case RendererState::OnGlow: EnterOnGlow(_currentOnGlowTexName); break;
        case RendererState::OnBuff:
            if (_currentOnBuffSetting) Tint(*_currentOnBuffSetting);
            break;
        case RendererState::OnBuffBorn: EnterOnBuffAlpha(); break;
        case RendererState::InSpellRange: Tint(art.InSpellRangeSetting); break;
        case RendererState::Born:
        case RendererState::TouchDown: EnterDissolve(art.BornMaterial); break;
        case RendererState::Death: EnterDissolve(art.DeathMaterial); break;
    }
}

void EntityRendererController::EnterDefault() {
    _dissolve.reset();
    for (const Part& part : _parts) {
        if (part.Renderer) part.Renderer->SetSharedMaterial(part.DefaultMaterial);
    }
}

void EntityRendererController::EnterOnhit() {
    const auto& art = ArtSetting::Instance();
    Tint(art.OnHitSetting);
    After(art.OnHitEffectSec, [this] { SwitchState(RendererState::Default, RendererState::OnHit); });
}

void EntityRendererController::EnterOnGlow(const std::string& name) {
    const auto& art = ArtSetting::Instance();
    if (name.empty()) return GlowFlash(art.OnHitEffectSec, nullptr);  // an act asks for the state alone
    const auto flash = [this, seconds = art.OnHitEffectSec](Asset<Engine::Texture> glow) { GlowFlash(seconds, glow); };
    ResourceFactory::AutoAsyncSpawnAsset<Engine::Texture>(art.TextureFolder + name, FileNameType::Texture,
                                                          ResourcePoolType::Scene, {&*_life, flash});
}

void EntityRendererController::GlowFlash(float duration, const Asset<Engine::Texture>& texture) {
    if (_glowTexPerform) Engine::Game::Current().Routines.Stop(_glowTexPerform);
    ForEachMaterial([&](Material& material) {
        if (texture && material.Has(GlowTexId)) material.Set(GlowTexId, texture);
    });
    _glowTexPerform =
        After(duration, [this] { SwitchState(RendererState::Default, RendererState::OnHit | RendererState::OnGlow); });
}

void EntityRendererController::EnterOnBuffAlpha() {
    using namespace Framework::MaterialExtension;
    const auto callback = std::exchange(_overallAlphaCallback, {});
    for (const Part& part : _parts) {
        Material* material = part.Renderer ? part.Renderer->OwnMaterial() : nullptr;
        if (!material) continue;
        const bool blends = _overallAlpha < 1 && part.TransparentShader;
        material->SetShader(blends ? part.TransparentShader : part.DefaultMaterial->Shader());
        const float alpha = GetMainColor(*part.DefaultMaterial).a * _overallAlpha;
        if (callback.IsEmpty()) SetMainColor(*material, {Engine::Vec3(GetMainColor(*material)), alpha});
        for (const auto id : TintIds) {
            if (const auto* value = part.DefaultMaterial->Find(id)) material->Set(id, *value);
        }
    }
    if (_currentOnBuffSetting) Tint(*_currentOnBuffSetting);
    callback(_overallAlpha);
    if (_overallAlpha >= 1) SwitchState(RendererState::Default, RendererState::OnBuffBorn);
}

void EntityRendererController::EnterDissolve(const std::string& materialPath) {
    const auto play = [this](Asset<Material> material) { PlayShaderEffect(material); };
    ResourceFactory::AutoAsyncSpawnAsset<Material>(materialPath, FileNameType::Material, ResourcePoolType::Scene,
                                                   {&*_life, play});
}

void EntityRendererController::PlayShaderEffect(const Asset<Material>& material) {
    // The state may have ended while its material loaded.
    if (!HasFlag(_currentState, RendererState::Born | RendererState::Death | RendererState::TouchDown)) return;
    _dissolve.emplace();
    ChangeMaterial(material);
    TweenMaterialCutoff();
}

void EntityRendererController::TweenMaterialCutoff() {
    const auto& art = ArtSetting::Instance();
    const auto tween = [this](float from, float to, Engine::TweenOptions options) {
        const auto apply = [this, from, to](float ratio) {
            ForEachMaterial([&](Material& material) { material.Set(CutoffId, glm::mix(from, to, ratio)); });
        };
        apply(0);
        Engine::StartTween(&*_dissolve, std::move(options), apply);
    };

    if (HasFlag(_currentState, RendererState::Death)) {
        tween(0, 1, {DeathDissolveSeconds});
    } else if (HasFlag(_currentState, RendererState::Born)) {
        PlayCampColorChange(art.BornShaderSetting);
        tween(1, 0, {.Seconds = art.BornShaderSetting.EffectSec, .OnComplete = [this] {
                         SwitchState(RendererState::Default, RendererState::Born | RendererState::OnHit);
                     }});
    } else {
        PlayCampColorChange(art.TouchDownShaderSetting);
        tween(0, 1, {art.TouchDownShaderSetting.EffectSec});
    }
}

void EntityRendererController::PlayCampColorChange(const CampShaderSetting& setting) {
    const Engine::Colour start = _isOwnCamp ? setting.PlayerStartColor : setting.EnemyStartColor;
    const Engine::Colour end = _isOwnCamp ? setting.PlayerEndColor : setting.EnemyEndColor;
    ForEachMaterial([&](Material& material) { material.Set(EdgeColorId, start); });
    const auto blend = [this, start, end](float ratio) {
        ForEachMaterial([&](Material& material) { material.Set(EffectColorId, glm::mix(start, end, ratio)); });
    };
    blend(0);
    const Engine::TweenOptions smooth{setting.EffectSec}, sudden{.Seconds = 0, .Delay = setting.ColorSec};
    Engine::StartTween(&*_dissolve, setting.ColorSmooth ? smooth : sudden, blend);
}

// ---- Materials

void EntityRendererController::ChangeMaterial(const Asset<Material>& material) {
    for (const Part& part : _parts) {
        if (!part.Renderer) continue;
        const auto old = part.Renderer->SharedMaterial();
        part.Renderer->SetSharedMaterial(material);
        for (const auto id : InheritedTextures) {
            if (old && old->Has(id) && material->Has(id)) part.Renderer->OwnMaterial()->Set(id, *old->Find(id));
        }
    }
}

void EntityRendererController::Tint(const ShaderSetting& setting) {
    ForEachMaterial([&](Material& material) { SetShaderProperty(material, setting); });
}

void EntityRendererController::SetShaderProperty(Material& material, const ShaderSetting& setting) {
    material.Set(EffectColorId, setting.EffectColor);
    material.Set(EffectColorScaleId, setting.EffectColorScale);
    material.Set(EffectViewAdjustId, setting.EffectViewAdjust);
}

void EntityRendererController::ZWriteControl(Engine::Renderer& renderer) {
    const auto write = [held = Engine::Ref<Engine::Renderer>(&renderer)](int mode) {
        if (Material* material = held ? held->OwnMaterial() : nullptr) material->Set(ZWriteModeId, mode);
    };
    if (!IsReady()) return;
    write(1);
    After(ArtSetting::Instance().DelayTurnOffZWriteOnDeathSec, [write] { write(0); });
}

}  // namespace Tavro::Gameplay::Halvane
