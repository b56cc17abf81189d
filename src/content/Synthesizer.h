#pragma once

#include <filesystem>
#include <vector>

namespace content {

struct Score;

constexpr int SampleRate = 44100;

struct Stereo {
    float left = 0, right = 0;
};

// A looping score ends where it begins: what still rings at its end is heard over its start.
std::vector<Stereo> Play(const Score& score);

void WriteVorbis(const std::vector<Stereo>& samples, const std::filesystem::path& file);

}  // namespace content
