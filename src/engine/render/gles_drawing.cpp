/*
 * Draws meshes with shaders and textures through OpenGL ES 3, making the copies on the graphics
 * side at first use and renewing them when their source has changed. Begin binds and clears a
 * target; each Draw then picks the program, sets states and uniforms and binds the mesh. A target
 * with smoothed edges is drawn into a multisampled twin, which Resolve copies across at the next
 * Begin, Copy or Read. Members recall what is bound or set to spare GL calls, so that state has to
 * be changed through the methods here, with the right context current.
 */
#include "engine/render/gles_drawing.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

#include "engine/core/guard.h"

namespace Tavro::Engine {

namespace {

// What every shader finds: the data of the vertex, where the object stands, and how it gets onto the screen.
constexpr const char* VertexHead = R"(#version 300 es
precision highp float;
precision highp int;
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec3 aNormal;
layout(location = 2) in vec2 aUv;
layout(location = 3) in vec2 aUv2;
layout(location = 4) in vec4 aColour;
uniform mat4 _Object;
uniform mat4 _ObjectToClip;
vec4 ToClip(vec3 position) { return _ObjectToClip * vec4(position, 1.0); }
)";
// The version line has to come first in a shader's source, so ProgramOf puts these heads before
// the uniforms and the pass's own text.
constexpr const char* FragmentHead = R"(#version 300 es
precision highp float;
precision highp int;
layout(location = 0) out vec4 oColour;
)";
// The colour slot is location 4 of the vertex head. The triangles are no attribute: their slot
// only indexes the arrays of GlesMesh, which is why those have six entries.
constexpr GLuint ColourSlot = 4, TriangleSlot = 5;

constexpr ValueId ObjectId("_Object"), ObjectToClipId("_ObjectToClip"), WorldToClipId("_WorldToClip"),
    MainTextureId("_MainTex");

/// The copy that this context has of something; none when it is another's or not made yet.
template <class Copy>
Copy* CopyIn(const GpuSlot& slot, const std::shared_ptr<GlesContext>& context) {
    // The cast is unchecked. A slot must be asked for the same type that MakeCopy put into it.
    auto* copy = static_cast<Copy*>(slot.Copy.get());
    return copy && copy->Context == context ? copy : nullptr;
}

template <class Copy>
Copy& MakeCopy(GpuSlot& slot, const std::shared_ptr<GlesContext>& context) {
    auto made = std::make_unique<Copy>(context);
    Copy& copy = *made;
    // The object stays where it is on the heap, so the reference outlasts the move. It ends when
    // the slot is given another copy.
    slot.Copy = std::move(made);
    return copy;
}

GLenum TextureKind(TextureShape shape) {
    return shape == TextureShape::Flat     ? GL_TEXTURE_2D
           : shape == TextureShape::Volume ? GL_TEXTURE_3D
                                           : GL_TEXTURE_CUBE_MAP;
}

/// None when the uniform is no sampler.
std::optional<TextureShape> SampledShape(GLenum uniformType) {
    switch (uniformType) {
        case GL_SAMPLER_2D: return TextureShape::Flat;
        case GL_SAMPLER_3D: return TextureShape::Volume;
        case GL_SAMPLER_CUBE: return TextureShape::Cube;
        default: return std::nullopt;
    }
}

// The new framebuffer is left bound, and callers rely on that to attach their parts to it.
GLuint BindNewFramebuffer(GlesCopy& owner) {
    GLuint framebuffer = 0;
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    return owner.Keep(GlesContext::Kind::Framebuffer, framebuffer);
}

// Blending takes the source's colour with a factor of one, so colours have to be multiplied by
// their alpha beforehand.
std::vector<Colour32> Premultiplied(std::span<const Colour32> pixels) {
    std::vector<Colour32> result(pixels.begin(), pixels.end());
    for (Colour32& pixel : result) {
        if (pixel.A == 255) continue;
        if (pixel.A == 0) {  // most of an atlas page
            pixel = {0, 0, 0, 0};
            continue;
        }
        // Adding 127 rounds to the nearest: a channel of 201 at alpha 128 gives 25728 + 127 =
        // 25855, and divided by 255 that is 101, where plain division would give 100.
        const auto by = [&](uint8_t channel) { return static_cast<uint8_t>((channel * pixel.A + 127) / 255); };
        pixel = {by(pixel.R), by(pixel.G), by(pixel.B), pixel.A};
    }
    return result;
}

