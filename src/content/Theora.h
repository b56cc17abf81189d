#pragma once

#include <functional>
#include <string>

#include "engine/draw/Device.h"

namespace content {

struct MovieForm {
    int width = 0, height = 0;  // both even
    int framesPerSecond = 0, frames = 0;
};

// An Ogg Theora file of these pictures, with an Ogg Vorbis file, if there is one, as its sound.
std::string EncodeMovie(const MovieForm& form, const std::function<engine::Pixels(int frame)>& picture,
                        const std::string& sound);

}  // namespace content
