/*
 * Takes an Ogg film apart into Theora packets and a separate sound file, and later unpacks the
 * packets one by one into images. Read splits the file, moves the leading packets to Headers and
 * tries them on a short-lived codec to learn size and rate. A VideoDecoder then builds a codec of
 * its own from the same headers. Theora pictures build on earlier ones, so the decoder feeds
 * packets strictly in order and remembers in _next how far it has come.
 */
#include "engine/video/video_clip.h"

#include <theora/theoradec.h>

#include <algorithm>
#include <cstring>

#include "engine/core/fields.h"
#include "engine/sound/sound_bank.h"

namespace Tavro::Engine {

namespace {

// Identification, comment and setup, which Theora puts before the first picture.
constexpr size_t TheoraHeaders = 3;
// The headers alone decide how much memory the codec takes, so this is compared before it is
// allocated.
constexpr uint32_t LargestVideoSide = 4096;

// The packet only points into the bytes, so they must outlive it. libtheora refuses an
// identification header that isn't marked as the beginning of its stream, hence isFirst. A
// granulepos of -1 means that the position isn't known.
ogg_packet PacketOf(const Foundation::Bytes& bytes, bool isFirst = false) {
    return {.packet = const_cast<uint8_t*>(bytes.data()),
            .bytes = static_cast<long>(bytes.size()),
            .b_o_s = isFirst,
            .granulepos = -1};
}

/// Takes an Ogg file apart: the packets of its first stream, and the pages of the others as a file of their own.
void Demultiplex(std::span<const uint8_t> file, std::vector<Foundation::Bytes>& packets, Foundation::Bytes& others) {
    ogg_sync_state pages;
    // Zeroed, so that ogg_stream_clear finds only null pointers if no page turns up and the stream
    // is never initialised.
    ogg_stream_state first{};
    ogg_sync_init(&pages);
    if (char* buffer = ogg_sync_buffer(&pages, static_cast<long>(file.size())); buffer && !file.empty()) {
        std::memcpy(buffer, file.data(), file.size());
        ogg_sync_wrote(&pages, static_cast<long>(file.size()));
    }
    bool hasBegun = false;
    // Anything but 1 ends the loop: 0 when the data is used up, -1 where bytes had to be passed
    // over to find a page.
    for (ogg_page page; ogg_sync_pageout(&pages, &page) == 1;) {
        if (!std::exchange(hasBegun, true)) ogg_stream_init(&first, ogg_page_serialno(&page));
        // A page with another serial number is refused here, which is what sorts the streams. It
        // is copied with its header unchanged, so its checksum still holds.
        if (ogg_stream_pagein(&first, &page) != 0) {
            others.insert(others.end(), page.header, page.header + page.header_len);
            others.insert(others.end(), page.body, page.body + page.body_len);
        }
        // A packet that runs on into the next page comes out only after that page went in. The
        // bytes belong to the stream and are overwritten later, so they are copied.
        for (ogg_packet packet; ogg_stream_packetout(&first, &packet) == 1;)
            packets.emplace_back(packet.packet, packet.packet + packet.bytes);
    }
    ogg_stream_clear(&first);
    ogg_sync_clear(&pages);
}

/// From the video's brightness and colour differences, by BT.601.
Colour32 ToRgb(int luma, int blue, int red) {
    // Fixed point with 8 fractional bits, where 128 rounds to the nearest. White, luma 235 without
    // colour, gives 298 * 219 + 128 = 65390, and shifted by 8 that is 255; luma 16 gives 0.
    const int y = 298 * (luma - 16) + 128, u = blue - 128, v = red - 128;
    // Strong colours leave the range: luma 235 with red 255 comes to 458, which would wrap round
    // in a byte without the clamp.
    const auto channel = [](int value) { return static_cast<uint8_t>(std::clamp(value >> 8, 0, 255)); };
    return {channel(y + 409 * v), channel(y - 100 * u - 208 * v), channel(y + 516 * u)};
}

}  // namespace

struct VideoDecoder::Codec {
    th_info Info;
    th_dec_ctx* Context = nullptr;

