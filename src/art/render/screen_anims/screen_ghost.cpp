/*
 * Keeps a full-size picture of past frames and mixes each new frame into it through the material,
 * then copies the result to the destination. The picture lives from one render to the next; it is
 * dropped on disabling and made anew when the frame changes size.
 */
#include "art/render/screen_anims/screen_ghost.h"

namespace Tavro::TechArt {

void PostEffectScreenGhost::Describe(Engine::Type<PostEffectScreenGhost>& type) {
    using Self = PostEffectScreenGhost;
    type.Inherit<PostEffect>();
    type.Fields(TAVRO_MEMBERS(Self, UserResolution, NextFrameMixRatio));
}

bool PostEffectScreenGhost::SetUp() {
    _divideCount = static_cast<int>(UserResolution);
    return true;
}

void PostEffectScreenGhost::OnRenderImage(Source source, Destination destination) {
    const bool fits =
        _accumTexture && _accumTexture->Width() == source->Width() && _accumTexture->Height() == source->Height();
    if (!fits) _accumTexture = Engine::Texture::ColourTarget(source->Width(), source->Height(), "ghost trail");
    const auto trail = Engine::DrawTarget::Of(*_accumTexture);
    // A new trail starts as a copy of the current frame, so the first mix has no undefined content
    // to blend.
    if (!fits) Engine::Blit(*source, trail);

    // The way down and up again softens the past.
    const Engine::WorkImage small = Reduced(source, _divideCount);
    Engine::Blit(*_accumTexture, small.Whole());
    Engine::Blit(*small.Get(), trail);
    Set("_NextFrameMixRatio", NextFrameMixRatio);
    PostEffect::OnRenderImage(source, trail);
    Engine::Blit(*_accumTexture, destination);
}

}  // namespace Tavro::TechArt
