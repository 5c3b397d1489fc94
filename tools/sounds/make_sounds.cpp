// make_sounds FOLDER BANK OUTPUT: makes the sounds that FOLDER/banks/BANK.json describes and packs them with its
// events.

#include <sndfile.h>

#include <iostream>

#include "engine/sound/sound_bank.h"
#include "foundation/files.h"
#include "tools/sounds/song.h"

namespace Sounds {

namespace {

namespace fs = std::filesystem;
using Tavro::Foundation::Bytes;

Json ReadJson(const fs::path& file) {
    const auto text = Tavro::Foundation::ReadFile(file);
    if (!text) throw std::runtime_error(file.string() + " can't be read.");
    return Json::Parse(*text);
}

// A song may build on another, which may build on a third. Its own members replace inherited ones
// whole, so a song with "sections" of its own keeps none of the other's.
Json ReadSong(const fs::path& folder, const std::string& name) {
    const Json song = ReadJson(folder / "music" / (name + ".json"));
    return song.Find("like") ? Overlaid(ReadSong(folder, song["like"].AsString()), song) : song;
}

// The order matters: the room comes first, as its echo belongs to the tail that WrapAround folds
// back or Trim shortens, and Normalise comes last, as the steps before it change the loudness.
// Songs have two channels, strokes one.
Channels Render(const Json& event, const fs::path& folder, const Json& instruments) {
    const bool isMusic = event.Find("song");
    Performance take =
        isMusic ? PlaySong(ReadSong(folder, event["song"].AsString()), instruments)
                : Performance{{PlayStrokes(event["strokes"], instruments)}, SamplesIn(event["seconds"].AsNumber(1))};
    // Has to come before the steps below, which count on samples being there.
    if (take.Sound[0].empty()) throw std::runtime_error("An event needs a song or strokes.");
    AddRoom(take.Sound, event["room"].AsNumber(), isMusic ? 1.5 : 0.5);
    event["loop"].AsBool() ? WrapAround(take.Sound, take.Length) : Trim(take.Sound);
    Normalise(take.Sound, event["loudness"].AsNumber(-24), event["ceiling"].AsNumber(-3), isMusic);
    // A member of a local isn't moved by itself; without std::move all samples would be copied.
    return std::move(take.Sound);
}

/// As FLAC, which keeps loops without a gap.
Bytes Encode(const Channels& sound, const fs::path& scratchFile) {
    SF_INFO info{
        .samplerate = Rate, .channels = static_cast<int>(sound.size()), .format = SF_FORMAT_FLAC | SF_FORMAT_PCM_16};
    SNDFILE* file = sf_open(scratchFile.c_str(), SFM_WRITE, &info);
    if (!file) throw std::runtime_error(sf_strerror(nullptr));
    const Samples samples = Interleaved(sound);
    // Counts single samples, not frames, so the size of the interleaved buffer is right for stereo
    // too.
    sf_write_float(file, samples.data(), std::ssize(samples));
    // Closing finishes the file, so it must come before reading it back.
    sf_close(file);
    const auto content = Tavro::Foundation::ReadFile(scratchFile);
    fs::remove(scratchFile);
    if (!content) throw std::runtime_error("The encoded sound can't be read back.");
    return Bytes(content->begin(), content->end());
}

void MakeBank(const fs::path& folder, const std::string& name, const std::string& output) {
    const Json bank = ReadJson(folder / "banks" / (name + ".json"));
    const Json instruments = ReadJson(folder / "instruments.json");
    Json events = Json::Object();
    std::map<std::string, Bytes> sounds;
    for (const Json& group : bank["groups"].Items()) {
        for (const auto& [path, own] : group["events"].Members()) {
            // A group's members are defaults for its events: a "loudness" of the group holds for
            // each event that doesn't set its own.
            Json event = Overlaid(Without(group, {"events"}), own);
            try {
                // The scratch file lies beside the output and is used again for the next event, so
                // two runs must not share an output at the same time.
                sounds[path] = Encode(Render(event, folder, instruments), output + ".flac");
            } catch (const std::exception& error) {
                throw std::runtime_error(path + ": " + error.what());
            }
            // The clip has the same name as the event, which is also its key in `sounds`.
            event.Set("clips", Json::Array{path});
            // Leaves out what only the making of the sound needs; the rest, such as "loop", goes
            // into the bank's description.
            events.Set(path, Without(event, {"song", "strokes", "seconds", "room", "loudness", "ceiling"}));
        }
    }
    const Json description = Overlaid(Without(bank, {"groups"}), Json::Object{{"name", name}, {"events", events}});
    const Bytes file = Tavro::Engine::SoundBankContent::Write(description.Dump(), sounds);
    if (!Tavro::Foundation::WriteFile(output, {reinterpret_cast<const char*>(file.data()), file.size()}))
        throw std::runtime_error("The bank can't be written.");
}

}  // namespace

}  // namespace Sounds

// Returns 2 for a wrong call, 1 when making the bank fails and 0 when it is written.
int main(int count, char** arguments) {
    if (count != 4) {
        std::cerr << "usage: make_sounds FOLDER BANK OUTPUT\n";
        return 2;
    }
    try {
        Sounds::MakeBank(arguments[1], arguments[2], arguments[3]);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << arguments[2] << ": " << error.what() << "\n";
        return 1;
    }
}
