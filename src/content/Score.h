#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace content {

// How a note sounds. Times in seconds, pitches in semitones.
struct Instrument {
    std::string wave = "sine";  // sine, triangle, saw, pulse, noise
    double volume = 0.5;
    double attack = 0.005, decay = 0.3, sustain = 0.5, release = 0.2;
    double ratio = 0, index = 0,
           fade = 0.3;                  // a second wave that colours the first, and how fast it dies away
    double slide = 0, slidetime = 0.1;  // starts this far from its pitch
    double vibrato = 0, rate = 5.5;     // depth and speed; comes in slowly
    double detune = 0;                  // a second voice beside the first
    double cutoff = 0;                  // low-pass in Hz
    double reverb = 0.3;
};

struct Note {
    double start = 0, length = 0;  // seconds
    double pitch = 0;              // semitones, 69 is the A of 440 Hz
    double volume = 1;
    double pan = 0;
    const Instrument* instrument = nullptr;
};

// A piece of sound as written in content/sounds/.
struct Score {
    std::vector<Note> notes;
    double length = 0;  // seconds to the end of the last bar
    double volume = 0.8;
    double room = 0.35;  // size of the echo
    double cut = 0;      // ends where it falls below this share of its peak for good
    bool loop = false;
};

using Instruments = std::map<std::string, Instrument, std::less<>>;

Instruments ReadInstruments(std::string_view xml);
Score ReadScore(std::string_view xml, const Instruments& instruments);

}  // namespace content
