#include "engine/sound/sound_output.h"

#include <AL/al.h>
#include <AL/alc.h>

#include <array>
#include <unordered_map>

#include "foundation/log.h"

namespace Tavro::Engine {

namespace {

class Silent final : public SoundOutput {
public:
    std::unique_ptr<Voice> Start(std::shared_ptr<const SoundClip>, const SoundEvent&) override { return nullptr; }
    void SetListener(const SoundPlacement&) override {}
};

/// The world is left-handed, the device's space right-handed.
std::array<float, 3> ToDevice(const Vec3& vector) { return {vector.x, vector.y, -vector.z}; }

class DeviceOutput final : public SoundOutput {
public:
    explicit DeviceOutput(ALCdevice* device) : _device(device), _context(alcCreateContext(device, nullptr)) {
        alcMakeContextCurrent(_context);
        alDistanceModel(AL_LINEAR_DISTANCE_CLAMPED);
    }
    ~DeviceOutput() override {
        for (const auto& [clip, buffer] : _buffers)
            alDeleteBuffers(1, &buffer.Name);
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(_context);
        alcCloseDevice(_device);
    }

    std::unique_ptr<Voice> Start(std::shared_ptr<const SoundClip> clip, const SoundEvent& event) override {
        ALuint source = 0;
        alGetError();
        alGenSources(1, &source);
        if (alGetError() != AL_NO_ERROR) return nullptr;  // all voices of the device are in use
        alSourcei(source, AL_BUFFER, static_cast<ALint>(BufferOf(clip)));
        alSourcei(source, AL_SOURCE_RELATIVE, !event.Is3D);
        alSourcef(source, AL_REFERENCE_DISTANCE, event.NearestDistance);
        alSourcef(source, AL_MAX_DISTANCE, event.FarthestDistance);
        return std::make_unique<Source>(source);
    }

    void SetListener(const SoundPlacement& placement) override {
        const auto forward = ToDevice(placement.Forward), up = ToDevice(placement.Up);
        const std::array<float, 6> orientation{forward[0], forward[1], forward[2], up[0], up[1], up[2]};
        alListenerfv(AL_POSITION, ToDevice(placement.Position).data());
        alListenerfv(AL_VELOCITY, ToDevice(placement.Velocity).data());
        alListenerfv(AL_ORIENTATION, orientation.data());
    }

private:
    struct Source final : Voice {
        explicit Source(ALuint name) : Name(name) {}
        ~Source() override { alDeleteSources(1, &Name); }
        void SetVolume(float volume) override { alSourcef(Name, AL_GAIN, volume); }
        void SetPitch(float pitch) override { alSourcef(Name, AL_PITCH, pitch); }
        void SetPaused(bool paused) override { paused ? alSourcePause(Name) : alSourcePlay(Name); }
        void SetLooping(bool looping) override { alSourcei(Name, AL_LOOPING, looping); }
        void SetPlacement(const SoundPlacement& placement) override {
            alSourcefv(Name, AL_POSITION, ToDevice(placement.Position).data());
            alSourcefv(Name, AL_VELOCITY, ToDevice(placement.Velocity).data());
        }
        ALuint Name;
    };

    struct Buffer {
        ALuint Name = 0;
        std::weak_ptr<const SoundClip> Clip;
    };

    ALuint BufferOf(const std::shared_ptr<const SoundClip>& clip) {
        Buffer& buffer = _buffers[clip.get()];
        if (buffer.Clip.lock() == clip) return buffer.Name;
        if (buffer.Name) alDeleteBuffers(1, &buffer.Name);  // a clip that went left its place in memory to this one
        alGenBuffers(1, &buffer.Name);
        alBufferData(buffer.Name, clip->Channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, clip->Samples.data(),
                     static_cast<ALsizei>(clip->Samples.size() * sizeof(int16_t)), clip->Rate);
        buffer.Clip = clip;
        return buffer.Name;
    }

    ALCdevice* _device;
    ALCcontext* _context;
    std::unordered_map<const SoundClip*, Buffer> _buffers;
};

}  // namespace

std::unique_ptr<SoundOutput> SoundOutput::Silence() { return std::make_unique<Silent>(); }

std::unique_ptr<SoundOutput> SoundOutput::OpenDevice() {
    if (ALCdevice* device = alcOpenDevice(nullptr)) return std::make_unique<DeviceOutput>(device);
    Foundation::ShareLogger::Instance().Warn("There is no sound device; the game stays silent.");
    return Silence();
}

}  // namespace Tavro::Engine
