/*
 * Turns parameter dictionaries into text for logs. Each value is visited by its kind: plain ones
 * become their text, arrays a type and a length, and nested dictionaries go through Dump again
 * with the same separators.
 */
#include "foundation/collection_extension.h"

#include "foundation/type_name.h"

namespace Tavro::Foundation {

namespace {

struct ValueText {
    std::string_view KeyValueSeparator, ItemSeparator;

    // A null leaves only the key and its separator, such as 3: with nothing behind it.
    std::string operator()(std::monostate) const { return {}; }
    std::string operator()(const std::any& value) const {
        // Among these objects only a date-time shows its value; others show their type's name.
        const auto* time = std::any_cast<DateTime>(&value);
        return time ? TextOf(*time) : DottedName(value.type());
    }
    std::string operator()(const Params& nested) const {
        // If entry 1 holds a dictionary with 5 under key 2, it reads 1:{2:5}.
        return "{" + Dump(nested, KeyValueSeparator, ItemSeparator) + "}";
    }
    std::string operator()(const Bytes& bytes) const { return Format("Bytes[{0}]", bytes.size()); }
    template <class T>
    std::string operator()(const std::vector<T>& items) const {
        return Format("{0}[{1}]", TypeName<T>(), items.size());
    }
    template <class T>
    std::string operator()(const T& value) const {
        return TextOf(value);
    }
};

}  // namespace

std::string CollectionExtension::Dump(const Params& collection, std::string_view keyValueSeparator,
                                      std::string_view itemSeparator) {
    std::string text;
    for (const auto& [key, value] : collection) {
        if (!text.empty()) text += itemSeparator;
        text += TextOf(key);
        text += keyValueSeparator;
        text += std::visit(ValueText{keyValueSeparator, itemSeparator}, value.AsPlain());
    }
    return text;
}

}  // namespace Tavro::Foundation