/// Into the flat texture that is bound, a strip at a time: a copy of a whole page would be fresh memory, whose page
/// faults take longer than a frame.
void WriteRows(const Image& image, int from, int to) {
    constexpr int pixelsInAStrip = 16'384;
    // A width of 1024 gives strips of 16 rows, so rows 10 to 50 go up as 16, 16 and 8. An image
    // wider than a strip still gets one row at a time, and the inner max keeps a width of 0 from
    // dividing by zero.
    const int rowsInAStrip = std::max(pixelsInAStrip / std::max(image.Width, 1), 1);
    for (int y = from; y < to; y += rowsInAStrip) {
        const int rows = std::min(rowsInAStrip, to - y);
        const auto pixels = Premultiplied({&image.At(0, y), static_cast<size_t>(image.Width * rows)});
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, y, image.Width, rows, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    }
}

}  // namespace

struct GlesTexture : GlesCopy {
    using GlesCopy::GlesCopy;
    GLuint Texture = 0;
    GLuint Framebuffer = 0;   // of a target
    GLuint Multisampled = 0;  // drawn into instead, where edges are smoothed
};

struct GlesMesh : GlesCopy {
    using GlesCopy::GlesCopy;
    GLuint VertexArray = 0;
    std::array<GLuint, 6> Buffers{};
    // UploadBuffer compares these with the data's own version. They start at 0, so data at version
    // 0 gets no buffer.
    std::array<uint64_t, 6> Versions{};
    std::array<bool, 6> IsOn{};  // whether the vertices read that data
};

struct GlesProgram : GlesCopy {
    using GlesCopy::GlesCopy;
    using Numbers = std::array<float, 16>;
    struct Uniform {
        ValueId Id;
        GLint Location;
        GLenum Type;
        GLuint Unit = 0;             // of a texture
        // Empty until the first draw, so the first value is sent even when it is all zeros.
        std::optional<Numbers> Set;  // what it is set to
    };
    GLuint Program = 0;  // 0 when it doesn't compile, which was reported
    std::vector<Uniform> Uniforms;
};

// Names can only be deleted while their context is current, so they wait in Orphans until Begin
// has made it so. True tells the caller that remembered names may no longer hold.
bool GlesContext::FreeOrphans() {
    if (Orphans.empty()) return false;
    for (const auto& [kind, number] : std::exchange(Orphans, {})) {
        switch (kind) {
            case Kind::Texture: glDeleteTextures(1, &number); break;
            case Kind::Buffer: glDeleteBuffers(1, &number); break;
            case Kind::VertexArray: glDeleteVertexArrays(1, &number); break;
            case Kind::Framebuffer: glDeleteFramebuffers(1, &number); break;
            case Kind::Renderbuffer: glDeleteRenderbuffers(1, &number); break;
            case Kind::Program: glDeleteProgram(number); break;
        }
    }
    return true;
}

void GlesDrawing::SetUp() {
    glFrontFace(GL_CW);
    glEnable(GL_CULL_FACE);
    glEnable(GL_DEPTH_TEST);
    glVertexAttrib4f(ColourSlot, 1, 1, 1, 1);  // meshes without colours are white
    // Asked while the context's own framebuffer is bound, so targets made later are smoothed as
    // much as the screen is.
    glGetIntegerv(GL_SAMPLES, &_samples);
}

void GlesDrawing::WarmUp(const Shader& shader) {
    // Building the programs now spares the first draw the wait. A pass that fails throws, which
    // leaves the later passes of this call unbuilt.
    MakeCurrent();
    for (const ShaderPass& pass : shader.Passes)
        ProgramOf(shader, pass);
}

bool GlesDrawing::Supports(const Shader& shader) {
    Guard([&] { WarmUp(shader); });
    // A pass counts as unsupported when its program failed, and also when an earlier failure kept
    // it from being tried.
    return std::ranges::all_of(shader.Passes, [&](const ShaderPass& pass) {
        const auto* copy = CopyIn<GlesProgram>(pass.Gpu, _context);
        return copy && copy->Program != 0;
    });
}

