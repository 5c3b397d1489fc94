/*
 * Plays clips through OpenAL, or gives out no voices at all when no sound device can be opened. A
 * clip with decoded samples becomes one device buffer that its sources share, while a clip that is
 * still a file gets a source whose queue a decoding thread keeps filled. Each voice owns its
 * source and deletes it on destruction. Voices begin paused, so that the caller can set volume,
 * pitch and place before anything is heard. They have to be gone before the output, which destroys
 * the context they live in.
 */
#include "engine/sound/sound_output.h"

#include <AL/al.h>
#include <AL/alc.h>

#include <array>
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>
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

// Clips must have one or two channels. OpenAL places only mono buffers in space, so a stereo clip
// keeps its full volume at any distance, even for a 3D event.
ALenum FormatOf(const SoundClip& clip) { return clip.Channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16; }

class DeviceOutput final : public SoundOutput {
public:
    explicit DeviceOutput(ALCdevice* device) : _device(device), _context(alcCreateContext(device, nullptr)) {
        alcMakeContextCurrent(_context);
        // Gain falls in a straight line between the two distances of an event: with 1 and 60, a
        // sound 30.5 away is heard at half its gain.
        alDistanceModel(AL_LINEAR_DISTANCE_CLAMPED);
    }
    // Buffers can only be deleted while their context is current, and a device only closes once
    // its contexts are destroyed, hence this order.
    ~DeviceOutput() override {
        for (const auto& [clip, buffer] : _buffers)
            alDeleteBuffers(1, &buffer.Name);
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(_context);
        alcCloseDevice(_device);
    }

    std::unique_ptr<Voice> Start(std::shared_ptr<const SoundClip> clip, const SoundEvent& event) override {
        ALuint source = 0;
        // Clears any older error, which would otherwise be mistaken below for a failure to make
        // the source.
        alGetError();
        alGenSources(1, &source);
        if (alGetError() != AL_NO_ERROR) return nullptr;  // all voices of the device are in use
        // A flat sound is placed relative to the listener, so position zero keeps it at the ear
        // wherever the listener goes.
        alSourcei(source, AL_SOURCE_RELATIVE, !event.Is3D);
        alSourcef(source, AL_REFERENCE_DISTANCE, event.NearestDistance);
        alSourcef(source, AL_MAX_DISTANCE, event.FarthestDistance);
        if (!clip->File.empty()) return std::make_unique<Stream>(source, std::move(clip));
        alSourcei(source, AL_BUFFER, static_cast<ALint>(BufferOf(clip)));
        return std::make_unique<Source>(source);
    }

    void SetListener(const SoundPlacement& placement) override {
        // Flipping z turns the default forward (0, 0, 1) into (0, 0, -1), which is where an OpenAL
        // listener looks by default.
        const auto forward = ToDevice(placement.Forward), up = ToDevice(placement.Up);
        const std::array<float, 6> orientation{forward[0], forward[1], forward[2], up[0], up[1], up[2]};
        alListenerfv(AL_POSITION, ToDevice(placement.Position).data());
        alListenerfv(AL_VELOCITY, ToDevice(placement.Velocity).data());
        alListenerfv(AL_ORIENTATION, orientation.data());
    }

private:
    struct Source : Voice {
        explicit Source(ALuint name) : Name(name) {}
        ~Source() override { alDeleteSources(1, &Name); }
        void SetVolume(float volume) override { alSourcef(Name, AL_GAIN, volume); }
        void SetPitch(float pitch) override { alSourcef(Name, AL_PITCH, pitch); }
        // Playing a source that already plays starts it again from the beginning, so callers
        // should pass false only to a voice that is paused.
        void SetPaused(bool paused) override { paused ? alSourcePause(Name) : alSourcePlay(Name); }
        void SetLooping(bool looping) override { alSourcei(Name, AL_LOOPING, looping); }
        void SetPlacement(const SoundPlacement& placement) override {
            alSourcefv(Name, AL_POSITION, ToDevice(placement.Position).data());
            alSourcefv(Name, AL_VELOCITY, ToDevice(placement.Velocity).data());
        }
        ALuint Name;
    };

