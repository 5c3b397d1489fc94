#pragma once

#include <map>
#include <span>
#include <string>

#include "engine/animation/animation_clip.h"
#include "engine/core/assets.h"
#include "engine/render/mesh.h"
#include "foundation/json.h"

namespace Tavro::Engine {

/// What a model file (binary glTF) holds. "models/walker" is a template like any other; its parts are assets of their
/// own, such as "models/walker:Body". A material is the one of that name in content/materials/.
struct Model {
    /// The tree of its objects, as a template's file would tell it.
    Foundation::Json Description;
    std::map<std::string, Asset<Mesh>> Meshes;
    std::map<std::string, Asset<AnimationClip>> Clips;  // "models/walker:Move"

    /// The part of a model that a path such as "models/walker:Body" names; null when there is none.
    static Asset<Mesh> FindMesh(const std::string& path);
    static Asset<AnimationClip> FindClip(const std::string& path);

    /// Throws a ContentError when the file is broken. `path` names its parts in the description.
    static Asset<Model> Read(std::span<const uint8_t> file, const std::string& path);
};

}  // namespace Tavro::Engine
