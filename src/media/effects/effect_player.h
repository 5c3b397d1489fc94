#pragma once

#include <memory>

#include "media/effects/effect_pack.h"

namespace Tavro::Framework::EffectSystem {

struct EffectList;

/// Plays a pack on its object while it is enabled. It is created disabled, and disables itself at the pack's end.
class EffectPlayer : public Engine::Component {
public:
    using Listener = Foundation::Handler<void(EffectPlayer&)>;

    /// It removes itself when it has played.
    bool IsOnce = true;
    /// In the world, added to the place of every entry.
    Engine::Vec3 Offset{0};
    float PlayedTime = 0;

    const Engine::Asset<EffectPack>& FXPack() const { return _fXPack; }
    /// Its effects are made from now on. None disables the player.
    void SetFXPack(Engine::Asset<EffectPack> fXPack);
    /// None removes the player.
    void OnFXPackLoadFinish(Engine::Asset<EffectPack> fXPack);
    /// Whether an entry has started.
    bool IsPlaying() const { return _playIndex > 0; }

    // Only a player with a holder of its own can be moved.
    virtual Engine::Vec3 Position() const { return Object().Position(); }
    virtual void SetPosition(const Engine::Vec3& position);
    virtual Engine::Quat Rotation() const { return Object().Rotation(); }
    virtual void SetRotation(const Engine::Quat& rotation);

    // For what plays and what is to come. A scale or speed that isn't above 0, and a negative layer, are ignored.
    float Scale() const { return _scale; }
    void SetScale(float scale);
    float PlaybackSpeed() const { return _playbackSpeed; }
    void SetPlaybackSpeed(float playbackSpeed);
    int Layer() const { return _layer; }
    void SetLayer(int layer);
    /// Only what has started.
    void SetHide(bool isHide);

    /// Before its first entry starts.
    void AddOnStart(const Listener& listener) { _onStart.Add(listener); }
    void AddOnStop(const Listener& listener) { _onStop.Add(listener); }

    static void Describe(Engine::Type<EffectPlayer>& type);

protected:
    virtual void Stop();
    void OnDestroy() override { ReleaseEffects(); }

private:
    void OnCreate() override { SetEnabled(false); }
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

    void ReleaseEffects();
    template <class Action>
    void ForEachStarted(const Action& action);

    Foundation::Event<EffectPlayer&> _onStart, _onStop;
    float _scale = 1, _playbackSpeed = 1;
    int _layer = -1;  // each effect keeps its own
    Engine::Asset<EffectPack> _fXPack;
    std::shared_ptr<EffectList> _effectList;
    size_t _playIndex = 0;
};

/// A player at a place in the world, on a holder that goes back to the service when it has played.
class TransformEffectPlayer final : public EffectPlayer {
public:
    void SetPosition(const Engine::Vec3& position) override { Object().SetPosition(position); }
    void SetRotation(const Engine::Quat& rotation) override { Object().SetRotation(rotation); }

    static void Describe(Engine::Type<TransformEffectPlayer>& type) { type.Inherit<EffectPlayer>(); }

private:
    void Stop() override;
    void OnDestroy() override;
    void ReturnHolder();

    bool _hasHolder = true;
};

}  // namespace Tavro::Framework::EffectSystem
