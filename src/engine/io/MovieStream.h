#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Sizes in pixels. They differ where the pixels of a movie are not square.
struct MovieInfo {
    int width = 0, height = 0;
    int dispWidth = 0, dispHeight = 0;
    double framesPerSecond = 1;
    int frames = 0;

    double Seconds() const { return frames / framesPerSecond; }
};

// One picture of a movie as it was stored: brightness and two planes of colour, which may be coarser.
struct MovieFrame {
    struct Plane {
        int width = 0, height = 0;
        std::vector<uint8_t> bytes;
    };
    std::array<Plane, 3> planes;
    int left = 0, top = 0;  // of the part that is meant to be seen

    // Red, green, blue and alpha of that part.
    void Paint(uint8_t* pixels, int width, int height) const;
};

// Decodes an Ogg Theora file picture by picture.
class MovieStream {
public:
    // Throws DataError when the bytes hold no movie.
    explicit MovieStream(std::string_view file);
    ~MovieStream();

    const MovieInfo& Info() const { return info; }
    // Its sound as an Ogg Vorbis file of its own; empty for a silent movie.
    const std::string& Soundtrack() const { return soundtrack; }
    // Forward it decodes all that lies between, backward all from the beginning.
    MovieFrame Frame(int number);

private:
    struct Decoder;

    void Split(std::string_view file);
    void ReadHeaders();

    MovieInfo info;
    std::vector<std::string> packets;  // after the headers are read, one for each picture
    std::string soundtrack;
    std::unique_ptr<Decoder> decoder;
    int decoded = -1;
    MovieFrame shown;
    bool isDamaged = false;
};

}  // namespace engine
