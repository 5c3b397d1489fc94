#pragma once

#include <vector>

#include "engine/canvas/canvas_image.h"

namespace Tavro::Framework {

/// Shows that one of its pictures whose shape comes nearest to the screen's, in the raw image of its object.
class ImagePicker : public Engine::Component {
public:
    static void Describe(Engine::Type<ImagePicker>& type);

private:
    void OnStart() override;

    std::vector<Engine::Asset<Engine::Texture>> _images;
};

}  // namespace Tavro::Framework
