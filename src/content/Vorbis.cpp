/*
 * Writes stereo samples as an Ogg Vorbis file. Samples pass through the encoder in blocks, come
 * out as packets, are gathered into pages and go to the file. The three headers come first, and
 * the end has to be announced so that the encoder gives out what it still holds.
 */
#include <vorbis/vorbisenc.h>

#include <fstream>
#include <stdexcept>

#include "content/Synthesizer.h"

namespace content {

namespace {

constexpr float Quality = 0.4f;
constexpr size_t Block = 1024;

void Write(std::ofstream& file, const ogg_page& page) {
    file.write(reinterpret_cast<const char*>(page.header), page.header_len);
    file.write(reinterpret_cast<const char*>(page.body), page.body_len);
}

}  // namespace

void WriteVorbis(const std::vector<Stereo>& samples, const std::filesystem::path& path) {
    std::ofstream file(path, std::ios::binary);
    vorbis_info info;
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, 2, SampleRate, Quality) != 0)
        throw std::runtime_error("the sound encoder does not start");
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    vorbis_dsp_state state;
    vorbis_analysis_init(&state, &info);
    vorbis_block block;
    vorbis_block_init(&state, &block);
    ogg_stream_state stream;
    // The movie's pictures use stream 2, so this sound can be joined with them.
    ogg_stream_init(&stream, 1);

    ogg_packet headers[3];
    vorbis_analysis_headerout(&state, &comment, &headers[0], &headers[1], &headers[2]);
    for (ogg_packet& header : headers)
        ogg_stream_packetin(&stream, &header);
    ogg_page page;
    // A flush closes the page even if it is not full, because the sound must begin on a new one.
    while (ogg_stream_flush(&stream, &page))
        Write(file, page);

    // The bound includes the size itself: 2048 samples take a third round with count 0, which
    // announces the end. With 2500 the third round has 452, and the extra call below does it.
    for (size_t at = 0; at <= samples.size(); at += Block) {
        const size_t count = std::min(Block, samples.size() - at);
        float** buffer = vorbis_analysis_buffer(&state, static_cast<int>(Block));
        for (size_t i = 0; i < count; ++i) {
            buffer[0][i] = samples[at + i].left;
            buffer[1][i] = samples[at + i].right;
        }
        vorbis_analysis_wrote(&state, static_cast<int>(count));
        if (count < Block && count > 0)
            vorbis_analysis_wrote(&state, 0);
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            // No packet is asked for here, since the bitrate manager hands them out below.
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            ogg_packet packet;
            while (vorbis_bitrate_flushpacket(&state, &packet)) {
                ogg_stream_packetin(&stream, &packet);
                while (ogg_stream_pageout(&stream, &page))
                    Write(file, page);
            }
        }
    }
    // The last page is seldom full, so pageout would hold it back.
    while (ogg_stream_flush(&stream, &page))
        Write(file, page);

    // Cleared in reverse order, as the block depends on the state and the state on info.
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    // Also catches a file that could not be opened, since the stream keeps its error until here.
    if (!file.flush())
        throw std::runtime_error("cannot write " + path.string());
}

}  // namespace content
