#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "foundation/log.h"
#include "foundation/type_name.h"
#include "simulation/catalogue/attribute_rows.h"
#include "tables/table_file.h"
#include "tables/table_source.h"

namespace Tavro::Gameplay::AttributeData {

using Halvane::BaseScriptable;

/// Who reads a table. The tools that author it see columns that the game has no use for.
enum class TableUse { Game, Authoring };

/// A data table: its rows as they stand in its file, found by key. There is one loaded table of each kind, its
/// Instance. A row type names its file and describes its columns:
///     struct VoucherAttrData : BaseScriptable {
///         static constexpr std::string_view XmlFileName = "VoucherAttrData";
///         static const std::vector<Column<VoucherAttrData>>& Columns();
template <class TData, TableUse Use = TableUse::Game>
class BaseScriptableParser {
public:
    /// The table, or null until it is loaded.
    static const BaseScriptableParser* Instance() { return Shared().Instance.get(); }
    static bool IsLoaded() { return Instance() != nullptr; }
    /// Loaded, but without some or all of its rows, which couldn't be read.
    static bool IsBroken() { return IsLoaded() && Instance()->_isBroken; }

    /// Loads the table and then calls back, also when there is no such file. What was loaded once is there at once,
    /// and the same object, also after Unload.
    static void LoadSO(std::function<void()> onFinish = {}) {
        if (Shared().Cached) {
            Shared().Instance = Shared().Cached;
            if (onFinish) onFinish();
            return;
        }
        LoadTableFile(TData::XmlFileName, [onFinish = std::move(onFinish)](const std::optional<std::string>& file) {
            if (file && !Shared().Cached) {  // two may have asked before the first file came
                auto table = std::make_shared<BaseScriptableParser>();
                table->FileParser(*file);
                Shared().Cached = table;
            }
            Shared().Instance = Shared().Cached;
            if (onFinish) onFinish();
        });
    }

    static void Unload() { Shared().Instance.reset(); }
    /// Ends the rows too, so that the next load reads the file anew.
    static void Clear() { Shared() = {}; }

    /// Such as "MonsterSoParser": the name by which flow steps ask for a table.
    static std::string ParserName() {
        std::string_view name = TData::XmlFileName;
        name.remove_suffix(std::string_view("AttrData").size());
        return std::string(name) + (Use == TableUse::Game ? "SoParser" : "EditorSoParser");
    }

    /// Appends the rows of a table file. A row that can't be read is reported; it ends the table.
    void FileParser(std::string_view file) {
        _isBroken |= !ReadLines(file, TData::XmlFileName, [this](const Foundation::XmlElement& line, size_t number) {
            TData row;
            for (const auto& column : TData::Columns()) {
                if (!column.IsAuthoringOnly || Use == TableUse::Authoring) ReadColumn(line, column, row);
            }
            if (!_index.emplace(row.ID, _rows.size()).second) {
                Foundation::ShareLogger::Instance().Error("[{0}] Row {1} has the key {2} of an earlier one.",
                                                          TData::XmlFileName, number, row.ID);
            }
            _rows.push_back(std::move(row));
        });
    }

    // Look-ups by key find the first row that has it.

    /// The row, or null with an error in the log.
    const TData* GetData(int32_t key) const {
        const TData* row = TryGetData(key);
        if (!row) {
            Foundation::ShareLogger::Instance().Error("[{0}.GetData]Invalid key in {0}. KeyID: {1}",
                                                      Foundation::ShortTypeName<TData>(), key);
        }
        return row;
    }
    const TData* TryGetData(int32_t key) const {
        const int32_t index = GetDataIndex(key);
        return index < 0 ? nullptr : &_rows[static_cast<size_t>(index)];
    }
    /// The first row for which the predicate holds, or null.
    template <std::predicate<const TData&> Predicate>
    const TData* TryGetData(const Predicate& predicate) const {
        for (const auto& row : _rows) {
            if (predicate(row)) return &row;
        }
        return nullptr;
    }
    bool IsContainsKey(int32_t key) const { return _index.contains(key); }
    /// The row's place in Data, or -1.
    int32_t GetDataIndex(int32_t key) const {
        const auto found = _index.find(key);
        return found == _index.end() ? -1 : static_cast<int32_t>(found->second);
    }

    /// All rows, as they stand in the file.
    const std::vector<TData>& Data() const { return _rows; }
    int32_t GetDataCount() const { return static_cast<int32_t>(_rows.size()); }
    std::vector<int32_t> GetDataIDList() const {
        std::vector<int32_t> keys;
        for (const auto& row : _rows)
            keys.push_back(row.ID);
        return keys;
    }
    /// The rows for which the predicate holds.
    template <std::predicate<const TData&> Predicate>
    std::vector<const TData*> GetDataList(const Predicate& predicate) const {
        std::vector<const TData*> list;
        for (const auto& row : _rows) {
            if (predicate(row)) list.push_back(&row);
        }
        return list;
    }

private:
    struct SharedState {
        std::shared_ptr<const BaseScriptableParser> Instance;
        std::shared_ptr<const BaseScriptableParser> Cached;
    };
    static SharedState& Shared() {
        static SharedState state;
        return state;
    }

    std::vector<TData> _rows;
    std::unordered_map<int32_t, size_t> _index;
    bool _isBroken = false;
};

}  // namespace Tavro::Gameplay::AttributeData
