/*
 * Fetches the tables' files as text assets from pools. For the game, ReadAhead starts several
 * reads into the configured pool, and Load later takes one file from it, passes on the text and
 * removes the asset. The stream loaders offer a table's XML by name instead: the runtime one uses
 * a separate pool, and the editor one just logs an error.
 */
#include "flow/tables/table_files.h"

#include <filesystem>
#include <sstream>

#include "assets/loading/asset_manager.h"
#include "engine/content/text_asset.h"

namespace Tavro::Gameplay::Core::AttributeDataSystem {

using Engine::TextAsset;
using Framework::AssetManager;

namespace {

Framework::AsyncAssetHandle GetTableText(const std::string& path, const std::string& pool,
                                         Foundation::Handler<void(Engine::Asset<TextAsset>)> onText) {
    return AssetManager::GetAssetAsync<TextAsset>(
        path, AssetManager::EnsurePool(pool, Framework::AssetPoolType::Custom), std::move(onText));
}

}  // namespace

void SOLoaderConfig::Describe(Engine::Type<SOLoaderConfig>& type) {
    type.Fields(TAVRO_MEMBERS(SOLoaderConfig, PoolName, SODataRootPath));
}

void AssetTableSource::Install() {
    // Static, so the pointer handed over stays valid after Install returns, and a second call sets
    // the same object.
    static AssetTableSource source;
    AttributeData::SetTableSource(&source);
}

void AssetTableSource::Load(const std::string& path, OnFile onFile) {
    const auto& config = SOLoaderConfig::Instance();
    // Only the file name of the path counts: with the default root, "Any/MonsterAttrData.xml"
    // becomes "AttributeData/MonsterAttrData.xml".
    const std::string assetPath = config.SODataRootPath + std::filesystem::path(path).filename().string();
    GetTableText(assetPath, config.PoolName, [assetPath, onFile](const Engine::Asset<TextAsset>& file) {
        // The table keeps its rows itself, and one that was broken is to be read anew.
        AssetManager::Remove(assetPath, SOLoaderConfig::Instance().PoolName);
        // A file that didn't load arrives as nullopt, which keeps it apart from an empty one.
        onFile(file ? std::optional(file->Text) : std::nullopt);
    });
}

Engine::Routine AssetTableSource::ReadAhead(std::vector<std::string> parserNames) {
    const auto& config = SOLoaderConfig::Instance();
    if (AssetManager::IsPoolExist(config.PoolName)) AssetManager::Clear(config.PoolName);
    std::vector<Framework::AsyncAssetHandle> reads;
    for (const std::string& name : parserNames) {
        // "MonsterSoParser" gives "MonsterAttrData.xml"; a name without that ending is used whole.
        // The result must equal the path that Load asks for, or the file read ahead isn't found.
        const std::string file = name.substr(0, name.rfind("SoParser")) + "AttrData.xml";
        reads.push_back(GetTableText(config.SODataRootPath + file, config.PoolName, {}));
    }
    // All reads have been started by now, so waiting for them in turn takes about as long as the
    // slowest one.
    for (const auto& read : reads) {
        if (!read->IsDone()) co_await read;
    }
}

void RuntimeXmlFileLoader::GetStream(const std::string& fileName, OnStream onStream) {
    Framework::DebugLogger::Log("[ClientFileLoader.GetStream] fileName: {0}", fileName);
    const std::string path = "tables/" + Foundation::Format("{0}{1}.xml", AttributePath, fileName);
    GetTableText(path, AttributePoolName, [fileName, onStream](const Engine::Asset<TextAsset>& file) {
        if (!file) throw std::invalid_argument(Foundation::Format("Attribute data table [{0}] is missing.", fileName));
        // The stream lives only for this call, so onStream must finish reading before it returns.
        std::istringstream stream(file->Text);
        onStream(stream);
    });
}

void EditorXmlFileLoader::GetStream(const std::string&, OnStream) {
    Framework::DebugLogger::LogError("EditorXmlFileLoader only available in editor mode.");
}

}  // namespace Tavro::Gameplay::Core::AttributeDataSystem
