/*
 * Encodes pictures as Theora video and weaves them with finished Vorbis sound into one Ogg file.
 * The Encoder turns pictures into pages that carry their time, and AddSound appends the sound's
 * pages to the same list. EncodeMovie then sorts that list by time and joins the bytes. Headers
 * get negative times, which puts them in front.
 */
#include "content/Theora.h"

#include <theora/theoraenc.h>

#include <algorithm>
#include <stdexcept>

#include "content/Synthesizer.h"
#include "engine/io/Ogg.h"

namespace content {
namespace {

constexpr int Quality = 48;      // of 63
constexpr int StreamNumber = 2;  // the sound's is 1
// Theora codes frames in whole blocks of this size. A width of 270 becomes 272, while pic_width
// keeps 270 as what is shown.
constexpr int Block = 16;

// The first pages of all streams open a file, their other headers follow, then the rest by its time.
struct Page {
    static constexpr double Opening = -2, Header = -1;
    double seconds;
    std::string bytes;
};

class Encoder {
public:
    explicit Encoder(const MovieForm& form)
        : width((form.width + Block - 1) / Block * Block), height((form.height + Block - 1) / Block * Block) {
        th_info format;
        th_info_init(&format);
        format.frame_width = width;
        format.frame_height = height;
        format.pic_width = form.width;
        format.pic_height = form.height;
        format.fps_numerator = form.framesPerSecond;
        format.fps_denominator = format.aspect_numerator = format.aspect_denominator = 1;
        format.pixel_fmt = TH_PF_420;
        format.quality = Quality;
        context = th_encode_alloc(&format);
        if (!context)
            throw std::runtime_error("the movie encoder does not start");
        // Streams in one Ogg file are told apart by number, so this must differ from the sound's.
        ogg_stream_init(&stream, StreamNumber);
        AddHeaders();
    }
    ~Encoder() {
        ogg_stream_clear(&stream);
        th_encode_free(context);
    }
    // A copy would free the same encoder twice.
    Encoder(const Encoder&) = delete;

    // The picture must not be larger than the form, as it is written into planes of the form's
    // rounded size.
    void Add(const engine::Pixels& pixels, double seconds, bool isLast) {
        std::vector<uint8_t> lights(size_t(width) * height), blues(lights.size() / 4), reds(blues.size());
        for (int y = 0; y < pixels.height; ++y)
            for (int x = 0; x < pixels.width; ++x) {
                const uint8_t* rgb = pixels.At(x, y);
                // Video range: black gives 16 and white 235.
                lights[y * width + x] = 16 + ((66 * rgb[0] + 129 * rgb[1] + 25 * rgb[2] + 128) >> 8);
            }
        const engine::Pixels half = pixels.Halved();
        for (int y = 0; y < half.height; ++y)
            for (int x = 0; x < half.width; ++x) {
                const uint8_t* rgb = half.At(x, y);
                // The weights add up to 0, so any grey gives 128. Pure blue gives 240.
                blues[y * width / 2 + x] = 128 + ((-38 * rgb[0] - 74 * rgb[1] + 112 * rgb[2] + 128) >> 8);
                reds[y * width / 2 + x] = 128 + ((112 * rgb[0] - 94 * rgb[1] - 18 * rgb[2] + 128) >> 8);
            }
        th_ycbcr_buffer planes = {{width, height, width, lights.data()},
                                  {width / 2, height / 2, width / 2, blues.data()},
                                  {width / 2, height / 2, width / 2, reds.data()}};
        if (th_encode_ycbcr_in(context, planes) != 0)
            throw std::runtime_error("the movie encoder refuses a picture");
        ogg_packet packet;
        // One picture can yield several packets or none; isLast lets the encoder mark the end of
        // the stream.
        while (th_encode_packetout(context, isLast, &packet) > 0)
            Keep(packet, seconds);
    }

    std::vector<Page> pages;

private:
    void AddHeaders() {
        th_comment comment;
        th_comment_init(&comment);
        ogg_packet packet;
        // Headers have to be fetched before the first picture goes in. The list is empty just for
        // the first, which must open the file.
        while (th_encode_flushheader(context, &comment, &packet) > 0)
            Keep(packet, pages.empty() ? Page::Opening : Page::Header);
        th_comment_clear(&comment);
    }
    void Keep(ogg_packet& packet, double seconds) {
        ogg_stream_packetin(&stream, &packet);
        ogg_page page;
        // Flushing after each packet gives it pages of its own, so a page has one clear time to be
        // sorted by.
        while (ogg_stream_flush(&stream, &page))
            pages.push_back({seconds, engine::BytesOf(page)});
    }

    const int width, height;  // in whole blocks
    th_enc_ctx* context = nullptr;
    ogg_stream_state stream;
};

void AddSound(const std::string& sound, std::vector<Page>& pages) {
    double seconds = Page::Header;
    engine::ForEachOggPage(sound, [&](ogg_page& page) {
        // The position counts samples up to the end of the page: 88200 is 2 seconds. Headers have
        // 0 and a page on which no packet ends has -1; these keep the time before them.
        if (const int64_t samples = ogg_page_granulepos(&page); samples > 0)
            seconds = static_cast<double>(samples) / SampleRate;
        pages.push_back({ogg_page_bos(&page) ? Page::Opening : seconds, engine::BytesOf(page)});
    });
}

}  // namespace

std::string EncodeMovie(const MovieForm& form, const std::function<engine::Pixels(int frame)>& picture,
                        const std::string& sound) {
    Encoder encoder(form);
    // Pictures too are timed by their end, to match the sound: at 25 a second, the first has 0.04.
    for (int frame = 0; frame < form.frames; ++frame)
        encoder.Add(picture(frame), (frame + 1.0) / form.framesPerSecond, frame + 1 == form.frames);
    AddSound(sound, encoder.pages);
    // Must be stable: pages of one stream may share a time, as the headers do, and have to keep
    // their order.
    std::ranges::stable_sort(encoder.pages, {}, &Page::seconds);
    std::string file;
    for (const Page& page : encoder.pages)
        file += page.bytes;
    return file;
}

}  // namespace content
