#pragma once

#include <optional>
#include <vector>

#include "engine/render/renderer.h"

namespace Tavro::Engine {

/// Levels of detail: shows one of several sets of renderers, by how large its object is for the main camera.
class LodGroup : public Component {
public:
    struct Level {
        float From = 0;  // the least share of the view's height at which it shows
        std::vector<Ref<Renderer>> Renderers;
        static void Describe(Type<Level>& type);
    };

    /// The most detailed first. What is too small for the last one is not shown.
    std::vector<Level> Levels;
    float Size = 1;  // of the object, in its own space
    /// Shown whatever the size, while it is set.
    std::optional<size_t> ForcedLevel;

    static void Describe(Type<LodGroup>& type);

private:
    void OnLateUpdate() override;
    size_t LevelBySize() const;
};

}  // namespace Tavro::Engine
