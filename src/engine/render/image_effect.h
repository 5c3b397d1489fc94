#pragma once

#include <optional>
#include <vector>

#include "engine/core/component.h"
#include "engine/render/backend.h"

namespace Tavro::Engine {

class Game;

/// Changes the finished picture of the camera on its object (a post effect). The enabled ones form a chain, in the
/// order of the components. Shaders find the camera's depth in "_CameraDepthTexture" while its mode asks for one.
class ImageEffect : public Component {
public:
    /// Before the camera draws.
    virtual void OnPreCull() {}
    /// Reads the source and must write the destination.
    virtual void OnRenderImage(const Asset<Texture>& source, const DrawTarget& destination) = 0;

    /// What it multiplies the picture by, when it does nothing else. It then needs no pass of its own if the next
    /// effect takes tints: that one's shader applies "_PictureTint" as it reads the picture.
    virtual std::optional<Colour> Tint() const { return std::nullopt; }
    virtual bool TakesTint() const { return false; }
    /// Else the parts that overlays hide may be missing.
    virtual bool SeesWholePicture() const { return true; }
};

/// A temporary render target, borrowed from the game's pool for as long as this lives. It starts with any content.
class WorkImage {
public:
    WorkImage() = default;
    /// At least one pixel wide and high.
    explicit WorkImage(glm::ivec2 size, bool hasDepth = false);

    explicit operator bool() const { return _loan != nullptr; }
    const Asset<Texture>& Get() const { return *_loan; }
    DrawTarget Whole() const { return DrawTarget::Of(*Get()); }

    /// How many are borrowed now, and how many the pool has, those among them.
    static size_t Borrowed();
    static size_t Pooled();

private:
    // Materials may still hold the texture when it is given back; only this handle counts.
    std::shared_ptr<const Asset<Texture>> _loan;
};

/// A plain copy, scaled to the destination.
void Blit(const Texture& source, const DrawTarget& destination);
/// Fills the destination through one pass of a material, or through all in order. The source, if any, is "_MainTex".
/// The mesh, if any, takes the place of the unit square; its z is left to the shader.
void Blit(const Texture* source, const DrawTarget& destination, const Material& material,
          std::optional<int> pass = std::nullopt, const Mesh* mesh = nullptr);

}  // namespace Tavro::Engine
