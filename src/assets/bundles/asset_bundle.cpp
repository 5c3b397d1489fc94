#include "assets/bundles/asset_bundle.h"

#include <zip.h>
#include <zlib.h>

#include <algorithm>
#include <array>
#include <memory>

#include "assets/loading/asset_path.h"
#include "foundation/digest.h"
#include "foundation/text.h"

namespace Tavro::Framework::LoadSystem {

namespace {

constexpr uint64_t LargestUnpacked = 512 << 20;
constexpr std::array<std::string_view, 7> DataExtensions{".json", ".png", ".glb", ".xml", ".txt", ".bytes", ".bank"};

using ZipSource = std::unique_ptr<zip_source_t, decltype(&zip_source_free)>;
using ZipArchive = std::unique_ptr<zip_t, decltype(&zip_discard)>;

ZipSource SourceOf(std::string_view bytes) {
    return {zip_source_buffer_create(bytes.data(), bytes.size(), 0, nullptr), &zip_source_free};
}

ZipArchive OpenArchive(const ZipSource& source, int flags) {
    ZipArchive archive(source ? zip_open_from_source(source.get(), flags, nullptr) : nullptr, &zip_discard);
    if (!archive) throw BundleError("It is no archive.");
    zip_source_keep(source.get());  // the archive has taken it over
    return archive;
}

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
    const ZipSource source = SourceOf(bytes);
    const ZipArchive archive = OpenArchive(source, ZIP_RDONLY | ZIP_CHECKCONS);
    AssetBundle bundle;
    uint64_t room = LargestUnpacked;
    const auto count = static_cast<uint64_t>(zip_get_num_entries(archive.get(), 0));
    for (uint64_t i = 0; i < count; ++i) {
        zip_stat_t entry;
        if (zip_stat_index(archive.get(), i, 0, &entry) != 0) throw BundleError("Its list of files is broken.");
        const std::string path = entry.name;
        CheckFileName(path);
        if (entry.size > room) throw BundleError("It holds too much.");
        room -= entry.size;

        // Asking for more than there is makes the library check the file's sum.
        std::string content(entry.size + 1, '\0');
        const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen_index(archive.get(), i, 0),
                                                                      &zip_fclose);
        if (!file || zip_fread(file.get(), content.data(), content.size()) != static_cast<int64_t>(entry.size) ||
            zip_fread(file.get(), &content.back(), 1) != 0)
            throw BundleError(path + " is broken.");
        content.pop_back();
        bundle.Files[path] = std::move(content);
    }
    return bundle;
}

std::string AssetBundle::Pack() const {
    if (Files.empty()) throw BundleError("It holds nothing.");
    const ZipSource target = SourceOf({});
    ZipArchive archive = OpenArchive(target, ZIP_TRUNCATE);
    for (const auto& [path, content] : Files) {
        CheckFileName(path);
        ZipSource source = SourceOf(content);
        const int64_t index = zip_file_add(archive.get(), path.c_str(), source.get(), ZIP_FL_ENC_UTF_8);
        if (index < 0) throw BundleError(path + ": " + zip_strerror(archive.get()));
        source.release();
        constexpr uint16_t firstDay = 1 << 5 | 1;  // that an archive can name
        zip_file_set_dostime(archive.get(), static_cast<uint64_t>(index), 0, firstDay, 0);
    }
    if (zip_close(archive.get()) != 0) throw BundleError(zip_strerror(archive.get()));
    archive.release();

    zip_stat_t written;
    if (zip_source_stat(target.get(), &written) != 0 || zip_source_open(target.get()) != 0)
        throw BundleError("The archive can't be read back.");
    std::string bytes(written.size, '\0');
    zip_source_read(target.get(), bytes.data(), bytes.size());
    zip_source_close(target.get());
    return bytes;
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
