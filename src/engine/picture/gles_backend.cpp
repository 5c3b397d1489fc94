/*
 * Draws meshes with OpenGL ES 3, either into an SDL window or into an EGL context without one.
 * Begin makes the context current, picks the target and clears it; the Draws that follow rely on
 * that, each choosing program, states, uniforms, textures and mesh before drawing triangles. GL
 * copies are made on first use and stored in the GPU slot of the texture, shader pass or mesh they
 * belong to. When such a copy dies, its names go to a list shared with the backend, and the next
 * Begin deletes them. Colours are held premultiplied by alpha, and the current GL state is
 * remembered to skip repeated calls.
 */
#include "engine/picture/gles_backend.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES3/gl3.h>
#include <SDL.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <stdexcept>

namespace Tavro::Engine {

namespace {

// What every shader finds: the data of the vertex, the values of the camera, and how the two meet.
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
// The blend modes in SetStates count on oColour being premultiplied by its alpha.
constexpr const char* FragmentHead = R"(#version 300 es
precision highp float;
precision highp int;
layout(location = 0) out vec4 oColour;
)";

// SetUniform compares uniforms with these. The first two are worked out from the matrix of the
// draw call; _WorldToClip is looked up among the call's values to form _ObjectToClip.
constexpr ValueId ObjectId("_Object"), ObjectToClipId("_ObjectToClip"), WorldToClipId("_WorldToClip"),
    MainTextureId("_MainTex");

/// A context, and the names in it that lost their owner; they are freed when it is next drawn with.
struct Context {
    // A GL name is a bare number, and numbers of different kinds may be equal, so the kind must
    // travel with it to pick the right delete call.
    struct Name {
        enum { Texture, Buffer, VertexArray, Framebuffer, Renderbuffer, Program } Kind;
        GLuint Number;
    };
    std::vector<Name> Orphans;

    // The context must be current here, as GL deletes names in whichever context is current; Begin
    // calls this straight after MakeCurrent.
    void FreeOrphans() {
        for (const auto& [kind, number] : std::exchange(Orphans, {})) {
            switch (kind) {
                case Name::Texture: glDeleteTextures(1, &number); break;
                case Name::Buffer: glDeleteBuffers(1, &number); break;
                case Name::VertexArray: glDeleteVertexArrays(1, &number); break;
                case Name::Framebuffer: glDeleteFramebuffers(1, &number); break;
                case Name::Renderbuffer: glDeleteRenderbuffers(1, &number); break;
                case Name::Program: glDeleteProgram(number); break;
            }
        }
    }
};

/// Anything of ours that names of a context belong to.
struct GlCopy : GpuCopy {
    explicit GlCopy(std::shared_ptr<Context> context) : Owner(std::move(context)) {}
    // Only queues the names, because an asset can die while another context, or none, is current.
    // Owner keeps the list alive even if the backend went first; the names themselves then ended
    // with their GL context.
    ~GlCopy() override { Owner->Orphans.insert(Owner->Orphans.end(), Names.begin(), Names.end()); }

    // Records the name for deletion with this copy and hands it back. A name that isn't kept lives
    // until the context is destroyed.
    GLuint Keep(decltype(Context::Name::Kind) kind, GLuint number) {
        Names.push_back({kind, number});
        return number;
    }

