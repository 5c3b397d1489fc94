// make_sounds DESCRIPTION.json OUTPUT.bank: makes the sounds that a bank describes and packs them with its events.

#include <sndfile.h>

#include <fstream>
#include <iostream>

#include "engine/sound/sound_bank.h"
#include "foundation/files.h"
#include "foundation/json.h"
#include "tools/sounds/synthesis.h"

namespace {

using Tavro::Foundation::Bytes;
using Tavro::Foundation::Json;

/// As FLAC, which keeps loops without a gap.
Bytes Encode(const std::vector<float>& samples, const std::string& path) {
    SF_INFO info{};
    info.samplerate = Synthesis::Rate;
    info.channels = 1;
    info.format = SF_FORMAT_FLAC | SF_FORMAT_PCM_16;
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    if (!file) throw std::runtime_error(sf_strerror(nullptr));
    sf_write_float(file, samples.data(), static_cast<sf_count_t>(samples.size()));
    sf_close(file);
    const auto content = Tavro::Foundation::ReadFile(path);
    std::filesystem::remove(path);
    if (!content) throw std::runtime_error("The encoded sound can't be read back.");
    return Bytes(content->begin(), content->end());
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 3) {
        std::cerr << "usage: make_sounds DESCRIPTION.json OUTPUT.bank\n";
        return 2;
    }
    try {
        const auto text = Tavro::Foundation::ReadFile(arguments[1]);
        if (!text) throw std::runtime_error("The description can't be read.");
        const Json bank = Json::Parse(*text);
        std::map<std::string, Bytes> sounds;
        for (const auto& [name, sound] : bank["sounds"].Members()) {
            try {
                sounds[name] = Encode(Synthesis::Render(sound), std::string(arguments[2]) + ".flac");
            } catch (const std::exception& error) {
                throw std::runtime_error(name + ": " + error.what());
            }
        }
        Json::Object description;
        for (const auto& member : bank.Members()) {
            if (member.first != "sounds") description.push_back(member);
        }
        for (const auto& [path, event] : bank["events"].Members()) {
            for (const auto& clip : event["clips"].Items()) {
                if (!sounds.contains(clip.AsString())) throw std::runtime_error(path + " names a missing sound.");
            }
        }
        const Bytes file = Tavro::Engine::SoundBankContent::Write(Json(description).Dump(), sounds);
        const std::string_view content(reinterpret_cast<const char*>(file.data()), file.size());
        if (!Tavro::Foundation::WriteFile(arguments[2], content))
            throw std::runtime_error("The bank can't be written.");
        return 0;
    } catch (const std::exception& error) {
        std::cerr << arguments[1] << ": " << error.what() << "\n";
        return 1;
    }
}
