#pragma once

#include <memory>

#include "engine/render/material.h"
#include "engine/render/mesh.h"

namespace Tavro::Engine {

/// Where drawing goes: into a target or, without one, onto the screen, and what is there before.
struct DrawTarget {
    const Texture* Target = nullptr;
    Rect Viewport;  // in pixels
    bool ClearColour = false;
    bool ClearDepth = false;
    Colour Background{0, 0, 0, 1};

    /// All of a target, as it is.
    static DrawTarget Of(const Texture& target) {
        return {&target, {0, 0, static_cast<float>(target.Width()), static_cast<float>(target.Height())}};
    }
};

/// One pass over one part of a mesh. Each value is looked up in the block, the material, the globals.
struct DrawCall {
    const Engine::Mesh* Mesh;
    Mesh::Part Part;
    const Engine::Material* Material;
    size_t Pass;
    const Mat4* Matrix;
    const ShaderValues* Block = nullptr;
    const ShaderValues* Globals = nullptr;
    const Texture* MainTexture = nullptr;  // shown as "_MainTex" when set

    /// Null when nobody has the value: shaders then see zero.
    const ShaderValue* Find(ValueId id) const {
        const ShaderValue* value = Block ? Block->Find(id) : nullptr;
        if (!value) value = Material->Find(id);
        if (!value && Globals) value = Globals->Find(id);
        return value ? value : Material->Shader()->Fallbacks.Find(id);
    }
};

/// What the picture is drawn with. It uploads what it is given when it first sees it or when it has changed.
class Backend {
public:
    virtual ~Backend() = default;

    /// The screen's size in pixels.
    virtual glm::ivec2 Size() const = 0;
    /// Asks for another; a screen that can't change stays as it is.
    virtual void SetSize(glm::ivec2) {}
    /// Whether something can be seen beside the screen, as in a window of another shape.
    virtual bool HasMargins() const { return false; }
    /// Compiles it now instead of when it first draws.
    virtual void WarmUp(const Shader&) {}
    /// Whether all its passes compile here; it has reported why not.
    virtual bool Supports(const Shader&) { return true; }
    virtual void Begin(const DrawTarget& target) = 0;
    virtual void Draw(const DrawCall& call) = 0;
    /// A framebuffer blit: fills a target with the colours of another's viewport, or of the screen's, scaled smoothly.
    virtual void Copy(const DrawTarget& from, const Texture& to) = 0;
    /// Ends a frame: shows it, where there is a window.
    virtual void Present() = 0;
    /// The pixels of a target, or of the screen as it was drawn last. Empty where nothing is drawn.
    virtual Image Read(const Texture* target = nullptr) = 0;
};

/// Draws nothing.
class NullBackend final : public Backend {
public:
    explicit NullBackend(glm::ivec2 size = {720, 1280}) : _size(size) {}
    glm::ivec2 Size() const override { return _size; }
    void SetSize(glm::ivec2 size) override { _size = size; }
    void Begin(const DrawTarget&) override {}
    void Draw(const DrawCall&) override {}
    void Copy(const DrawTarget&, const Texture&) override {}
    void Present() override {}
    Image Read(const Texture*) override { return {}; }

private:
    glm::ivec2 _size;
};

}  // namespace Tavro::Engine
