/*
 * Lends temporary render targets from a pool and fills targets by drawing through materials. A
 * WorkImage shares the handle of a pooled image, so the handle's use count tells whether it is
 * lent; at the end of each frame the workshop ages the idle ones and drops the old. The simple
 * Blit copies directly where it can and otherwise hands a "copy" material to the other, which
 * draws a square or a given mesh over the destination.
 */
#include "engine/render/image_effect.h"

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/render/render_system.h"

namespace Tavro::Engine {

namespace {

/// What the image effects of a game share.
struct ImageWorkshop {
    static constexpr int FramesKept = 120;

    struct PooledImage {
        std::shared_ptr<const Asset<Texture>> Loan;
        int IdleFrames = 0;
        // The pool's own handle counts as one, so any more means that a WorkImage holds it.
        bool IsBorrowed() const { return Loan.use_count() > 1; }
    };

    explicit ImageWorkshop(Game& game) {
        game.During(FrameStep::EndOfFrame).Add(this, &ImageWorkshop::DropIdleImages);
        Square.Name = "screen";
        Square.Positions = {{0, 0, 0}, {1, 0, 0}, {1, 1, 0}, {0, 1, 0}};
        Square.Uv = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
        Square.Triangles = {0, 2, 1, 0, 3, 2};
        // The matrix of a blit already leads to clip space, so the camera's part must change
        // nothing.
        NoCamera.Set("_WorldToClip", Mat4(1));
    }

    static ImageWorkshop& Current() { return Game::Current().System<ImageWorkshop>(); }

    void DropIdleImages() {
        for (PooledImage& image : Images)
            image.IdleFrames = image.IsBorrowed() ? 0 : image.IdleFrames + 1;
        // Goes at the 121st idle frame in a row; one loan in between starts the count anew.
        std::erase_if(Images, [](const PooledImage& image) { return image.IdleFrames > FramesKept; });
    }

    std::vector<PooledImage> Images;
    Mesh Square;
    ShaderValues NoCamera;
    Asset<Material> Copy;
};

}  // namespace

WorkImage::WorkImage(glm::ivec2 size, bool hasDepth) {
    // Keeps sizes that were halved down to 0 usable.
    size = glm::max(size, 1);
    auto& images = ImageWorkshop::Current().Images;
    for (auto& image : images) {
        const Texture& texture = **image.Loan;
        if (image.IsBorrowed() || glm::ivec2(texture.Width(), texture.Height()) != size ||
            (texture.Depth() != nullptr) != hasDepth)
            continue;
        image.IdleFrames = 0;
        _loan = image.Loan;
        return;
    }
    const auto make = hasDepth ? Texture::Target : Texture::ColourTarget;
    _loan = std::make_shared<const Asset<Texture>>(make(size.x, size.y, "work image"));
    // The pool keeps a second handle to the same image, which therefore counts as borrowed at
    // once.
    images.push_back({_loan});
}

size_t WorkImage::Borrowed() {
    return static_cast<size_t>(
        std::ranges::count_if(ImageWorkshop::Current().Images, &ImageWorkshop::PooledImage::IsBorrowed));
}

size_t WorkImage::Pooled() { return ImageWorkshop::Current().Images.size(); }

void Blit(const Texture& source, const DrawTarget& destination) {
    // What cameras draw into may have several samples a pixel, and then takes no framebuffer blit.
    const Texture* target = destination.Target;
    if (source.IsTarget() && target && !target->Depth() && destination.Viewport == DrawTarget::Of(*target).Viewport)
        return RenderSystem::Current().Backend().Copy(DrawTarget::Of(source), *target);
    Asset<Material>& copy = ImageWorkshop::Current().Copy;
    // Made at the first need and kept. While there is none, nothing is drawn and the next call
    // tries again.
    if (!copy) copy = Material::Make("copy");
    if (copy) Blit(&source, destination, *copy);
}

void Blit(const Texture* source, const DrawTarget& destination, const Material& material, std::optional<int> pass,
          const Mesh* mesh) {
    // Takes 0..1 to -1..1, as x * 2 - 1, and flattens z to 0.
    static const Mat4 squareToClip = glm::scale(glm::translate(Mat4(1), Vec3(-1, -1, 0)), Vec3(2, 2, 0));
    const auto& workshop = ImageWorkshop::Current();
    auto& renderer = RenderSystem::Current();
    if (!mesh) mesh = &workshop.Square;
    renderer.Backend().Begin(destination);
    for (size_t each = 0; each < material.Shader()->Passes.size(); ++each) {
        // A number beyond the last pass draws nothing, though the destination has been begun by
        // then.
        if (pass && *pass != static_cast<int>(each)) continue;
        renderer.Backend().Draw({.Mesh = mesh,
                                 .Part = mesh->PartAt(0),
                                 .Material = &material,
                                 .Pass = each,
                                 .Matrix = &squareToClip,
                                 .Block = &workshop.NoCamera,
                                 .Globals = &renderer.Globals,
                                 .MainTexture = source});
    }
}

}  // namespace Tavro::Engine
