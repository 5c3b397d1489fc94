#include "engine/canvas/graphic.h"

#include "engine/canvas/layout_queue.h"
#include "engine/core/scene_object.h"

namespace Tavro::Engine {

void Graphic::Describe(Type<Graphic>& type) {
    type.Field("colour", &Graphic::_colour).Animate("colour", &Graphic::Colour, &Graphic::SetColour);
    type.Field("material", &Graphic::_material);
    type.Field("takesHits", &Graphic::_takesHits);
    type.Operation("SetColour", &Graphic::SetColour);
}

void Graphic::SetColour(const Engine::Colour& colour) {
    if (colour == _colour) return;
    _colour = colour;
    Changed();
}

void Graphic::SetOverrideColour(const std::optional<Engine::Colour>& colour) {
    if (colour == _override) return;
    _override = colour;
    Changed();
}

void Graphic::SetMaterial(Asset<Engine::Material> material) {
    _material = std::move(material);
    Changed();
}

void Graphic::SetTint(const Engine::Colour& tint) {
    if (tint == _tint) return;
    _tint = tint;
    Changed();
}

void Graphic::OnEnable() {
    Rectangle();  // it has one from now on
    Changed();
    RequestLayout(Object());
}

void Graphic::OnDisable() {
    Changed();
    RequestLayout(Object());
}

}  // namespace Tavro::Engine
