/*
 * Small conversions for colours, file digests and asset paths, none of which keeps any state.
 */
#include "framework/extension_tools.h"

#include <algorithm>

#include "foundation/digest.h"
#include "foundation/files.h"
#include "foundation/text.h"

namespace Tavro::Gameplay::Core::Extensions {

Engine::Colour HexToColor(uint32_t hex) {
    // The shift binds tighter than the mask: for 0xFF800000, shift 16 leaves 0xFF80, the mask
    // 0x80, and 128 / 255 is about 0.5.
    const auto channel = [hex](int shift) { return static_cast<float>(hex >> shift & 0xFF) / 255; };
    return {channel(24), channel(16), channel(8), channel(0)};
}

std::string GetMD5(const std::filesystem::path& path) {
    const auto content = Foundation::ReadFile(path);
    if (!content) return {};
    std::string digest = Foundation::Hex(Foundation::Md5(Foundation::AsBytes(*content)));
    std::transform(digest.begin(), digest.end(), digest.begin(),
                   [](char c) { return c >= 'a' ? static_cast<char>(c - 'a' + 'A') : c; });
    return digest;
}

std::string ResourceToAssetPath(std::string_view path) {
    // Only the search ignores case; the offset also fits the original, so "C:/Game/assets/a.png"
    // gives "assets/a.png".
    const size_t at = Foundation::ToLowerAscii(path).find("assets/");
    return at == std::string::npos ? "Assets/Resources/" + std::string(path) : std::string(path.substr(at));
}

}  // namespace Tavro::Gameplay::Core::Extensions
