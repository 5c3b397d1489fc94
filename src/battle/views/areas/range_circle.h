#pragma once

#include <string>
#include <vector>

#include "engine/render/renderer.h"

namespace Tavro::Gameplay::Halvane {

enum class HVCamp : uint8_t;

/// A unit that takes territory around itself.
class IMarkerInitable {
public:
    virtual ~IMarkerInitable() = default;
    virtual float TerritoryRange() const = 0;
    virtual Engine::Colour UnitColor() const = 0;
};

/// The ring that shows a unit's territory range.
class CircleAreaMarker : public Engine::Component {
public:
    void SetColor(const Engine::Colour& colour);
    static void Describe(Engine::Type<CircleAreaMarker>& type);

private:
    Engine::Ref<Engine::Renderer> _renderer;
};

/// On a unit's view: lays that ring under it, in the colour of its side.
class MarkerController : public Engine::Component {
public:
    /// Ends when the ring is there. One that arrives after Release, or after the next Init, goes back to its pool.
    Engine::Routine Init(const IMarkerInitable& markerable, HVCamp camp);
    void Release();

    CircleAreaMarker* RootMarker() const { return _rootMarker.Get(); }
    bool IsReady() const { return static_cast<bool>(_rootMarker); }

    static void Describe(Engine::Type<MarkerController>&) {}

private:
    Engine::Ref<CircleAreaMarker> _rootMarker;
    int _request = 0;
};

/// Tints every mesh on and below its object.
class ChangeTintColor : public Engine::Component {
public:
    void SetColor(const Engine::Colour& colour);
    static void Describe(Engine::Type<ChangeTintColor>& type);

private:
    void OnEnable() override;

    Engine::Colour _tintColor{1};
    std::vector<Engine::Ref<Engine::MeshRenderer>> _modelMeshRenderer;
    std::string _colorName = "_TintColor";
};

}  // namespace Tavro::Gameplay::Halvane
