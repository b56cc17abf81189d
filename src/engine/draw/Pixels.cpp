/*
 * Turns PNG files into rows of RGBA pixels, and keeps pictures as bands of rows packed with LZ4.
 * Both Decode functions use one PngReader, which checks the file and then gives rows from the top
 * until rowsLeft is 0: Pixels asks for all at once, PackedPixels for a band at a time, which it
 * packs with Append. Halving and unpacking a packed picture go through ForEachBand, which unpacks
 * one band after another.
 */
#include "engine/draw/Pixels.h"

#include <lz4.h>
#include <png.h>

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Math.h"

namespace engine {
namespace {

constexpr int bandHeight = 64;  // still even when it has been halved a few times

// The decoder believes the sizes that a file claims.
void CheckPng(std::string_view file) {
    constexpr uint32_t longestSide = 8192;
    constexpr size_t signature = 8, aroundChunk = 12, mostShrunk = 1100;  // what deflate can do
    const auto numberAt = [&](size_t at) {
        return png_get_uint_32(reinterpret_cast<png_const_bytep>(&file[at]));
    };
    if (file.size() < 33 || !file.starts_with("\x89PNG") || file.substr(12, 4) != "IHDR")
        throw DataError("a picture is no PNG file");
    const uint32_t width = numberAt(16), height = numberAt(20);
    // At one bit a pixel, 1000 x 1000 pixels need 125000 bytes; a file of 100 bytes can give
    // 110000 at most and is refused.
    if (width > longestSide || height > longestSide || size_t{width} * height / 8 > file.size() * mostShrunk)
        throw DataError("a picture claims to be larger than it can be");
    // The room left is checked before a length is read, and comparing by subtraction keeps a huge
    // length from wrapping around.
    for (size_t at = signature; at < file.size(); at += aroundChunk + numberAt(at))
        if (file.size() - at < aroundChunk || numberAt(at) > file.size() - at - aroundChunk)
            throw DataError("a picture is cut off");
}

// Adding 127 rounds to the nearest: 201 at alpha 128 is 100.9 and becomes 101.
void MultiplyByAlpha(uint8_t* pixel) {
    if (const unsigned alpha = pixel[3]; alpha != 255)
        for (int i = 0; i < 3; ++i)
            pixel[i] = static_cast<uint8_t>((pixel[i] * alpha + 127) / 255);
}

void Mix(const uint8_t* before, const uint8_t* middle, const uint8_t* after, uint8_t* to, int bytes) {
    for (int i = 0; i < bytes; ++i)
        to[i] = static_cast<uint8_t>((before[i] + 2 * middle[i] + after[i] + 2) / 4);
}

// Reads a PNG file from the top down.
class PngReader {
public:
    // Keeps a view: the file must outlive the reader.
    explicit PngReader(std::string_view file) : rest(file) {
        CheckPng(file);
        png_set_read_fn(state.png, this, Supply);
        // Whatever the colour type, rows come out as four bytes a pixel, as Pixels needs them.
        Try([this] {
            png_read_info(state.png, state.info);
            png_set_expand(state.png);
            png_set_strip_16(state.png);
            png_set_gray_to_rgb(state.png);
            png_set_add_alpha(state.png, 255, PNG_FILLER_AFTER);
            passes = png_set_interlace_handling(state.png);
            png_read_update_info(state.png, state.info);
        });
        rowsLeft = static_cast<int>(png_get_image_height(state.png, state.info));
    }

    // An interlaced file gives all its rows at once.
    Pixels Next(int mostRows) {
        Pixels rows(static_cast<int>(png_get_image_width(state.png, state.info)),
                    passes > 1 ? rowsLeft : std::min(mostRows, rowsLeft));
        Try([&] {
            // Later passes go over the same rows and fill in more pixels: with 100 rows, read 100
            // is row 0 again.
            for (int row = 0; row < passes * rows.height; ++row)
                png_read_row(state.png, rows.At(0, row % rows.height), nullptr);
        });
        rowsLeft -= rows.height;
        // After the last pass, or pixels of earlier passes would be multiplied again.
        for (size_t i = 0; i < rows.bytes.size(); i += 4)
            MultiplyByAlpha(&rows.bytes[i]);
        return rows;
    }

    int rowsLeft = 0;

private:
    // A type of its own, so that libpng's memory is freed even when the reader's constructor
    // throws. fault comes first because png is given its address.
    struct State {
        std::string fault;
        png_structp png = png_create_read_struct(PNG_LIBPNG_VER_STRING, &fault, Fail, [](auto, auto) {});
        png_infop info = png_create_info_struct(png);
        ~State() { png_destroy_read_struct(&png, &info, nullptr); }
    };

    // libpng must not get control back after an error, so this jumps to the setjmp in Try.
    static void Fail(png_structp png, const char* why) {
        *static_cast<std::string*>(png_get_error_ptr(png)) = why;
        png_longjmp(png, 1);
    }

