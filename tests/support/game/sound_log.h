/*
 * Stands in for the sound output: it records each started event's path and passes the clip on to a
 * silent output, which supplies the voice. The set belongs to the caller and must outlive the log.
 */
#pragma once

#include <set>
#include <string>

#include "engine/sound/sound_system.h"

namespace Tavro {

/// Notes which events are started, and lets none be heard.
class SoundLog final : public Engine::SoundOutput {
public:
    explicit SoundLog(std::set<std::string>& heard) : _heard(heard) {}

    std::unique_ptr<Voice> Start(std::shared_ptr<const Engine::SoundClip> clip,
                                 const Engine::SoundEvent& event) override {
        // A set, so an event started twice is noted once.
        _heard.insert(event.Path);
        return _silence->Start(std::move(clip), event);
    }
    void SetListener(const Engine::SoundPlacement&) override {}

private:
    std::set<std::string>& _heard;
    std::unique_ptr<SoundOutput> _silence = Silence();
};

}  // namespace Tavro
