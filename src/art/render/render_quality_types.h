#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro::TechArt {

/// Quality, post effects, shadows and what else shapes the look of a scene.
void RegisterRenderQualityTypes(Engine::TypeRegistry& types);

}  // namespace Tavro::TechArt
