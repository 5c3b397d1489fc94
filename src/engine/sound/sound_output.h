#pragma once

#include <memory>

#include "engine/core/math.h"
#include "engine/sound/sound_bank.h"

namespace Tavro::Engine {

/// Where a sound or a listener is, which way it looks and how it moves.
struct SoundPlacement {
    Vec3 Position{0};
    Vec3 Velocity{0};
    Vec3 Forward{0, 0, 1};
    Vec3 Up{0, 1, 0};
};

/// What plays the voices. The sound system decides when each starts and ends; an output only makes it heard.
class SoundOutput {
public:
    virtual ~SoundOutput() = default;

    struct Voice {
        virtual ~Voice() = default;  // stops it
        virtual void SetVolume(float volume) = 0;
        virtual void SetPitch(float pitch) = 0;
        virtual void SetPaused(bool paused) = 0;
        virtual void SetLooping(bool looping) = 0;
        /// Relative to nothing for flat sounds.
        virtual void SetPlacement(const SoundPlacement& placement) = 0;
    };
    /// It is paused until it has its volume and place. Null when no more voices can be heard.
    virtual std::unique_ptr<Voice> Start(std::shared_ptr<const SoundClip> clip, const SoundEvent& event) = 0;
    virtual void SetListener(const SoundPlacement& placement) = 0;

    /// The machine's sound device, or silence when there is none.
    static std::unique_ptr<SoundOutput> OpenDevice();
    static std::unique_ptr<SoundOutput> Silence();
};

}  // namespace Tavro::Engine
