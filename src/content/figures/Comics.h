#pragma once

#include <filesystem>

#include "content/Palette.h"
#include "content/figures/Portraits.h"

namespace content {

// The frames of art/comics.xml: people before a background of the stories, with what they say. Each is made
// whole, as a thumbnail without words, and as a dimmed thumbnail.
std::vector<Portraits::File> ComicFrames(const std::filesystem::path& art, const Palette& palette,
                                         const Portraits& people);

constexpr int FrameWidth = 600, FrameHeight = 400;

}  // namespace content