void GlesDrawing::Begin(const DrawTarget& target) {
    MakeCurrent();
    // This comes before the orphans are freed, because the framebuffers still to be resolved may
    // be among them.
    Resolve();
    if (_context->FreeOrphans()) {  // what was bound may be gone
        // GL may hand a deleted number out again. If the old one were remembered, the new object
        // would be taken for bound already.
        _program = _vertexArray = 0;
        _textures = {};
    }
    BindTarget(target.Target);
    const Rect& view = target.Viewport;
    const glm::ivec2 origin = target.Target ? glm::ivec2(0) : ScreenOrigin();
    const GLint left = origin.x + static_cast<GLint>(view.X), bottom = origin.y + static_cast<GLint>(view.Y);
    const auto width = static_cast<GLsizei>(view.Width), height = static_cast<GLsizei>(view.Height);
    glViewport(left, bottom, width, height);
    const bool isFresh = !target.Target && std::exchange(_isScreenFresh, false);
    if (!target.ClearColour && !target.ClearDepth) return;

    // A software renderer clears a part by drawing over it, which takes three times as long as to clear all.
    const glm::ivec2 size = target.Target ? glm::ivec2(target.Target->Width(), target.Target->Height()) : Size();
    // Clearing everything is right when the view fills the target, or when the screen is fresh and
    // holds nothing to keep. On a used target of 720 by 1280, a view of 720 by 640 is a part and
    // gets the scissor, since a clear pays no heed to the viewport.
    const bool isPart = !isFresh && (left != 0 || bottom != 0 || width != size.x || height != size.y);
    if (isPart) {
        glEnable(GL_SCISSOR_TEST);
        glScissor(left, bottom, width, height);
    }
    // A clear obeys the depth mask, so if the last draw had turned it off, the depth would stay as
    // it was.
    SetDepthWrite(true);
    const Colour& colour = target.Background;
    // Multiplied by alpha, as the pixels of textures are.
    glClearColor(colour.r * colour.a, colour.g * colour.a, colour.b * colour.a, colour.a);
    glClear((target.ClearColour ? GL_COLOR_BUFFER_BIT : 0u) | (target.ClearDepth ? GL_DEPTH_BUFFER_BIT : 0u));
    if (isPart) glDisable(GL_SCISSOR_TEST);
}

void GlesDrawing::Draw(const DrawCall& call) {
    if (call.Part.Count == 0) return;
    const Shader& shader = *call.Material->Shader();
    const ShaderPass& pass = shader.Passes[call.Pass];
    GlesProgram& program = ProgramOf(shader, pass);
    // A program that failed threw when it was first built; from then on its draws are skipped
    // here.
    if (!program.Program) return;
    if (_program != program.Program) {
        glUseProgram(program.Program);
        _program = program.Program;
    }
    SetStates(pass, call);
    SetUniforms(program, call);
    BindMesh(*call.Mesh);
    // The offset is in bytes while First counts indices: a part that starts at index 300 begins at
    // byte 1200.
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(call.Part.Count), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(call.Part.First * sizeof(uint32_t)));
}

void GlesDrawing::Copy(const DrawTarget& from, const Texture& to) {
    MakeCurrent();
    Resolve();
    const GLuint source = FramebufferOf(from.Target);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, FramebufferOf(&to));
    // The source is bound last. Asking for the other framebuffer may build it, and
    // AttachToFramebuffer then rebinds both the reading and the drawing side. Copy leaves its own
    // framebuffers bound, so further drawing needs a new Begin.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, source);
    const glm::ivec2 size(from.Viewport.Width, from.Viewport.Height), wanted(to.Width(), to.Height());
    const glm::ivec2 low =
        glm::ivec2(from.Viewport.X, from.Viewport.Y) + (from.Target ? glm::ivec2(0) : ScreenOrigin());
    // Equal sizes are copied pixel for pixel; from 720 by 1280 to 360 by 640 the colours are
    // smoothed.
    glBlitFramebuffer(low.x, low.y, low.x + size.x, low.y + size.y, 0, 0, wanted.x, wanted.y, GL_COLOR_BUFFER_BIT,
                      size == wanted ? GL_NEAREST : GL_LINEAR);
}