    std::shared_ptr<Context> Owner;
    std::vector<Context::Name> Names;
};

struct GlTexture : GlCopy {
    using GlCopy::GlCopy;
    GLuint Texture = 0;
    // Stays 0 unless Upload finds that the texture is a target.
    GLuint Framebuffer = 0;  // of a target
};

// Slots 0 to 4 are the attribute locations declared in VertexHead, and slot 5 holds the triangle
// indices. Versions holds the version of the data last uploaded to each slot, which UploadBuffer
// compares with the mesh.
struct GlMesh : GlCopy {
    using GlCopy::GlCopy;
    GLuint VertexArray = 0;
    std::array<GLuint, 6> Buffers{};
    std::array<uint32_t, 6> Versions{};
};

struct GlProgram : GlCopy {
    using GlCopy::GlCopy;
    struct Uniform {
        ValueId Id;
        GLint Location;
        GLenum Type;
        GLint Unit;                  // of a sampler
        // Held as raw bits: for an int uniform the first element carries the bits of the int, not
        // its value as a float.
        std::array<float, 16> Last;  // what it was set to
        bool IsSet = false;
    };
    // Stays 0 until linking has succeeded, which is how Draw knows a program that failed to build.
    GLuint Program = 0;
    std::vector<Uniform> Uniforms;
};

// Gives null when the slot is empty or its copy belongs to another context; the callers then make
// a new copy and replace the old one. So an asset drawn by two backends in turn is uploaded anew
// at each change. The slot must hold a copy of the asked type, since the cast doesn't check it.
template <class Copy>
Copy* CopyIn(const GpuSlot& slot, const std::shared_ptr<Context>& context) {
    auto* copy = static_cast<Copy*>(slot.Copy.get());
    return copy && copy->Owner == context ? copy : nullptr;
}

// Scales the colour channels by alpha, so that smooth filtering doesn't bleed the colour of
// transparent pixels into their neighbours.
std::vector<Colour32> Premultiplied(const Colour32* pixels, size_t count) {
    std::vector<Colour32> result(pixels, pixels + count);
    for (Colour32& pixel : result) {
        if (pixel.A == 255) continue;
        // Adding 127 rounds to the nearest: channel 201 at alpha 128 gives (25728 + 127) / 255 =
        // 101, where plain division would give 100.
        const auto by = [&](uint8_t channel) { return static_cast<uint8_t>((channel * pixel.A + 127) / 255); };
        pixel = {by(pixel.R), by(pixel.G), by(pixel.B), pixel.A};
    }
    return result;
}

// Holds the drawing common to both backends. A derived class supplies the context, the size and
// Present, and must call SetUp once its context is current, before the first Begin.
class GlesBackend : public Backend {
public:
    void Begin(const DrawTarget& target) override {
        MakeCurrent();
        _context->FreeOrphans();
        BindTarget(target.Target);
        const auto& view = target.Viewport;
        const std::array<GLint, 4> box{static_cast<GLint>(view.X), static_cast<GLint>(view.Y),
                                       static_cast<GLint>(view.Width), static_cast<GLint>(view.Height)};
        glViewport(box[0], box[1], box[2], box[3]);
        if (!target.ClearColour && !target.ClearDepth) return;
        const glm::ivec2 size = target.Target ? glm::ivec2(target.Target->Width(), target.Target->Height()) : Size();
        // glClear heeds the scissor box but not the viewport, so a part needs the scissor. In a
        // target of 1280 by 720, a box of 0, 0, 640, 720 is a part, and without the scissor its
        // clear would wipe the other half too.
        const bool isPart = box != std::array<GLint, 4>{0, 0, size.x, size.y};
        if (isPart) {
            glEnable(GL_SCISSOR_TEST);
            glScissor(box[0], box[1], box[2], box[3]);
        }
        // The depth mask also applies to glClear: if the last draw had turned depth writing off,
        // the depth would stay uncleared.
        SetDepthWrite(true);
        const Colour& colour = target.Background;
        // The background is premultiplied like the textures, so later blending over it and reading
        // it back follow one rule.
        glClearColor(colour.r * colour.a, colour.g * colour.a, colour.b * colour.a, colour.a);
        glClear((target.ClearColour ? GL_COLOR_BUFFER_BIT : 0u) | (target.ClearDepth ? GL_DEPTH_BUFFER_BIT : 0u));
        if (isPart) glDisable(GL_SCISSOR_TEST);
    }

