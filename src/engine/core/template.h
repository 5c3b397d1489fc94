#pragma once

#include <memory>

#include "engine/core/scene_object.h"

namespace Tavro::Engine {

/// A tree of objects that is built once from its file and copied wherever it is needed. What stands in it never runs.
class Template {
public:
    explicit Template(std::unique_ptr<SceneObject> prototype) : _prototype(std::move(prototype)) {}

    const SceneObject& Prototype() const { return *_prototype; }
    SceneObject* Clone(SceneObject* parent = nullptr) const { return _prototype->Clone(parent); }

private:
    std::unique_ptr<SceneObject> _prototype;
};

}  // namespace Tavro::Engine
