#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace Tavro::Gameplay::AttributeData {

/// Where the table files come from: the game's assets, or a folder.
class ITableSource {
public:
    using OnFile = std::function<void(std::optional<std::string> content)>;

    virtual ~ITableSource() = default;

    /// Calls back with a file such as "AttributeData/MonsterAttrData.xml", at once or in a later frame; with none when
    /// there is no such file.
    virtual void Load(const std::string& path, OnFile onFile) = 0;
};

/// The folder above "AttributeData", read at once: for tools, servers and tests.
class FolderTableSource final : public ITableSource {
public:
    explicit FolderTableSource(std::filesystem::path folder) : _folder(std::move(folder)) {}
    void Load(const std::string& path, OnFile onFile) override;

private:
    std::filesystem::path _folder;
};

/// Says where all tables are loaded from. The source must outlive their loads.
void SetTableSource(ITableSource* source);

/// Loads the file of a table; without a source there is none.
void LoadTableFile(std::string_view xmlFileName, ITableSource::OnFile onFile);

}  // namespace Tavro::Gameplay::AttributeData