    static void Supply(png_structp png, png_bytep to, size_t count) {
        std::string_view& rest = static_cast<PngReader*>(png_get_io_ptr(png))->rest;
        if (count > rest.size())
            png_error(png, "it is cut off");
        rest.remove_prefix(rest.copy(reinterpret_cast<char*>(to), count));
    }

    // The library jumps out of what fails: the work must own nothing.
    void Try(const std::function<void()>& work) {
        if (setjmp(png_jmpbuf(state.png)))
            throw DataError("a picture cannot be read: " + state.fault);
        work();
    }

    std::string_view rest;
    State state;
    int passes = 1;
};

}  // namespace

Pixels Pixels::Decode(const std::string& file) {
    PngReader reader(file);
    return reader.Next(reader.rowsLeft);
}

// An odd last row or column is left out, 5 becoming 2, but a side of 1 stays 1 and its pixel
// counts twice.
Pixels Pixels::Halved() const {
    Pixels half(std::max(width / 2, 1), std::max(height / 2, 1));
    const int right = width > 1 ? 4 : 0;
    for (int y = 0; y < half.height; ++y) {
        const uint8_t *above = At(0, 2 * y), *below = At(0, std::min(2 * y + 1, height - 1));
        for (uint8_t *to = half.At(0, y), *end = to + half.width * 4; to < end;
             to += 4, above += 8, below += 8)
            for (int i = 0; i < 4; ++i)
                to[i] =
                    static_cast<uint8_t>((above[i] + above[right + i] + below[i] + below[right + i] + 2) / 4);
    }
    return half;
}

// Mixes along the rows, then down the columns of that result. A lone 255 among zeros becomes 64,
// with 32 beside it and 16 at the corners. Pixels at an edge stand in for their missing
// neighbours.
Pixels Pixels::Softened() const {
    const int row = width * 4;
    Pixels across(width, height), soft(width, height);
    for (int y = 0; y < height; ++y) {
        const int side = width > 1 ? 4 : 0;
        const uint8_t* const from = At(0, y);
        uint8_t* const to = across.At(0, y);
        Mix(from, from, from + side, to, 4);
        Mix(from, from + side, from + 2 * side, to + side, row - 8);
        Mix(from + row - 4 - side, from + row - 4, from + row - 4, to + row - 4, 4);
    }
    for (int y = 0; y < height; ++y)
        Mix(across.At(0, std::max(y - 1, 0)), across.At(0, y), across.At(0, std::min(y + 1, height - 1)),
            soft.At(0, y), row);
    return soft;
}

PackedPixels::PackedPixels(const Pixels& pixels) {
    Append(pixels);
}

PackedPixels PackedPixels::Decode(const std::string& file) {
    PackedPixels packed;
    for (PngReader reader(file); reader.rowsLeft > 0;)
        packed.Append(reader.Next(bandHeight));
    return packed;
}

// Each call begins a new band, so all but the last must bring full bands, of one width. Copies
// share the bands: it is called only while a picture is being built.
void PackedPixels::Append(const Pixels& rows) {
    width = rows.width;
    height += rows.height;
    // With this much room, LZ4 cannot fail for lack of space.
    std::string room(LZ4_compressBound(std::min(bandHeight, rows.height) * width * 4), '\0');
    for (int top = 0; top < rows.height; top += bandHeight) {
        const int count = std::min(bandHeight, rows.height - top);
        const int size = LZ4_compress_default(reinterpret_cast<const char*>(rows.At(0, top)), room.data(),
                                              count * width * 4, static_cast<int>(room.size()));
        bands->push_back({count, room.substr(0, size)});
    }
}

PackedPixels PackedPixels::Halved() const {
    PackedPixels half;
    // A last single row is dropped, as Pixels::Halved does with an odd height: 129 rows give 32 +
    // 32.
    ForEachBand([&](const Pixels& band, int top) {
        if (band.height > 1 || top == 0)
            half.Append(band.Halved());
    });
    return half;
}

Pixels PackedPixels::Unpacked() const {
    Pixels pixels(width, height);
    ForEachBand([&](const Pixels& band, int top) { std::ranges::copy(band.bytes, pixels.At(0, top)); });
    return pixels;
}

// All bands are unpacked into the same buffer: take must copy what it wants to keep.
void PackedPixels::ForEachBand(const std::function<void(const Pixels&, int)>& take) const {
    Pixels rows(width, 0);
    int top = 0;
    for (const Band& band : *bands) {
        rows.height = band.height;
        rows.bytes.resize(size_t(width) * band.height * 4);
        LZ4_decompress_safe(band.bytes.data(), reinterpret_cast<char*>(rows.bytes.data()),
                            static_cast<int>(band.bytes.size()), static_cast<int>(rows.bytes.size()));
        take(rows, top);
        top += band.height;
    }
}

}  // namespace engine
