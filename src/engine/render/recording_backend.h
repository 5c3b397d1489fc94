#pragma once

#include <string>
#include <vector>

#include "engine/render/backend.h"

namespace Tavro::Engine {

/// Writes down what would be drawn in a frame, for tests.
class RecordingBackend final : public Backend {
public:
    explicit RecordingBackend(glm::ivec2 size = {720, 1280}) : _size(size) {}

    struct Call {
        std::string Mesh, Material, Shader;
        size_t Pass;
        size_t Triangles;
        Mat4 Matrix;
        ShaderValues Values;  // every declared value as the draw would see it
        const Texture* MainTexture;
        const Texture* Target;
        glm::ivec2 Size;  // of the viewport
    };
    /// Those of the last whole frame. A plain copy stands among them as one with the shader "copy".
    const std::vector<Call>& Calls() const { return _shown; }

    glm::ivec2 Size() const override { return _size; }
    void Begin(const DrawTarget& target) override { _target = target; }
    void Draw(const DrawCall& call) override;
    void Copy(const DrawTarget& from, const Texture& to) override;
    void Present() override;
    Image Read(const Texture*) override { return {}; }

private:
    glm::ivec2 _size;
    DrawTarget _target;
    std::vector<Call> _calls, _shown;
};

}  // namespace Tavro::Engine