    explicit Codec(const std::vector<Foundation::Bytes>& headers) {
        th_comment comment;
        th_setup_info* setup = nullptr;
        th_info_init(&Info);
        th_comment_init(&comment);
        // Stops at the first header that is refused. The lambda takes its argument by reference,
        // so comparing addresses finds the first one.
        const bool areSound = std::ranges::all_of(headers, [&](const Foundation::Bytes& header) {
            ogg_packet packet = PacketOf(header, &header == &headers.front());
            return th_decode_headerin(&Info, &comment, &setup, &packet) > 0;
        });
        if (areSound && std::max(Info.frame_width, Info.frame_height) <= LargestVideoSide)
            Context = th_decode_alloc(&Info, setup);
        th_setup_free(setup);
        th_comment_clear(&comment);
        // Thrown only after setup and comment are freed, because the destructor doesn't run for a
        // constructor that throws.
        if (!Context) throw ContentError("The file is no video that can be played.");
    }
    ~Codec() { th_decode_free(Context); }
};

VideoClip VideoClip::Read(std::span<const uint8_t> file) {
    VideoClip clip;
    Foundation::Bytes sound;
    Demultiplex(file, clip.Frames, sound);
    // Exactly three packets are headers without a picture. Past this check Frames keeps at least
    // one entry, on which VideoPlayer relies when it takes size() - 1.
    if (clip.Frames.size() <= TheoraHeaders) throw ContentError("The video has no pictures.");
    clip.Headers.assign(clip.Frames.begin(), clip.Frames.begin() + TheoraHeaders);
    clip.Frames.erase(clip.Frames.begin(), clip.Frames.begin() + TheoraHeaders);

    // Info is copied out before the temporary codec goes. Broken headers throw here, while the
    // clip is being read.
    const th_info info = VideoDecoder::Codec(clip.Headers).Info;
    // The visible part; the coded frame around it is rounded up to multiples of 16.
    clip.Width = static_cast<int>(info.pic_width);
    clip.Height = static_cast<int>(info.pic_height);
    clip.FramesPerSecond = static_cast<double>(info.fps_numerator) / info.fps_denominator;
    if (!sound.empty()) clip.Sound = std::make_shared<SoundClip>(DecodeSound(sound));
    return clip;
}

VideoDecoder::VideoDecoder(Asset<const VideoClip> clip)
    : _clip(std::move(clip)), _codec(std::make_unique<Codec>(_clip->Headers)) {}

// Defined here because unique_ptr needs the complete Codec to delete it.
VideoDecoder::~VideoDecoder() = default;

Image VideoDecoder::Frame(size_t index) {
    // Packets in between are still decoded, just not converted: after picture 2, asking for 5
    // feeds 3, 4 and 5. An index already passed gives the current picture again, one beyond the
    // end the last.
    for (; _next <= index && _next < _clip->Frames.size(); ++_next) {
        const ogg_packet packet = PacketOf(_clip->Frames[_next]);
        th_decode_packetin(_codec->Context, &packet, nullptr);  // a broken one leaves the picture as it is
    }
    th_ycbcr_buffer planes;
    th_decode_ycbcr_out(_codec->Context, planes);

    const th_info& info = _codec->Info;
    // Used as shifts: with colour planes of half the width, column 5 reads colour sample 2; with
    // full planes the shift is 0.
    const int halfWide = planes[1].width < planes[0].width, halfHigh = planes[1].height < planes[0].height;
    Image image(_clip->Width, _clip->Height);
    for (int row = 0; row < image.Height; ++row) {
        const int y = row + static_cast<int>(info.pic_y);
        const uint8_t* luma = planes[0].data + y * planes[0].stride;
        const uint8_t* blue = planes[1].data + (y >> halfHigh) * planes[1].stride;
        const uint8_t* red = planes[2].data + (y >> halfHigh) * planes[2].stride;
        for (int column = 0; column < image.Width; ++column) {
            const int x = column + static_cast<int>(info.pic_x);
            // The planes begin with the top row, which goes to the image's highest row index.
            image.At(column, image.Height - 1 - row) = ToRgb(luma[x], blue[x >> halfWide], red[x >> halfWide]);
        }
    }
    return image;
}

}  // namespace Tavro::Engine
