#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/core/assets.h"
#include "engine/render/image.h"
#include "foundation/value.h"

namespace Tavro::Engine {

struct SoundClip;

/// A short film from an Ogg file: Theora pictures, still packed, and a sound track if it has one.
struct VideoClip {
    int Width = 0, Height = 0;
    double FramesPerSecond = 0;
    std::vector<Foundation::Bytes> Headers, Frames;
    Asset<SoundClip> Sound;

    double Seconds() const { return static_cast<double>(Frames.size()) / FramesPerSecond; }

    /// Throws a ContentError for a file that is none.
    static VideoClip Read(std::span<const uint8_t> file);
};

/// Unpacks the pictures of a clip, from the first on.
class VideoDecoder {
public:
    /// Throws a ContentError when the clip's headers are broken.
    explicit VideoDecoder(Asset<const VideoClip> clip);
    ~VideoDecoder();

    /// Frames are asked for in rising order; those between are skipped.
    Image Frame(size_t index);

private:
    friend struct VideoClip;
    struct Codec;

    Asset<const VideoClip> _clip;
    std::unique_ptr<Codec> _codec;
    size_t _next = 0;
};

}  // namespace Tavro::Engine
