#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/picture/shader_values.h"
#include "foundation/enum_names.h"

namespace Tavro::Engine {

// Colours are premultiplied by alpha: Alpha mixes, Add brightens, Multiply darkens.
TAVRO_ENUM(BlendMode, uint8_t, Off, Alpha, Add, Multiply)
TAVRO_ENUM(DepthTest, uint8_t, Always, LessEqual, Equal, Greater)
TAVRO_ENUM(CullMode, uint8_t, Off, Back, Front)

/// One run of a shader over a mesh.
struct ShaderPass {
    std::string Name;
    BlendMode Blend = BlendMode::Off;
    DepthTest Depth = DepthTest::LessEqual;
    bool DepthWrite = true;
    std::string DepthWriteValue;  // when set, a material's int of that name decides instead
    CullMode Cull = CullMode::Back;
    std::string Vertex, Fragment;  // GLSL ES 3.00 without its version line

    mutable GpuSlot Gpu;
};

/// How a surface is drawn: declared values with their defaults, a place in the queue, tags, and numbered passes. Comes
/// from a text file in content/shaders/; see unit.shader there for the form.
class Shader {
public:
    // Where in a frame things are drawn; a shader or material may name any number between.
    static constexpr int Background = 1000, Opaque = 2000, Cutout = 2450, Transparent = 3000, Overlay = 4000;

    std::string Name;
    int Queue = Opaque;
    std::map<std::string, std::string> Tags;
    ShaderValues Defaults;
    std::vector<ShaderPass> Passes;

    /// By its path below the folder of the shaders, without extension: "unit". None when there is no such shader.
    static Asset<Shader> Find(const std::string& name);
    /// Reads the text form; throws an error that names the line.
    static Asset<Shader> Parse(std::string name, std::string_view text);

    /// Whether the shader declares the value.
    bool Has(ValueId id) const { return Defaults.Has(id); }
};

}  // namespace Tavro::Engine
