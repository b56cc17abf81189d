#pragma once

#include <cstdint>
#include <string>

#include "data/master/AdventureTables.h"

// One story that can be played, with what the album says of it.
struct IADVData {
    N7::Data::Row<N7::Data::MasterAdventureData> masterData;
    int64_t id = 0;  // of the player's book; 0 where only the story is known
    bool watched = false;

    std::string label() const { return N7::Data::OrEmpty(masterData->label); }
    std::string title() const { return N7::Data::OrEmpty(masterData->display_name); }
    std::string file_id() const { return N7::Data::OrEmpty(masterData->file_id); }
};
