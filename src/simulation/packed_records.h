#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "foundation/value.h"
#include "records/battle_records.h"
#include "simulation/command_queues.h"

namespace Tavro::Gameplay::Halvane {

// Replays, recorded opponents and replay lists store records as text: the bytes of a binary record as decimal numbers.

/// Bytes as decimal numbers joined by ", ".
struct BinaryDumper {
    static std::string Pack(std::span<const uint8_t> bytes);
    /// Throws a DecodeError for anything that is no byte.
    static Foundation::Bytes Unpack(std::string_view text);
};

/// The territory of both players at the end of a battle.
struct HVBattleResult {
    int32_t GridP1 = 0;
    int32_t GridP2 = 0;

    TAVRO_FIELDS(GridP1, GridP2)
};

std::string Pack(const HVBattleResult& result);
std::string Pack(const HVDeployCmdQueue& queue);
std::string Pack(const HVEmojiQueue& queue);
std::string Pack(const HVAllPlayerBattleStatusInfoData& status);
/// The observers are left out.
std::string Pack(const HVInitInfoData& info);

/// Reads one of the above, as in Unpack<HVBattleResult>(text). Throws a DecodeError for a text that doesn't hold one.
template <class T>
T Unpack(std::string_view text);
template <>
HVBattleResult Unpack(std::string_view text);
template <>
HVDeployCmdQueue Unpack(std::string_view text);
/// An empty text gives an empty queue.
template <>
HVEmojiQueue Unpack(std::string_view text);
template <>
HVAllPlayerBattleStatusInfoData Unpack(std::string_view text);
template <>
HVInitInfoData Unpack(std::string_view text);

/// The initial record of old replays, which knew neither guilds nor ranks.
HVInitInfoData UnpackOld(std::string_view text);

}  // namespace Tavro::Gameplay::Halvane