    // Needs a Begin before it, as it neither makes the context current nor binds a target. The
    // program must be in use before the uniforms are set, because glUniform calls act on the
    // current program.
    void Draw(const DrawCall& call) override {
        if (call.Part.Count == 0) return;
        const Shader& shader = *call.Material->Shader();
        const ShaderPass& pass = shader.Passes[call.Pass];
        GlProgram* program = ProgramOf(shader, pass);
        // A pass that failed to build threw once in ProgramOf and left a copy without a program;
        // later draws with it end here quietly.
        if (!program->Program) return;
        if (_program != program->Program) {
            glUseProgram(program->Program);
            _program = program->Program;
        }
        SetStates(pass, call);
        for (auto& uniform : program->Uniforms)
            SetUniform(uniform, call);
        BindMesh(*call.Mesh);
        // With an index buffer bound, the last argument is an offset in bytes: a part starting at
        // index 6 begins at byte 24.
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(call.Part.Count), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(call.Part.First * sizeof(uint32_t)));
    }

    // Gives the pixels as stored, so those of a target stay premultiplied, and the first row is
    // the bottom one, as GL counts. The target read stays bound, so a new Begin is needed before
    // drawing elsewhere.
    Image Read(const Texture* target) override {
        MakeCurrent();
        BindTarget(target);
        const glm::ivec2 size = target ? glm::ivec2(target->Width(), target->Height()) : Size();
        Image image(size.x, size.y);
        glReadPixels(0, 0, size.x, size.y, GL_RGBA, GL_UNSIGNED_BYTE, image.Pixels.data());
        if (!target) {
            // The alpha left on the screen is a by-product of blending, so it is made opaque.
            for (Colour32& pixel : image.Pixels)
                pixel.A = 255;
        }
        return image;
    }

protected:
    virtual void MakeCurrent() = 0;
    virtual GLuint ScreenFramebuffer() const { return 0; }

    /// Once the context is current for the first time.
    void SetUp() {
        // Triangles whose corners run clockwise on the screen are the front ones, which decides
        // what CullMode::Back removes.
        glFrontFace(GL_CW);
        glEnable(GL_CULL_FACE);
        // The test stays on for good, because GL writes no depth while it is disabled. A pass that
        // wants no test gets GL_ALWAYS instead and can still write depth.
        glEnable(GL_DEPTH_TEST);
        glVertexAttrib4f(4, 1, 1, 1, 1);  // meshes without colours are white
        glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    }

private:
    void BindTarget(const Texture* target) {
        // The copy is looked up before binding, since making it for a new target binds a
        // framebuffer of its own. A texture passed here must be a target, as Upload gives others
        // no framebuffer.
        const GLuint framebuffer = target ? TextureOf(*target)->Framebuffer : ScreenFramebuffer();
        glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    }

    void SetDepthWrite(bool on) {
        if (_depthWrite == on) return;
        glDepthMask(on ? GL_TRUE : GL_FALSE);
        _depthWrite = on;
    }

    void SetStates(const ShaderPass& pass, const DrawCall& call) {
        bool depthWrite = pass.DepthWrite;
        // A pass can leave depth writing to a value of the draw call. That value then decides
        // alone: 1 turns writing on, while 0, a missing value or one that isn't an int turns it
        // off.
        if (!pass.DepthWriteValue.empty()) {
            const ShaderValue* value = call.Find(pass.DepthWriteValue);
            const int* number = value ? std::get_if<int>(value) : nullptr;
            depthWrite = number && *number != 0;
        }
        SetDepthWrite(depthWrite);

        if (_depth != pass.Depth) {
            // Indexed by the number of the DepthTest, so the order must match that enum.
            static constexpr std::array<GLenum, 4> tests{GL_ALWAYS, GL_LEQUAL, GL_EQUAL, GL_GREATER};
            glDepthFunc(tests[static_cast<size_t>(pass.Depth)]);
            _depth = pass.Depth;
        }
        if (_cull != pass.Cull) {
            if (pass.Cull == CullMode::Off) {
                glDisable(GL_CULL_FACE);
            } else {
                glEnable(GL_CULL_FACE);
                glCullFace(pass.Cull == CullMode::Back ? GL_BACK : GL_FRONT);
            }
            _cull = pass.Cull;
        }
        if (_blend != pass.Blend) {
            if (pass.Blend == BlendMode::Off) {
                glDisable(GL_BLEND);
            } else {
                glEnable(GL_BLEND);
                // Source colours are premultiplied, hence GL_ONE for them. Multiply gives source *
                // target + target * (1 - alpha): colour 0.5 at alpha 0.5 arrives as 0.25, and over
                // 0.8 it gives 0.2 + 0.4 = 0.6.
                const GLenum source = pass.Blend == BlendMode::Multiply ? GL_DST_COLOR : GL_ONE;
                const GLenum target = pass.Blend == BlendMode::Add ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA;
                glBlendFunc(source, target);
            }
            _blend = pass.Blend;
        }
    }

