/*
 * Changes the list of shader values while keeping at most one entry for each id.
 */
#include "engine/render/shader_values.h"

namespace Tavro::Engine {

void ShaderValues::Set(ValueId id, ShaderValue value) {
    for (auto& entry : _entries) {
        if (entry.first == id) {
            // The new value may be of another kind; the entry keeps its place.
            entry.second = std::move(value);
            return;
        }
    }
    _entries.emplace_back(id, std::move(value));
}

void ShaderValues::Remove(ValueId id) {
    std::erase_if(_entries, [&](const auto& entry) { return entry.first == id; });
}

}  // namespace Tavro::Engine
