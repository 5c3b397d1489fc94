/*
 * Looks up an emoji by its place in the list of its type, and gives none when the list has no such
 * place.
 */
#include "services/chat/emoji_config.h"

#include <utility>

namespace Tavro::Gameplay::Halvane {

void EmojiInfo::Describe(Engine::Type<EmojiInfo>& type) { type.Fields(TAVRO_MEMBERS(EmojiInfo, IconName)); }

void EmojiConfig::Describe(Engine::Type<EmojiConfig>& type) {
    type.Fields(TAVRO_MEMBERS(EmojiConfig, _battleEmojis, _guildEmojis));
}

std::optional<EmojiInfo> EmojiConfig::TryGetEmojiInfo(int32_t index, EmojiType type) const {
    switch (type) {
        case EmojiType::Battle: return GetEmojiInfo(index, _battleEmojis);
        case EmojiType::Guild: return GetEmojiInfo(index, _guildEmojis);
    }
    // Reached only by a value that is none of the enumerators.
    return std::nullopt;
}

std::optional<EmojiInfo> EmojiConfig::GetEmojiInfo(int32_t index, const std::vector<EmojiInfo>& list) {
    // With three entries, places 0 to 2 are found, while -1 and 3 give none.
    if (index < 0 || std::cmp_greater_equal(index, list.size())) return std::nullopt;
    return list[static_cast<size_t>(index)];
}

}  // namespace Tavro::Gameplay::Halvane
