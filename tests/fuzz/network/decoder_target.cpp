/*
 * Feeds damaged copies of sound encoded values to their decoders. The constructor gathers the
 * samples: the shared records, and one dictionary with many kinds of value. Round damages every
 * sample once and accepts two outcomes, a normal return or a DecodeError; another exception leaves
 * Round and ends the run. An AllocationWatch around each decoding catches a length that lies and
 * makes the decoder reserve far more than the input could fill.
 */
#include "fuzz/network/decoder_target.h"

#include "foundation/format.h"
#include "fuzz/network/allocation_watch.h"
#include "net/realtime/payload_packing_system.h"
#include "net/realtime/serialize_helper.h"
#include "net/realtime/value_codec.h"
#include "records/mail_records.h"
#include "support/net/record_samples.h"

namespace Tavro::Fuzz {

using namespace Foundation;
using namespace Gameplay::Payload;

namespace {

/// An item of an array may take a byte on the wire, and a small object in memory.
constexpr size_t MemoryForByte = 64, MemoryForNothing = 4096;

Params EveryKindOfValue() {
    return {{0, nullptr},
            {1, true},
            {2, uint8_t{2}},
            {3, int16_t{3}},
            {4, int32_t{4}},
            {5, int64_t{5}},
            {6, 6.5f},
            {7, "seven"},
            {8, Bytes{8, 8}},
            {9, std::vector<bool>{true, false}},
            {10, std::vector<int16_t>{10}},
            {11, std::vector<int32_t>{11, 11}},
            {12, std::vector<int64_t>{12}},
            {13, std::vector<std::string>{"a", "b"}},
            {14, Params{{0, Params{{0, "deep"}}}}},
            {15, DateTime(2020, 2, 29)},
            {16, std::vector<Gameplay::Mail::MailInfoData>(2)}};
}

}  // namespace

DecoderTarget::DecoderTarget() {
    for (auto& sample : Gameplay::SampleRecords())
        _samples.push_back({std::move(sample.Encoded), std::move(sample.Recode)});

    using namespace Gameplay::Mail::CustomSerializer;
    Gameplay::Common::PayloadPackingSystem::TransitionToNewSystem();
    // Entry 16 of the dictionary holds mail records, so their handler is registered before
    // WriteParams meets them.
    Framework::SerializeHelper::RegisterCustomTypeHandler(MailInfoDataCode, &MailInfoDataSerializer,
                                                          &MailInfoDataDeserializer);
    BinaryWriter writer;
    if (!Framework::WriteParams(writer, EveryKindOfValue())) throw Failure("A value can't travel.");
    // The value read is thrown away, since only the reading is on trial.
    _samples.push_back({writer.Take(), [](std::span<const uint8_t> bytes) {
                            BinaryReader reader(bytes);
                            Framework::ReadParams(reader);
                        }});
}

void DecoderTarget::Round(Mutator& mutator) {
    for (const Sample& sample : _samples) {
        const Bytes damaged = mutator.Mutate(sample.Encoded);
        // Starts after the damaged copy is made, so that copy doesn't count as the decoder's
        // memory.
        const AllocationWatch watch;
        try {
            sample.Decode(damaged);
            ++_read;
        } catch (const DecodeError&) {
            ++_refused;
        }
        // The limit grows with the damaged size, not the original one: 100 bytes may take 100 * 64
        // + 4096 = 10496 bytes, and an empty input 4096. Refused input is held to it too.
        if (watch.Peak() > damaged.size() * MemoryForByte + MemoryForNothing)
            throw Failure(Format("{0} bytes took {1} bytes of memory.", damaged.size(), watch.Peak()));
    }
}

std::string DecoderTarget::Summary() const {
    return Format("Decoders read {0} damaged values and refused {1}.", _read, _refused);
}

}  // namespace Tavro::Fuzz
