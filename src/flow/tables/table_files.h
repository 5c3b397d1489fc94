#pragma once

#include <functional>
#include <istream>
#include <string>
#include <vector>

#include "engine/core/routine.h"
#include "framework/config.h"
#include "tables/table_source.h"

namespace Tavro::Gameplay::Core::AttributeDataSystem {

/// Where the game's tables stand, and the asset pool that keeps their files.
class SOLoaderConfig : public Framework::Config<SOLoaderConfig> {
public:
    static constexpr std::string_view Folder = "Core";

    std::string PoolName = "SODataPool";
    std::string SODataRootPath = "AttributeData/";

    static void Describe(Engine::Type<SOLoaderConfig>& type);
};

/// Takes the tables' files from the load manager, so that a patch can change them.
class AssetTableSource final : public AttributeData::ITableSource {
public:
    /// Makes it the source of all tables.
    static void Install();
    void Load(const std::string& path, OnFile onFile) override;
    /// Reads the files of these tables side by side, in place of those read ahead before; Load then answers at once.
    static Engine::Routine ReadAhead(std::vector<std::string> parserNames);
};

/// Where an author's tool has the XML file of a table from.
class IFileLoader {
public:
    using OnStream = std::function<void(std::istream&)>;
    virtual ~IFileLoader() = default;
    virtual void GetStream(const std::string& fileName, OnStream onStream) = 0;
};

/// From the game's assets. A missing table is an std::invalid_argument when the load ends.
class RuntimeXmlFileLoader final : public IFileLoader {
public:
    static constexpr char AttributePoolName[] = "AttributeData";
    static constexpr char AttributePath[] = "AttributeData/";
    void GetStream(const std::string& fileName, OnStream onStream) override;
};

/// From the author's working folder, which the game hasn't got: it says so, and never calls back.
class EditorXmlFileLoader final : public IFileLoader {
public:
    static constexpr char AttributePath[] = "AttributeData/";
    void GetStream(const std::string& fileName, OnStream onStream) override;
};

}  // namespace Tavro::Gameplay::Core::AttributeDataSystem
