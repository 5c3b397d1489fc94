#pragma once

#include "foundation/files.h"
#include "media/audio/audio_manager.h"
#include "media_test.h"

namespace Tavro {

/// The same with a small bank loaded, whose sounds are half a second long.
class AudibleTest : public MediaTest {
protected:
    AudibleTest() {
        Foundation::Bytes wav;
        const auto add = [&](std::string_view word, std::initializer_list<uint32_t> numbers) {
            wav.insert(wav.end(), word.begin(), word.end());
            for (const uint32_t number : numbers) {
                for (int shift = 0; shift < 32; shift += 8)
                    wav.push_back(static_cast<uint8_t>(number >> shift));
            }
        };
        add("RIFF", {8036});
        add("WAVEfmt ", {16, 0x00010001, 8000, 16000, 0x00100002});
        add("data", {8000});
        wav.resize(wav.size() + 8000);
        Provide("beep.wav", {wav.begin(), wav.end()});
        Engine::SoundSystem::Current().LoadBank(Engine::SoundBankContent::Write(R"({
            "name": "Test", "buses": ["bus:/Music", "bus:/SFX"], "vcas": {"vca:/Music": ["bus:/Music"]}, "lines": {"hello": "a"},
            "events": {
                "event:/Hit": {"clips": ["a"], "bus": "bus:/SFX"},
                "event:/Step": {"clips": ["a"], "parameters": {"Surface": {"volume": [0, 1]}},
                                "properties": {"Surface=0.25": "Stone", "Surface=x": "Broken", "Surface=0.75": "Grass"}},
                "event:/Say": {"placeholder": true},
                "event:/Calm": {"clips": ["a"], "bus": "bus:/Music", "loop": true, "fadeOut": 1},
                "event:/Wild": {"clips": ["a"], "bus": "bus:/Music", "loop": true}
            }})",
                                                                                {{"a", wav}}));
    }

    Framework::AudioManager& Audio = *Framework::AudioManager::Instance();
};

}  // namespace Tavro
