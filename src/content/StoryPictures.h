#pragma once

#include <string>

namespace content {

// The drawing that stands for a story in the album: its first place, and who has most to say there.
std::string DrawingOfStory(const std::string& script);

}  // namespace content
