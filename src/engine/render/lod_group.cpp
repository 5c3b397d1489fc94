/*
 * Compares the object's size with the height of the main camera's view at its distance, at each
 * late update, and enables just the renderers of the level that this or ForcedLevel picks.
 */
#include "engine/render/lod_group.h"

#include <algorithm>
#include <cmath>

#include "engine/render/camera.h"
#include "engine/render/render_system.h"

namespace Tavro::Engine {

void LodGroup::Level::Describe(Type<Level>& type) {
    type.Field("from", &Level::From).Field("renderers", &Level::Renderers);
}

void LodGroup::Describe(Type<LodGroup>& type) {
    type.Field("levels", &LodGroup::Levels).Field("size", &LodGroup::Size);
}

size_t LodGroup::LevelBySize() const {
    const Camera* camera = RenderSystem::Current().MainCamera();
    if (!camera) return 0;
    const float distance = glm::distance(camera->Object().Position(), Object().Position());
    // At 60 degrees and distance 10 the view is about 11.5 high, so an object of size 1 fills
    // 0.087 of it: enough for a From of 0.05, not for 0.1.
    const float viewHeight = 2 * (camera->Orthographic ? camera->OrthographicSize
                                                       : distance * std::tan(glm::radians(camera->FieldOfView) / 2));
    const Vec3 scale = glm::abs(Object().LossyScale());
    const float size = Size * std::max({scale.x, scale.y, scale.z});
    const auto fits = [&](const Level& level) { return size >= level.From * viewHeight; };
    // The first fit wins, so From must fall along the list. If none fits, this is Levels.size(),
    // which hides everything.
    return static_cast<size_t>(std::ranges::find_if(Levels, fits) - Levels.begin());
}

void LodGroup::OnLateUpdate() {
    const size_t shown = ForcedLevel ? *ForcedLevel : LevelBySize();
    for (const Level& level : Levels) {
        for (const Ref<Renderer>& renderer : level.Renderers) {
            // One renderer may serve several levels.
            if (renderer)
                renderer->SetEnabled(shown < Levels.size() &&
                                     std::ranges::count(Levels[shown].Renderers, renderer) > 0);
        }
    }
}

}  // namespace Tavro::Engine
