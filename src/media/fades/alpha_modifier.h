#pragma once

#include <optional>
#include <vector>

#include "engine/core/type_registry.h"

namespace Tavro::Framework {

/// Fades what it drives towards an alpha at a fixed rate, and is disabled while it rests. The alpha is a factor on the
/// opacities that it found when it was created, which come back when it ends.
class AlphaModifier : public Engine::Component {
public:
    /// Seconds from 0 to 1.
    float MaxDuration = 0.5f;

    /// The target.
    float Alpha() const { return _targetAlpha; }
    void SetAlpha(float alpha);
    /// At once.
    void ForcedSet(float alpha);

    static void Describe(Engine::Type<AlphaModifier>& type);

protected:
    void OnCreate() override { Backup(); }
    void OnDestroy() override { Restore(); }
    void OnLateUpdate() override;

    virtual void Backup() {}
    virtual void Restore() {}
    virtual void OnSetAlpha([[maybe_unused]] float alpha) {}

    /// One frame's way; false when it had arrived.
    bool Step();

    float _targetAlpha = 1, _currentAlpha = 1;
};

/// Fades all modifiers on and below its object together.
class FadeInOut : public Engine::Component {
public:
    float FadeTime = 0.5f;

    void FadeIn();
    void FadeOut();
    /// Looks for the modifiers anew.
    void OnReset();

    static void Describe(Engine::Type<FadeInOut>& type);

private:
    void OnStart() override { OnReset(); }
    void Ask(float alpha);

    std::optional<float> _alpha;
    std::vector<Engine::Ref<AlphaModifier>> _alphaModifiers;
};

/// For authors: a modifier follows this `Alpha`.
class AlphaTester : public Engine::Component {
public:
    Engine::Ref<AlphaModifier> Modifier;  // the object's own when it is none
    float Alpha = 1;

    static void Describe(Engine::Type<AlphaTester>& type);

private:
    void OnEnable() override;
    void OnUpdate() override;
};

}  // namespace Tavro::Framework