Image GlesDrawing::Read(const Texture* target) {
    MakeCurrent();
    Resolve();
    glBindFramebuffer(GL_FRAMEBUFFER, FramebufferOf(target));
    const glm::ivec2 size = target ? glm::ivec2(target->Width(), target->Height()) : Size();
    Image image(size.x, size.y);
    const glm::ivec2 origin = target ? glm::ivec2(0) : ScreenOrigin();
    glReadPixels(origin.x, origin.y, size.x, size.y, GL_RGBA, GL_UNSIGNED_BYTE, image.Pixels.data());
    // Blending may leave any alpha on the screen, where it means nothing, so the picture is made
    // opaque. A texture's alpha is kept, and its colours come back as they are stored.
    if (!target) {
        for (Colour32& pixel : image.Pixels)
            pixel.A = 255;
    }
    return image;
}

// For a smoothed target this is the resolved framebuffer and not its multisampled twin, so Copy
// and Read call Resolve first.
GLuint GlesDrawing::FramebufferOf(const Texture* target) {
    return target ? TextureOf(*target).Framebuffer : ScreenFramebuffer();
}

void GlesDrawing::BindTarget(const Texture* target) {
    const GlesTexture* copy = target ? &TextureOf(*target) : nullptr;
    if (copy && copy->Multisampled)
        _unresolved = {copy->Multisampled, copy->Framebuffer, {target->Width(), target->Height()}};
    // This relies on Resolve having run before: a leftover entry would send the drawing into the
    // former target's twin.
    glBindFramebuffer(GL_FRAMEBUFFER, _unresolved ? _unresolved->From : FramebufferOf(target));
}

void GlesDrawing::Resolve() {
    if (!_unresolved) return;
    // Emptied as it is read, so a second call returns at once and the next target starts without
    // an entry.
    const auto [from, to, size] = *std::exchange(_unresolved, std::nullopt);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
    SetDepthWrite(true);
    // Resolving needs the same rectangle on both sides, and depth can't be copied with smoothing.
    glBlitFramebuffer(0, 0, size.x, size.y, 0, 0, size.x, size.y, GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT,
                      GL_NEAREST);
}

// With 0 samples this makes ordinary buffers, as for the screen without a window. The new
// framebuffer stays bound.
GLuint GlesDrawing::MakeFramebuffer(GlesCopy& owner, glm::ivec2 size, GLint samples) {
    const GLuint framebuffer = BindNewFramebuffer(owner);
    const auto attach = [&](GLenum place, GLenum format) {
        GLuint buffer = 0;
        glGenRenderbuffers(1, &buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, owner.Keep(GlesContext::Kind::Renderbuffer, buffer));
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, size.x, size.y);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
    };
    // These formats match those that Upload gives to targets, which resolving from one to the
    // other requires.
    attach(GL_COLOR_ATTACHMENT0, GL_RGBA8);
    attach(GL_DEPTH_ATTACHMENT, GL_DEPTH_COMPONENT24);
    return framebuffer;
}

void GlesDrawing::SetStates(const ShaderPass& pass, const DrawCall& call) {
    bool depthWrite = pass.DepthWrite;
    // A named value overrides the pass's own setting. When the call lacks it, or it is no whole
    // number, depth isn't written.
    if (!pass.DepthWriteValue.empty()) {
        const ShaderValue* value = call.Find(pass.DepthWriteValue);
        const int* number = value ? std::get_if<int>(value) : nullptr;
        depthWrite = number && *number != 0;
    }
    SetDepthWrite(depthWrite);
    SetCull(pass.Cull);
    SetBlend(pass.Blend);
    if (_depth != pass.Depth) {
        // Indexed by the enum's number, so the order here has to follow that of its members.
        static constexpr std::array<GLenum, 4> tests{GL_ALWAYS, GL_LEQUAL, GL_EQUAL, GL_GREATER};
        glDepthFunc(tests[static_cast<size_t>(pass.Depth)]);
        _depth = pass.Depth;
    }
}

