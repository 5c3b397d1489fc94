// Makes a short film of pictures that move over a plain ground, with a sound: Theora and Vorbis in an Ogg file.
// content/logo/logo.clip shows how one is described.

#include <png.h>
#include <sndfile.h>
#include <theora/theoraenc.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <filesystem>
#include <iostream>
#include <stdexcept>

#include "foundation/files.h"
#include "tools/sounds/instrument.h"

namespace {

using std::filesystem::path;
using Tavro::Foundation::Json;
using Rgb = std::array<double, 3>;
using Pages = std::vector<std::string>;

/// A picture that comes down from above the frame, overshoots a little, and stays.
struct Layer {
    int Width = 0, Height = 0;
    std::vector<uint8_t> Rgba;
    // The upper left corner at rest, in pixels of the frame; Top may differ from the row where
    // Paint puts it while it moves.
    int Left = 0, Top = 0;
    double Start = 0, Seconds = 0;

    Layer(const Json& description, const path& content) {
        const path file = content / (description["picture"].AsString() + ".png");
        png_image image{.version = PNG_IMAGE_VERSION};
        // The first call reads only the header. The format has to be set between the two calls, as
        // it decides the size of the buffer and makes libpng convert whatever the file holds to
        // four bytes a pixel.
        if (!png_image_begin_read_from_file(&image, file.c_str())) throw std::runtime_error("no " + file.string());
        image.format = PNG_FORMAT_RGBA;
        Rgba.resize(PNG_IMAGE_SIZE(image));
        if (!png_image_finish_read(&image, nullptr, Rgba.data(), 0, nullptr)) throw std::runtime_error(image.message);
        Width = static_cast<int>(image.width);
        Height = static_cast<int>(image.height);
        // The description gives the centre: x = 320 with a picture 100 wide makes Left 270.
        Left = static_cast<int>(description["x"].AsInteger()) - Width / 2;
        Top = static_cast<int>(description["y"].AsInteger()) - Height / 2;
        Start = description["start"].AsNumber();
        Seconds = description["seconds"].AsNumber(0.4);
    }

