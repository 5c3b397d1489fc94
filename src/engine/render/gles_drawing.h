#pragma once

// Only for the sources of the OpenGL ES back-ends: everyone else includes gles_backend.h.
#include <GLES3/gl3.h>

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "engine/render/backend.h"

namespace Tavro::Engine {

/// The names of a context that lost their owner; they are freed when the context is next drawn with.
struct GlesContext {
    enum class Kind : uint8_t { Texture, Buffer, VertexArray, Framebuffer, Renderbuffer, Program };
    struct Name {
        Kind Of;
        GLuint Number;
    };
    std::vector<Name> Orphans;
    /// Whether there were any. New things may get their names.
    bool FreeOrphans();
};

/// What a context keeps of something of ours.
struct GlesCopy : GpuCopy {
    explicit GlesCopy(std::shared_ptr<GlesContext> context) : Context(std::move(context)) {}
    ~GlesCopy() override { Context->Orphans.insert(Context->Orphans.end(), Names.begin(), Names.end()); }

    GLuint Keep(GlesContext::Kind kind, GLuint number) {
        Names.push_back({kind, number});
        return number;
    }

    const std::shared_ptr<GlesContext> Context;
    std::vector<GlesContext::Name> Names;
};

struct GlesTexture;
struct GlesMesh;
struct GlesProgram;

/// Draws with OpenGL ES 3; a subclass says where the context and the screen come from.
class GlesDrawing : public Backend {
public:
    void WarmUp(const Shader& shader) override;
    bool Supports(const Shader& shader) override;
    void Begin(const DrawTarget& target) override;
    void Draw(const DrawCall& call) override;
    void Copy(const DrawTarget& from, const Texture& to) override;
    Image Read(const Texture* target) override;

protected:
    virtual void MakeCurrent() = 0;
    virtual GLuint ScreenFramebuffer() const { return 0; }
    /// Where the screen's lower left corner lies in that.
    virtual glm::ivec2 ScreenOrigin() const { return {0, 0}; }

    /// Once, when the context is current.
    void SetUp();
    /// With colour and depth that no shader reads.
    static GLuint MakeFramebuffer(GlesCopy& owner, glm::ivec2 size, GLint samples);

    const std::shared_ptr<GlesContext> _context = std::make_shared<GlesContext>();
    /// Nothing on the screen belongs to this frame yet.
    bool _isScreenFresh = true;

private:
    void BindTarget(const Texture* target);
    GLuint FramebufferOf(const Texture* target);
    /// Brings what was drawn with smooth edges into the textures of its target.
    void Resolve();

    void SetStates(const ShaderPass& pass, const DrawCall& call);
    void SetDepthWrite(bool on);
    void SetBlend(BlendMode blend);
    void SetCull(CullMode cull);

    GlesProgram& ProgramOf(const Shader& shader, const ShaderPass& pass);
    void SetUniforms(GlesProgram& program, const DrawCall& call);

    GlesTexture& TextureOf(const Texture& texture);
    void Upload(const Texture& texture, GlesTexture& copy);
    void AttachToFramebuffer(const Texture& target, GlesTexture& copy);
    void BindTexture(GLuint unit, TextureShape shape, GLuint texture);
    /// On a unit of its own: those that shaders read stay as they are.
    static void BindToWrite(TextureShape shape, GLuint texture);

    void BindMesh(const Mesh& mesh);
    template <class T>
    bool UploadBuffer(GlesMesh& copy, GLuint slot, const MeshData<T>& data, GLenum kind);
    template <class T>
    void UploadVertices(GlesMesh& copy, GLuint slot, const MeshData<T>& data, size_t vertices);

    // Where the screen has smooth edges, so have the targets that cameras draw into.
    GLint _samples = 0;
    struct Unresolved {
        GLuint From, To;
        glm::ivec2 Size;
    };
    std::optional<Unresolved> _unresolved;

    // What the context is set to, so that nothing is set twice.
    GLuint _program = 0, _vertexArray = 0;
    static constexpr GLuint UnitToWrite = 15;
    std::array<GLuint, UnitToWrite> _textures{};
    bool _depthWrite = true;
    std::optional<DepthTest> _depth;
    std::optional<CullMode> _cull;
    std::optional<BlendMode> _blend;
};

}  // namespace Tavro::Engine