void GlesDrawing::SetDepthWrite(bool on) {
    if (_depthWrite == on) return;
    glDepthMask(on ? GL_TRUE : GL_FALSE);
    _depthWrite = on;
}

void GlesDrawing::SetCull(CullMode cull) {
    if (_cull == cull) return;
    _cull = cull;
    if (cull == CullMode::Off) {
        glDisable(GL_CULL_FACE);
        return;
    }
    glEnable(GL_CULL_FACE);
    glCullFace(cull == CullMode::Back ? GL_BACK : GL_FRONT);
}

void GlesDrawing::SetBlend(BlendMode blend) {
    if (_blend == blend) return;
    _blend = blend;
    if (blend == BlendMode::Off) {
        glDisable(GL_BLEND);
        return;
    }
    glEnable(GL_BLEND);
    // With s for the source, d for what is there and a for the source's alpha, Multiply gives s *
    // d + d * (1 - a), Add gives s + d, and the remaining mode s + d * (1 - a). For Multiply with
    // s = 0.25, a = 0.5 and d = 0.8 that is 0.2 + 0.4 = 0.6.
    glBlendFunc(blend == BlendMode::Multiply ? GL_DST_COLOR : GL_ONE,
                blend == BlendMode::Add ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
}

namespace {

/// Compiles or links, and throws the log of what went wrong.
template <class Get, class GetLog>
void Check(GLuint object, GLenum status, Get get, GetLog getLog, const std::string& where) {
    GLint good = 0;
    get(object, status, &good);
    if (good) return;
    // Zeroed, so a missing log reads as empty text; a longer one is cut to fit.
    std::array<char, 2048> log{};
    getLog(object, log.size(), nullptr, log.data());
    throw std::runtime_error(where + log.data());
}

void AttachStage(GLuint program, GLenum kind, const std::string& source, const std::string& where) {
    const char* text = source.c_str();
    const GLuint stage = glCreateShader(kind);
    glShaderSource(stage, 1, &text, nullptr);
    glCompileShader(stage);
    glAttachShader(program, stage);
    glDeleteShader(stage);  // it lives as long as the program
    // The stage can still be asked, because a deleted shader lasts while it is attached. If this
    // throws, freeing the program frees the stage too.
    Check(stage, GL_COMPILE_STATUS, glGetShaderiv, glGetShaderInfoLog, where);
}

}  // namespace

GlesProgram& GlesDrawing::ProgramOf(const Shader& shader, const ShaderPass& pass) {
    if (auto* copy = CopyIn<GlesProgram>(pass.Gpu, _context)) return *copy;
    // The copy is stored before anything is compiled. After a failure it stays with a Program of
    // 0, so later calls return it instead of compiling and throwing again.
    auto& copy = MakeCopy<GlesProgram>(pass.Gpu, _context);
    const std::string where = "Shader " + shader.Name + ", pass " + pass.Name + ": ";
    const GLuint program = copy.Keep(GlesContext::Kind::Program, glCreateProgram());
    AttachStage(program, GL_VERTEX_SHADER, VertexHead + shader.Uniforms + pass.Vertex, where);
    AttachStage(program, GL_FRAGMENT_SHADER, FragmentHead + shader.Uniforms + pass.Fragment, where);
    glLinkProgram(program);
    Check(program, GL_LINK_STATUS, glGetProgramiv, glGetProgramInfoLog, where);
    // Setting a uniform acts on the program in use, and the samplers are given their units below.
    // _program is updated along with it so that Draw knows.
    glUseProgram(program);
    copy.Program = _program = program;

    GLint count = 0;
    GLuint units = 0;
    glGetProgramiv(program, GL_ACTIVE_UNIFORMS, &count);
    for (GLuint i = 0; i < static_cast<GLuint>(count); ++i) {
        std::array<char, 128> name{};
        GLint size = 0;
        GLenum type = 0;
        glGetActiveUniform(program, i, name.size(), nullptr, &size, &type, name.data());
        auto& uniform = copy.Uniforms.emplace_back(
            GlesProgram::Uniform{std::string_view(name.data()), glGetUniformLocation(program, name.data()), type});
        if (!SampledShape(type)) continue;
        // Samplers are numbered in the order they are listed: the first gets unit 0, the second
        // unit 1. The number is written into the program once, and SetUniforms then only changes
        // what is bound there.
        uniform.Unit = units++;
        glUniform1i(uniform.Location, static_cast<GLint>(uniform.Unit));
    }
    return copy;
}

namespace {

/// A value of another kind than the shader declares reads as zero; whole numbers and floats stand for each other.
GlesProgram::Numbers UniformNumbers(const ShaderValue* value, GLenum type) {
    GlesProgram::Numbers numbers{};
    if (!value) return numbers;
    const float* real = std::get_if<float>(value);
    const int* whole = std::get_if<int>(value);
    const auto* vector = std::get_if<Vec4>(value);
    const auto* matrix = std::get_if<Mat4>(value);
    if (type == GL_FLOAT || type == GL_INT) {
        // Whole numbers travel as floats, which are exact up to 16,777,216. On the way back to a
        // whole uniform the fraction is cut off, so 2.7 arrives as 2.
        numbers[0] = real ? *real : whole ? static_cast<float>(*whole) : 0;
    } else if (type == GL_FLOAT_VEC4 && vector) {
        std::memcpy(numbers.data(), vector, sizeof(*vector));
    } else if (type == GL_FLOAT_MAT4 && matrix) {
        std::memcpy(numbers.data(), matrix, sizeof(*matrix));
    }
    return numbers;
}

GlesProgram::Numbers UniformNumbers(const Mat4& matrix) {
    GlesProgram::Numbers numbers;
    std::memcpy(numbers.data(), &matrix, sizeof(matrix));
    return numbers;
}

}  // namespace

void GlesDrawing::SetUniforms(GlesProgram& program, const DrawCall& call) {
    for (auto& uniform : program.Uniforms) {
        if (const auto shape = SampledShape(uniform.Type)) {
            // The call's own main texture goes before a value of the same name.
            const Texture* texture = uniform.Id == MainTextureId ? call.MainTexture : nullptr;
            if (!texture) {
                const ShaderValue* value = call.Find(uniform.Id);
                const auto* asset = value ? std::get_if<Asset<Texture>>(value) : nullptr;
                // White stands in for a missing texture, since multiplying by it changes nothing.
                texture = asset && *asset ? asset->get() : Texture::White().get();
            }
            // A texture of another shape can't be read by this sampler, so none is bound.
            // TextureOf may upload in the midst of this loop; it does so on the unit for writing
            // and leaves those bound here alone.
            BindTexture(uniform.Unit, *shape, texture->Shape == *shape ? TextureOf(*texture).Texture : 0);
            continue;
        }

        GlesProgram::Numbers numbers;
        if (uniform.Id == ObjectId) {
            numbers = UniformNumbers(*call.Matrix);
        } else if (uniform.Id == ObjectToClipId) {
            const ShaderValue* worldToClip = call.Find(WorldToClipId);
            // Multiplied once here instead of for each vertex, the object's matrix acting first.
            // Without a world matrix, the object's own has to lead to the screen already. A value
            // of another kind throws.
            numbers = UniformNumbers(worldToClip ? std::get<Mat4>(*worldToClip) * *call.Matrix : *call.Matrix);
        } else {
            numbers = UniformNumbers(call.Find(uniform.Id), uniform.Type);
        }
        // GL keeps uniforms with their program, so what was set still holds after other programs
        // were used.
        if (uniform.Set == numbers) continue;
        uniform.Set = numbers;
        switch (uniform.Type) {
            case GL_FLOAT: glUniform1f(uniform.Location, numbers[0]); break;
            case GL_INT: glUniform1i(uniform.Location, static_cast<GLint>(numbers[0])); break;
            case GL_FLOAT_VEC4: glUniform4fv(uniform.Location, 1, numbers.data()); break;
            case GL_FLOAT_MAT4: glUniformMatrix4fv(uniform.Location, 1, GL_FALSE, numbers.data()); break;
            default: break;
        }
    }
}

void GlesDrawing::BindTexture(GLuint unit, TextureShape shape, GLuint texture) {
    // A texture's number belongs to one shape, so an equal number means that it is still bound.
    // Zero is shared by all shapes: bound for a volume, it says nothing about the cube on the same
    // unit, so it is bound each time.
    if (texture != 0 && _textures[unit] == texture) return;
    glActiveTexture(GL_TEXTURE0 + unit);
    glBindTexture(TextureKind(shape), texture);
    _textures[unit] = texture;
}

void GlesDrawing::BindToWrite(TextureShape shape, GLuint texture) {
    // This isn't noted in _textures, so the unit for writing has to be one that no sampler uses.
    glActiveTexture(GL_TEXTURE0 + UnitToWrite);
    glBindTexture(TextureKind(shape), texture);
}

GlesTexture& GlesDrawing::TextureOf(const Texture& texture) {
    const auto changed = texture.TakeChangedRows();
    auto* copy = CopyIn<GlesTexture>(texture.Gpu, _context);
    // Only flat textures can be renewed by rows, as WriteRows writes to that kind alone. A changed
    // volume or cube gets a whole new copy.
    if (!copy || (changed.From < changed.To && texture.Shape != TextureShape::Flat)) {
        copy = &MakeCopy<GlesTexture>(texture.Gpu, _context);
        Upload(texture, *copy);
    } else if (changed.From < changed.To) {
        BindToWrite(TextureShape::Flat, copy->Texture);
        WriteRows(texture.Image(), changed.From, changed.To);
        // The rows went into the largest level only, so the smaller ones are derived again.
        if (texture.Mipmaps) glGenerateMipmap(GL_TEXTURE_2D);
    }
    return *copy;
}

void GlesDrawing::Upload(const Texture& texture, GlesTexture& copy) {
    glGenTextures(1, &copy.Texture);
    copy.Keep(GlesContext::Kind::Texture, copy.Texture);
    BindToWrite(texture.Shape, copy.Texture);
    const GLenum kind = TextureKind(texture.Shape);
    const bool smooth = texture.Filter == TextureFilter::Smooth;
    const GLint plain = smooth ? GL_LINEAR : GL_NEAREST;
    const GLint shrunk = smooth ? GL_LINEAR_MIPMAP_NEAREST : GL_NEAREST_MIPMAP_NEAREST;
    for (const GLenum axis : std::array<GLenum, 3>{GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T, GL_TEXTURE_WRAP_R})
        glTexParameteri(kind, axis, texture.Wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE);
    glTexParameteri(kind, GL_TEXTURE_MAG_FILTER, plain);
    // GL's default for shrinking reads mipmaps, and a texture without them would count as
    // incomplete, so the filter is set in either case.
    glTexParameteri(kind, GL_TEXTURE_MIN_FILTER, texture.Mipmaps ? shrunk : plain);

    const int width = texture.Width(), height = texture.Height();
    if (texture.IsTarget()) {
        glTexStorage2D(kind, 1, texture.IsDepth() ? GL_DEPTH_COMPONENT24 : GL_RGBA8, width, height);
        if (!texture.IsDepth()) AttachToFramebuffer(texture, copy);
        return;
    }
    if (texture.Shape == TextureShape::Flat) {
        // This only reserves the memory; WriteRows then fills it in strips, as it does for later
        // changes.
        glTexImage2D(kind, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        if (width > 0) WriteRows(texture.Image(), 0, height);
    } else if (const auto pixels = Premultiplied(texture.Image().Pixels); texture.Shape == TextureShape::Volume) {
        // The slices are squares stacked in one tall image: 32 wide and 1024 high makes 32 slices
        // of 32 by 32.
        glTexImage3D(kind, 0, GL_RGBA8, width, width, height / width, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    } else {
        // The faces are squares stacked in GL's order, which is +X, -X, +Y, -Y, +Z, -Z. In an
        // image of 64 by 384 each has 4096 pixels, so face 2 starts at pixel 8192.
        for (GLuint face = 0; face < 6; ++face)
            glTexImage2D(GL_TEXTURE_CUBE_MAP_POSITIVE_X + face, 0, GL_RGBA8, width, width, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                         &pixels[pixels.size() / 6 * face]);
    }
    if (texture.Mipmaps) glGenerateMipmap(kind);
}

void GlesDrawing::AttachToFramebuffer(const Texture& target, GlesTexture& copy) {
    // A target may first be met as a texture, in the midst of drawing into another.
    GLint current = 0;
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &current);
    copy.Framebuffer = BindNewFramebuffer(copy);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, copy.Texture, 0);
    if (target.Depth()) {
        // The depth texture may get its copy here. That leaves the framebuffer being built bound,
        // since Upload makes none for depth.
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, TextureOf(*target.Depth()).Texture,
                               0);
        // This binds another framebuffer, so it has to follow the attachments above. Only targets
        // with depth are smoothed.
        if (_samples > 1) copy.Multisampled = MakeFramebuffer(copy, {target.Width(), target.Height()}, _samples);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(current));
}

