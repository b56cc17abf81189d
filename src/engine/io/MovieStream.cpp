/*
 * Takes an Ogg file in memory apart and decodes its Theora pictures on demand. The constructor
 * first runs Split, which collects the picture packets and copies the sound's pages unchanged,
 * then ReadHeaders, which uses up the first packets to set up the decoder and to fill the info.
 * Frame feeds the remaining packets strictly in order, since a picture may build on those before
 * it, and keeps the latest good one in shown. Paint works on such a copy alone and needs no
 * decoder.
 */
#include "engine/io/MovieStream.h"

#include <theora/theoradec.h>

#include <algorithm>
#include <optional>

#include "engine/base/Members.h"
#include "engine/io/Ogg.h"

namespace engine {
namespace {

constexpr int headerCount = 3;
constexpr uint32_t longestSide = 4096;
constexpr int64_t mostStretched = 16;

bool Opens(const ogg_page& page, std::string_view signature) {
    return ogg_page_bos(&page) &&
           std::string_view(reinterpret_cast<const char*>(page.body), page.body_len).starts_with(signature);
}

// The packet only borrows the bytes, so the string must outlive its use. A granulepos of -1 means
// that the position is not known.
ogg_packet PacketOf(std::string& bytes) {
    return {.packet = reinterpret_cast<unsigned char*>(bytes.data()),
            .bytes = static_cast<long>(bytes.size()),
            .granulepos = -1};
}

MovieFrame::Plane Copy(const th_img_plane& plane) {
    MovieFrame::Plane copy{plane.width, plane.height};
    copy.bytes.resize(size_t(plane.width) * plane.height);
    // The decoder's rows lie stride bytes apart, which may be more than the width or negative,
    // hence the signed y. The copy has no gaps, and it outlasts the next decoding step, which may
    // overwrite the decoder's own buffer.
    for (ptrdiff_t y = 0; y < plane.height; ++y)
        std::copy_n(plane.data + y * plane.stride, plane.width, copy.bytes.data() + y * plane.width);
    return copy;
}

uint8_t Shade(int times256) {
    return static_cast<uint8_t>(times256 < 0 ? 0 : times256 > 0xffff ? 255 : times256 >> 8);
}

}  // namespace

// The colours of television, BT.601.
void MovieFrame::Paint(uint8_t* pixels, int width, int height) const {
    // Each is 0 or 1 and serves as a shift: with colour planes of half the width, columns 100 and
    // 101 both take colour 50.
    const int coarserX = planes[1].width < planes[0].width, coarserY = planes[1].height < planes[0].height;
    for (int y = top; y < top + height; ++y) {
        const uint8_t* lights = &planes[0].bytes[size_t(y) * planes[0].width];
        const uint8_t* blues = &planes[1].bytes[size_t(y >> coarserY) * planes[1].width];
        const uint8_t* reds = &planes[2].bytes[size_t(y >> coarserY) * planes[2].width];
        for (int x = left; x < left + width; ++x, pixels += 4) {
            // Fixed point in 256ths, where 128 rounds to the nearest. Without colour, a stored 16
            // gives 128 >> 8 = 0, and 235 gives 65390 >> 8 = 255; Shade clamps what lies beyond.
            const int light = 298 * (lights[x] - 16) + 128;
            const int blue = blues[x >> coarserX] - 128, red = reds[x >> coarserX] - 128;
            pixels[0] = Shade(light + 409 * red);
            pixels[1] = Shade(light - 100 * blue - 208 * red);
            pixels[2] = Shade(light + 516 * blue);
            pixels[3] = 255;
        }
    }
}

struct MovieStream::Decoder {
    Decoder() {
        th_info_init(&format);
        th_comment_init(&comment);
    }
    ~Decoder() {
        th_decode_free(context);
        th_setup_free(setup);
        th_comment_clear(&comment);
        th_info_clear(&format);
        ogg_stream_clear(&stream);
    }

