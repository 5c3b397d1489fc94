/*
 * Encodes and decodes the values that need more than a plain copy of a number: texts, GUIDs, times
 * and array counts. The writer appends to one buffer and the reader takes bytes off the front of
 * its span, so values have to be read in the order in which they were written. Bytes taken before
 * a DecodeError stay consumed.
 */
#include "records/binary_stream.h"

#include <algorithm>
#include <bit>

#include "foundation/text.h"

namespace Tavro::Gameplay::Payload {

using namespace Foundation;

static_assert(std::endian::native == std::endian::little, "Numbers are copied as they lie in memory.");

void BinaryWriter::Write(std::string_view text) {
    auto length = static_cast<uint32_t>(text.size());
    // The low seven bits go first, and a set high bit says that more follow: a length of 300
    // becomes 0xAC 0x02.
    for (; length >= 0x80; length >>= 7)
        _bytes.push_back(static_cast<uint8_t>(length | 0x80));
    _bytes.push_back(static_cast<uint8_t>(length));
    _bytes.insert(_bytes.end(), text.begin(), text.end());
}

void BinaryWriter::Write(const Guid& guid) {
    Write(static_cast<int32_t>(guid.Bytes.size()));
    _bytes.insert(_bytes.end(), guid.Bytes.begin(), guid.Bytes.end());
}

void BinaryReader::Read(std::string& text) {
    uint64_t length = 0;
    for (int shift = 0;; shift += 7) {
        if (shift == 35) throw DecodeError("The length of a text has more than five bytes.");
        const uint8_t part = Take(1)[0];
        length |= static_cast<uint64_t>(part & 0x7F) << shift;
        if (part < 0x80) break;
    }
    const auto bytes = Take(length);
    text.assign(bytes.begin(), bytes.end());
    const bool isAscii = std::all_of(bytes.begin(), bytes.end(), [](uint8_t byte) { return byte < 0x80; });
    // Pure ASCII is kept as copied; other text goes through code points and back, which replaces
    // broken sequences.
    if (!isAscii) text = ToUtf8(ToCodePoints(text));
}

void BinaryReader::Read(DateTime& time) {
    int64_t ticks = 0;
    Read(ticks);
    if (ticks < 0 || ticks > DateTime::MaxTicks) throw DecodeError("A time lies outside the years 1 to 9999.");
    time = DateTime(ticks);
}

void BinaryReader::Read(Guid& guid) {
    int32_t length = 0;
    Read(length);
    if (length != static_cast<int32_t>(guid.Bytes.size())) throw DecodeError("A GUID does not have 16 bytes.");
    std::ranges::copy(Take(guid.Bytes.size()), guid.Bytes.begin());
}

size_t BinaryReader::ReadCount() {
    int32_t count = 0;
    Read(count);
    // With 10 bytes left a count of 11 is refused, which presumes that an element takes at least
    // one byte.
    if (count < 0 || static_cast<size_t>(count) > Remaining()) throw DecodeError("An array can't have that count.");
    return static_cast<size_t>(count);
}

DateTime TimeFromBinary(int64_t binary) {
    try {
        return DateTime::FromBinary(binary);
    } catch (const std::out_of_range&) {
        // Translated so that callers meet the same exception as for other broken data.
        throw DecodeError("A time lies outside the years 1 to 9999.");
    }
}

}  // namespace Tavro::Gameplay::Payload