void GlesDrawing::BindMesh(const Mesh& mesh) {
    auto* copy = CopyIn<GlesMesh>(mesh.Gpu, _context);
    if (!copy) {
        copy = &MakeCopy<GlesMesh>(mesh.Gpu, _context);
        glGenVertexArrays(1, &copy->VertexArray);
        copy->Keep(GlesContext::Kind::VertexArray, copy->VertexArray);
    }
    // The vertex array records the attributes' layout, which of them are on and the triangle
    // buffer, so it has to be bound before the uploads below.
    if (_vertexArray != copy->VertexArray) {
        glBindVertexArray(copy->VertexArray);
        _vertexArray = copy->VertexArray;
    }
    const size_t vertices = mesh.Positions.Count();
    UploadVertices(*copy, 0, mesh.Positions, vertices);
    UploadVertices(*copy, 1, mesh.Normals, vertices);
    UploadVertices(*copy, 2, mesh.Uv, vertices);
    UploadVertices(*copy, 3, mesh.Uv2, vertices);
    UploadVertices(*copy, ColourSlot, mesh.Colours, vertices);
    UploadBuffer(*copy, TriangleSlot, mesh.Triangles, GL_ELEMENT_ARRAY_BUFFER);
}

/// True when the buffer was made just now.
template <class T>
bool GlesDrawing::UploadBuffer(GlesMesh& copy, GLuint slot, const MeshData<T>& data, GLenum kind) {
    if (copy.Versions[slot] == data.Version()) return false;
    const bool isNew = copy.Buffers[slot] == 0;
    if (isNew) {
        glGenBuffers(1, &copy.Buffers[slot]);
        copy.Keep(GlesContext::Kind::Buffer, copy.Buffers[slot]);
    }
    glBindBuffer(kind, copy.Buffers[slot]);
    // Data that changed once is likely to change again, so later uploads are marked as such. The
    // whole buffer is replaced, and the count may differ from before.
    glBufferData(kind, static_cast<GLsizeiptr>(data.Count() * sizeof(T)), data.Read().data(),
                 isNew ? GL_STATIC_DRAW : GL_STREAM_DRAW);
    copy.Versions[slot] = data.Version();
    return isNew;
}

