#include "records/chat_markup.h"

#include <optional>

#include "foundation/format.h"

namespace Tavro::Gameplay::Halvane {

using namespace Foundation;

namespace {

constexpr auto None = std::string_view::npos;

struct Tagged {
    std::string_view Opening1, Opening2, Message, Closing2, Closing1;
};

/// Finds what "\[(.*?)\]\[(.*?)\](.*)\[/(.*?)\]\[/(.*?)\]" would, in one pass: players' texts can be long, and a
/// backtracking search would take time or stack without bound.
std::optional<Tagged> FindTags(std::string_view text) {
    const size_t first = text.find('[');
    if (first == None) return {};
    const size_t openingsMeet = text.find("][", first + 1);
    if (openingsMeet == None) return {};
    const size_t openingEnd = text.find(']', openingsMeet + 2);
    const size_t last = text.rfind(']');
    if (openingEnd == None || last < 3) return {};
    const size_t closingsMeet = text.rfind("][/", last - 3);
    if (closingsMeet == None || closingsMeet < openingEnd + 3) return {};
    const size_t closing = text.rfind("[/", closingsMeet - 2);
    if (closing == None || closing <= openingEnd) return {};
    const size_t end = text.find(']', closingsMeet + 3);
    const auto between = [text](size_t from, size_t to) { return text.substr(from, to - from); };
    return Tagged{between(first + 1, openingsMeet), between(openingsMeet + 2, openingEnd),
                  between(openingEnd + 1, closing), between(closing + 2, closingsMeet), between(closingsMeet + 3, end)};
}

}  // namespace

std::string HVMsgData::Pack(const HVMsgData& message) {
    return Format("[{0}][{1}]{2}[/{3}][/{4}]", message.Type, message.SubType, message.Msg, message.SubType,
                  message.Type);
}

HVMsgData HVMsgData::Unpack(std::string_view text) {
    const auto tags = FindTags(text);
    if (tags && tags->Opening1 == tags->Closing1 && tags->Opening2 == tags->Closing2) {
        const auto type = ParseEnum<HVMsgType>(tags->Opening1);
        const auto subType = ParseEnum<HVMsgSubType>(tags->Opening2);
        if (type && subType) return {*type, *subType, std::string(tags->Message)};
    }
    return {.Msg = std::string(text)};
}

}  // namespace Tavro::Gameplay::Halvane
