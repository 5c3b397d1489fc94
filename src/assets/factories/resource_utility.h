#pragma once

#include <string>

#include "engine/core/math.h"
#include "foundation/enum_names.h"

namespace Tavro::Gameplay {

/// The kind of an asset, which gives its path an extension.
TAVRO_ENUM(FileNameType, int32_t, None, Asset, Prefab, Xml, Png, RenderTexture, Material, Texture)

/// Names a pool of assets and a pool of instances. The instances of Scene go with the active scene; assets stay.
TAVRO_ENUM(ResourcePoolType, int32_t, Application, Scene)

class ResourceUtility {
public:
    /// What is spawned asynchronously waits here, out of sight, until its user places it.
    static constexpr bool IsFarRootActive = true;
    static inline const Engine::Vec3 FarRootPosition{10000};
    static inline const Engine::Quat FarRootRotation{1, 0, 0, 0};

    /// Makes the pools, unless they are there.
    static void InitializeOnLoadMethod();

    /// The extension, with its dot.
    static std::string GetFileName(FileNameType type);
    /// Of pools that exist from then on.
    static std::string GetPoolName(ResourcePoolType type);
};

}  // namespace Tavro::Gameplay
