/*
 * Reads and writes bank files and decodes the sounds in them with libsndfile. A bank is taken
 * apart by Reader, its JSON becomes events, buses and lines, and its sounds are kept as encoded
 * bytes. SoundDecoder turns such bytes into 16-bit samples piece by piece; DecodeSound collects
 * them all, while PrepareSound does so only for short sounds and otherwise keeps the encoded file.
 * What can't be read ends in a SoundBankError.
 */
#include "engine/sound/sound_bank.h"

#include <sndfile.h>

#include <algorithm>
#include <cstring>

#include "foundation/digest.h"
#include "foundation/json.h"

namespace Tavro::Engine {

using Foundation::Bytes;
using Foundation::Json;

// A bank file: the mark, the description as JSON, then each sound with its name; lengths are 32 bits, little-endian.
namespace {

constexpr std::string_view BankMark = "TAVROBANK1";

// Walks once through a file from front to back. The views it hands out point into the file's
// bytes, so they hold only as long as those do.
class Reader {
public:
    explicit Reader(const Bytes& file) : _file(file) {}
    bool IsAtEnd() const { return _at == _file.size(); }
    std::string_view Take(size_t size) {
        // Compared with what is left, not by adding to the position, so that a huge size can't
        // overflow. The position never passes the end.
        if (size > _file.size() - _at) throw SoundBankError("The bank ends too early.");
        const std::string_view part(reinterpret_cast<const char*>(_file.data()) + _at, size);
        _at += size;
        return part;
    }
    std::string_view TakePart() {
        uint32_t size = 0;
        // The lowest byte comes first: 44, 1, 0, 0 is 44 + 256 = 300. Each byte is widened before
        // it is shifted, and goes through uint8_t so that a negative char doesn't spread its sign.
        for (int i = 0; const char byte : Take(4))
            size |= uint32_t{static_cast<uint8_t>(byte)} << 8 * i++;
        return Take(size);
    }

private:
    const Bytes& _file;
    size_t _at = 0;
};

// The counterpart of TakePart. The length has only 32 bits, so a part must be smaller than 4 GiB.
void AppendPart(Bytes& file, const void* data, size_t size) {
    for (int i = 0; i < 4; ++i)
        file.push_back(static_cast<uint8_t>(size >> 8 * i));
    const auto* bytes = static_cast<const uint8_t*>(data);
    file.insert(file.end(), bytes, bytes + size);
}

float Number(const Json& json, std::string_view name, float otherwise) {
    return static_cast<float>(json[name].AsNumber(otherwise));
}

/// "volume": [0.2, 1] gives the factor at the parameter's 0 and at its 1.
void ReadRange(const Json& range, float& at0, float& at1) {
    // Anything but a pair leaves both factors as they were.
    if (range.Items().size() != 2) return;
    at0 = static_cast<float>(range.Items()[0].AsNumber());
    at1 = static_cast<float>(range.Items()[1].AsNumber());
}

SoundProperty ReadProperty(const Json& json) {
    // Asked before the general number, so that a whole number stays an integer and isn't turned
    // into a float.
    if (json.IsInteger()) return static_cast<int32_t>(json.AsInteger());
    if (json.IsBool()) return json.AsBool();
    if (json.IsNumber()) return static_cast<float>(json.AsNumber());
    return json.AsString();
}

SoundEvent ReadEvent(const std::string& path, const Json& json) {
    SoundEvent event;
    event.Path = path;
    for (const auto& clip : json["clips"].Items())
        event.Clips.push_back(clip.AsString());
    // Looked for first, so that an event without a bus keeps the one it was made with.
    if (json.Find("bus")) event.Bus = json["bus"].AsString();
    // The event's own value is passed as the fallback, here and below, so the defaults stand in
    // SoundEvent alone.
    event.Volume = Number(json, "volume", event.Volume);
    event.Pitch = Number(json, "pitch", event.Pitch);
    event.PitchSpread = Number(json, "pitchSpread", event.PitchSpread);
    event.FadeOut = Number(json, "fadeOut", event.FadeOut);
    event.Voices = static_cast<int>(json["voices"].AsInteger());
    event.BusVoices = static_cast<int>(json["busVoices"].AsInteger());
    event.Spacing = Number(json, "spacing", event.Spacing);
    event.IsLooping = json["loop"].AsBool();
    event.Is3D = json["3d"].AsBool();
    event.HasPlaceholder = json["placeholder"].AsBool();
    event.NearestDistance = Number(json, "nearest", event.NearestDistance);
    event.FarthestDistance = Number(json, "farthest", event.FarthestDistance);
    for (const auto& [name, value] : json["parameters"].Members()) {
        SoundParameter& parameter = event.Parameters[name];
        parameter.Default = Number(value, "default", 0);
        ReadRange(value["volume"], parameter.VolumeAt0, parameter.VolumeAt1);
        ReadRange(value["pitch"], parameter.PitchAt0, parameter.PitchAt1);
    }
    for (const auto& [name, value] : json["properties"].Members())
        event.Properties.emplace_back(name, ReadProperty(value));
    return event;
}

}  // namespace

SoundBankContent SoundBankContent::Read(const Bytes& file) {
    Reader reader(file);
    if (reader.Take(BankMark.size()) != BankMark) throw SoundBankError("This is no sound bank.");
    SoundBankContent bank;
    try {
        const Json json = Json::Parse(reader.TakePart());
        bank.Name = json["name"].AsString();
        for (const auto& [path, event] : json["events"].Members()) {
            bank.Events.push_back(std::make_shared<SoundEvent>(ReadEvent(path, event)));
        }
        for (const auto& bus : json["buses"].Items())
            bank.Buses.push_back(bus.AsString());
        for (const auto& [path, buses] : json["vcas"].Members()) {
            for (const auto& bus : buses.Items())
                bank.Vcas[path].push_back(bus.AsString());
        }
        for (const auto& [key, clip] : json["lines"].Members())
            bank.Lines[key] = clip.AsString();
    } catch (const Foundation::JsonError& error) {
        // Turned into the bank's own error, so that callers need to catch only one kind.
        throw SoundBankError(error.what());
    }
    // Names and sounds follow in pairs up to the exact end; a pair that is cut short throws.
    while (!reader.IsAtEnd()) {
        const std::string name(reader.TakePart());
        const auto sound = Foundation::AsBytes(reader.TakePart());
        // The bytes are copied, so the bank doesn't need the file afterwards. If a name comes
        // twice, the later sound replaces the earlier one.
        bank.Sounds[name].assign(sound.begin(), sound.end());
    }
    return bank;
}

// The description is written as it is, without a check that it is valid JSON. The map sorts the
// sounds by name, so the same content gives the same bytes.
Bytes SoundBankContent::Write(const std::string& description, const std::map<std::string, Bytes>& sounds) {
    Bytes file(BankMark.begin(), BankMark.end());
    AppendPart(file, description.data(), description.size());
    for (const auto& [name, sound] : sounds) {
        AppendPart(file, name.data(), name.size());
        AppendPart(file, sound.data(), sound.size());
    }
    return file;
}

// What the callbacks of libsndfile work on; it gets their address, so this must stay in place
// while the decoder is open. The file is only referred to and must outlive it. Decoder stands last
// so that it is closed first, while the other members still exist.
struct SoundDecoder::Source {
    const Bytes& File;
    sf_count_t At = 0;
    SF_INFO Info{};
    std::unique_ptr<SNDFILE, decltype(&sf_close)> Decoder{nullptr, &sf_close};
};

SoundDecoder::SoundDecoder(const Bytes& file) : _source(new Source{file}) {
    SF_VIRTUAL_IO io{
        .get_filelen = [](void* user) { return static_cast<sf_count_t>(static_cast<Source*>(user)->File.size()); },
        .seek =
            [](sf_count_t offset, int whence, void* user) {
                auto* from = static_cast<Source*>(user);
                const auto size = static_cast<sf_count_t>(from->File.size());
                if (whence == SEEK_CUR) offset += from->At;
                if (whence == SEEK_END) offset += size;
                // Kept within the file, so that the count in the read callback can't become
                // negative.
                return from->At = std::clamp<sf_count_t>(offset, 0, size);
            },
        .read =
            [](void* target, sf_count_t count, void* user) {
                auto* from = static_cast<Source*>(user);
                count = std::min(count, static_cast<sf_count_t>(from->File.size()) - from->At);
                std::memcpy(target, from->File.data() + from->At, static_cast<size_t>(count));
                from->At += count;
                return count;
            },
        .write = nullptr,
        .tell = [](void* user) { return static_cast<Source*>(user)->At; }};
    _source->Decoder.reset(sf_open_virtual(&io, SFM_READ, &_source->Info, _source.get()));
    // Only mono and stereo are taken.
    if (!_source->Decoder || Channels() < 1 || Channels() > 2) throw SoundBankError("A sound can't be decoded.");
}

// Stands here because Source is a complete type only in this file.
SoundDecoder::~SoundDecoder() = default;

int SoundDecoder::Channels() const { return _source->Info.channels; }
int SoundDecoder::Rate() const { return _source->Info.samplerate; }
// Counts the samples of all channels: one second of stereo at 44100 is 88200.
int64_t SoundDecoder::SampleCount() const { return _source->Info.frames * Channels(); }

// The size counts single samples, not frames, so it should be a multiple of the channels. The
// result is 0 at the end.
size_t SoundDecoder::Read(std::span<int16_t> samples) {
    return static_cast<size_t>(
        sf_read_short(_source->Decoder.get(), samples.data(), static_cast<sf_count_t>(samples.size())));
}

void SoundDecoder::Rewind() { sf_seek(_source->Decoder.get(), 0, SEEK_SET); }

SoundClip DecodeSound(const Bytes& file) {
    SoundDecoder decoder(file);
    SoundClip clip{{}, decoder.Channels(), decoder.Rate()};
    // The announced length is only a first guess: the samples are taken as they come.
    constexpr int64_t mostExpected = 1 << 23;
    // The room for one more frame spares a needless doubling: 1000 announced stereo samples get
    // 1002 places, and the second read finds the end with 2 still free. It also keeps the buffer
    // from being empty when nothing is announced.
    clip.Samples.resize(
        static_cast<size_t>(std::clamp<int64_t>(decoder.SampleCount(), 0, mostExpected) + clip.Channels));
    size_t size = 0;
    while (const size_t count = decoder.Read(std::span(clip.Samples).subspan(size))) {
        size += count;
        // A full buffer must grow before the next read, since reading into no room gives 0 and
        // would look like the end.
        if (size == clip.Samples.size()) clip.Samples.resize(2 * size);
    }
    clip.Samples.resize(size);
    return clip;
}

SoundClip PrepareSound(Bytes file) {
    constexpr int64_t longestDecoded = 15;  // seconds
    SoundClip clip;
    {
        // The decoder refers to the file, so it has to be gone before the file is moved below.
        const SoundDecoder decoder(file);
        clip = {{}, decoder.Channels(), decoder.Rate(), {}, decoder.SampleCount()};
    }
    // For stereo at 44100 the limit is 15 * 44100 * 2 = 1,323,000 samples. Longer sounds keep
    // their encoded file and have no decoded samples.
    if (clip.SamplesInFile <= longestDecoded * clip.Rate * clip.Channels) return DecodeSound(file);
    clip.File = std::move(file);
    return clip;
}

}  // namespace Tavro::Engine
