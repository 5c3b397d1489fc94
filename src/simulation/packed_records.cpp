/*
 * Turns battle records into text and back: a record becomes bytes, and the bytes become numbers
 * with a comma and a blank between them. Pack() goes through PackRecord(), PackedCodec and
 * BinaryDumper, and Unpack() takes the same way backwards. PackedCodec adds no field names and no
 * version, so both sides must list the same fields in the same order, and changing such a list
 * makes older texts unreadable. Where the packed layout needs a shape of its own, a small struct
 * here gives it.
 */
#include "simulation/packed_records.h"

#include <optional>
#include <type_traits>

#include "foundation/collection_extension.h"
#include "foundation/format.h"
#include "foundation/text.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Foundation::Format;
using Payload::BinaryReader;
using Payload::BinaryWriter;
using Payload::DecodeError;
using Payload::Record;

constexpr std::string_view Separator = ", ";

/// Packed records hold the fields of the wire records in the same order, but say nothing of what is absent: a nested
/// record is always there, and an array is its count and its items.
struct PackedCodec {
    template <class T>
    static void Write(BinaryWriter& writer, const T& value) {
        // Records are walked field by field down to plain values. The comma fold runs from left to
        // right, so the field list alone fixes the byte order.
        if constexpr (Record<T>) {
            value.WithFields([&](const auto&... fields) { (Write(writer, fields), ...); });
        } else {
            writer.Write(value);
        }
    }
    // An absent record is written as a default one, so after reading it back the two can no longer
    // be told apart.
    template <class R>
    static void Write(BinaryWriter& writer, const std::optional<R>& record) {
        Write(writer, record ? *record : R{});
    }
    template <class T>
    static void Write(BinaryWriter& writer, const WireArray<T>& array) {
        writer.Write(static_cast<int32_t>(array.size()));
        for (const auto& item : array)
            Write(writer, item);
    }

    template <class T>
    static void Read(BinaryReader& reader, T& value) {
        if constexpr (Record<T>) {
            value.WithFields([&](auto&... fields) { (Read(reader, fields), ...); });
        } else {
            reader.Read(value);
        }
    }
    template <class R>
    static void Read(BinaryReader& reader, std::optional<R>& record) {
        Read(reader, record.emplace());
    }
    template <class T>
    static void Read(BinaryReader& reader, WireArray<T>& array) {
        // A count of 0 or less gives an empty array.
        int32_t count = 0;
        reader.Read(count);
        array = WireArray<T>::Empty();
        for (int32_t i = 0; i < count; ++i)  // the list grows only with data that is really there
            Read(reader, array.emplace_back());
    }
};

struct PackedEmojiTick {
    int32_t Tick = 0;
    WireArray<HVEmojiInfoData> Emojis;
    TAVRO_FIELDS(Tick, Emojis)
};
struct PackedEmojiQueue {
    WireArray<PackedEmojiTick> Ticks;
    TAVRO_FIELDS(Ticks)
};

// Holds just two of the fields of HVInitInfoData; the last array is not packed, and Unpack()
// returns it empty.
struct PackedInitInfo {
    int64_t BattlefieldUid = 0;
    WireArray<HVPlayerInfoData> Fighters;
    TAVRO_FIELDS(BattlefieldUid, Fighters)
};

// The older layout of a fighter, without the last two fields that UnpackOld() fills in. Its field
// order must stay as it is, or old texts no longer read.
struct OldFighter {
    std::string PlayerName;
    int64_t PlayerId = 0;
    uint8_t CampId = 0;
    TAVRO_FIELDS(PlayerName, PlayerId, CampId)
};
struct OldInitInfo {
    int64_t BattlefieldUid = 0;
    WireArray<OldFighter> Fighters;
    TAVRO_FIELDS(BattlefieldUid, Fighters)
};

template <Record R>
std::string PackRecord(const R& record) {
    BinaryWriter writer;
    PackedCodec::Write(writer, record);
    return BinaryDumper::Pack(writer.Take());
}

template <Record R>
R UnpackRecord(std::string_view text) {
    const Foundation::Bytes bytes = BinaryDumper::Unpack(text);
    BinaryReader reader(bytes);
    R record;
    PackedCodec::Read(reader, record);
    return record;
}

}  // namespace

