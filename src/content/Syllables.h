#pragma once

#include <span>
#include <vector>

#include "content/Reading.h"

namespace content {

// One beat of spoken Japanese.
struct Syllable {
    enum class Sound { A, I, U, E, O, Hum, Silence };
    char consonant = 0;  // as it is written in Latin letters; S: sh, C: ch, T: ts, J: j; 0: none
    Sound sound = Sound::Silence;
    double beats = 1;
    double melody = 0;      // semitones above the speaker's own pitch
    bool slides = false;    // from the consonant through い, as in きゃ
    bool whispers = false;  // as the す at the end of です
};

// The beats of a line. Words rise and fall by their accents, the voice sinks from breath to breath, a
// question ends high, a call is higher all through.
std::vector<Syllable> ToSyllables(std::span<const Phrase> line);

}  // namespace content
