#include "assets/bundles/kessarin_config.h"

#include "assets/bundles/bundle_manager.h"
#include "foundation/files.h"
#include "foundation/text.h"

namespace Tavro::Framework {

namespace {

/// The folder of the built-in content, which is where this configuration was found.
std::filesystem::path DataPath() {
    const auto file = Engine::Game::Current().Content.Locate(KessarinConfig::Path() + ".json");
    return file.parent_path().parent_path().parent_path();
}

void ReplaceMacro(std::string& text, std::string_view macro, const std::string& with) {
    for (size_t at = text.find(macro); at != std::string::npos; at = text.find(macro, at + with.size()))
        text.replace(at, macro.size(), with);
}

}  // namespace

std::string KessarinConfig::BundleContentListName() {
    if (_bundleContentListName.empty()) {
        DebugLogger::LogWarning("Null or empty name for the BundleContentList. Use [BundleContentList] as default.");
        _bundleContentListName = "BundleContentList";
    }
    return Foundation::ToLowerAscii(_bundleContentListName);
}

void KessarinConfig::SetActiveVariants(std::vector<std::string> variants) {
    _activeVariants = std::move(variants);
    LoadSystem::BundleManager::Current().ActiveVariants = _activeVariants;
}

std::string KessarinConfig::StreamingAssetsPath() { return (DataPath() / "StreamingAssets").string(); }

std::string KessarinConfig::OutputPath() const {
    std::string path = _outputPath;
    ReplaceMacro(path, "$(DataPath)", DataPath().string());
    ReplaceMacro(path, "$(PersistentDataPath)", Foundation::PersistentDataPath().string());
    ReplaceMacro(path, "$(StreamingAssetsPath)", StreamingAssetsPath());
    return path;
}

void KessarinConfig::Describe(Engine::Type<KessarinConfig>& type) {
    type.Fields(TAVRO_MEMBERS(KessarinConfig, LogMode, DownloadMode, DownloadUrl, _bundleContentListName, _useCRC,
                              _activeVariants, _outputPath));
}

}  // namespace Tavro::Framework