std::string BinaryDumper::Pack(std::span<const uint8_t> bytes) { return Foundation::Dump(bytes, Separator); }

Foundation::Bytes BinaryDumper::Unpack(std::string_view text) {
    Foundation::Bytes bytes;
    while (!text.empty()) {
        const size_t end = text.find(Separator);
        const std::string_view piece = text.substr(0, end);
        // The check for npos is needed: npos + 2 wraps round to 1, so "123" would be read as 123,
        // 23 and 3.
        text = end == std::string_view::npos ? std::string_view{} : text.substr(end + Separator.size());
        // Empty pieces are passed over, so a separator at the end does no harm and "7, , 9" gives
        // the bytes 7 and 9.
        if (piece.empty()) continue;
        int32_t number = 0;
        // The range is checked before the cast, which would quietly turn 256 into 0.
        if (!Foundation::ParseNumber(Foundation::Trim(piece), number) || number < 0 || number > 255) {
            throw DecodeError(Format("A packed record holds \"{0}\" where a byte should stand.", piece));
        }
        bytes.push_back(static_cast<uint8_t>(number));
    }
    return bytes;
}

std::string Pack(const HVBattleResult& result) { return PackRecord(result); }
std::string Pack(const HVAllPlayerBattleStatusInfoData& status) { return PackRecord(status); }
std::string Pack(const HVInitInfoData& info) { return PackRecord(PackedInitInfo{info.BattlefieldUid, info.Fighters}); }

std::string Pack(const HVDeployCmdQueue& queue) {
    HVDeployCmdQueueInfoData packed;
    // Commands stay grouped under their tick. Unpack() adds them back one by one, so a tick
    // without commands does not return.
    for (const auto& [tick, commands] : queue)
        packed.TickInfoDataList.push_back({tick, commands});
    return PackRecord(packed);
}

std::string Pack(const HVEmojiQueue& queue) {
    PackedEmojiQueue packed;
    for (const auto& [tick, emojis] : queue)
        packed.Ticks.push_back({tick, emojis});
    return PackRecord(packed);
}

template <>
HVBattleResult Unpack(std::string_view text) {
    return UnpackRecord<HVBattleResult>(text);
}

template <>
HVAllPlayerBattleStatusInfoData Unpack(std::string_view text) {
    return UnpackRecord<HVAllPlayerBattleStatusInfoData>(text);
}

template <>
HVDeployCmdQueue Unpack(std::string_view text) {
    HVDeployCmdQueue queue;
    // The loop keeps the whole unpacked record alive because it names a member of it directly. As
    // nothing else uses that record, its commands can be moved out.
    for (auto& [tick, commands] : UnpackRecord<HVDeployCmdQueueInfoData>(text).TickInfoDataList) {
        for (auto& command : commands)
            queue.Add(tick, std::move(command));
    }
    return queue;
}

template <>
HVEmojiQueue Unpack(std::string_view text) {
    HVEmojiQueue queue;
    // An empty text means no emojis; without this the reader would look for an array count in no
    // bytes at all.
    if (text.empty()) return queue;
    for (const auto& [tick, emojis] : UnpackRecord<PackedEmojiQueue>(text).Ticks) {
        for (const auto& emoji : emojis)
            queue.Add(tick, emoji);
    }
    return queue;
}

template <>
HVInitInfoData Unpack(std::string_view text) {
    const auto packed = UnpackRecord<PackedInitInfo>(text);
    return {packed.BattlefieldUid, packed.Fighters, WireArray<HVPlayerInfoData>::Empty()};
}

// Has a name of its own because the text does not tell which layout it has: the caller must know
// that it is an old one.
HVInitInfoData UnpackOld(std::string_view text) {
    const auto packed = UnpackRecord<OldInitInfo>(text);
    HVInitInfoData info{packed.BattlefieldUid, WireArray<HVPlayerInfoData>::Empty(),
                        WireArray<HVPlayerInfoData>::Empty()};
    // The old layout lacks the last two fields, so each fighter gets the same fixed text and 0 for
    // them.
    for (const auto& fighter : packed.Fighters)
        info.Fighters.push_back({fighter.PlayerName, fighter.PlayerId, fighter.CampId, "ThisIsOldReplay", 0});
    return info;
}

}  // namespace Tavro::Gameplay::Halvane