    void SetUniform(GlProgram::Uniform& uniform, const DrawCall& call) {
        if (uniform.Type == GL_SAMPLER_2D) {
            // The texture of the call goes before a _MainTex among its values; other samplers look
            // at the values alone.
            const Texture* texture = uniform.Id == MainTextureId ? call.MainTexture : nullptr;
            if (!texture) {
                const ShaderValue* value = call.Find(uniform.Id);
                const auto* asset = value ? std::get_if<Asset<Texture>>(value) : nullptr;
                texture = asset && *asset ? asset->get() : Texture::White().get();
            }
            BindTexture(uniform.Unit, TextureOf(*texture)->Texture);
            return;
        }

        // Starts as zeros, so a value that isn't found reads as zero, and the unused elements
        // compare equal below.
        std::array<float, 16> numbers{};
        size_t size = sizeof(float);
        if (uniform.Id == ObjectId) {
            size = sizeof(Mat4);
            std::memcpy(numbers.data(), call.Matrix, size);
        } else if (uniform.Id == ObjectToClipId) {
            const ShaderValue* worldToClip = call.Find(WorldToClipId);
            // The object matrix is on the right and so applies first. Without a _WorldToClip the
            // object matrix alone leads to clip space; one that isn't a matrix makes std::get
            // throw.
            const Mat4 toClip = (worldToClip ? std::get<Mat4>(*worldToClip) : Mat4(1)) * *call.Matrix;
            size = sizeof(Mat4);
            std::memcpy(numbers.data(), &toClip, size);
        } else if (const ShaderValue* value = call.Find(uniform.Id)) {
            size = CopyNumbers(*value, uniform.Type, numbers);
        }
        // GL keeps uniform values per program, so the last value stays valid even if other
        // programs were used in between. IsSet lets the first value through whatever it is.
        // Comparing bits serves ints and floats alike.
        if (uniform.IsSet && std::memcmp(uniform.Last.data(), numbers.data(), sizeof(numbers)) == 0) return;
        uniform.Last = numbers;
        uniform.IsSet = true;
        // For an int uniform, takes back the bits that CopyNumbers put into the first element; a
        // conversion from float would give another number.
        int whole = 0;
        std::memcpy(&whole, numbers.data(), sizeof(whole));
        switch (uniform.Type) {
            case GL_FLOAT: glUniform1f(uniform.Location, numbers[0]); break;
            case GL_INT: glUniform1i(uniform.Location, whole); break;
            case GL_FLOAT_VEC4: glUniform4fv(uniform.Location, 1, numbers.data()); break;
            case GL_FLOAT_MAT4: glUniformMatrix4fv(uniform.Location, 1, GL_FALSE, numbers.data()); break;
            default: break;
        }
    }

    /// A value of another kind than the shader declares reads as zero; whole numbers and floats stand for each other.
    static size_t CopyNumbers(const ShaderValue& value, GLenum type, std::array<float, 16>& numbers) {
        const float* real = std::get_if<float>(&value);
        const int* whole = std::get_if<int>(&value);
        if (type == GL_FLOAT) {
            numbers[0] = real ? *real : whole ? static_cast<float>(*whole) : 0;
        } else if (type == GL_INT) {
            // A float loses its fraction towards zero: 2.9 becomes 2 and -2.9 becomes -2.
            const int number = whole ? *whole : real ? static_cast<int>(*real) : 0;
            std::memcpy(numbers.data(), &number, sizeof(number));
        } else if (const auto* vector = std::get_if<Vec4>(&value); vector && type == GL_FLOAT_VEC4) {
            std::memcpy(numbers.data(), vector, sizeof(*vector));
        } else if (const auto* matrix = std::get_if<Mat4>(&value); matrix && type == GL_FLOAT_MAT4) {
            std::memcpy(numbers.data(), matrix, sizeof(*matrix));
        }
        return sizeof(numbers);
    }