    /// It fades in on its way, so that it doesn't show the frame's edge.
    void Paint(std::vector<Rgb>& frame, int width, int height, double time) const {
        // What is left of the way, from 1 to 0. The clamp holds it at 1 before Start and at 0 once
        // the picture has arrived.
        const double left = 1 - std::clamp((time - Start) / Seconds, 0.0, 1.0);
        // The curve is 1 at the start and 0 at the end, and dips below 0 when less than about 0.63
        // of the way is left: at 0.4 it is 0.173 - 0.272, about -0.1. The picture is fully opaque
        // from 0.6 on.
        const double above = 2.7 * left * left * left - 1.7 * left * left, shown = std::min(1.0, 2.5 * (1 - left));
        // The top edge goes from row 0 to Top. With Top = 200, the dip of -0.1 puts it at 220
        // before it comes back up.
        const int top = Top - static_cast<int>(std::lround(above * Top));
        // Both loops cover only the part of the picture inside the frame; with top = -5 they begin
        // at its row 5.
        for (int y = std::max(0, -top); y < std::min(Height, height - top); ++y) {
            for (int x = std::max(0, -Left); x < std::min(Width, width - Left); ++x) {
                const uint8_t* from = &Rgba[4 * static_cast<size_t>(y * Width + x)];
                Rgb& to = frame[static_cast<size_t>((top + y) * width + Left + x)];
                // The picture's alpha and the fade multiply: 200 over 100, with alpha 255 and
                // shown 0.5, gives 150.
                for (size_t channel = 0; channel < 3; ++channel)
                    to[channel] += (from[channel] - to[channel]) * shown * from[3] / 255;
            }
        }
    }
};

std::string TextOf(const ogg_page& page) {
    // A page only points into buffers of the Ogg stream, which reuses them, so its bytes are
    // copied at once.
    return std::string(page.header, page.header + page.header_len) + std::string(page.body, page.body + page.body_len);
}

/// Brightness and colour differences by BT.601, one plane after the other.
std::vector<uint8_t> ToPlanes(const std::vector<Rgb>& frame) {
    // Each row holds the weights of red, green and blue, then an offset. White comes to 0.8588 *
    // 255 + 16, about 235; the weights of the other two rows add up to 0, so any grey gives 128.
    // The 0.5 rounds, since the cast cuts off.
    constexpr std::array<std::array<double, 4>, 3> rows{
        {{0.2568, 0.5041, 0.0979, 16}, {-0.1482, -0.2910, 0.4392, 128}, {0.4392, -0.3678, -0.0714, 128}}};
    std::vector<uint8_t> planes;
    for (const auto& row : rows) {
        for (const Rgb& rgb : frame)
            planes.push_back(static_cast<uint8_t>(row[0] * rgb[0] + row[1] * rgb[1] + row[2] * rgb[2] + row[3] + 0.5));
    }
    return planes;
}

Pages EncodePictures(const Json& clip, const path& content) {
    const int width = static_cast<int>(clip["width"].AsInteger()),
              height = static_cast<int>(clip["height"].AsInteger());
    const int rate = static_cast<int>(clip["framesPerSecond"].AsInteger(30));
    const long frames = std::lround(clip["seconds"].AsNumber() * rate);
    // The first character is skipped and the rest read as hexadecimal: "#102030" gives 16, 32 and
    // 48.
    const long ground = std::stol(clip["ground"].AsString().substr(1), nullptr, 16);
    std::vector<Layer> layers;
    for (const Json& layer : clip["layers"].Items())
        layers.emplace_back(layer, content);

    th_info info;
    th_info_init(&info);
    info.frame_width = info.pic_width = static_cast<ogg_uint32_t>(width);
    info.frame_height = info.pic_height = static_cast<ogg_uint32_t>(height);
    info.fps_numerator = static_cast<ogg_uint32_t>(rate);
    info.fps_denominator = 1;
    // Without subsampling all three planes are as large as the frame, which ToPlanes and the
    // buffer below count on.
    info.pixel_fmt = TH_PF_444;
    info.quality = 63;
    th_enc_ctx* encoder = th_encode_alloc(&info);
    if (!encoder) throw std::invalid_argument("width and height must be multiples of 16");

    Pages pages;
    ogg_stream_state stream;
    ogg_stream_init(&stream, 1);
    ogg_packet packet;
    // Flushing after each packet closes its page at once. So the first header packet gets a page
    // of its own, which main puts at the front of the file.
    const auto write = [&] {
        ogg_stream_packetin(&stream, &packet);
        for (ogg_page page; ogg_stream_flush(&stream, &page);)
            pages.push_back(TextOf(page));
    };
    th_comment comment;
    th_comment_init(&comment);
    // Theora wants all its header packets taken out before the first frame goes in.
    while (th_encode_flushheader(encoder, &comment, &packet) > 0)
        write();
    for (long number = 0; number < frames; ++number) {
        // Each frame starts from the bare ground, and later layers cover earlier ones.
        std::vector<Rgb> frame(static_cast<size_t>(width * height),
                               {double(ground >> 16), double(ground >> 8 & 255), double(ground & 255)});
        for (const Layer& layer : layers)
            layer.Paint(frame, width, height, static_cast<double>(number) / rate);
        std::vector<uint8_t> planes = ToPlanes(frame);
        th_ycbcr_buffer buffer;
        for (size_t plane = 0; plane < 3; ++plane)
            buffer[plane] = {width, height, width, &planes[plane * frame.size()]};
        th_encode_ycbcr_in(encoder, buffer);
        // The flag is true for the last frame only and marks the end of the stream.
        while (th_encode_packetout(encoder, number + 1 == frames, &packet) > 0)
            write();
    }
    ogg_stream_clear(&stream);
    th_encode_free(encoder);
    return pages;
}

/// A whole Ogg file, written by way of that one.
std::string EncodeSound(const Sounds::Samples& samples, const path& file) {
    SF_INFO info{.samplerate = Sounds::Rate, .channels = 1, .format = SF_FORMAT_OGG | SF_FORMAT_VORBIS};
    SNDFILE* output = sf_open(file.c_str(), SFM_WRITE, &info);
    if (!output) throw std::runtime_error(sf_strerror(nullptr));
    sf_write_float(output, samples.data(), std::ssize(samples));
    // Closing writes out what the encoder still holds, so the file can be read back only after
    // this.
    sf_close(output);
    return Tavro::Foundation::ReadFile(file).value();
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 4) {
        std::cerr << "usage: make_clip <description> <folder of the made content> <file.ogv>\n";
        return 2;
    }
    try {
        const Json clip = Json::Parse(Tavro::Foundation::ReadFile(arguments[1]).value());
        const Pages pictures = EncodePictures(clip, arguments[2]);
        // The instruments are looked up beside the description, not in the working folder.
        const path instruments = path(arguments[1]).parent_path() / clip["instruments"].AsString();
        const Sounds::Samples sound =
            Sounds::PlayStrokes(clip["strokes"], Json::Parse(Tavro::Foundation::ReadFile(instruments).value()));
        // The first pages of both streams come before all others, and a film this short needs no finer weave.
        std::string file = pictures.front() + EncodeSound(sound, arguments[3]);
        for (size_t page = 1; page < pictures.size(); ++page)
            file += pictures[page];
        // EncodeSound left its own file at this path; its bytes are already part of `file`, which
        // now replaces it.
        if (!Tavro::Foundation::WriteFile(arguments[3], file)) throw std::runtime_error("can't write the clip");
        return 0;
    } catch (const std::exception& error) {
        std::cerr << arguments[1] << ": error: " << error.what() << '\n';
        return 1;
    }
}