    /// Decodes a long clip on a thread of its own, a second ahead of what is heard.
    class Stream final : public Source {
    public:
        Stream(ALuint name, std::shared_ptr<const SoundClip> clip)
            : Source(name), _clip(std::move(clip)), _decoder(_clip->File) {
            // The buffers must exist before the thread starts, because from then until it is
            // joined the thread alone uses _free, _piece and _decoder.
            alGenBuffers(static_cast<ALsizei>(_free.size()), _free.data());
            _decoding = std::jthread([this](const std::stop_token& stop) {
                std::unique_lock lock(_access);
                while (!stop.stop_requested()) {
                    lock.unlock();
                    StayAhead();
                    lock.lock();
                    // Sleeps 50 ms with the lock released, or less if a stop is requested. The
                    // lock is also dropped around StayAhead, which takes it itself.
                    _stopping.wait_for(lock, stop, std::chrono::milliseconds(50), [] { return false; });
                }
            });
        }
        ~Stream() override {
            // Assigning an empty thread requests a stop and joins. After that, stopping the source
            // marks its whole queue as processed, so all buffers come back and can be deleted.
            _decoding = {};
            alSourceStop(Name);
            TakeBackPlayed();
            alDeleteBuffers(static_cast<ALsizei>(_free.size()), _free.data());
        }
        void SetPaused(bool paused) override {
            const std::lock_guard lock(_access);
            _isPaused = paused;
            Source::SetPaused(paused);
        }
        // Not passed to the source, which would repeat its queued pieces and never report them as
        // processed. Decode rewinds the file instead.
        void SetLooping(bool looping) override { _isLooping = looping; }

    private:
        ALint Ask(ALenum value) const {
            ALint answer = 0;
            alGetSourcei(Name, value, &answer);
            return answer;
        }
        bool IsIdle() const { return Ask(AL_SOURCE_STATE) == AL_INITIAL || Ask(AL_SOURCE_STATE) == AL_STOPPED; }

        // Moves the names of played buffers from the queue to the end of _free, behind those that
        // were already there.
        void TakeBackPlayed() {
            const size_t kept = _free.size();
            const ALint played = Ask(AL_BUFFERS_PROCESSED);
            _free.resize(kept + static_cast<size_t>(played));
            alSourceUnqueueBuffers(Name, played, _free.data() + kept);
        }

        void StayAhead() {
            const bool wasIdle = IsIdle();  // then all that it had has been played
            TakeBackPlayed();
            for (; !_free.empty() && Decode(); _free.pop_back()) {
                alBufferData(_free.back(), FormatOf(*_clip), _piece.data(),
                             static_cast<ALsizei>(_piece.size() * sizeof(int16_t)), _clip->Rate);
                alSourceQueueBuffers(Name, 1, &_free.back());
            }
            const std::lock_guard lock(_access);
            // Starts the source for the first time or after its queue ran dry. The state is asked
            // again under the lock because SetPaused may have started it meanwhile, and a second
            // play would restart it.
            if (wasIdle && !_isPaused && IsIdle() && Ask(AL_BUFFERS_QUEUED) > 0) alSourcePlay(Name);
        }

        /// False at the end.
        bool Decode() {
            // A quarter of a second: 11025 samples per channel at 44100 Hz, so the four buffers
            // hold about one second.
            _piece.resize(static_cast<size_t>(_clip->Rate / 4 * _clip->Channels));
            size_t size = _decoder.Read(_piece);
            // Rewinds just once, so a file without samples ends here instead of looping forever.
            if (size == 0 && _isLooping) {
                _decoder.Rewind();
                size = _decoder.Read(_piece);
            }
            _piece.resize(size);
            return size > 0;
        }

        std::shared_ptr<const SoundClip> _clip;
        // Reads from the file inside _clip, which is therefore declared first and destroyed last.
        SoundDecoder _decoder;
        std::vector<int16_t> _piece;
        std::vector<ALuint> _free = std::vector<ALuint>(4);
        std::atomic<bool> _isLooping = false;
        bool _isPaused = true;
        std::mutex _access;  // to whether it is paused
        std::condition_variable_any _stopping;
        std::jthread _decoding;
    };

    struct Buffer {
        ALuint Name = 0;
        std::weak_ptr<const SoundClip> Clip;
    };

    ALuint BufferOf(const std::shared_ptr<const SoundClip>& clip) {
        // The key is a bare address, and the weak pointer tells whether the same clip still lives
        // there. It does not keep the clip alive.
        Buffer& buffer = _buffers[clip.get()];
        if (buffer.Clip.lock() == clip) return buffer.Name;
        if (buffer.Name) alDeleteBuffers(1, &buffer.Name);  // a clip that went left its place in memory to this one
        alGenBuffers(1, &buffer.Name);
        alBufferData(buffer.Name, FormatOf(*clip), clip->Samples.data(),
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
