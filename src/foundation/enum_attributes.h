#pragma once

#include <span>
#include <string>
#include <string_view>

#include "foundation/enum_names.h"

namespace Tavro::Foundation {

/// What people read in place of an enumerator's name. An enumeration lists its own in a function beside it:
///     constexpr auto EnumDescriptions(Weather) { return std::array{EnumDescription{Weather::Fog, "Thick fog"}}; }
template <class E>
struct EnumDescription {
    E Value;
    const char* Text;
};

namespace EnumExt {

/// The value's description, or its name when it has none.
template <NamedEnum E>
std::string GetDescription(E value) {
    if constexpr (requires { EnumDescriptions(value); }) {
        for (const auto& description : EnumDescriptions(value)) {
            if (description.Value == value) return description.Text;
        }
    }
    return EnumName(value);
}

}  // namespace EnumExt

/// Tells an inspector to show a field's enumerators by their descriptions.
struct EnumDescriptionAttribute {};

/// Tells an inspector that a field is a set of an enumeration's bits.
class BitMaskAttribute {
public:
    /// `BitMaskAttribute(EnumEntries<Weather>())`
    explicit BitMaskAttribute(std::span<const EnumEntry> type, bool showAllItems = true)
        : _type(type), _showAllItems(showAllItems) {}

    std::span<const EnumEntry> EnumType() const { return _type; }
    bool ShowAllItems() const { return _showAllItems; }

private:
    std::span<const EnumEntry> _type;
    bool _showAllItems;
};

}  // namespace Tavro::Foundation
