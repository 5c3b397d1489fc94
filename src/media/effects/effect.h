#pragma once

#include <functional>
#include <memory>

#include "art/projector_anime.h"
#include "media/audio/audio_event.h"
#include "media/effects/effect_pack.h"

namespace Tavro::Framework::EffectSystem {

/// One entry of a playing pack: its object and its sound. Either may be missing.
class Effect {
public:
    virtual ~Effect() = default;

    Engine::Ref<Engine::SceneObject> EffectObject;
    Engine::Ref<IAudio> Audio;

    void Initialize(Engine::SceneObject* effectObject, IAudio* audio);
    /// A negative layer keeps the object's own.
    void Play(Engine::SceneObject& refObject, const Engine::Vec3& offset, float scale, float playbackSpeed, int layer,
              const EffectPack::Attribute& attribute);
    void Stop(bool isFadeOut);
    void SetHide(bool isHide);
    virtual void SetScale(float scale);
    void SetPlaybackSpeed(float playbackSpeed);
    void SetLayer(int layer);
    virtual void FadeOut();
    /// Leaves the object as it came, before it is released.
    virtual void Restore();
    /// Forgets everything, before the record goes back to its pool.
    virtual void Reset();

    /// Makes this kind known to the factory.
    static void Register();

protected:
    float _scaleChange = 1;  // the object's scale in the world

private:
    void AttachAnchor(Engine::SceneObject& refObject, const Engine::Vec3& offset,
                      const EffectPack::Attribute& attribute);
    void ScaleParticles(float factor);

    Engine::Ref<Engine::SceneObject> _anchor;
    Engine::Ref<Engine::SceneObject> _anchorObject;  // the holder that keeps axes fixed
    bool _takesAnchorScale = false, _isHidden = false;
    float _speedChange = 1;
    int _layer = 0;
};

/// An effect whose projectors grow and fade with it.
class EffectWithProjectorAnime final : public Effect {
public:
    void SetScale(float scale) override;
    void FadeOut() override;
    void Restore() override;
    void Reset() override;

    static void Register();

private:
    void UnscaleProjectors();

    std::vector<std::pair<Engine::Ref<Art::ProjectorAnime>, float>> _startSizes;  // of those that are scaled
};

TAVRO_ENUM(EffectType, uint8_t, Default, WithProjectorAnime, Count)

/// Makes the records of effects, of the highest kind that was registered in the running game.
class EffectFactory {
public:
    using EffectCreatorDelegate = std::function<std::unique_ptr<Effect>()>;
    using EffectDestroyerDelegate = std::function<void(std::unique_ptr<Effect>)>;

    static void RegisterEffectDelegate(EffectType type, EffectCreatorDelegate creator,
                                       EffectDestroyerDelegate destroyer);
    /// None while no kind is registered.
    static std::unique_ptr<Effect> CreateEffect();
    static void DestroyEffect(std::unique_ptr<Effect> effect);
};

/// Holds its object against the movement of its parent. A fixed place goes before a fixed rotation.
class Attacher : public Engine::Component {
public:
    bool IsFixedTranslate = false, IsFixedRotation = false, IsFixedScale = false;

    static void Describe(Engine::Type<Attacher>& type);

private:
    void OnStart() override;
    void OnUpdate() override;

    Engine::Vec3 _position{0};
    Engine::Quat _rotation{1, 0, 0, 0};
};

}  // namespace Tavro::Framework::EffectSystem