    // The unit indexes _textures and must be below 16, so a program may have at most 16 samplers.
    void BindTexture(GLint unit, GLuint texture) {
        auto& bound = _textures[static_cast<size_t>(unit)];
        if (bound == texture) return;
        glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
        glBindTexture(GL_TEXTURE_2D, texture);
        bound = texture;
    }

    // Gives the GL copy of the texture, made or brought up to date first. The changed rows matter
    // for an existing copy, since Upload sends the whole picture.
    GlTexture* TextureOf(const Texture& texture) {
        auto* copy = CopyIn<GlTexture>(texture.Gpu, _context);
        const auto changed = texture.TakeChangedRows();
        if (!copy) {
            auto made = std::make_unique<GlTexture>(_context);
            copy = made.get();
            texture.Gpu.Copy = std::move(made);
            Upload(texture, *copy);
        } else if (changed.From < changed.To) {
            BindTexture(0, copy->Texture);
            // The range excludes To: From 3 and To 5 mean rows 3 and 4, a height of 2.
            // Premultiplying happens on a copy, so the image of the texture keeps its plain
            // colours.
            const auto rows = Premultiplied(&texture.Image().At(0, changed.From),
                                            static_cast<size_t>(texture.Width() * (changed.To - changed.From)));
            glTexSubImage2D(GL_TEXTURE_2D, 0, 0, changed.From, texture.Width(), changed.To - changed.From, GL_RGBA,
                            GL_UNSIGNED_BYTE, rows.data());
            if (texture.Mipmaps) glGenerateMipmap(GL_TEXTURE_2D);
        }
        return copy;
    }

