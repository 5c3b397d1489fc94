#pragma once

#include "engine/render/light.h"
#include "engine/render/renderer.h"

namespace Tavro::Tracking {

/// The tracking service runs for as long as this is enabled.
class TrackingSession : public Engine::Component {
public:
    static void Describe(Engine::Type<TrackingSession>&) {}

private:
    void OnEnable() override;
    void OnDisable() override;
    void Advance();
};

/// On a camera's object: draws the device's picture with its material, behind all that this camera sees.
class CameraFeed : public Engine::Renderer {
public:
    /// It has set itself up, and is part of its camera's drawing.
    bool IsAttached() const { return IsActiveAndEnabled() && !_picture.IsEmpty(); }

    Engine::Bounds WorldBounds() const override;
    void Draw(Engine::DrawList& list) override;

    static void Describe(Engine::Type<CameraFeed>& type) { type.Inherit<Renderer>(); }

protected:
    void OnEnable() override;

private:
    void OnLateUpdate() override;

    Engine::TriangleBatch _picture;
};

/// On a light's object: tints it as the room is lit, until it is disabled.
class AmbientLightEstimator : public Engine::Component {
public:
    static void Describe(Engine::Type<AmbientLightEstimator>&) {}

private:
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override { Tint(Engine::Colour(1)); }
    void Tint(const Engine::Colour& factor);

    Engine::Ref<Engine::Light> _light;
    Engine::Colour _ownAmbient{1};
};

}  // namespace Tavro::Tracking
