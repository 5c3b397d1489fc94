#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Tavro::Framework::LoadSystem {

/// The archives that were downloaded, one version of each bundle, in files on the device. Any thread may use it.
class BundleCache {
public:
    /// In the folder for persistent data.
    BundleCache();

    bool Has(const std::string& name, const std::string& version) const;
    bool HasAnyVersion(const std::string& name) const;
    std::optional<std::string> Read(const std::string& name, const std::string& version) const;
    /// Whole or not at all, and in place of the other versions.
    bool Store(const std::string& name, const std::string& version, std::string_view archive) const;
    void Remove(const std::string& name) const;

private:
    std::filesystem::path FolderOf(const std::string& name) const;

    std::filesystem::path _folder;
};

/// With %XX for all that means something in an address or a path, apart from the characters that are kept.
std::string PercentEncoded(std::string_view name, std::string_view kept = {});

}  // namespace Tavro::Framework::LoadSystem
