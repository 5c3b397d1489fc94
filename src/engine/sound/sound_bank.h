#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "foundation/value.h"

namespace Tavro::Engine {

/// Decoded samples, interleaved. Of a long sound there is the file instead, to be decoded while it plays.
struct SoundClip {
    std::vector<int16_t> Samples;
    int Channels = 1;
    int Rate = 44100;
    Foundation::Bytes File{};
    int64_t SamplesInFile = 0;
    double Seconds() const {
        return static_cast<double>(File.empty() ? static_cast<int64_t>(Samples.size()) : SamplesInFile) / Channels /
               Rate;
    }
};

/// How a parameter of an event moves its volume and pitch, from the parameter's value 0 to 1.
struct SoundParameter {
    float Default = 0;
    float VolumeAt0 = 1, VolumeAt1 = 1;
    float PitchAt0 = 1, PitchAt1 = 1;
};

/// Whatever else an author says of an event.
using SoundProperty = std::variant<int32_t, bool, float, std::string>;

/// An event as its author wrote it.
struct SoundEvent {
    std::string Path;                // "event:/UI/Click"
    std::vector<std::string> Clips;  // one of them plays each time
    std::string Bus = "bus:/";
    float Volume = 1;
    float Pitch = 1;
    float PitchSpread = 0;  // each start varies by up to this share
    float FadeOut = 0;      // seconds after a stop that allows it
    int Voices = 0;         // a start beyond so many that are heard stays silent; 0 for no limit
    int BusVoices = 0;      // the same of all events on its bus
    float Spacing = 0;      // and so does one that follows the last by fewer seconds
    bool IsLooping = false;
    bool Is3D = false;
    bool HasPlaceholder = false;  // the clip is a recorded line, chosen by key when it starts
    float NearestDistance = 1;    // full volume up to here
    float FarthestDistance = 60;  // silent from here
    std::map<std::string, SoundParameter> Parameters;
    std::vector<std::pair<std::string, SoundProperty>> Properties;
};

/// The content of a bank file: events, buses, groups of buses that share a volume (VCAs), recorded lines by key, and
/// the encoded sounds.
struct SoundBankContent {
    std::string Name;
    std::vector<std::shared_ptr<const SoundEvent>> Events;
    std::vector<std::string> Buses;
    std::map<std::string, std::vector<std::string>> Vcas;
    std::map<std::string, std::string> Lines;  // key to clip
    std::map<std::string, Foundation::Bytes> Sounds;

    /// Throws SoundBankError for anything but a whole bank.
    static SoundBankContent Read(const Foundation::Bytes& file);
    /// A bank file made of its description (JSON) and the encoded sounds that it names.
    static Foundation::Bytes Write(const std::string& description,
                                   const std::map<std::string, Foundation::Bytes>& sounds);
};

class SoundBankError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// Decodes any common sound file piece by piece.
class SoundDecoder {
public:
    /// The file has to outlast it. Throws SoundBankError.
    explicit SoundDecoder(const Foundation::Bytes& file);
    ~SoundDecoder();

    int Channels() const;
    int Rate() const;
    /// What the file announces, which may be wrong.
    int64_t SampleCount() const;
    /// Puts the next samples there and returns their number, which falls short only at the end.
    size_t Read(std::span<int16_t> samples);
    void Rewind();

private:
    struct Source;
    std::unique_ptr<Source> _source;
};

/// The whole sound; throws SoundBankError.
SoundClip DecodeSound(const Foundation::Bytes& file);
/// The same, but music and other long sounds stay encoded.
SoundClip PrepareSound(Foundation::Bytes file);

}  // namespace Tavro::Engine
