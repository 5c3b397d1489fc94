#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "engine/core/fields.h"

namespace Tavro::Engine {

/// The number of a layer by its name in the content's file "layers.json"; -1 when there is none.
int LayerOf(std::string_view name);

/// A set of layers. In files: the name of one, or a list of names; a number has a bit for each.
struct LayerMask {
    uint32_t Bits = 0;

    static LayerMask All() { return {0xFFFFFFFF}; }
    /// Unknown names count for nothing.
    static LayerMask Of(std::span<const std::string> names);
    bool Has(int layer) const { return layer >= 0 && layer < 32 && (Bits >> layer & 1); }
    friend bool operator==(LayerMask, LayerMask) = default;
};

template <>
struct FieldTraits<LayerMask> : PlainField {
    static void Read(LayerMask& mask, const Foundation::Json& json, FieldReader& reader);
};

}  // namespace Tavro::Engine
