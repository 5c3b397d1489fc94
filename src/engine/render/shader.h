#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/shader_values.h"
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
    std::string Vertex, Fragment;  // GLSL ES 3.00 below the inputs that all shaders share

    mutable GpuSlot Gpu;
};

/// How a surface is drawn: declared values with their defaults, a place in the queue, tags, and numbered passes. Comes
/// from a text file in content/shaders/, which starts with lines such as
///
///     queue Transparent                  or a number; Opaque when left out
///     tag ObjectBloom On
///     texture _MainTex white             every value is a uniform in all passes; white or clear is its default.
///     colour _Color 1 1 1 1              A texture comes with its tiling, "_MainTexTiling"
///     float _Cutoff 0
///     int _UserZWrite 1
///     volume _Grades                     a 3D texture; "cube" is a cube map. Unset, both are black
///     global colour _FogColour           a global value; where nobody set it, zero or the numbers that follow
///
/// and goes on with its passes:
///
///     pass Base
///     blend Alpha                        states that are left out stand as in ShaderPass
///     depth LessEqual
///     depthwrite Off                     or the name of an int value
///     cull Back
///     vertex
///     void main() { gl_Position = ToClip(aPosition); }
///     fragment
///     void main() { oColour = _Color; }
///
/// Anywhere, the line "include parts/blur" stands for the lines of content/shaders/parts/blur.glsl.
class Shader {
public:
    // Where in a frame things are drawn; a shader or material may name any number between.
    static constexpr int Background = 1000, Opaque = 2000, Cutout = 2450, Transparent = 3000, Overlay = 4000;

    std::string Name;
    int Queue = Opaque;
    std::map<std::string, std::string> Tags;
    ShaderValues Defaults;
    ShaderValues Fallbacks;  // for its global values
    std::vector<ShaderPass> Passes;

    /// By its path below the folder of the shaders, without extension: "unit". None when there is no such shader.
    static Asset<Shader> Find(const std::string& name);
    /// Answers the text that an "include" names.
    using Includes = std::function<std::optional<std::string>(const std::string& name)>;
    /// Reads the text form; throws an error that names the line.
    static Asset<Shader> Parse(std::string name, std::string_view text, const Includes& includes = {});

    /// The uniforms that its declared values make, for the top of every pass.
    std::string Uniforms;

    /// Whether the shader declares the value.
    bool Has(ValueId id) const { return Defaults.Has(id); }
};

}  // namespace Tavro::Engine
