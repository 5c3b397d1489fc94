#include "assets/bundles/asset_bundle.h"

#include <zlib.h>

#include <algorithm>
#include <array>

#include "assets/loading/asset_path.h"
#include "foundation/digest.h"
#include "foundation/text.h"

namespace Tavro::Framework::LoadSystem {

namespace {

constexpr uint64_t LargestUnpacked = 512 << 20;
constexpr std::array<std::string_view, 7> DataExtensions{".json", ".png", ".glb", ".xml", ".txt", ".bytes", ".bank"};

void CheckFileName(const std::string& path) {
    if (!IsSafeName(path)) throw BundleError("It holds a file with an unsafe name.");
    if (std::ranges::none_of(DataExtensions, [&](auto extension) { return path.ends_with(extension); }))
        throw BundleError(path + " is no data.");
}

}  // namespace

bool IsSafeName(std::string_view name) {
    const auto isUnsafe = [](unsigned char c) { return c < ' ' || c == 0x7F || c == '\\'; };
    const auto leadsElsewhere = [](const std::string& part) { return part.empty() || part == "."; };
    return !name.empty() && name.find("..") == name.npos && std::ranges::none_of(name, isUnsafe) &&
           std::ranges::none_of(Foundation::Split(name, '/'), leadsElsewhere);
}

AssetBundle AssetBundle::Unpack(std::string_view bytes) {
    AssetBundle bundle{Foundation::ReadArchive(bytes, LargestUnpacked)};
    for (const auto& [path, content] : bundle.Files)
        CheckFileName(path);
    return bundle;
}

std::string AssetBundle::Pack() const {
    if (Files.empty()) throw BundleError("It holds nothing.");
    for (const auto& [path, content] : Files)
        CheckFileName(path);
    return Foundation::WriteArchive(Files);
}

std::optional<std::string> AssetBundle::FindAsset(const std::string& path) const {
    const std::string wanted = WithoutExtension(path);
    for (const auto& [file, content] : Files) {
        if (std::string asset = WithoutExtension(file); EndsWithPath(asset, wanted)) return asset;
    }
    return std::nullopt;
}

std::string AssetBundle::HashOf(std::string_view archive) {
    return Foundation::Hex(Foundation::Sha256(Foundation::AsBytes(archive)));
}

uint32_t AssetBundle::CrcOf(std::string_view archive) {
    return static_cast<uint32_t>(crc32_z(0, Foundation::AsBytes(archive).data(), archive.size()));
}

}  // namespace Tavro::Framework::LoadSystem