    // Runs once per copy. Filter, wrap and mipmaps are read here, so changing them on the texture
    // later doesn't reach a copy already made.
    void Upload(const Texture& texture, GlTexture& copy) {
        glGenTextures(1, &copy.Texture);
        copy.Keep(Context::Name::Texture, copy.Texture);
        BindTexture(0, copy.Texture);
        const bool smooth = texture.Filter == TextureFilter::Smooth;
        const GLint wrap = texture.Wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, smooth ? GL_LINEAR : GL_NEAREST);
        const GLint small = smooth ? GL_LINEAR_MIPMAP_NEAREST : GL_NEAREST_MIPMAP_NEAREST;
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                        texture.Mipmaps ? small
                        : smooth        ? GL_LINEAR
                                        : GL_NEAREST);
        const auto pixels = Premultiplied(texture.Image().Pixels.data(), texture.Image().Pixels.size());
        // A target gets storage without pixels, and its content is undefined until something
        // clears it or draws to it.
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, texture.Width(), texture.Height(), 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     texture.IsTarget() ? nullptr : pixels.data());
        if (texture.Mipmaps && !texture.IsTarget()) glGenerateMipmap(GL_TEXTURE_2D);
        if (texture.IsTarget())
            copy.Framebuffer = MakeFramebuffer(copy, copy.Texture, texture.Width(), texture.Height());
    }

    // Builds the program on first use and throws with the GL log if a stage or the linking fails.
    GlProgram* ProgramOf(const Shader& shader, const ShaderPass& pass) {
        if (auto* copy = CopyIn<GlProgram>(pass.Gpu, _context)) return copy;
        auto made = std::make_unique<GlProgram>(_context);
        auto* copy = made.get();
        // Stored before compiling, so that after a failure the pass holds a copy whose Program is
        // 0. The next call returns that copy instead of compiling and throwing again.
        pass.Gpu.Copy = std::move(made);

        const std::string where = "Shader " + shader.Name + ", pass " + pass.Name + ": ";
        const GLuint program = glCreateProgram();
        copy->Keep(Context::Name::Program, program);
        for (const auto& [kind, head, code] : {std::tuple{GL_VERTEX_SHADER, VertexHead, &pass.Vertex},
                                               std::tuple{GL_FRAGMENT_SHADER, FragmentHead, &pass.Fragment}}) {
            // The head must come first, as GLSL allows nothing but comments and white space before
            // #version. The same uniforms go into both stages, so their declarations agree when
            // linking.
            const std::string source = head + shader.Uniforms + *code;
            const char* text = source.c_str();
            const GLuint stage = glCreateShader(static_cast<GLenum>(kind));
            glShaderSource(stage, 1, &text, nullptr);
            glCompileShader(stage);
            GLint good = 0;
            glGetShaderiv(stage, GL_COMPILE_STATUS, &good);
            if (!good) {
                std::array<char, 2048> log{};
                glGetShaderInfoLog(stage, log.size(), nullptr, log.data());
                glDeleteShader(stage);
                throw std::runtime_error(where + log.data());
            }
            glAttachShader(program, stage);
            glDeleteShader(stage);  // it lives as long as the program
        }
        glLinkProgram(program);
        GLint good = 0;
        glGetProgramiv(program, GL_LINK_STATUS, &good);
        if (!good) {
            std::array<char, 2048> log{};
            glGetProgramInfoLog(program, log.size(), nullptr, log.data());
            throw std::runtime_error(where + log.data());
        }
        copy->Program = program;
        // ListUniforms sets sampler units with glUniform1i, which needs the program in use. Noting
        // it in _program keeps the cache true, so Draw doesn't set it again.
        glUseProgram(program);
        _program = program;
        ListUniforms(*copy);
        return copy;
    }

    // Only uniforms the linked program really uses are listed. Samplers get units 0, 1, 2 and so
    // on in the order found, fixed here for the life of the program.
    static void ListUniforms(GlProgram& program) {
        GLint count = 0, units = 0;
        glGetProgramiv(program.Program, GL_ACTIVE_UNIFORMS, &count);
        for (GLint i = 0; i < count; ++i) {
            std::array<char, 128> name{};
            GLint size = 0;
            GLenum type = 0;
            glGetActiveUniform(program.Program, static_cast<GLuint>(i), name.size(), nullptr, &size, &type,
                               name.data());
            const GLint location = glGetUniformLocation(program.Program, name.data());
            const GLint unit = type == GL_SAMPLER_2D ? units++ : 0;
            if (type == GL_SAMPLER_2D) glUniform1i(location, unit);
            program.Uniforms.push_back({std::string_view(name.data()), location, type, unit, {}});
        }
    }

    void BindMesh(const Mesh& mesh) {
        auto* copy = CopyIn<GlMesh>(mesh.Gpu, _context);
        if (!copy) {
            auto made = std::make_unique<GlMesh>(_context);
            copy = made.get();
            mesh.Gpu.Copy = std::move(made);
            glGenVertexArrays(1, &copy->VertexArray);
            copy->Keep(Context::Name::VertexArray, copy->VertexArray);
        }
        // The vertex array must be bound before the uploads, because it records the attribute
        // layouts and the index buffer. Otherwise they would land in the vertex array of another
        // mesh.
        if (_vertexArray != copy->VertexArray) {
            glBindVertexArray(copy->VertexArray);
            _vertexArray = copy->VertexArray;
        }
        const size_t vertices = mesh.Positions.Count();
        UploadData(*copy, 0, mesh.Positions, vertices, 3, GL_FLOAT);
        UploadData(*copy, 1, mesh.Normals, vertices, 3, GL_FLOAT);
        UploadData(*copy, 2, mesh.Uv, vertices, 2, GL_FLOAT);
        UploadData(*copy, 3, mesh.Uv2, vertices, 2, GL_FLOAT);
        UploadData(*copy, 4, mesh.Colours, vertices, 4, GL_UNSIGNED_BYTE);
        UploadBuffer(*copy, 5, mesh.Triangles, GL_ELEMENT_ARRAY_BUFFER);
    }

    // Sends the whole data again when its version differs from the one last sent, and tells
    // whether it did. Versions start at 0, so data at version 0 gets no buffer.
    template <class T>
    bool UploadBuffer(GlMesh& copy, GLuint slot, const MeshData<T>& data, GLenum kind) {
        if (copy.Versions[slot] == data.Version()) return false;
        const bool isFirst = copy.Buffers[slot] == 0;
        if (isFirst) {
            glGenBuffers(1, &copy.Buffers[slot]);
            copy.Keep(Context::Name::Buffer, copy.Buffers[slot]);
        }
        glBindBuffer(kind, copy.Buffers[slot]);
        // The first upload is hinted as static; data that changes afterwards is hinted as
        // streamed. The hint affects speed, not the result.
        glBufferData(kind, static_cast<GLsizeiptr>(data.Count() * sizeof(T)), data.Read().data(),
                     isFirst ? GL_STATIC_DRAW : GL_STREAM_DRAW);
        copy.Versions[slot] = data.Version();
        return true;
    }

    template <class T>
    void UploadData(GlMesh& copy, GLuint slot, const MeshData<T>& data, size_t vertices, GLint channels, GLenum type) {
        if (!UploadBuffer(copy, slot, data, GL_ARRAY_BUFFER)) return;
        // What is missing, or doesn't fit the vertices, reads as the same for all of them.
        if (data.Count() != vertices || vertices == 0) {
            // A disabled attribute reads the constant value of the context: white for colours,
            // from SetUp, and GL's default of zeros for the normals and texture coordinates.
            glDisableVertexAttribArray(slot);
            return;
        }
        glEnableVertexAttribArray(slot);
        // Takes the buffer bound to GL_ARRAY_BUFFER at this moment, so it must come after
        // UploadBuffer. Bytes are normalised: 255 in a colour reads as 1.0 in the shader.
        glVertexAttribPointer(slot, channels, type, type == GL_UNSIGNED_BYTE ? GL_TRUE : GL_FALSE, sizeof(T), nullptr);
    }

