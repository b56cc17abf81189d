/*
 * Plans one movie for each XML file below the movies folder, and paints and encodes it when its
 * step runs. Read turns the XML into a Movie while planning, so a broken file is told of before
 * anything is painted. Make then loads the pictures of the layers from the built output, and for
 * each frame number asked for lays them over each other at the places they have swayed to. The
 * pictures and the sound are themselves built files, which is why PlanMovies names them as sources
 * of the step.
 */
#include <numbers>
#include <pugixml.hpp>
#include <sstream>

#include "content/Build.h"
#include "content/Steps.h"
#include "content/Theora.h"

namespace fs = std::filesystem;
using engine::Pixels;
using engine::Vec2;

namespace content {
namespace {

// A picture that sways between two places. Those are of its middle, in pixels from the upper left.
struct Layer {
    // Below the build's output, with folder and ending, so that it serves both as a source of the
    // step and as the path to load.
    std::string file;
    float width = 0;
    Vec2 from, to;
    int sways = 1;  // there and back, in the whole movie
};

struct Movie {
    MovieForm form;
    std::string sound;
    std::vector<Layer> layers;
};

// Reads "x y" from the attribute; without the attribute the fallback comes back unchanged.
Vec2 PointOf(const pugi::xml_attribute& attribute, Vec2 otherwise = {}) {
    if (attribute)
        std::istringstream(attribute.value()) >> otherwise.x >> otherwise.y;
    return otherwise;
}

Movie Read(const std::string& text, const std::string& name) {
    pugi::xml_document document;
    if (const auto result = document.load_string(text.c_str()); !result)
        throw std::runtime_error(name + ": " + result.description());
    const auto root = document.child("movie");
    const Vec2 size = PointOf(root.attribute("size"));
    const int rate = root.attribute("rate").as_int();
    // The length is counted in frames: a rate of 30 and 4 seconds make 120.
    Movie movie{{static_cast<int>(size.x), static_cast<int>(size.y), rate,
                 rate * root.attribute("seconds").as_int()}};
    // Missing attributes read as 0, so this one test catches an absent size, rate or length.
    if (std::min({movie.form.width, movie.form.height, movie.form.frames}) < 1)
        throw std::runtime_error(name + ": a movie needs size, rate and seconds");
    if (const auto sound = root.attribute("sound"))
        movie.sound = std::string("sounds/") + sound.value() + ".ogg";
    // A layer without a width is as wide as the movie, and one without "to" stays at "from".
    for (const auto& layer : root.children("layer")) {
        const Vec2 from = PointOf(layer.attribute("from"));
        movie.layers.push_back({std::string("art/") + layer.attribute("picture").value() + ".png",
                                layer.attribute("width").as_float(size.x), from,
                                PointOf(layer.attribute("to"), from), layer.attribute("sways").as_int(1)});
    }
    return movie;
}

Pixels Load(const fs::path& built, const Layer& layer) {
    Pixels pixels = Pixels::Decode(ReadFile(built / layer.file));
    // Halving first keeps detail that Lay would step over, as it mixes only four neighbouring
    // pixels. For a layer 200 wide, a picture of 1000 becomes 500 and then 250, which is no more
    // than 400. The floor of 1 lets the loop end for a width of 0.
    while (pixels.width > std::max(2 * layer.width, 1.0f))
        pixels = pixels.Halved();
    return pixels;
}

// Between pixels their colours are mixed, so that slow movements don't jerk.
void Lay(const Pixels& picture, Vec2 middle, float width, Pixels& frame) {
    // Pixels of the picture for one pixel of the frame: a picture of 400 laid 200 wide gives 2.
    const float step = picture.width / width;
    const Vec2 corner = middle - Vec2(picture.width, picture.height) / step / 2;
    for (int y = 0; y < frame.height; ++y)
        for (int x = 0; x < frame.width; ++x) {
            const Vec2 at = (Vec2(x, y) - corner) * step;
            // The pixel to the right and the one below are read too, so the last column and row
            // serve only as neighbours.
            if (at.x < 0 || at.y < 0 || at.x >= picture.width - 1 || at.y >= picture.height - 1)
                continue;
            const int left = static_cast<int>(at.x), top = static_cast<int>(at.y);
            const uint8_t *upper = picture.At(left, top), *lower = picture.At(left, top + 1);
            const float right = at.x - left, down = at.y - top;
            const auto mixed = [&](int i) {
                return (upper[i] * (1 - right) + upper[i + 4] * right) * (1 - down) +
                       (lower[i] * (1 - right) + lower[i + 4] * right) * down;
            };
            // The picture's colours are added as they are and only the frame below is weakened by
            // the alpha, so they must already be multiplied by it.
            const float through = 1 - mixed(3) / 255;
            uint8_t* pixel = frame.At(x, y);
            for (int i = 0; i < 3; ++i)
                pixel[i] = static_cast<uint8_t>(std::min(mixed(i) + pixel[i] * through + 0.5f, 255.0f));
        }
}

void Make(const fs::path& built, const Movie& movie, const fs::path& path) {
    std::vector<Pixels> pictures;
    for (const Layer& layer : movie.layers)
        pictures.push_back(Load(built, layer));
    const auto paint = [&](int number) {
        Pixels frame(movie.form.width, movie.form.height);
        const float turn = 2 * std::numbers::pi_v<float> * number / movie.form.frames;
        for (size_t i = 0; i < pictures.size(); ++i) {
            const Layer& layer = movie.layers[i];
            // Goes from 0 to 1 and back once for each sway. With one sway and 120 frames, frame 0
            // gives 0, frame 30 gives 0.5 and frame 60 gives 1. Frame 120 would equal frame 0, so
            // the movie can repeat without a jump.
            const float way = (1 - std::cos(turn * layer.sways)) / 2;
            // Layers are laid in the order of the XML, later ones over earlier ones.
            Lay(pictures[i], layer.from + (layer.to - layer.from) * way, layer.width, frame);
        }
        return frame;
    };
    WriteFile(path, EncodeMovie(movie.form, paint, movie.sound.empty() ? "" : ReadFile(built / movie.sound)));
}

}  // namespace

void PlanMovies(Build& build) {
    const uint64_t code = FingerprintOfCode(build, {"content/Movies", "content/Theora"});
    for (fs::path file : FilesBelow(build.source / "movies", ".xml")) {
        const std::string text = ReadFile(build.source / "movies" / file);
        const Movie movie = Read(text, "movies/" + file.string());
        std::vector<std::string> sources;
        for (const Layer& layer : movie.layers)
            sources.push_back(layer.file);
        if (!movie.sound.empty())
            sources.push_back(movie.sound);
        // The step holds copies of the output path and the movie, since the loop's own are gone
        // when it runs. The fingerprint changes with the XML as well as with the code that paints
        // and encodes.
        build.AddFrom(sources, "movies/" + file.replace_extension(".ogv").string(),
                      Fingerprint({text}) ^ code,
                      [built = build.output, movie](const auto& path) { Make(built, movie, path); });
    }
}

}  // namespace content
