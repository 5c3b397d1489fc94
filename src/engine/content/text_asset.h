#pragma once

#include <array>
#include <string>
#include <string_view>

#include "engine/core/assets.h"
#include "foundation/value.h"

namespace Tavro::Engine {

/// A file of the content as it is: a table, a behaviour tree, a sound bank.
struct TextAsset {
    /// The first of these that the content has for a path is its file.
    static constexpr std::array<std::string_view, 5> Extensions{".xml", ".bytes", ".txt", ".bank", ".json"};

    std::string Name;  // the file's, without folders and extension
    std::string Text;

    Foundation::Bytes Bytes() const { return {Text.begin(), Text.end()}; }

    static Asset<TextAsset> Load(const std::string& path);
};

}  // namespace Tavro::Engine
