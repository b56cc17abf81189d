#pragma once

#include "engine/draw/Sprite.h"
#include "engine/draw/Text.h"

namespace Battle {

// A text whose font may be a folder of pictures, one for each digit and "minus": font="battle/digits". Such
// letters are `size` high and stand centred in one line. With any other font it is a plain text.
class PictureText : public engine::Text {
public:
    MEMBERS(PictureText, Text)

    void Paint(engine::Painter& painter) override;

private:
    std::vector<engine::Sprite> Letters();

    std::vector<engine::Sprite> pictures;  // of the font, held so that none is decoded twice
    std::string picturesOf;
};

}  // namespace Battle
