#pragma once

#include <memory>
#include <string>
#include <unordered_map>

#include "engine/core/scene_object.h"

namespace Tavro::Engine {

/// What a template offers to the files that use it, besides its components.
struct TemplateOffer {
    /// Short members by name, each with the changes inside the template that it stands for.
    Foundation::Json Parameters;
    /// The object inside that takes the children of a use; empty for the root.
    std::string ChildrenIn;
};
/// By the roots of templates in a tree.
using TemplateOffers = std::unordered_map<const SceneObject*, std::shared_ptr<const TemplateOffer>>;

/// A tree of objects that is built once from its file and copied wherever it is needed. What stands in it never runs.
class Template {
public:
    explicit Template(std::unique_ptr<SceneObject> prototype, TemplateOffers offers = {})
        : _prototype(std::move(prototype)), _offers(std::move(offers)) {}

    const SceneObject& Prototype() const { return *_prototype; }
    SceneObject* Clone(SceneObject* parent = nullptr) const { return _prototype->Clone(parent); }
    const TemplateOffers& Offers() const { return _offers; }

private:
    std::unique_ptr<SceneObject> _prototype;
    TemplateOffers _offers;
};

}  // namespace Tavro::Engine
