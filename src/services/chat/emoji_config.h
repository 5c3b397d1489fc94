#pragma once

#include <optional>
#include <string>
#include <vector>

#include "framework/config.h"

namespace Tavro::Gameplay::Halvane {

TAVRO_ENUM(EmojiType, int32_t, Battle = 0, Guild = 1)

struct EmojiInfo {
    std::string IconName;  ///< of an emotion icon

    static void Describe(Engine::Type<EmojiInfo>& type);
};

/// The emojis of battles and the stickers of the guild's board. What travels is their place in these lists.
class EmojiConfig : public Framework::Config<EmojiConfig> {
public:
    static constexpr std::string_view Folder = "HV";

    /// None for a place that the list doesn't have.
    std::optional<EmojiInfo> TryGetEmojiInfo(int32_t index, EmojiType type) const;
    static std::optional<EmojiInfo> GetEmojiInfo(int32_t index, const std::vector<EmojiInfo>& list);

    static void Describe(Engine::Type<EmojiConfig>& type);

private:
    std::vector<EmojiInfo> _battleEmojis, _guildEmojis;
};

}  // namespace Tavro::Gameplay::Halvane
