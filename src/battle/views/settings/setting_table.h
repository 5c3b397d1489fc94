#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

namespace Tavro::Gameplay::Halvane {

/// The interface of the assets that tell how something of the catalogue looks and sounds.
template <class Setting>
class IHVEffectData {
public:
    virtual ~IHVEffectData() = default;
    /// Null, with a warning, when there is none.
    virtual const Setting* GetData(int32_t id, int32_t level) const = 0;
};

/// An index by `ID` and `LV` over an asset's list of settings, to which rows may only be added. Of equal rows the first
/// one counts. A row without a level is for all levels that have none of their own.
template <class Row>
class SettingTable {
public:
    const Row* Find(const std::vector<Row>& rows, int32_t id, int32_t level) const {
        for (; _indexed < rows.size(); ++_indexed)
            _places.try_emplace(Key(rows[_indexed].ID, rows[_indexed].LV), _indexed);
        auto found = _places.find(Key(id, level));
        if (found == _places.end()) found = _places.find(Key(id, AnyLevel));
        return found == _places.end() ? nullptr : &rows.at(found->second);
    }

private:
    static constexpr int32_t AnyLevel = 0;

    static uint64_t Key(int32_t id, int32_t level) {
        return uint64_t{static_cast<uint32_t>(id)} << 32 | static_cast<uint32_t>(level);
    }

    mutable std::unordered_map<uint64_t, size_t> _places;
    mutable size_t _indexed = 0;
};

}  // namespace Tavro::Gameplay::Halvane
