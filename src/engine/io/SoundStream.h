#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

namespace engine {

// Decodes an Ogg file piece by piece, as it is heard. One thread at a time may use it.
class SoundStream {
public:
    static constexpr int Rate = 44100;

    // Null for anything but Ogg Vorbis of that rate, in one or two channels.
    static std::unique_ptr<SoundStream> Open(std::shared_ptr<const std::string> file, bool loop);
    ~SoundStream();

    double Seconds() const;
    // The next samples, left and right in turns, and how many there were. Silence follows the end, unless it
    // loops, and the first damage.
    size_t Read(std::span<int16_t> samples);
    bool IsDamaged() const;  // as far as it was read

private:
    struct Decoder;
    explicit SoundStream(std::unique_ptr<Decoder> decoder);
    std::unique_ptr<Decoder> decoder;
};

}  // namespace engine
