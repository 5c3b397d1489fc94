/*
 * Makes materials from shaders looked up by name, copies them member by member, and stores a
 * texture's tiling as one value under a derived name.
 */
#include "engine/render/material.h"

namespace Tavro::Engine {

Material::Material(Asset<Engine::Shader> shader) : _shader(std::move(shader)) {}

Asset<Material> Material::Make(const std::string& shader) {
    auto found = Engine::Shader::Find(shader);
    if (!found) return nullptr;
    auto material = std::make_shared<Material>(std::move(found));
    material->Name = shader;
    return material;
}

Asset<Material> Material::Copy() const { return std::make_shared<Material>(*this); }

void Material::SetShader(Asset<Engine::Shader> shader) { _shader = std::move(shader); }

void Material::SetTiling(std::string_view texture, const Vec2& scale, const Vec2& offset) {
    // A texture "Main" gets the value "MainTiling", with the scale in x and y and the offset in z
    // and w.
    Set(std::string(texture) + "Tiling", Vec4(scale, offset));
}

}  // namespace Tavro::Engine
