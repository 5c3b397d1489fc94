/*
 * Names a light's fields for its type description, and keeps a plain pointer to it in the current
 * Picture between OnEnable and OnDisable.
 */
#include "engine/picture/light.h"

#include "engine/picture/picture.h"

namespace Tavro::Engine {

void Light::Describe(Type<Light>& type) {
    type.Field("tint", &Light::Tint);
    type.Field("intensity", &Light::Intensity);
    type.Field("ambient", &Light::Ambient);
}

void Light::OnEnable() { Picture::Current()._lights.push_back(this); }
void Light::OnDisable() { std::erase(Picture::Current()._lights, this); }

}  // namespace Tavro::Engine
