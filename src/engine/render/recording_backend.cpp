/*
 * Turns each draw and copy into a plain record and, on Present, makes the records gathered so far
 * the readable frame.
 */
#include "engine/render/recording_backend.h"

#include <utility>

namespace Tavro::Engine {

void RecordingBackend::Draw(const DrawCall& call) {
    const auto& shader = *call.Material->Shader();
    ShaderValues seen;
    // Asks the call for each declared name, so the record holds the value found for this draw, not
    // simply the default.
    for (const auto& entry : shader.Defaults.All())
        seen.Set(entry.first, *call.Find(entry.first));
    _calls.push_back({call.Mesh->Name, call.Material->Name, shader.Name, call.Pass, call.Part.Count / 3, *call.Matrix,
                      std::move(seen), call.MainTexture, _target.Target,
                      glm::ivec2(_target.Viewport.Width, _target.Viewport.Height)});
}

void RecordingBackend::Copy(const DrawTarget& from, const Texture& to) {
    _calls.push_back({{}, {}, "copy", 0, 0, Mat4(1), {}, from.Target, &to, {to.Width(), to.Height()}});
}

// The exchange leaves _calls empty, so the next frame starts without these records.
void RecordingBackend::Present() { _shown = std::exchange(_calls, {}); }

}  // namespace Tavro::Engine
