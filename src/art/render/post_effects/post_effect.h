#pragma once

#include "art/render/post_effects/post_effect_fn.h"
#include "engine/core/type_registry.h"
#include "engine/render/image_effect.h"

namespace Tavro::TechArt {

/// An image effect with one material of its own, on one shader. Whoever changes its fields calls Initialize; when
/// anything that it needs is missing, it disables itself without a word and the picture passes by.
class PostEffect : public Engine::ImageEffect {
public:
    Engine::Asset<Engine::Shader> UserShader;  // for authors only

    void Initialize();
    /// Null while it has none.
    const Engine::Material* WorkMaterial() const { return _workMat.get(); }
    virtual bool ReadsDepth() const { return false; }

    /// Unless overridden: all passes of the shader, from the source to the destination.
    void OnRenderImage(const Engine::Asset<Engine::Texture>& source, const Engine::DrawTarget& destination) override;

    static void Describe(Engine::Type<PostEffect>& type);

protected:
    using Source = const Engine::Asset<Engine::Texture>&;
    using Destination = const Engine::DrawTarget&;

    enum class MaterialLife : uint8_t { WhileEnabled, Always };
    explicit PostEffect(const char* shaderPath, MaterialLife life = MaterialLife::WhileEnabled)
        : _shaderPath(shaderPath), _life(life) {}

    void OnEnable() override;
    void OnDisable() override;

    /// Takes the fields over, into the material that is there by now. False when the effect can't run.
    virtual bool SetUp() { return true; }

    /// The name of a shader value; the compiler makes the number of it.
    struct Property {
        consteval Property(const char* name) : Id(name) {}
        Engine::ValueId Id;
    };
    void Set(Property property, Engine::ShaderValue value) { _workMat->Set(property.Id, std::move(value)); }
    void Pass(Source source, Destination destination, int pass) const;
    static Engine::WorkImage Reduced(Source source, int divisor);

    /// Where a distance lies between a camera's planes: 0 at the near one or before it, 1 at the far one.
    static float DepthShare(const Engine::Camera& camera, float distance);
    /// The upper right corner of its far plane, in its own space.
    static Engine::Vec3 FarCorner(const Engine::Camera& camera);

    /// Blurs an image in place, in steps that reach further and further, each across and then along.
    struct BlurLadder {
        BlurLadder() = default;
        BlurLadder(MapResolution resolution, float sampleDistance, int sampleCount);
        int DivideMap = 1;
        float OffsetPixel = 1;
    };
    /// `across` is the first of the two passes of a step.
    void Blur(const Engine::WorkImage& image, const BlurLadder& ladder, int sampleCount, int across);

    Engine::Asset<Engine::Material> _workMat;

private:
    const char* _shaderPath;
    MaterialLife _life;
    Engine::Asset<Engine::Shader> _shader;  // kept, so that it is compiled once
};

}  // namespace Tavro::TechArt
