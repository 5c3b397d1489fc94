#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "engine/render/texture.h"
#include "foundation/digest.h"

namespace Tavro::Engine {

/// The number under which a shader value is looked up, made from its name: at compile time for a constant, else in
/// passing.
struct ValueId {
    int32_t Number;

    constexpr ValueId(const char* name) : Number(Foundation::NameId(name)) {}
    constexpr ValueId(std::string_view name) : Number(Foundation::NameId(name)) {}
    ValueId(const std::string& name) : Number(Foundation::NameId(name)) {}
    constexpr explicit ValueId(int32_t number) : Number(number) {}
    friend constexpr auto operator<=>(const ValueId&, const ValueId&) = default;
};

using ShaderValue = std::variant<float, int, Vec4, Mat4, Asset<Texture>>;

/// Values for shaders by id. A colour is a Vec4, a keyword an int that is 0 or 1.
class ShaderValues {
public:
    void Set(ValueId id, ShaderValue value);
    void Remove(ValueId id);
    void Clear() { _entries.clear(); }

    const ShaderValue* Find(ValueId id) const {
        for (const auto& entry : _entries) {
            if (entry.first == id) return &entry.second;
        }
        return nullptr;
    }
    bool Has(ValueId id) const { return Find(id) != nullptr; }
    /// The value, or the other one when there is none or it is of another kind.
    template <class T>
    T Get(ValueId id, T otherwise = T{}) const {
        const ShaderValue* value = Find(id);
        const T* typed = value ? std::get_if<T>(value) : nullptr;
        return typed ? *typed : otherwise;
    }

    const std::vector<std::pair<ValueId, ShaderValue>>& All() const { return _entries; }

private:
    std::vector<std::pair<ValueId, ShaderValue>> _entries;  // few, so a walk is the fastest look-up
};

}  // namespace Tavro::Engine
