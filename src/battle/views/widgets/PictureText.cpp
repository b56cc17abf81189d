/*
 * Draws a plain text or, if the font's name holds a slash, a centred row of pictures, which
 * Letters looks up again only when the font changes.
 */
#include "battle/views/widgets/PictureText.h"

#include "engine/draw/Painter.h"

using namespace engine;

namespace Battle {

COMPONENT(PictureText)

namespace {

constexpr std::string_view Signs = "0123456789-";
constexpr float Advance = 0.62f;  // of the size: the letters' outlines overlap

}  // namespace

void PictureText::Paint(Painter& painter) {
    if (font.find('/') == font.npos)
        return Text::Paint(painter);
    const auto letters = Letters();
    const float step = size * Advance;
    // Three letters of size 100 step by 62, so the first one's middle lies 62 left of the centre.
    Vec2 middle = painter.rect.Center() - Vec2{step * static_cast<float>(std::ssize(letters) - 1) / 2, 0};
    for (const Sprite& letter : letters) {
        const Vec2 extent = letter.Size() * (size / letter.Size().y);
        painter.Quad(letter->picture, {middle - extent / 2, extent}, color);
        middle.x += step;
    }
}

std::vector<Sprite> PictureText::Letters() {
    if (std::exchange(picturesOf, font) != font) {
        pictures.clear();
        for (const char sign : Signs)
            pictures.push_back(Sprite::Find(font + "/" + (sign == '-' ? "minus" : std::string(1, sign))));
    }
    std::vector<Sprite> letters;
    // The pictures stand in the order of Signs. A sign without one is left out and takes no room.
    for (const char sign : text)
        if (const size_t index = Signs.find(sign); index != Signs.npos && pictures[index])
            letters.push_back(pictures[index]);
    return letters;
}

}  // namespace Battle
