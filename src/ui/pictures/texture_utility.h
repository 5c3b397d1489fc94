#pragma once

#include <string>

#include "ui/view/engine_names.h"

namespace Tavro::Engine {

class RawImage;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Core::UI {

/// Loads a texture into a raw image and tints it.
class TextureUtility : public Component {
public:
    static constexpr char PoolName[] = "TexturePool";

    /// By its path without the extension.
    void SetTexture(const std::string& path);
    const std::string& CurrentTextureName() const { return _currentTextureName; }

    static void Describe(Type<TextureUtility>& type);

private:
    std::string _textureExt = ".png";
    Ref<Engine::RawImage> _rawImage;
    Colour _changeColor{1};
    std::string _currentTextureName;
};

}  // namespace Tavro::Gameplay::Core::UI
