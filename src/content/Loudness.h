#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "content/Synthesizer.h"

namespace content {

std::vector<Stereo> ReadVorbis(const std::filesystem::path& file);
double SecondsOf(const std::filesystem::path& vorbis);

float PeakOf(const std::vector<Stereo>& samples);

// How loud a sound is to the ear (ITU-R BS.1770), in LUFS. What is shorter than 0.4 s counts as if silence
// followed.
double LoudnessOf(const std::vector<Stereo>& samples);
// On a phone, whose speaker gives nothing below 500 Hz.
double PhoneLoudnessOf(const std::vector<Stereo>& samples);

// A line for each built cue whose name below sounds/ begins so, the loudest first.
void PrintLoudness(const std::filesystem::path& output, const std::string& beginning);

}  // namespace content
