/*
 * Keeps, for each paintable texture of a model, a render target that the model's material shows
 * and that strokes are drawn into. On creation it takes the renderer's material and the
 * configuration, notes the starting texture of the layers that are switched on in both places, and
 * copies each into a new target. Paint then sends a target through a brush's material, while Clear
 * goes back to the starting textures.
 */
#include "art/effects/paint/paint_canvas.h"

#include "engine/core/game.h"
#include "engine/render/image_effect.h"

namespace Tavro::TechArt {

namespace {

struct KeptPaintConfig {
    Engine::Asset<ZorpPaintConfig> Config;
};

}  // namespace

void ZorpPaintCanvas::Describe(Engine::Type<ZorpPaintCanvas>& type) {
    using T = ZorpPaintCanvas;
    type.Fields(TAVRO_MEMBERS(T, IsPaintDiffuse, IsPaintNormal, IsPaintSpecular, UserRenderer, AdjustBrushSize,
                              DiffuseMapProperty, DiffuseMapSize, NormalMapProperty, NormalMapSize, SpecularMapProperty,
                              SpecularMapSize));
    type.Operation("Clear", &T::Clear);
}

const Engine::Asset<ZorpPaintConfig>& ZorpPaintCanvas::userConfig() {
    auto& config = Engine::Game::Current().System<KeptPaintConfig>().Config;
    // A failed load isn't remembered: the entry stays empty, and the next call tries again.
    if (!config) config = Engine::AssetTable::Current().Load<ZorpPaintConfig>("ZorpPaintConfigSetting");
    return config;
}

void ZorpPaintCanvas::OnCreate() {
    auto& console = Engine::Console::Current();
    if (!UserRenderer || !UserRenderer->OwnMaterial()) {
        console.Warn("{0}{1}", UserRenderer ? "Miss Material == " : "Miss Renderer == ", Object().Name());
        return SetEnabled(false);
    }
    _matNow = UserRenderer->SharedMaterial();
    const auto& config = userConfig();
    if (!config) {
        console.Warn("Miss ZorpPaintConfig");
        return SetEnabled(false);
    }

    const auto layerOf = [this](Engine::ValueId id, bool isWanted) {
        // A null Start marks a layer as not painted: Setup then makes no target, and Paint returns
        // for want of one.
        return Layer{id, isWanted && _matNow->Has(id) ? _matNow->Get<Engine::Asset<Engine::Texture>>(id) : nullptr};
    };
    _layers = {layerOf(DiffuseMapProperty, IsPaintDiffuse && config->UsePaintDiffuse),
               layerOf(NormalMapProperty, IsPaintNormal && config->UsePaintNormal),
               layerOf(SpecularMapProperty, IsPaintSpecular && config->UsePaintSpecular)};
    Clear();
}

void ZorpPaintCanvas::Clear() {
    SetupDif();
    SetupNr();
    SetupSpec();
}

void ZorpPaintCanvas::Setup(Layer& layer, const Engine::Vec2& size) {
    if (!layer.Start) return;
    // A size of 256 at a scale of 0.5 gives 128 pixels; the floor of 1 keeps a tiny size from
    // rounding down to none.
    const glm::ivec2 pixels = glm::max(glm::ivec2(size * userConfig()->RenderTextureSizeScale), 1);
    layer.Target = Engine::Texture::ColourTarget(pixels.x, pixels.y, Object().Name());
    Engine::Blit(*layer.Start, Engine::DrawTarget::Of(*layer.Target));
    _matNow->Set(layer.Id, layer.Target);
}

void ZorpPaintCanvas::Paint(PaintLayer layer, const Engine::Material& brush) {
    const auto& target = _layers[layer].Target;
    if (!target) return;
    // The brush's material reads the target, so its result goes to a work image first and is
    // copied back afterwards.
    const Engine::WorkImage work({target->Width(), target->Height()});
    Engine::Blit(target.get(), work.Whole(), brush);
    Engine::Blit(*work.Get(), Engine::DrawTarget::Of(*target));
}

}  // namespace Tavro::TechArt
