#include "assets/bundles/bundle_cache.h"

#include <cctype>
#include <mutex>

#include "foundation/digest.h"
#include "foundation/files.h"

namespace Tavro::Framework::LoadSystem {

namespace fs = std::filesystem;

namespace {

/// Two downloads of one bundle may end at the same time.
std::mutex cacheWriting;

}  // namespace

std::string PercentEncoded(std::string_view name, std::string_view kept) {
    std::string encoded;
    for (const char c : name) {
        const auto byte = static_cast<uint8_t>(c);
        const bool isPlain = (byte < 0x80 && std::isalnum(byte)) || c == '-' || c == '_' || kept.find(c) != kept.npos;
        encoded += isPlain ? std::string(1, c) : "%" + Foundation::Hex({&byte, 1});
    }
    return encoded;
}

BundleCache::BundleCache() : _folder(Foundation::PersistentDataPath() / "bundle-cache") {}

fs::path BundleCache::FolderOf(const std::string& name) const { return _folder / PercentEncoded(name); }

bool BundleCache::Has(const std::string& name, const std::string& version) const {
    std::error_code error;
    return fs::is_regular_file(FolderOf(name) / version, error);
}

bool BundleCache::HasAnyVersion(const std::string& name) const {
    std::error_code error;
    return fs::directory_iterator(FolderOf(name), error) != fs::directory_iterator();
}

std::optional<std::string> BundleCache::Read(const std::string& name, const std::string& version) const {
    return Foundation::ReadFile(FolderOf(name) / version);
}

bool BundleCache::Store(const std::string& name, const std::string& version, std::string_view archive) const {
    const std::lock_guard lock(cacheWriting);
    if (!Foundation::WriteFile(FolderOf(name) / version, archive)) return false;
    std::error_code error;
    for (const auto& file : fs::directory_iterator(FolderOf(name), error)) {
        if (file.path().filename() != version) fs::remove(file.path(), error);
    }
    return true;
}

void BundleCache::Remove(const std::string& name) const {
    const std::lock_guard lock(cacheWriting);
    std::error_code error;
    if (!name.empty()) fs::remove_all(FolderOf(name), error);
}

}  // namespace Tavro::Framework::LoadSystem
