#pragma once

#include <optional>

#include "features/album/AlbumTree.h"

namespace N7::StoryAlbum {

// A sub-category as the stage page shows it.
struct Banner {
    ScenarioData scenario;         // its id is that of the picture and of the badge
    size_t index = 0;              // in the category's list
    std::optional<int64_t> voice;  // the chapter whose voice greets the reader
};

// In the order in which they stand. Outside the events, 8 and 9 have each other's id.
std::vector<Banner> BannersOf(const std::vector<ScenarioData>& scenarios);

}  // namespace N7::StoryAlbum