    // Zeroed, because the destructor clears it even when Split found no pictures and never
    // initialised it.
    ogg_stream_state stream{};
    th_info format;
    th_comment comment;
    th_setup_info* setup = nullptr;
    th_dec_ctx* context = nullptr;
};

MovieStream::MovieStream(std::string_view file) : decoder(std::make_unique<Decoder>()) {
    Split(file);
    ReadHeaders();
}

MovieStream::~MovieStream() = default;

void MovieStream::Split(std::string_view file) {
    std::optional<int> pictures, sound;  // the numbers of their streams
    ForEachOggPage(file, [&](ogg_page& page) {
        const int number = ogg_page_serialno(&page);
        if (!pictures && Opens(page, "\x80theora")) {
            pictures = number;
            ogg_stream_init(&decoder->stream, number);
        }
        if (!sound && Opens(page, "\x01vorbis"))
            sound = number;
        // An empty optional equals no number, so pages before the first sound stream are left out.
        // Later streams of the same kind have other numbers and are ignored.
        if (number == sound)
            soundtrack += BytesOf(page);
        if (number != pictures)
            return;
        ogg_stream_pagein(&decoder->stream, &page);
        ogg_packet packet;
        // A packet may span several pages, and comes out once its last part is in. A negative
        // result marks a gap and the loop goes on; 0 asks for the next page. The bytes are copied,
        // as the stream reuses its buffer.
        while (const int found = ogg_stream_packetout(&decoder->stream, &packet))
            if (found > 0)
                packets.emplace_back(reinterpret_cast<const char*>(packet.packet), packet.bytes);
    });
}

void MovieStream::ReadHeaders() {
    // At least one packet must remain after the headers: Frame clamps to frames - 1, which must
    // not be negative.
    if (std::ssize(packets) <= headerCount)
        throw DataError("it holds no pictures");
    for (int i = 0; i < headerCount; ++i) {
        ogg_packet header = PacketOf(packets[i]);
        // The library accepts the first header only with this mark. Its result 0 would mean a
        // picture packet where a header is due, so that is refused too.
        header.b_o_s = i == 0;
        if (th_decode_headerin(&decoder->format, &decoder->comment, &decoder->setup, &header) <= 0)
            throw DataError("its headers are damaged");
    }
    packets.erase(packets.begin(), packets.begin() + headerCount);

    const th_info& format = decoder->format;
    if (std::max(format.frame_width, format.frame_height) > longestSide || !format.pic_width ||
        !format.pic_height)
        throw DataError("its pictures have a size that can't be shown");
    decoder->context = th_decode_alloc(&format, decoder->setup);
    if (!decoder->context)
        throw DataError("its form is unknown");

    info.width = info.dispWidth = static_cast<int>(format.pic_width);
    info.height = info.dispHeight = static_cast<int>(format.pic_height);
    if (format.aspect_numerator && format.aspect_denominator) {
        // For example, 720 pixels with an aspect of 16 to 15 are shown 768 wide. The product can
        // exceed 32 bits, and the clamp keeps odd ratios between 1 pixel and 16 times the width.
        const int64_t stretched = int64_t{info.width} * format.aspect_numerator / format.aspect_denominator;
        info.dispWidth = static_cast<int>(std::clamp<int64_t>(stretched, 1, info.width * mostStretched));
    }
    info.framesPerSecond = static_cast<double>(format.fps_numerator) / format.fps_denominator;
    info.frames = static_cast<int>(packets.size());
}

// From the first damaged picture on, the one shown last stays: after an error the decoder may read what it
// has freed.
MovieFrame MovieStream::Frame(int number) {
    number = std::clamp(number, 0, info.frames - 1);
    // The decoder can't step back, so it starts again at packet 0: from picture 40 to picture 10
    // it decodes 11 packets.
    if (number < decoded)
        decoded = -1;
    while (decoded < number && !isDamaged) {
        const ogg_packet packet = PacketOf(packets[++decoded]);
        // Only negative results are errors; a positive one reports a repeated picture, which is
        // fine.
        isDamaged = th_decode_packetin(decoder->context, &packet, nullptr) < 0;
    }
    th_ycbcr_buffer planes{};
    // Pictures passed on the way are decoded but not copied. If number 10 is damaged on the way
    // from 5 to 20, number 5 stays in shown.
    if (!isDamaged && th_decode_ycbcr_out(decoder->context, planes) == 0 && planes[0].data)
        shown = {{Copy(planes[0]), Copy(planes[1]), Copy(planes[2])},
                 static_cast<int>(decoder->format.pic_x),
                 static_cast<int>(decoder->format.pic_y)};
    if (shown.planes[0].bytes.empty())
        throw DataError("its first picture is damaged");
    return shown;
}

}  // namespace engine
