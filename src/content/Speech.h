#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "content/Reading.h"
#include "content/Synthesizer.h"

namespace content {

// How somebody speaks, as content/sounds/voices.xml tells it.
struct Voice {
    double pitch = 64;     // semitones, as for notes
    double pace = 8;       // beats a second
    double throat = 1.15;  // times the resonances of a grown man's: small people have more
    double range = 1;      // times the usual melody
    double breath = 0.1;
    std::string name, ending;  // what "@" and "~" in a line stand for
};

// The first voice speaks for ids that have none of their own.
Voice ReadVoice(std::string_view voicesXml, std::string_view id);

// The line as soft sung syllables.
std::vector<Stereo> Speak(std::string_view line, const Voice& voice, const Reading& reading);

}  // namespace content
