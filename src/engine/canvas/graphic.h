#pragma once

#include <optional>

#include "engine/canvas/layout_element.h"
#include "engine/canvas/rectangle.h"
#include "engine/render/material.h"

namespace Tavro::Engine {

class Painter;

/// Something that a canvas shows. Its object has a rectangle.
class Graphic : public Component {
public:
    const Engine::Colour& Colour() const { return _colour; }
    void SetColour(const Engine::Colour& colour);
    /// Shown in the place of the colour until it is none again, for the state of a control.
    void SetOverrideColour(const std::optional<Engine::Colour>& colour);
    const Engine::Colour& ShownColour() const { return _override ? *_override : _colour; }
    /// Its own way of being drawn; null is the plain one.
    const Asset<Engine::Material>& Material() const { return _material; }
    void SetMaterial(Asset<Engine::Material> material);
    /// Whether pointers meet it; what they meet hides everything below.
    bool TakesHits() const { return _takesHits; }
    void SetTakesHits(bool takes) { _takesHits = takes; }

    /// Multiplies the colour, for a control that shows its state.
    const Engine::Colour& Tint() const { return _tint; }
    void SetTint(const Engine::Colour& tint);

    Engine::Rectangle& Rectangle() const { return Engine::Rectangle::Of(Object()); }

    /// Draws itself in its rectangle's space. Colour and material are set already.
    virtual void Paint(Painter& painter, const Rect& place) = 0;
    /// What it may draw on: more than its place when it runs over.
    virtual Rect Drawn(const Rect& place) const { return place; }

    /// Grows when it has to be drawn anew.
    uint32_t Version() const { return _version; }

    static void Describe(Type<Graphic>& type);

protected:
    void OnEnable() override;
    void OnDisable() override;

    void Changed() { ++_version; }

private:
    friend class VertexEffect;

    Engine::Colour _colour{1};
    std::optional<Engine::Colour> _override;
    Engine::Colour _tint{1};
    Asset<Engine::Material> _material;
    bool _takesHits = true;
    uint32_t _version = 0;
};

}  // namespace Tavro::Engine