template <class T>
void GlesDrawing::UploadVertices(GlesMesh& copy, GLuint slot, const MeshData<T>& data, size_t vertices) {
    // The layout refers to the buffer by its number, which later uploads keep, so it is described
    // only once.
    if (UploadBuffer(copy, slot, data, GL_ARRAY_BUFFER)) {
        if constexpr (std::is_same_v<T, Colour32>) {
            // Bytes are scaled to the range from 0 to 1, so 255 reaches the shader as 1.0.
            glVertexAttribPointer(slot, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(T), nullptr);
        } else {
            glVertexAttribPointer(slot, T::length(), GL_FLOAT, GL_FALSE, sizeof(T), nullptr);
        }
    }
    // What is missing, or doesn't fit the vertices, reads as the same for all of them.
    const bool fits = vertices > 0 && data.Count() == vertices;
    // IsOn mirrors the vertex array, where all attributes start switched off. With 100 positions,
    // 100 colours are read and 40 are not, as reading on would pass the buffer's end; the mesh
    // then takes the white from SetUp.
    if (copy.IsOn[slot] == fits) return;
    copy.IsOn[slot] = fits;
    if (fits) {
        glEnableVertexAttribArray(slot);
    } else {
        glDisableVertexAttribArray(slot);
    }
}

}  // namespace Tavro::Engine
