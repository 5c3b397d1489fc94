#include "media/effects/effect.h"

#include "foundation/object_pool.h"
#include "media/effects/effect_manager.h"
#include "media/fades/renderer_alpha_modifiers.h"

namespace Tavro::Framework::EffectSystem {

using Engine::ParticleSystem;
using Engine::SceneObject;
using Engine::Vec3;

namespace {

struct EffectKinds {
    static constexpr auto Count = static_cast<size_t>(EffectType::Count);
    std::array<EffectFactory::EffectCreatorDelegate, Count> Creators;
    std::array<EffectFactory::EffectDestroyerDelegate, Count> Destroyers;

    static EffectKinds& Current() { return Engine::Game::Current().System<EffectKinds>(); }
};

template <class Kind>
void RegisterPooled(EffectType type) {
    using Pool = Foundation::ObjectPool<Kind>;
    EffectFactory::RegisterEffectDelegate(type, &Pool::Spawn, [](std::unique_ptr<Effect> effect) {
        effect->Reset();
        if (typeid(*effect) == typeid(Kind)) Pool::Despawn(std::unique_ptr<Kind>(static_cast<Kind*>(effect.release())));
    });
}

template <class Modifier>
void FadeAway(SceneObject& object) {
    GameObjectExtension::GetOrAddComponent<Modifier>(object)->SetAlpha(0);
}

template <class Modifier>
void UndoFade(SceneObject& object) {
    if (auto* modifier = object.Get<Modifier>()) modifier->ForcedSet(1);
}

}  // namespace

void EffectFactory::RegisterEffectDelegate(EffectType type, EffectCreatorDelegate creator,
                                           EffectDestroyerDelegate destroyer) {
    EffectKinds::Current().Creators.at(static_cast<size_t>(type)) = std::move(creator);
    EffectKinds::Current().Destroyers.at(static_cast<size_t>(type)) = std::move(destroyer);
}

std::unique_ptr<Effect> EffectFactory::CreateEffect() {
    for (size_t kind = EffectKinds::Count; kind-- > 0;) {
        if (const auto& create = EffectKinds::Current().Creators[kind]) return create();
    }
    return nullptr;
}

void EffectFactory::DestroyEffect(std::unique_ptr<Effect> effect) {
    for (size_t kind = EffectKinds::Count; kind-- > 0;) {
        if (const auto& destroy = EffectKinds::Current().Destroyers[kind]) return destroy(std::move(effect));
    }
}

void Effect::Register() { RegisterPooled<Effect>(EffectType::Default); }

void Effect::Initialize(SceneObject* effectObject, IAudio* audio) {
    EffectObject = effectObject;
    _layer = effectObject ? effectObject->Layer() : 0;
    Audio = audio;
}

void Effect::Play(SceneObject& refObject, const Vec3& offset, float scale, float playbackSpeed, int layer,
                  const EffectPack::Attribute& attribute) {
    if (EffectObject) {
        EffectObject->SetActive(true);
        AttachAnchor(refObject, offset, attribute);
        ForEachCached<ParticleSystemCache>(*EffectObject, [](ParticleSystem& particles) {
            particles.Stop(false);
            particles.Clear(false);
            particles.Play(false);
        });
        SetScale(scale);
        SetPlaybackSpeed(playbackSpeed);
        if (layer >= 0) SetLayer(layer);
    }
    if (Audio) Audio->Play(EffectObject.Get());
}

void Effect::AttachAnchor(SceneObject& refObject, const Vec3& offset, const EffectPack::Attribute& attribute) {
    SceneObject* anchor = GameObjectExtension::GetGameObjectByName(refObject, attribute.Anchor);
    if (!anchor) anchor = &refObject;
    _anchor = anchor;
    _takesAnchorScale = !attribute.IsAttach && !attribute.IsFixedScale;
    EffectObject->SetPosition(anchor->Position() + anchor->Rotation() * attribute.Offset + offset);
    EffectObject->SetRotation(anchor->Rotation());
    if (!attribute.IsAttach) return;

    if (attribute.IsFixedTranslate || attribute.IsFixedRotation || attribute.IsFixedScale) {
        _anchorObject = EffectManager::Instance()->CreateObject(refObject.Name() + "-" + anchor->Name());
        _anchorObject->SetPosition(anchor->Position());
        _anchorObject->SetRotation(anchor->Rotation());
        _anchorObject->SetParent(anchor);
        auto* attacher = _anchorObject->AddComponent<Attacher>();
        attacher->IsFixedTranslate = attribute.IsFixedTranslate;
        attacher->IsFixedRotation = attribute.IsFixedRotation;
        attacher->IsFixedScale = attribute.IsFixedScale;
    }
    EffectObject->SetParent(_anchorObject ? _anchorObject.Get() : anchor);
}

void Effect::SetScale(float scale) {
    if (!EffectObject) return;
    if (_scaleChange != 1) ScaleParticles(1);
    EffectObject->SetLocalScale((_takesAnchorScale && _anchor ? _anchor->LossyScale() : Vec3(1)) * scale);
    _scaleChange = EffectObject->LossyScale().x;
    if (_scaleChange != 1) ScaleParticles(_scaleChange);
}

void Effect::ScaleParticles(float factor) {
    const EffectManager* effects = EffectManager::InstanceOrNull();
    if (!effects || effects->UseParticleTransform) return;
    ForEachCached<ParticleSystemCache>(*EffectObject, [&](ParticleSystem& particles) {
        particles.SizeMultiplier = particles.SpeedMultiplier = factor;
    });
}

void Effect::SetPlaybackSpeed(float playbackSpeed) {
    const float before = std::exchange(_speedChange, playbackSpeed);
    if (!EffectObject || before == playbackSpeed) return;
    ForEachCached<ParticleSystemCache>(*EffectObject,
                                       [&](ParticleSystem& particles) { particles.SimulationSpeed = playbackSpeed; });
    ForEachCached<AnimatorCache>(
        *EffectObject, [&](Engine::Animator& animator) { animator.Speed = animator.Speed / before * playbackSpeed; });
}

void Effect::SetLayer(int layer) {
    if (EffectObject && EffectObject->Layer() != layer) GameObjectExtension::SetLayerRecursively(*EffectObject, layer);
}

void Effect::SetHide(bool isHide) {
    // Projectors are renderers, too.
    if (EffectObject)
        ForEachCached<RendererCache>(*EffectObject, [&](Engine::Renderer& renderer) { renderer.SetEnabled(!isHide); });
    _isHidden = isHide;
    if (Audio) Audio->Mute(isHide);
}

void Effect::Stop(bool isFadeOut) {
    if (EffectObject) {
        ForEachCached<ParticleSystemCache>(*EffectObject, [](ParticleSystem& particles) { particles.Stop(false); });
        isFadeOut ? FadeOut() : EffectObject->SetActive(false);
    }
    if (Audio) Audio->Stop();
}

void Effect::FadeOut() {
    if (EffectObject) FadeAway<MeshesAlphaModifier>(*EffectObject);
}

void Effect::Restore() {
    if (EffectObject) {
        if (_isHidden) SetHide(false);
        if (std::exchange(_scaleChange, 1) != 1) ScaleParticles(1);
        SetPlaybackSpeed(1);
        UndoFade<MeshesAlphaModifier>(*EffectObject);
        EffectObject->SetActive(false);
        if (_anchorObject) EffectObject->SetParent(nullptr);
        EffectObject->SetLocalScale(Vec3(1));
        SetLayer(_layer);
    }
    if (_anchorObject) _anchorObject->Destroy();
}

void Effect::Reset() {
    if (EffectObject)
        ForEachCached<ParticleSystemCache>(*EffectObject, [](ParticleSystem& particles) { particles.Clear(false); });
    Effect::operator=(Effect());
}

void EffectWithProjectorAnime::Register() { RegisterPooled<EffectWithProjectorAnime>(EffectType::WithProjectorAnime); }

void EffectWithProjectorAnime::SetScale(float scale) {
    UnscaleProjectors();
    Effect::SetScale(scale);
    if (!EffectObject || _scaleChange == 1) return;
    ForEachCached<ProjectorAnimeCache>(*EffectObject, [&](Art::ProjectorAnime& anime) {
        if (!anime.IsEnabled()) return;
        _startSizes.emplace_back(&anime, anime.OrthographicStartSize);
        anime.OrthographicStartSize *= _scaleChange;
        anime.UpdateProjectorAnime();
    });
}

void EffectWithProjectorAnime::UnscaleProjectors() {
    for (const auto& [anime, size] : std::exchange(_startSizes, {})) {
        if (anime) anime->OrthographicStartSize = size;
    }
}

void EffectWithProjectorAnime::FadeOut() {
    Effect::FadeOut();
    if (EffectObject) FadeAway<ProjectorsAlphaModifier>(*EffectObject);
}

void EffectWithProjectorAnime::Restore() {
    UnscaleProjectors();
    if (EffectObject) UndoFade<ProjectorsAlphaModifier>(*EffectObject);
    Effect::Restore();
}

void EffectWithProjectorAnime::Reset() {
    _startSizes.clear();
    Effect::Reset();
}

void Attacher::Describe(Engine::Type<Attacher>& type) {
    type.Fields(TAVRO_MEMBERS(Attacher, IsFixedTranslate, IsFixedRotation, IsFixedScale));
}

void Attacher::OnStart() {
    _position = Object().Position();
    _rotation = Object().Rotation();
}

void Attacher::OnUpdate() {
    const SceneObject* parent = Object().Parent();
    if (!parent) return;
    if (IsFixedTranslate) {
        Object().SetPosition(_position);
    } else if (IsFixedRotation) {
        Object().SetRotation(_rotation);
    }
    if (const Vec3 scale = parent->LossyScale(); IsFixedScale && scale.x * scale.y * scale.z != 0)
        Object().SetLocalScale(1.0f / scale);
}

}  // namespace Tavro::Framework::EffectSystem
