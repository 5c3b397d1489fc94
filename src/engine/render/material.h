#pragma once

#include <string>

#include "engine/render/shader.h"

namespace Tavro::Engine {

/// A shader with values of its own. It starts with the shader's defaults.
class Material {
public:
    std::string Name;

    explicit Material(Asset<Engine::Shader> shader);
    /// A new material of that shader; none when there is no such shader.
    static Asset<Material> Make(const std::string& shader);
    Asset<Material> Copy() const;

    const Asset<Engine::Shader>& Shader() const { return _shader; }
    /// Keeps the values that were set.
    void SetShader(Asset<Engine::Shader> shader);

    /// Whether the shader declares the value.
    bool Has(ValueId id) const { return _shader && _shader->Has(id); }
    /// Sets the value, declared or not.
    void Set(ValueId id, ShaderValue value) { _values.Set(id, std::move(value)); }
    template <class T>
    T Get(ValueId id, T otherwise = T{}) const {
        const ShaderValue* value = Find(id);
        const T* typed = value ? std::get_if<T>(value) : nullptr;
        return typed ? *typed : otherwise;
    }
    /// Its own value, or the shader's default.
    const ShaderValue* Find(ValueId id) const {
        const ShaderValue* own = _values.Find(id);
        return own || !_shader ? own : _shader->Defaults.Find(id);
    }

    /// Size and place of a texture on the surface: coordinates are scaled, then moved.
    void SetTiling(std::string_view texture, const Vec2& scale, const Vec2& offset);

    void SetKeyword(ValueId keyword, bool on) { Set(keyword, on ? 1 : 0); }
    bool IsKeywordOn(ValueId keyword) const { return Get<int>(keyword) != 0; }

    /// Its place in a frame; -1 goes back to the shader's.
    int Queue() const { return _queue >= 0 || !_shader ? _queue : _shader->Queue; }
    void SetQueue(int queue) { _queue = queue; }

private:
    Asset<Engine::Shader> _shader;
    ShaderValues _values;
    int _queue = -1;
};

}  // namespace Tavro::Engine
