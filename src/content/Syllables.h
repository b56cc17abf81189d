#pragma once

#include <string_view>
#include <vector>

namespace content {

// One beat of spoken Japanese.
struct Syllable {
    enum class Sound { A, I, U, E, O, Hum, Silence };
    char consonant = 0;  // as it is written in Latin letters; S: sh, C: ch, T: ts, J: j; 0: none
    Sound sound = Sound::Silence;
    double beats = 1;
    double melody = 0;  // semitones above the speaker's own pitch
};

// The beats of a line, with its sentences' melody: each phrase rises and sinks, a question ends high, a call
// is higher all through. Kana are spoken as written. A kanji, whose reading nobody tells, is always the same
// two syllables. Everything else is a pause or nothing.
std::vector<Syllable> ReadSyllables(std::string_view line);

}  // namespace content