protected:
    // Makes a framebuffer with the texture for colour and a new depth buffer, both names kept by
    // the owner, and leaves it bound. With texture 0 there is no colour yet, and the caller
    // attaches its own.
    static GLuint MakeFramebuffer(GlCopy& owner, GLuint texture, int width, int height) {
        GLuint framebuffer = 0, depth = 0;
        glGenFramebuffers(1, &framebuffer);
        owner.Keep(Context::Name::Framebuffer, framebuffer);
        glGenRenderbuffers(1, &depth);
        owner.Keep(Context::Name::Renderbuffer, depth);
        glBindRenderbuffer(GL_RENDERBUFFER, depth);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, width, height);
        glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
        return framebuffer;
    }

    std::shared_ptr<Context> _context = std::make_shared<Context>();

private:
    // What the context is set to, so that nothing is set twice.
    GLuint _program = 0, _vertexArray = 0;
    std::array<GLuint, 16> _textures{};
    // Matches GL's own default, so the first SetDepthWrite(true) can be skipped rightly. The three
    // below start empty, which makes the first draw set them.
    bool _depthWrite = true;
    std::optional<DepthTest> _depth;
    std::optional<CullMode> _cull;
    std::optional<BlendMode> _blend;
};

class WindowBackend final : public GlesBackend {
public:
    WindowBackend(const std::string& title, glm::ivec2 size) {
        // Makes SDL create its context through EGL on X11. It must be set before the video
        // subsystem starts, and the attributes below before the window is created.
        SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail();
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
        _window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
                                   SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
        if (!_window) Fail();
        // SDL also makes the new context current, so SetUp can follow at once.
        _gl = SDL_GL_CreateContext(_window);
        if (!_gl) Fail();
        SDL_GL_SetSwapInterval(1);
        SetUp();
    }
    ~WindowBackend() override {
        // The context goes before the window it draws to, and both before the video subsystem.
        SDL_GL_DeleteContext(_gl);
        SDL_DestroyWindow(_window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    glm::ivec2 Size() const override {
        glm::ivec2 size;
        // The size in pixels, not in window units: on a display scaled by 2, a window of 800 by
        // 600 can give 1600 by 1200.
        SDL_GL_GetDrawableSize(_window, &size.x, &size.y);
        return size;
    }
    void Present() override { SDL_GL_SwapWindow(_window); }

private:
    [[noreturn]] static void Fail() { throw std::runtime_error(std::string("No window: ") + SDL_GetError()); }
    void MakeCurrent() override { SDL_GL_MakeCurrent(_window, _gl); }

    SDL_Window* _window = nullptr;
    SDL_GLContext _gl = nullptr;
};

// Draws without any surface. The default framebuffer can't be used then, so a framebuffer with its
// own colour and depth buffers stands for the screen.
class OffscreenBackend final : public GlesBackend {
public:
    explicit OffscreenBackend(glm::ivec2 size) : _size(size) {
        const auto getDisplay =
            reinterpret_cast<PFNEGLGETPLATFORMDISPLAYEXTPROC>(eglGetProcAddress("eglGetPlatformDisplayEXT"));
        _display = getDisplay ? getDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr)
                              : eglGetDisplay(EGL_DEFAULT_DISPLAY);
        const std::array<EGLint, 5> wanted{EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT,
                                           EGL_NONE};
        const std::array<EGLint, 3> version{EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
        EGLConfig config = nullptr;
        EGLint found = 0;
        // eglChooseConfig can succeed without a match, so the number found is checked as well.
        if (!eglInitialize(_display, nullptr, nullptr) || !eglBindAPI(EGL_OPENGL_ES_API) ||
            !eglChooseConfig(_display, wanted.data(), &config, 1, &found) || found == 0)
            throw std::runtime_error("No drawing without a window: EGL has no OpenGL ES 3 here.");
        _gl = eglCreateContext(_display, config, EGL_NO_CONTEXT, version.data());
        if (_gl == EGL_NO_CONTEXT) throw std::runtime_error("No drawing without a window: no context was made.");
        MakeCurrent();
        SetUp();
        glGenRenderbuffers(1, &_colour);
        glBindRenderbuffer(GL_RENDERBUFFER, _colour);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, size.x, size.y);
        _screen = MakeFramebuffer(_names, 0, size.x, size.y);
        // Relies on MakeFramebuffer having left _screen bound.
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, _colour);
    }
    ~OffscreenBackend() override {
        // EGL puts off destroying a context that is still current, so it is released first.
        // Destroying it also frees _colour, which no list keeps.
        if (eglGetCurrentContext() == _gl) eglMakeCurrent(_display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        eglDestroyContext(_display, _gl);
    }

    glm::ivec2 Size() const override { return _size; }
    // There is nothing to swap, so this waits until the drawing is finished.
    void Present() override { glFinish(); }

private:
    void MakeCurrent() override {
        if (eglGetCurrentContext() != _gl) eglMakeCurrent(_display, EGL_NO_SURFACE, EGL_NO_SURFACE, _gl);
    }
    GLuint ScreenFramebuffer() const override { return _screen; }

    glm::ivec2 _size;
    EGLDisplay _display = EGL_NO_DISPLAY;
    EGLContext _gl = EGL_NO_CONTEXT;
    // Can use _context because members of the base class are made before those of this one.
    GlCopy _names{_context};
    GLuint _colour = 0, _screen = 0;
};

}  // namespace

std::unique_ptr<Backend> OpenWindow(const std::string& title, glm::ivec2 size) {
    return std::make_unique<WindowBackend>(title, size);
}

std::unique_ptr<Backend> OpenOffscreen(glm::ivec2 size) { return std::make_unique<OffscreenBackend>(size); }

}  // namespace Tavro::Engine
