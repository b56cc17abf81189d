/*
 * Decodes an Ogg Vorbis file held in memory through vorbisfile. Open gives the library callbacks
 * that read from the shared string and refuses formats the mixer side does not expect; Read then
 * pulls float frames and turns them into interleaved 16-bit samples until the span is full or the
 * stream is over. Both work on one Decoder on the heap, since vorbisfile keeps a pointer to its
 * source.
 */
#include "engine/io/SoundStream.h"

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <utility>

namespace engine {
namespace {

// Bytes in memory, as the decoder wants to read them.
struct Source {
    std::shared_ptr<const std::string> bytes;
    size_t at = 0;

    static size_t Read(void* to, size_t size, size_t count, void* own) {
        auto& source = *static_cast<Source*>(own);
        const size_t read = source.bytes->copy(static_cast<char*>(to), size * count, source.at);
        source.at += read;
        return read / size;
    }
    static int Seek(void* own, ogg_int64_t offset, int whence) {
        auto& source = *static_cast<Source*>(own);
        const size_t size = source.bytes->size();
        const size_t from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? source.at : size;
        // With a 64-bit size_t a negative offset works by wrapping: from 10, an offset of -4 gives
        // 6, while -12 gives a huge number and is refused. So `at` stays within the bytes, as
        // string::copy demands.
        if (from + offset > size)
            return -1;
        source.at = from + offset;
        return 0;
    }
    static long Tell(void* own) { return static_cast<long>(static_cast<Source*>(own)->at); }
};

int16_t ToSample(float value) {
    return static_cast<int16_t>(std::clamp(value, -1.0f, 1.0f) * 32767);
}

}  // namespace

struct SoundStream::Decoder {
    Source source;
    bool loop = false;
    bool isOver = false, isDamaged = false;
    OggVorbis_File file{};

    ~Decoder() { ov_clear(&file); }
};

SoundStream::SoundStream(std::unique_ptr<Decoder> decoder) : decoder(std::move(decoder)) {}
SoundStream::~SoundStream() = default;

std::unique_ptr<SoundStream> SoundStream::Open(std::shared_ptr<const std::string> file, bool loop) {
    auto decoder = std::make_unique<Decoder>();
    decoder->source.bytes = std::move(file);
    decoder->loop = loop;
    const ov_callbacks reading{Source::Read, Source::Seek, nullptr, Source::Tell};
    if (ov_open_callbacks(&decoder->source, &decoder->file, nullptr, 0, reading) != 0)
        return nullptr;
    const vorbis_info* info = ov_info(&decoder->file, 0);
    // A chained file could change its rate or channels midway, but Read asks for those of the
    // first stream alone.
    if (ov_streams(&decoder->file) != 1 || info->rate != Rate || info->channels > 2)
        return nullptr;
    return std::unique_ptr<SoundStream>(new SoundStream(std::move(decoder)));
}

double SoundStream::Seconds() const {
    return ov_time_total(&decoder->file, -1);
}

bool SoundStream::IsDamaged() const {
    return decoder->isDamaged;
}

size_t SoundStream::Read(std::span<int16_t> samples) {
    const size_t wanted = samples.size();
    // With one channel this is 0, so both sides get the same samples.
    const int right = ov_info(&decoder->file, 0)->channels - 1;
    bool justRewound = false;
    while (samples.size() >= 2 && !decoder->isOver) {
        float** channels = nullptr;
        const long read =
            ov_read_float(&decoder->file, &channels, static_cast<int>(samples.size() / 2), nullptr);
        if (read <= 0) {
            // The decoder must not be asked again after an error: it may read what it has freed.
            decoder->isDamaged = read < 0;
            // The order matters: the seek is tried only when looping without an error. A second
            // end with nothing read since the last rewind stops the stream, or an empty one would
            // loop here forever.
            decoder->isOver = read < 0 || !decoder->loop || std::exchange(justRewound, true) ||
                              ov_pcm_seek(&decoder->file, 0) != 0;
            continue;
        }
        justRewound = false;
        for (long i = 0; i < read; ++i) {
            samples[2 * i] = ToSample(channels[0][i]);
            samples[2 * i + 1] = ToSample(channels[right][i]);
        }
        samples = samples.subspan(2 * read);
    }
    // An odd last sample is silenced too and not counted.
    std::ranges::fill(samples, 0);
    return wanted - samples.size();
}

}  // namespace engine
